/*
 * Works out the state of the tables from the stored board, the changes still waiting in this
 * device's queue, and the stored bills. runningDocuments replays the waiting changes over the
 * board, tablesIn parses the result and corrects each order by its bills and by what the kitchen
 * was told to leave out, and runningTables does both for a till. The functions that say where a
 * bill's guests sit, and the live provider, build on that. Everything is read through the caller's
 * Tx, and the documents changed on the way are copies.
 */
#include "features/tables/running_tables.h"
#include "core/money/money.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/tables/table_operations.h"
#include "features/tables/table_progress.h"
#include "features/tables/table_texts.h"
#include <algorithm>

namespace {

// By the first line of each: guests may have moved to another table since.
QSet<QString> kotsThere(const JsonObject &tables)
{
    QSet<QString> lineIds;
    for (const auto &table : tables)
        for (const Json &kot : elementsOf(memberOf(membersOf(&table.value()), "k")))
            for (const Json &line : elementsOf(elementsOf(&kot).if_contains(3)))
                lineIds << anyText(elementsOf(&line).if_contains(0));
    return lineIds;
}

// Takes the id from the same place of a line as kotsThere does, so that the two can be compared.
QString firstLineOf(const JsonObject &change)
{
    return anyText(elementsOf(elementsOf(memberOf(change, "items")).if_contains(0)).if_contains(0));
}

Actor actorOf(const JsonObject &change)
{
    const JsonArray &by = elementsOf(change.if_contains("lby"));
    return {anyText(by.if_contains(0)), anyText(by.if_contains(1))};
}

// What was taken off a split bill since, or was on one that is cancelled, is due at the table again.
QList<PartBill> asBilledNow(Tx &tx, const QString &restaurantId, const QList<PartBill> &parts)
{
    QList<PartBill> now;
    for (PartBill part : parts) {
        const auto bill = storedBill(tx, restaurantId, part.billId);
        if (bill && bill->status == BillStatus::Voided)
            continue;
        // Quantities are added up, since a line id may be on the bill more than once.
        QHash<QString, double> onBill;
        for (const BillLine &line : bill ? bill->lines : QList<BillLine>())
            onBill[line.id] += line.qty;
        // The smaller quantity counts: 3 recorded with the order and 2 on the bill now gives 2,
        // and a line gone from the bill gives 0. A bill that isn't stored here leaves the recorded
        // quantities alone.
        for (auto of = part.qty.begin(); bill && of != part.qty.end(); ++of)
            *of = std::min(*of, onBill.value(of.key()));
        now << part;
    }
    return now;
}

}

// What comes before the suffix is a bill's id or, for guests who joined an order, that order's
// number as text.
QString lessKey(const QString &billId)
{
    return billId + "/less";
}

QHash<QString, double> leftToCook(const JsonObject &less)
{
    QHash<QString, double> left;
    for (const auto &line : groupAt(less, "q"))
        left[fromJsonText(line.key())] = numberOf(line.value()).value_or(0);
    return left;
}

void leaveOut(RunOrder &order, const QHash<QString, double> &left)
{
    for (Kot &kot : order.kots) {
        // A line that `left` doesn't name falls back to its own quantity. With 3 ordered, 1 left
        // gives 1, while 5 left still gives 3.
        for (BillLine &line : kot.lines)
            line.qty = std::min(line.qty, left.value(line.id, line.qty));
        // Only lines go; a KOT that loses its last one stays in the list, empty.
        kot.lines.removeIf([](const BillLine &line) { return line.qty <= sameQuantity; });
    }
}

JsonObject runningDocuments(Tx &tx, const QString &restaurantId)
{
    JsonObject tables = storedBoard(tx, restaurantId, DocKind::tableOrder);
    const QSet<QString> there = kotsThere(tables);               // the server has added another device's KOT already
    for (const auto &[change, fromPeer, id] : pendingOrderChanges(tx, restaurantId, DocKind::tableOrder)) {
        // A KOT from a peer is left out if its first line is on the stored board, or it would show
        // twice. `at` is divided by 1000 because the operations work in seconds.
        if (!fromPeer || textAt(change, "op") != u"kot" || !there.contains(firstLineOf(change)))
            applyRunOpLocally(tables, change, wholeAt(change, "at").value_or(0) / 1000, actorOf(change));
    }
    return tables;
}

