#include "features/orders/orders_sync.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/db/server_clock.h"
#include "features/orders/moved_guests.h"
#include "features/orders/number_issuing.h"
#include "features/orders/older_days.h"
#include "features/orders/order_changes.h"
#include "features/orders/server_docs.h"
#include <QUuid>
#include <algorithm>
#include <map>

namespace {

constexpr int mostChanges = 50, mostAskedFor = 200, peersSyncWithin = 900'000;   // milliseconds
constexpr qint64 firstPull = 8 * 24 * 3600;                                      // seconds

const QString queued = QStringLiteral("order");

JsonObject asSent(const QString &id, JsonObject change)
{
    change.stable_erase("lby");   // the server knows who sends it
    change["id"] = jsonText(id);
    return change;
}

QStringList textsIn(const JsonObject &reply, std::string_view key)
{
    QStringList texts;
    for (const Json &value : elementsOf(memberOf(reply, key)))
        if (const auto text = textOf(value))
            texts << *text;
    return texts;
}

// What bills a table and was refused, or came to nothing, goes to where the guests sit by now. That may come only with the rest of
// the documents: until then it is tried again. A table without guests is closed without a word.
bool sendAfterItsGuests(Tx &tx, const QString &restaurantId, OutboxRow row, bool isRefused, bool isMoreToCome)
{
    const JsonObject operation = parseJsonObject(row.data);
    if (!isBilling(operation) || (!isRefused && row.op != u"close"))
        return false;
    if (isPaidSince(tx, restaurantId, operation))
        return true;                         // what closes its table follows
    const auto now = afterItsGuests(tx, restaurantId, operation);
    const bool isMoved = now && *now != operation;
    if (!isMoved && !(isMoreToCome && (now || isRefused)))
        return false;
    row.id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    if (isMoved) {
        row.docId = needText(*now, "doc");
        row.data = writeJson(*now, WholeNumbers::AsIntegers);
    }
    addToOutbox(tx, row);
    return true;
}

bool isOfBill(const OutboxRow &change)
{
    return textAt(parseJsonObject(change.data), "k") == queued;
}

// What became of a board's document may come only with a later part of the answer. Until then the change shows it: it stays, is sent
// again, and the server knows it.
QStringList withoutThoseToCome(QStringList taken, const std::vector<OutboxRow> &sent, const std::map<QString, QString> &refused)
{
    for (const OutboxRow &change : sent)
        if (const auto kind = textAt(parseJsonObject(change.data), "k"); kind != queued && kind != u"run" && !refused.contains(change.id))
            taken.removeAll(change.id);
    return taken;
}

// Changes of other devices have arrived. Their bills stay as they are until the server's copies come.
QList<qint64> forgetPeerChanges(Tx &tx, const Clock &clock, const QString &restaurantId, const QStringList &arrived)
{
    const LanOverlay overlay = ordersOverlay(clock);
    QList<qint64> days;
    for (const LanItem &item : overlay.items(tx, restaurantId)) {
        const auto id = textAt(item.data, "doc");
        if (!arrived.contains(item.id) || !id || textAt(item.data, "k") != queued)
            continue;
        const auto bill = getDoc(tx, restaurantId, queued, *id);
        if (bill && bill->seq == 0 && !days.contains(bill->day))
            days << bill->day;
    }
    overlay.markOk(tx, restaurantId, arrived);
    overlay.drop(tx, restaurantId, arrived);
    return days;
}

}

OrdersExchange nextOrdersExchange(Tx &tx, const Clock &clock, const QString &restaurantId, const OrdersPortion &portion)
{
    OrdersExchange exchange{.since = ordersSeq(tx, restaurantId),
                            .sent = oldestChangesOf(tx, restaurantId, queued, portion.onlyOldest ? 1 : mostChanges)};
    for (const OutboxRow &waiting : waitingOrderChanges(tx, restaurantId)) {     // and with it what was made of the same document since
        const auto document = textAt(parseJsonObject(waiting.data), "doc");
        std::erase_if(exchange.sent, [&](const OutboxRow &later) { return later.docId == document && later.createdAt > waiting.createdAt; });
    }
    exchange.isLast = pendingCountOf(tx, restaurantId, queued) == qint64(exchange.sent.size());
    JsonObject &request = exchange.request;
    request["since"] = exchange.since;
    if (exchange.since == 0)
        request["from"] = clock.now().addSecs(-firstPull).date().toString("yyyyMMdd").toLongLong();
    if (!seriesLetter(tx, restaurantId))
        request["dev"] = jsonText(installId(tx));

    JsonArray changes;
    for (const OutboxRow &row : exchange.sent)
        changes.push_back(asSent(row.id, parseJsonObject(row.data)));
    const LanOverlay overlay = ordersOverlay(clock);
    if (portion.withPeers && !portion.onlyOldest) {
        for (LanItem &item : overlay.items(tx, restaurantId, peersSyncWithin)) {
            if (changes.size() == mostChanges)
                break;
            changes.push_back(asSent(item.id, std::move(item.data)));
            exchange.sentForPeers << item.id;
        }
    }
    if (!changes.empty())
        request["changes"] = std::move(changes);

    JsonArray ofPeers;
    for (const LanItem &item : overlay.items(tx, restaurantId))
        if (ofPeers.size() < mostAskedFor)
            ofPeers.push_back(Json(jsonText(item.id)));
    if (!ofPeers.empty())
        request["chk"] = std::move(ofPeers);
    return exchange;
}

