// An owner runs out of paper rolls and orders them on the phone.
#include "cloud/store/people.h"
#include "cloud/store/referrals.h"
#include "cloud/store/restaurants.h"
#include "cloud/store/shop.h"
#include "core/async/async.h"
#include "features/auth/session_controller.h"
#include "journeys/person.h"
#include "pages/shell/navigation.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

// Plays an owner who shops on a phone-sized till, going through cart, address, payment and order
// pages and reading the outcome on the screen. The person and the restaurant are put into the demo
// cloud before SetUp signs the owner in. What the browser will do is set with onThePage before the
// step that leads to a payment; the outcome goes into the cloud store, and the till has to learn
// it from there. Members are built in the order they stand in: ownerId needs demo, and owner needs
// its till.
struct ShopPages : testing::Test {
    DemoTill demo;
    const QString ownerId = demo.cloud.store.transaction([](Tx &tx) {
        const QString id = cloud::addPerson(tx, {.id = {}, .fullName = "Ravi Iyer", .phone = "919800000001"});
        cloud::addRestaurant(tx, id, {.id = "26RAVI0001", .name = "Iyer Mess", .country = "IN", .state = "29"});
        return id;
    });
    Person owner{demo.till(), "shop"};

    void SetUp() override
    {
        demo.signIn(ownerId);
        demo.till().openTouch({390, 844});
    }
    void onThePage(const char *button)       // of the browser, the next time
    {
        // The button is compared now and just the results are kept, so the text need not outlive
        // the call. "Pay" pays, "Fail" records "failed", and any other text records "cancelled".
        // The handler stays in place for later payments until it is replaced.
        demo.payments->pay = [this, pays = QLatin1String(button) == QLatin1String("Pay"), state = QLatin1String(button) == QLatin1String("Fail") ? "failed" : "cancelled"](const QUrl &page) {
            // The session is the last part of the path: /checkout/s7 gives s7.
            const QString session = page.path().section('/', -1);
            demo.cloud.store.transaction([&](Tx &tx) {
                if (pays)
                    cloud::payShopOrder(tx, session);
                else
                    cloud::failShopPayment(tx, session, state);
            });
        };
    }
    // The order must hold a text under "id", because the page is opened by it and there is no
    // default for it.
    void open(const JsonObject &order)       // as a message about it does
    {
        // Defaults come first so that the loop can overwrite them: an order that brings its own
        // total keeps it, one without gets 614720.
        JsonObject whole{{"createdAt", 1}, {"total", 614720}, {"items", JsonArray()}};
        for (const auto &[key, value] : order)
            whole[key] = value;
        demo.cloud.store.transaction([&](Tx &tx) { cloud::addShopOrder(tx, ownerId, whole); });
        demo.till().providers.get<Navigation>()->push("ShopOrderPage", {{"restaurantId", "26RAVI0001"}, {"orderId", textAt(order, "id").value()}});
    }
    // Counts the owner's orders in the cloud whatever became of their payment, so cancelled and
    // failed ones are included.
    qsizetype orders()
    {
        return demo.cloud.store.transaction([&](Tx &tx) { return qsizetype(cloud::shopOrders(tx, ownerId).size()); });
    }
};

}

TEST_F(ShopPages, PaperRollsAreOrderedAndPaidOnce)
{
    owner.tap("More");
    owner.tap("Shop");
    owner.tap("Paper rolls");
    owner.tap("Add");
    owner.tap("One more");
    // Add gives one and "One more" the second: 2 × ₹1,149 is ₹2,298. The cart then shows
    // ₹2,068.20, a tenth less.
    owner.tap("2 items, ₹2,298, View cart");
    owner.sees("₹2,068.20");
    onThePage("Cancel");
    // No address is known yet, so the form comes before the payment. If the second tap started a
    // payment of its own, the count at the end would be too high.
    owner.doubleTap("Pay now");
    owner.sees("Delivery address");
    owner.tap("Save address");
    owner.sees("Enter the address");
    owner.fill("Shop / house no., building, street", "12 Car Street");
    owner.fill("City", "Mysuru");
    owner.fill("PIN code", "570001");
    // Saving goes straight on to the payment that was waiting: nobody taps "Pay now" again before
    // it is cancelled.
    owner.tap("Save address");
    owner.sees("Payment cancelled");
    owner.tap("Close");
    owner.sees("12 Car Street, Mysuru, Karnataka 570001");

    onThePage("Fail");
    owner.tap("Pay now");
    owner.sees("Payment failed");
    onThePage("Pay");
    owner.doubleTap("Try again");
    owner.sees("Payment successful");
    owner.press("Back");
    owner.sees("Order placed");
    owner.sees("Processing");
    owner.press("Back");
    // Once paid, the goods must be gone from the cart; the cancelled and the failed attempt had
    // left them there to be paid for.
    owner.seesNo("Clear");
    owner.seesNo("2 items, ₹2,298, View cart");
    owner.tap("My orders");
    owner.sees("TS-20401");
    EXPECT_EQ(orders(), 3) << "one for each time that the page was opened";
}

