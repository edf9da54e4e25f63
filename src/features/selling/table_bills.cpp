/*
 * Turns a table as the screen shows it into stored bills and queued table operations, all within
 * the caller's transaction. Billing re-reads the running order and compares it with the seen one,
 * then drafts the bill, numbers it, sends new items to the kitchen, books it and queues a "print",
 * "part" or "close" operation. The order of these steps matters, as bill lines get their KOT
 * numbers only when the new items are sent. Freeing a table runs through endPaid, which leaves
 * paid dishes with the kitchen and puts back what was saved for later in the meantime. The
 * operations are JSON objects with short keys, where "ro" is the order's number and "kn" the KOTs
 * concerned.
 */
#include "features/selling/table_bills.h"
#include "core/db/server_clock.h"
#include "core/errors/errors.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/billing/billing_settings.h"
#include "features/kitchen/kitchen_status.h"
#include "features/menu/menu_models.h"
#include "features/orders/bill_documents.h"
#include "features/orders/moved_guests.h"
#include "features/orders/number_issuing.h"
#include "features/selling/bill_commands.h"
#include "features/selling/kitchen_slips.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include "features/tables/table_texts.h"
#include <algorithm>

namespace {

// Empty when the table isn't in the map, and also when its state is something other than a
// RunningTable. The order is copied out because the map ends with this call.
std::optional<RunOrder> orderNow(Tx &tx, const QString &restaurantId, const QString &tableId)
{
    const TableStates tables = runningTables(tx, restaurantId);
    const auto state = tables.constFind(tableId);
    const auto *table = state == tables.constEnd() ? nullptr : std::get_if<RunningTable>(&*state);
    return table ? std::optional(table->order) : std::nullopt;
}

// Two devices may bill one table.
RunOrder checkUnchanged(Tx &tx, const Desk &desk, const SeenTable &seen)
{
    // The printed bill always takes the first place, as an empty id when there is none. So bill A
    // printed gives ["A"], while A as a part bill gives ["", "A"], and the two don't pass for the
    // same state.
    const auto billsOf = [](const RunOrder &order) {
        QStringList ids{order.printed ? order.printed->billId : QString()};
        for (const PartBill &part : order.parts)
            ids << part.billId;
        return ids;
    };
    const std::optional<RunOrder> order = orderNow(tx, desk.restaurantId(), seen.id);
    // The same table with another order number has other guests, so it is refused just like a
    // table that is free by now.
    if (!order || order->no != seen.order.no)
        throw ValidationException(guestsHaveLeft());
    if (billsOf(*order) != billsOf(seen.order))
        throw ValidationException(QStringLiteral("A bill was printed or split for this table on another device. Open the bill again."));
    if (!order->hasUnbilled(seen.order.unbilledLines()))
        throw ValidationException(QStringLiteral("Something was taken off this table on another device. Open the bill again."));
    return *order;
}

// Only what the kitchen got after the paid bill can go on another one.
void checkNotBilled(const Bill &paid, const RunOrder &order, const QList<BillLine> &lines)
{
    // The bill's own KOT numbers count first. The order's list is used only when the bill has
    // none.
    const QList<qint64> covered = paid.kotNos.isEmpty() ? order.billedKots.value_or(QList<qint64>()) : paid.kotNos;
    // With neither list nobody can tell what was paid for, so the bill is refused whatever its
    // lines are.
    const bool isUnknown = paid.kotNos.isEmpty() && !order.billedKots;
    // Number 0 is a line not sent yet, which no earlier bill can cover. With KOTs 4 and 5 paid, a
    // line of KOT 5 is refused, while lines of KOT 6 or with number 0 pass.
    const auto isCovered = [&](const BillLine &line) { return line.kotNo >= 1 && covered.contains(line.kotNo); };
    if (isUnknown || std::ranges::any_of(lines, isCovered))
        throw ValidationException("Bill " + paid.number + " for this table is already paid. Settle the table to free it;"
                                  " anything sent after that bill stays on the table to bill.");
}

// Gives the printed bill, which waits for its payment, or was paid or cancelled.
std::optional<Bill> openTable(Tx &tx, const Desk &desk, const SeenTable &seen, const QList<BillLine> &lines)
{
    // Has to come first: the lines below read the printed bill from the seen order, which is only
    // known to match the stored one after this check.
    checkUnchanged(tx, desk, seen);
    std::optional<Bill> printed = seen.order.printed ? storedBill(tx, desk.restaurantId(), seen.order.printed->billId) : std::nullopt;
    if (printed && printed->isSettled())
        checkNotBilled(*printed, seen.order, lines);
    return printed;
}

// Call it after orderAdded and before bookBill: the KOT numbers are gathered from the lines, and
// new lines have none until they are sent.
void placeAt(Bill &bill, const SeenTable &table)
{
    bill.tableLabel = table.name;
    bill.tableId = table.id;
    bill.servedBy = table.order.by;
    bill.kotNos = kotNosOf(bill.lines);
}

// billTable and partBill pass the order as it was seen, so a KOT that orderAdded has just sent has
// no time in this list.
Served servedAt(Tx &tx, const Menu &menu, const RunOrder &order, const QList<BillLine> &lines)
{
    KotTimes kots;
    for (const Kot &kot : order.kots)
        kots.emplace(kot.no, kot.at * 1000);
    return servedWith(kots, lines, menu, stampNow(tx));
}

// For operations on an order that is already known: its number goes along as "ro". queueFor
// instead describes whoever sits at the table now.
void command(Tx &tx, const Desk &desk, const QString &tableId, const RunOrder &order, JsonObject operation)
{
    operation["ro"] = order.no;
    queueTableCommand(tx, desk.restaurantId(), tableId, std::move(operation), desk.actor);
}

JsonArray numbersJson(const QList<qint64> &numbers)
{
    return JsonArray(numbers.begin(), numbers.end());
}

// Carries the bill's whole state, not a difference, so updatePrintedTable can send it again after
// a change. The order within "pr" is fixed: id, number, total.
JsonObject printOf(const Bill &bill, const QList<qint64> &kots)
{
    return {{"op", "print"}, {"pr", {jsonText(bill.id), jsonText(bill.number), bill.total}}, {"kn", numbersJson(kots)}};
}

// Needs an order with a printed bill, as its time is read below without a check. Both callers get
// theirs from tableWaitingFor, which gives no other.
QList<qint64> kotsOn(const Bill &bill, const RunOrder &order)
{
    QList<qint64> covered = order.billedKots.value_or(bill.kotNos);
    // An empty list recorded on the order is an answer and stays empty. Only when none was
    // recorded, and the bill names no KOTs either, does the time decide: for a bill printed at
    // 500, a KOT of 300 is covered, but those of 500 and 700 are not.
    if (covered.isEmpty() && !order.billedKots) {
        for (const Kot &kot : order.kots) {
            if (kot.at < order.printed->at)
                covered << kot.no;
        }
    }
    return covered;
}

// Go on with the list this gives, not the one passed in, because each line gets a new id here.
// Without a number the lines keep the KOT they had.
QList<BillLine> sentLines(QList<BillLine> lines, std::optional<qint64> kotNo)
{
    if (lines.isEmpty())
        throw ValidationException(QStringLiteral("Add at least one item."));
    for (BillLine &line : lines) {
        line.id = ShortIds::create();
        line.kotNo = kotNo.value_or(line.kotNo);
    }
    return lines;
}

// A note of nothing but spaces counts as none, and the key is then left out.
void putNote(JsonObject &operation, const QString &note)
{
    if (const QString text = note.trimmed(); !text.isEmpty())
        operation["nt"] = jsonText(text);
}

}

