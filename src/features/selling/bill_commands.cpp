/*
 * Carries out the commands on bills: saving, settling, editing, cancelling, and noting money that
 * came ahead. A bill that exists already is read again first, and the command is refused if it no
 * longer fits. The new state is then stored, followed by its money and stock, and deliveries,
 * tables and the kitchen are told where it concerns them. Entries for an edit or a cancellation
 * carry the change that storing the bill returned, so the bill has to be stored before them. When
 * a check throws halfway, the caller's transaction has to undo what was written until then.
 */
#include "features/selling/bill_commands.h"
#include "core/db/server_clock.h"
#include "core/errors/errors.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/billing/bill_edits.h"
#include "features/billing/payment.h"
#include "features/money/money_commands.h"
#include "features/inventory/stock_commands.h"
#include "features/inventory/stock_usage.h"
#include "features/data/records.h"
#include "features/data/stock_move.h"
#include "features/day/shifts.h"
#include "features/kitchen/kitchen_status.h"
#include "features/menu/menu_models.h"
#include "features/selling/held_carts.h"
#include "features/selling/table_bills.h"
#include "features/delivery/delivery_money.h"
#include "features/loyalty/bill_points.h"
#include "features/orders/bill_documents.h"
#include "features/orders/billed_twice.h"
#include "features/orders/number_issuing.h"
#include "features/tables/running_tables.h"
#include <algorithm>

