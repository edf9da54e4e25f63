#include "features/orders/orders_sync.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/db/restaurants.h"
#include "core/db/server_clock.h"
#include "features/data/refused_sales.h"
#include "features/orders/billed_twice.h"
#include "features/orders/day_closes.h"
#include "features/orders/moved_guests.h"
#include "features/orders/number_issuing.h"
#include "features/orders/older_days.h"
#include "features/orders/order_changes.h"
#include "features/orders/overtaken_bills.h"
#include "features/orders/peer_changes.h"
#include "features/orders/ready_changes.h"
#include "features/orders/retimed_orders.h"
#include "features/orders/server_docs.h"
#include <QUuid>
#include <algorithm>
#include <map>

namespace {

constexpr int mostAskedFor = 200;
constexpr qint64 firstPull = 8 * 24 * 3600;      // seconds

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

// Whoever may see more than before gets what the server left out until now.
void noticeRights(Tx &tx, const QString &restaurantId)
{
    const QString key = "orders.rights." + restaurantId;
    const auto own = restaurantRow(tx, restaurantId);
    const QString rights = own ? own->role + QString::fromStdString(own->perms.value_or("")) : QString();
    const auto known = getValue(tx, key);
    if (known == rights)
        return;
    setValue(tx, key, rights);
    if (known)
        setOrdersSeq(tx, restaurantId, 0);
}

// By their kind and id. What was changed in one is in it already, and would count twice.
QSet<QString> documentsIn(const Json &docs)
{
    QSet<QString> documents;
    for (const Json &doc : elementsOf(&docs))
        documents << textAt(membersOf(&doc), "k").value_or(QString()) + textAt(membersOf(&doc), "id").value_or(QString());
    return documents;
}

QString documentOf(const JsonObject &change)
{
    return textAt(change, "k").value_or(QString()) + textAt(change, "doc").value_or(QString());
}

// What became of a board's document may come only with a later part of the answer. Until then the change shows it: it stays, is sent
// again, and the server knows it. Decisions about guests' orders never stay: who made one waits to hear that it was taken.
QStringList withoutThoseToCome(QStringList taken, const std::vector<OutboxRow> &sent, const std::map<QString, QString> &refused, const QSet<QString> &come)
{
    const auto isShownByIt = [&come](const JsonObject &change) {
        const auto kind = textAt(change, "k"), operation = textAt(change, "op");
        return kind != DocKind::bill && kind != DocKind::tableOrder && operation != u"accept" && operation != u"reject" && !come.contains(documentOf(change));
    };
    for (const OutboxRow &change : sent)
        if (!refused.contains(change.id) && isShownByIt(parseJsonObject(change.data)))
            taken.removeAll(change.id);
    return taken;
}

// Own changes whose answer had got lost. One that follows another of its document which the server hasn't, as it has refused that, is sent
// again with it: else the refused one would show in its place, and goods that have come would be on order again.
std::vector<OutboxRow> knownThere(Tx &tx, const QString &restaurantId, const QStringList &has)
{
    std::vector<OutboxRow> known;
    QSet<QString> unknown;                   // documents
    for (OutboxRow &row : pendingChangesOf(tx, restaurantId, {"order"}, "\"was\":")) {
        const QString document = concernedBy(parseJsonObject(row.data)).first();
        if (!has.contains(row.id))
            unknown << document;
        else if (!unknown.contains(document))
            known.push_back(std::move(row));
    }
    return known;
}

// Changes of other devices have arrived. Their bills stay as they are until the server's copies come.
QList<qint64> forgetPeerChanges(Tx &tx, const QString &restaurantId, const QStringList &arrived)
{
    const LanOverlay overlay = ordersOverlay();
    QList<qint64> days;
    for (const LanItem &item : overlay.items(tx, restaurantId)) {
        const auto id = textAt(item.data, "doc");
        if (!arrived.contains(item.id) || !id || textAt(item.data, "k") != DocKind::bill)
            continue;
        const auto bill = getDoc(tx, restaurantId, DocKind::bill, *id);
        if (bill && bill->seq == 0 && !days.contains(bill->day))
            days << bill->day;
    }
    overlay.markOk(tx, restaurantId, arrived);
    overlay.drop(tx, restaurantId, arrived);
    return days;
}

}

