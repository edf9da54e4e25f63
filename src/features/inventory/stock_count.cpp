/*
 * Saves a stock count on this device and then tries to send it. Both functions first await the
 * change to the local data, with count() or countInTurn() as the command, and then send(), whose
 * result tells whether the sync went through. countSavedMessage() words that result for the user.
 */
#include "features/inventory/stock_count.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/stock_commands.h"

// A failed sync becomes false and not an exception, as the count is stored by then. An exception
// from change() isn't caught and reaches the caller. The parameters are taken by value so that
// they outlive the suspension.
static Task<bool> send(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId)
{
    try {
        co_await data->sync(restaurantId);
    } catch (...) {                          // it waits in the outbox
        co_return false;
    }
    co_return true;
}

Task<bool> countStock(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, StockUse counted, QString note)
{
    co_await data->change(restaurantId, count, counted, note);
    co_return co_await send(data, restaurantId);
}

Task<bool> countStockInTurn(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, std::map<qint64, StockUse> counted)
{
    co_await data->change(restaurantId, countInTurn, counted);
    co_return co_await send(data, restaurantId);
}

QString countSavedMessage(bool isSent)
{
    return isSent ? QStringLiteral("Stock count saved") : QStringLiteral("Saved on this device. It reaches the server when you are online.");
}