namespace {

void addNew(QList<qint64> &numbers, const QList<qint64> &more)
{
    // The check sees the numbers added a moment ago, so one that occurs twice in `more` is added
    // once.
    std::ranges::copy_if(more, std::back_inserter(numbers), [&numbers](qint64 number) { return !numbers.contains(number); });
}

// The lines of a new bill that is paid at once stay unmarked: nothing is ever added to them or taken off. Others tell the kitchen what is new.
void sendToKitchen(Tx &tx, const Desk &desk, Bill &bill, bool isMarked)
{
    // The number goes on the bill even when its lines stay unmarked. Lines that had a KOT earlier
    // keep theirs: of two lines with 4 and 0, a new KOT 7 marks just the second.
    const qint64 kotNo = takeKot(tx, desk.restaurantId(), desk.today, bill.kotNos);
    if (isMarked) {
        for (BillLine &line : bill.lines)
            line.kotNo = line.kotNo == 0 ? kotNo : line.kotNo;
    }
    addNew(bill.kotNos, {kotNo});
}

QString customerIdOf(const Bill &bill)
{
    // A bill without a customer and one whose customer has no id give the same empty text, so
    // comparing these can't tell two such guests apart.
    return bill.customer ? bill.customer->id : QString();
}

Bill withContent(const Desk &desk, const Menu &menu, const Bill &before, const BillContent &content, bool isPaid)
{
    Bill after = draftBill(desk, menu, content, isPaid, before);
    identifyAs(after, before, menu);
    // The time of saving moves only when the edit also settles the bill. Otherwise a bill from
    // yesterday would count as saved today.
    if (before.isSettled() == isPaid)
        after.savedAt = before.savedAt;
    // The draft of an unpaid bill knows nothing of these two, so they come from the bill before
    // the edit.
    if (!isPaid) {
        after.status = before.status;
        after.cashReceived = before.cashReceived;
    }
    return after;
}

// Some changes are not told in the history, but they count.
bool isChanged(const Bill &before, const Bill &after)
{
    return !billChanges(before, after).isEmpty() || before.tip != after.tip || before.platform != after.platform;
}

// Given back in another way than it came in: the bill says what is left of that. Gives what the ways of giving back have paid for the others.
Payments settleWithin(Payments &payments)
{
    // Ranks what came in: real money before credit, and the larger amount first. Credit is reduced
    // only when no other payment has anything left.
    const auto rank = [](const Payment &payment) { return std::pair(payment.amount > 0 && payment.account != creditAccount().id, payment.amount); };
    Payments moves;
    for (Payment &given : payments) {
        // With UPI 1145 and Cash −231, the UPI payment becomes 914 and the cash 0. The moves are
        // UPI +231 and Cash −231, so both accounts still end where the money really went, and the
        // moves add up to nothing. One amount given back may use up several payments, hence the
        // loop.
        while (given.amount < 0) {
            Payment &cameIn = *std::ranges::max_element(payments, {}, rank);
            const qint64 part = std::min(cameIn.amount, -given.amount);
            if (part <= 0)
                return moves;                    // it isn't paid, and will be refused
            cameIn.amount -= part;
            given.amount += part;
            moves = paymentsWith(paymentsWith(moves, {given.account, -part}), {cameIn.account, part});
        }
    }
    payments = nonZero(payments);
    return moves;
}

// Cash that a rider has handed over is in the till by now: it goes back from there. `moved`: what comes in on each account, and goes out.
Payments ridersCashFromTill(Tx &tx, const Desk &desk, const Payments &moved)
{
    Payments moves;
    const auto accounts = allRecords<MoneyAccount>(tx, desk.restaurantId());
    for (const MoneyAccount &account : accounts.all()) {
        // If 500 go back from a rider's account that holds 300, 200 are missing. With a balance of
        // −100 the first limit holds, so that no more than the 500 is moved and an older debt
        // stays as it is. Where money comes in, the result is negative and the account is skipped.
        const qint64 back = -amountOn(account.id, moved), missing = std::min(back, back - account.balance);
        if (account.kind != AccountKind::Rider || missing <= 0)
            continue;
        // The till's share is joined into one cash entry, while each rider gets an entry of their
        // own. For the example above: cash −200, rider +200.
        moves = paymentsWith(moves, {QStringLiteral("cash"), -missing}) + Payments{{account.id, missing}};
    }
    return moves;
}

// The same, and the till's shift knows.
Payments ridersCashGivenBack(Tx &tx, const Desk &desk, const Payments &moved)
{
    const Payments moves = ridersCashFromTill(tx, desk, moved);
    for (const Payment &move : moves)
        if (move.account != u"cash")
            giveBackForRider(tx, desk.restaurantId(), move.amount);
    return moves;
}

Payments takenFor(Tx &tx, const Desk &desk, const Bill &bill)
{
    return paidAlready(tx, desk.restaurantId(), bill) + bill.moneyIn();
}

// Between accounts, beside what the bill says of its money.
void moveBeside(Tx &tx, const Desk &desk, const Payments &moves, const BillEntry &entry)
{
    std::vector<MoneyLine> lines;
    for (const Payment &move : moves)
        lines.push_back({.accountId = move.account, .paise = move.amount});
    // An edit or a cancellation without moves makes no empty transfer.
    if (!lines.empty())
        recordTxn(tx, desk.restaurantId(), TxnType::Transfer, lines,
                  {.note = entry.note, .customerId = entry.customerId, .ref = entry.billId, .id = entry.id, .goesWith = entry.goesWith});
}

void moveMoney(Tx &tx, const Desk &desk, const Bill &before, const Bill &after, Payments moves, const QString &change)
{
    const bool isOnCredit = creditPart(before.payments) != 0 || creditPart(after.payments) != 0;
    // Credit is owed by a person. If the customer changes, the debt has to move to the other one
    // even though the amounts are the same.
    const bool debtorChanged = isOnCredit && customerIdOf(before) != customerIdOf(after);
    if (before.moneyIn() == after.moneyIn() && !debtorChanged)
        return;
    // The undoing entry names the customer from before the edit, the new entry the one after it.
    // Both need the edit to be in after.edits already, since its last one is read below.
    BillEntry entry = entryOf(after, "Edited", change), undone = entryOf(before, "Edited", change);
    const auto paid = paymentChange(after.edits.last());
    const bool isCorrection = paid && paid->isCorrection;
    if (isCorrection)                        // what the drawer holds now has been there since the bill was paid
        entry.at = undone.at = stampOf(tx, desk, after.savedAt.value_or(after.createdAt));
    // The riders' balances have to be read before the entries below change them. What counts is
    // the net sum of the old money going out, the new coming in and the moves between them.
    for (const Payment &move : ridersCashGivenBack(tx, desk, negated(before.moneyIn()) + after.moneyIn() + moves))
        moves = paymentsWith(moves, move);
    // The old payments are taken back whole and the new ones booked whole: from 500 to 600 in cash
    // makes −500 and +600, not +100.
    recordPayment(tx, desk.restaurantId(), negated(before.moneyIn()), undone);
    recordPayment(tx, desk.restaurantId(), after.moneyIn(), entry);
    // Set after the two payments are recorded, so that the id belongs to the transfer alone.
    entry.id = idOfMoves(after.id, after.edits.last());
    moveBeside(tx, desk, nonZero(moves), entry);
    if (!isCorrection)
        moveTip(tx, desk.restaurantId(), before, after);
}

// What the wallet covered when the bill was saved stays. Today's balance covers only credit that the edit adds.
qint64 walletPart(Tx &tx, const Desk &desk, const Bill &before, const Bill &after)
{
    // Another customer has covered nothing of this bill yet, so their whole advance is open to it.
    if (customerIdOf(before) != customerIdOf(after))
        return advanceFor(tx, desk, after);
    // Credit on a bill that wasn't settled counts as added in full. If credit goes from 200 to 300
    // with an advance of 80 and 50 used earlier, 100 is added, 80 of it is covered, and the result
    // is 130. Less credit adds 0 and leaves the 50.
    const qint64 added = creditPart(after.payments) - (before.isSettled() ? creditPart(before.payments) : 0);
    return before.walletUsed + std::clamp(added, 0LL, advanceFor(tx, desk, after));
}

// Of an order from the website there is one bill, however many people take it up.
void saveDelivery(Tx &tx, const Desk &desk, const Delivery &delivery)
{
    const Deliveries known = deliveriesNow(tx, desk.restaurantId());
    // A delivery that has no website order matches no other, so two of those don't block each
    // other.
    const auto isOfSameOrder = [&delivery](const Delivery &other) { return delivery.webOrderId && other.webOrderId == delivery.webOrderId; };
    if (const auto other = std::ranges::find_if(known.all(), isOfSameOrder); other != known.all().end())
        throw ValidationException("This website order is billed already: " + other->billNo.value_or(other->label()) + '.');
    putDelivery(tx, desk.restaurantId(), delivery);
}

void changeDelivery(Tx &tx, const Desk &desk, const Bill &before, const Bill &bill, const DeliveryOfBill &make)
{
    const Deliveries deliveries = deliveriesNow(tx, desk.restaurantId());
    const Delivery *delivery = deliveries.find(bill.id);
    const auto isOurs = [](const Bill &one) { return one.type == OrderType::Delivery && !one.platform; };
    // The bill has just become a delivery of this restaurant. There is no older delivery in this
    // case, so the conditions below are all false and nothing more happens.
    if (!delivery && make && isOurs(bill) && !isOurs(before))
        saveDelivery(tx, desk, make(bill));
    const bool isWantedAgain = delivery && delivery->status == DeliveryStatus::Cancelled && isOurs(bill) && !isOurs(before);
    const bool isOpen = delivery && (isUnderWay(delivery->status) || delivery->status == DeliveryStatus::Failed);    // that one may still reach them, and be paid
    // Delivered but not paid: the edit can still change what is to be collected. Once it is
    // delivered and paid, the delivery stays as it was.
    const bool isUnpaid = delivery && delivery->status == DeliveryStatus::Delivered && isOurs(bill) && !before.isSettled();
    if (!isOpen && !isWantedAgain && !isUnpaid)
        return;
    // Reached only with an open delivery, since the other two cases ask for a bill that is still
    // ours.
    if (!isOurs(bill)) {
        cancelDelivery(tx, desk.restaurantId(), bill.id);
        return;
    }
    Delivery edited = deliveryAfterEdit(*delivery, bill);
    // Guests without a record are told apart by their name.
    const auto whose = [](const Bill &one) { return !one.customer ? QString() : one.customer->id.isEmpty() ? one.customer->name : one.customer->id; };
    // The delivery is addressed anew only when the person changes. For the same person, what the
    // delivery says of them isn't taken from the bill again.
    if (bill.customer && whose(before) != whose(bill)) {
        const auto record = recordWith<Customer>(tx, desk.restaurantId(), bill.customer->id);
        edited = deliveryTo(edited, *bill.customer, record, DeliverySettings::of(desk.restaurant).pin);
    }
    editDelivery(tx, desk.restaurantId(), edited, isWantedAgain);
}

// The same for the same bill on every device: the server takes each reversal once.
BillEntry reversalOf(const Bill &bill, const char *what, const QString &cancellation)
{
    BillEntry entry = entryOf(bill, "Cancelled", cancellation);
    // `what` is part of the id because a cancellation makes up to three entries, for money, rider
    // and stock. With one id for all of them, the server would take the first and drop the others.
    entry.id = idOf(QStringLiteral("void:%1:%2").arg(QLatin1String(what), bill.id));
    return entry;
}

}