OrdersExchange nextOrdersExchange(Tx &tx, const QString &restaurantId, const OrdersPortion &portion)
{
    noticeRights(tx, restaurantId);
    followClock(tx);
    retimeOrders(tx, restaurantId);
    OrdersExchange exchange{.since = ordersSeq(tx, restaurantId)};
    JsonObject &request = exchange.request;
    request["since"] = exchange.since;
    if (exchange.since == 0)
        request["from"] = tx.clock().now().addSecs(-firstPull).date().toString("yyyyMMdd").toLongLong();
    if (!seriesLetter(tx, restaurantId))
        request["dev"] = jsonText(installId(tx));

    if (portion.asksFirst)
        for (const OutboxRow &row : pendingChangesOf(tx, restaurantId, {"order"}, "\"was\":"))
            exchange.ownAskedFor << row.id;
    exchange.isQuestion = !exchange.ownAskedFor.isEmpty() || (portion.asksFirst && isTimeUnsure(tx));
    if (!exchange.isQuestion)
        addReadyChanges(tx, restaurantId, portion, exchange);
    const qint64 awaitedSince = tx.clock().milliseconds() - ownersAwaitedFor;        // as with the money of it
    tx.run("DELETE FROM lan_items WHERE restaurant_id = ? AND store = 'ovl' AND until = ? AND seen < ?", restaurantId, LanOverlay::notByOthers, awaitedSince);
    forgetUnwanted(tx, restaurantId, awaitedSince);
    ordersOverlay().forgetOld(tx, restaurantId);     // bills among them are looked for as lost ones
    exchange.askedFor = ordersOverlay().nextToAsk(tx, restaurantId, mostAskedFor);
    exchange.ownAskedFor = exchange.ownAskedFor.first(std::min<qsizetype>(exchange.ownAskedFor.size(), mostAskedFor));
    if (const QStringList ids = exchange.ownAskedFor + exchange.askedFor; !ids.isEmpty())
        request["chk"] = jsonTexts(ids);
    return exchange;
}

