/*
 * Puts into words what became of order changes that the server refused or that crossed with those
 * of other devices, and brings the waiting changes in line with it. giveUpOrderChange is the
 * common way out for a refused change: it leaves the outbox, peers are told, and everything is
 * fetched anew. Other cases let the change wait on, altered so that it isn't told again, and give
 * a refusal without a changeId. changesOfGoneCarts and paidTwice alter nothing and only compare
 * waiting changes with the stored documents.
 */
#include "features/orders/sync_problems.h"
#include "core/db/docs.h"
#include "core/money/money.h"
#include "features/orders/bill_documents.h"
#include "features/orders/moved_guests.h"
#include "features/orders/order_changes.h"
#include "features/orders/server_docs.h"
#include <QHash>
#include <algorithm>
#include <array>
#include <map>

namespace {

QString deliveryName(const JsonObject &delivery)
{
    const auto token = wholeAt(delivery, "tk");
    const JsonArray &customer = elementsOf(memberOf(delivery, "cu"));
    QStringList parts{token ? QStringLiteral("#%1").arg(*token) : textAt(delivery, "n").value_or(QString()), maybeText(customer, 1).value_or(QString())};
    // Without this, a delivery that has a token and no customer name would read `#12 · `.
    parts.removeAll(QString());
    return parts.join(QStringLiteral(" · "));
}

QString tableName(Tx &tx, const QString &restaurantId, const QString &tableId)
{
    const auto floor = getDoc(tx, restaurantId, DocKind::floorPlan, "floor");
    const JsonObject names = floor ? parseJsonObject(floor->data) : JsonObject();
    // Without a floor plan, or without a name in it, the table's id stands in for its name.
    return textAt(groupAt(groupAt(names, "t"), tableId.toStdString()), "n").value_or(tableId);
}

// Whoever reads of it later has done more meanwhile: of a bill, a delivery and a KOT, whose dishes are cooked, it is told which one that was.
QString subjectOf(Tx &tx, const OutboxRow &change)
{
    const JsonObject operation = parseJsonObject(change.data);
    // Only a bill with a number whose `v` is still 0 is named so. Any other goes on to the checks
    // below.
    if (const auto bill = isOfBill(change) ? getDoc(tx, change.restaurantId, DocKind::bill, change.docId) : std::nullopt; bill && bill->v == 0)
        if (const auto number = textAt(parseJsonObject(bill->data), "n"))
            return QStringLiteral("Bill %1 is on this device alone: ").arg(*number);
    if (const auto delivery = textAt(operation, "k") == DocKind::delivery ? getDoc(tx, change.restaurantId, DocKind::delivery, change.docId) : std::nullopt) {
        const QString name = deliveryName(parseJsonObject(delivery->data));
        return name.isEmpty() ? QString() : name + ": ";
    }
    // Of the changes to a table only a KOT is named; for the others the message has to do alone.
    if (textAt(operation, "k") != DocKind::tableOrder || textAt(operation, "op") != u"kot")
        return {};
    return QStringLiteral("KOT %1 of table %2 is not saved: ").arg(anyText(operation.if_contains("no")), tableName(tx, change.restaurantId, change.docId));
}

QString dishesIn(const QList<BillLine> &lines)
{
    QStringList dishes;
    for (const BillLine &line : lines)
        dishes << qtyText(line.qty) + line.unit.value_or(QString()) + QStringLiteral(" × ") + line.name;
    return dishes.join(QStringLiteral(", "));
}

}

static QString twiceText(const Bill &ours, const QList<BillLine> &lines, const QString &other)
{
    return QStringLiteral("Table %1 has paid %2 twice, on bills %3 and %4. Take it off one of them in Orders.").arg(ours.tableLabel.value_or(QString()), dishesIn(lines), other, ours.number);
}

// Some guests have paid here for themselves, and that came too late for the table: others may have paid for all.
static QString paidWithAll(Tx &tx, const OutboxRow &change)
{
    const JsonObject operation = parseJsonObject(change.data);
    // Only the op `part` is looked at, and its bill has to be stored here. Else the loop has
    // nothing to go through and the text is empty.
    const auto ours = change.op == u"part" ? storedBill(tx, change.restaurantId, anyText(elementsOf(operation.if_contains("bill")).if_contains(0))) : std::nullopt;
    for (const Bill &other : ours ? billsOfDay(tx, change.restaurantId, ours->businessDay) : QList<Bill>()) {
        QList<BillLine> lines = ours->lines;
        // Lines are the same by their id, so what remains of ours is what the other bill has as
        // well.
        lines.removeIf([&other](const BillLine &line) { return std::ranges::find(other.lines, line.id, &BillLine::id) == other.lines.end(); });
        // A part bill is passed over: it is for some of the guests and not for the whole table.
        // The first bill that fits is told, even if there are more.
        if (other.id != ours->id && other.isSettled() && !other.partBill && !lines.isEmpty())
            return twiceText(*ours, lines, other.number);
    }
    return {};
}