void checkDiscounts(Tx &tx, const Desk &desk, const Bill &bill, const QList<BillAdjust> &given)
{
    // Discounts that the bill had before pass for everybody. The held carts are read only if there
    // is a new one and this person may not give it.
    const auto isNew = [&given](const BillAdjust &adjust) { return adjust.source == AdjustSource::Discount && !given.contains(adjust); };
    if (desk.restaurant.canDiscount() || std::ranges::none_of(bill.adjusts, isNew))
        return;
    // A discount in a held cart was accepted earlier, so it may go on the bill whoever saves that.
    QList<BillAdjust> saved = given;
    for (const HeldCart &held : heldCarts(tx, HeldPlace::of(desk.restaurant)))
        saved += held.cart.adjusts;
    const auto isNowhere = [&saved](const BillAdjust &adjust) { return adjust.source == AdjustSource::Discount && !saved.contains(adjust); };
    if (std::ranges::any_of(bill.adjusts, isNowhere))
        throw ValidationException(QStringLiteral("You do not have permission to give a discount. Ask the owner."));
}

Bill saveBill(Tx &tx, const Desk &desk, const Menu &menu, BillContent content, const SaveOptions &options)
{
    checkLines(content.lines);
    std::optional<Bill> printed;
    if (options.reuse) {
        printed = unpaidBill(tx, desk, *options.reuse);
        // Any difference is refused here, not just another total, because the content replaces the
        // whole printed bill.
        if (const QString change = changedMeanwhile(*printed, *options.reuse); !change.isEmpty())
            throw ValidationException(change);
        content.type = printed->type;
    }
    Bill bill = draftBill(desk, menu, content, !options.payLater, printed);
    // The total is known only after the first draft, so the bill is drafted a second time as paid.
    if (options.delivery && bill.total == 0)     // with points, say: nobody is asked for money at the door
        bill = draftBill(desk, menu, content, true, printed);
    if (printed)
        identifyAs(bill, *printed, menu);
    else
        identify(tx, desk, bill);
    checkDiscounts(tx, desk, bill, printed ? printed->adjusts : QList<BillAdjust>());
    // Numbers that the lines bring along go on the bill first, since sendToKitchen hands the
    // bill's numbers on when it takes a new one.
    addNew(bill.kotNos, kotNosOf(bill.lines));
    // Lines are marked when the bill can still grow or has earlier KOTs, as their numbers then
    // have to tell old lines from new.
    if (options.takesKot)
        sendToKitchen(tx, desk, bill, options.payLater || printed || !options.kots.empty() || !kotNosOf(bill.lines).isEmpty());
    // A line with the KOT taken just now isn't in options.kots, so its food leaves the shelf now.
    const Served served = servedWith(options.kots, bill.lines, menu, stampNow(tx));
    const Bill saved = bookBill(tx, desk, bill, printed ? printed->stockUse : StockUse(), 0, served);
    // The delivery is made from the stored bill, which has its number and final total by now.
    if (options.delivery)
        saveDelivery(tx, desk, options.delivery(saved));
    if (options.alongside)
        options.alongside(tx, saved);
    return saved;
}

