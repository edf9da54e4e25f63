// A phone whose billers take turns: the day and each shift begin with cash that was counted, and each rupee is answered for.
#include "cloud/store/restaurants.h"
#include "core/business_day.h"
#include "core/db/docs.h"
#include "core/db/outbox.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/data/restaurant_data_repository.h"
#include "features/day/shifts.h"
#include "features/money/money_commands.h"
#include "features/orders/boards.h"
#include "features/orders/day_bills.h"
#include "features/orders/orders_repository.h"
#include "features/selling/billing_service.h"
#include "features/selling/held_carts.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <QSemaphore>
#include <QTest>
#include <QUuid>
#include <gtest/gtest.h>

namespace {

// One demo till and two billers made in advance. Their PINs are the digits that the journeys type.
struct Shifts : testing::Test {
    DemoTill demo;
    const QString id = demo.demo.restaurantId;
    const Biller neha = Biller::create(id, "Neha", "7193"), om = Biller::create(id, "Om", "4821");

    // Writes to the cloud's store and not to the till. Call it before signing in, or follow it
    // with a sync, or the till won't know of the change yet. Amounts and switches go in as the
    // stored settings keep them.
    void change(const JsonObject &settings)
    {
        const cloud::SettingsChange change{.id = QUuid::createUuid().toString(), .at = QDateTime::currentMSecsSinceEpoch(), .patch = settings};
        demo.cloud.store.transaction([&](Tx &tx) { cloud::changeSettings(tx, id, {change}); });
    }
    // Reads the till's own database, so a shift counts as soon as it is begun here. The list
    // follows the board's keys and not the time, so look for a shift by its biller. A shift that
    // can't be read fails the test.
    QList<Shift> shifts()
    {
        return waitFor(demo.till().providers.get<AppDatabase>()->transaction([&](Tx &tx) {
            QList<Shift> all;
            for (const auto &doc : boardNow(tx, id, "sft"))
                all << Shift::fromJson(fromJsonText(doc.key()), doc.value().as_object()).value();
            return all;
        }));
    }
};

}

TEST_F(Shifts, TheOwnerSetsThemUp)
{
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "shift-settings");
    owner.tap("More");
    owner.tap("Day and shifts");
    owner.tap("Billers work in shifts");
    owner.tap("Save");
    // Shifts without billers would leave nobody who could start one, so saving is refused until
    // there is one.
    owner.sees("Add at least one biller to use shifts.");
    owner.tap("Add biller");
    owner.fill("Name", "Meena");
    owner.press("Return");
    owner.type("1234");
    owner.press("Return");
    owner.type("1234");
    owner.tap("Done");
    // The PIN is refused only at the end, after it was typed twice. Leaving with Escape and
    // Discard must leave nothing behind, and the biller is then added afresh.
    owner.sees("Pick a PIN that is not 1111 or 1234.");
    owner.press("Escape");
    owner.tap("Discard");
    owner.seesNo("Done");
    owner.tap("Add biller");
    owner.fill("Name", "Meena");
    owner.press("Return");
    owner.type("4821");
    owner.press("Return");
    owner.type("4821");
    owner.tap("Done");
    owner.seesNo("Done");
    owner.tap("Close the day");
    owner.tap("Save");
    owner.sees("Day and shift settings saved");
    owner.sees("Billing settings");
    // Saving is done on the device; the settings are sent before the cloud's copy is read.
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    const auto stored = demo.cloud.store.transaction([&](Tx &tx) { return cloud::restaurantOf(tx, demo.demo.ownerId, id).value(); });
    const DaySettings settings = DaySettings::of(stored);
    EXPECT_TRUE(settings.closeDay && settings.hasShifts() && !settings.remindAt);
    // The PIN can be checked with the restaurant's id from what came back out of the cloud, so it
    // has survived being stored.
    EXPECT_TRUE(settings.billers.front().checkPin(id, "4821"));
}