static QString queueFor(Tx &tx, const QString &restaurantId, const QString &tableId, JsonObject operation, const Actor &actor)
{
    // Stays empty when no order runs at the table, as with the first KOT for new guests. It is
    // read before queueing, so the lines of this operation are not among them.
    JsonArray guests;
    if (const std::optional<RunOrder> order = orderNow(tx, restaurantId, tableId)) {
        for (const Kot &kot : order->kots)
            for (const BillLine &line : kot.lines)
                guests.push_back(Json(jsonText(line.id)));
        for (const HeldItems &held : order->held)
            for (const BillLine &line : held.lines)
                guests.push_back(Json(jsonText(line.id)));
        guests.push_back(Json(jsonText(guestsKey(order->no, order->by.id))));   // last: one person may open two tables within a second
    }
    operation["was"] = std::move(guests);    // whose order it is: they may be moved before this is sent
    return queueTableCommand(tx, restaurantId, tableId, std::move(operation), actor);
}

QList<BillLine> linesToBill(const RunOrder &order, const std::optional<Bill> &printed)
{
    QList<BillLine> lines = order.unbilledLines();
    if (!printed)
        return lines;
    // Lines of KOTs that the bill covers are taken from the bill itself, where changes by hand are
    // kept. With KOTs 1 and 2 on the bill and 3 sent since, only the lines of KOT 3 are added from
    // the order.
    QSet<QString> later;                     // than that bill
    for (const Kot &kot : kotsNotBilled(order.kots, order.billedKots.value_or(printed->kotNos)))
        for (const BillLine &line : kot.lines)
            later << line.id;
    lines.removeIf([&later](const BillLine &line) { return !later.contains(line.id); });
    return order.stillDue(printed->lines) + lines;
}

