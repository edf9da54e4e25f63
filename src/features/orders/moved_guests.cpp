#include "features/orders/moved_guests.h"
#include "core/db/docs.h"
#include "features/orders/bill_documents.h"
#include "features/orders/order_changes.h"
#include <QDate>
#include <QSet>
#include <algorithm>
#include <map>

namespace {

const Json *at(const Json *entry, size_t place)
{
    return elementsOf(entry).if_contains(place);
}

struct Ordered {
    QStringList kots;                        // two devices may have given out one number
    QSet<QString> lines;

    explicit Ordered(const JsonObject &order)
    {
        for (const Json &kot : elementsOf(order.if_contains("k"))) {
            kots << anyText(at(&kot, 0));
            for (const Json &line : elementsOf(at(&kot, 3)))
                lines << anyText(at(&line, 0));
        }
    }
    bool hasSomeOf(const Bill &bill) const { return std::ranges::any_of(bill.lines, [this](const BillLine &line) { return lines.contains(line.id); }); }
    bool hasTwinOf(const Json &number) const { return kots.count(anyText(&number)) > 1; }
};

// A part is known by its lines, even if others have joined these guests; a whole bill by its KOTs.
bool isTheirs(const JsonObject &order, const Ordered &ordered, const JsonObject &operation)
{
    const JsonArray &taken = elementsOf(at(operation.if_contains("bill"), 2)), &numbers = elementsOf(operation.if_contains("kn"));
    if (!taken.empty())
        return std::ranges::any_of(taken, [&ordered](const Json &line) { return ordered.lines.contains(anyText(at(&line, 0))); });
    const Json *printed = operation.if_contains("pr"), *theirs = order.if_contains("pr");
    if (printed && theirs && anyText(at(printed, 0)) != anyText(at(theirs, 0)))
        return false;                        // another device has printed them one
    const JsonArray &ended = elementsOf(operation.if_contains("was"));
    if (!ended.empty() && std::ranges::none_of(ended, [&ordered](const Json &line) { return ordered.lines.contains(anyText(&line)); }))
        return false;                        // another device has begun theirs in the same second, with the same KOT number
    return !numbers.empty() && wholeAt(order, "o") == wholeAt(operation, "ro")
           && std::ranges::all_of(numbers, [&ordered](const Json &number) { return ordered.kots.contains(anyText(&number)); });
}

// The whole bill that an operation is about, if these guests ordered it.
std::optional<Bill> billFor(Tx &tx, const QString &restaurantId, const Ordered &ordered, const JsonObject &operation)
{
    if (const Json *printed = operation.if_contains("pr")) {
        auto bill = storedBill(tx, restaurantId, anyText(at(printed, 0)));
        return bill && bill->status == BillStatus::Unpaid && ordered.hasSomeOf(*bill) ? bill : std::nullopt;
    }
    const auto hasKot = [&ordered](const Json &number) { return ordered.kots.contains(anyText(&number)); };
    if (std::ranges::none_of(elementsOf(operation.if_contains("kn")), hasKot))
        return std::nullopt;
    const QDate date = QDateTime::fromMSecsSinceEpoch(wholeAt(operation, "at").value_or(0)).date();
    for (const QDate &day : {date, date.addDays(-1)})            // after midnight the business day may still be the one before
        for (const Bill &bill : billsOfDay(tx, restaurantId, day.toString("yyyyMMdd").toLongLong()))
            if (bill.isSettled() && !bill.partBill && ordered.hasSomeOf(bill))
                return bill;
    return std::nullopt;
}

// They have joined the guests of another order, or have another bill. There this one is a part of what was ordered; if it isn't paid it
// can become the bill of all, unless they have one, or its KOTs can't be told from others.
std::optional<JsonObject> amongOthers(const JsonObject &order, const Ordered &ordered, const Bill &bill, JsonObject operation)
{
    const auto isIt = [&bill](const Json &part) { return anyText(at(&part, 0)) == bill.id; };
    if (std::ranges::any_of(elementsOf(order.if_contains("bl")), isIt))
        return std::nullopt;
    const bool hasTwins = std::ranges::any_of(elementsOf(operation.if_contains("kn")), [&ordered](const Json &number) { return ordered.hasTwinOf(number); });
    if (!bill.isSettled() && !order.contains("pr") && !hasTwins)
        return operation;
    JsonArray lines;
    for (const BillLine &line : bill.lines)
        lines.push_back({jsonText(line.id), wholeOrReal(line.qty)});
    operation["op"] = "part";
    operation["bill"] = {jsonText(bill.id), jsonText(bill.number), std::move(lines)};
    operation.stable_erase("pr");
    operation.stable_erase("kn");
    return operation;
}

}

