// Regulars are added, owe, pay and are found again.
#include "cloud/http/faults.h"
#include "core/db/app_database.h"
#include "core/db/session_database.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/data/live_records.h"
#include "features/data/peer_data.h"
#include "features/data/records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/menu/menu_models.h"
#include "features/money/party_commands.h"
#include "features/selling/billing_service.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// Every test gets a fresh till, already signed in and standing on the customer list. The tests act
// through the screen and mostly check what it shows; where that is not enough, named() looks into
// the till's database.
struct Customers : testing::Test {
    Customers()
    {
        // The clock stands still, so the tests can spell out times and dates: entries read "9:12
        // pm" and a statement starts "Since 31 Dec 2026".
        demo.stopClock(QDateTime(QDate(2026, 12, 31), QTime(21, 12)));
        demo.signIn();
        demo.till().open();
        owner.click("Customers");
        // Waiting for the count means that no test starts before the list is loaded. Adding one
        // customer must then give 396.
        owner.sees("Everyone (395)");
    }
    // Reads the till's database once and does not wait for a save, so call it after the screen has
    // confirmed the change, or inside until(). The count makes each call a check as well: a
    // customer who was added twice fails here.
    Customer named(const QString &name)
    {
        const auto all = waitFor(demo.till().providers.get<AppDatabase>()->read([&](Tx &tx) { return allRecords<Customer>(tx, demo.demo.restaurantId); }));
        EXPECT_EQ(std::ranges::count(all, name, &Customer::name), 1) << name.toStdString();
        return *std::ranges::find(all, name, &Customer::name);
    }
    void sync() { waitFor(demo.till().providers.get<SyncController>()->syncNow()); }

    // The order matters: the person is built from demo.till(), so the till has to be declared
    // first. It is also destroyed last.
    DemoTill demo;
    Person owner{demo.till(), "customers"};
};

}

TEST_F(Customers, WhoeverPressesEnterTwiceAddsOneAndTakesOnePayment)
{
    owner.click("Add customer");
    owner.fill("Name", "Om Prakash");
    owner.fill("Phone", "98111 22333");
    // Ten characters more than are kept: the check after saving expects exactly 240.
    owner.fill("Address", QString(250, 'x'));
    owner.click("Birthday, Add");
    owner.sees("Pick a day");
    owner.type("31");
    owner.sees("31 December");
    owner.press("Tab");
    // The day still stands at 31 when the f picks February, so it has to fall back to 29. The
    // displayText check makes sure that the field itself has moved, not just the label beside it.
    owner.type("f");
    owner.sees("29 February");               // there is no year
    EXPECT_EQ(owner.find("Day")->property("displayText"), "29");
    owner.press("Return");
    owner.seesNo("29 February");
    owner.fill("Amount", "450");
    owner.press("Return");
    // The second Return must not save again. If it did, the list would show 397 and named() would
    // find two of the same name.
    owner.press("Return");
    owner.sees("Customer added");
    owner.sees("Everyone (396)");
    // Amounts are typed in rupees and stored in paise: 450 becomes 45000.
    EXPECT_EQ(named("Om Prakash").balance, 45000);
    EXPECT_EQ(named("Om Prakash").address, QString(240, 'x'));

    owner.click("Collect");
    owner.sees("Collect from Om Prakash");
    owner.press("Return");
    owner.press("Return");
    owner.sees("Payment recorded");
    owner.sees("All settled");
    // One entry for the 450 owed from the start and one for the payment. Had the second Return
    // been taken as another payment, there would be three.
    EXPECT_EQ(named("Om Prakash").entries, 2);
    EXPECT_EQ(named("Om Prakash").balance, 0);

    sync();
    owner.sees("Today");
    owner.seesNo("Not sent yet");
    owner.click("Paid · Cash, 9:12 pm, −₹450");
    owner.sees("Taken off what Om Prakash owes");
    owner.click("Reverse this entry");
    owner.sees("Reverse this entry?");
    // The question has to survive this Return, because the next step clicks its "Reverse" button.
    owner.hurry("Return");                   // the second one
    owner.click("Reverse");
    owner.sees("Entry reversed");
    owner.sees("Paid · Cash, Reversed, 9:12 pm, −₹450");
    // The reversal puts the debt back: 45000 owed, 0 after the payment, 45000 again. The payment
    // stays on the statement, marked as reversed.
    EXPECT_EQ(named("Om Prakash").balance, 45000);
}

