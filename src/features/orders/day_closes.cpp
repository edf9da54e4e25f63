/*
 * Queues closes of business days, reads the close that holds now, and tells when another device's
 * close has overruled one from here. A close is a JSON object that applyClose merges member by
 * member, by the time in "at". dayCloseNow runs the queued closes over the stored one in that way,
 * and closedAgainByOthers compares times once the account has taken this device's changes.
 */
#include "features/orders/day_closes.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/db/docs.h"

QString closeDay(Tx &tx, const QString &restaurantId, qint64 day, JsonObject close)
{
    // Records are merged by key: what an earlier close said, maybe on another till that this one has not heard of, has to be taken back.
    close.emplace("tip", 0);
    // emplace adds only what is absent, so a tip or note given by the caller stays.
    close.emplace("nt", "");
    return queueOrderChange(tx, restaurantId, {.kind = DocKind::dayClose, .op = QStringLiteral("close"), .docId = QString::number(day), .details = {{"data", std::move(close)}}});
}

// Earlier versions told only when the drawer was counted.
static qint64 closedAt(const JsonObject &close)
{
    // A record that tells neither time counts as 0, older than any real close.
    return wholeAt(close, "at").value_or(wholeAt(groupAt(close, "cash"), "at").value_or(0));
}

// Whoever closes a day may not have heard that others have closed it since, or counted its drawer: the last close holds, with the last count.
bool applyClose(JsonObject &stored, const JsonObject &change)
{
    // Pairs compare by their first part, so a drawer with a "cnt" beats one without, whatever the
    // times; between equals the later wins. A count is never taken as later than its own close.
    const auto countOf = [](const JsonObject &drawer, qint64 closedAt) {
        return std::pair(wholeAt(drawer, "cnt").has_value(), std::min(wholeAt(drawer, "at").value_or(closedAt), closedAt));
    };
    const JsonObject &close = groupAt(change, "data");
    const qint64 at = wholeAt(change, "at").value_or(0), before = closedAt(stored);
    // Equal times go to the change. The drawer is judged apart from the rest: if the stored close
    // was counted at 100 and one without a count comes at 200, "cash" stays and the other members
    // are replaced.
    const bool isLast = at >= before, isLastCount = countOf(groupAt(close, "cash"), at) >= countOf(groupAt(stored, "cash"), before);
    for (const auto &member : close)
        if (member.key() == "cash" ? isLastCount : isLast)
            stored[member.key()] = member.value();
    // An older change may still have brought its "cash", but must not turn the time of the close
    // back.
    if (isLast)
        stored["at"] = at;
    return isLast;
}

QString closedByName(const JsonObject &close)
{
    // The name is the second element of "by". A shorter array or an empty name gives "someone".
    const JsonArray &by = elementsOf(memberOf(close, "by"));
    const QString name = by.size() < 2 ? QString() : anyText(&by[1]);
    return name.isEmpty() ? QStringLiteral("someone") : name;
}

QStringList closedAgainByOthers(Tx &tx, const QString &restaurantId, const std::vector<const OutboxRow *> &taken)
{
    std::map<QString, qint64> last;          // by day
    // Rows of other operations become an empty object and fail the test of "k". Of several closes
    // for one day, the last in `taken` counts.
    for (const OutboxRow *row : taken)
        if (const JsonObject change = row->op == u"close" ? parseJsonObject(row->data) : JsonObject(); textAt(change, "k") == DocKind::dayClose)
            last[row->docId] = wholeAt(change, "at").value_or(0);
    for (const OutboxRow &waiting : last.empty() ? std::vector<OutboxRow>() : pendingOfBoard(tx, restaurantId, DocKind::dayClose))
        last.erase(waiting.docId);           // closed here again since
    QStringList told;
    for (const auto &[day, at] : last) {
        const auto row = getDoc(tx, restaurantId, DocKind::dayClose, day);
        // Only a strictly later time is another's close, since this device's own comes back with
        // an equal one. Without a stored row the time is 0 and nothing is told.
        if (const JsonObject close = row ? parseJsonObject(row->data) : JsonObject(); closedAt(close) > at)
            told << QStringLiteral("%1 was closed again on another device, by %2 with %3 bills. That close holds.")
                        .arg(dayDate(day.toInt()).toString(u"dd/MM/yyyy"), closedByName(close), QString::number(wholeAt(close, "n").value_or(0)));
    }
    return told;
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
        // With nothing stored, the first queued close starts from an empty record, whose time
        // counts as 0.
        if (!close)
            close.emplace();
        applyClose(*close, change);
    }
    return close;
}

std::shared_ptr<Live<std::optional<JsonObject>>> dayCloseProvider(Providers &providers, const QString &restaurantId, qint64 day)
{
    // Everything is captured by value, as the query runs again long after this call has returned.
    const auto query = [=](Tx &tx) { return dayCloseNow(tx, restaurantId, day); };
    const Topics topics{docsTopic(restaurantId, DocKind::dayClose), outboxTopic(restaurantId), ordersOverlay().topic(restaurantId)};
    return providers.get<AppDatabase>()->watch(topics, query);
}
