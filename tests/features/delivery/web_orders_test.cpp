/*
 * Checks how a web delivery order is read from the server's JSON and how the list of waiting
 * orders follows local writes. The first test feeds texts to the parser alone, while the second
 * writes documents to a device's database and waits for the provider's list to catch up.
 */
#include "features/delivery/web_orders.h"
#include "core/db/docs.h"
#include "features/orders/order_changes.h"
#include "support/device.h"
#include "support/wait.h"
#include <gtest/gtest.h>

TEST(WebOrders, AreReadAsTheServerWritesThem)
{
    const auto read = [](const char *text) { return WebDeliveryOrder::fromJson("W1", parseJson(text).value()); };
    const auto full = read(R"({"at":5.9,"n":"Asha","ph":"9876543210","ad":"MG Road","lm":"Temple","loc":[18.5,73.8],"i":[["A1","tea","Tea",2,1500,0,0,0]],
                              "py":"u","dc":3000,"km":2.5,"tt":6000,"s":"k","ak":["U1","Om",77],"gp":{"at":60,"utr":"X9"}})");
    ASSERT_TRUE(full);
    // The lines are taken from the result itself, so this comparison says nothing of them, and
    // only their number is checked below. The time 5.9 loses its fraction and becomes 5.
    EXPECT_EQ(*full, (WebDeliveryOrder{.id = "W1", .createdAt = 5, .name = "Asha", .phone = "9876543210", .address = "MG Road", .landmark = "Temple",
                                       .pin = {18.5, 73.8}, .lines = full->lines, .pay = DeliveryPay::Prepaid, .charge = 3000, .total = 6000, .km = 2.5,
                                       .state = WebOrderState::Accepted, .acceptedBy = Actor{"U1", "Om"}, .acceptedAt = 77, .customerPaidAt = 60,
                                       .customerPaidRef = "X9"}));
    EXPECT_EQ(full->lines.size(), 1);
    // An unknown state, a payment of the wrong type and an acceptance without its time fall back
    // to the defaults and don't spoil the order.
    EXPECT_EQ(read(R"({"loc":[1,2],"s":7,"ak":["U1","Om"],"gp":[]})"), (WebDeliveryOrder{.id = "W1", .pin = {1, 2}, .acceptedBy = Actor{"U1", "Om"}}));
    const auto odd = read(R"({"loc":[1,2],"n":"\u0000\u202eevil \u200dक्‍ष","ad":"Lane 7\nFlat\u0007 2"})");
    EXPECT_EQ(std::pair(odd->name, odd->address), std::pair(QString("evil \u200dक्‍ष"), QString("Lane 7\nFlat 2"))) << "nothing turns the amount beside it around";
    // A pin at 0,0 counts as none, and a list or time of the wrong type refuses the whole order.
    for (const char *broken : {"5", "{}", R"({"loc":[0,0]})", R"({"loc":[1,2],"i":5})", R"({"loc":[1,2],"nt":5})", R"({"loc":[1,2],"gp":{"at":"x"}})"})
        EXPECT_FALSE(read(broken)) << broken;
}

TEST(WebOrders, ADismissedOneIsGoneAtOnceAndADecidedOneIsNot)
{
    Device till{QUrl()};
    const auto orders = webOrdersProvider(till.providers, "R1");
    till.run([](Tx &tx) {
        for (const auto &[id, at] : {std::pair("second", 2), {"first", 1}, {"dismissed", 3}})
            putDoc(tx, "R1", "qrd", id, writeJson(JsonObject{{"loc", {1, 2}}, {"at", at}}));
        dismissWebOrder(tx, "R1", "dismissed");
        queueOrderChange(tx, "R1", {.kind = "qrd", .op = "accept", .docId = "first"});
    });
    // The accepted order still counts while its change is queued, so two of three remain.
    ASSERT_TRUE(spinUntil([&] { return orders->valueOr({}).size() == 2; }));
    EXPECT_EQ(orders->value().first().id, "first");
}
