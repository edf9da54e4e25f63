/*
 * Turns the content of a till into a bill, gives it an identity and books it. A command reads the
 * stored bill again through currentBill or one of its stricter forms, and draftBill then works out
 * the new one, with id and number left empty until identify or identifyAs fills them. bookBill
 * stores the result and writes the payments and the stock that aren't booked yet. The other
 * functions work out the times and amounts that those entries need. What touches the database does
 * so on the caller's transaction.
 */
#include "features/selling/bill_booking.h"
#include "core/business_day.h"
#include "core/db/server_clock.h"
#include "core/errors/errors.h"
#include "features/billing/bill_edits.h"
#include "features/billing/billing_settings.h"
#include "features/data/records.h"
#include "features/data/stock_move.h"
#include "features/inventory/stock_commands.h"
#include "features/loyalty/bill_points.h"
#include "features/menu/menu_models.h"
#include "features/money/money_commands.h"
#include "features/orders/bill_documents.h"
#include "features/orders/number_issuing.h"
#include <ranges>

// Members are set in the order of their declaration, and later ones read earlier ones: now needs
// clock, and today needs now and restaurant. The initializers read the members because the
// parameters have been moved from by then. Seconds and today come from one reading of the clock,
// so they can't fall on two sides of a day's start.
Desk::Desk(Restaurant at, Actor by, Clock time)
    : restaurant(std::move(at)), actor(std::move(by)), clock(std::move(time)), now(clock.now()), seconds(now.toSecsSinceEpoch()),
      today(businessDay(now, restaurant.dayStartMinutes()))
{
}

Bill currentBill(Tx &tx, const Desk &desk, const Bill &shown)
{
    // A bill that isn't stored here is taken as the screen shows it.
    return storedBill(tx, desk.restaurantId(), shown.id).value_or(shown);
}

Bill standingBill(Tx &tx, const Desk &desk, const Bill &shown)
{
    const Bill bill = currentBill(tx, desk, shown);
    if (bill.status == BillStatus::Voided)
        throw ValidationException(QStringLiteral("This bill was cancelled on another device."));
    return bill;
}

Bill unpaidBill(Tx &tx, const Desk &desk, const Bill &shown)
{
    const Bill bill = standingBill(tx, desk, shown);
    if (bill.status != BillStatus::Unpaid)
        throw ValidationException(QStringLiteral("This bill is already settled."));
    return bill;
}

QString changedMeanwhile(const Bill &stored, const Bill &shown)
{
    // The total goes first: whoever is about to take money has to hear of that, whatever else has
    // changed.
    if (stored.total != shown.total)
        return QStringLiteral("This bill was changed meanwhile, and has another total.");
    return billChanges(shown, stored).isEmpty() ? QString() : QStringLiteral("This bill was changed meanwhile.");
}

Bill draftBill(const Desk &desk, const Menu &menu, const BillContent &content, bool isPaidNow, const std::optional<Bill> &stored)
{
    checkLines(content.lines);
    const Rounding rounding = BillingSettings::of(desk.restaurant).rounding;
    // Both the totals and the bill take this list, not content.adjusts, so the stored total
    // matches the adjusts stored beside it.
    const QList<BillAdjust> adjusts = withPointsThatFit(content.lines, content.adjusts);
    const BillTotals totals = computeTotals(content.lines, adjusts, stored ? roundingOf(*stored, rounding) : rounding);
    // Payments are checked only for a bill that is paid now. An unpaid one drops them below,
    // together with the cash received.
    if (isPaidNow)
        checkPaid(content.payments, totals.total);
    return {
        .id = {}, .number = {}, .seriesLetter = {},
        .type = content.type,
        .savedAt = desk.seconds,
        .status = isPaidNow ? settledBy(content.payments) : BillStatus::Unpaid,
        .note = content.note,
        .lines = content.lines,
        .adjusts = adjusts,
        .payments = isPaidNow ? nonZero(content.payments) : Payments(),
        .cashReceived = isPaidNow ? content.cashReceived : std::nullopt,
        .customer = content.customer,
        .total = totals.total,
        .roundOff = totals.roundOff,
        .stockUse = stockUsage(content.lines, menu),
        .platform = content.type == OrderType::Delivery ? content.platform : std::nullopt,
        .tip = checkedTip(content.tip, isPaidNow, content.type),
        .heldCartId = content.heldCartId,
        .webOrderId = content.webOrderId,
    };
}

// What the content decides, such as lines, total and payments, stays as drafted. What is copied
// here outlives every edit, so a new field of Bill that edits must keep has to be copied too, or
// the next edit clears it.
void identifyAs(Bill &bill, const Bill &stored, const Menu &menu)
{
    // Replaces the use that draftBill worked out from the menu alone: this one starts from what
    // the stored bill took for its lines.
    bill.stockUse = usageAfterEdit(stored.stockUse, stored.lines, bill.lines, menu);
    bill.id = stored.id;
    bill.number = stored.number;
    bill.seriesLetter = stored.seriesLetter;
    bill.seriesNo = stored.seriesNo;
    bill.businessDay = stored.businessDay;
    bill.createdAt = stored.createdAt;
    bill.token = stored.token;
    bill.tableLabel = stored.tableLabel;
    bill.tableId = stored.tableId;
    bill.servedBy = stored.servedBy;
    bill.kotNos = stored.kotNos;
    bill.partBill = stored.partBill;
    bill.takenAt = stored.takenAt;
    bill.billedBy = stored.billedBy;
    bill.edits = stored.edits;
    bill.heldCartId = stored.heldCartId;
    bill.webOrderId = stored.webOrderId;
    bill.onlinePayments = stored.onlinePayments;
}

