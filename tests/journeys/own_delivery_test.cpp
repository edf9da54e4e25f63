// A delivery from the website on a phone: it is accepted, billed, paid ahead and given to a rider.
#include "cloud/store/changed_docs.h"
#include "cloud/store/restaurants.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/data/records.h"
#include "features/delivery/delivery_settings.h"
#include "features/orders/orders_repository.h"
#include "features/printing/printer_store.h"
#include "journeys/person.h"
#include <QGuiApplication>
#include <QQuickItem>
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

namespace {

// A test starts with deliveries switched on, one order of Ananya Rao waiting and a till signed in
// on a window of phone size. Settings and order go into the cloud before the sign-in, so the till
// meets them as things that were there already and not as news.
struct OwnDelivery : testing::Test {
    // Stands before cashier, whose initializer takes the till out of it: members are built in the
    // order of their declaration.
    DemoTill demo;
    Person cashier{demo.till(), "own-delivery"};

    OwnDelivery()
    {
        // The last test removes dl.on and qr.dl to switch deliveries off. rp.loc lies 0.0138
        // degrees due south of the loc that the orders carry, about 1.5 km in a straight line.
        const JsonObject settings{{"dl.on", 1}, {"dl.cb", {30, 3000, 100, 5000}}, {"rp.loc", {18.5362, 73.8939}}, {"qr.dl", 1}, {"upi.ac", "UPIGPA"}};
        demo.cloud.store.transaction([&](Tx &tx) { cloud::changeSettings(tx, demo.demo.restaurantId, {{.id = "delivery", .at = 1, .patch = settings}}); });
        order({"Ananya Rao"});
        demo.signIn();
        // Two tests below count on the width of 390 when they check what is in sight.
        demo.till().openTouch({390, 844});
    }
    // Leaves the order accepted on the server while the till believes that it is offline. Whoever
    // calls this goes on from that disagreement.
    void acceptWithoutReply()
    {
        cashier.tap("1 website order waiting");
        // A name that ends in … matches whatever begins with the words before it, so what follows
        // the guest's name on the card needn't be known.
        cashier.sees("Ananya Rao …");
        // Only the reply is dropped: the server still carries out the request. The fault comes
        // after the order is on the screen, so it hits the answer and not the loading of the
        // board.
        demo.cloud.services.faults.add("*", {.dropReply = true}, cloud::Faults::always);
        cashier.tap("Accept");
        cashier.sees("You are offline. Connect to accept or reject.");
        // Lifted once the message shows, because the callers need replies again for what they do
        // next.
        demo.cloud.services.faults.clear();
    }
    void order(const QStringList &guests, int minutesAgo = 0, const char *wish = "")
    {
        demo.cloud.store.transaction([&](Tx &tx) {
            // Starts one second too early for each guest, as the loop adds one before it stores.
            // Two guests get now - 1 and now: the moments differ, follow the order of the list and
            // don't lie in the future.
            qint64 at = tx.clock().seconds() - 60 * minutesAgo - guests.size();
            for (const QString &guest : guests) {
                // The total is made up of the dish, 5 percent of it and the delivery: 21000 + 1050
                // + 3000 = 25050, which a notice shows as ₹250.50.
                const JsonObject order{{"s", "w"}, {"at", ++at}, {"n", jsonText(guest)}, {"ph", "9845012345"}, {"ad", "41, 1st Cross"},
                                       {"loc", {18.55, 73.8939}}, {"py", "u"}, {"dc", 3000}, {"km", 2.0}, {"tt", 25050},
                                       {"i", {{"x", "DSH001", "Gobi 65", 1, 21000, 5, 0, 0}}}, {"nt", wish}};
                // The id is made from the name, so guests within one test need different names to
                // have orders of their own.
                cloud::storeBoardDoc(tx, demo.demo.restaurantId, "qrd", "W" + guest, order);
            }
        });
    }
};

}

