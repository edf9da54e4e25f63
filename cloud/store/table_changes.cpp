/*
 * Takes in what a device did to a running table or a guest's order, and answers 409 when another
 * device was first. A table change is applied to a copy of the stored board; the tables that
 * differ are stored, and the notes on dishes taken off follow from the same comparison. An
 * accepted guest order is made into a KOT and goes the same way. Some refusals come after the
 * first write, so callers need a transaction that drops everything when an exception leaves it.
 */
#include "cloud/store/approvals.h"
#include "cloud/store/audit.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/guests.h"
#include "cloud/store/numbers.h"
#include "cloud/store/order_changes.h"
#include "core/ids.h"
#include "core/business_day.h"
#include "features/orders/boards.h"
#include "features/orders/bill_documents.h"
#include "features/orders/day_bills.h"
#include "features/tables/floor.h"
#include "features/tables/guest_orders.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_commands.h"
#include "features/tables/table_operations.h"
#include "features/tables/table_texts.h"

namespace cloud {

namespace {

// Goes over the tables in `after`, so one that ended must still be there with another value, such
// as null: a missing key isn't noticed. If 5 was there before, and 5 and 6 are null after, 5 is
// stored and 6 is not.
void storeTables(Tx &tx, const QString &restaurantId, const JsonObject &before, const JsonObject &after)
{
    for (const auto &table : after) {
        const Json *was = before.if_contains(table.key());
        if (was ? *was != table.value() : !table.value().is_null())
            storeBoardDoc(tx, restaurantId, DocKind::tableOrder, fromJsonText(table.key()), table.value());
    }
}

// A table with `to` has its order at the table named there; one such step is followed. The result
// refers into `tables`, so it holds only while they stay unchanged.
const JsonObject &orderOf(const JsonObject &tables, const QString &table)
{
    const JsonObject &order = groupAt(tables, table.toStdString());
    const auto main = textAt(order, "to");
    return main ? groupAt(tables, main->toStdString()) : order;
}

bool hasHeldItems(const JsonObject &order, const QString &hid)
{
    return std::ranges::any_of(elementsOf(order.if_contains("hl")), [&](const Json &held) { return anyText(elementsOf(&held).if_contains(0)) == hid; });
}

bool hasTwins(const JsonArray &kots)
{
    std::set<QString> numbers;
    for (const Json &kot : kots)
        numbers.insert(anyText(elementsOf(&kot).if_contains(0)));
    return numbers.size() < kots.size();
}

// Two tills may have begun an order for one table, neither knowing of the other. Here it is one order, its KOTs may have equal
// numbers, and those leave it that one of the tills has settled.
void closeSettled(JsonObject &tables, Tx &tx, const Restaurant &restaurant, const QString &table, const JsonArray &kots, const QDateTime &at)
{
    QSet<QString> settled;
    for (const Bill &bill : billsOfDay(tx, restaurant.id, businessDay(at, restaurant.dayStartMinutes())))
        if (bill.tableId && bill.isSettled())    // perhaps of another table: guests move, and join others
            for (const BillLine &line : bill.lines)
                settled << line.id;
    JsonObject order = groupAt(tables, table.toStdString());
    JsonArray left;
    for (const Json &kot : kots) {
        const auto isSettled = [&](const Json &line) { return settled.contains(anyText(elementsOf(&line).if_contains(0))); };
        // A KOT goes when all its lines are settled. With lines a and b and just a settled, it
        // stays whole.
        if (!std::ranges::all_of(elementsOf(elementsOf(&kot).if_contains(3)), isSettled))
            left.push_back(kot);
    }
    // Nothing is left to serve or to pay, so a cancel frees the table. It is applied to the board
    // alone: the change itself is still a close, so takeTableChange doesn't ask for the approval
    // that cancelling can need.
    if (left.empty() && elementsOf(order.if_contains("hl")).empty())
        return applyRunOpLocally(tables, {{"op", "cancel"}, {"doc", jsonText(table)}}, 0, {});
    order["k"] = std::move(left);
    tables[table.toStdString()] = std::move(order);
}

// The bill that the order has as printed, if it is stored and still unpaid. A settled or voided
// one gives nothing, so it doesn't stand in the way of a new print.
std::optional<Bill> billToPay(Tx &tx, const QString &restaurantId, const JsonObject &order)
{
    const auto running = RunOrder::fromJson(order);
    const auto bill = running && running->printed ? storedBill(tx, restaurantId, running->printed->billId) : std::nullopt;
    return bill && bill->status == BillStatus::Unpaid ? bill : std::nullopt;
}

QString nameOfTable(Tx &tx, const QString &restaurantId, const QString &table)
{
    const auto floor = getDoc(tx, restaurantId, DocKind::floorPlan, "floor");
    return Floor::fromJson(parseJsonObject(floor ? floor->data : std::string())).nameOf(table);
}

// What the guests had ordered and don't pay for.
void noteTakenOff(Tx &tx, const Colleague &sender, const JsonObject &change, const QList<BillLine> &lines, const std::optional<Actor> &approver = {})
{
    note(tx, sender, {.act = needText(change, "op") == u"cancel" ? "table.cancel" : "table.items", .ref = nameOfTable(tx, sender.restaurant.id, needText(change, "doc")),
                      .at = needWhole(change, "at"), .details = worthOf(lines)}, approver);
}

RunOrder readOrder(Tx &tx, const QString &restaurantId, const JsonObject &order)
{
    // tablesIn reads whole boards, so the order is put into one as a table called "order". If that
    // isn't a running table, a default RunOrder is returned.
    const TableState state = tablesIn({{"order", order}}, tx, restaurantId).value(QStringLiteral("order"));
    const auto *running = std::get_if<RunningTable>(&state);
    RunOrder read = running ? running->order : RunOrder();
    read.parts.removeIf([&](const PartBill &part) { return !storedBill(tx, restaurantId, part.billId); });      // nobody has paid those
    return read;
}

// By an operation that takes some items off, or all.
QList<BillLine> takenOff(const RunOrder &order, const JsonObject &change)
{
    QList<BillLine> lines = order.unbilledLines();
    if (needText(change, "op") == u"cancel")
        return lines;
    // A quantity that is missing or isn't a number counts as 0. Of an id that comes twice, the
    // last quantity holds.
    std::map<QString, double> taken;
    for (const Json &item : elementsOf(change.if_contains("items"))) {
        const Json *quantity = elementsOf(&item).if_contains(1);
        taken[anyText(elementsOf(&item).if_contains(0))] = quantity && quantity->is_number() ? quantity->to_number<double>() : 0;
    }
    lines.removeIf([&taken](const BillLine &line) { return !taken.contains(line.id); });
    // No more than there is: 5 taken off a line of 2 are noted as 2.
    for (BillLine &line : lines)
        line.qty = std::min(line.qty, taken[line.id]);
    return lines;
}

// What the kitchen made for guests who have paid now, and no bill has.
QList<BillLine> leftOffBills(Tx &tx, const Restaurant &restaurant, const RunOrder &before, const RunOrder &after, const QDateTime &at)
{
    // Starts with the KOT lines that were on no bill, takes away those still on the table, then
    // those on stored bills. What remains is on neither.
    QList<BillLine> left;
    for (const Kot &kot : before.kots)
        left += kot.addedToBill ? QList<BillLine>() : kot.lines;
    for (const Kot &kot : after.kots)
        left = linesBeyond(left, kot.lines);
    const auto dayOf = [&restaurant](const QDateTime &time) { return businessDay(time, restaurant.dayStartMinutes()); };
    // An order opened on one business day and closed on the next is looked for on four: from the
    // day before the first to the day after the second.
    const int first = shiftedDay(dayOf(QDateTime::fromSecsSinceEpoch(before.opened())), -1), last = shiftedDay(dayOf(at), 1);    // clocks differ
    for (int day = last; day >= first && !left.isEmpty(); day = shiftedDay(day, -1)) {
        auto bills = docsOfDay(tx, restaurant.id, day);
        std::ranges::sort(bills, std::greater(), &DocRow::seq);      // the newest has them, mostly
        for (auto row = bills.begin(); row != bills.end() && !left.isEmpty(); ++row)
            if (const auto bill = Bill::fromStored(row->docId, parseJsonObject(row->data), row->seq); bill && bill->status != BillStatus::Voided)
                left = linesBeyond(left, bill->lines);
    }
    return left;
}

// People have to know when one of these comes to nothing. The others only repeat what has happened already.
const QStringList mustHold{"print", "part", "move", "merge", "unmerge", "rm"};

}

// The kitchen has gone on with a table whose guests have paid meanwhile: their dishes are kept with the bill.
static void takePaidStages(Tx &tx, const QString &restaurantId, const JsonObject &change)
{
    constexpr qint64 day = 24 * 3'600'000;
    for (const DocRow &row : docsFrom(tx, restaurantId, DocKind::kitchenStatus, needWhole(change, "at") - day)) {
        JsonObject dishes = parseJsonObject(row.data);
        // Both values are optional, and two empty ones are equal. Without the check for `o`,
        // dishes that lack it would match a change that lacks `ro`.
        if (!dishes.contains("o") || wholeAt(dishes, "o") != wholeAt(change, "ro"))
            continue;
        JsonObject stages = groupAt(dishes, "ks");
        // Added to the stages already there, so the table's other dishes keep theirs.
        for (const Json &id : elementsOf(change.if_contains("ids")))
            stages[jsonText(anyText(&id))] = wholeAt(change, "s").value_or(0);
        dishes["ks"] = std::move(stages);
        storeBoardDoc(tx, restaurantId, DocKind::kitchenStatus, row.docId, dishes);
    }
}

void takeTableChange(Tx &tx, const Colleague &sender, const JsonObject &change)
{
    const QString &restaurantId = sender.restaurant.id;
    const QString table = needText(change, "doc"), op = needText(change, "op");
    const qint64 at = needWhole(change, "at");
    const JsonObject before = storedBoard(tx, restaurantId, DocKind::tableOrder);
    // Refers into `before`, which therefore stays untouched while the change goes into a copy: the
    // steps after storing still need what the guests had.
    const JsonObject &order = orderOf(before, table);
    const auto held = op == u"kot" ? textAt(change, "hid") : std::nullopt;
    if (held && !hasHeldItems(order, *held))
        throw ApiException(409, "held-gone", "These items were sent to the kitchen or removed on another device.");

    if (const auto other = op == u"merge" ? notToMerge(tx, restaurantId, before, change) : std::nullopt)
        throw ApiException(409, "table-changed", "Table " + nameOfTable(tx, restaurantId, *other) + " was billed, split or merged on another device.");
    if (const auto bill = op == u"cancel" ? openBillOf(tx, restaurantId, order) : std::nullopt)
        throw ApiException(409, "table-changed", cancelBillFirst(*bill));
    // A bill with the id that is already on the table passes, so the same print can come again.
    if (const auto bill = op == u"print" ? billToPay(tx, restaurantId, order) : std::nullopt; bill && bill->id != anyText(elementsOf(change.if_contains("pr")).if_contains(0)))
        throw ApiException(409, "table-changed", "Bill " + bill->number + " was printed for this table on another device.");
    JsonObject after = before;
    applyRunOpLocally(after, change, at / 1000, sender.doer());
    const JsonArray &kots = elementsOf(order.if_contains("k"));
    // An order is still there after the close. Either the close changed nothing, or equal KOT
    // numbers make it unclear which KOTs it meant, so closeSettled decides by the lines of settled
    // bills.
    if (op == u"close" && groupAt(after, table.toStdString()).contains("o") && (after == before || hasTwins(kots)))
        closeSettled(after, tx, sender.restaurant, table, kots, QDateTime::fromMSecsSinceEpoch(at));
    const auto to = op == u"move" ? textAt(change, "to") : std::nullopt;
    // Has to come before the general refusal below, because move is in mustHold too. `ro` equal to
    // `o` shows that the sender meant the present guests, so the taken table is what stopped the
    // move.
    if (after == before && to && !groupAt(before, to->toStdString()).empty() && wholeAt(order, "o") == wholeAt(change, "ro"))
        throw ApiException(409, "table-changed", nameOfTable(tx, restaurantId, *to) + " was taken meanwhile. The guests are still at " + nameOfTable(tx, restaurantId, table) + '.');
    if (after == before && mustHold.contains(op)) {
        throw ApiException(409, "table-changed", "Table " + nameOfTable(tx, restaurantId, table) + " was billed, cancelled or moved on another device.");
    }
    storeTables(tx, restaurantId, before, after);
    // A move empties the table as well, but its guests are still in the house.
    if (!order.empty() && orderOf(after, table).empty() && op != u"move")
        keepWhoLeft(tx, restaurantId, order, at / 1000);
    if (op == u"st" && wholeAt(order, "o") != wholeAt(change, "ro"))
        takePaidStages(tx, restaurantId, change);
    const QString thisOrder = table + '/' + QString::number(wholeAt(order, "o").value_or(0));         // the next guests' is another
    if (after != before && (op == u"rm" || op == u"cancel")) {
        // The two operations have separate rights. Without the right, the sender needs someone's
        // approval.
        const bool mayAlone = op == u"rm" ? sender.restaurant.canEditKot() : sender.restaurant.canCancel();
        const auto approver = approverOf(tx, sender, change, op == u"rm" ? "kot" : "cancel", thisOrder, !mayAlone);
        noteTakenOff(tx, sender, change, takenOff(readOrder(tx, restaurantId, order), change), approver);
    }
    if (after != before && op == u"close") {
        // Compares the order before and after the close. A close that changed nothing doesn't get
        // here, so a repeated one adds no second note.
        const QList<BillLine> left = leftOffBills(tx, sender.restaurant, readOrder(tx, restaurantId, order), readOrder(tx, restaurantId, orderOf(after, table)),
                                                  QDateTime::fromMSecsSinceEpoch(at));
        if (!left.isEmpty())
            noteTakenOff(tx, sender, change, left, approverOf(tx, sender, change, "kot", thisOrder, false));     // it is paid: nothing is refused
    }
    // Doesn't depend on a change of the board, so a repeated KOT counts its number as used too.
    if (op == u"kot")
        kotIsUsed(tx, restaurantId, wholeAt(change, "dy").value_or(0), wholeAt(change, "no").value_or(0));
}

void takeGuestOrder(Tx &tx, const Colleague &sender, const JsonObject &change)
{
    const QString id = needText(change, "doc");
    const auto row = getDoc(tx, sender.restaurant.id, DocKind::guestOrder, id);
    const auto order = row ? QrOrder::fromJson(id, parseJsonObject(row->data)) : std::nullopt;
    if (!order)
        throw ApiException(409, "decided", "This order was accepted or rejected on another device.");
    // Goes first, so that the next device to decide finds no order. When the guests turn out to be
    // gone, the exception has to undo this, or nobody could reject the order as the message asks.
    storeBoardDoc(tx, sender.restaurant.id, DocKind::guestOrder, id, nullptr);
    if (needText(change, "op") != u"accept")
        return guestOrderWasRejected(tx, sender.restaurant.id, *order, needWhole(change, "at") / 1000);
    const QString table = order->tableNow(tablesIn(storedBoard(tx, sender.restaurant.id, DocKind::tableOrder), tx, sender.restaurant.id));
    if (table.isEmpty())
        throw ApiException(409, "guests-gone", "The guests who ordered this have left. Reject it.");
    const qint64 kotNo = needWhole(change, "no");
    JsonArray items;
    for (BillLine line : order->lines) {
        // Lines are told apart by id when they are taken off or settled, so those of the KOT get
        // new ones.
        line.id = ShortIds::create();
        line.kotNo = kotNo;
        items.push_back(line.toJson());
    }
    // Has no `hid`, so the check for held items doesn't apply. Its time is that of the decision,
    // not of the guest's order.
    JsonObject kot{{"op", "kot"}, {"doc", jsonText(table)}, {"at", change.at("at")}, {"no", kotNo}, {"dy", needWhole(change, "dy")},
                   {"items", std::move(items)}, {"fl", 2}};
    putTrimmed(kot, "nt", order->note);
    takeTableChange(tx, sender, kot);
}

}