TEST_F(Shifts, WhatIsInTheDrawerReplacesWhatWasThereLastNight)
{
    change({{"dy.op", 1}});
    const int today = businessDay(QDateTime::currentDateTime(), 240);
    // Yesterday's closing is written straight into the cloud, before the sign-in that brings it
    // here. 1740700 paise are the ₹17407 that the page shows.
    demo.cloud.store.transaction([&](Tx &tx) { putDoc(tx, id, "day", QString::number(shiftedDay(today, -1)), R"({"cash":{"cnt":1740700}})"); });
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person biller(demo.till(), "opening cash");
    biller.tap("New bill");
    biller.sees("Yesterday closed with ₹17407 counted.");
    // Typed without clearing the field first. What is stored must be 100050 paise, so neither
    // yesterday's amount nor a mixture of both.
    biller.type("1000.50");
    biller.press("Return");
    biller.sees("Quick dish");
    const auto day = waitFor(demo.till().providers.get<AppDatabase>()->transaction([&](Tx &tx) { return boardNow(tx, id, "dop"); }));
    ASSERT_EQ(day.size(), 1);
    EXPECT_EQ(DayOpen::fromJson({}, day.begin()->value().as_object())->opening, 100050);
}

// The phone asks for the start of the day only after the first bills. What is in the drawer has their cash in it.
TEST_F(Shifts, ADayThatIsStartedLateCountsItsCashOnce)
{
    demo.signIn();
    // Sells past the window, through the billing service, so a sale is possible before the day is
    // started. The cash paid equals the price, in paise.
    const auto sell = [this](qint64 price) {
        Providers &providers = demo.till().providers;
        const Restaurant restaurant = providers.get<SessionController>()->whoIsSignedIn()->activeRestaurant();
        const BillContent content{.lines = {{.id = "L1", .dishId = "d", .name = "Thali", .price = price}}, .payments = {{"cash", price}}};
        waitFor(providers.get<BillingService>()->save(restaurant, {}, content, {demo.demo.ownerId, "Asha"}));
        // Moves the till's clock on by a minute, so that what follows is clearly later than this
        // sale.
        demo.later += 60'000;
    };
    sell(15000);
    waitFor(demo.till().providers.get<RestaurantDataRepository>()->change(id, recordMoney, QString("cash"), qint64(100000), QString("Change")));
    // The settings arrive only after ₹150 from a bill and ₹1000 brought in are already in the
    // drawer.
    change({{"dy.op", 1}, {"dy.cl", 1}});
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    demo.till().openTouch({390, 844});
    Person biller(demo.till(), "late-start");
    biller.tap("New bill");
    // The count of 2150 has those 1150 in it. From here on only later cash may be added to it.
    biller.fill("Opening cash (float)", "2150");
    biller.press("Return");
    biller.seesNo("Opening cash (float)");
    biller.sees("Quick dish");
    biller.tap("Back");
    demo.later += 60'000;
    sell(7500);
    waitFor(demo.till().providers.get<SyncController>()->syncNow());

    const char *offline = "Offline: expected cash is only this device's cash bills minus cash expenses. Dues, wallet top-ups, money in or out, transfers "
                          "and bills settled on another day are left out. Tap to retry.";
    biller.tap("Reports");
    // Once with the cloud and once without it: both ways of reckoning must come to the same amount
    // here, and without the cloud the page has to say what it leaves out.
    for (const bool isOnline : {true, false}) {
        if (!isOnline)
            demo.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
        biller.tap("Close day");
        // 2150 at the start and 75 from the sale after it make 2225. If the earlier 150 and 1000
        // were added as well, 3375 would be expected.
        biller.fill("Counted cash", "2225");
        biller.sees("Matches.");
        isOnline ? biller.seesNo(offline) : biller.sees(offline);
        if (!isOnline) {
            demo.cloud.services.faults.clear();
            // Tapping the note asks the cloud again, and the note goes once there is an answer.
            biller.tap(offline);
            biller.seesNo(offline);
            biller.sees("Matches.");
        }
        // Leaves without closing the day, or the second round would find it closed.
        biller.press("Back");
        biller.tap("Discard");
    }
    const auto day = waitFor(demo.till().providers.get<AppDatabase>()->transaction([&](Tx &tx) { return boardNow(tx, id, "dop"); }));
    ASSERT_EQ(day.size(), 1);
    // The day keeps what the biller typed; the cash from before isn't taken off the stored amount.
    EXPECT_EQ(DayOpen::fromJson({}, day.begin()->value().as_object())->opening, 215000) << "as it was counted";
}

