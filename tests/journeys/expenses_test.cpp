// What is spent is noted in a moment, corrected and cancelled, and older months are fetched when somebody looks at them.
#include "cloud/http/faults.h"
#include "core/db/session_database.h"
#include "features/data/live_records.h"
#include "features/data/records.h"
#include "features/money/expense_commands.h"
#include "features/purchases/purchase_commands.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

namespace {

// A till whose clock stands at 10:00 on 31 December 2026, so that "this month" is the same on
// whatever day the tests run. Tests work the screens as `owner`, and set up or check records
// through `change`, in the till's own database.
struct Expenses : testing::Test {
    Expenses()
    {
        demo.stopClock(QDateTime(QDate(2026, 12, 31), QTime(10, 0)));
        demo.signIn();
    }
    // Runs `work` as one transaction, waits for it and hands back its result, so that it serves
    // for reading, too.
    template <class Work>
    auto change(Work work) { return waitFor(demo.till().providers.get<SessionDatabase>()->transaction(work)); }
    qint64 balanceOf(const char *account)
    {
        // In paise, as balances are kept. An account without a record counts as 0.
        return change([&](Tx &tx) { return recordWith<MoneyAccount>(tx, restaurant, account).value_or(MoneyAccount{}).balance; });
    }
    void spend(const char *category, qint64 rupees, QDate day)
    {
        change([&](Tx &tx) {
            // Rupees become paise, and the day becomes a number: 30 December 2026 is 2026 × 10000
            // + 12 × 100 + 30 = 20261230.
            addExpense(tx, restaurant, {.category = category, .amount = rupees * 100, .paidAt = QDateTime(day, QTime(9, 5)).toMSecsSinceEpoch(),
                                        .day = day.year() * 10000 + day.month() * 100 + day.day(), .addedBy = "Ravi"});
        });
    }

    DemoTill demo;
    const QString restaurant = demo.demo.restaurantId;
    Person owner{demo.till(), "expenses"};
};

}

TEST_F(Expenses, TheRentIsAmountCategoryEnter)
{
    const qint64 before = balanceOf("cash");
    demo.till().open();
    owner.click("Expenses");
    owner.sees("No expenses this month");
    owner.click("Add expense");
    owner.sees("New expense");
    // Return on the empty form names the first thing that is missing, the amount; the next one
    // names the category. Neither adds an expense.
    owner.press("Return");
    owner.sees("Enter an amount above 0");
    owner.type("85000");
    owner.press("Return");
    owner.sees("Choose a category.");
    owner.press("Tab");
    // Two letters are enough to find Rent in the category field.
    owner.type("Re");
    owner.press("Return");
    // A second Return right after the first must not add the rent twice. The count of 1 and the
    // balance below, less by ₹85000 or 8500000 paise once, would both show it.
    owner.press("Return");                   // whoever is in a hurry
    owner.sees("Expense added");
    owner.sees("Rent, ₹85000");
    owner.sees("· 1 expense");
    EXPECT_EQ(balanceOf("cash"), before - 8500000);

    owner.click("Rent, ₹85000");
    owner.fill("Amount", "80000");
    owner.press("Return");
    owner.sees("Expense saved");
    owner.sees("Edited");
    owner.click("Rent, ₹80000");
    owner.click("Cancel expense");
    owner.sees("Cancel this expense?");
    // The same words stand on the form and on the question it opens. Waiting for the question in
    // between makes this second click the answer, not a repeat of the first.
    owner.click("Cancel expense");
    owner.sees("Expense cancelled");
    owner.sees("· 0 expenses");
    // Changing the amount and then cancelling must give back exactly what was taken: after 85000
    // and 80000 the balance is where it began.
    EXPECT_EQ(balanceOf("cash"), before);
}

TEST_F(Expenses, WhatIsSeenOfANoteIsKept)
{
    // `note` has 81 characters, so even its last letter is beyond the 80 that are kept, and `end`
    // is lost entirely.
    const QString note = "Plumber for the sink in the kitchen, the tap at the bar and the drain in the yard", end = ", receipt 4471, paid to Mr Joshi";
    const auto isKept = [&] {
        owner.sees("Expense added");
        const QList<Expense> expenses = change([&](Tx &tx) { return expensesNow(tx, restaurant); });
        EXPECT_TRUE(std::ranges::all_of(expenses, [&](const Expense &expense) { return expense.note == note.first(80); }));
        // The number is checked by the caller, since the test above would hold for an empty list
        // as well.
        return expenses.size();
    };
    demo.till().open();
    owner.click("Expenses");
    owner.click("Add expense");
    owner.fill("Amount", "500");
    owner.press("Tab");
    owner.type("Re");
    owner.fill("Note", note + end);
    owner.click("Amount");
    owner.press("Return");
    EXPECT_EQ(isKept(), 1);

    // The same is done by touch, on the same records: the first expense is still there, which
    // makes two.
    demo.restart();
    demo.till().openTouch({390, 844});
    owner.tap("More");
    owner.tap("Expenses");
    owner.tap("Add expense");
    owner.fill("Amount", "500");
    owner.tap("Rent");
    owner.fill("Note", note + end);
    owner.tap("Add expense");
    EXPECT_EQ(isKept(), 2);
}

