#include "features/orders/orders_sync.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/db/restaurants.h"
#include "core/db/server_clock.h"
#include "core/money/money.h"
#include "features/data/refused_sales.h"
#include "features/orders/bill_documents.h"
#include "features/orders/moved_guests.h"
#include "features/orders/number_issuing.h"
#include "features/orders/older_days.h"
#include "features/orders/order_changes.h"
#include "features/orders/overtaken_bills.h"
#include "features/orders/peer_changes.h"
#include "features/orders/retimed_orders.h"
#include "features/orders/server_docs.h"
#include "features/orders/shared_carts.h"
#include <QHash>
#include <QUuid>
#include <algorithm>
#include <map>

namespace {

constexpr int mostChanges = 50, mostAskedFor = 200, peersSyncWithin = 900'000, ownersSyncWithin = 1'800'000;   // milliseconds: then the host, and then anybody, does it for them
constexpr qint64 ownersAwaitedFor = 3 * 86'400'000LL;                            // with what nobody may do for them; tables can't wait that long
constexpr qint64 firstPull = 8 * 24 * 3600;                                      // seconds

const QString queued = QStringLiteral("order");

JsonObject asSent(const QString &id, JsonObject change, bool isOwn)
{
    if (isOwn)
        change.stable_erase("lby");          // the server knows who sends it, but not for whom
    change["id"] = jsonText(id);
    return change;
}

// A saved cart or a table's note as others have left it, with what was changed here: the server knows only whole ones. `carts`: those
// that go with the same request.
void makeAnew(Tx &tx, const QString &restaurantId, JsonObject &carts, JsonObject &change)
{
    const auto kind = textAt(change, "k"), id = textAt(change, "doc");
    const auto documentNow = [&](const QString &document) {
        const auto row = getDoc(tx, restaurantId, *kind, document);
        return row ? parseJsonObject(row->data) : JsonObject();
    };
    if (kind == u"hold" && id) {
        const auto key = jsonText(*id);
        if (!carts.contains(key))
            carts[key] = documentNow(*id);
        const JsonObject *was = objectAt(change, "was");
        const MergedCart merged = was ? mergedCart(groupAt(carts, key), *was, groupAt(change, "data")) : MergedCart{groupAt(change, "data")};
        carts[key] = merged.cart;
        change["op"] = merged.cart.empty() ? "del" : "put";
        change.stable_erase("data");
        if (!merged.cart.empty())
            change["data"] = merged.cart;
        if (!merged.cookedTwice.isEmpty())
            change["kh"] = jsonList(merged.cookedTwice);         // nobody pays for it: it is told as what is taken off
    } else if ((kind == u"run" || kind == u"gfb") && id && textAt(change, "was")) {
        JsonObject table = documentNow(*id);
        if (const auto main = textAt(table, "to"))
            table = documentNow(*main);
        const auto textOfNote = [](const JsonObject &from, std::string_view key) { return textAt(from, key).value_or(QString()); };
        change["nt"] = jsonText(mergedNote(textOfNote(table, "nt"), textOfNote(change, "was"), textOfNote(change, "nt")));
    }
    if (kind != u"po")
        change.stable_erase("was");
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

// A change builds on what was done before to the same document, or to any table that it speaks of. A delivery is one with its bill.
QStringList concernedBy(const JsonObject &change)
{
    const auto sent = textAt(change, "k").value_or(QString());
    const QString kind = sent == u"dlv" ? queued : sent;
    QStringList documents{kind + textAt(change, "doc").value_or(QString())};
    if (kind != u"run")
        return documents;
    if (const auto table = textAt(change, "to"))
        documents << kind + *table;
    for (const Json &other : elementsOf(change.if_contains("with")))
        documents << kind + anyText(&other);
    return documents;
}

struct Waiting {
    JsonObject change;
    const OutboxRow *own = nullptr;              // nothing: another device made it
    QString id;
    bool canGo = true;                           // else it waits for something else, or that device still has time to send it
};
using WaitingByTime = std::multimap<std::pair<qint64, QString>, Waiting>;      // and by device: all devices see one order

// What is done to one document goes in the order in which it happened, whoever did it, and waits for what others have yet to send.
std::vector<const Waiting *> readyOf(const WaitingByTime &all)
{
    QSet<QString> held;
    std::vector<const Waiting *> ready;
    for (const auto &[time, each] : all) {
        const QStringList documents = concernedBy(each.change);
        if (each.canGo && std::ranges::none_of(documents, [&held](const QString &document) { return held.contains(document); }))
            ready.push_back(&each);
        else
            held.unite(QSet(documents.begin(), documents.end()));
    }
    return ready;
}

// Only as much of two queues, which may be long, as it takes to find `most` changes to send.
void addReadyChanges(Tx &tx, const Clock &clock, const QString &restaurantId, const OrdersPortion &portion, size_t most, OrdersExchange &exchange)
{
    const qint64 now = clock.milliseconds();
    const QString device = installId(tx);
    const std::vector<OutboxRow> others = waitingOrderChanges(tx, restaurantId);
    for (int some = mostChanges;; some *= 4) {
        std::vector<OutboxRow> own = oldestChangesOf(tx, restaurantId, queued, some);
        const bool isAllOfOwn = own.size() < size_t(some);
        const qint64 lastOwn = own.empty() ? 0 : own.back().createdAt;
        std::ranges::copy_if(others, std::back_inserter(own), [&](const OutboxRow &row) { return isAllOfOwn || row.createdAt < lastOwn; });
        std::ranges::sort(own, {}, &OutboxRow::createdAt);
        const std::vector<LanOverlay::Waiting> peers = ordersOverlay(clock).oldest(tx, restaurantId, portion.withPeers ? now - peersSyncWithin : 0, some);
        const bool isAllOfPeers = peers.size() < size_t(some);

        WaitingByTime all;
        SharedTime time;
        qint64 end = std::numeric_limits<qint64>::max();       // what happened later may build on something that wasn't read
        for (const LanOverlay::Waiting &each : peers) {
            const qint64 at = time.of(each.item.data, each.item.dev);
            const bool isOnlyTheirs = each.until == LanOverlay::notByOthers;
            const bool isDue = !isOnlyTheirs && ((portion.withPeers && now - each.seen > peersSyncWithin) || (each.until && now >= *each.until));
            const qint64 awaitedFor = textAt(each.item.data, "k") == u"run" ? ownersSyncWithin : ownersAwaitedFor;
            if (each.until != LanOverlay::unwanted && (!isOnlyTheirs || now - each.seen < awaitedFor))
                all.emplace(std::pair(at, each.item.dev), Waiting{.change = each.item.data, .id = each.item.id, .canGo = isDue});
            if (!isAllOfPeers)
                end = at;
        }
        qint64 lastOfOwn = 0;
        for (const OutboxRow &row : own) {
            JsonObject change = parseJsonObject(row.data);
            const qint64 at = lastOfOwn = time.of(change);
            const bool canGo = std::ranges::none_of(others, [&](const OutboxRow &other) { return other.id == row.id; });
            all.emplace(std::pair(at, device), Waiting{.change = std::move(change), .own = &row, .id = row.id, .canGo = canGo});
        }
        if (!isAllOfOwn)
            end = std::min(end, lastOfOwn);
        std::erase_if(all, [end](const auto &each) { return each.first.first > end; });
        const std::vector<const Waiting *> ready = readyOf(all);
        const bool isWhole = isAllOfOwn && isAllOfPeers;
        if (!isWhole && ready.size() < most)
            continue;
        exchange.isLast = isWhole && ready.size() <= most;
        JsonArray changes;
        JsonObject carts;
        for (const Waiting *each : ready) {
            if (changes.size() == most)
                break;
            JsonObject change = asSent(each->id, each->change, each->own);
            makeAnew(tx, restaurantId, carts, change);
            changes.push_back(std::move(change));
            if (each->own)
                exchange.sent.push_back(*each->own);
            else
                exchange.sentForPeers << each->id;
        }
        if (!changes.empty())
            exchange.request["changes"] = std::move(changes);
        return;
    }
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

bool isOfBill(const OutboxRow &change)
{
    return textAt(parseJsonObject(change.data), "k") == queued;
}

QString deliveryName(const JsonObject &delivery)
{
    const auto token = wholeAt(delivery, "tk");
    const JsonArray &customer = elementsOf(memberOf(delivery, "cu"));
    QStringList parts{token ? QStringLiteral("#%1").arg(*token) : textAt(delivery, "n").value_or(QString()), maybeText(customer, 1).value_or(QString())};
    parts.removeAll(QString());
    return parts.join(QStringLiteral(" · "));
}

QString tableName(Tx &tx, const QString &restaurantId, const QString &tableId)
{
    const auto floor = getDoc(tx, restaurantId, "floor", "floor");
    const JsonObject names = floor ? parseJsonObject(floor->data) : JsonObject();
    return textAt(groupAt(groupAt(names, "t"), tableId.toStdString()), "n").value_or(tableId);
}

// Whoever reads of it later has done more meanwhile: of a bill, a delivery and a KOT, whose dishes are cooked, it is told which one that was.
QString subjectOf(Tx &tx, const OutboxRow &change)
{
    const JsonObject operation = parseJsonObject(change.data);
    if (const auto bill = isOfBill(change) ? getDoc(tx, change.restaurantId, queued, change.docId) : std::nullopt; bill && bill->v == 0)
        if (const auto number = textAt(parseJsonObject(bill->data), "n"))
            return QStringLiteral("Bill %1 is on this device alone: ").arg(*number);
    if (const auto delivery = textAt(operation, "k") == u"dlv" ? getDoc(tx, change.restaurantId, "dlv", change.docId) : std::nullopt) {
        const QString name = deliveryName(parseJsonObject(delivery->data));
        return name.isEmpty() ? QString() : name + ": ";
    }
    if (textAt(operation, "k") != u"run" || textAt(operation, "op") != u"kot")
        return {};
    return QStringLiteral("KOT %1 of table %2 is not saved: ").arg(anyText(operation.if_contains("no")), tableName(tx, change.restaurantId, change.docId));
}

// Edits of bills that another device has edited, too, since they were made here. Only one of them can hold.
std::vector<OutboxRow> overtakenEdits(Tx &tx, const QString &restaurantId, const Json *docs)
{
    std::vector<OutboxRow> overtaken;
    std::vector<OutboxRow> edits = elementsOf(docs).empty() ? std::vector<OutboxRow>() : pendingChangesOf(tx, restaurantId, {queued}, "\"was\":");
    std::erase_if(edits, [](const OutboxRow &edit) { return !isOfBill(edit) || !arrayAt(parseJsonObject(edit.data), "was"); });
    for (const Json &doc : elementsOf(edits.empty() ? nullptr : docs)) {
        const JsonObject &entry = membersOf(&doc), &data = groupAt(entry, "data");
        const Json *edited = data.if_contains("ed");
        for (const OutboxRow &edit : edits) {
            if (textAt(entry, "k") != queued || textAt(entry, "id") != edit.docId || !edited)
                continue;
            const JsonObject change = parseJsonObject(edit.data);
            const auto isKnown = [edited](const Json &own) {     // made here or heard of before
                return elementsOf(&own).size() > 1 && elementsOf(edited).size() > 2 && own.at(0) == edited->at(1) && own.at(1) == edited->at(2);
            };
            if (*change.if_contains("was") != *edited && std::ranges::none_of(elementsOf(groupAt(change, "data").if_contains("eh")), isKnown))
                overtaken.push_back(edit);
        }
    }
    return overtaken;
}

// What tells the dishes of one order on any bill: others are numbered anew for each.
QStringList dishesOf(const Bill &bill)
{
    QStringList dishes;
    for (const BillLine &line : bill.webOrderId ? QList<BillLine>() : bill.lines) {      // those are told by their order
        if (bill.heldCartId)
            dishes << *bill.heldCartId + '/' + line.id;
        if (line.kotNo)
            dishes << (bill.tableId ? line.id : QStringLiteral("%1/%2").arg(line.kotNo).arg(line.id));
    }
    return dishes;
}

// Two devices that were cut off from each other may both have billed one table or one saved cart. The server takes both bills: somebody
// has to say which one isn't true. `taken`: what it has taken of this device.
QStringList billedTwice(Tx &tx, const QString &restaurantId, const std::vector<const OutboxRow *> &taken)
{
    const auto isOfAll = [](const std::optional<Bill> &bill) { return bill && bill->isSettled() && !bill->partBill; };
    std::map<qint64, QHash<QString, Bill>> days;             // by business day and dish
    for (const OutboxRow *change : taken) {
        const auto bill = change->op == u"put" && isOfBill(*change) ? storedBill(tx, restaurantId, change->docId) : std::nullopt;
        for (const QString &dish : isOfAll(bill) ? dishesOf(*bill) : QStringList())
            days[bill->businessDay].insert(dish, *bill);
    }
    QStringList problems;
    for (const auto &[day, dishes] : days)
        for (const DocRow &row : docsOfDay(tx, restaurantId, day)) {                 // once for all, for sales wait meanwhile
            const auto other = Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq);
            const QStringList theirs = isOfAll(other) ? dishesOf(*other) : QStringList();
            const auto isOnAnother = [&](const QString &dish) { return dishes.contains(dish) && dishes[dish].id != other->id; };
            const auto dish = std::ranges::find_if(theirs, isOnAnother);
            if (dish == theirs.end())
                continue;
            const Bill bill = dishes[*dish];
            const QString what = bill.tableId ? "Table " + bill.tableLabel.value_or(QString()) : QStringLiteral("One saved cart");
            problems << QStringLiteral("%1 has two bills, %2 and %3. Cancel one in Orders.").arg(what, other->number, bill.number);
        }
    return problems;
}

// The same of an order from the website, which a rider brings or its guest fetches, and which may be paid later.
QStringList webOrdersBilledTwice(Tx &tx, const QString &restaurantId, const std::vector<const OutboxRow *> &taken)
{
    const auto orderOf = [](const std::optional<Bill> &bill) { return bill && bill->status != BillStatus::Voided ? bill->webOrderId : std::nullopt; };
    std::map<qint64, QHash<QString, Bill>> days;             // by business day and order
    for (const OutboxRow *change : taken) {
        const auto bill = change->op == u"put" && isOfBill(*change) ? storedBill(tx, restaurantId, change->docId) : std::nullopt;
        if (const auto order = orderOf(bill))
            days[bill->businessDay].insert(*order, *bill);
    }
    QStringList problems;
    for (const auto &[day, bills] : days)
        for (const DocRow &row : docsOfDay(tx, restaurantId, day)) {
            const auto other = Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq);
            const auto order = orderOf(other);
            if (order && bills.contains(*order) && bills[*order].id != other->id)
                problems << QStringLiteral("One website order has two bills, %1 and %2. Cancel one in Orders.").arg(other->number, bills[*order].number);
        }
    return problems;
}

// What became of a board's document may come only with a later part of the answer. Until then the change shows it: it stays, is sent
// again, and the server knows it. Decisions about guests' orders never stay: who made one waits to hear that it was taken.
QStringList withoutThoseToCome(QStringList taken, const std::vector<OutboxRow> &sent, const std::map<QString, QString> &refused)
{
    const auto isShownByIt = [](const JsonObject &change) {
        const auto kind = textAt(change, "k"), operation = textAt(change, "op");
        return kind != queued && kind != u"run" && operation != u"accept" && operation != u"reject";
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
    for (OutboxRow &row : pendingChangesOf(tx, restaurantId, {queued}, "\"was\":")) {
        const QString document = concernedBy(parseJsonObject(row.data)).first();
        if (!has.contains(row.id))
            unknown << document;
        else if (!unknown.contains(document))
            known.push_back(std::move(row));
    }
    return known;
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
    noticeRights(tx, restaurantId);
    followClock(tx, clock);
    retimeOrders(tx, clock, restaurantId);
    OrdersExchange exchange{.since = ordersSeq(tx, restaurantId)};
    JsonObject &request = exchange.request;
    request["since"] = exchange.since;
    if (exchange.since == 0)
        request["from"] = clock.now().addSecs(-firstPull).date().toString("yyyyMMdd").toLongLong();
    if (!seriesLetter(tx, restaurantId))
        request["dev"] = jsonText(installId(tx));

    if (portion.asksFirst)
        for (const OutboxRow &row : pendingChangesOf(tx, restaurantId, {queued}, "\"was\":"))
            exchange.ownAskedFor << row.id;
    exchange.isQuestion = !exchange.ownAskedFor.isEmpty() || (portion.asksFirst && isTimeUnsure(tx));
    if (!exchange.isQuestion)
        addReadyChanges(tx, clock, restaurantId, portion, portion.onlyOldest ? 1 : mostChanges, exchange);
    tx.run("DELETE FROM lan_items WHERE restaurant_id = ? AND store = 'ovl' AND until = ? AND seen < ?",      // as with the money of it
           restaurantId, LanOverlay::notByOthers, clock.milliseconds() - ownersAwaitedFor);
    ordersOverlay(clock).forgetOld(tx, restaurantId);                            // bills among them are looked for as lost ones
    exchange.askedFor = ordersOverlay(clock).nextToAsk(tx, restaurantId, mostAskedFor);
    exchange.ownAskedFor = exchange.ownAskedFor.first(std::min<qsizetype>(exchange.ownAskedFor.size(), mostAskedFor));
    if (const QStringList ids = exchange.ownAskedFor + exchange.askedFor; !ids.isEmpty())
        request["chk"] = jsonTexts(ids);
    return exchange;
}

static QString dishesIn(const QList<BillLine> &lines)
{
    QStringList dishes;
    for (const BillLine &line : lines)
        dishes << qtyText(line.qty) + line.unit.value_or(QString()) + QStringLiteral(" × ") + line.name;
    return dishes.join(QStringLiteral(", "));
}

// Who cancels an order has to know all of it, and that nobody has paid. Who was paid for it hears what else is due.
static OrdersRefusal endWithOthers(Tx &tx, const Clock &clock, const EndedUnseen &order)
{
    const QString table = tableName(tx, order.ending.restaurantId, order.table.isEmpty() ? textAt(parseJsonObject(order.ending.data), "doc").value_or(QString()) : order.table);
    const QString more = "More was ordered at " + table + " meanwhile";
    if (order.ending.op != u"cancel")
        return {.changeId = {}, .message = more + ": " + dishesIn(order.ordered) + " is still due there."};
    return giveUpOrderChange(tx, clock, order.ending, order.table.isEmpty() ? "The guests at " + table + " have paid on another device. Their order is not cancelled."
                                                                             : more + ". Look at the order again before you cancel it.");
}

// A KOT or saved items whose guests have left. What was cooked is named to the owner, too.
static OrdersRefusal giveUpOrderOfGone(Tx &tx, const Clock &clock, const OutboxRow &order)
{
    const JsonObject change = parseJsonObject(order.data);
    const QList<BillLine> lines = BillLine::readableIn(change.if_contains("items"));
    OrdersRefusal refusal = giveUpOrderChange(tx, clock, order, "The guests who ordered " + dishesIn(lines) + " have left. It is on no bill.");
    if (textAt(change, "op") == u"kot")
        queueOrderChange(tx, clock, order.restaurantId, {.kind = QStringLiteral("hold"), .op = QStringLiteral("del"), .docId = order.id, .details = {{"kh", jsonList(lines)}}});
    return refusal;
}

OrdersOutcome storeOrdersReply(Tx &tx, const Clock &clock, const QString &restaurantId, const OrdersExchange &exchange, const JsonObject &reply)
{
    OrdersOutcome outcome;
    const Json *more = memberOf(reply, "more");
    const bool isMoreToCome = more && *more == true;
    QStringList taken = textsIn(reply, "acks"), arrived = textsIn(reply, "has");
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
    recordServerTime(tx, clock, memberOf(reply, "now"));
    const size_t waiting = waitingOrderChanges(tx, restaurantId).size();
    outcome.getsFurther = removeFromOutbox(tx, isMoreToCome ? withoutThoseToCome(taken, own, refused) : taken) > 0;
    for (const OutboxRow &edit : overtakenEdits(tx, restaurantId, memberOf(reply, "docs"))) {
        outcome.refusals.push_back(giveUpOrderChange(tx, clock, edit, "Bill " + textAt(groupAt(parseJsonObject(edit.data), "data"), "n").value_or(QString()) + " was edited on another device. What was changed here is undone."));
        outcome.freesOthers = true;
    }
    std::vector<OrdersRefusal> overtaken = settleWithOthers(tx, clock, restaurantId, memberOf(reply, "docs"));
    storeDocsReply(tx, restaurantId, reply, exchange.since);
    if (exchange.isQuestion && !isMoreToCome) {
        for (const OutboxRow &order : followGuests(tx, clock, restaurantId))
            outcome.refusals.push_back(giveUpOrderOfGone(tx, clock, order));
        for (const EndedUnseen &order : endedUnseen(tx, restaurantId))
            overtaken.push_back(endWithOthers(tx, clock, order));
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
        const LanOverlay overlay = ordersOverlay(clock);
        overlay.notThere(tx, restaurantId, missing, clock.milliseconds() + ownersSyncWithin);
        overlay.notThere(tx, restaurantId, unwanted, LanOverlay::unwanted);
        if (const auto now = wholeAt(reply, "now"))
            overlay.fetched(tx, restaurantId, *now - 1);                       // what came within the same millisecond may be missing, and does no harm twice
        if (!arrived.isEmpty()) {
            outcome.daysToLoad = forgetPeerChanges(tx, clock, restaurantId, arrived);
            isMoreToSend |= pendingCountOf(tx, restaurantId, queued) > 0;      // something may have waited for them
            outcome.getsFurther = true;
            outcome.freesOthers |= pendingCountOf(tx, restaurantId, "money") + pendingCountOf(tx, restaurantId, "stock") > 0;
        }
        layPeersOver(tx, restaurantId);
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
        outcome.refusals.push_back({change.id, refusal->second, isOfBill(change), subjectOf(tx, change)});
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
    outcome.billedTwice = billedTwice(tx, restaurantId, good) + webOrdersBilledTwice(tx, restaurantId, good);
    LanAnswers answers{.taken = taken, .refused = untrue, .serverTime = wholeAt(reply, "now")};
    answers.taken.removeIf([&](const QString &id) { return refused.contains(id); });
    tellPeers(tx, clock, restaurantId, answers);
    outcome.freesOthers |= !taken.isEmpty() && hasFreedChanges(tx, restaurantId);
    return outcome;
}

OrdersRefusal giveUpOrderChange(Tx &tx, const Clock &clock, const OutboxRow &refused, const QString &message)
{
    removeFromOutbox(tx, {refused.id});
    tellPeers(tx, clock, refused.restaurantId, {.taken = {}, .refused = refuseWhatGoesWith(tx, refused.id) << refused.id});
    setOrdersSeq(tx, refused.restaurantId, 0);
    return {refused.id, message, isOfBill(refused), subjectOf(tx, refused)};
}