TEST_F(Customers, APaymentThatWasJustSentOpensThoughTheStatementCannotBeRead)
{
    // The debt is written straight through the repository, without the screen: 45000 paise are the
    // ₹450 that the row shows further down.
    waitFor(demo.till().providers.get<RestaurantDataRepository>()->change(demo.demo.restaurantId, adjustCustomer, QString("CUS002"), qint64(45000), QString("Cake")));
    sync();
    owner.fill("Search name or phone", "aditi");
    owner.click("Aditi Rao, 9000000102, ₹450, due");
    // The fault comes after the customer is open and stays for the rest of the test. The payment
    // clicked at the end therefore has to come from what the till itself holds.
    demo.cloud.services.faults.add("/v1/restaurants/*/money/txns*", {.cut = true}, cloud::Faults::always);
    owner.click("Collect");
    owner.sees("Collect from Aditi Rao");
    owner.press("Return");
    owner.sees("Payment recorded");
    sync();
    owner.seesNo("Not sent yet");
    owner.click("Paid · Cash, 9:12 pm, −₹450");
    owner.sees("Taken off what Aditi Rao owes");
}

TEST_F(Customers, WhatAnotherTillCollectsIsOnTheStatementThatIsLookedAt)
{
    // The second till is tied to the first one's demo and signs in as the manager, so the payment
    // comes from another device and another person.
    DemoTill other(&demo);
    other.signIn(demo.demo.managerId);
    waitFor(demo.till().providers.get<RestaurantDataRepository>()->change(demo.demo.restaurantId, adjustCustomer, QString("CUS002"), qint64(45000), QString("Cake")));
    sync();
    owner.fill("Search name or phone", "aditi");
    owner.click("Aditi Rao, 9000000102, ₹450, due");
    owner.sees("Added to dues, 9:12 pm · Cake, +₹450");
    waitFor(other.till().providers.get<RestaurantDataRepository>()->change(demo.demo.restaurantId, collectFromCustomer, QString("CUS002"), QString("cash"), qint64(12300), QString("at the door")));
    // The other till has to send before this one syncs, or there would be nothing new to fetch.
    // The statement is open all the while and has to change without being opened again.
    waitFor(other.till().providers.get<SyncController>()->syncNow());
    sync();
    owner.sees("Paid · Cash, 9:12 pm · at the door, −₹123");
}

// While the internet is gone. The balance has it at once.
TEST_F(Customers, WhatAnotherTillCollectsIsOnTheStatementAlsoWhenItIsOnlyToldOnTheWiFi)
{
    DemoTill other(&demo);
    other.signIn(demo.demo.managerId);
    const QString restaurant = demo.demo.restaurantId;
    const auto data = demo.till().providers.get<RestaurantDataRepository>();
    waitFor(data->change(restaurant, adjustCustomer, QString("CUS002"), qint64(45000), QString("Cake")));
    sync();
    owner.fill("Search name or phone", "aditi");
    owner.click("Aditi Rao, 9000000102, ₹450, due");
    owner.sees("Added to dues, 9:12 pm · Cake, +₹450");
    waitFor(other.till().providers.get<RestaurantDataRepository>()->change(restaurant, collectFromCustomer, QString("CUS002"), QString("cash"), qint64(12300), QString("at the door")));
    // Takes the newest money change that the other till has not sent yet and wraps it as it would
    // be told to a neighbour. It has to run before that till syncs, while the change is still
    // pending.
    const auto told = [restaurant](Tx &tx) { return dataItem(pendingChangesOf(tx, restaurant, {"money"}).back(), "the till"); };
    // No sync lies between the payment and this call, so the row that appears next can have come
    // by no other way.
    waitFor(data->applyLan(restaurant, {waitFor(other.till().providers.get<SessionDatabase>()->transaction(told))}));
    owner.sees("Paid · Cash, 9:12 pm · at the door, −₹123");
    owner.sees("Not sent yet");
    // Once the other till has sent the payment, the entry must stay on the statement and lose its
    // "Not sent yet" mark.
    waitFor(other.till().providers.get<SyncController>()->syncNow());
    sync();
    owner.seesNo("Not sent yet");
    owner.sees("Paid · Cash, 9:12 pm · at the door, −₹123");
}