Bill settleBill(Tx &tx, const Desk &desk, const Bill &shown, const Settlement &settlement)
{
    const Bill printed = unpaidBill(tx, desk, shown);
    // Only the total is compared: the payment was taken for that sum, and other changes don't
    // affect it.
    if (printed.total != shown.total)
        throw ValidationException(QStringLiteral("This bill was changed meanwhile, and has another total. Take the payment again."));
    const Payments before = paidAlready(tx, desk.restaurantId(), printed);
    if (const qint64 tooMuch = sumOf(before) - printed.total; tooMuch > 0)       // somebody who didn't know of it has made the bill smaller
        throw ValidationException(formatPaise(tooMuch, currencySymbol(desk.restaurant.currencyCode())) + " too much was paid ahead. Edit the bill and save it to give that back.");
    // With 200 of 500 paid ahead, these payments have to cover 300.
    checkPaid(settlement.payments, leftToPay(printed, before));
    const auto tip = checkedTip(settlement.tip, true, printed.type);
    // What came ahead stands first, so that bookBill, told how many there are, skips exactly
    // those. The stock use passed to it is the printed bill's own, so settling takes no food
    // again.
    const Bill paid = atItsTable(tx, desk.restaurantId(), printed).settledWith(before + nonZero(settlement.payments), desk.seconds, settlement.cashReceived, tip);
    const Bill settled = bookBill(tx, desk, paid, printed.stockUse, before.size());
    queueWith(tx, lastChangeOf(tx, desk.restaurantId(), settled.id), [&] { closePrintedTable(tx, desk, settled, settlement.dropped); });
    return settled;
}