TEST_F(OwnDelivery, AWebsiteOrderReachesItsRider)
{
    constexpr int hurried = 300;             // milliseconds between two taps, of which the second one must do nothing
    cashier.tap("1 website order waiting");
    // The second tap goes to the same point without looking for the button again, so it hits
    // whatever has opened there. At 300 ms it comes before the 450 ms that Person otherwise waits
    // on something new.
    cashier.doubleTap("Accept", hurried);
    cashier.sees("Pin set · ≈ 2.0 km · ~26 min");
    // Leaves the bill unsaved. The acceptance has to outlive it, so the card offers to bill the
    // order instead of asking for an answer again.
    cashier.press("Back");
    cashier.press("Back");
    cashier.tap("Discard");
    cashier.sees("Accepted by you · bill it");
    cashier.tap("Bill it");
    cashier.doubleTap("Save delivery", hurried);
    cashier.sees("UPI payment request · …");
    cashier.tap("Paid …");
    cashier.sees("No rider, 1");
    // Once it is billed the card must no longer offer this, or the order could be billed twice.
    cashier.seesNo("Bill it");
    // A list of riders opens under the finger, and the second tap must not choose from it: "Me" is
    // still there to be tapped afterwards.
    cashier.doubleTap("Assign rider …", hurried);
    cashier.tap("Me");
    cashier.sees("All clear. Every delivery has a rider.");
    cashier.tap("Kitchen, 1");               // who has no page for riders delivers from here
    cashier.tap("Deliver it yourself");
    cashier.tap("#1, Picked up");
    cashier.tap("#1, Delivered");
    // Names without … have to match as a whole, so this is the button in the question "Delivered
    // #1?" and not "#1, Delivered" on the page.
    cashier.tap("Delivered");
    cashier.seesNo("Delivered #1?");
    cashier.seesNo("#1, Delivered");
    cashier.tap("Back");
    cashier.sees("Nothing in the kitchen");
}

// Somebody calls who is known here, and is elsewhere today.
TEST_F(OwnDelivery, AWaiterWhoSeesNoCustomersTakesAnOrderByPhone)
{
    // The role is stored before the sign-in that follows, which puts the captain in the place of
    // whom the fixture signed in.
    demo.cloud.store.transaction([&](Tx &tx) { cloud::addStaff(tx, demo.demo.restaurantId, demo.demo.captainId, "captain", QStringList{"bill"}); });
    demo.signIn(demo.demo.captainId);
    demo.till().openTouch({390, 844});
    // Counts in the till's own database, because the screens of this waiter don't show whether a
    // customer was added twice.
    const auto customers = [&] { return waitFor(demo.till().providers.get<AppDatabase>()->transaction([&](Tx &tx) { return allRecords<Customer>(tx, demo.demo.restaurantId).size(); })); };
    const auto before = customers();
    cashier.tap("New bill");
    cashier.tap("Gobi 65, ₹210");
    cashier.tap("Cart, 1 item, ₹221");
    cashier.tap("Delivery");
    cashier.tap("Own delivery");
    cashier.sees("New customer");
    // find looks once and doesn't wait, so this means something only after the form has been seen.
    EXPECT_FALSE(cashier.find("Rahul Sharma"));
    cashier.fill("Name", "Rahul");
    cashier.fill("Phone", "9000000129");
    cashier.fill("Address", "Infosys gate 4");
    cashier.tap("Add customer");
    // Only "Rahul" was typed. The full name shows that the record already there was taken up
    // instead of a new one.
    cashier.sees("Rahul Sharma…");
    cashier.tap("Save delivery");
    cashier.tap("Save anyway");              // it costs by the distance, which nobody knows
    // The bill is stored by the time this page is back, so the count below comes after all that
    // saving does.
    cashier.sees("Start a bill");
    EXPECT_EQ(customers(), before) << "no second one at each call";
}

