#include "features/kitchen/kitchen_moves.h"
#include "features/orders/boards.h"
#include "features/tables/running_tables.h"
#include <algorithm>

static const QString kind = DocKind::kitchenStatus;

// Where the guests of the ticket sit by now: they may have moved while the cook was looking at it.
static QString tableNow(Tx &tx, const Clock &clock, const QString &restaurantId, const KitchenTicket &ticket)
{
    const TableStates tables = runningTables(tx, clock, restaurantId);
    const auto isTheirs = [&ticket](const TableState &state) {
        const auto *table = std::get_if<RunningTable>(&state);
        return table && table->order.no == ticket.order;
    };
    if (const auto same = tables.constFind(ticket.tableId); same != tables.constEnd() && isTheirs(*same))
        return ticket.tableId;
    const auto moved = std::ranges::find_if(tables, isTheirs);
    return moved == tables.constEnd() ? ticket.tableId : moved.key();
}

bool moveKitchenLines(Tx &tx, const Clock &clock, const QString &restaurantId, const KitchenTicket &ticket, const QStringList &lineIds, LineStatus from,
                      LineStatus to, const Actor &actor)
{
    if (lineIds.isEmpty() || from == to)
        return false;
    if (ticket.billId.isEmpty()) {
        JsonArray ids;
        for (const QString &id : lineIds)
            ids.push_back(Json(jsonText(id)));
        queueTableCommand(tx, clock, restaurantId, tableNow(tx, clock, restaurantId, ticket),
                          {{"op", "st"}, {"ro", ticket.order}, {"ids", std::move(ids)}, {"s", lineStatusCode(to)}, {"fr", lineStatusCode(from)}}, actor);
        return true;
    }
    JsonObject status = boardDocNow(tx, clock, restaurantId, kind, ticket.billId);
    JsonObject stages = groupAt(status, "ks");
    bool isChanged = false;
    for (const QString &id : lineIds) {
        const std::string key = id.toStdString();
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
    status.emplace("at", ticket.at * 1000);
    status["ks"] = std::move(stages);
    queueOrderChange(tx, clock, restaurantId, {.kind = kind, .op = QStringLiteral("put"), .docId = ticket.billId, .details = {{"data", std::move(status)}}});
    return true;
}

bool advanceKitchenLines(Tx &tx, const Clock &clock, const QString &restaurantId, const KitchenTicket &ticket, const QStringList &lineIds, LineStatus to,
                         const Actor &actor)
{
    bool isChanged = false;
    const QList<LineStatus> before = to == LineStatus::Served ? QList{LineStatus::Ready} : QList{LineStatus::Queued, LineStatus::Cooking};
    for (const LineStatus from : before) {
        QStringList ids;
        for (const QString &id : lineIds)
            if (!ticket.billId.isEmpty() || ticket.stageOf(id) == from)
                ids << id;
        isChanged |= moveKitchenLines(tx, clock, restaurantId, ticket, ids, from, to, actor);
    }
    return isChanged;
}

bool markTicketReady(Tx &tx, const Clock &clock, const QString &restaurantId, const KitchenTicket &ticket, const Actor &actor)
{
    QStringList all;
    for (const BillLine &line : ticket.lines)
        all << line.id;
    return advanceKitchenLines(tx, clock, restaurantId, ticket, all, LineStatus::Ready, actor);
}