TEST_F(Shifts, ADayWithTwoBillers)
{
    // Each biller is a setting of its own, under a key made from the biller's, so one can be added
    // or removed without touching the others.
    change({{"dy.op", 1}, {"dy.cl", 1}, {"sf.on", 1}, {"sf.b." + neha.key.toStdString(), jsonText(neha.encode())}, {"sf.b." + om.key.toStdString(), jsonText(om.encode())}});
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person biller(demo.till(), "shifts");
    biller.sees("Start day");
    biller.tap("New bill");
    biller.sees("Start the day");
    // The comma is only for reading: 2,000 is stored as 200000 paise.
    biller.fill("Opening cash (float)", "2,000");
    biller.press("Return");
    biller.sees("Start shift");
    biller.tap("Neha");
    biller.type("1111");
    biller.press("Return");
    biller.sees("Wrong PIN for Neha");
    // The refused digits must be gone by themselves, since the right PIN is typed without clearing
    // anything.
    biller.type("7193");
    biller.press("Return");
    biller.sees("Neha’s shift started");
    biller.sees("Quick dish");
    biller.seesNo("Start shift");
    biller.press("Back");
    biller.sees("Neha");

    biller.tap("Neha");
    biller.tap("Change shift");
    biller.sees("Expected in drawer");
    biller.tap("Print the shift report");
    // No cash was taken in this shift, so the drawer should hold the 2000 it began with; 1990 is
    // 10 short.
    biller.fill("Counted cash", "1990");
    biller.sees("₹10 short");
    biller.tap("End and hand over");
    biller.sees("Who is billing on this till?");
    biller.type("4821");
    biller.press("Return");
    biller.sees("Om");
    biller.seesNo("Expected in drawer");

    const QList<Shift> all = shifts();
    ASSERT_EQ(all.size(), 2);
    // The board's order doesn't tell which shift came first, so they are told apart by name.
    const Shift &first = all[0].billerName == "Neha" ? all[0] : all[1], &second = all[0].billerName == "Neha" ? all[1] : all[0];
    // The first shift keeps both amounts, 200000 expected and 199000 counted, and who came next.
    // The second begins with the 199000 that are really there, so Om doesn't inherit Neha's
    // shortfall.
    EXPECT_EQ(std::tuple(first.opening, first.expected, first.counted, first.next), std::tuple(200000, 200000, 199000, "Om"));
    EXPECT_EQ(std::tuple(second.billerName, second.opening, second.endedAt), std::tuple("Om", 199000, std::nullopt));

    biller.tap("Reports");
    biller.sees("Shifts");
    biller.tap("Close day");
    biller.sees("Om is still on shift. End the shift on the till (tap the biller on the Counter) before closing, so the drawer is counted per biller.");
    biller.sees("Expected in drawer");
    // Om's open shift brings a warning but doesn't stop the day from being closed.
    biller.tap("Close day and print");
    biller.sees("Day closed");
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    const auto closed = demo.cloud.store.transaction([&](Tx &tx) { return docsOfKind(tx, id, "day"); });
    ASSERT_EQ(closed.size(), 1u);
    // The day's opening is the 200000 from the morning, not the 199000 of the handover.
    EXPECT_EQ(wholeAt(groupAt(parseJsonObject(closed[0].data), "cash"), "op"), 200000);
}

