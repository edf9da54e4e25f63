// A delivery from the website on a phone: it is accepted, billed, paid ahead and given to a rider.
#include "cloud/store/changed_docs.h"
#include "cloud/store/restaurants.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

namespace {

struct OwnDelivery : testing::Test {
    DemoTill demo;
    Person cashier{demo.till(), "own-delivery"};

    OwnDelivery()
    {
        const JsonObject settings{{"dl.on", 1}, {"dl.cb", {30, 3000, 100, 5000}}, {"rp.loc", {18.5362, 73.8939}}, {"qr.dl", 1}, {"upi.ac", "UPIGPA"}};
        const JsonObject order{{"s", "w"}, {"at", demo.till().providers.get<Clock>()->seconds()}, {"n", "Ananya Rao"}, {"ph", "9845012345"}, {"ad", "41, 1st Cross"},
                               {"loc", {18.55, 73.8939}}, {"py", "u"}, {"dc", 3000}, {"km", 2.0}, {"tt", 25050},
                               {"i", {{"x", "DSH001", "Gobi 65", 1, 21000, 5, 0, 0}}}};
        demo.cloud.store.transaction([&](Tx &tx) {
            cloud::changeSettings(tx, demo.demo.restaurantId, {{.id = "delivery", .at = 1, .patch = settings}});
            cloud::storeBoardDoc(tx, demo.demo.restaurantId, "qrd", "W1", order);
        });
        demo.signIn();
        demo.till().openTouch({390, 844});
    }
};

}

TEST_F(OwnDelivery, AWebsiteOrderReachesItsRider)
{
    constexpr int hurried = 300;             // milliseconds between two taps, of which the second one must do nothing
    cashier.tap("1 website order waiting");
    cashier.doubleTap("Accept", hurried);
    cashier.sees("Pin set · ≈ 2.0 km · ~26 min");
    cashier.press("Back");
    cashier.press("Back");
    cashier.tap("Discard");
    cashier.sees("Accepted by you · bill it");
    cashier.tap("Bill it");
    cashier.doubleTap("Save delivery", hurried);
    cashier.sees("UPI payment request · …");
    cashier.tap("Paid …");
    cashier.sees("No rider, 1");
    cashier.seesNo("Bill it");
    cashier.doubleTap("Assign rider …", hurried);
    cashier.tap("Me");
    cashier.sees("All clear. Every delivery has a rider.");
    cashier.tap("Kitchen, 1");               // who has no page for riders delivers from here
    cashier.tap("More");
    cashier.tap("Deliver it yourself");
    cashier.tap("#1, Picked up");
    cashier.tap("#1, Delivered");
    cashier.tap("Delivered");
    cashier.seesNo("Delivered #1?");
    cashier.seesNo("#1, Delivered");
    cashier.tap("Back");
    cashier.sees("Nothing in the kitchen");
}
