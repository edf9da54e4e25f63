// A rider's evening on their phone, with the counter's phone beside it.
#include "cloud/store/changed_docs.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/data/records.h"
#include "features/delivery/rider_accounts.h"
#include "features/delivery/deliveries.h"
#include "features/delivery/delivery_money.h"
#include "features/delivery/rider_choice.h"
#include "features/hardware/customer_display.h"
#include "features/hardware/hardware_settings.h"
#include "features/menu/menu_models.h"
#include "features/orders/bill_documents.h"
#include "features/orders/orders_repository.h"
#include "features/selling/billing_service.h"
#include "journeys/person.h"
#include "pages/orders/delivery_cards.h"
#include "pages/riders/riders_phone_form.h"
#include "pages/shell/navigation.h"
#include "pages/shell/new_riders.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

// Two devices on one cloud: the cashier works at the counter, the rider on the phone. Changes
// travel between them when sync() runs, so a test calls it wherever one side has to know what the
// other did.
struct RidersEvening : testing::Test {
    // The counter comes first, because the phone and the members below are initialised from it.
    DemoTill counter, phone{&counter};
    const QString restaurantId = counter.demo.restaurantId;
    // The rider is put on the staff before anybody signs in, so the counter knows him from its
    // first sync.
    const QString riderId = counter.cloud.store.transaction([this](Tx &tx) {
        const QString id = cloud::addPerson(tx, {.id = {}, .fullName = "Sagar Kamble"});
        cloud::addStaff(tx, restaurantId, id, "delivery");
        return id;
    });
    Person cashier{counter.till(), "riders-counter"}, rider{phone.till(), "riders-phone"};

    void SetUp() override
    {
        counter.signIn();
        counter.till().openTouch({390, 844});
        openRiders();                        // an account for his cash is made
        cashier.sees("Sagar Kamble");
        cashier.sees("Cash in hand");
        // Takes the new cash account to the cloud before the rider signs in; ridersCash() relies
        // on finding it there.
        sync();
        phone.signIn(riderId);
        phone.till().openTouch({390, 844});
    }
    void openRiders() { counter.till().providers.get<Navigation>()->push("RidersPage", {{"restaurantId", restaurantId}}); }
    // The counter goes first to send its changes, then the phone fetches them and sends its own,
    // and the counter goes again to fetch those. A device where nobody is signed in is passed
    // over, as the phone is during SetUp.
    void sync()
    {
        for (DemoTill *till : {&counter, &phone, &counter})
            if (till->till().providers.get<SessionController>()->whoIsSignedIn())
                waitFor(till->till().providers.get<SyncController>()->syncNow());
    }
    // Saves an unpaid delivery bill at the counter and gives it to the rider. It stays on the
    // counter until the next sync(). The price is stored in paise, so 250 rupees become 25000.
    Bill order(const char *customer, qint64 rupees)
    {
        const Restaurant &restaurant = counter.till().providers.get<SessionController>()->whoIsSignedIn()->activeRestaurant();
        // Makes the delivery out of the bill that is being saved, since it needs that bill's own
        // data, such as the time it was created.
        const auto delivery = [&](const Bill &bill) {
            return Delivery::forBill(bill, {.rider = Actor{riderId, "Sagar Kamble"}, .customerName = customer, .address = "Flat 1"}, {}, bill.createdAt);
        };
        const BillContent content{.lines = {{.id = "1", .dishId = {}, .name = "Thali", .price = rupees * 100}}, .type = OrderType::Delivery};
        return waitFor(counter.till().providers.get<BillingService>()->save(restaurant, {}, content, counter.till().providers.get<SessionController>()->actor(),
                                                                            {.payLater = true, .delivery = delivery}));
    }
    // The balance in paise as the cloud has it, so a payment still waiting on a device is not in
    // it. The account must exist, because the record is dereferenced.
    qint64 balance(const QString &account)
    {
        return counter.cloud.store.transaction([&](Tx &tx) { return recordWith<MoneyAccount>(tx, restaurantId, account)->balance; });
    }
    // Finds the account by the rider and not by a fixed id. It must have reached the cloud
    // already, which SetUp sees to.
    QString ridersCash()
    {
        return counter.cloud.store.transaction([&](Tx &tx) { return riderAccountOf(allRecords<MoneyAccount>(tx, restaurantId), riderId)->id; });
    }
};

}