TEST_F(Expenses, CategoriesAreAddedRenamedAndHidden)
{
    spend("mkt", 500, QDate(2026, 12, 30));
    demo.till().openTouch({360, 740});
    owner.tap("More");
    owner.tap("Expenses");
    owner.tap("Categories");
    // Runs of blanks inside a name become one: it is "Live music" that is tapped below.
    for (const char *name : {"rent", "Live   music"}) {
        owner.tap("Add category");
        owner.fill("Name", name);
        owner.tap("Add");
    }
    owner.sees("Category added");
    owner.tap("Live music");
    owner.fill("Name", "Musicians");
    owner.tap("Save");
    owner.sees("Musicians");
    owner.tap("Marketing shown");
    owner.sees("Marketing hidden");
    owner.press("Back");
    owner.sees("Marketing");                 // what was spent keeps it
    owner.tap("Add expense");
    owner.sees("Musicians");
    // A hidden category is no longer offered for new expenses, though the list behind still names
    // it.
    owner.seesNo("Marketing");
    owner.fill("Amount", "1200");
    owner.tap("Musicians");
    // A double tap adds one expense: 500 and 1200 make the ₹1700 below, in 2 expenses.
    owner.doubleTap("Add expense");
    owner.sees("Expense added");
    owner.sees("₹1700");
    owner.sees("2 expenses");
}

TEST_F(Expenses, WhoeverCorrectsTheLastOfACategorySeesTheOthers)
{
    spend("mkt", 500, QDate(2026, 12, 30));
    spend("rent", 900, QDate(2026, 12, 31));
    demo.till().open();
    owner.click("Expenses");
    // With this filter on, moving the expense to Marketing leaves nothing under Rent. The list
    // must then show both expenses, not an empty page.
    owner.click("Rent");                     // the filter
    owner.sees("· 1 expense");
    owner.click("Rent, ₹900");
    // The amount stays as it was; this puts the cursor there, so that Tab leads to the category.
    owner.fill("Amount", "900");
    owner.press("Tab");
    owner.type("Ma");
    owner.press("Return");
    owner.sees("· 2 expenses");
}

TEST_F(Expenses, ASuppliersBillIsCorrectedOnTheDesktopWithItsPurchase)
{
    const Buyer buyer{.restaurant = {.id = restaurant, .name = {}, .country = {}, .role = "owner", .settings = {}}, .actor = {"U1", "Asha"}};
    const Clock clock([] { return QDateTime(QDate(2026, 12, 31), QTime(9, 0)).toMSecsSinceEpoch(); });
    change([&](Tx &tx) {
        // Ten litres at 6000 paise are 60000, the ₹600 seen below. No payment is given, so it is
        // owed to the supplier.
        const Purchase milk{.key = "P1", .createdAt = tx.clock().milliseconds(), .supplierId = "SUPDRY", .lines = {{.itemId = "Milk", .qty = 10, .unitCost = 6000, .name = "Milk", .unit = "l"}}};
        receivePurchase(tx, restaurant, buyer, {.purchase = milk});
    });
    demo.till().open();
    owner.click("Expenses");
    owner.sees("Supplier dues");
    owner.click("Groceries & raw material, ₹600");
    owner.fill("Amount", "580");
    owner.press("Return");
    owner.sees("Groceries & raw material, ₹580");
    // Correcting the expense must change three records together: the expense itself, the total of
    // the purchase and what is owed to the supplier, from 60000 to 58000 each.
    EXPECT_EQ(change([&](Tx &tx) { return purchaseNow(tx, restaurant, "P1")->total(); }), 58000);
    EXPECT_EQ(change([&](Tx &tx) { return recordWith<Supplier>(tx, restaurant, "SUPDRY")->balance; }), 58000);
}

TEST_F(Expenses, AnAnswerForAnotherMonthShowsNothing)
{
    auto &faults = demo.cloud.services.faults;
    demo.till().open();
    owner.click("Expenses");
    // Five months back from December is July.
    for (int i = 0; i < 5; ++i)
        owner.click("Previous month");
    owner.sees("July 2026");
    owner.sees("No expenses this month");
    // The answer for June comes late and is a failure. "Busy" shows that the request is under way;
    // then the owner goes back to July, where that failure must not appear.
    faults.add("/v1/restaurants/*/expenses", {.delay = std::chrono::milliseconds(400), .status = 500});
    owner.click("Previous month");
    owner.sees("Busy");
    owner.click("Next month");
    owner.sees("No expenses this month");
    faults.add("/v1/restaurants/*/expenses", {.status = 503, .message = "The kitchen of the cloud is closed."}, 9);
    for (int i = 0; i < 2; ++i)
        owner.click("Previous month");
    // Here the owner stays on the month that failed, so the failure is shown with a way to try
    // again, and after `clear` that succeeds.
    owner.sees("May 2026");
    owner.sees("Try again");
    faults.clear();
    owner.click("Try again");
    owner.sees("No expenses this month");
}