// Stores nothing. billTable makes the same checks again, as another device may act while the
// guests are being asked to pay.
void checkTable(Tx &tx, const Desk &desk, const SeenTable &table, const QList<BillLine> &lines)
{
    openTable(tx, desk, table, lines);
}

// Each call makes a new "hid", so items that endPaid puts back are known by another one than
// before.
static void hold(Tx &tx, const QString &restaurantId, const QString &tableId, const QList<BillLine> &lines, const QString &note, const Actor &actor)
{
    JsonObject hold{{"op", "hold"}, {"hid", jsonText(ShortIds::create())}, {"items", jsonList(sentLines(lines, {}))}};
    putNote(hold, note);
    queueFor(tx, restaurantId, tableId, std::move(hold), actor);
}

// Guests who have paid may still wait for some of it: that stays with the kitchen. It is told first, as the account knows how far the kitchen is
// until the table is free. `dropped`: what was saved for later, as the person was told. What a colleague has saved since stays at the table.
static QString endPaid(Tx &tx, const QString &restaurantId, const Guests &guests, const JsonObject &ending, const Bill &bill,
                       const QList<HeldItems> &dropped, const Actor &actor)
{
    QList<HeldItems> stays;
    QString table;
    // endOrder is given this to run with the order before and after the ending. It fills `stays`
    // and `table`, which are read once endOrder has returned.
    const auto leavePaid = [&](const RunOrder &before, const RunOrder *after) {
        // An empty id means that nobody has paid, so there is nothing the kitchen still owes.
        if (!bill.id.isEmpty())
            leaveToKitchen(tx, restaurantId, bill, stillToCook(before, after, bill));
        // The order goes on, and what is saved for later is still on it.
        if (after)
            return;
        // If the person was shown A and a colleague has saved B since, `dropped` has only A and B
        // stays. The table is looked up here, by where the guests sit at this moment, since they
        // may have moved.
        stays = before.held;
        stays.removeIf([&dropped](const HeldItems &saved) { return std::ranges::find(dropped, saved.hid, &HeldItems::hid) != dropped.end(); });
        if (!stays.isEmpty())
            table = tableOf(guests, runningTables(tx, restaurantId));
    };
    const QString id = endOrder(tx, restaurantId, guests, ending, leavePaid, actor);
    // Only after the ending, so that these items start afresh at the table instead of ending with
    // the old order.
    for (const HeldItems &saved : stays)
        hold(tx, restaurantId, table, saved.lines, saved.note.value_or(QString()), actor);
    return id;
}

static Bill paidAt(Tx &tx, const QString &restaurantId, const SeenTable &table)      // empty: nobody has paid
{
    const RunOrder &order = table.order;
    // A paid printed bill goes before part bills, and of those the last one counts. A printed bill
    // that still waits for its payment doesn't count as paid.
    const QString id = order.printed && order.printed->isPaid() ? order.printed->billId : order.parts.isEmpty() ? QString() : order.parts.last().billId;
    Bill bill = storedBill(tx, restaurantId, id).value_or(Bill());           // what a split bill has stands at the table, too
    // The id is set even when the bill wasn't found in the store, because endPaid tells by it
    // whether anybody has paid.
    std::tie(bill.id, bill.createdAt, bill.tableLabel) = std::tuple(id, tx.clock().seconds(), table.name);   // they may have paid elsewhere
    return bill;
}

QString closeTable(Tx &tx, const QString &restaurantId, const SeenTable &table, const Actor &actor)
{
    const RunOrder &order = table.order;
    // After a paid printed bill only the KOTs it covers are closed: with 1 and 2 paid and 3 sent
    // later, "kn" is [1, 2]. Otherwise all KOTs that the screen showed are named.
    const QList<qint64> kots = order.printed && order.printed->isPaid() ? order.billedKots.value_or(order.kotNos()) : order.kotNos();
    return endPaid(tx, restaurantId, table, {{"op", "close"}, {"kn", numbersJson(kots)}}, paidAt(tx, restaurantId, table), table.order.held, actor);
}

