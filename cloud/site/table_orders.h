#pragma once
// What guests of a table read of the orders that they have sent from there.
#include "cloud/site/page.h"
#include "features/tables/run_order.h"

namespace cloud {

// Those of `guests`, also when they sat at another table then. Without a table they have their bill, and nobody looks for more of them.
QString ordersOf(const Call &call, const Site &site, const std::optional<RunOrder> &guests, const QString &tableId = {});

}
