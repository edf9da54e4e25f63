/*
 * Puts a delivery document and queued order changes into an open transaction and checks the board
 * that deliveriesNow works out from both. Each read starts anew, so a change queued between two
 * reads shows in the second. The status of the order with the same id counts too, and putDelivery
 * has to respect what is already stored as delivered.
 */
#include "core/db/docs.h"
#include "features/delivery/deliveries.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

struct DeliveryBoard : ::testing::Test {
    // The clock gives milliseconds, a delivery's times are seconds: the 999 is cut off, not
    // rounded up.
    OpenTx tx{Clock([] { return 1'800'000'000'999; })};

    void store(const char *id, const char *json) { putDoc(tx, "R1", "dlv", id, json, {.seq = 1}); }
    void queue(const char *op, const char *id, const char *details = "{}")
    {
        queueOrderChange(tx, "R1", {.kind = "dlv", .op = op, .docId = id, .details = parseJson(details).value().as_object()});
    }
    // The id has to be on the board, since the result of find is dereferenced unchecked.
    Delivery shown(const char *id) { return *deliveriesNow(tx, "R1").find(id); }
};

}

TEST_F(DeliveryBoard, ShowsEachStepAtOnce)
{
    store("B1", R"({"s":"a","tt":50000,"due":50000})");
    queue("step", "B1", R"({"s":"p"})");
    // A change to a delivery that isn't there makes none, so the board still has one.
    queue("step", "unknown", R"({"s":"p"})");
    Delivery delivery = shown("B1");
    EXPECT_EQ(delivery.status, DeliveryStatus::PickedUp);
    EXPECT_EQ(delivery.times.value("p"), 1'800'000'000);
    EXPECT_EQ(deliveriesNow(tx, "R1").all().size(), 1);

    queueDeliveryPrepaid(tx, "R1", "B1", {"upi", 30000});
    delivery = shown("B1");
    EXPECT_EQ(std::pair(delivery.due, delivery.prepaid), std::pair(20000LL, 30000LL));
    // Prepayments add up to 60000, but what is due stops at 0 instead of going to -10000.
    queueDeliveryPrepaid(tx, "R1", "B1", {"upi", 30000});
    delivery = shown("B1");
    EXPECT_EQ(std::pair(delivery.due, delivery.prepaid), std::pair(0LL, 60000LL));

    // Only the first entry is a name with an amount; the other two are dropped without losing the
    // rest.
    queue("pay", "B1", R"({"p":[["cash",20000],["upi"],"x"],"cr":50000})");
    queue("step", "B1", R"({"s":"f","fr":"Nobody there"})");
    delivery = shown("B1");
    EXPECT_EQ(delivery.doorPay, (Payments{{"cash", 20000}}));
    EXPECT_EQ(delivery.cashReceived, 50000);
    EXPECT_EQ(delivery.failReason, "Nobody there");
    queue("cancel", "B1");
    EXPECT_EQ(shown("B1").status, DeliveryStatus::Cancelled);
}

TEST_F(DeliveryBoard, NothingIsLeftToPayOnceTheBillIsSettled)
{
    // Delivery status, order status, then the expected due and status. An order in "v" cancels a
    // delivery under way, but not one already delivered.
    const std::tuple<const char *, const char *, qint64, DeliveryStatus> cases[] = {
        {"p", "u", 500, DeliveryStatus::PickedUp}, {"p", "p", 0, DeliveryStatus::PickedUp}, {"p", "v", 0, DeliveryStatus::Cancelled},
        {"d", "u", 500, DeliveryStatus::Delivered}, {"d", "p", 0, DeliveryStatus::Delivered}, {"d", "v", 0, DeliveryStatus::Delivered}};
    for (const auto &[stage, bill, due, status] : cases) {
        store("B1", QStringLiteral(R"({"s":"%1","tt":500,"due":500})").arg(stage).toUtf8().constData());
        putDoc(tx, "R1", "order", "B1", QStringLiteral(R"({"s":"%1"})").arg(bill).toStdString(), {.seq = 1});
        EXPECT_EQ(std::pair(shown("B1").due, shown("B1").status), std::pair(due, status)) << stage << ' ' << bill;
    }
}

TEST_F(DeliveryBoard, WhatIsDeliveredStaysSo)
{
    store("B1", R"({"s":"d","tt":50000,"py2":[["cash",50000]]})");
    // This copy knows of neither the delivery nor its payment: both survive, while its new total
    // is taken.
    Delivery late{.id = "B1", .status = DeliveryStatus::Assigned, .total = 60000};
    putDelivery(tx, "R1", late);
    EXPECT_EQ(shown("B1").status, DeliveryStatus::Delivered);
    EXPECT_EQ(shown("B1").doorPay, (Payments{{"cash", 50000}}));
    EXPECT_EQ(shown("B1").total, 60000);
    late.id = "B2";
    putDelivery(tx, "R1", late);
    EXPECT_EQ(shown("B2").status, DeliveryStatus::Assigned);
}
