#pragma once
// Brings the bills of older days from the cloud account.
#include "core/async/task.h"
#include <QList>
#include <functional>

class OrdersRepository;

// `step` hears how many days are done, and says whether to go on. Gives how many of them could not be fetched.
Task<int> fetchDays(std::shared_ptr<OrdersRepository> orders, QString restaurantId, QList<int> days, std::function<bool(int done)> step);