// The change to give back is read to its end, whoever orders meanwhile.
TEST_F(OwnDelivery, NewsWaitUntilTheCashierHasRead)
{
    // Gives the text of the notice that shows now, or an empty string when there is none. The loop
    // below relies on that to know that the last one has gone.
    const auto notice = [&] {
        const auto shown = demo.till().window().property("toast").value<QPointer<QObject>>();
        return shown ? shown->property("message").toString() : QString();
    };
    // Waits for the board to be loaded first; before that, the absence of a notice would prove
    // nothing.
    cashier.sees("1 website order waiting");
    EXPECT_FALSE(notice().contains("order")) << "it was there before anybody signed in here";
    cashier.tap("New bill");
    cashier.tap("Gobi 65, ₹210");
    cashier.tap("Cart, 1 item, ₹221");
    cashier.tap("Save");
    // ₹500 for a bill of ₹221 leaves the ₹279 that the first notice has to name.
    cashier.tap("₹500");
    cashier.tap("Save bill");
    cashier.sees("Start a bill");
    // Two orders that arrive together make one notice, which names the first of them, Meera Iyer.
    order({"Meera Iyer", "Om Patil"});
    demo.cloud.store.transaction([&](Tx &tx) {
        cloud::storeBoardDoc(tx, demo.demo.restaurantId, "qr", "Q1", {{"t", "TBT2"}, {"at", QDateTime::currentSecsSinceEpoch()}, {"n", "Priya"}, {"i", *parseJson(R"([["L1","D1","Chai",2,4000,5,0,0]])")}});
    });
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    // Emitted by hand, so no second device has to bill the table. This message isn't among the
    // three notices and is looked for on the page at the end.
    emit demo.till().providers.get<OrdersRepository>()->refused("The table has been billed on another device.");
    cashier.sees("3 website orders waiting");
    QStringList told;
    // A text is noted in the round that first finds it and closed in a later one, which lets the
    // next come up. It ends when three different texts are noted and none shows.
    cashier.until([&] {
        const QString now = notice();
        if (!now.isEmpty() && !told.contains(now))
            told << now;
        else if (!now.isEmpty())
            QMetaObject::invokeMethod(demo.till().window().property("toast").value<QPointer<QObject>>(), "close");
        return told.size() == 3 && now.isEmpty();
    }, "all is told");
    // Checked before the list is sorted, since the change has to be the first thing told. The
    // order of the other two doesn't matter.
    EXPECT_TRUE(told[0].contains("Change ₹279")) << qPrintable(told[0]);
    told.sort();
    EXPECT_EQ(told.join('\n').toStdString(), "QR order · T2 · tap the banner to accept\nSaved SR-001 · Token T001 · Change ₹279\n"
                               "Website delivery order · Meera Iyer · ₹250.50");
    cashier.sees("The table has been billed on another device.");
}

// It is being cooked when its guest says that they fetch it.
TEST_F(OwnDelivery, AWebsiteOrderThatTheKitchenHasIsBilledAndCookedOnce)
{
    const VirtualPrinter kitchen;
    waitFor(demo.till().providers.get<PrinterStore>()->save(demo.demo.restaurantId, {{.id = "P1", .name = "Kitchen", .role = PrinterRole::Kot, .address = kitchen.address()}}));
    cashier.tap("1 website order waiting");
    cashier.tap("Accept");
    cashier.sees("Pin set · ≈ 2.0 km · ~26 min");
    // The kitchen gets its slip while the order has no bill yet. Billing it later, and as a
    // takeaway, must not send the dishes again.
    cashier.tap("Send KOT, bill later");
    cashier.tap("Send");
    cashier.tap("Bill it");
    cashier.sees("Pin set · ≈ 2.0 km · ~26 min");
    cashier.tap("Takeaway");
    cashier.tap("Save");
    cashier.tap("Google Pay");
    cashier.tap("Save bill");
    // Back on the board, the bill is saved, so a second slip would have been asked for by now.
    cashier.sees("Website is taking delivery orders");
    cashier.seesNo("Ananya Rao …");
    cashier.until([&] { return !kitchen.isBusy(); }, "the printer is done");
    // One job in all, the KOT sent by hand before the bill.
    EXPECT_EQ(kitchen.jobs().size(), 1);
}

// With an allergy the rider is too late.
TEST_F(OwnDelivery, WhatAGuestAsksForReachesTheCook)
{
    const VirtualPrinter kitchen;
    waitFor(demo.till().providers.get<PrinterStore>()->save(demo.demo.restaurantId, {{.id = "P1", .name = "Kitchen", .role = PrinterRole::Kot, .address = kitchen.address()}}));
    // With "k", saving the bill is enough to print the KOT: nobody taps Send in this test. The
    // next test sets "b" and gets the bill on paper.
    demo.cloud.store.transaction([&](Tx &tx) { cloud::changeSettings(tx, demo.demo.restaurantId, {{.id = "prints", .at = 2, .patch = {{"bl.sv", "k"}}}}); });
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    // One minute back makes Neha's order older than Ananya's. The oldest card is on top, so the
    // first "Accept" that find meets is hers.
    order({"Neha"}, 1, "No onion please");
    cashier.tap("2 website orders waiting");
    cashier.sees("Note: No onion please");
    cashier.tap("Accept");
    cashier.sees("Pin set · ≈ 2.0 km · ~26 min");
    cashier.tap("Save delivery");
    cashier.tap("Paid …");
    // Both conditions are needed: a printer that hasn't begun isn't busy either.
    cashier.until([&] { return kitchen.jobs().size() == 1 && !kitchen.isBusy(); }, "the kitchen has its KOT");
    EXPECT_TRUE(printedSlip(kitchen.jobs().first(), 80).text.contains("No onion please"));
}