TEST_F(RidersEvening, CashGoesFromTheDoorsIntoTheTill)
{
    rider.tap("Go on duty");
    rider.tap("Skip");
    rider.sees("Nothing to pick up");
    // Together 250 + 640 + 110 = 1000 rupees, the sum that the rider has to hand over later.
    const std::vector<Bill> bills{order("Divya Shetty", 250), order("Imran Khan", 640), order("Lata Phadke", 110)};
    sync();
    rider.sees("To pick up · 3");
    rider.tap("Start a trip");
    rider.tap("Start trip with 3");
    rider.sees("Next stop");
    rider.seesNo("Starting the trip");
    // section(' ', 2) keeps what follows the second space: "#1, Collect ₹250" gives "₹250", and so
    // the message "Collected ₹250".
    for (const char *due : {"#1, Collect ₹250", "#2, Collect ₹640", "#3, Collect ₹110"}) {
        rider.tap(due);
        rider.tap("Cash received");
        rider.sees("Collected " + QString(due).section(' ', 2));
    }
    rider.sees("Nothing on the way");
    rider.sees("Cash in hand, ₹1000");
    sync();
    // 1000 rupees in paise, all of it with the rider and none in the till yet.
    EXPECT_EQ(balance(ridersCash()), 100000);
    for (const Bill &bill : bills)
        EXPECT_EQ(counter.cloud.store.transaction([&](Tx &tx) { return storedBill(tx, restaurantId, bill.id)->status; }), BillStatus::Paid);

    // The page is opened only if it is not showing, so that it does not lie twice on the stack.
    if (!cashier.find("Riders"))
        openRiders();
    cashier.tap("Take cash");
    cashier.sees("Exact");
    // 960 of the 1000 rupees, so 40 stay owed.
    cashier.type("960");
    cashier.sees("₹40 short · it stays on Sagar Kamble’s account");
    cashier.press("Return");
    cashier.sees("Took ₹960 from Sagar Kamble · ₹40 short");
    sync();
    // The two balances still add up to the 100000 paise collected: 96000 in the till and 4000 with
    // the rider.
    EXPECT_EQ(balance("cash"), 96000);
    EXPECT_EQ(balance(ridersCash()), 4000);
    rider.sees("Cash in hand, ₹40");
    rider.tap(QString("On duty · …"));
    rider.tap("Go off duty");
    rider.sees("You are off duty");
    rider.sees("Earlier today");
    sync();
    cashier.sees("Last handover …");         // who was short stays known
    // Finds the tile by its label, which keeps the count of 3, and compares the sum beside it. The
    // tile may be missing for a moment while the page changes, hence the null check.
    const auto seesCollected = [this](const QString &sum) {
        rider.until([&] { const QQuickItem *tile = rider.find("Delivered today, 3"); return tile && tile->property("detail") == sum + " collected"; }, sum + " was collected");
    };
    seesCollected("₹1000");
    const auto session = counter.till().providers.get<SessionController>();
    // The bill of 110 rupees; it is surely in the list, so the result of find can be dereferenced.
    const Bill cold = *std::ranges::find(bills, 11000, &Bill::total);
    waitFor(counter.till().providers.get<BillingService>()->cancel(session->whoIsSignedIn()->activeRestaurant(), cold, {}, session->actor(), "Cold"));
    sync();
    // 1000 - 110 = 890, while the tile still counts three deliveries.
    seesCollected("₹890");                   // what was given back is in no account either
}