OrdersRefusal refusalOf(Tx &tx, const OutboxRow &change, const QString &message)
{
    // That guests paid twice is more than the message given can tell, so it takes its place.
    const QString twice = paidWithAll(tx, change);
    return {change.id, twice.isEmpty() ? message : twice, isOfBill(change), subjectOf(tx, change)};
}

OrdersRefusal giveUpOrderChange(Tx &tx, const OutboxRow &refused, const QString &message)
{
    removeFromOutbox(tx, {refused.id});
    // Peers get one list with the change itself and those that refuseWhatGoesWith gives for it, so
    // they drop them together.
    tellPeers(tx, refused.restaurantId, {.taken = {}, .refused = refuseWhatGoesWith(tx, refused.id) << refused.id});
    // With 0 the next exchange brings all bills and boards anew, and not just what came after the
    // last number.
    setOrdersSeq(tx, refused.restaurantId, 0);
    return refusalOf(tx, refused, message);
}

// A colleague has saved it for later. The table is free once the others have paid, and this stays there.
static void keepSaved(Tx &tx, const EndedUnseen &order)
{
    // The ending itself isn't given up. Its row in the outbox is rewritten with the ids of the
    // lines just told, added to those it had in `was`.
    JsonObject ending = parseJsonObject(order.ending.data);
    JsonArray known = elementsOf(ending.if_contains("was"));
    for (const BillLine &line : order.ordered)
        known.push_back(Json(jsonText(line.id)));                // it is told once
    ending["was"] = std::move(known);
    setOutboxData(tx, order.ending.id, writeJson(ending, WholeNumbers::AsIntegers));
    for (const Json &saved : order.saved) {
        const JsonArray &entry = elementsOf(&saved);
        // at() throws for an entry with fewer than four places. The note in place 4 may be
        // missing.
        JsonObject hold{{"hid", entry.at(0)}, {"lby", entry.at(2)}, {"items", entry.at(3)}};
        if (const Json *note = entry.if_contains(4))
            hold["nt"] = *note;
        queueOrderChange(tx, order.ending.restaurantId, {.kind = DocKind::tableOrder, .op = QStringLiteral("hold"), .docId = order.table, .details = std::move(hold)});
    }
}

// What friends have paid for themselves isn't paid any more. If the table stays, the kitchen has its dishes from there, not as those of guests who
// have left.
static OrdersRefusal endWithCancelled(Tx &tx, const EndedUnseen &order, const QString &table)
{
    JsonObject ending = parseJsonObject(order.ending.data);
    const QString what = "A bill for " + table + " was cancelled on another device: " + dishesIn(order.dueAgain);
    // With a bill written the ending has to go on, so it stays in the outbox and only the dishes
    // that are on no bill are told.
    if (order.isBilled) {
        ending["was"] = JsonArray();             // it is told once
        setOutboxData(tx, order.ending.id, writeJson(ending, WholeNumbers::AsIntegers));
        return {.changeId = {}, .message = what + " is on no bill."};
    }
    // The waiting kitchen stages of that order are given up along with it. What this gives back is
    // dropped, as the message about the ending says it all.
    for (const OutboxRow &row : pendingOfBoard(tx, order.ending.restaurantId, DocKind::kitchenStatus))
        if (wholeAt(groupAt(parseJsonObject(row.data), "data"), "o") == wholeAt(ending, "ro"))
            giveUpOrderChange(tx, row, {});
    return giveUpOrderChange(tx, order.ending, what + " is due there again.");
}

// Who cancels an order has to know all of it, and that nobody has paid. Who was paid for it hears what else is due.
OrdersRefusal endWithOthers(Tx &tx, const EndedUnseen &order)
{
    // An order without a table has it in `doc` of the ending. That same emptiness chooses the text
    // for a cancel further down.
    const QString table = tableName(tx, order.ending.restaurantId, order.table.isEmpty() ? textAt(parseJsonObject(order.ending.data), "doc").value_or(QString()) : order.table);
    // A cancelled bill goes before newly ordered dishes: if there are both, only the first is told
    // now.
    if (!order.dueAgain.isEmpty())
        return endWithCancelled(tx, order, table);
    const QString more = "More was ordered at " + table + " meanwhile";
    // Anything but a cancel was paid for, so it goes on, and what was ordered meanwhile is put
    // back on the table. A cancel is given up instead, since it was decided without knowing of
    // those dishes.
    if (order.ending.op != u"cancel") {
        keepSaved(tx, order);
        return {.changeId = {}, .message = more + ": " + dishesIn(order.ordered) + " is still due there."};
    }
    return giveUpOrderChange(tx, order.ending, order.table.isEmpty() ? "The guests at " + table + " have paid on another device. Their order is not cancelled."
                                                                             : more + ". Look at the order again before you cancel it.");
}

