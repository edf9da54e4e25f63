// An evening of own delivery: two counters and three riders, whose lines are cut again and again. Nobody's money is in the books twice,
// or not at all, and nobody drives out for a bill that is off.
//   EVENINGS=100 build/dev/tests/cloud_tests --gtest_filter='DeliveryEvening*'     as many, in place of one
#include "cloud/delivery_evening.h"
#include "features/kitchen/kitchen_moves.h"

INSTANTIATE_TEST_SUITE_P(Evenings, DeliveryEvening, ::testing::Range(1, 1 + std::max(1, qEnvironmentVariableIntValue("EVENINGS"))));

TEST_P(DeliveryEvening, EachPaymentIsInTheBooksOnceAndEachRidersCashIsRight)
{
    live(unsigned(20270100 + GetParam()));
    giveBackWhatIsTooMuch();
    expectRightMoney();
}

// Its riders see when it is ready, and nobody cooks what they have taken along.
TEST_F(TwoTills, TheKitchenAndTheRidersKnowOfEachOther)
{
    const Actor ravi{addStaff(cafeId, "delivery"), "Ravi"};
    const Delivery details{.handoverCode = std::nullopt};
    const Bill bill = counter.save({.lines = {tea(1), coffee(1)}, .type = OrderType::Delivery}, {.payLater = true, .delivery = [&](const Bill &bill) { return Delivery::forBill(bill, details, {}, bill.createdAt); }});
    expectAgreement();
    const auto ticket = [&] { return tablet.device.run([&](Tx &tx) { return ticketsNow(tx, tablet.desk(), tablet.menu).first(); }); };
    const auto delivery = [&] { return *counter.deliveries().find(bill.id); };
    const auto make = [&](int line) {
        waitFor(tablet.orders->change(cafeId, advanceKitchenLines, ticket(), QStringList{bill.lines[line].id}, LineStatus::Ready, asha));
        expectAgreement();
    };
    make(0);
    EXPECT_FALSE(delivery().isReady());
    pass(60'000);
    make(1);
    const qint64 readyAt = delivery().times.value("k");
    EXPECT_GT(readyAt, bill.createdAt);
    pass(60'000);
    waitFor(counter.orders->change(cafeId, giveDelivery, bill.id, std::optional(ravi)));
    expectAgreement();
    EXPECT_EQ(delivery().times.value("k"), readyAt);
    EXPECT_EQ(ticket().linesAt(LineStatus::Ready).size(), 2);
    waitFor(counter.orders->change(cafeId, deliveryStep, bill.id, DeliveryStatus::PickedUp, StepDetails()));
    expectAgreement();
    EXPECT_EQ(ticket().linesAt(LineStatus::Served).size(), 2);
}
