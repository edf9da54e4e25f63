#include "features/inventory/stock_count.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/stock_commands.h"

Task<bool> countStock(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, StockUse counted, QString note)
{
    co_await data->change(restaurantId, count, counted, note);
    try {
        co_await data->sync(restaurantId);
    } catch (...) {                          // it waits in the outbox
        co_return false;
    }
    co_return true;
}

QString countSavedMessage(bool isSent)
{
    return isSent ? QStringLiteral("Stock count saved") : QStringLiteral("Saved on this device. It reaches the server when you are online.");
}