// Om has counted and gone; the owner has brought some of it to the bank.
TEST_F(Shifts, TheNextOneBeginsWithWhatIsStillInTheDrawer)
{
    change({{"sf.on", 1}, {"sf.b." + neha.key.toStdString(), jsonText(neha.encode())}});
    demo.signIn();
    Providers &providers = demo.till().providers;
    const auto orders = providers.get<OrdersRepository>();
    // Om's shift is made directly in the repository, with an empty drawer at its start. Then it is
    // ended with ₹5000 counted.
    Shift shift = waitFor(orders->change(id, startShift, int(businessDay(providers.get<Clock>()->now(), 240)), om, qint64(0)));
    shift.counted = 500000;
    waitFor(orders->change(id, endShift, shift));
    // A minute passes, so the transfer falls after the count and has to be taken off it.
    demo.later += 60'000;
    waitFor(providers.get<RestaurantDataRepository>()->change(id, transfer, QString("cash"), QString("BANKCA"), qint64(300000), QString()));
    demo.till().openTouch({390, 844});
    Person biller(demo.till(), "next-shift");
    biller.tap("Start shift");
    // 5000 counted less 3000 brought to the bank. The field may not be there yet, so its absence
    // counts as "not yet" and the question is asked again.
    biller.until([&] { const QQuickItem *cash = biller.find("Cash in the drawer now"); return cash && cash->property("text") == "2000"; }, "₹2000 are offered");
}

TEST_F(Shifts, WhoeverIsOnShiftWhenTheyAreSwitchedOffCanEndIt)
{
    change({{"sf.on", 1}, {"sf.b." + om.key.toStdString(), jsonText(om.encode())}});
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person biller(demo.till(), "last-shift");
    biller.tap("Start shift");
    biller.sees("Who is billing on this till?");
    biller.type("4821");
    biller.press("Return");
    biller.sees("Om’s shift started");
    biller.seesNo("Who is billing on this till?");
    // Shifts are switched off and Om is removed while his shift is running. It must still be
    // possible to end it, or its cash would never be counted.
    change({{"sf.on", 0}, {"sf.b." + om.key.toStdString(), nullptr}});
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    biller.tap("Om");
    biller.tap("End shift");
    biller.tap("Print the shift report");
    biller.fill("Counted cash", "0");
    // Goes from the amount to the button by keyboard. The number of Tabs depends on the order of
    // the controls, so a new one in between changes what Space presses.
    for (const char *key : {"Tab", "Tab", "Tab", "Space"})
        biller.press(key);
    biller.seesNo("Om");
    ASSERT_EQ(shifts().size(), 1);
    EXPECT_TRUE(shifts()[0].endedAt);
    // With shifts off and none left open, a bill begins without asking who is billing.
    biller.tap("New bill");
    biller.sees("Quick dish");
}

TEST_F(Shifts, ACashierWhoSeesNoReportsClosesTheDay)
{
    change({{"dy.cl", 1}});
    demo.signIn(demo.demo.cashierId);
    demo.till().openTouch({390, 844});
    Person cashier(demo.till(), "day-without-reports");
    cashier.tap("Reports");
    cashier.sees("Reports are for the owner and managers");
    cashier.tap("Close day");
    // Closing needs the expected cash, so it is shown here even to somebody who may not see the
    // reports.
    cashier.sees("Expected in drawer");
    cashier.tap("Close day and print");
    cashier.tap("Not now");                  // it has no printer
    cashier.sees("Reports are for the owner and managers");
    change({{"dy.cl", 0}});
    // The till learns of the setting by this sync, and the button goes from the page that is open.
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    cashier.seesNo("Close day");
}

