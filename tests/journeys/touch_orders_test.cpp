// Saved bills by thumb, and days that only the cloud account knows.
#include "cloud/http/faults.h"
#include "core/async/async.h"
#include "features/security/app_lock_controller.h"
#include "features/security/security_repository.h"
#include "core/business_day.h"
#include "features/orders/bill_documents.h"
#include "features/orders/day_bills.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

// Follows a bill on a phone-sized window from the counter to its cancellation, and then, in a
// separate test, an older day whose bills come from the cloud account. The tests share no state:
// each builds its own till, signs in and opens the window before a Person acts on it.
TEST(TouchOrders, ABillIsFoundAndCancelledWithThePin)
{
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person cashier(demo.till(), "touch-orders");
    cashier.tap("Orders");
    cashier.sees("No bills");
    cashier.tap("Counter");
    cashier.tap("New bill");
    cashier.tap("Gobi 65, ₹210");
    cashier.tap("Cart, 1 item, ₹221");
    cashier.tap("Save");
    cashier.tap("Exact");
    cashier.tap("Save bill");
    cashier.sees("Start a bill");
    cashier.seesNo("Gobi 65, ₹210");         // the counter has slid away
    Providers &providers = demo.till().providers;
    waitFor(providers.get<SecurityRepository>()->setPin(demo.demo.restaurantId, "2580"));
    // Cancelling asks for the PIN only once this is saved, so both calls are waited for before the
    // bill is opened.
    waitFor(providers.get<AppLockController>()->save({.isSet = true, .actions = {PinAction::CancelBill}}));
    cashier.tap("SR-001, ₹221");             // among the recent ones
    cashier.tap("Cancel bill");
    cashier.sees("Enter your PIN");
    cashier.type("2580");
    cashier.sees("Cancel SR-001?");
    cashier.tap("Wrong order");
    cashier.press("Return");
    cashier.sees("Reason: Wrong order");
    cashier.seesNo("Cancel bill");
    cashier.press("Back");
    cashier.tap("Orders");
    // Opened afresh from the list, the bill shows that the reason was kept and not just displayed
    // after cancelling.
    cashier.tap("SR-001, ₹221");
    cashier.sees("Reason: Wrong order");
}

TEST(OldOrders, ComeFromTheCloudAccount)
{
    DemoTill demo;
    demo.liveMonth();
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "old-orders");
    owner.click("Orders");
    const int day = shiftedDay(businessDay(QDateTime::currentDateTime(), 240), -9);
    const auto there = demo.cloud.store.transaction([&](Tx &tx) { return billsOfDay(tx, demo.demo.restaurantId, day).size(); });
    // Stops here if the day is empty, since a count of 0 would prove nothing about loading. The 9
    // days back match the 9 clicks below.
    ASSERT_GT(there, 0);
    demo.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    for (int i = 0; i < 9; ++i)
        owner.click("Previous day");
    owner.sees("This day could not be loaded.");
    owner.sees(billDayLabel(day, 0) + " · …");           // neither "0 bills" nor "₹0"
    demo.cloud.services.faults.clear();
    // Leaving the day and coming back makes it load again, now that requests get through.
    owner.click("Next day");
    owner.click("Previous day");
    owner.sees(QStringLiteral("All, %1").arg(there));
}