TEST_F(RidersEvening, AClosedDoorAndACodeThatIsWrong)
{
    const Bill bill = order("Divya Shetty", 250);
    sync();
    // Puts the code into the cloud's document by hand. The rest of the document is read first and
    // written back, so only this key changes.
    counter.cloud.store.transaction([&](Tx &tx) {
        JsonObject data = parseJsonObject(getDoc(tx, restaurantId, "dlv", bill.id)->data);
        data["otp"] = "4821";
        cloud::storeBoardDoc(tx, restaurantId, "dlv", bill.id, data);
    });
    // The phone has to fetch the changed document before the rider starts.
    sync();
    rider.tap("#1, Picked up");
    rider.tap("Couldn't deliver");
    rider.tap("Other");
    rider.fill("What happened", "The gate was locked");
    rider.tap("Not delivered");
    rider.sees("#1 goes back to the restaurant");
    rider.tap("#1 · Divya Shetty");          // he never went on duty
    rider.sees("The gate was locked");
    rider.tap("#1, Out for delivery again");
    rider.tap("#1, Collect ₹250");
    rider.tap("Cash received");
    rider.sees("Hand over #1");              // the server wants the code
    // A wrong code must leave the dialog open, so that the right one can be typed straight after
    // it.
    rider.type("1111");
    rider.tap("Delivered");
    rider.sees("That code is not right. Ask the customer again.");
    rider.type("4821");
    rider.tap("Delivered");
    rider.seesNo("Hand over #1");
    // The cash is counted in the cloud, so the phone has to send the delivery first.
    sync();
    EXPECT_EQ(balance(ridersCash()), 25000);
    const auto delivery = counter.cloud.store.transaction([&](Tx &tx) { return Delivery::fromJson(bill.id, parseJsonObject(getDoc(tx, restaurantId, "dlv", bill.id)->data)); });
    EXPECT_EQ(delivery->status, DeliveryStatus::Delivered);
}

TEST_F(RidersEvening, MoneyThatCameTwiceIsToldThoughItIsRefusedLater)
{
    const Bill bill = order("Divya Shetty", 250);
    sync();
    rider.tap("#1, Picked up");
    rider.sees("#1, Collect ₹250");
    // Sends the pickup now, so that the payment is the only thing left waiting on the phone once
    // the network is cut.
    sync();
    counter.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    rider.tap("#1, Collect ₹250");
    rider.tap("Cash received");
    // The phone accepts the cash while it is offline; the refusal can come only with the next
    // sync.
    rider.sees("Collected ₹250");
    // Meanwhile the whole bill is paid in the cloud from another account, which leaves nothing due
    // for the rider's 250 rupees.
    counter.cloud.store.transaction([&](Tx &tx) {
        JsonObject data = parseJsonObject(getDoc(tx, restaurantId, "dlv", bill.id)->data);
        data["py2"] = JsonArray{JsonArray{"cash", bill.total}};
        cloud::storeBoardDoc(tx, restaurantId, "dlv", bill.id, data);
    });
    counter.cloud.services.faults.clear();
    sync();
    rider.sees("#1 · Divya Shetty: This delivery was paid on another device.");
    // The refused payment is not booked, so the rider's account stays empty although he was told
    // that he had collected the money.
    EXPECT_EQ(balance(ridersCash()), 0);
    rider.tap("OK");
    rider.seesNo("Not saved");
}

TEST_F(RidersEvening, MoneyForABillThatGotSmallerIsRecordedAgain)
{
    const Bill bill = order("Divya Shetty", 250);
    sync();
    rider.sees("#1, Picked up");
    sync();
    // Both the pickup and the payment of 250 rupees now wait on the phone, made against the old
    // total.
    counter.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    rider.tap("#1, Picked up");
    rider.tap("#1, Collect ₹250");
    rider.tap("Cash received");
    rider.sees("Delivered today, 1");
    counter.cloud.store.transaction([&](Tx &tx) {        // the counter has taken something off
        JsonObject data = parseJsonObject(getDoc(tx, restaurantId, "dlv", bill.id)->data);
        // Total and amount due go down together from 25000 to 21000 paise, as nothing has been
        // paid in the cloud.
        data["tt"] = data["due"] = 21000;
        cloud::storeBoardDoc(tx, restaurantId, "dlv", bill.id, data);
    });
    counter.cloud.services.faults.clear();
    phone.restart();                         // the answer comes before there is a page to show it
    phone.signIn(riderId);
    // The refusal arrives here, before the page is opened, so it has to be kept until the rider
    // can read it.
    sync();
    phone.till().openTouch({390, 844});
    // 250 - 210 = 40 rupees to give back.
    rider.sees("#1 · Divya Shetty: The bill of #1 is ₹210 now. Give back ₹40, and record it again.");
    rider.tap("OK");
    rider.tap("#1 · Divya Shetty");
    rider.tap("#1, Collect ₹210");
    rider.tap("Cash received");
    rider.sees("Collected ₹210");
    sync();
    // Only the second payment counts; had the first been booked as well, the account would hold
    // 46000.
    EXPECT_EQ(balance(ridersCash()), 21000);
}

