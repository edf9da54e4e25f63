// An evening of own delivery: two counters and three riders, whose lines are cut again and again. Nobody's money is in the books twice,
// or not at all, and nobody drives out for a bill that is off.
//   EVENINGS=100 build/dev/tests/cloud_tests --gtest_filter='DeliveryEvening*'     as many, in place of one
#include "cloud/delivery_evening.h"
#include "features/kitchen/kitchen_moves.h"

// The range excludes its upper end. Unset or unreadable, EVENINGS counts as 0 and max() makes it
// 1, so only evening 1 is played; EVENINGS=100 plays 1 to 100.
INSTANTIATE_TEST_SUITE_P(Evenings, DeliveryEvening, ::testing::Range(1, 1 + std::max(1, qEnvironmentVariableIntValue("EVENINGS"))));

TEST_P(DeliveryEvening, EachPaymentIsInTheBooksOnceAndEachRidersCashIsRight)
{
    // Evening 1 draws from seed 20270101, evening 2 from 20270102. Running the same parameter
    // again repeats its draws.
    live(unsigned(20270100 + GetParam()));
    // This has to come before the check of the money, which fails for a bill that has taken in
    // more than its total.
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
    // Read anew at each call, because a ticket kept from before a change would still show the old
    // stages.
    const auto ticket = [&] { return tablet.device.run([&](Tx &tx) { return ticketsNow(tx, tablet.desk(), tablet.menu).first(); }); };
    const auto delivery = [&] { return *counter.deliveries().find(bill.id); };
    // The tablet's kitchen makes one line ready. Whether the delivery is ready is then asked at
    // the counter, so the change has to have reached it.
    const auto make = [&](int line) {
        waitFor(tablet.orders->change(cafeId, advanceKitchenLines, ticket(), QStringList{bill.lines[line].id}, LineStatus::Ready, asha));
        expectAgreement();
    };
    make(0);
    // One of two lines isn't enough: the delivery is ready with its last line.
    EXPECT_FALSE(delivery().isReady());
    pass(60'000);
    make(1);
    const qint64 readyAt = delivery().times.value("k");
    EXPECT_GT(readyAt, bill.createdAt);
    // Another minute goes by before a rider is chosen, so a ready time written again by
    // giveDelivery would differ from readyAt.
    pass(60'000);
    waitFor(counter.orders->change(cafeId, giveDelivery, bill.id, std::optional(ravi)));
    expectAgreement();
    EXPECT_EQ(delivery().times.value("k"), readyAt);
    // Choosing a rider leaves the food where it is; only the step to PickedUp serves both lines.
    EXPECT_EQ(ticket().linesAt(LineStatus::Ready).size(), 2);
    waitFor(counter.orders->change(cafeId, deliveryStep, bill.id, DeliveryStatus::PickedUp, StepDetails()));
    expectAgreement();
    EXPECT_EQ(ticket().linesAt(LineStatus::Served).size(), 2);
}

// A rider who taps "Picked up" to be quick may still wait for the food.
TEST_F(TwoTills, WhatIsPickedUpTooEarlyIsStillCooked)
{
    const Actor ravi{addStaff(cafeId, "delivery"), "Ravi"}, om{addStaff(cafeId, "delivery"), "Om"};
    constexpr auto New = LineStatus::Queued, Cooking = LineStatus::Cooking, Ready = LineStatus::Ready, Served = LineStatus::Served;
    enum End { Delivered, NotDelivered, TakenBack };
    // Each row gives the line's stage when the rider taps, its stage right afterwards, how the
    // trip ends and the stage then. Food that is Ready becomes Served at the tap, and Ready again
    // if it is taken back. Food still Cooking stays so until the trip ends, delivered or not.
    const struct {
        LineStatus pickedUp, onTheWay;
        End end;
        LineStatus after;
    } cases[] = {{New, New, Delivered, Served}, {New, New, NotDelivered, Served}, {New, New, TakenBack, New},
                 {Cooking, Cooking, Delivered, Served}, {Cooking, Cooking, NotDelivered, Served}, {Cooking, Cooking, TakenBack, Cooking},
                 {Ready, Served, Delivered, Served}, {Ready, Served, NotDelivered, Served}, {Ready, Served, TakenBack, Ready}};
    for (const auto &c : cases) {
        SCOPED_TRACE(&c - cases);
        pass(60'000);
        const auto detailsOf = [](const Bill &bill) { return Delivery::forBill(bill, {.handoverCode = std::nullopt}, {}, bill.createdAt); };
        const Bill bill = counter.save({.lines = {tea(1)}, .type = OrderType::Delivery}, {.payLater = true, .delivery = detailsOf});
        expectAgreement();
        // Tickets of earlier rows may still be there, so this bill's is taken from the end.
        const auto ticket = [&] { return tablet.device.run([&](Tx &tx) { return ticketsNow(tx, tablet.desk(), tablet.menu).last(); }); };
        const auto stage = [&] { return ticket().stageOf(bill.lines[0].id); };
        const auto cook = [&](LineStatus to) { waitFor(tablet.orders->change(cafeId, moveKitchenLines, ticket(), QStringList{bill.lines[0].id}, stage(), to, asha)); };
        const auto step = [&](DeliveryStatus to) {
            waitFor(counter.orders->change(cafeId, deliveryStep, bill.id, to, StepDetails()));
            expectAgreement();
        };
        cook(c.pickedUp);
        waitFor(counter.orders->change(cafeId, giveDelivery, bill.id, std::optional(ravi)));
        step(DeliveryStatus::PickedUp);
        EXPECT_EQ(stage(), c.onTheWay);
        if (c.end == TakenBack) {
            // Ravi loses the delivery first, with no rider in between, and then Om gets it.
            waitFor(counter.orders->change(cafeId, giveDelivery, bill.id, std::optional<Actor>()));
            waitFor(counter.orders->change(cafeId, giveDelivery, bill.id, std::optional(om)));
            expectAgreement();
        } else {
            step(c.end == Delivered ? DeliveryStatus::Delivered : DeliveryStatus::Failed);
        }
        EXPECT_EQ(stage(), c.after);
        // Only what was taken back has a second trip, for which it must be cooked and picked up
        // again.
        if (c.end != TakenBack)
            continue;
        cook(Ready);
        expectAgreement();
        EXPECT_TRUE(counter.deliveries().find(bill.id)->isReady()) << "or its rider's card says \"Cooking\" for ever";
        step(DeliveryStatus::PickedUp);
        EXPECT_TRUE(ticket().isGone(bill.lines[0].id));
    }
}
