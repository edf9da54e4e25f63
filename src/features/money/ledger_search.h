#pragma once
// Looks for entries in what the server knows of a customer, a supplier or an account.
#include "features/data/money_models.h"
#include "features/data/restaurant_data_repository.h"

using LedgerPages = Task<QList<MoneyTxn>> (RestaurantDataRepository::*)(QString restaurantId, QString ofWhom, std::optional<RestaurantDataRepository::PageEnd> after);

// Those made between these two moments, in milliseconds. Nothing when the server can't be asked.
Task<std::optional<QList<MoneyTxn>>> entriesBetween(std::shared_ptr<RestaurantDataRepository> data, LedgerPages pages, QString restaurantId, QString ofWhom,
                                                    qint64 first, qint64 last);