TEST_F(Customers, AKnownNumberIsNoticedAndNothingTypedIsLost)
{
    owner.click("Add customer");
    owner.fill("Name", "Aarav’s brother");
    // The spaces do not hide the match: the number is compared, and later saved, as 9000000101.
    owner.fill("Phone", "90000 00101");
    owner.press("Return");
    owner.sees("Aarav Mehta has this number");
    owner.hurry("Return");                   // the second one
    // Escape closes the question but not the form. That the same question comes back on the next
    // Return shows that the number is still filled in.
    owner.press("Escape");
    owner.sees("New customer");
    owner.press("Return");
    owner.sees("Aarav Mehta has this number");
    owner.click("Add anyway");
    owner.sees("Customer added");
    EXPECT_EQ(named("Aarav’s brother").phone, "9000000101");

    owner.fill("Search name or phone", "brother");
    owner.sees("Everyone (1)");
    owner.press("Return");
    owner.click("Edit customer");
    // Nothing has been entered for this customer, so deleting is offered. The touch test further
    // down shows the other case, where entries leave only archiving.
    owner.click("Delete");
    owner.sees("Delete Aarav’s brother?");
    owner.click("Delete");
    owner.sees("No one here.");
    owner.press("Return");                   // the row that had the focus is gone
    // The hint stands where a customer's details would be, so finding it shows that the Return
    // opened nobody.
    EXPECT_TRUE(owner.find("Pick a customer to see their balance, loyalty and statement."));
}

TEST_F(Customers, AreFoundByThreeDigitsAndArchived)
{
    owner.fill("Search name or phone", "zz");
    owner.sees("No one here.");
    owner.click("Due");
    owner.click("All");                      // what stands above the list is still in sight
    // Compares the button's top left corner, in scene coordinates, with the area of the window. It
    // would fail if the empty list had pushed or scrolled the button out of sight.
    EXPECT_TRUE(QRectF(owner.find("Add customer")->window()->contentItem()->boundingRect()).contains(owner.find("Add customer")->mapToScene({0, 0})));
    // These are the last three digits of 9000000129.
    owner.fill("Search name or phone", "129");
    owner.sees("Everyone (1)");
    owner.press("Return");
    owner.click("Edit customer");
    owner.click("Delete");
    owner.sees("Delete Rahul Sharma?");
    // Leaves the question without deleting. The form is still open behind it, which the next two
    // clicks need.
    owner.press("Escape");
    owner.click("Archived");
    owner.click("Save");
    owner.sees("Customer saved");
    owner.click("Archived (1)");
    owner.sees("Rahul Sharma, 9000000129");
    EXPECT_TRUE(named("Rahul Sharma").archived);
}

