// Each point of a customer can be explained.
#include "cloud/two_tills.h"
#include "features/delivery/delivery_money.h"
#include "features/loyalty/loyalty_board.h"
#include "features/loyalty/points_history.h"
#include "features/loyalty/bill_points.h"

namespace {

struct Points : TwoTills {
    // The base has to set up the counter first. Only then can its settings be replaced, and this
    // replaces all of them.
    void SetUp() override
    {
        TwoTills::SetUp();
        counter.restaurant.settings = {{"ly", {{"on", 1}, {"mr", 1}}}};
    }
    // Without an entry this loads the newest page; with the last entry of a page it goes on from
    // there.
    PointsPage load(const std::optional<PointsEntry> &last = {}) { return waitFor(loadPoints(counter.device.providers, cafeId, "asha", last)); }
};

}

TEST_F(Points, AreExplainedByBillsAndByHand)
{
    BillContent content = paid({tea(40)});
    content.customer = BillCustomer{"asha", "Asha"};
    const Bill first = counter.save(content);
    counter.trySync();
    content.adjusts = {pointsAdjust(LoyaltySettings::of(counter.restaurant), 5)};
    // The payment is worked out anew from the total after the points came off, as the one from
    // paid() was for the full amount.
    content.payments = {{"cash", computeTotals(content.lines, content.adjusts).total}};
    // Time moves on between the bills and the gifts, so the order of the history does not hang on
    // equal times.
    pass(60'000);
    const Bill second = counter.save(content);
    counter.trySync();
    // The history is expected to show points earned by this bill, so it must have earned some.
    ASSERT_GT(second.loyalty->earned, 0);
    pass(60'000);
    for (int i = 0; i < 29; ++i)                       // a page ends between what the second bill gave and took
        waitFor(counter.orders->change(cafeId, adjustPoints, counter.restaurant, "asha", 1, "gift"));
    counter.trySync();

    const PointsPage page = load();
    ASSERT_EQ(page.entries.size(), 30);
    EXPECT_EQ(page.entries.first().title(), "Points adjusted");
    // An entry's time is a thousand times finer than that of a bill.
    EXPECT_EQ(page.entries.last().at, second.createdAt * 1000);
    QStringList told;
    for (const PointsEntry &entry : load(page.entries.last()).entries)
        told << entry.title() + ' ' + signedPoints(entry.points);
    EXPECT_EQ(told, (QStringList{"Points redeemed · " + second.number + " −5", "Points earned · " + second.number + " +" + QString::number(second.loyalty->earned),
                                 "Points earned · " + first.number + " +" + QString::number(first.loyalty->earned)}));
    // The totals cover the whole history and not just the loaded page: the first bill's points lie
    // beyond these 30 entries and still count.
    EXPECT_EQ(page.totals.points, first.loyalty->earned + second.loyalty->earned - 5 + 29);
}

// Nothing is left to pay at the door.
TEST_F(Points, ThatPayForAWholeDeliveryAreGone)
{
    waitFor(counter.orders->change(cafeId, adjustPoints, counter.restaurant, "asha", 100, "gift"));
    BillContent content{.lines = {tea(2)}, .type = OrderType::Delivery, .customer = BillCustomer{"asha", "Asha"}};
    const auto delivery = [](const Bill &bill) { return Delivery::forBill(bill, {.handoverCode = std::nullopt}, {}, bill.createdAt); };
    // This bill is saved without points, and the edit below puts them on. The second bill in the
    // loop has them from the start, so both ways to a total of zero are tried.
    const Bill toBePaid = counter.save(content, {.payLater = true, .delivery = delivery});
    content.adjusts = {pointsAdjust(LoyaltySettings::of(counter.restaurant), 30)};
    pass(60'000);
    waitFor(counter.billing->edit(counter.restaurant, counter.menu, toBePaid, content, asha));
    for (const Bill &bill : {toBePaid, counter.save(content, {.payLater = true, .delivery = delivery})}) {
        // No payment is handed over at the door, and the bill has to become paid nevertheless.
        waitFor(counter.orders->change(cafeId, deliverAfterAll, bill.id, std::optional<DoorPayment>()));
        expectAgreement();
        EXPECT_EQ(tablet.bill(bill.id)->total, 0);
        EXPECT_EQ(tablet.bill(bill.id)->status, BillStatus::Paid);
    }
    // Of the 100 points each bill took 30, which leaves 40: neither bill took its points twice,
    // and neither earned any.
    EXPECT_EQ(load().totals.points, 40);
}