bool isBilling(const JsonObject &operation)
{
    static const QStringList billing{"part", "print", "close"};
    return textAt(operation, "k") == DocKind::tableOrder && billing.contains(textAt(operation, "op").value_or(QString()));
}

bool isPaidSince(Tx &tx, const QString &restaurantId, const JsonObject &operation)
{
    const Json *printed = operation.if_contains("pr");
    const auto bill = printed ? storedBill(tx, restaurantId, anyText(at(printed, 0))) : std::nullopt;
    return bill && bill->isSettled();
}

std::optional<JsonObject> afterItsGuests(Tx &tx, const QString &restaurantId, const JsonObject &operation)
{
    std::optional<JsonObject> found;
    for (const DocRow &table : docsOfKind(tx, restaurantId, DocKind::tableOrder)) {
        const JsonObject order = parseJsonObject(table.data);
        const Ordered ordered(order);
        std::optional<JsonObject> now;
        if (isTheirs(order, ordered, operation))
            now = operation;
        else if (const auto bill = billFor(tx, restaurantId, ordered, operation))
            now = amongOthers(order, ordered, *bill, operation);
        if (!now)
            continue;
        found = std::move(now);
        (*found)["doc"] = jsonText(table.docId);
        (*found)["ro"] = order.at("o");
    }
    return found;
}

QString guestsKey(qint64 order, const QString &openedBy)
{
    return QStringLiteral("%1/%2").arg(order).arg(openedBy);
}

// What this device has billed itself is paid, wherever its guests went.
static bool isBilledHere(Tx &tx, const QString &restaurantId, const JsonObject &change)
{
    const Json *line = at(change.if_contains("items"), 0);
    return line && std::ranges::any_of(pendingChangesOf(tx, restaurantId, {QStringLiteral("order")}, writeJson(elementsOf(line)[0])), isOfBill);
}

// The number of the order whose guests have paid and still wait for this dish.
static std::optional<qint64> orderPaidWith(Tx &tx, const QString &restaurantId, const QString &lineId)
{
    constexpr qint64 day = 24 * 3'600'000;
    for (const DocRow &row : docsFrom(tx, restaurantId, DocKind::kitchenStatus, tx.clock().milliseconds() - day)) {
        const JsonObject dishes = parseJsonObject(row.data);
        if (Ordered(dishes).lines.contains(lineId))
            return wholeAt(dishes, "o");
    }
    return std::nullopt;
}

namespace {

struct Seat {
    QString table;
    qint64 order = 0;                        // its number; 0: it begins one

    Seat(QString table, qint64 order) : table(std::move(table)), order(order) {}
    explicit Seat(const JsonObject &change) : Seat(textAt(change, "doc").value_or(QString()), wholeAt(change, "ro").value_or(0)) {}
    bool operator==(const Seat &) const = default;
};

struct Seats {
    QHash<QString, QString> tableOf;         // by line id
    QHash<QString, qint64> orderAt;          // by table
    QSet<QString> known;                     // lines of orders that the server has. A table may have another by now that was begun here
};

// The dishes with which something is done, or those of the guests with whom it is.
QStringList dishesOf(const JsonObject &change)
{
    const auto op = textAt(change, "op");
    QStringList dishes;
    for (const Json &dish : elementsOf(change.if_contains(op == u"st" ? "ids" : op == u"cancel" ? "was" : "of")))
        dishes << anyText(&dish);
    for (const Json &item : op == u"rm" ? elementsOf(change.if_contains("items")) : JsonArray())
        dishes << anyText(at(&item, 0));
    return dishes;
}

// All of that is done where they are by now. Guests who have joined others share their customer, and aren't cancelled with them.
Seat seatNow(Tx &tx, const QString &restaurantId, const Seats &seats, const JsonObject &change)
{
    const Seat seen(change);
    const QStringList dishes = dishesOf(change);
    const auto there = std::ranges::find_if(dishes, [&seats](const QString &dish) { return seats.known.contains(dish) && seats.orderAt.contains(seats.tableOf.value(dish)); });
    if (there == dishes.end())
        return {seen.table, textAt(change, "op") == u"st" ? orderPaidWith(tx, restaurantId, dishes.value(0)).value_or(seen.order) : seen.order};
    const Seat now(seats.tableOf[*there], seats.orderAt[seats.tableOf[*there]]);
    const bool haveJoined = now.order != seen.order;
    return haveJoined && (textAt(change, "op") == u"cancel" || change.contains("cu")) ? seen : now;
}

}

