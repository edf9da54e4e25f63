// What is sold at the counter: eaten there, taken away, and delivered by apps and by the restaurant's own rider.
#include "cloud/demo/month/month.h"
#include "features/billing/billing_settings.h"
#include "features/billing/delivery_platforms.h"
#include "features/delivery/deliveries.h"
#include "features/delivery/rider_duties.h"
#include "features/loyalty/bill_points.h"
#include "features/loyalty/loyalty_board.h"
#include "features/money/money_commands.h"
#include "features/selling/bill_commands.h"

namespace cloud {

namespace {

// The counts add up to 72, the same number that busyHour draws from. Change one and the other must
// follow.
constexpr int guestsByHour[] = {3, 7, 10, 8, 3, 2, 4, 5, 8, 11, 8, 3};   // of some seventy, from 11 o'clock on

// Draws a guest and walks through the hours until his place is used up. Guest 12 leaves 9 after 11
// o'clock and 2 after 12, and falls into 13.
int busyHour(Chance &chance)
{
    int guest = chance.below(72), hour = 11;
    for (const int count : guestsByHour) {
        if ((guest -= count) < 0)
            return hour;
        ++hour;
    }
    // Reached only if the counts add up to less than the number drawn from.
    return 22;
}

// Leaves the payments open, since the total isn't known until customer, discount and points are
// settled.
BillContent contentFor(Month &month, OrderType type, int hour)
{
    BillContent content{.lines = order(month, month.chance.between(1, 3), hour), .type = type};
    // The index 0 to 39 needs at least forty customers in the list.
    if (month.chance.inHundred(25))              // mostly the forty who come again and again
        content.customer = asOnBill(month.customers[size_t(month.chance.below(month.chance.inHundred(80) ? 40 : int(month.customers.size())))]);
    if (month.chance.inHundred(5))
        content.adjusts << BillAdjust{.percent = true, .value = 10, .name = "Regular guest"};
    if (month.chance.inHundred(5))
        content.note = "Less spicy";
    return content;
}

// Who has enough points pays with them.
void redeemPoints(Month &month, BillContent &content)
{
    // The content must have a customer, which sell checks before it calls.
    const LoyaltySettings settings = LoyaltySettings::of(month.owner.restaurant);
    const LoyaltyBoard board = month.by(month.cashier, [](Tx &tx, const Desk &desk) { return loyaltyNow(tx, desk.restaurantId()); });
    // Limited by the points he has and by what is left to pay after other discounts, so points
    // can't be taken twice for the same money.
    const qint64 points = settings.maxRedeemable(board.value(content.customer->id).points, leftBeforePoints(content.lines, content.adjusts));
    if (points > 0)
        content.adjusts << pointsAdjust(settings, points);
}

// Works out the total before there is a bill, because the payments are part of what gets saved.
// Lines and adjusts must be final by then.
qint64 totalOf(const Month &month, const BillContent &content)
{
    return computeTotals(content.lines, content.adjusts, BillingSettings::of(month.owner.restaurant).rounding).total;
}

// Rings up the bill and sends it on to the kitchen. Options replace the default as a whole, which
// is why callers with their own name takesKot again.
Bill save(Month &month, const BillContent &content, const SaveOptions &options = {.takesKot = true})
{
    // Points are an adjust too, so a bill paid partly with points also goes through the manager.
    const Month::Person &seller = content.adjusts.isEmpty() ? month.cashier : month.manager;     // who may give discounts
    const Bill bill = month.by(seller, [&](Tx &tx, const Desk &desk) { return saveBill(tx, desk, month.menu, content, options); });
    cook(month, bill);
    return bill;
}

// Now and then something has to be put right.
void correct(Month &month, const Bill &bill, BillContent content)
{
    // Of a hundred bills, three are edited, two cancelled, and the rest left alone.
    const int what = month.chance.below(100);
    if (what < 3) {
        month.later(4, [&month, bill, content]() mutable {
            // The quantity has to go up before the total is taken. The new total is then paid in
            // cash, however the bill was paid before, and the cash received is cleared because it
            // belonged to the old total.
            content.lines.last().qty += 1;
            content.payments = {{"cash", totalOf(month, content)}};
            content.cashReceived.reset();
            month.by(month.owner, [&](Tx &tx, const Desk &desk) { return editBill(tx, desk, month.menu, bill, content); });
        });
    } else if (what < 5) {
        const QString reason = month.chance.oneOf(std::initializer_list<const char *>{"Guest changed their mind", "Billed twice", "Wrong dish"});
        month.later(6, [&month, bill, reason] {
            month.by(month.manager, [&](Tx &tx, const Desk &desk) { cancelBill(tx, desk, bill, {}, reason); });
        });
    }
}

// The order counts here: the customer decides on the points, the points change the total, and the
// payments must match that total.
void sell(Month &month, OrderType type, int hour)
{
    BillContent content = contentFor(month, type, hour);
    const Customer &debtor = month.chance.oneOf(month.customers);
    // Only someone with a credit limit may pay later. He then takes the place of any customer that
    // contentFor chose.
    const bool paysLater = debtor.creditLimit > 0 && month.chance.inHundred(40);
    if (paysLater)
        content.customer = asOnBill(debtor);
    if (content.customer)
        redeemPoints(month, content);
    const qint64 total = totalOf(month, content);
    content.payments = paysLater ? Payments{{"credit", total}} : payment(month, total);
    // Only a bill paid wholly in cash gets an amount received, rounded up to the next hundred
    // rupees: 432.50 is paid with 500, while an even 500 stays 500.
    if (content.payments == Payments{{"cash", total}})
        content.cashReceived = (total + 9999) / 10000 * 10000;
    correct(month, save(month, content), content);
}

// Printed first, and paid when the parcel is ready.
void sellForLater(Month &month, int hour)
{
    const BillContent content = contentFor(month, OrderType::Takeaway, hour);
    const Bill bill = save(month, content, {.takesKot = true, .payLater = true});
    month.later(month.chance.between(10, 25), [&month, bill] {
        // The way of paying is drawn before payOnline is asked. If that returns true, the bill is
        // already paid and must not be settled a second time.
        const Settlement paid{.payments = payment(month, bill.total)};
        if (payOnline(month, bill))
            return;
        month.by(month.cashier, [&](Tx &tx, const Desk &desk) { return settleBill(tx, desk, bill, paid); });
    });
}

void sellByApp(Month &month, int hour)
{
    const auto apps = platformsOf(month.owner.restaurant);
    BillContent content{.lines = order(month, month.chance.between(1, 4), hour), .type = OrderType::Delivery};
    // Needs at least one platform in the restaurant's settings.
    content.platform = month.chance.oneOf(apps).onBill().withOrderNo(QString::number(month.chance.between(1000, 9999)));
    for (BillLine &line : content.lines)
        line.price = content.platform->markUp(line.price);
    // The prices must be marked up before this, as the total is taken from the lines. The money
    // lands in the app's own account, where settleDues finds it on Wednesdays.
    content.payments = {{content.platform->accountId, totalOf(month, content)}};
    save(month, content);
}

// The rider takes the money at the door.
void deliver(Month &month, int hour)
{
    // Picks each third entry and stays inside the list: of 100 customers, the index runs from 0 to
    // 96.
    const Customer &customer = month.customers[size_t(3 * month.chance.below(int(month.customers.size()) / 3))];   // who have an address
    const BillContent content{.lines = order(month, month.chance.between(2, 4), hour), .type = OrderType::Delivery, .customer = asOnBill(customer)};
    // Handed over as a function because the details need the finished bill and the time it was
    // created.
    const auto delivery = [&month, customer](const Bill &bill) {
        const Delivery details{.rider = month.rider.actor, .customerId = customer.id, .customerName = customer.name, .customerPhone = customer.phone, .address = customer.address,
                               .pin = customer.location};
        return Delivery::forBill(bill, details, DeliverySettings::of(month.owner.restaurant).pin, bill.createdAt);
    };
    const Bill bill = save(month, content, {.takesKot = true, .payLater = true, .delivery = delivery});
    // Makes an event for one status. Bill and status are copied into it, since it runs long after
    // deliver has returned.
    const auto step = [&month, bill](DeliveryStatus status) {
        return [&month, bill, status] {
            month.by(month.rider, [&](Tx &tx, const Desk &desk) { deliveryStep(tx, desk.restaurantId(), bill.id, status, {}); });
        };
    };
    // The earliest pickup is 18 after the sale, when cook has already reported the dishes ready at
    // 13.
    const int ready = month.chance.between(18, 28), there = ready + month.chance.between(12, 25);
    month.later(ready, step(DeliveryStatus::PickedUp));
    month.later(there, step(DeliveryStatus::Delivered));
    // One step after the delivery, so the money comes last. The way of paying and the money are
    // queued in the same transaction, to keep bill and accounts in agreement. Cash goes to the
    // rider's own account and reaches the drawer when he hands it over.
    month.later(there + 1, [&month, bill] {
        const Payments paid{{month.chance.inHundred(60) ? ridersCash : "UPIGPA", bill.total}};
        month.by(month.rider, [&](Tx &tx, const Desk &desk) {
            queueDeliveryPay(tx, desk.restaurantId(), bill.id, paid, {});
            recordPayment(tx, desk.restaurantId(), paid, entryOf(bill, "Bill"));
        });
    });
}

void serve(Month &month, int hour)
{
    // Of a hundred guests, 42 eat here, 20 take away, 8 pay for their parcel later, 20 order by
    // app and 10 are served by the rider.
    const int kind = month.chance.below(100);
    if (kind < 42)
        sell(month, OrderType::Billing, hour);
    else if (kind < 62)
        sell(month, OrderType::Takeaway, hour);
    else if (kind < 70)
        sellForLater(month, hour);
    else if (kind < 90)
        sellByApp(month, hour);
    else
        deliver(month, hour);
}

}

void sellAtCounter(Month &month, QDate day)
{
    const int guests = day.dayOfWeek() >= 5 ? month.chance.between(26, 34) : month.chance.between(15, 22);
    for (int guest = 0; guest < guests; ++guest) {
        // Only hour and minute are drawn now; what the guest buys is drawn when the event runs.
        const int hour = busyHour(month.chance);
        const qint64 time = Month::timeOn(day, hour, month.chance.below(60));
        // From the rush on, today's guests come from fillCounter instead.
        if (time < month.rush)
            month.at(time, [&month, hour] { serve(month, hour); });
    }
}

void fillCounter(Month &month)
{
    month.at(month.rush, [&month] {
        month.by(month.rider, [&](Tx &tx, const Desk &desk) { changeDuty(tx, desk.restaurantId(), desk.actor, true); });
    });
    // Seventeen sales in the last 71 minutes, whatever the clock says. The fixed hour 13 makes
    // order() put together full meals even if the demo is set up at night.
    for (const int minutesAgo : {71, 64, 58, 49, 46, 41, 37, 33, 28, 24, 19, 16, 12, 9, 6, 3, 1})
        month.at(month.present - 60 * minutesAgo, [&month] { serve(month, 13); });
}

}
