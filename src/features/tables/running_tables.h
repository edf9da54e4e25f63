#pragma once
// Which tables have guests, and what they ordered, as this device knows it now.
#include "core/providers.h"
#include "features/orders/order_changes.h"
#include "features/tables/run_order.h"

TableStates runningTables(Tx &tx, const Clock &clock, const QString &restaurantId);
std::shared_ptr<Live<TableStates>> tablesProvider(Providers &providers, const QString &restaurantId);

// `command`: an operation of table_operations.h with what it says. Gives the id by which the server answers it.
QString queueTableCommand(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &tableId, JsonObject command, const Actor &actor);
