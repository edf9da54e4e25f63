// What delivery apps owe, until they have paid it out and what they keep is written down.
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

// The account falls in two steps: the transfer takes what has landed in the bank, the expense what
// the platform kept. Either alone would leave a balance.
TEST(DeliveryApps, OweNothingOnceWhatTheyKeepIsAnExpense)
{
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({360, 740});
    Person owner(demo.till(), "delivery-apps");
    const auto openApps = [&owner] {
        owner.tap("More");
        owner.tap("Online orders");
        owner.sees("Platforms owe you");
    };
    for (const bool isFirst : {true, false}) {
        owner.tap("New bill");
        owner.tap("Gobi 65, ₹210");
        owner.tap("Cart, 1 item, ₹221");
        owner.tap("Delivery");
        owner.tap("Swiggy");
        // The second bill finds Swiggy among the choices, so it goes straight to the order number.
        if (isFirst)
            owner.tap("Add Swiggy");
        owner.sees("Swiggy order number");
        owner.type(isFirst ? "4711" : "4712");
        owner.press("Return");
        owner.tap("Save");
        owner.sees("Start a bill");
    }
    openApps();
    owner.sees("From 1 platform, not yet paid out");
    // Two carts of ₹221 make ₹442 owed.
    owner.sees("₹442");
    owner.tap("Payout landed? Move it to bank");
    owner.fill("Amount", "300");
    owner.tap("To");
    owner.tap("Current account");
    owner.tap("Save transfer");
    // 442 less the 300 moved to the bank leaves 142, which is the amount entered below as an
    // expense.
    owner.sees("₹142");
    owner.sees("Key platform orders in on a Delivery bill. Each platform keeps its own account, so its balance is what it still owes you. Once a payout has landed, enter what the platform kept (commission, fees, taxes) as an expense paid from its account.");
    owner.tap("Back");
    owner.tap("Expenses");
    owner.tap("Add expense");
    owner.fill("Amount", "142");
    owner.tap("Other");
    owner.tap("Paid from");
    // Paid from Swiggy, not from cash: this is what brings the balance from 142 to 0. From another
    // account the platform would still owe it.
    owner.tap("Swiggy");
    owner.tap("Add expense");
    owner.sees("Expense added");
    owner.tap("Back");
    openApps();
    owner.sees("Nothing waiting for a payout");
    owner.sees("₹0");
}