// What was cooked is named to the owner, too.
OrdersRefusal giveUpOrderOfGone(Tx &tx, const OutboxRow &order)
{
    const JsonObject change = parseJsonObject(order.data);
    // The lines are read before the change is given up, as both the message and the queued change
    // below need them.
    const QList<BillLine> lines = BillLine::readableIn(change.if_contains("items"));
    OrdersRefusal refusal = giveUpOrderChange(tx, order, "The guests who ordered " + dishesIn(lines) + " have left. It is on no bill.");
    // Only a KOT has reached the kitchen. Its lines go under `kh` of a deletion whose docId is the
    // id of the change given up, and not that of a cart.
    if (textAt(change, "op") == u"kot")
        queueOrderChange(tx, order.restaurantId, {.kind = DocKind::heldCart, .op = QStringLiteral("del"), .docId = order.id, .details = {{"kh", jsonList(lines)}}});
    return refusal;
}

std::vector<OrdersRefusal> changesOfGoneCarts(Tx &tx, const QString &restaurantId)
{
    std::vector<OrdersRefusal> told;
    QSet<QString> seen;
    for (const OutboxRow &row : pendingOfBoard(tx, restaurantId, DocKind::heldCart)) {
        const JsonObject change = parseJsonObject(row.data), was = groupAt(change, "was"), data = groupAt(change, "data");
        // `was` of a later change may show what an earlier one made here, so only the first change
        // of each cart can say what others had.
        const bool isFirst = !seen.contains(row.docId);          // else it may have been begun here
        seen << row.docId;
        const auto isOther = [&](const char *key) {
            // Only members that the new data has are compared: one that was taken off here is not
            // told.
            const Json *before = was.if_contains(key), *after = data.if_contains(key);
            return after && (!before || *before != *after);
        };
        // An empty `was` means that the cart was begun here, and one that is still stored isn't
        // gone. Changes to its lines alone aren't told.
        if (!isFirst || was.empty() || getDoc(tx, restaurantId, DocKind::heldCart, row.docId) || std::ranges::none_of(std::array{"t", "n", "cu", "dd"}, isOther))
            continue;
        const QString customer = anyText(elementsOf(was.if_contains("cu")).if_contains(1));
        told.push_back({.changeId = {}, .message = (customer.isEmpty() ? QStringLiteral("A saved cart") : "The saved cart of " + customer)
                                                 + " was billed or deleted on another device. What was changed on it here is undone."});
    }
    return told;
}

QStringList paidTwice(Tx &tx, const QString &restaurantId)
{
    QHash<QString, double> left;             // still to be paid, by line, as the account has it
    QHash<QString, QString> paidOn;          // the number of the bill on which another device has it
    QSet<QString> known;                     // bills
    for (const DocRow &table : docsOfKind(tx, restaurantId, DocKind::tableOrder)) {
        const JsonObject order = parseJsonObject(table.data);
        // The quantities of a table are set before its bills are taken off them. The other way
        // round, setting them would undo what was taken off.
        for (const Json &kot : elementsOf(order.if_contains("k")))
            for (const BillLine &line : BillLine::readableIn(elementsOf(&kot).if_contains(3)))
                left[line.id] = line.qty;
        for (const Json &part : elementsOf(order.if_contains("bl"))) {
            const auto bill = storedBill(tx, restaurantId, anyText(elementsOf(&part).if_contains(0)));
            for (const BillLine &line : bill && bill->status != BillStatus::Voided ? bill->lines : QList<BillLine>()) {
                // A bill that the table's order names is counted already. Without this, a change
                // of it that still waits would be held against itself.
                known << bill->id;
                left[line.id] -= line.qty;
                paidOn[line.id] = bill->number;
            }
        }
    }
    QStringList problems;
    // If no other bill has any of the lines, nothing can be paid twice, and the outbox isn't read.
    for (const OutboxRow &change : paidOn.isEmpty() ? std::vector<OutboxRow>() : pendingChangesOf(tx, restaurantId, {"order"}, R"("tid":)")) {
        const auto ours = change.op == u"put" && isOfBill(change) && !known.contains(change.docId) ? storedBill(tx, restaurantId, change.docId) : std::nullopt;
        std::map<QString, QList<BillLine>> twice;            // by the other bill
        for (BillLine line : ours && ours->isSettled() ? ours->lines : QList<BillLine>()) {
            // Of 3 ordered, 2 are on another bill, so 1 is due. If ours has 2, then 2 - 1 = 1 is
            // paid twice and -1 is left. A next bill of 1 finds -1 due, and min(1, 1 + 1) gives
            // its whole 1. If enough is due, the result isn't above zero and nothing is told.
            const double due = left.value(line.id);
            left[line.id] -= line.qty;
            line.qty = round3(std::min(line.qty, line.qty - due));
            if (paidOn.contains(line.id) && line.qty > sameQuantity)
                twice[paidOn[line.id]] << line;
        }
        // One bill of ours may overlap with several others, and each of them gets its own message.
        for (const auto &[other, lines] : twice)
            problems << twiceText(*ours, lines, other);
    }
    return problems;
}
