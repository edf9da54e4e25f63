#include "features/inventory/stock_count.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/stock_commands.h"

Task<> countStock(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, StockUse counted, QString note)
{
    co_await data->change(restaurantId, count, counted, note);
    co_await data->sync(restaurantId);
}