TEST_F(Shifts, ASavedCartIsBilledOnAShift)
{
    change({{"sf.on", 1}, {"sf.b." + neha.key.toStdString(), jsonText(neha.encode())}});
    demo.signIn();
    const Cart tea{.lines = {{.id = "L1", .dishId = "d", .name = "Tea", .price = 1500}}};
    // The cart is put straight into the store, so it is there before any shift has begun.
    waitFor(demo.till().providers.get<HeldCartsStore>()->put({id, 240, false}, {.cart = tea}));
    demo.till().openTouch({390, 844});
    Person biller(demo.till(), "shift-cart");
    biller.tap("Saved carts · 1");
    // Opening a saved cart leads to billing just as a new bill does, so it must ask for the biller
    // too. After the PIN it goes on to that same cart.
    biller.tap("Guest");
    biller.sees("Who is billing on this till?");
    biller.type("7193");
    biller.press("Return");
    biller.sees("Items · 1");
}

// The till is busy for a moment, and the biller taps again.
TEST_F(Shifts, WhoeverTapsTwiceStartsOneShift)
{
    change({{"sf.on", 1}, {"sf.b." + neha.key.toStdString(), jsonText(neha.encode())}});
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person biller(demo.till(), "shift-twice");
    biller.sees("Start shift");
    QSemaphore isTapped;
    // This transaction holds up the database until the semaphore is released. Both taps therefore
    // come before the first can be answered, which is when a second page could be opened by
    // mistake.
    const auto busy = demo.till().providers.get<AppDatabase>()->transaction([&isTapped](Tx &) { isTapped.acquire(); });
    biller.doubleTap("New bill", 400);
    isTapped.release();
    biller.sees("Who is billing on this till?");
    biller.type("7193");
    biller.press("Return");
    biller.sees("Quick dish");
    // Gives a second question half a second to appear, before checking that there is none.
    QTest::qWait(500);
    EXPECT_FALSE(biller.find("Who is billing on this till?"));
    EXPECT_EQ(shifts().size(), 1);
}

// The till forgets all of its restaurant with whoever signs out, and hears of it again after a while.
TEST_F(Shifts, GoOnWhenSomebodyElseSignsIn)
{
    change({{"dy.op", 1}, {"sf.on", 1}, {"sf.b." + neha.key.toStdString(), jsonText(neha.encode())}});
    demo.signIn();
    const int today = businessDay(QDateTime::currentDateTime(), 240);
    const auto orders = demo.till().providers.get<OrdersRepository>();
    waitFor(orders->change(id, startDay, today, qint64(200000), QString(), Actor()));
    waitFor(orders->change(id, startShift, today, neha, qint64(200000)));
    // One sync may leave something waiting. All must have reached the cloud before the sign-out,
    // because the till can only learn of the day and the shift from there afterwards.
    while (waitFor(demo.till().providers.get<AppDatabase>()->transaction(&pendingChangeCount)) > 0)
        waitFor(demo.till().providers.get<SyncController>()->syncNow());
    waitFor(demo.till().providers.get<SessionController>()->signOut());
    // The orders come three seconds late and the live connection is cut, so for a while the till
    // has no word of the shift that is running.
    demo.cloud.services.faults.add("/v1/restaurants/*/orders/sync", {.delay = std::chrono::seconds(3)}, cloud::Faults::always);
    demo.cloud.services.faults.add("/v1/restaurants/*/live", {.cut = true}, cloud::Faults::always);
    demo.enter(demo.demo.cashierId);
    demo.till().openTouch({390, 844});
    Person biller(demo.till(), "shift-goes-on");
    // Not yet knowing of a shift must not be taken for there being none. The tap has to end at the
    // bill, without asking to start the day or a shift.
    biller.tap("New bill");
    biller.sees("Quick dish");
    demo.cloud.services.faults.clear();
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    // Still Neha's shift alone, although a different person has signed in.
    EXPECT_EQ(shifts().size(), 1);
}