TEST_F(RidersEvening, WhatTheCounterTookIsNotWithTheRider)
{
    const Bill bill = order("Divya Shetty", 250);
    const auto orders = counter.till().providers.get<OrdersRepository>();
    // The try at the door fails first, because the next call settles a delivery that came back.
    // That call takes 10000 paise in cash and 15000 by UPIGPA, together the whole bill of 25000.
    waitFor(orders->change(restaurantId, deliveryStep, bill.id, DeliveryStatus::Failed, StepDetails{.reason = "Nobody there"}));
    (void)waitFor(orders->change(restaurantId, deliverAfterAll, bill.id, std::optional(DoorPayment{{{"cash", 10000}, {"UPIGPA", 15000}}})));
    sync();
    rider.tap("Go on duty");
    rider.tap("Skip");
    rider.until([&] { return rider.find("Delivered today, 1"); }, "it is delivered");
    rider.tap(QString("On duty · …"));
    rider.sees("Go off duty");
    // The delivery counts as his, but none of its money went through his account.
    rider.seesNo("Collected today");
    // Only the cash part is in the till's cash account.
    EXPECT_EQ(balance("cash"), 10000);

    Delivery delivery = counter.cloud.store.transaction([&](Tx &tx) { return Delivery::fromJson(bill.id, parseJsonObject(getDoc(tx, restaurantId, "dlv", bill.id)->data)).value(); });
    // The times are given out of order, 3000 before 2000, so the card cannot take the steps as
    // they are listed. The latest, 4000, has to be the last step.
    delivery.times = {{"a", 1000}, {"p", 3000}, {"f", 2000}, {"d", 4000}};
    const auto text = [](qint64 paise) { return QString::number(paise); };
    const QVariantList steps = deliveryCard(bill, &delivery, {}, text, [](const QString &account) { return account; })["steps"].toList();
    EXPECT_EQ(steps.last().toMap()["label"], "Delivered") << "though not at the first try";
}

TEST_F(RidersEvening, AnOrderThatIsCancelledOrAnothersIsToldToWhoHadIt)
{
    const Bill first = order("Divya Shetty", 250), second = order("Imran Khan", 640), third = order("Lata Phadke", 110);
    sync();
    // Only the first order leaves the restaurant. The second and third stay there, which decides
    // what the rider is told when he loses them.
    rider.tap("#1, Picked up");
    rider.sees("#1, Collect ₹250");
    sync();
    (void)waitFor(counter.till().providers.get<OrdersRepository>()->change(restaurantId, giveDelivery, third.id, std::optional(Actor{"om", "Om Prakash"})));
    sync();
    rider.sees("#3 was given to Om Prakash.");
    const auto cancel = [&](const Bill &bill) { waitFor(counter.till().providers.get<OrdersRepository>()->change(restaurantId, cancelDelivery, bill.id)); };
    cancel(second);
    sync();
    // He had not picked this one up, so there is nothing to bring back.
    rider.sees("#2 was cancelled.");
    cancel(first);
    sync();
    // This one is already with him, so the message also asks for its return.
    rider.sees("#1 was cancelled. Bring it back.");

    const Bill fourth = order("Kiran Rao", 90);          // Om's scooter breaks down
    const auto give = [&](const Actor &to) { (void)waitFor(counter.till().providers.get<OrdersRepository>()->change(restaurantId, giveDelivery, fourth.id, std::optional(to))); };
    give({"om", "Om Prakash"});
    // Picked up while it is still Om's, so the order is on its way when it changes hands.
    waitFor(counter.till().providers.get<OrdersRepository>()->change(restaurantId, deliveryStep, fourth.id, DeliveryStatus::PickedUp, StepDetails()));
    sync();
    give({riderId, "Sagar Kamble"});
    sync();
    rider.sees("New delivery #4");
    // The rider can collect at once, without a pickup of his own, because the delivery keeps its
    // state when it changes hands.
    rider.sees("#4, Collect ₹90");
}