TableStates tablesIn(const JsonObject &documents, Tx &tx, const QString &restaurantId, WhoAsks asks)
{
    TableStates tables = tableStates(documents);
    for (TableState &state : tables) {
        auto *table = std::get_if<RunningTable>(&state);
        if (!table)
            continue;
        // A reference into the order, so what is set on `printed` below ends up in the result.
        auto &printed = table->order.printed;
        const auto bill = printed ? storedBill(tx, restaurantId, printed->billId) : std::nullopt;
        const auto leaveOutOf = [&](const QString &id) {
            leaveOut(table->order, leftToCook(boardDocNow(tx, restaurantId, DocKind::kitchenStatus, lessKey(id))));
        };
        if (asks == WhoAsks::Till && bill && bill->status == BillStatus::Voided)
            leaveOutOf(bill->id);
        if (asks == WhoAsks::Till)
            leaveOutOf(QString::number(table->order.no));        // of guests who have joined these
        // Brought up to date before stillDue is asked of this same order.
        table->order.parts = asBilledNow(tx, restaurantId, table->order.parts);
        // `bill` is only there when `printed` is. If the bill isn't stored on this device, these
        // members stay as they were read.
        if (bill) {
            printed->isPaidInPart = table->order.stillDue(bill->lines) != bill->lines;
            printed->status = bill->status;
            printed->customerId = bill->customer.value_or(BillCustomer()).id;
        }
    }
    return tables;
}

Floor withGuests(Floor floor, const TableStates &tables)
{
    // The id serves as the name, and tables that the floor already has are not touched.
    for (const QString &id : tables.keys())
        if (!floor.tables.contains(id))
            floor.tables.add({.id = id, .name = id, .sectionId = {}});
    return floor;
}

TableStates runningTables(Tx &tx, const QString &restaurantId)
{
    return tablesIn(runningDocuments(tx, restaurantId), tx, restaurantId, WhoAsks::Till);
}

SeatedBills placesOfBills(const TableStates &tables, const Floor &floor)
{
    SeatedBills places;
    for (const auto &[id, order] : runningOrders(tables))
        if (order->printed)
            places.insert(order->printed->billId, {id, tableTitle(floor, id, *order)});
    return places;
}

Bill atItsTable(Bill bill, const SeatedBills &places)
{
    const auto place = places.find(bill.id);
    // True after a move, or when the title is more than the bare id. Otherwise the label on the
    // bill is the better one and stays.
    const bool isNamed = place != places.end() && (place->tableId != bill.tableId || place->title != place->tableId);     // a table that was deleted has no name but that on the bill
    if (isNamed && bill.status == BillStatus::Unpaid)
        std::tie(bill.tableId, bill.tableLabel) = std::pair(place->tableId, place->title);
    return bill;
}

Bill atItsTable(Tx &tx, const QString &restaurantId, Bill bill)
{
    // Checked first because the other branch reads all tables and the floor. A bill that isn't
    // unpaid, or has no table, comes back as it is.
    const bool mayHaveMoved = bill.tableId && bill.status == BillStatus::Unpaid;
    return mayHaveMoved ? atItsTable(std::move(bill), placesOfBills(runningTables(tx, restaurantId), floorNow(tx, restaurantId))) : bill;
}

std::shared_ptr<Live<TableStates>> tablesProvider(Providers &providers, const QString &restaurantId)
{
    // The topic of the bills is listed too, as tablesIn takes status, customer and quantities from
    // them: a bill can change while no table document does.
    return liveBoard(providers, restaurantId, DocKind::tableOrder, runningTables, {docsTopic(restaurantId, DocKind::bill)});
}
