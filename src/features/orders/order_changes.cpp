#include "features/orders/order_changes.h"
#include "core/db/server_clock.h"
#include <QUuid>

QString queueOrderChange(Tx &tx, const Clock &clock, const QString &restaurantId, OrderChange change)
{
    JsonObject data{
        {"k", jsonText(change.kind)},
        {"op", jsonText(change.op)},
        {"doc", jsonText(change.docId)},
        {"at", change.at ? *change.at : stampNow(tx, clock)},
    };
    for (auto &detail : change.details)
        data.emplace(detail.key(), std::move(detail.value()));
    const OutboxRow row{
        .id = QUuid::createUuid().toString(QUuid::WithoutBraces),
        .restaurantId = restaurantId,
        .kind = QStringLiteral("order"),
        .docId = change.docId,
        .op = change.op,
        .data = writeJson(data, WholeNumbers::AsIntegers),
        .createdAt = clock.milliseconds(),
    };
    return addToOutbox(tx, row).id;
}

std::vector<PendingOrderChange> pendingOrderChanges(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &kind)
{
    std::vector<PendingOrderChange> changes;
    const auto add = [&](JsonObject change, bool fromPeer) {
        if (textAt(change, "k") == kind)
            changes.push_back({std::move(change), fromPeer});
    };
    const bool isFromGuests = kind == u"qr" || kind == u"qrd";   // those come from the server alone
    if (!isFromGuests) {
        for (LanItem &item : ordersOverlay(clock).items(tx, restaurantId))
            add(std::move(item.data), true);
    }
    const std::string mark = "\"k\":" + writeJson(jsonText(kind));
    for (const OutboxRow &row : pendingChangesOf(tx, restaurantId, {QStringLiteral("order")}, mark))
        add(parseJsonObject(row.data), false);
    return changes;
}

QSet<QString> billsWithPendingChanges(Tx &tx, const QString &restaurantId)
{
    QSet<QString> ids;
    // Each change begins with its kind: none of them has to be read.
    tx.each("SELECT doc_id FROM outbox WHERE restaurant_id = ? AND kind = 'order' AND data GLOB '{\"k\":\"order\",*'",
            [&](SQLite::Statement &row) { ids << textIn(row.getColumn(0)); }, restaurantId);
    return ids;
}

LanOverlay ordersOverlay(const Clock &clock)
{
    return {QStringLiteral("ovl"), clock};
}

QString queueTableCommand(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &tableId, JsonObject command, const Actor &actor)
{
    const QString op = needText(command, "op");
    command["lby"] = actor.toJson();
    return queueOrderChange(tx, clock, restaurantId, {.kind = QStringLiteral("run"), .op = op, .docId = tableId, .details = std::move(command)});
}