TEST_F(RidersEvening, WhatIsMissingAfterADeliveryIsSeenAtTheCounter)
{
    const Bill bill = order("Divya Shetty", 250);
    sync();
    const auto orders = phone.till().providers.get<OrdersRepository>();
    const auto session = counter.till().providers.get<SessionController>();
    // Read before the transaction below, which is on the phone's own database and not on the
    // cloud's.
    const QString cash = ridersCash();
    // Pickup, payment and delivery are stored together on the phone and not yet sent, so the
    // counter still takes the bill for an open one when it edits it.
    waitFor(phone.till().providers.get<AppDatabase>()->transaction([&](Tx &tx) {
        deliveryStep(tx, restaurantId, bill.id, DeliveryStatus::PickedUp, {});
        payDelivery(tx, restaurantId, bill.id, {{{cash, bill.total}}});
        deliveryStep(tx, restaurantId, bill.id, DeliveryStatus::Delivered, {});
    }));
    BillContent more{.lines = bill.lines, .type = OrderType::Delivery};
    // 1500 paise more: the bill goes from 25000 to 26500, while the rider took 25000. The 15
    // rupees between them are left to pay.
    more.lines.front().price += 1500;
    waitFor(counter.till().providers.get<BillingService>()->edit(session->whoIsSignedIn()->activeRestaurant(), {}, bill, more, session->actor()));
    // Only here do the payment and the higher total meet.
    sync();
    cashier.press("Back");
    cashier.tap("1 delivered, not all paid");
    cashier.tap("#1 · Divya Shetty");
    cashier.sees("Left to pay");
    cashier.tap("Take payment · ₹15");
    cashier.tap("Exact");
    cashier.tap("Settle …");
    cashier.press("Back");
    cashier.press("Back");
    // Once the 15 rupees are paid the notice must go away by itself.
    cashier.seesNo("1 delivered, not all paid");
}

TEST_F(RidersEvening, CashThatTheCounterGaveBackIsNoLongerWithTheRider)
{
    const Bill bill = order("Divya Shetty", 250);
    sync();
    const auto orders = phone.till().providers.get<OrdersRepository>();
    waitFor(orders->change(restaurantId, deliveryStep, bill.id, DeliveryStatus::PickedUp, StepDetails()));
    // The rider takes the money before the delivery fails, so he comes back with 250 rupees that
    // belong to no delivered order.
    waitFor(orders->change(restaurantId, payDelivery, bill.id, DoorPayment{{{ridersCash(), bill.total}}}));
    waitFor(orders->change(restaurantId, deliveryStep, bill.id, DeliveryStatus::Failed, StepDetails{.reason = "Wrong dish"}));
    sync();
    rider.sees("Cash to hand over, ₹250");
    const auto session = counter.till().providers.get<SessionController>();
    waitFor(counter.till().providers.get<BillingService>()->cancel(session->whoIsSignedIn()->activeRestaurant(), bill, {}, session->actor(), "Wrong dish"));
    // Only the counter syncs here, to send the cancelled bill; the shared sync() would have the
    // phone fetch everything.
    waitFor(counter.till().providers.get<SyncController>()->syncNow());
    // The orders alone have to be enough to correct the rider's cash on the phone.
    waitFor(orders->sync(restaurantId));     // nobody has asked for the accounts
    rider.seesNo("Cash to hand over, ₹250");
}

// The till takes the money for an order that came back, while somebody else waits for their bill.
TEST_F(RidersEvening, GuestsAtTheCounterReadTheirOwnBillAgainOnceADeliveryIsPaidThere)
{
    Providers &providers = counter.till().providers;
    waitFor(providers.get<AppDatabase>()->transaction([](Tx &tx) { storeHardwareSettings(tx, {.display = true}); }));
    const auto display = providers.get<CustomerDisplay>();
    const DisplayState guests{.name = "Spice Route", .lines = {{.name = "Chai", .quantity = "1"}}, .total = 4200};
    // The cart is sent again at each try until the display shows it, since the setting stored
    // above need not have taken effect yet.
    cashier.until([&] { display->cart(guests); return display->shown() == guests; }, "the display is on");
    const Bill bill = order("Divya Shetty", 250);
    // A failed delivery is one that the counter can still mark as delivered and take the money
    // for.
    waitFor(providers.get<OrdersRepository>()->change(restaurantId, deliveryStep, bill.id, DeliveryStatus::Failed, StepDetails()));
    providers.get<Navigation>()->push("DeliveriesPage", {{"restaurantId", restaurantId}});
    cashier.tap("Mark delivered");
    cashier.until([&] { return display->shown().stage == DisplayStage::Pay; }, "the delivery is to be paid");
    // The guests' Chai must not stand above the amount of somebody else's delivery.
    EXPECT_EQ(display->shown().lines.size(), 0);
    cashier.press("Back");
    // The test does not send the cart again; the display has to bring it back once the payment is
    // left.
    cashier.until([&] { return display->shown() == guests; }, "the guests see their bill");
}