// Its slip goes out with the food: it asks nobody for money that has come.
TEST_F(OwnDelivery, APrepaidDeliveryPrintsOneBillOnceItsMoneyWasAskedFor)
{
    const VirtualPrinter counter;
    waitFor(demo.till().providers.get<PrinterStore>()->save(demo.demo.restaurantId, {{.id = "P1", .name = "Counter", .address = counter.address()}}));
    demo.cloud.store.transaction([&](Tx &tx) { cloud::changeSettings(tx, demo.demo.restaurantId, {{.id = "prints", .at = 2, .patch = {{"bl.sv", "b"}}}}); });
    order({"Neha"});
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    cashier.tap("2 website orders waiting");
    // There are two orders on the board, one for each answer: the first is paid ahead, the second
    // pays later.
    for (const auto &[answer, isPaid] : {std::pair("Paid …", true), {"Later", false}}) {
        const qsizetype before = counter.jobs().size();
        cashier.tap("Accept");
        cashier.sees("Pin set · ≈ 2.0 km · ~26 min");
        cashier.tap("Save delivery");
        cashier.sees("UPI payment request · …");
        // Nothing may be printed while the question is open, because the slip depends on its
        // answer.
        EXPECT_EQ(counter.jobs().size(), before);
        cashier.tap(answer);
        cashier.until([&] { return counter.jobs().size() > before && !counter.isBusy(); }, "the bill is on paper");
        cashier.sees("Website is taking delivery orders");
        // Stops here if it fails, since the checks below read the last job as the bill of this
        // round.
        ASSERT_EQ(counter.jobs().size(), before + 1);
        const PrintedSlip slip = printedSlip(counter.jobs().last(), 80);
        // After "Later" the slip says PAYMENT PENDING and bears one code to pay with; after "Paid"
        // it has neither.
        EXPECT_EQ(slip.text.contains("PAYMENT PENDING"), !isPaid) << qPrintable(slip.text);
        EXPECT_EQ(slip.codes.filter("upi://pay").size(), isPaid ? 0 : 1) << qPrintable(slip.codes.join('\n'));
    }
}