// Riders go by the pin, not by the address.
TEST_F(Customers, WhoeverHasMovedIsAskedForTheirPin)
{
    // The whole test rests on this pin: without one the question is never asked, as the last step
    // shows. That is why it stops here instead of going on.
    ASSERT_TRUE(named("Aarav Mehta").location);
    // The leading zero and the space must not matter; the saved number is 9000000101.
    owner.fill("Search name or phone", "090000 00101");
    owner.sees("Everyone (1)");
    owner.press("Return");
    // "Keep it" has to come first, because the second round needs a pin to be asked about. The
    // first tuple is spelled out so that the type of the list can be deduced.
    for (const auto &[address, answer, hasPin] : {std::tuple("4 New Road", "Keep it", true), {"5 New Road", "Remove it", false}}) {
        owner.click("Edit customer");
        owner.fill("Address", address);
        owner.click("Save");
        owner.sees("Is the map location still right?");
        owner.sees("Riders go by it, not by the address.");
        owner.hurry("Return");               // the second one
        owner.click(answer);
        // named() reads just once, so it is asked again until the new address is there. After that
        // the pin can be checked without a race.
        owner.until([&] { return named("Aarav Mehta").address == address; }, "it is saved");
        EXPECT_EQ(named("Aarav Mehta").location.has_value(), hasPin);
    }
    // Nobody answers a question in this round. If one came up, the save would hang on it and the
    // address would never change.
    owner.click("Edit customer");
    owner.fill("Address", "6 New Road");     // no pin is left to ask for
    owner.click("Save");
    owner.until([&] { return named("Aarav Mehta").address == "6 New Road"; }, "it is saved");
}

TEST_F(Customers, AStatementGoesBackAsFarAsIsAsked)
{
    const auto data = demo.till().providers.get<RestaurantDataRepository>();
    // Entries of ₹1, ₹2 and so on up to ₹65 add up to 65 × 66 / 2 = ₹2145, and they are too many
    // to be loaded in one go.
    for (int i = 1; i <= 65; ++i)
        waitFor(data->change(demo.demo.restaurantId, adjustCustomer, QString("CUS002"), qint64(100 * i), QString("Cake")));
    sync();
    owner.fill("Search name or phone", "aditi");
    owner.click("Aditi Rao, 9000000102, ₹2145, due");
    owner.click("View all transactions");
    owner.sees("Added to dues");
    owner.sees("Since 31 Dec 2026");         // "All time" is what is loaded
    // There is not one payment among the entries, so the filter finds nothing either way. What is
    // tested is the wording: "so far" while older pages remain, and a plain "nothing matches" once
    // everything is loaded.
    owner.click("Payments");
    owner.sees("Nothing like this in what is loaded so far.");
    owner.click("Load older");
    // The button goes away while a page loads and comes back if there is more. Waiting for both
    // keeps the second click from landing on the old button.
    owner.seesNo("Load older");
    owner.sees("Load older");
    owner.click("Load older");
    owner.sees("Nothing matches these filters.");
    owner.seesNo("Since 31 Dec 2026");
    owner.click("All");
    owner.sees("₹2145");
    owner.click("Refresh");
    owner.click("Last 7 days");              // brings the older pages by itself
    owner.sees("₹2145");
}

TEST_F(Customers, OpenFromTheirBillWithTheirForm)
{
    Providers &providers = demo.till().providers;
    const SignedIn &session = *providers.get<SessionController>()->whoIsSignedIn();
    // A single tea for 4000 paise, paid wholly by "credit", so the amount is still owed and the
    // bill has something to collect.
    const BillContent content{.lines = {{.id = "L1", .dishId = "DISH53", .name = "Masala Chai", .qty = 1, .price = 4000}},
                              .customer = BillCustomer{"CUS004", "Amit Chavan"}, .payments = {{"credit", 4000}}};
    waitFor(providers.get<BillingService>()->save(*session.account.restaurantById(demo.demo.restaurantId), menuProvider(providers, demo.demo.restaurantId)->value(),
                                                  content, providers.get<SessionController>()->actor()));
    owner.click("Orders");
    owner.click("Amit Chavan");
    owner.sees("To collect");
    owner.click("Edit customer");
    owner.fill("Note", "Rings twice");
    // Leaving with an unsaved note brings up a question. After the save the same keys go straight
    // back to the bill.
    owner.press("Alt+Left");
    owner.click("Keep editing");
    owner.click("Save");
    owner.sees("Customer saved");
    owner.sees("Note, Rings twice");
    owner.press("Alt+Left");
    owner.sees("Amit Chavan");
    owner.seesNo("Edit customer");
}

