// Money that isn't in the drawer: a credit card, what the rider has on him, a wallet that nobody uses any more, and what guests pay online.
#include "cloud/demo/month/month.h"
#include "cloud/store/online_payments.h"
#include "features/data/records.h"
#include "features/money/expense_commands.h"
#include "features/money/money_commands.h"

namespace cloud {

namespace {

constexpr qint64 rupee = 100;
// The gateway saved below pays into the account named by online, and useOwnAccounts moves it on
// from there.
const QString card = QStringLiteral("CCHDFC"), oldWallet = QStringLiteral("WALLET"), online = QStringLiteral("ONLINE"), bank = QStringLiteral("BANKCA");

// An account that doesn't exist counts as empty.
qint64 balanceOf(Tx &tx, const Desk &desk, const QString &accountId)
{
    const auto account = recordWith<MoneyAccount>(tx, desk.restaurantId(), accountId);
    return account ? account->balance : 0;
}

// Reads the balance and moves it in one transaction. Zero or less is left alone, so no empty
// transfer is booked.
void moveAll(Month &month, const QString &from, const QString &to, const QString &note)
{
    month.by(month.manager, [&](Tx &tx, const Desk &desk) {
        if (const qint64 balance = balanceOf(tx, desk, from); balance > 0)
            transfer(tx, desk.restaurantId(), from, to, balance, note);
    });
}

// Takes the time and day from the desk, so it has to be called while the event runs. It only
// describes the expense; addExpense books it.
Expense spent(const Desk &desk, const char *category, qint64 rupees, const QString &account, const char *note)
{
    return {.category = category, .amount = rupees * rupee, .accountId = account, .paidAt = desk.clock.milliseconds(), .day = int(desk.today), .note = note, .addedBy = desk.actor.name};
}

}

// Runs ten minutes after openBooks on the first day, ahead of the plans that use these accounts.
void openOwnAccounts(Month &month, QDate day)
{
    month.at(Month::timeOn(day, 8, 10), [&month] {
        month.by(month.owner, [&](Tx &tx, const Desk &desk) {
            // An account opened without an amount starts at 0. The card starts below zero, as
            // 12480 rupees are owed on it.
            const auto open = [&](const MoneyAccount &account, qint64 opening = 0) { saveAccount(tx, desk.restaurantId(), account, opening); };
            open({.id = card, .kind = AccountKind::Cc, .name = "Business credit card", .bank = "HDFC Bank", .network = "visa", .lastFour = "7305",
                  .limit = 150000 * rupee, .order = 4}, -12480 * rupee);
            open({.id = oldWallet, .kind = AccountKind::Wallet, .name = "Old wallet", .provider = "mobikwik", .order = 5}, 1865 * rupee);
            open({.id = online, .name = "Razorpay", .order = 6});
            open({.id = ridersCash, .kind = AccountKind::Rider, .name = "Cash with " + month.rider.actor.name, .user = month.rider.actor.id});
        });
        // The gateway belongs to the account's side and not to the till, hence the separate call.
        // payOnline and beginToPayOnline dereference it, so it must be saved before they run.
        month.atAccount([&](Tx &account) {
            saveGateway(account, month.owner.restaurant.id, JsonObject{{"pv", "razorpay"}, {"mode", "test"}, {"keyId", "rzp_test_SpiceRoute01"},
                                                                       {"acc", jsonText(online)}, {"last4", "9f2c"}, {"checkedAt", account.clock().seconds()}});
        });
    });
}

void useOwnAccounts(Month &month, QDate day)
{
    // Counts back from today, so these events keep their distance from the present whatever date
    // the demo is made on.
    const int ago = int(day.daysTo(month.today));
    const auto at = [&](int hour, int minute, auto act) { month.at(Month::timeOn(day, hour, minute), [&month, act] { act(month); }); };
    // Everything is copied into the event, the account's id too, although it comes in as a
    // reference.
    const auto spend = [&](int hour, int minute, const char *category, qint64 rupees, const QString &account, const char *note) {
        at(hour, minute, [=](Month &month) {
            month.by(month.manager, [&](Tx &tx, const Desk &desk) { addExpense(tx, desk.restaurantId(), spent(desk, category, rupees, account, note)); });
        });
    };
    if (day.dayOfWeek() == 5)
        spend(10, 20, "cfwrs2", 650 + 25 * (ago % 5), "cash", "Flowers for the weekend");
    // Days 28, 25, 22 and so on down to 1. The fare varies with the day: 180 rupees four days ago,
    // 240 seven days ago.
    if (ago % 3 == 1)
        spend(9, 15, "trans", 180 + 20 * (ago % 4), "cash", "Rickshaw from the market");
    // Falls on days 24, 13 and 2 with 1400, 1750 and 2100 rupees.
    if (ago % 11 == 2)
        spend(13, 25, "maint", 1400 + 350 * (ago % 3), card, "Spare parts for the kitchen");
    if (ago == 24)
        spend(17, 30, "mkt", 4500, card, "Leaflets for the new menu");
    if (ago == 6)
        spend(12, 45, "misc", 2360, card, "Menu covers");
    if (ago == 16)
        at(11, 45, [](Month &month) {
            month.by(month.owner, [&](Tx &tx, const Desk &desk) { transfer(tx, desk.restaurantId(), bank, card, 9000 * rupee, "Card bill, in part"); });
        });
    if (ago == 3)                            // entered twice, and noticed
        at(18, 5, [](Month &month) {
            month.by(month.cashier, [&](Tx &tx, const Desk &desk) {
                Expense twice = spent(desk, "gas", 1920, "cash", "1 cylinder");
                addExpense(tx, desk.restaurantId(), twice);
                // The id of the second entry is kept so that this one is cancelled. The first
                // stays, and 1920 rupees remain spent.
                twice.id = addExpense(tx, desk.restaurantId(), twice);
                cancelExpense(tx, desk.restaurantId(), twice, desk.actor.name);
            });
        });
    if (ago == 21)
        at(10, 5, [](Month &month) {
            // The wallet has to be empty before it is archived. It is read again after the
            // transfer, so the saved record isn't the one from before.
            moveAll(month, oldWallet, bank, "Wallet closed");
            month.by(month.owner, [&](Tx &tx, const Desk &desk) {
                MoneyAccount wallet = *recordWith<MoneyAccount>(tx, desk.restaurantId(), oldWallet);
                wallet.archived = true;
                saveAccount(tx, desk.restaurantId(), wallet);
            });
        });
    if (ago % 7 == 2)
        at(10, 40, [](Month &month) {
            moveAll(month, "UPIGPA", bank, "Moved to the bank");
            moveAll(month, "dcard", bank, "Payout of the card machine");
            moveAll(month, "ccard", bank, "Payout of the card machine");
        });
    // The payouts of the last three days are left out, so money from online payments can still be
    // seen waiting.
    if (ago > 2)
        at(11, 0, [](Month &month) { moveAll(month, online, bank, "Payout of Razorpay"); });
    // 23:20 is before closeDay counts the drawer at 24:40, so the rider's cash is in that day's
    // count.
    if (ago % 4 == 3)
        at(23, 20, [](Month &month) { moveAll(month, ridersCash, "cash", "Handed over"); });
}

// Mostly it works at once.
bool payOnline(Month &month, const Bill &bill)
{
    // Goes by a running count instead of chance, so the rare cases do turn up. Odd turns pay at
    // the counter. On turn 4 a first try is refused and a second works; on turn 6 the guest pays
    // by card and the money reaches the bill late.
    const int turn = ++month.paidOnline;
    if (turn % 2)
        return false;
    return month.atAccount([&](Tx &account) {
        const Restaurant &restaurant = month.owner.restaurant;
        const JsonObject gateway = *gatewayOf(account, restaurant.id);
        if (turn % 8 == 4)
            failOnlinePay(account, restaurant.id, beginOnlinePay(account, restaurant.id, gateway, bill, "b"), "The guest’s bank refused it");
        const QString id = beginOnlinePay(account, restaurant.id, gateway, bill, turn % 4 ? "b" : "o");
        confirmOnlinePay(account, restaurant.id, id, turn % 6 ? "UPI" : "Card");
        // True tells sellForLater that the bill is paid. Turns 6, 20, 34 and so on return false
        // instead, so the cashier settles the bill first and the online payment arrives at one
        // that is already paid.
        if (turn % 14 != 6) {
            applyOnlinePay(account, restaurant, id);
            return true;
        }
        month.later(2, [&month, id] {        // the cashier was quicker
            month.atAccount([&](Tx &account) { applyOnlinePay(account, month.owner.restaurant, id); });
        });
        return false;
    });
}

// One has just opened the page, another's payment is on its way to the bill.
void beginToPayOnline(Month &month)
{
    // Works on the bills still unpaid when the month has been played, so it belongs after
    // Month::live. With a single unpaid bill, both payments are for that one.
    month.atAccount([&](Tx &account) {
        const QString &restaurantId = month.owner.restaurant.id;
        const QList<Bill> unpaid = billsToPay(account, restaurantId);
        if (unpaid.isEmpty())
            return;
        const JsonObject gateway = *gatewayOf(account, restaurantId);
        beginOnlinePay(account, restaurantId, gateway, unpaid.first(), "t");
        // Confirmed but not applied, which leaves it on its way.
        confirmOnlinePay(account, restaurantId, beginOnlinePay(account, restaurantId, gateway, unpaid.last(), "t"), "UPI");
    });
}

}