Bill editBill(Tx &tx, const Desk &desk, const Menu &menu, const Bill &shown, BillContent content, bool tellsKitchen, const DeliveryOfBill &delivery)
{
    if (!desk.restaurant.canEditBills())
        throw ValidationException(QStringLiteral("You do not have permission to edit a saved bill."));
    Bill before = currentBill(tx, desk, shown);
    if (before.status == BillStatus::Voided)
        throw ValidationException(QStringLiteral("A cancelled bill cannot be edited."));
    // If the screen showed an unpaid bill that has been settled since, this throws: the content
    // was typed without knowing of the payment.
    if (shown.status == BillStatus::Unpaid)
        unpaidBill(tx, desk, shown);         // it was changed without a payment
    // The payments are copied as they were typed before settleWithin changes them, because the
    // history tells them that way.
    const Payments handedOver = nonZero(content.payments), moves = settleWithin(content.payments);
    // A first draft in the bill's present state. Its total and platform decide below whether the
    // edit also settles the bill.
    Bill after = withContent(desk, menu, before, content, before.isSettled());
    const Payments ahead = paidAlready(tx, desk.restaurantId(), before);
    const bool isAppsNow = after.platform && !before.platform;       // which has its guest's money
    const bool isPaid = isAppsNow || isPaidOn(before, ahead, after.total), isAsked = isPaid && !before.isSettled();
    // Paid ahead to the exact new total: with 300 of 500 paid, an edit to 300 settles the bill
    // without asking. A total of 0 with nothing paid ahead does so only for a delivery.
    const bool isCovered = !isPaid && sumOf(ahead) == after.total && (!ahead.isEmpty() || after.type == OrderType::Delivery);
    if (isCovered)
        content.payments = ahead;            // nothing is left to pay, nor to give back
    if (isAsked || isCovered) {
        after = paidHere(tx, desk, withContent(desk, menu, before, content, true));   // its payments say what stays here
        // What came ahead is in the books already. As the bill's earlier payments it is undone by
        // moveMoney before the new ones are booked, and so isn't counted twice.
        before.payments = ahead;
    }
    if (!isChanged(before, after) || !isChanged(shown, after))   // the person has changed nothing, though others may have
        return before;
    checkDiscounts(tx, desk, after, before.adjusts);
    const auto table = tableWaitingFor(runningTables(tx, desk.restaurantId()), before.id);
    const Bill seated = atItsTable(tx, desk.restaurantId(), before);     // what the kitchen hears of it goes where its guests sit now
    // Copied after the check for changes, so that a move to another table doesn't count as an edit
    // by itself.
    std::tie(after.tableId, after.tableLabel) = std::tie(seated.tableId, seated.tableLabel);
    // The oldest time, with no use of its own: bookStock puts there what no new KOT accounts for,
    // and what the edit takes off.
    Served served{{stampOf(tx, desk, before.createdAt), {}}};
    if (const qint64 kotNo = tellsKitchen ? orderAdded(tx, desk, table ? table->id : QString(), after.lines, before.lines) : 0) {
        addNew(after.kotNos, {kotNo});
        QList<BillLine> added = after.lines;
        // Leaves the lines that carry the new KOT, as these alone are cooked now.
        added.removeIf([kotNo](const BillLine &line) { return line.kotNo != kotNo; });
        served[stampNow(tx)] = stockUsage(added, menu);      // cooked now: it was still there if somebody has counted since
    }
    Bill told = after;
    if (!moves.isEmpty())                        // "UPI ₹1145, Cash −₹231": shifts have to know of the cash
        told.payments = handedOver;
    const BillEdit edit{.at = desk.seconds, .actor = desk.actor, .changes = billChanges(before, told)};
    // Has to come before moveMoney, which reads the last edit to see whether it is a correction
    // and to make an id from it.
    after.edits = keptEdits(before.edits + QList{edit});
    after.editCount = before.editCount + 1;
    after.editedAt = desk.seconds;
    after.editedBy = desk.actor;

    after = withBillLoyalty(desk.restaurant, after, walletPart(tx, desk, before, after), before);
    const QString change = putBill(tx, desk.restaurantId(), after);
    queueWith(tx, change, [&] {
        changeDelivery(tx, desk, before, after, delivery);
        updatePrintedTable(tx, desk, before, after);
        // With a table, orderAdded has told the kitchen of the new lines already, so only the
        // cancelled ones are left to stop.
        if (!table)
            changeInKitchen(tx, desk.restaurantId(), before, after, tellsKitchen);
        else if (tellsKitchen)
            stopCooking(tx, desk, table->id, table->order, after.id, kitchenChanges(before.lines, after.lines).cancelled);
    });
    moveMoney(tx, desk, before, after, moves, change);
    bookStock(tx, desk, stockDiff(before.stockUse, after.stockUse), entryOf(after, "Edited", change), served);
    return after;
}