QString cancelTable(Tx &tx, const QString &restaurantId, const SeenTable &table, const std::optional<QString> &approval, const Actor &actor)
{
    // Unlike a closing it names no KOTs.
    JsonObject cancel{{"op", "cancel"}};
    putText(cancel, "apv", approval);
    return endPaid(tx, restaurantId, table, cancel, paidAt(tx, restaurantId, table), table.order.held, actor);
}

qint64 orderAdded(Tx &tx, const Desk &desk, const QString &tableId, QList<BillLine> &lines, const QList<BillLine> &known)
{
    // Both conditions are needed: a line that was on the earlier bill without a KOT number is not
    // new and must not be sent now.
    const auto isAdded = [&known](const BillLine &line) { return line.kotNo == 0 && std::ranges::find(known, line.id, &BillLine::id) == known.end(); };
    QList<BillLine> added;
    std::ranges::copy_if(lines, std::back_inserter(added), isAdded);
    if (added.isEmpty())
        return 0;
    // With a table the lines come back with new ids from sendKot. Without one they keep their ids,
    // and just the first is numbered, as the number is read from it below and given to all the new
    // lines.
    if (!tableId.isEmpty())
        added = sendKot(tx, desk, tableId, added).lines;
    else
        added.first().kotNo = takeKot(tx, desk.restaurantId(), desk.today, kotNosOf(known) + kotNosOf(lines));
    const qint64 kotNo = added.first().kotNo;
    // Walks the lines in the same order as the copying above, so each new line meets its own sent
    // copy. With KOT 7 taken, lines a (KOT 4), b and c (both 0) end as a (4), b (7) and c (7).
    auto sent = added.begin();
    for (BillLine &line : lines)
        if (isAdded(line))
            (line = *sent++).kotNo = kotNo;
    return kotNo;
}

void stopCooking(Tx &tx, const Desk &desk, const QString &tableId, const RunOrder &order, const QString &billId, const QList<KotLines> &off)
{
    const QStringList gone = cookLess(tx, desk.restaurantId(), billId, order, off);
    // With nothing given back by cookLess, no operation goes to the table.
    if (!gone.isEmpty())
        moveStages(tx, desk.restaurantId(), {tableId, order.no, order.by.id}, gone, {}, LineStatus::Served, desk.actor);
}

// What the kitchen got and the bill leaves out isn't due at the table any more, should that bill be cancelled.
static void takeOff(Tx &tx, const Desk &desk, const SeenTable &table, const Bill &bill, const std::optional<Bill> &shown, const std::optional<QString> &approval)
{
    // Compares the order with the bill's final lines, so it must run after orderAdded has put the
    // sent copies into them.
    const QList<KotLines> off = leftOut(table.order, bill.lines, shown).cancelled;
    if (table.order.printed)                 // then its KOTs stay as they are
        return stopCooking(tx, desk, table.id, table.order, bill.id, off);
    if (!off.isEmpty())
        cancelItems(tx, desk.restaurantId(), table, off, approval, desk.actor);
}