OrdersOutcome storeOrdersReply(Tx &tx, const QString &restaurantId, const OrdersExchange &exchange, const JsonObject &reply)
{
    OrdersOutcome outcome;
    const Json *more = memberOf(reply, "more");
    const bool isMoreToCome = more && *more == true;
    QStringList taken = readEach(elementsOf(memberOf(reply, "acks")), textOf), arrived = readEach(elementsOf(memberOf(reply, "has")), textOf);
    std::vector<OutboxRow> own = exchange.sent;
    for (OutboxRow &known : exchange.ownAskedFor.isEmpty() ? std::vector<OutboxRow>() : knownThere(tx, restaurantId, arrived)) {
        taken << known.id;
        own.push_back(std::move(known));
    }
    arrived.removeIf([&](const QString &id) { return exchange.ownAskedFor.contains(id); });
    std::map<QString, QString> refused;
    for (const Json &value : elementsOf(memberOf(reply, "rejected"))) {
        const Json *message = memberOf(membersOf(&value), "message");
        refused[textAt(membersOf(&value), "id").value_or(QString())] = message ? anyText(message) : QStringLiteral("Refused.");
    }
    recordServerTime(tx, memberOf(reply, "now"));
    const Json docs = docsWithKept(tx, restaurantId, reply, exchange.since);
    const QSet<QString> come = isMoreToCome ? documentsIn(docs) : QSet<QString>();
    const size_t waiting = waitingOrderChanges(tx, restaurantId).size();
    outcome.getsFurther = removeFromOutbox(tx, isMoreToCome ? withoutThoseToCome(taken, own, refused, come) : taken) > 0;
    std::vector<OrdersRefusal> overtaken = settleWithOthers(tx, restaurantId, &docs);
    storeDocsReply(tx, restaurantId, reply, docs, exchange.since);
    if (exchange.isQuestion && !isMoreToCome) {
        for (const OutboxRow &order : followGuests(tx, restaurantId))
            outcome.refusals.push_back(giveUpOrderOfGone(tx, order));
        for (const EndedUnseen &order : endedUnseen(tx, restaurantId))
            overtaken.push_back(endWithOthers(tx, order));
        std::ranges::move(changesOfGoneCarts(tx, restaurantId), std::back_inserter(outcome.refusals));
        outcome.billedTwice = paidTwice(tx, restaurantId);
    }
    const bool isOvertaken = !overtaken.empty();
    outcome.freesOthers |= isOvertaken;
    std::ranges::move(overtaken, std::back_inserter(outcome.refusals));
    if (const auto from = wholeAt(exchange.request, "from"))
        pulledSince(tx, restaurantId, int(*from));
    outcome.getsFurther |= isMoreToCome && ordersSeq(tx, restaurantId) > exchange.since;
    if (const JsonArray *kot = arrayAt(reply, "kot"); kot && kot->size() == 2)
        serverKotIs(tx, restaurantId, *kot);
    const JsonObject &series = groupAt(reply, "series");
    if (const auto letter = textAt(series, "l"))
        takeSeries(tx, restaurantId, *letter, wholeAt(series, "last").value_or(0));

    // Others had changed the same cart before this arrived: it goes again, made anew on what has come.
    const auto isOvertakenThere = [&taken, isNewer = ordersSeq(tx, restaurantId) > exchange.since](const QString &id) { return isNewer && !taken.contains(id); };
    bool isMoreToSend = !exchange.isLast || waitingOrderChanges(tx, restaurantId).size() < waiting;
    if (!isMoreToCome) {
        QStringList unwanted;                // they may still come from their own device
        for (const QString &id : exchange.sentForPeers)
            if (!isOvertakenThere(id))
                (taken.contains(id) && !refused.contains(id) ? arrived : unwanted) << id;
        QStringList missing = exchange.askedFor;
        missing.removeIf([&](const QString &id) { return arrived.contains(id); });
        const LanOverlay overlay = ordersOverlay();
        overlay.notThere(tx, restaurantId, missing, tx.clock().milliseconds() + ownersSyncWithin);
        overlay.notThere(tx, restaurantId, unwanted, LanOverlay::unwanted);
        if (const auto now = wholeAt(reply, "now"))
            overlay.fetched(tx, restaurantId, *now - 1);                       // what came within the same millisecond may be missing, and does no harm twice
        if (!arrived.isEmpty()) {
            outcome.daysToLoad = forgetPeerChanges(tx, restaurantId, arrived);
            isMoreToSend |= pendingCountOf(tx, restaurantId, "order") > 0;      // something may have waited for them
            outcome.getsFurther = true;
            outcome.freesOthers |= pendingCountOf(tx, restaurantId, "money") + pendingCountOf(tx, restaurantId, "stock") > 0;
        }
        layPeersOver(tx, restaurantId);
    } else if (!arrived.isEmpty()) {
        QStringList there;
        for (const LanItem &item : ordersOverlay().items(tx, restaurantId))
            if (arrived.contains(item.id) && come.contains(documentOf(item.data)))
                there << item.id;
        forgetPeerChanges(tx, restaurantId, there);
    }
    const bool isToMakeAnew = std::ranges::any_of(exchange.sent, isOvertakenThere, &OutboxRow::id) || std::ranges::any_of(exchange.sentForPeers, isOvertakenThere);
    outcome.isComplete = !exchange.isQuestion && !isOvertaken && !isToMakeAnew && (!outcome.getsFurther || (!isMoreToSend && !isMoreToCome));

    QStringList untrue;                      // that other devices may have heard of
    std::vector<const OutboxRow *> good;
    for (const OutboxRow &change : exchange.sent) {
        const auto refusal = refused.find(change.id);
        const bool isRefused = refusal != refused.end(), isAnswered = taken.contains(change.id);
        if (isRefused && isAnswered)
            untrue << change.id;
        if (isAnswered && sendAfterItsGuests(tx, restaurantId, change, isRefused, isMoreToCome)) {
            outcome.isComplete = false;
            continue;
        }
        if (!isRefused) {
            if (isAnswered)
                good.push_back(&change);
            continue;
        }
        outcome.refusals.push_back(refusalOf(tx, change, refusal->second));
        if (isAnswered)
            untrue += refuseWhatGoesWith(tx, change.id);
        if (outcome.refusals.back().ofBill) {   // what the server has in its place comes with everything else
            setOrdersSeq(tx, restaurantId, 0);
            outcome.isComplete &= !isAnswered;
        }
    }
    for (const OutboxRow *change : good)
        if (isOfBill(*change))
            outcome.freesOthers |= sendWithItsBill(tx, restaurantId, change->docId);
    outcome.billedTwice += billedTwice(tx, restaurantId, good);
    for (const QString &message : closedAgainByOthers(tx, restaurantId, good))
        outcome.refusals.push_back({.changeId = {}, .message = message});
    LanAnswers answers{.taken = taken, .refused = untrue, .serverTime = wholeAt(reply, "now")};
    answers.taken.removeIf([&](const QString &id) { return refused.contains(id); });
    tellPeers(tx, restaurantId, answers);
    outcome.freesOthers |= !taken.isEmpty() && hasFreedChanges(tx, restaurantId);
    return outcome;
}
