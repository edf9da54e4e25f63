#pragma once
// Which tables have guests, and what they ordered, as this device knows it now.
#include "core/providers.h"
#include "features/orders/order_changes.h"
#include "features/tables/floor.h"
#include "features/tables/run_order.h"

JsonObject runningDocuments(Tx &tx, const QString &restaurantId);   // by table id, as operations on tables read them
// What a cancelled bill had is due again; at a till less what was taken off it. The account goes by all that was ordered: its log tells the
// owner what nobody paid.
enum class WhoAsks { Till, Account };
TableStates tablesIn(const JsonObject &documents, Tx &tx, const QString &restaurantId, WhoAsks asks = WhoAsks::Account);
TableStates runningTables(Tx &tx, const QString &restaurantId);
Floor withGuests(Floor floor, const TableStates &tables);       // also at tables that were deleted under them, on another device
std::shared_ptr<Live<TableStates>> tablesProvider(Providers &providers, const QString &restaurantId);
// Where the guests of each printed bill sit by now, by the bill's id: they may have moved, or the table has another name.
struct SeatedBill {
    QString tableId, title;
};
using SeatedBills = QHash<QString, SeatedBill>;
SeatedBills placesOfBills(const TableStates &tables, const Floor &floor);
Bill atItsTable(Bill bill, const SeatedBills &places);            // until it is paid; then it says where they sat
Bill atItsTable(Tx &tx, const QString &restaurantId, Bill bill);

// The kitchen was told to make less of what a table's printed bill had: how much is left of each line, in a document beside the bill's on its board.
QString lessKey(const QString &billId);
QHash<QString, double> leftToCook(const JsonObject &less);
// Nobody wants the rest any more, also when that bill is cancelled for another mistake. KOTs stay until the table is free.
void leaveOut(RunOrder &order, const QHash<QString, double> &left);