// The browser goes on without the program.
TEST_F(ShopPages, WhoSignsOutWhileTheyPayReadsLaterThatItIsPaid)
{
    owner.tap("More");
    owner.tap("Shop");
    owner.tap("Paper rolls");
    owner.tap("Add");
    owner.tap("Cart");
    // Here the address is added from the cart and not on the way to paying, so saving it starts no
    // payment.
    owner.tap("Add delivery address");
    owner.fill("Shop / house no., building, street", "12 Car Street");
    owner.fill("City", "Mysuru");
    owner.fill("PIN code", "570001");
    owner.tap("Save address");
    onThePage("Pay");
    // The capture copies the handler set just above before the assignment replaces it, so the new
    // one wraps the old and does not call itself. It pays first and signs out afterwards: the
    // cloud has the order as paid while the till is losing its session.
    demo.payments->pay = [this, pay = demo.payments->pay](const QUrl &page) {
        pay(page);
        launch("leaving", demo.till().providers.get<SessionController>()->signOut());
    };
    owner.tap("Pay now");
    owner.fill("Mobile number", "9800000001");
    owner.tap("Send code");
    owner.tap("SMS");
    owner.sees("Enter the code\nwe texted you");
    owner.type(demo.cloud.services.codes.lastSent("919800000001").value());
    owner.tap("More");
    owner.tap("Shop");
    owner.tap("Cart");
    // Opening the cart after the new sign-in is enough to learn the outcome. The single order
    // counted below shows that nothing was ordered again.
    owner.sees("Payment successful");
    owner.tap("View my order");
    owner.sees("Order placed");
    EXPECT_EQ(orders(), 1);
}

// Without a line to the shop nothing is lost, and the way on is a button.
TEST_F(ShopPages, ABadLineCostsNoTapAndNoGoods)
{
    owner.tap("More");
    owner.tap("Shop");
    owner.tap("Paper rolls");
    owner.tap("Add");
    owner.tap("Cart");
    owner.sees("Price details");
    // Quotes are cut until clear() is called, so the three taps below get no prices. They must
    // count all the same: 1 + 3 makes the 4 in the label.
    demo.cloud.services.faults.add("/v1/shop/quote", {.cut = true}, cloud::Faults::always);
    for (int more = 0; more < 3; ++more)
        owner.tap("One more");
    owner.sees("80 mm paper rolls, box of 24, 4");
    owner.sees("Couldn’t get prices. Check the internet.");
    demo.cloud.services.faults.clear();
    owner.tap("Try again");
    // 4 × ₹1,149, the price for the taps made while the line was cut.
    owner.sees("₹4,596");
    owner.tap("Add your business GSTIN");
    // Too short for a GSTIN, which has 15 characters. It must survive the address form and leaving
    // the cart, turn into capitals, and stop the payment.
    owner.fill("GSTIN", "29abcde");
    owner.tap("Add delivery address");
    owner.fill("Shop / house no., building, street", "12 Car Street");
    owner.fill("City", "Mysuru");
    owner.fill("PIN code", "570001");
    owner.tap("Save address");
    owner.tap("Pay now");
    owner.sees("Enter a valid GSTIN");
    owner.press("Back");                     // for one more thing
    owner.tap("Cart");
    owner.sees("GSTIN");
    EXPECT_EQ(owner.find("GSTIN")->property("text"), "29ABCDE");
    owner.seesNo("Add delivery address");
    owner.drag("80 mm paper rolls, box of 24", {-250, 0});
    owner.sees("Your cart is empty");
    EXPECT_EQ(orders(), 0);
}

TEST_F(ShopPages, AnOrderSaysWhetherItIsPaidAndLeadsOnlyToTheWeb)
{
    // The slashes and dots in the id must not keep the page from finding its order. The address to
    // track is no web address, so no button may offer it.
    open({{"id", "a/../b"}, {"payStatus", "failed"}, {"trackUrl", "file:///etc/passwd"}});
    owner.sees("Not paid");
    owner.sees("The payment did not go through.");
    owner.sees("Total");
    owner.seesNo("Track shipment");
    // A status in words of the courier's own still reads as "Processing", and an https address
    // does bring the button.
    open({{"id", "c"}, {"no", "TS-1"}, {"payStatus", "paid"}, {"status", "held at customs"}, {"trackUrl", "https://courier.example/1"}});
    owner.sees("TS-1");
    owner.sees("Processing");
    owner.sees("Paid");
    owner.sees("Track shipment");
}

TEST_F(ShopPages, OrdersAreStillFoundWhereASalesPartnerSellsFromNowOn)
{
    demo.cloud.store.transaction([this](Tx &tx) {
        cloud::addShopOrder(tx, ownerId, {{"id", "a"}, {"no", "TS-1"}, {"payStatus", "paid"}, {"createdAt", 1}, {"total", 614720}, {"items", JsonArray()}});
        cloud::addAgent(tx, "411001", {.name = "Nikhil Joshi", .phone = "919000000100"});
    });
    owner.tap("More");
    owner.sees("Shop");
    owner.seesNo("My orders");               // they are in the shop
    owner.tap("Refer & Earn");
    owner.tap("Have a referral code?");
    // The code is the id under which the agent was added above. Taking it removes the shop from
    // the menu, and "My orders" has to appear there instead, or the old order could not be
    // reached.
    owner.fill("Referral code", "411001");
    owner.tap("Add code");
    owner.sees("Agent ID added: Nikhil Joshi");
    owner.seesNo("Have a referral code?");
    owner.press("Back");
    owner.seesNo("Shop");
    owner.tap("My orders");
    owner.sees("TS-1");
}

// It comes while nobody looks, so that nothing moves away from a finger.
TEST_F(ShopPages, AnOfferOnTheCounterCanBeSentAway)
{
    owner.sees("New bill");
    owner.tap("More");
    owner.seesNo("New bill");
    owner.tap("Counter");
    owner.sees("First order from the shop");
    owner.tap("Hide");
    owner.seesNo("First order from the shop");
    owner.tap("More");
    // Waits until the counter is really left, so that what follows is a fresh visit: the offer
    // must stay hidden then, too.
    owner.seesNo("New bill");
    owner.tap("Counter");
    owner.sees("New bill");
    owner.seesNo("First order from the shop");
}
