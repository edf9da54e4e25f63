// Guests at tables: what they order, when they have it, and how they pay.
#include "cloud/demo/month/month.h"
#include "core/business_day.h"
#include "features/billing/billing_settings.h"
#include "features/orders/order_changes.h"
#include "features/selling/bill_commands.h"
#include "features/selling/table_bills.h"
#include "features/tables/running_tables.h"

namespace cloud {

namespace {

// A party at its table, until it leaves.
struct Party {
    // The events of a party share it, and it is gone when the last of them has run. The month is
    // only referred to and has to live longer.
    Month &month;
    DiningTable table;
    int guests, hour;
};
using Guests = std::shared_ptr<const Party>;

// Reads the table as it is at this moment, so call it inside the command that uses the result and
// don't keep it for a later event. The table must have a running order, or std::get throws.
SeenTable seen(Tx &tx, const Desk &desk, const Party &party)
{
    const TableState table = runningTables(tx, desk.restaurantId()).value(party.table.id);
    return {party.table.id, party.table.name, std::get<RunningTable>(table).order};
}

// by() runs its command before it returns, so the operation can be moved out of the parameter
// here.
void command(const Guests &guests, JsonObject operation)
{
    Month &month = guests->month;
    month.by(month.captain, [&](Tx &tx, const Desk &desk) {
        queueTableCommand(tx, desk.restaurantId(), guests->table.id, std::move(operation), desk.actor);
    });
}

// Leads one KOT through the kitchen. Nothing is planned for those that are too old for the kitchen
// display.
void cook(const Guests &guests, qint64 kotNo)
{
    Month &month = guests->month;
    if (!month.isOnKitchenDisplay())
        return;
    // Makes the event for one status. The ids of the lines are looked up when it runs, not when it
    // is planned. They are collected in one command, and the change is queued by a second one
    // after it.
    const auto reach = [guests, kotNo](LineStatus status) {
        return [guests, kotNo, status] {
            JsonArray ids;
            guests->month.by(guests->month.captain, [&](Tx &tx, const Desk &desk) {
                for (const Kot &kot : seen(tx, desk, *guests).order.kots)
                    for (const BillLine &line : kot.lines)
                        if (kot.no == kotNo)
                            ids.push_back(Json(jsonText(line.id)));
            });
            command(guests, {{"op", "st"}, {"ids", std::move(ids)}, {"s", lineStatusCode(status)}});
        };
    };
    // All three count from the sending, not from each other. What lies after the present doesn't
    // happen, so a KOT sent 8 minutes ago is cooking now, and one sent 15 minutes ago is ready but
    // not served.
    month.later(5, reach(LineStatus::Cooking));
    month.later(14, reach(LineStatus::Ready));
    month.later(17, reach(LineStatus::Served));
}

void sendToKitchen(const Guests &guests, const QList<BillLine> &lines)
{
    if (lines.isEmpty())
        return;
    Month &month = guests->month;
    // Sending comes first because it gives the KOT its number, by which the next two steps find
    // it.
    const SentKot kot = month.by(month.captain, [&](Tx &tx, const Desk &desk) { return sendKot(tx, desk, guests->table.id, lines); });
    command(guests, {{"op", "kp"}, {"nos", {kot.no}}});
    cook(guests, kot.no);
}

BillContent contentOf(const QList<BillLine> &lines)
{
    return {.lines = lines, .type = OrderType::DineIn};
}

Settlement paid(const Guests &guests, qint64 total)
{
    Month &month = guests->month;
    Settlement settlement{.payments = payment(month, total)};
    if (month.chance.inHundred(35)) {
        const Actor waiter = month.captain.actor;
        // About a twentieth, brought down to a full 1000 and raised by 1000, so there is no tip of
        // nothing: a total of 86000 gives 4300, then 4000, then 5000. It goes to the account of
        // the first payment, so there has to be one.
        settlement.tip = billTip(total / 20 / 1000 * 1000 + 1000, {waiter}, settlement.payments.first().account);
    }
    return settlement;
}

// Makes the table available to seat() again. It has to be the last step of a party and happen
// once, or the table would be given out twice.
void leave(const Guests &guests)
{
    guests->month.freeTables << guests->table;
}

void payPrinted(const Guests &guests, const Bill &bill)
{
    Month &month = guests->month;
    // When this would lie after the present, the bill stays printed but unpaid and the table stays
    // taken.
    month.later(month.chance.between(5, 11), [guests, bill] {
        guests->month.by(guests->month.cashier, [&](Tx &tx, const Desk &desk) { return settleBill(tx, desk, bill, paid(guests, bill.total)); });
        leave(guests);
    });
}

void askForBill(const Guests &guests)
{
    Month &month = guests->month;
    const Bill bill = month.by(month.cashier, [&](Tx &tx, const Desk &desk) {
        // The table is read and billed in one command, so the bill has just the lines that are
        // open at that moment.
        const SeenTable table = seen(tx, desk, *guests);
        return billTable(tx, desk, month.menu, table, contentOf(table.order.unbilledLines()), true);
    });
    payPrinted(guests, bill);
}

// Friends who each pay for themselves: one after the other, until nothing is left.
void splitBill(const Guests &guests)
{
    Month &month = guests->month;
    const bool isDone = month.by(month.cashier, [&](Tx &tx, const Desk &desk) {
        const SeenTable table = seen(tx, desk, *guests);
        QList<BillLine> lines = table.order.unbilledLines();
        // Nine lines are paid as 4, then 2, then the last 3. As fewer than four are no longer
        // divided, a part has at least two lines unless it is the last one.
        const bool isLast = lines.size() < 4;
        if (!isLast)
            lines = lines.first(lines.size() / 2);
        BillContent content = contentOf(lines);
        // The payments are made up before there is a bill, so the total is computed here with the
        // restaurant's own rounding.
        content.payments = payment(month, computeTotals(lines, {}, BillingSettings::of(desk.restaurant).rounding).total);
        partBill(tx, desk, month.menu, table, content);
        return isLast;
    });
    // Plans itself again until the last part is paid, and only then is the table free.
    if (isDone)
        leave(guests);
    else
        month.later(2, [guests] { splitBill(guests); });
}

// Takes a random table out of the free ones, so that no other party gets it before leave(). Gives
// null when the house is full.
Guests seat(Month &month, int hour)
{
    if (month.freeTables.isEmpty())
        return nullptr;
    const DiningTable table = month.freeTables.takeAt(month.chance.below(int(month.freeTables.size())));
    // From half the seats to all of them, but at least one guest: 2 to 4 at a table for four,
    // which is also assumed when the number of seats isn't known.
    const int guests = month.chance.between(std::max(1, int(table.seats.value_or(4)) / 2), int(table.seats.value_or(4)));
    return std::make_shared<Party>(Party{month, table, guests, hour});
}

// From the first order to the payment, some seventy minutes.
void dine(Month &month, int hour)
{
    const Guests guests = seat(month, hour);
    if (!guests)
        return;
    sendToKitchen(guests, order(month, guests->guests, hour));
    // Drawn even if there is no second order, since the time of the bill builds on it. All draws
    // come from one sequence, so one more or less here changes everything that is drawn
    // afterwards.
    const int second = month.chance.between(18, 28);
    if (month.chance.inHundred(65))
        month.later(second, [guests] { sendToKitchen(guests, order(guests->month, (guests->guests + 1) / 3, 17)); });
    const bool isSplit = month.chance.inHundred(6);
    // The bill is asked for 43 to 66 minutes after the first order. That is at least 25 after the
    // second, which is served after 17.
    month.later(second + month.chance.between(25, 38), [guests, isSplit] { isSplit ? splitBill(guests) : askForBill(guests); });
}

}

void serveTables(Month &month, QDate day)
{
    // Fridays, Saturdays and Sundays are the busy days.
    const int parties = day.dayOfWeek() >= 5 ? month.chance.between(17, 22) : month.chance.between(9, 13);
    for (int party = 0; party < parties; ++party) {
        const int hour = month.chance.inHundred(42) ? month.chance.between(12, 14) : month.chance.between(19, 21);
        const qint64 time = Month::timeOn(day, hour, month.chance.below(60));
        // Parties from 105 minutes ago onwards are left out, because fillTables() takes care of
        // the last hour and needs free tables for it.
        if (time < month.rush - 30 * 60)
            month.at(time, [&month, hour] { dine(month, hour); });
    }
}

void fillTables(Month &month)
{
    // Spread so that each stage of a meal can be seen at present: the party of 68 minutes ago
    // asked for its bill 2 to 25 minutes ago, and that of 2 minutes ago has only just ordered. The
    // hour is fixed at 13, so they order the same way at any time of day.
    for (const int minutesAgo : {68, 57, 51, 44, 33, 29, 21, 15, 8, 2})
        month.at(month.present - 60 * minutesAgo, [&month] { dine(month, 13); });

    // A family at two tables that stand together.
    month.at(month.present - 60 * 26, [&month] {
        // Only the first table gets an order, and the second is joined to it by its id. No payment
        // is planned for this party or the two below, so their tables stay taken.
        const Guests family = seat(month, 13), rest = seat(month, 13);
        sendToKitchen(family, order(month, 6, 13));
        command(family, {{"op", "merge"}, {"with", {jsonText(rest->table.id)}}});
    });
    // Guests who had their bill, and then went on.
    month.at(month.present - 60 * 40, [&month] {
        const Guests guests = seat(month, 13);
        sendToKitchen(guests, order(month, 2, 13));
        month.later(30, [guests] {
            Month &month = guests->month;
            month.by(month.cashier, [&](Tx &tx, const Desk &desk) {
                const SeenTable table = seen(tx, desk, *guests);
                return billTable(tx, desk, month.menu, table, contentOf(table.order.unbilledLines()), true);
            });
        });
        // Both times count from the seating: the bill came 10 minutes ago and the new order 4
        // minutes ago, so the table has a bill and unbilled lines at once.
        month.later(36, [guests] { sendToKitchen(guests, order(guests->month, 2, 17)); });
    });
    // One who waits for somebody: the main course is to come later.
    month.at(month.present - 60 * 11, [&month] {
        const Guests guests = seat(month, 13);
        sendToKitchen(guests, order(month, 2, 17));
        // These lines are held instead of sent, so they get no KOT and no cooking is planned for
        // them.
        const QList<BillLine> main = order(month, 2, 13);
        month.by(month.captain, [&](Tx &tx, const Desk &desk) { holdItems(tx, desk, guests->table.id, main, "When the second guest is here"); });
    });
}

}