void identify(Tx &tx, const Desk &desk, Bill &bill)
{
    identify(tx, desk.restaurant, desk.now, bill);
    bill.billedBy = desk.actor;
}

Bill paidHere(Tx &tx, const Desk &desk, Bill bill)
{
    const auto letter = seriesLetter(tx, desk.restaurantId());
    // Set only if another till's series numbered the bill: one of series A that is paid at till B
    // gets B, one paid at till A gets nothing. An unpaid bill loses any earlier value.
    bill.takenAt = bill.isSettled() && letter != bill.seriesLetter ? letter : std::nullopt;
    return bill;
}

Bill bookBill(Tx &tx, const Desk &desk, const Bill &bill, const StockUse &stockBefore, qsizetype bookedPayments, const Served &served)
{
    // The advance is read before recordPayment below, so this bill's own payment isn't counted in
    // it.
    const Bill stored = withBillLoyalty(desk.restaurant, paidHere(tx, desk, bill), advanceFor(tx, desk, bill));
    const BillEntry entry = entryOf(stored, "Bill");
    putBill(tx, desk.restaurantId(), stored);
    // With two payments booked and three on the bill, mid(2) leaves the third. This works only
    // while the booked ones stand first in the list.
    recordPayment(tx, desk.restaurantId(), paymentsWithTip(stored.payments.mid(bookedPayments), stored.tip), entry);
    bookStock(tx, desk, stockDiff(stockBefore, stored.stockUse), entry, served);
    return stored;
}

bool isPaidOn(const Bill &bill, const Payments &before, qint64 total)
{
    // Amounts paid ahead make an unpaid bill count as paid in two cases. With 500 of 500 paid, an
    // edit to 600 asks for the rest. With 300 of 500 paid, an edit to 200 has 100 to give back.
    // With 300 of 500 paid and an edit to 400, it stays unpaid.
    return bill.isSettled() || (!before.isEmpty() && (sumOf(before) >= bill.total || sumOf(before) > total));
}

qint64 leftToPay(const Bill &bill, const Payments &before)
{
    // Overpayment gives 0, not a negative sum: 600 paid ahead on a bill of 500 leaves nothing to
    // pay.
    return std::max(0LL, bill.total - sumOf(before));
}

BillEntry entryOf(const Bill &bill, const char *what, const std::optional<QString> &goesWith)
{
    const auto customerId = bill.customer ? std::optional(bill.customer->id) : std::nullopt;
    return {.billId = bill.id, .note = QString::fromUtf8(what) + ' ' + bill.number, .customerId = customerId, .goesWith = goesWith};
}

// The food left the shelf when the kitchen got its KOT.
Served servedWith(const KotTimes &kots, const QList<BillLine> &lines, const Menu &menu, qint64 now)
{
    // Lines are grouped by the time of their KOT, and the map keeps the oldest time first, which
    // bookStock relies on. Lines whose KOT has no known time, or that have none, share the group
    // of now.
    std::map<qint64, QList<BillLine>> byTime;
    for (const BillLine &line : lines) {
        const auto kot = kots.find(line.kotNo);
        byTime[kot == kots.end() ? now : kot->second] << line;
    }
    Served served;
    for (const auto &[at, those] : byTime)
        served[at] = stockUsage(those, menu);
    return served;
}

qint64 stampOf(Tx &tx, const Desk &desk, qint64 seconds)
{
    // Takes the last millisecond of the second, so the stamp isn't earlier than the real moment:
    // second 10 becomes 10999. The difference between the shared clock and this device's is then
    // added, so with the shared one 500 ahead it is 11499.
    return (seconds + 1) * 1000 - 1 + stampNow(tx) - desk.clock.milliseconds();   // bills know the second alone
}

void bookStock(Tx &tx, const Desk &desk, const StockDiff &change, BillEntry entry, const Served &served)
{
    // Hands out the additional use from the newest time to the oldest. If 4 more of an item are
    // needed and served has 2 at 1000 and 3 at 2000, then 3 are booked at 2000 and 1 at 1000.
    StockUse left = change.more;
    for (const auto &[at, use] : served | std::views::reverse) {
        StockUse taken = left;
        // The oldest time has no limit of its own: it takes whatever the newer ones left, also
        // items that served doesn't list.
        if (at != served.begin()->first)
            for (const auto &[item, qty] : left.asKeyValueRange())
                taken[item] = std::min(qty, use.value(item));
        entry.at = at;
        recordBill(tx, desk.restaurantId(), MoveType::Sale, taken, entry);
        left = stockDiff(taken, left).more;
    }
    // Has something left only when served is empty. The entry then keeps the time that the caller
    // gave it, if any.
    recordBill(tx, desk.restaurantId(), MoveType::Sale, left, entry);
    recordBill(tx, desk.restaurantId(), MoveType::Voided, change.less, entry);   // at the oldest time, if any
}

qint64 advanceFor(Tx &tx, const Desk &desk, const Bill &bill)
{
    // A guest who was typed in without a record has no id, and so no advance.
    if (!bill.customer || bill.customer->id.isEmpty())
        return 0;
    const auto customer = recordWith<Customer>(tx, desk.restaurantId(), bill.customer->id);
    return customer ? customer->advance() : 0;
}