// The list is scrolled far down, then an older order comes in at the top. The card being read must
// not be pushed away by it.
TEST_F(OwnDelivery, ABoardFullOfOrdersHasOnlyTheCardsInSightAndStaysWhereItIs)
{
    QStringList guests;
    for (int i = 0; i < 300; ++i)
        guests << "Guest " + QString::number(i);
    order(guests);
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    cashier.tap("301 website orders waiting");
    cashier.sees("Guest 0 …");
    QQuickItem *pane = cashier.find("Guest 0 …");
    // Climbs from the card to the list that scrolls it. The class is asked for by name, as Qt has
    // no public header for it; a list view counts too.
    while (!pane->inherits("QQuickFlickable"))
        pane = pane->parentItem();
    pane->setProperty("contentY", 10'000);
    QQuickItem *card = nullptr;
    // Also leaves the card it found in the variable, which the check at the end needs. The band
    // from 200 to 700 keeps clear of both ends of the window.
    const auto isInSight = [&](const QString &guest) { return (card = cashier.find(guest + " …")) && QRectF(0, 200, 390, 500).contains(card->mapToScene({10, 0})); };
    double place = 0;
    const auto isStill = [&] { return std::ranges::any_of(guests, isInSight) && std::exchange(place, card->mapToScene({0, 0}).y()) == place; };
    cashier.until(isStill, "the cards there are in sight");
    EXPECT_FALSE(cashier.find("Guest 0 …")) << "else a phone is slow with them all";
    const double height = pane->property("contentHeight").toDouble();
    // 600 seconds back, while Guest 0, the oldest so far, is 299 seconds older than the last
    // guest.
    order({"Early bird"}, 10);               // above them all
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    cashier.until([&] { return pane->property("contentHeight").toDouble() > height; }, "it is there");
    // The content above has grown, so the card keeps its place on the screen only if the list
    // scrolls along by as much.
    EXPECT_NEAR(card->mapToScene({0, 0}).y(), place, 1);
}

TEST_F(OwnDelivery, EachWayToAKnownDoorIsInSight)
{
    cashier.tap("New bill");
    cashier.tap("Gobi 65, ₹210");
    cashier.tap("Cart, 1 item, ₹221");
    cashier.tap("Delivery");
    cashier.tap("Own delivery");
    // This sign-in does see customers, so a known one can be picked instead of typed in.
    cashier.tap("Aarav Mehta");
    for (const char *way : {"Move pin", "Send location request", "Open map"}) {
        cashier.sees(way);
        const QQuickItem *button = cashier.find(way);
        // The right edge of the button may reach 374 at most, which leaves 16 free at the side of
        // the window.
        EXPECT_LE(button->mapToScene({button->width(), 0}).x(), 390 - 16) << way;
    }
}

// Its reply is lost, and the person reads that it doesn't count.
TEST_F(OwnDelivery, AnAnswerThatReachedTheServerAfterAllIsTold)
{
    acceptWithoutReply();
    // The sync brings what the server has recorded, and with it the truth about the answer.
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    cashier.sees("Ananya Rao’s order was accepted after all · bill it now");
    cashier.press("Back");
    cashier.sees("1 accepted, not billed");  // at once: nobody is billing it
}

// They tap again as soon as there is a line.
TEST_F(OwnDelivery, WhoeverAcceptsAgainAfterALostReplyBillsIt)
{
    acceptWithoutReply();
    // The server already holds this acceptance. The same person asking again has to get to the
    // bill and not be refused.
    cashier.tap("Accept");
    cashier.sees("Pin set · ≈ 2.0 km · ~26 min");
}

TEST_F(OwnDelivery, APauseShowsOnAnotherDevice)
{
    // Built on the first till's demo, so that a change made on one device can reach the other.
    DemoTill tablet(&demo);
    tablet.signIn();
    tablet.till().openTouch({820, 1180});
    Person other(tablet.till(), "own-delivery-tablet");
    other.tap("1 website order waiting");
    other.sees("Website is taking delivery orders");
    cashier.tap("1 website order waiting");
    cashier.tap("Website is taking delivery orders");
    cashier.tap("For 1 hour");
    cashier.sees("Website deliveries paused till …");
    // Makes sure that the pause has left the first device before the tablet is made to look.
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    emit qGuiApp->applicationStateChanged(Qt::ApplicationActive);        // or a minute passes
    other.sees("Website deliveries paused till …");
}

// A sync still waits for an answer that was lost on the way.
TEST_F(OwnDelivery, APauseIsToldOnceTheWebsiteHasIt)
{
    // Asks the cloud and not the till, because the page may only say "paused" once the pause is
    // stored there.
    const auto isPaused = [this] {
        const Restaurant restaurant = demo.cloud.store.transaction([this](Tx &tx) { return cloud::restaurantOf(tx, demo.demo.ownerId, demo.demo.restaurantId).value(); });
        return DeliverySettings::of(restaurant).pausedUntil.has_value();
    };
    cashier.tap("1 website order waiting");
    // An hour outlasts the test, so the sync stays under way to the end. It is launched and not
    // waited for, as waiting would never come to an end here.
    demo.cloud.services.faults.add("/v1/bootstrap", {.delay = std::chrono::hours(1)});
    launch("Syncing", demo.till().providers.get<SyncController>()->syncNow());
    cashier.tap("Website is taking delivery orders");
    cashier.tap("For 1 hour");
    cashier.sees("Not paused yet. It will be as soon as the website can be reached.");
    cashier.sees("Pausing website deliveries till …");
    EXPECT_FALSE(isPaused());
    // Stands for the connection coming back. The pause has to go out now, though the sync still
    // hangs.
    emit demo.till().providers.get<OrdersRepository>()->connected();
    cashier.sees("Website deliveries paused till …");
    EXPECT_TRUE(isPaused());
}

TEST_F(OwnDelivery, WhoeverWaitsIsStillSeenOnceDeliveriesAreOff)
{
    const auto change = [this](const JsonObject &patch) {
        demo.cloud.store.transaction([&](Tx &tx) { cloud::changeSettings(tx, demo.demo.restaurantId, {{.id = "off", .at = 2, .patch = patch}}); });
        waitFor(demo.till().providers.get<SyncController>()->syncNow());
    };
    cashier.sees("1 website order waiting");
    // Null takes the settings away. The order was placed before that and still needs an answer.
    change({{"dl.on", nullptr}, {"qr.dl", nullptr}});
    const auto isOff = [this] {
        const SignedIn *now = demo.till().providers.get<SessionController>()->whoIsSignedIn();
        return !DeliverySettings::of(now->activeRestaurant()).on;
    };
    // The session may take up the new settings a little after the sync has ended, so it is asked
    // anew until it has.
    cashier.until(isOff, "deliveries are off");
    cashier.tap("1 website order waiting");
    // The first "Reject" asks for a reason, and the one after "Closing soon" sends the answer.
    cashier.tap("Reject");
    cashier.tap("Closing soon");
    cashier.tap("Reject");
    cashier.tap("Dismiss");
    cashier.press("Back");
    cashier.seesNo("1 website order waiting");
}