OrdersOutcome storeOrdersReply(Tx &tx, const Clock &clock, const QString &restaurantId, const OrdersExchange &exchange, const JsonObject &reply)
{
    OrdersOutcome outcome;
    const Json *more = memberOf(reply, "more");
    const bool isMoreToCome = more && *more == true;
    const QStringList taken = textsIn(reply, "acks");
    std::map<QString, QString> refused;
    for (const Json &value : elementsOf(memberOf(reply, "rejected"))) {
        const Json *message = memberOf(membersOf(&value), "message");
        refused[textAt(membersOf(&value), "id").value_or(QString())] = message ? anyText(message) : QStringLiteral("Refused.");
    }
    recordServerTime(tx, clock, memberOf(reply, "now"));
    const size_t waiting = waitingOrderChanges(tx, restaurantId).size();
    outcome.getsFurther = removeFromOutbox(tx, isMoreToCome ? withoutThoseToCome(taken, exchange.sent, refused) : taken) > 0;
    storeDocsReply(tx, restaurantId, reply, exchange.since);
    if (const auto from = wholeAt(exchange.request, "from"))
        pulledSince(tx, restaurantId, int(*from));
    outcome.getsFurther |= isMoreToCome && ordersSeq(tx, restaurantId) > exchange.since;
    if (const JsonArray *kot = arrayAt(reply, "kot"); kot && kot->size() == 2)
        serverKotIs(tx, restaurantId, *kot);
    const JsonObject &series = groupAt(reply, "series");
    if (const auto letter = textAt(series, "l"))
        takeSeries(tx, restaurantId, *letter, wholeAt(series, "last").value_or(0));

    if (!isMoreToCome) {
        QStringList arrived = textsIn(reply, "has");
        std::ranges::copy_if(exchange.sentForPeers, std::back_inserter(arrived), [&](const QString &id) { return taken.contains(id); });
        if (!arrived.isEmpty())
            outcome.daysToLoad = forgetPeerChanges(tx, clock, restaurantId, arrived);
    }
    const bool isMoreToSend = !exchange.isLast || waitingOrderChanges(tx, restaurantId).size() < waiting;
    outcome.isComplete = !outcome.getsFurther || (!isMoreToSend && !isMoreToCome);

    for (const OutboxRow &change : exchange.sent) {
        const auto refusal = refused.find(change.id);
        const bool isRefused = refusal != refused.end(), isAnswered = taken.contains(change.id);
        if (isAnswered && sendAfterItsGuests(tx, restaurantId, change, isRefused, isMoreToCome)) {
            outcome.isComplete = false;
            continue;
        }
        if (!isRefused)
            continue;
        outcome.refusals.push_back({change.id, refusal->second, isOfBill(change)});
        if (isAnswered)
            refuseWhatGoesWith(tx, change.id);
        if (outcome.refusals.back().ofBill) {   // what the server has in its place comes with everything else
            setOrdersSeq(tx, restaurantId, 0);
            outcome.isComplete &= !isAnswered;
        }
    }
    outcome.freesOthers = !taken.isEmpty() && hasFreedChanges(tx, restaurantId);
    return outcome;
}

OrdersRefusal giveUpOrderChange(Tx &tx, const OutboxRow &refused, const QString &message)
{
    removeFromOutbox(tx, {refused.id});
    refuseWhatGoesWith(tx, refused.id);
    setOrdersSeq(tx, refused.restaurantId, 0);
    return {refused.id, message, isOfBill(refused)};
}
