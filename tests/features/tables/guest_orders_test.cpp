/*
 * Puts QR orders and waiter calls into a device's database and checks which of them the two
 * providers show to the staff. Broken, old and already settled entries have to disappear, while
 * those without a time stay. The providers are asked for before anything is stored, so they have
 * to notice the new rows by themselves.
 */
#include "features/orders/order_changes.h"
#include "features/tables/guest_orders.h"
#include "core/db/docs.h"
#include "support/device.h"
#include "support/wait.h"
#include <gtest/gtest.h>

TEST(GuestOrders, StaffSeeWhatNobodyHasDealtWith)
{
    Device till{QUrl()};
    const auto orders = qrOrdersProvider(till.providers, "R1");
    const auto calls = callsProvider(till.providers, "R1");
    till.run([](Tx &tx) {
        // Of the three order lines only the first is complete, so one remains. The line break
        // after the name goes and the phone number becomes a text.
        putDoc(tx, "R1", "qr", "later", R"({"t":"T1","at":1799999000,"n":"Asha\n","ph":91,"i":[["A1","tea","Tea",2,1500,0,0,0],["short"],7],"nt":"hot"})");
        putDoc(tx, "R1", "qr", "first", R"({"t":"T2"})");
        putDoc(tx, "R1", "qr", "forgotten", R"({"t":"T4","at":1799978000})");   // six hours ago
        putDoc(tx, "R1", "qr", "broken", R"({"t":5})");
        putDoc(tx, "R1", "qr", "decided", R"({"t":"T3"})");
        putDoc(tx, "R1", "call", "T1", R"({"at":1799999000})");
        putDoc(tx, "R1", "call", "T2", R"({"x":1})");
        putDoc(tx, "R1", "call", "T4", R"({"at":1799978000})");
        putDoc(tx, "R1", "call", "T3", R"({"at":1799999000})");
        // Both the rejection and the cleared call hide their entries as soon as they are recorded
        // on this device.
        queueOrderChange(tx, "R1", {.kind = "qr", .op = "reject", .docId = "decided"});
        clearCall(tx, "R1", "T3");
    });
    ASSERT_TRUE(spinUntil([&] { return orders->valueOr({}).size() == 2 && calls->valueOr({}).size() == 2; }));
    // The order without a time comes before the one with a time, and its missing fields keep their
    // defaults.
    EXPECT_EQ(orders->value()[0], (QrOrder{.id = "first", .tableId = "T2"}));
    const QrOrder &order = orders->value()[1];
    EXPECT_EQ(order.name + ' ' + order.phone + ' ' + *order.note, "Asha 91 hot");
    EXPECT_EQ(order.lines.size(), 1);
    // A call without a time is kept with 0 and not taken for a forgotten one, unlike T4 with its
    // old time.
    EXPECT_EQ(calls->value(), (WaiterCalls{{"T1", 1799999000}, {"T2", 0}}));
}
