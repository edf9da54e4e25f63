#pragma once
#include "core/async/task.h"
#include "features/inventory/stock_usage.h"

class RestaurantDataRepository;

// Others may have sold meanwhile, so a count is sent at once. It is stored here even when that fails.
Task<> countStock(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, StockUse counted, QString note = {});