std::vector<OutboxRow> followGuests(Tx &tx, const QString &restaurantId)
{
    std::vector<OutboxRow> left;
    Seats seats;
    auto &[tableOf, orderAt, theirs] = seats;
    const auto add = [&tableOf](const Json *lines, const QString &table) {
        for (const Json &line : elementsOf(lines))
            tableOf[anyText(at(&line, 0))] = table;
    };
    for (const DocRow &table : docsOfKind(tx, restaurantId, DocKind::tableOrder)) {
        const JsonObject order = parseJsonObject(table.data);
        const auto number = wholeAt(order, "o");
        if (!number)
            continue;                        // free, or joined to another
        orderAt[table.docId] = *number;
        tableOf[guestsKey(*number, anyText(at(order.if_contains("by"), 0)))] = table.docId;
        for (const char *entries : {"k", "hl"})
            for (const Json &entry : elementsOf(order.if_contains(entries)))
                add(at(&entry, 3), table.docId);
    }
    theirs = QSet(tableOf.keyBegin(), tableOf.keyEnd());
    const auto seat = [&tableOf](const QString &from, const QString &to) {
        for (QString &table : tableOf)
            table = table == from ? to : table;
    };
    std::map<QString, OutboxRow> own;        // by id
    for (OutboxRow &row : pendingOfBoard(tx, restaurantId, DocKind::tableOrder))
        own[row.id] = std::move(row);
    for (auto &[change, fromPeer, id] : pendingOrderChanges(tx, restaurantId, DocKind::tableOrder)) {    // the server has yet to hear of these
        const auto op = textAt(change, "op");
        const auto [place, order] = fromPeer ? Seat(change) : seatNow(tx, restaurantId, seats, change);
        if (Seat(change) != Seat{place, order}) {
            change["doc"] = jsonText(place);
            change["ro"] = order;
            setOutboxData(tx, id, writeJson(change, WholeNumbers::AsIntegers));
        }
        const bool isSeated = orderAt.value(place, order) == order;
        const QString to = textAt(change, "to").value_or(place);
        if (isSeated && (op == u"close" || op == u"cancel"))
            orderAt.remove(place);
        if (isSeated && (op == u"merge" || (op == u"move" && !orderAt.contains(to)))) {      // else others were quicker
            seat(place, to);
            orderAt.remove(place);
            orderAt[to] = order;
            for (const Json &other : elementsOf(change.if_contains("with")))
                seat(anyText(&other), to);
        }
        if (op != u"kot" && op != u"hold")
            continue;
        const JsonArray &guests = elementsOf(change.if_contains("was"));
        const auto isThere = [&tableOf](const Json &line) { return tableOf.contains(anyText(&line)); };
        const auto known = std::ranges::find_if(guests, isThere);
        if (fromPeer && tableOf.contains(anyText(at(at(change.if_contains("items"), 0), 0))))
            continue;                        // the server has it by now
        if (!guests.empty() && known == guests.end()) {
            if (!fromPeer && !isBilledHere(tx, restaurantId, change))
                left.push_back(own.at(id));
            continue;
        }
        const QString table = guests.empty() ? place : tableOf[anyText(&*known)];
        const bool isOfTheirs = known != guests.end() && theirs.contains(anyText(&*known));
        if (!fromPeer && place != table) {
            change["doc"] = jsonText(table);
            setOutboxData(tx, id, writeJson(change, WholeNumbers::AsIntegers));
        }
        add(change.if_contains("items"), table);
        for (const Json &line : isOfTheirs ? elementsOf(change.if_contains("items")) : JsonArray())
            theirs << anyText(at(&line, 0));
    }
    return left;
}

JsonArray orderedLines(const JsonObject &order)
{
    JsonArray lines;
    for (const char *entries : {"k", "hl"})
        for (const Json &entry : elementsOf(order.if_contains(entries)))
            for (const Json &line : elementsOf(at(&entry, 3)))
                lines.push_back(Json(jsonText(anyText(at(&line, 0)))));
    return lines;
}

// Of an order that was cancelled here.
static bool isPaidElsewhere(Tx &tx, const QString &restaurantId, const JsonObject &cancellation, const QSet<QString> &lines)
{
    const QDate date = QDateTime::fromMSecsSinceEpoch(wholeAt(cancellation, "at").value_or(0)).date();
    const auto isOfOrder = [&lines](const BillLine &line) { return lines.contains(line.id); };
    for (const QDate &day : {date, date.addDays(-1)})            // after midnight the business day may still be the one before
        for (const Bill &bill : billsOfDay(tx, restaurantId, day.toString("yyyyMMdd").toLongLong()))
            if (bill.isSettled() && !bill.partBill && std::ranges::any_of(bill.lines, isOfOrder))
                return true;
    return false;
}