Bill billTable(Tx &tx, const Desk &desk, const Menu &menu, const SeenTable &table, BillContent content, bool payLater, const std::optional<Bill> &shown,
               const std::optional<QString> &approval)
{
    const RunOrder &order = table.order;
    content.type = OrderType::DineIn;
    const std::optional<Bill> printed = openTable(tx, desk, table, content.lines);
    // Only an unpaid bill is completed and keeps its identity. After a paid or cancelled one this
    // makes a new bill.
    const bool completes = printed && printed->status == BillStatus::Unpaid;
    Bill bill = draftBill(desk, menu, content, !payLater, completes ? printed : std::nullopt);
    // An empty text means no change. Without `shown` there is nothing to compare with, and the
    // check is skipped.
    if (const QString change = completes && shown ? changedMeanwhile(*printed, *shown) : QString(); !change.isEmpty())
        throw ValidationException(change);
    // Discounts that the printed bill already has are handed over along with the new ones.
    checkDiscounts(tx, desk, bill, printed ? printed->adjusts : QList<BillAdjust>());

    if (completes)
        identifyAs(bill, *printed, menu);
    else
        identify(tx, desk, bill);
    // Taken from the seen order, which doesn't have the KOT sent on the next line, so that number
    // is added by hand.
    QList<qint64> kots = order.kotNos();
    if (const qint64 added = orderAdded(tx, desk, table.id, bill.lines, printed ? printed->lines : QList<BillLine>()))
        kots << added;
    placeAt(bill, table);
    bill = bookBill(tx, desk, bill, completes ? printed->stockUse : StockUse(), 0, servedAt(tx, menu, order, bill.lines));
    // Kept as a function because a completed bill has it run through queueWith, and a new one
    // directly.
    const auto goOn = [&] {
        if (!payLater) {
            JsonObject close{{"op", "close"}, {"kn", numbersJson(kots)}};
            putText(close, "apv", approval);                     // for what the bill leaves out
            endPaid(tx, desk.restaurantId(), table, close, bill, order.held, desk.actor);
            return;
        }
        // A cancelled bill may have told the kitchen to make less. That is carried over from its
        // id to the new bill's.
        if (printed && printed->status == BillStatus::Voided)
            stillCookLess(tx, desk.restaurantId(), printed->id, bill.id);
        takeOff(tx, desk, table, bill, shown, approval);
        command(tx, desk, table.id, order, printOf(bill, kots));
        if (bill.customer != order.customer)                     // chosen on the bill, or taken off
            changeCustomer(tx, desk.restaurantId(), table, bill.customer, desk.actor);
    };
    if (completes)                           // another device may have paid or changed that bill by now
        queueWith(tx, lastChangeOf(tx, desk.restaurantId(), bill.id), goOn);
    else
        goOn();
    return bill;
}

Bill partBill(Tx &tx, const Desk &desk, const Menu &menu, const SeenTable &table, BillContent content)
{
    content.type = OrderType::DineIn;
    // A part bill is drafted as paid, where billTable passes !payLater.
    Bill bill = draftBill(desk, menu, content, true);
    // Keeps the stored order as it was before this bill and its new KOT. The test for the last
    // part bill below relies on that.
    const RunOrder now = checkUnchanged(tx, desk, table);
    checkDiscounts(tx, desk, bill, {});
    identify(tx, desk, bill);
    const qint64 added = orderAdded(tx, desk, table.id, bill.lines, {});
    placeAt(bill, table);
    bill.partBill = true;
    bill = bookBill(tx, desk, bill, {}, 0, servedAt(tx, menu, table.order, bill.lines));

    // Quantities go along because a bill may take just some of a line, such as 1 of 3 teas.
    JsonArray taken;
    for (const BillLine &line : bill.lines)
        taken.push_back({jsonText(line.id), wholeOrReal(line.qty)});
    command(tx, desk, table.id, table.order, {{"op", "part"}, {"bill", {jsonText(bill.id), jsonText(bill.number), taken}}});
    // Frees the table when this bill takes all that was unbilled and nothing is saved for later.
    // With 2 teas and a cake open, a bill of the teas leaves it running, and the next one with the
    // cake ends it. The new KOT is missing from `now`, so its number is appended.
    if (now.held.isEmpty() && linesBeyond(now.unbilledLines(), bill.lines).isEmpty())
        endPaid(tx, desk.restaurantId(), table, {{"op", "close"}, {"kn", numbersJson(added ? now.kotNos() + QList{added} : now.kotNos())}}, bill, {}, desk.actor);
    return bill;
}

// The order is copied into the result, so callers may pass a map that lives only for the call.
std::optional<WaitingTable> tableWaitingFor(const TableStates &tables, const QString &billId)
{
    for (const auto &[id, state] : tables.asKeyValueRange()) {
        const auto *table = std::get_if<RunningTable>(&state);
        if (table && table->order.printed && table->order.printed->billId == billId)
            return WaitingTable{id, table->order};
    }
    return std::nullopt;
}

JsonObject closingAfter(const Bill &bill, const RunOrder &order)
{
    JsonObject close{{"op", "close"}, {"ro", order.no}};
    // "kn" is left out rather than sent empty when no covered KOT is known.
    if (const QList<qint64> covered = kotsOn(bill, order); !covered.isEmpty())
        close["kn"] = numbersJson(covered);
    return close;
}

void closePrintedTable(Tx &tx, const Desk &desk, const Bill &bill, const QList<HeldItems> &dropped)
{
    const auto table = tableWaitingFor(runningTables(tx, desk.restaurantId()), bill.id);
    // Nothing to free when no table waits for this bill, for instance because it was freed
    // already.
    if (!table)
        return;
    endPaid(tx, desk.restaurantId(), {table->id, table->order.no, table->order.by.id}, closingAfter(bill, table->order), bill, dropped, desk.actor);
}

