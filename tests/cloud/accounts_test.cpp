// Several tills and the account over a line that breaks: in the end each balance is what its entries add up to, everywhere.
#include "cloud/kept_books.h"
#include "cloud/two_tills.h"
#include "features/money/expense_commands.h"
#include "features/money/money_commands.h"
#include "features/money/party_commands.h"
#include <random>

namespace {

// Adds a third till to the two of TwoTills, signed in as the owner, and the checks that all of
// them must pass after syncing.
struct Accounts : TwoTills {
    BillingTill phone{server.url(), signIn(owner), asha};
    const std::vector<BillingTill *> tills{&counter, &tablet, &phone};

    template <class Command, class... Arguments>
    auto act(BillingTill &till, Command command, Arguments... arguments) { return waitFor(till.data->change(cafeId, command, arguments...)); }
    // TwoTills knows nothing of the phone, so its clock is moved along here; otherwise it would
    // fall behind the others.
    void passAll(qint64 milliseconds)
    {
        pass(milliseconds);
        phone.device.now += milliseconds;
    }
    void meet()
    {
        // All lines are mended first, as a till that is still cut off could not catch up.
        for (BillingTill *till : tills)
            till->wire.set(Wire::Whole);
        expectSameEverywhere({&phone});
        server.store.transaction([](Tx &tx) {
            EXPECT_EQ(mistakesInHistory(tx, cafeId), "");
            for (const MoneyAccount &account : allRecords<MoneyAccount>(tx, cafeId))
                EXPECT_FALSE(account.deleted && account.entries > 0) << "money out of sight in " << qPrintable(account.id);
        });
    }
    MoneyAccount account(BillingTill &till, const QString &id) { return till.device.run([&](Tx &tx) { return recordWith<MoneyAccount>(tx, cafeId, id); }).value(); }
};

}

// The counter deletes the account while the tablet, cut off, still puts money into it. The entry
// has to win: the account is back with its 5000.
TEST_F(Accounts, OneThatIsDeletedHereAndUsedThereComesBack)
{
    // The opening amount of 0 leaves no entry behind, so the single entry at the end is the
    // tablet's.
    act(counter, saveAccount, MoneyAccount{.id = "BANK", .kind = AccountKind::Bank, .name = "Bank"}, 0);
    meet();
    tablet.wire.set(Wire::Cut);
    act(counter, deleteAccount, QString("BANK"));
    counter.trySync();
    act(tablet, recordMoney, QString("BANK"), 5000, QString("Taken to the bank"));
    meet();
    EXPECT_EQ(account(counter, "BANK"), (MoneyAccount{.id = "BANK", .kind = AccountKind::Bank, .name = "Bank", .balance = 5000, .entries = 1}));
}

TEST_F(Accounts, ThousandsOfStepsEndWithWhatTheEntriesSay)
{
    // Without SEED the variable reads as 0, so the seed is the same in each run; another value
    // tries another sequence.
    std::mt19937 random(20270103 + unsigned(qEnvironmentVariableIntValue("SEED")));
    // Gives 0 to below - 1. It must not be called with 0, which is why empty lists are turned away
    // before picking from them.
    const auto pick = [&random](int below) { return int(random() % unsigned(below)); };
    QMap<int, int> done;
    const auto expensesOf = [](BillingTill &till) {
        return till.device.run([](Tx &tx) {
            QList<Expense> all;
            for (const DocRow &row : docsOfKind(tx, cafeId, "exp"))
                all << *expenseWith(tx, cafeId, row.docId);
            return all;
        });
    };
    const auto step = [&](BillingTill &till, int what, int number) {
        // The range of ids moves on every 60 steps: step 125 picks from A2 to A4. Neighbouring
        // steps thus meet on the same few accounts, even from different tills.
        const QString own = 'A' + QString::number(number / 60 + pick(3)), name = QString::number(number);     // accounts come and go
        // Two times in three the moving account, otherwise the cash.
        const QString place = pick(3) ? own : "cash", other = pick(2) ? "dcard" : "A1";
        const qint64 amount = 1 + pick(100000);
        switch (what) {
        case 0: return act(till, saveAccount, MoneyAccount{.id = own, .kind = AccountKind::Bank, .name = name, .archived = pick(3) == 0}, pick(4) ? 0 : amount);
        case 1: return act(till, deleteAccount, own);
        case 2: return act(till, transfer, place, other, amount, name);
        // The branches must all return void for the lambda's type to be deduced, so a result is
        // cast away.
        case 3: return (void)act(till, addExpense, Expense{.amount = amount, .accountId = place, .paidAt = 1, .day = 20270115, .note = name});
        case 4:
        case 5: {
            const QList<Expense> expenses = expensesOf(till);
            if (expenses.isEmpty())
                return;
            const Expense shown = expenses[pick(int(expenses.size()))];
            Expense edited = shown;
            // Half of the edits keep the amount and touch only the account, so that moving an
            // expense is tried by itself.
            edited.amount = pick(2) ? amount : shown.amount;
            edited.accountId = place;
            return what == 4 ? act(till, editExpense, shown, edited) : act(till, cancelExpense, shown, std::optional<QString>("Asha"));
        }
        case 6:
        case 7: {
            const QList<MoneyTxn> entries = waitFor(till.data->txns(cafeId, place));
            return entries.isEmpty() ? void() : (void)act(till, reverse, till.restaurant, entries[pick(int(entries.size()))]);
        }
        case 8: return act(till, collectFromCustomer, QString("asha"), place, amount, name);
        // Takes both 9 and 10, so plain entries come up twice as often; half of them take money
        // out.
        default: return act(till, recordMoney, place, pick(2) ? amount : -amount, name);
        }
    };
    for (int number = 0; number < 1500; ++number) {
        BillingTill &till = *tills[size_t(pick(3))];
        const int what = pick(11);
        passAll(1000);
        try {
            step(till, what, number);
            // Reached only when nothing was thrown, so refused steps are not counted.
            ++done[what];
        } catch (const ValidationException &) {              // it makes no sense any more
        } catch (const NetworkException &) {
        }
        // Whole stands in the list twice, so half of the changes mend the line.
        if (pick(12) == 0)
            till.wire.set(std::array{Wire::Whole, Wire::Cut, Wire::LosesReplies, Wire::Whole}[size_t(pick(4))]);
        if (pick(8) == 0)
            till.trySync();
        // Falls on steps 499, 999 and 1499, so the last step is followed by a full check.
        if (number % 500 == 499)
            meet();
    }
    // About 136 tries fall to each kind; more than 20 must get through, or the run would prove
    // little about that kind.
    for (int what = 0; what < 11; ++what)
        EXPECT_GT(done[what], 20) << what;
}
