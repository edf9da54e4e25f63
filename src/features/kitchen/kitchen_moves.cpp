/*
 * Sends the lines of a ticket from one stage to another. A whole ticket becomes a list of line
 * ids, which is tried once for each stage that may come before the new one. Each try goes one of
 * two ways: without a bill id a command for the running table is queued, with one the bill's stage
 * document is read, changed and kept. Both happen in the caller's transaction.
 */
#include "features/kitchen/kitchen_moves.h"
#include "features/kitchen/kitchen_status.h"
#include "features/orders/boards.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include <algorithm>

// Whose dish it is by now: its guests may have moved, or joined others, since the cook has seen the ticket. Where they have paid and left, the
// account keeps it with their bill.
static std::pair<QString, qint64> orderWith(Tx &tx, const QString &restaurantId, const KitchenTicket &ticket, const QString &lineId)
{
    const TableStates tables = runningTables(tx, restaurantId);
    for (const auto &[table, order] : runningOrders(tables))
        for (const Kot &kot : order->kots)
            if (std::ranges::find(kot.lines, lineId, &BillLine::id) != kot.lines.end())
                return {table, order->no};
    return {ticket.tableId, ticket.order};
}

bool moveKitchenLines(Tx &tx, const QString &restaurantId, const KitchenTicket &ticket, const QStringList &lineIds, LineStatus from,
                      LineStatus to, const Actor &actor)
{
    if (lineIds.isEmpty() || from == to)
        return false;
    if (ticket.billId.isEmpty()) {
        // The order that holds the first line gets the command for all of them.
        const auto [table, order] = orderWith(tx, restaurantId, ticket, lineIds.first());
        queueTableCommand(tx, restaurantId, table, {{"op", "st"}, {"ro", order}, {"ids", jsonTexts(lineIds)}, {"s", lineStatusCode(to)}, {"fr", lineStatusCode(from)}}, actor);
        return true;
    }
    JsonObject status = boardDocNow(tx, restaurantId, DocKind::kitchenStatus, ticket.billId);
    JsonObject stages = groupAt(status, "ks");
    bool isChanged = false;
    for (const QString &id : lineIds) {
        const std::string key = id.toStdString();
        // A line without an entry counts as 0, which readStages takes for Queued. That is why
        // going back to Queued erases the entry below.
        if (wholeAt(stages, key).value_or(0) != lineStatusCode(from))
            continue;
        isChanged = true;
        if (to == LineStatus::Queued)
            stages.erase(key);
        else
            stages[key] = lineStatusCode(to);
    }
    if (!isChanged)
        return false;
    // Only a document that has no time yet gets the ticket's, turned from seconds into
    // milliseconds.
    status.emplace("at", ticket.at * 1000);
    status["ks"] = std::move(stages);
    keepForKitchen(tx, restaurantId, ticket.billId, status);
    return true;
}

bool advanceKitchenLines(Tx &tx, const QString &restaurantId, const KitchenTicket &ticket, const QStringList &lineIds, LineStatus to,
                         const Actor &actor)
{
    bool isChanged = false;
    const QList<LineStatus> before = to == LineStatus::Served ? QList{LineStatus::Ready} : QList{LineStatus::Queued, LineStatus::Cooking};
    for (const LineStatus from : before) {
        QStringList ids;
        // For a table the ticket's own view sorts the ids by stage. With a bill all ids go along,
        // as moveKitchenLines compares each with the stored stage.
        for (const QString &id : lineIds)
            if (!ticket.billId.isEmpty() || ticket.stageOf(id) == from)
                ids << id;
        // Both tries must run: of three lines one may be Queued and two Cooking.
        isChanged |= moveKitchenLines(tx, restaurantId, ticket, ids, from, to, actor);
    }
    return isChanged;
}

bool markTicketReady(Tx &tx, const QString &restaurantId, const KitchenTicket &ticket, const Actor &actor)
{
    QStringList all;
    for (const BillLine &line : ticket.lines)
        all << line.id;
    return advanceKitchenLines(tx, restaurantId, ticket, all, LineStatus::Ready, actor);
}