Payments givenBackFor(Tx &tx, const Desk &desk, const Bill &bill)
{
    const Payments paid = takenFor(tx, desk, bill);
    Payments back;
    // Nothing is written here, so this can be asked before cancelling. If a rider took 500 and
    // holds 300, the till's share turns it into 300 from the rider and 200 in cash.
    for (const Payment &payment : paid + negated(ridersCashFromTill(tx, desk, negated(paid))))
        back = paymentsWith(back, payment);
    return nonZero(back);
}

Payments cancelBill(Tx &tx, const Desk &desk, const Bill &shown, const std::optional<QString> &approval, const QString &reason)
{
    if (!desk.restaurant.canCancel() && !approval)
        throw ValidationException(QStringLiteral("You need a manager’s approval to cancel a bill."));
    const Bill bill = currentBill(tx, desk, shown);
    // Cancelling twice does no harm to the books: the second time nothing is reversed, and nothing
    // is to be given back.
    if (bill.status == BillStatus::Voided)
        return {};
    // Both are read before the reversals below, which change the balances that they are worked out
    // from.
    const Payments paid = takenFor(tx, desk, bill), back = givenBackFor(tx, desk, bill);
    if (const auto other = otherBillOf(tx, desk.restaurantId(), bill))
        goOnWithOther(tx, desk.restaurantId(), bill, *other);
    else if (bill.tableId)
        cancelInKitchen(tx, desk.restaurantId(), bill);
    const QString change = voidBill(tx, desk.restaurantId(), bill, {.by = desk.actor, .reason = reason, .approval = approval});
    const Payments moves = ridersCashGivenBack(tx, desk, negated(paid));
    recordPayment(tx, desk.restaurantId(), negated(paid), reversalOf(bill, "money", change));
    moveBeside(tx, desk, moves, reversalOf(bill, "rider", change));
    // The food comes back at the time of the bill, not now. The one entry in served has no use; it
    // is there to give that time.
    bookStock(tx, desk, {.more = {}, .less = bill.stockUse}, reversalOf(bill, "stock", change), {{stampOf(tx, desk, bill.createdAt), {}}});
    return back;
}

void recordPrepaid(Tx &tx, const Desk &desk, const Bill &bill, const Payment &payment)
{
    if (payment.amount < 1)
        throw ValidationException(QStringLiteral("Enter the amount that came in."));
    const Deliveries deliveries = deliveriesNow(tx, desk.restaurantId());
    const Delivery *delivery = deliveries.find(bill.id);
    // A delivery limits the payment to what is still to come. Without one, it is enough that the
    // bill is still unpaid.
    if (delivery ? payment.amount > stillToCome(*delivery) : currentBill(tx, desk, bill).status != BillStatus::Unpaid)
        throw ValidationException(bill.number + " was paid or changed meanwhile. Nothing was saved.");
    // The bill and its payments stay as they are: the money goes to the delivery's queue and to
    // the ledger, and both are tied together by the change that the queue returns.
    BillEntry entry = entryOf(bill, "Bill", queueDeliveryPrepaid(tx, desk.restaurantId(), bill.id, payment));
    entry.note += QStringLiteral(" · prepaid");
    recordPayment(tx, desk.restaurantId(), {payment}, entry);
}
