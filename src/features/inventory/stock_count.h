#pragma once
#include "core/async/task.h"
#include "features/inventory/stock_usage.h"
#include <map>

class RestaurantDataRepository;

// Others may have sold meanwhile, so a count is sent at once. Once it is stored it counts, whatever comes of that: gives whether the
// server has it. To save it again would set the stock back over what was sold since.
Task<bool> countStock(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, StockUse counted, QString note = {});
Task<bool> countStockInTurn(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, std::map<qint64, StockUse> counted);

QString countSavedMessage(bool isSent);
