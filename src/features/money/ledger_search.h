#pragma once
// Looks for entries in what the server knows of a customer, a supplier or an account.
#include "features/data/money_models.h"
#include "features/data/restaurant_data_repository.h"

using LedgerPages = Task<QList<MoneyTxn>> (RestaurantDataRepository::*)(QString restaurantId, QString ofWhom, std::optional<RestaurantDataRepository::PageEnd> after);

// Those made between these two moments, in milliseconds. Nothing when the server can't be asked.
Task<std::optional<QList<MoneyTxn>>> entriesBetween(std::shared_ptr<RestaurantDataRepository> data, LedgerPages pages, QString restaurantId, QString ofWhom,
                                                    qint64 first, qint64 last);

// What was made in one go with another entry, such as the bonus of a top-up, and is undone with it. `shown`: entries that are here already.
struct EntryBeside {
    std::optional<MoneyTxn> entry = {};
    bool isUnknown = false;                  // without the internet nobody can say
};
Task<EntryBeside> entryBeside(std::shared_ptr<RestaurantDataRepository> data, LedgerPages pages, QString restaurantId, QString ofWhom, qint64 at,
                              bool (*isIt)(const MoneyTxn &), QList<MoneyTxn> shown);