TEST_F(RidersEvening, SomebodyNewGetsACashAccountOnceTheyGoOnDuty)
{
    // Writes the rider who is on duty straight into the cloud, so the counter can learn of him
    // only by syncing.
    counter.cloud.store.transaction([this](Tx &tx) { cloud::storeBoardDoc(tx, restaurantId, "rdr", "new", {{"on", 1}, {"n", "Om"}, {"at", 1}}); });
    const auto hasAccount = [this] {
        return counter.cloud.store.transaction([this](Tx &tx) { return riderAccountOf(allRecords<MoneyAccount>(tx, restaurantId), "new").has_value(); });
    };
    // The counter makes the account by itself some time after it sees the rider, and another sync
    // has to send it. Up to 100 rounds with pauses of 20 ms leave it at least two seconds.
    for (int i = 0; i < 100 && !hasAccount(); ++i) {
        waitFor(pause(20));
        sync();
    }
    EXPECT_TRUE(hasAccount());
}

TEST(RidersPhone, BeginsWithTheNumberThatIsKnownAlsoAbroad)
{
    // The country's own code is dropped with or without a plus, so 971501234567 gives 501234567. A
    // leading zero stays, and a number from another country, such as +91 in AE, leaves the field
    // empty.
    const std::tuple<const char *, const char *, const char *> cases[] = {
        {"+91 98765 43210", "IN", "9876543210"}, {"+971 50 123 4567", "AE", "501234567"}, {"971501234567", "AE", "501234567"}, {"0501234567", "AE", "0501234567"},
        {"+65 6512 3456", "SG", "65123456"}, {"6512 3456", "SG", "65123456"}, {"+919876543210", "AE", ""}, {"", "AE", ""}};
    for (const auto &[known, country, digits] : cases)
        EXPECT_EQ(RidersPhoneForm(known, country).property("digits").toString(), digits) << known << ' ' << country;
}

TEST(WhoSellsAndDelivers, ChoosesWhichOfTheTwoTheyDoNow)
{
    DemoTill demo;
    const QString id = demo.cloud.store.transaction([&demo](Tx &tx) {
        const QString id = cloud::addPerson(tx, {.id = {}, .fullName = "Om Prakash"});
        // Both rights are needed: with "bill" and "deliver" the person has two kinds of work to
        // choose between.
        cloud::addStaff(tx, demo.demo.restaurantId, id, "cashier", QStringList{"bill", "deliver"});
        // Own delivery is switched on for the restaurant before the sign-in, so the till has the
        // setting when it opens.
        cloud::changeSettings(tx, demo.demo.restaurantId, {{.id = "dl", .at = 2, .patch = {{"dl.on", 1}}}});
        return id;
    });
    demo.signIn(id);
    demo.till().openTouch({390, 844});
    Person person(demo.till(), "sells-and-delivers");
    person.sees("New bill");
    person.tap("Own delivery");
    person.sees("You are off duty");
    person.seesNo("New bill");
    // The choice has to outlast the program, so it is checked again after a new start and a new
    // sign-in.
    demo.restart();
    demo.signIn(id);
    demo.till().openTouch({390, 844});
    person.sees("You are off duty");         // as it was left
    person.tap("Billing");
    person.sees("New bill");
}

TEST_F(RidersEvening, AnOwnerWhoComesBackToARestaurantFollowsItsRidersOnce)
{
    Providers &till = counter.till().providers;
    const Restaurant &restaurant = till.get<SessionController>()->whoIsSignedIn()->activeRestaurant();
    QObject shell;
    seeToNewRiders(&shell, till, restaurant);
    // Both counts are taken in the same way, so one more follower after the second call would show
    // as a higher number.
    const auto followers = deliveriesProvider(till, restaurantId).use_count();
    seeToNewRiders(&shell, till, restaurant);
    EXPECT_EQ(deliveriesProvider(till, restaurantId).use_count(), followers);
}