QString stillDueAt(Tx &tx, const Desk &desk, const QString &tableId)
{
    const std::optional<RunOrder> order = orderNow(tx, desk.restaurantId(), tableId);
    // No order and an order with everything billed both end as an empty list, and so as an empty
    // text.
    const QList<BillLine> lines = order ? order->unbilledLines() : QList<BillLine>();
    if (lines.isEmpty())
        return {};
    const QString kots = kotNosText(kotNosOf(lines)), amount = formatPaise(order->currentTotal(BillingSettings::of(desk.restaurant).rounding), currencySymbol(desk.restaurant.currencyCode()));
    return floorNow(tx, desk.restaurantId()).nameOf(tableId) + " still has " + (kots.isEmpty() ? QString() : "KOT " + kots + ", ") + amount;
}

TableOfBill tableOfBill(Tx &tx, const QString &restaurantId, const Bill &bill)
{
    // A bill without a table skips the reading, and the loop below then finds nothing.
    const TableStates tables = bill.tableId ? runningTables(tx, restaurantId) : TableStates();
    for (const auto &[tableId, order] : runningOrders(tables)) {
        const bool isPart = std::ranges::find(order->parts, bill.id, &PartBill::billId) != order->parts.end();
        // isPrinted can only be true for a part bill, when the rest has been billed. For the
        // printed bill itself it is false, so what is taken off it is due at the table again.
        if (isPart || (order->printed && order->printed->billId == bill.id))
            return {tableTitle(floorNow(tx, restaurantId), tableId, *order), isPart && order->isBilled()};
    }
    return {};
}

QString TableOfBill::told(const QString &dishes) const
{
    if (title.isEmpty())
        return {};
    // Begins with a full stop to close the sentence before it, as in ". 2 teas are due at T6
    // again."
    return ". " + dishes + (isPrinted ? " are not on the bill printed for " + title + ": add them there if they are to be paid." : " are due at " + title + " again.");
}

void updatePrintedTable(Tx &tx, const Desk &desk, const Bill &before, const Bill &after)
{
    const auto table = tableWaitingFor(runningTables(tx, desk.restaurantId()), after.id);
    if (!table)
        return;
    QList<qint64> kots = kotsOn(after, table->order);
    // Numbers are only added: covered 1 and 2 with 2 and 3 on the changed bill give 1, 2, 3. A KOT
    // whose dishes were all taken off thus stays covered and isn't billed anew.
    std::ranges::copy_if(after.kotNos, std::back_inserter(kots), [&kots](qint64 kot) { return !kots.contains(kot); });
    if (before.total != after.total || before.kotNos != after.kotNos)
        command(tx, desk, table->id, table->order, printOf(after, kots));
    if (before.customer != after.customer)
        changeCustomer(tx, desk.restaurantId(), {table->id, table->order.no, table->order.by.id}, after.customer, desk.actor);
}

SentKot sendKot(Tx &tx, const Desk &desk, const QString &tableId, const QList<BillLine> &lines, const KotOptions &options)
{
    // A table without an order is fine here: its first KOT has no earlier numbers to pass on.
    const std::optional<RunOrder> order = orderNow(tx, desk.restaurantId(), tableId);
    const qint64 day = desk.today, kotNo = takeKot(tx, desk.restaurantId(), day, order ? order->kotNos() : QList<qint64>());
    const QList<BillLine> sent = sentLines(lines, kotNo);
    JsonObject kot{{"op", "kot"}, {"no", kotNo}, {"dy", day}, {"items", jsonList(sent)}};
    putNote(kot, options.note);
    // `direct` wins when both are set, giving 1; `takeaway` alone gives 3. An ordinary KOT has no
    // "fl" at all.
    if (options.direct || options.takeaway)
        kot["fl"] = options.direct ? 1 : 3;
    putText(kot, "hid", options.fromHeld);
    // Runs in the same transaction before the KOT is queued, so if it throws, the KOT isn't queued
    // either.
    if (options.alongside)
        options.alongside(tx);
    return {kotNo, sent, queueFor(tx, desk.restaurantId(), tableId, std::move(kot), desk.actor)};
}

// Takes no KOT number. An empty list throws, as it does for sendKot.
void holdItems(Tx &tx, const Desk &desk, const QString &tableId, const QList<BillLine> &lines, const QString &note)
{
    hold(tx, desk.restaurantId(), tableId, lines, note, desk.actor);
}
