#include "features/orders/day_closes.h"
#include "core/db/app_database.h"
#include "core/db/docs.h"

QString closeDay(Tx &tx, const QString &restaurantId, qint64 day, JsonObject close)
{
    // Records are merged by key: what an earlier close said, maybe on another till that this one has not heard of, has to be taken back.
    close.emplace("tip", 0);
    close.emplace("nt", "");
    return queueOrderChange(tx, restaurantId, {.kind = DocKind::dayClose, .op = QStringLiteral("close"), .docId = QString::number(day), .details = {{"data", std::move(close)}}});
}

// A till that closes without counting may not have heard that another has counted: the drawer stays as it was told then.
void applyClose(JsonObject &stored, const JsonObject &change)
{
    const auto isCounted = [](const JsonObject &close) { return wholeAt(groupAt(close, "cash"), "cnt").has_value(); };
    const JsonObject &close = groupAt(change, "data");
    const bool keepsDrawer = isCounted(stored) && !isCounted(close);
    for (const auto &member : close)
        if (member.key() != "cash" || !keepsDrawer)
            stored[member.key()] = member.value();
}

std::optional<JsonObject> dayCloseNow(Tx &tx, const QString &restaurantId, qint64 day)
{
    const QString id = QString::number(day);
    const auto row = getDoc(tx, restaurantId, DocKind::dayClose, id);
    std::optional<JsonObject> close = row ? std::optional(parseJsonObject(row->data)) : std::nullopt;
    for (const PendingOrderChange &pending : pendingOrderChanges(tx, restaurantId, DocKind::dayClose)) {
        const JsonObject &change = pending.change;
        if (textAt(change, "doc") != id || textAt(change, "op") != u"close" || !objectAt(change, "data"))
            continue;
        if (!close)
            close.emplace();
        applyClose(*close, change);
    }
    return close;
}

std::shared_ptr<Live<std::optional<JsonObject>>> dayCloseProvider(Providers &providers, const QString &restaurantId, qint64 day)
{
    const auto query = [=](Tx &tx) { return dayCloseNow(tx, restaurantId, day); };
    const Topics topics{docsTopic(restaurantId, DocKind::dayClose), outboxTopic(restaurantId), ordersOverlay().topic(restaurantId)};
    return providers.get<AppDatabase>()->watch(topics, query);
}
