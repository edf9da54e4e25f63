#pragma once
// Which tables have guests, and what they ordered, as this device knows it now.
#include "core/providers.h"
#include "features/orders/order_changes.h"
#include "features/tables/floor.h"
#include "features/tables/run_order.h"

JsonObject runningDocuments(Tx &tx, const Clock &clock, const QString &restaurantId);   // by table id, as operations on tables read them
TableStates tablesIn(const JsonObject &documents, Tx &tx, const QString &restaurantId);   // what a cancelled bill had is due again
TableStates runningTables(Tx &tx, const Clock &clock, const QString &restaurantId);
Floor withGuests(Floor floor, const TableStates &tables);       // also at tables that were deleted under them, on another device
std::shared_ptr<Live<TableStates>> tablesProvider(Providers &providers, const QString &restaurantId);
