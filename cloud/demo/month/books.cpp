// What the restaurant spends, what its customers owe and pay, and how each day is closed.
#include "cloud/demo/month/month.h"
#include "core/business_day.h"
#include "features/billing/billing_settings.h"
#include "features/billing/delivery_platforms.h"
#include "features/data/records.h"
#include "features/day/day_close.h"
#include "features/money/expense_commands.h"
#include "features/money/money_commands.h"
#include "features/money/party_commands.h"
#include "features/orders/bill_documents.h"
#include "features/orders/day_closes.h"

namespace cloud {

namespace {

// Amounts are kept in hundredths of a rupee, so the drawer's float is 300000. openBooks puts it
// in, and closeDay leaves at least that much when it takes money to the bank.
constexpr qint64 rupee = 100, floatInDrawer = 3000 * rupee;

// The texts are captured as bare pointers and read when the event runs, so they must be literals.
// Time and day come from the desk at that moment, not from the planning.
void spend(Month &month, qint64 time, const char *category, qint64 rupees, const char *account, const char *note)
{
    month.at(time, [=, &month] {
        month.by(month.manager, [&](Tx &tx, const Desk &desk) {
            addExpense(tx, desk.restaurantId(),
                       {.category = category, .amount = rupees * rupee, .accountId = account, .paidAt = desk.clock.milliseconds(), .day = int(desk.today),
                        .note = note, .addedBy = desk.actor.name});
        });
    });
}

}

// Called once, for the first day. The apps' accounts must be there before sellByApp pays into them
// and settleDues empties them.
void openBooks(Month &month, QDate day)
{
    month.at(Month::timeOn(day, 8), [&month] {
        month.by(month.owner, [&](Tx &tx, const Desk &desk) {
            recordMoney(tx, desk.restaurantId(), "cash", floatInDrawer, "Change for the drawer");
            recordMoney(tx, desk.restaurantId(), "BANKCA", 250000 * rupee, "Balance of the account");
            for (const DeliveryPlatform &app : platformsOf(month.owner.restaurant))
                saveAccount(tx, desk.restaurantId(), {.id = *app.accountId, .name = app.name, .order = 3});
        });
    });
}

// Guests who come seldom had an account before, and some have paid a part of it since.
void takeOldAccounts(Month &month, QDate day)
{
    const std::vector<Customer> all = demoCustomers();
    // month.customers holds just the regulars, the front part of the same list, so this walks
    // through the others, every eleventh of them.
    for (size_t i = month.customers.size() + 5; i < all.size(); i += 11) {
        // Spreads the amounts from 150 to 4875 rupees in steps of 75 without drawing a number. For
        // i = 41, 1517 % 64 is 45, which gives 3525 rupees.
        const qint64 owed = (qint64(i) * 37 % 64 * 75 + 150) * rupee;
        // The id, the time and the function are copied, as the event outlives this loop.
        const auto record = [&month, id = all[i].id](qint64 time, auto write) {
            month.at(time, [&month, id, write] { month.by(month.owner, [&](Tx &tx, const Desk &desk) { write(tx, desk, id); }); });
        };
        // Each fourth index gets the amount with a minus: that customer has money to his credit.
        record(Month::timeOn(day, 8, 5), [owed = i % 4 ? owed : -owed](Tx &tx, const Desk &desk, const QString &id) {
            adjustCustomer(tx, desk.restaurantId(), id, owed, "From the old book");
        });
        // Nobody, one or two quarters are paid back, by i % 3, and nothing where the customer is
        // in credit. For i = 41 that is 881.25 rupees on days 10 and 15. The latest possible day
        // is 24, so all of it falls within the month.
        for (int part = 0; part < int(i % 3) && i % 4; ++part)
            record(Month::timeOn(day.addDays(3 + int(i % 17) + 5 * part), 17, 40), [part = owed / 4](Tx &tx, const Desk &desk, const QString &id) {
                collectFromCustomer(tx, desk.restaurantId(), id, "UPIGPA", part, {});
            });
    }
}

void spendMoney(Month &month, QDate day)
{
    // Hours differ from one expense to the next, and the amount for parcels is drawn while
    // planning, so it is settled before the event runs.
    const auto time = [day](int hour, int minute) { return Month::timeOn(day, hour, minute); };
    Chance &chance = month.chance;
    if (day.dayOfWeek() == 3)
        spend(month, time(11, 10), "gas", 5760, "UPIGPA", "3 cylinders");
    if (day.dayOfWeek() == 6)
        spend(month, time(10, 45), "pack", chance.between(12, 19) * 100, "UPIGPA", "Parcel boxes and bags");
    if (day.day() == 1)
        spend(month, time(12, 0), "rent", 65000, "BANKCA", "Shop rent");
    if (day.day() == 5)
        spend(month, time(12, 10), "sal", 142000, "BANKCA", "Salaries of last month");
    if (day.day() == 12)
        spend(month, time(15, 30), "util", 11840, "BANKCA", "Electricity");
    if (day.day() == 18)
        spend(month, time(16, 5), "maint", 2200, "cash", "Tandoor repaired");
}

void settleDues(Month &month, QDate day)
{
    if (day.dayOfWeek() == 3)
        month.at(Month::timeOn(day, 14, 5), [&month] {       // the apps pay out on Wednesdays, less what they keep
            month.by(month.manager, [&](Tx &tx, const Desk &desk) {
                for (const DeliveryPlatform &app : platformsOf(month.owner.restaurant)) {
                    const auto account = recordWith<MoneyAccount>(tx, desk.restaurantId(), *app.accountId);
                    // The share is cut to a whole unit: of 123456, 39505 is kept and 83951 paid
                    // out. As the payout is the rest and not a second percentage, the two together
                    // empty the account exactly.
                    const qint64 owed = account ? account->balance : 0, kept = owed * 32 / 100;
                    // Small sums wait for the next Wednesday. This also catches a missing account,
                    // which counts as 0, so account may be dereferenced below.
                    if (owed < 1000 * rupee)
                        continue;
                    recordMoney(tx, desk.restaurantId(), account->id, -kept, "Commission, fees and GST kept by " + app.name);
                    transfer(tx, desk.restaurantId(), account->id, "BANKCA", owed - kept, "Payout of " + app.name);
                }
            });
        });
    if (day.dayOfWeek() == 7)
        month.at(Month::timeOn(day, 18, 10), [&month] {      // and some customers on Sundays
            month.by(month.cashier, [&](Tx &tx, const Desk &desk) {
                // month.customers is a copy from the start of the month, so what they owe now has
                // to be read from the till. The lookup relies on each regular being stored there.
                const ById<Customer> all = allRecords<Customer>(tx, desk.restaurantId());
                for (const Customer &regular : month.customers)
                    if (const Customer &customer = *all.find(regular.id); customer.balance > 0 && month.chance.inHundred(50))
                        collectFromCustomer(tx, desk.restaurantId(), customer.id, "UPIGPA", customer.balance, "Dues paid");
            });
        });
    if (day.day() % 9 == 0)
        month.at(Month::timeOn(day, 13, 40), [&month] {      // office lunches are paid ahead
            // Who pays, and how much, is drawn when the event runs; the sum is 1000 to 3000 rupees
            // in steps of 500.
            const Customer &customer = month.chance.oneOf(month.customers);
            const qint64 advance = month.chance.between(2, 6) * 500 * rupee;
            month.by(month.cashier, [&](Tx &tx, const Desk &desk) {
                collectFromCustomer(tx, desk.restaurantId(), customer.id, "cash", advance, "Advance");
            });
        });
}

void closeDay(Month &month, QDate day)
{
    // Today is still going on, so its drawer stays open.
    if (day == month.today)
        return;
    // 24:40 is twenty to one in the next night. The business day must not have changed by then, as
    // desk.today names the day that is closed.
    month.at(Month::timeOn(day, 24, 40), [&month] {          // the last guests have left
        month.by(month.manager, [&](Tx &tx, const Desk &desk) {
            const auto drawer = recordWith<MoneyAccount>(tx, desk.restaurantId(), "cash");
            const qint64 cash = drawer ? drawer->balance : 0;
            // Expected and counted are the same figure, so the demo's drawer has no difference.
            // The leading :: below picks the function outside this namespace; without it the name
            // would mean this very function.
            const DayClose close{.sales = summarize(billsOfDay(tx, desk.restaurantId(), desk.today)), .opening = floatInDrawer, .expected = cash, .counted = cash};
            ::closeDay(tx, desk.restaurantId(), desk.today, close.toJson());
            // Only whole hundreds of rupees go to the bank. With 12345.67 in the drawer, 9300 is
            // taken and 3045.67 stays.
            if (cash > floatInDrawer)
                transfer(tx, desk.restaurantId(), "cash", "BANKCA", (cash - floatInDrawer) / (100 * rupee) * (100 * rupee), "Taken to the bank");
        });
    });
}

}
