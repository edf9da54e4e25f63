#include "features/tables/running_tables.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/tables/table_operations.h"
#include <algorithm>

namespace {

// Whether the server has added another device's KOT to the stored order already.
bool isKotThere(const JsonObject &tables, const JsonObject &change)
{
    const JsonArray &items = elementsOf(change.if_contains("items"));
    const JsonArray &first = items.empty() ? items : elementsOf(&items[0]);
    if (textAt(change, "op") != u"kot" || first.empty())
        return false;
    const JsonObject *table = &groupAt(tables, textAt(change, "doc").value_or(QString()).toStdString());
    if (const auto main = textAt(*table, "to"))
        table = &groupAt(tables, main->toStdString());
    for (const Json &kot : elementsOf(table->if_contains("k"))) {
        for (const Json &line : elementsOf(elementsOf(&kot).if_contains(3))) {
            if (const Json *id = elementsOf(&line).if_contains(0); id && *id == first[0])
                return true;
        }
    }
    return false;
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
        QHash<QString, double> onBill;
        for (const BillLine &line : bill ? bill->lines : QList<BillLine>())
            onBill[line.id] += line.qty;
        for (auto of = part.qty.begin(); bill && of != part.qty.end(); ++of)
            *of = std::min(*of, onBill.value(of.key()));
        now << part;
    }
    return now;
}

}

JsonObject runningDocuments(Tx &tx, const Clock &clock, const QString &restaurantId)
{
    JsonObject tables = storedBoard(tx, restaurantId, QStringLiteral("run"));
    for (const auto &[change, fromPeer, id] : pendingOrderChanges(tx, clock, restaurantId, QStringLiteral("run"))) {
        if (!fromPeer || !isKotThere(tables, change))
            applyRunOpLocally(tables, change, wholeAt(change, "at").value_or(0) / 1000, actorOf(change));
    }
    return tables;
}

TableStates tablesIn(const JsonObject &documents, Tx &tx, const QString &restaurantId)
{
    TableStates tables = tableStates(documents);
    for (TableState &state : tables) {
        auto *table = std::get_if<RunningTable>(&state);
        if (!table)
            continue;
        table->order.parts = asBilledNow(tx, restaurantId, table->order.parts);
        auto &printed = table->order.printed;
        if (const auto bill = printed ? storedBill(tx, restaurantId, printed->billId) : std::nullopt) {
            printed->isPaidInPart = table->order.stillDue(bill->lines) != bill->lines;
            printed->status = bill->status;
            printed->customerId = bill->customer.value_or(BillCustomer()).id;
        }
    }
    return tables;
}

Floor withGuests(Floor floor, const TableStates &tables)
{
    for (const QString &id : tables.keys())
        if (!floor.tables.contains(id))
            floor.tables.add({.id = id, .name = id, .sectionId = {}});
    return floor;
}

TableStates runningTables(Tx &tx, const Clock &clock, const QString &restaurantId)
{
    return tablesIn(runningDocuments(tx, clock, restaurantId), tx, restaurantId);
}

std::shared_ptr<Live<TableStates>> tablesProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, QStringLiteral("run"), runningTables, {docsTopic(restaurantId, QStringLiteral("order"))});
}