// Uses a phone-sized window and does without the fixture. The clock is not stopped here, so no
// step may expect a certain time.
TEST(TouchCustomers, AreAddedAndPayWithAFinger)
{
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "touch-customers");
    owner.sees("Start a bill");
    owner.tap("More");
    owner.tap("Customers");
    owner.tap("Add customer");
    owner.fill("Name", "Om Prakash");
    owner.fill("Map location", "behind the temple");
    owner.press("Back");                     // the question: nothing typed is lost
    owner.tap("Keep editing");
    // The words typed as a location are no pin, so the form refuses to save and says what it can
    // read.
    owner.tap("Add customer");
    owner.sees("Paste a Google Maps link, or type latitude, longitude");
    owner.fill("Map location", "18.5, 73.8");
    owner.sees("Pin set: 18.5, 73.8");
    owner.tap("Birthday");
    owner.tap("14");
    owner.tap("Done");
    owner.fill("Note", "Likes it less spicy");
    owner.tap("Add customer");
    owner.sees("Customer added");
    owner.fill("Search name or phone", "om prak");
    owner.tap("Om Prakash");
    owner.sees("No phone saved");
    // Somebody new owes nothing, so money taken now is held as an advance. It is also the entry
    // that rules out deletion a few steps later.
    owner.tap("Take advance");
    owner.fill("Amount", "200");
    owner.tap("Record payment");
    owner.sees("Payment recorded");
    owner.sees("Advance held");
    owner.tap("Edit customer");
    owner.tap("Delete");
    owner.sees("Om Prakash has entries, so they can only be archived.");
    // The form stays open after the refusal. The new address then raises the question about the
    // pin, as one was set when the customer was added.
    owner.fill("Address", "4 New Road");
    owner.tap("Save");
    owner.sees("Is the map location still right?");
    owner.tap("Keep it");
    owner.press("Back");                     // asks nothing: it is being saved
    owner.sees("Customer saved");
    owner.press("Back");
    owner.fill("Search name or phone", "faisal");
    owner.sees("Faisal Banerjee");
    // Typing goes on without touching the field again while the list shrinks to one row. Each
    // letter has to reach the search field, or the text at the end is incomplete.
    owner.type(" v");
    owner.sees("Everyone (1)");
    owner.type("en");
    EXPECT_EQ(owner.find("Search name or phone")->property("text"), "faisal ven") << "a row took the focus";
}

TEST(TouchCustomers, SomebodyNewIsOnTheBillAtOnce)
{
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "touch-customers");
    owner.sees("Start a bill");
    owner.tap("New bill");
    owner.tap("Gobi 65, ₹210");
    owner.tap("Cart, 1 item, ₹221");
    owner.tap("Add customer");
    owner.fill("Name or phone", "Om Prakash");
    owner.tap("Add “Om Prakash” as a new customer");
    owner.sees("New customer");
    // The name typed into the search has been carried over to the form, so it need not be typed
    // twice.
    EXPECT_EQ(owner.find("Name")->property("text"), "Om Prakash");
    owner.fill("Phone", "9811122333");
    // The point belongs to the 390 × 844 window opened above: the middle of its width, 44 from the
    // bottom. Change the two together.
    QTest::mouseClick(&demo.till().window(), Qt::LeftButton, {}, {195, 800});      // "Add customer" at the foot; the cart has such a button, too
    owner.sees("Customer added");
    owner.sees("Om Prakash");
    // This button shows that the new customer was put on the bill as well as saved.
    owner.sees("Remove customer");
}