// Of the bills that somebody saw paid when they ended the order. What was cancelled may be on another one by now.
static QList<BillLine> dueAgain(Tx &tx, const QString &restaurantId, const JsonObject &order, const QSet<QString> &seen)
{
    QList<BillLine> cancelled, billed;
    for (const Json &part : elementsOf(order.if_contains("bl"))) {
        const QString id = anyText(at(&part, 0));
        const auto bill = storedBill(tx, restaurantId, id);
        if (bill && bill->status != BillStatus::Voided)
            billed += bill->lines;
        else if (bill && seen.contains(id))
            cancelled += bill->lines;
    }
    return linesBeyond(cancelled, billed);
}

// What this device knows to be gone from the tables, and the server has yet to hear of: the ids of lines, and of saved items.
static QSet<QString> goneAlready(Tx &tx, const QString &restaurantId)
{
    QSet<QString> gone;
    for (const auto &[change, fromPeer, id] : pendingOrderChanges(tx, restaurantId, DocKind::tableOrder)) {
        const auto op = textAt(change, "op");
        for (const Json &item : op == u"rm" ? elementsOf(change.if_contains("items")) : JsonArray())
            gone << anyText(at(&item, 0));
        if (op == u"kot" || op == u"unhold")
            gone << anyText(change.if_contains("hid"));
    }
    return gone;
}

std::vector<EndedUnseen> endedUnseen(Tx &tx, const QString &restaurantId)
{
    std::vector<EndedUnseen> unseen;
    std::optional<QSet<QString>> gone;
    for (OutboxRow &row : pendingChangesOf(tx, restaurantId, {QStringLiteral("order")}, R"("was":)")) {
        const JsonObject change = parseJsonObject(row.data);
        const bool isCancelled = textAt(change, "op") == u"cancel";
        if (textAt(change, "k") != DocKind::tableOrder || (!isCancelled && textAt(change, "op") != u"close"))
            continue;
        QSet<QString> seen;
        for (const Json &line : elementsOf(change.if_contains("was")))
            seen << anyText(&line);
        if (!gone)
            gone = goneAlready(tx, restaurantId);
        EndedUnseen ended{.ending = std::move(row)};
        for (const DocRow &table : docsOfKind(tx, restaurantId, DocKind::tableOrder)) {
            const JsonObject order = parseJsonObject(table.data);
            const JsonArray &kots = elementsOf(order.if_contains("k")), &saved = elementsOf(order.if_contains("hl"));
            const auto newIn = [&](const JsonArray &entries) {
                QList<BillLine> lines;
                for (const Json &entry : entries)
                    lines += gone->contains(anyText(at(&entry, 0))) ? QList<BillLine>() : BillLine::readableIn(at(&entry, 3));
                lines.removeIf([&](const BillLine &line) { return seen.contains(line.id) || gone->contains(line.id); });
                return lines;
            };
            const bool isIt = std::ranges::any_of(orderedLines(order), [&seen](const Json &line) { return seen.contains(anyText(&line)); });
            if (!isIt || (!isCancelled && wholeAt(order, "o") != wholeAt(change, "ro")))    // whoever cancels it may not know that they have joined others
                continue;                    // another order may have begun in the same second
            std::tie(ended.table, ended.ordered) = std::pair(table.docId, newIn(kots) + newIn(saved));
            ended.dueAgain = dueAgain(tx, restaurantId, order, seen);
            ended.isBilled = !ended.dueAgain.isEmpty() && billFor(tx, restaurantId, Ordered(order), change);
            QStringList paid;
            for (const Json &number : elementsOf(change.if_contains("kn")))
                paid << anyText(&number);
            const auto isPaid = [&paid](const Json &kot) { return paid.isEmpty() || paid.contains(anyText(at(&kot, 0))); };
            if (newIn(kots).isEmpty() && std::ranges::all_of(kots, isPaid))
                std::ranges::copy_if(saved, std::back_inserter(ended.saved), [&newIn](const Json &entry) { return !newIn({entry}).isEmpty(); });
        }
        if (!ended.ordered.isEmpty() || !ended.dueAgain.isEmpty() || (isCancelled && ended.table.isEmpty() && isPaidElsewhere(tx, restaurantId, change, seen)))
            unseen.push_back(std::move(ended));
    }
    return unseen;
}
