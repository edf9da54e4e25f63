/*
 * Checks how a bill gets its loyalty stamp, that is the points earned and used and the part paid
 * from the customer's advance, and how the points line among its adjustments is kept valid.
 * Amounts are in paise, and with the default settings a bill earns 5 points per ₹100 and a point
 * is worth ₹1. Stamping reads the used points from the adjustments, so these must be right before
 * a bill is stamped.
 */
#include "features/loyalty/bill_points.h"
#include <gtest/gtest.h>

namespace {

const LoyaltySettings active{.on = true};

Restaurant restaurant(bool loyaltyOn)
{
    return {.id = "R1", .name = "Annapurna", .country = "IN", .role = "owner", .settings = {{"ly", {{"on", loyaltyOn ? 1 : 0}}}}};
}

// Total and payments are simply set, without lines to add up, so the cases can choose the figures
// that the points follow from.
Bill billOf(BillStatus status, Payments payments)
{
    return {.id = "b1", .number = "A7", .seriesLetter = "A", .status = status, .adjusts = {pointsAdjust(active, 120)}, .payments = std::move(payments),
            .customer = BillCustomer{.id = "c1", .name = "Asha"}, .total = 10000};
}

BillAdjust discount(qint64 paise) { return {.source = AdjustSource::Discount, .value = double(paise), .name = "Staff"}; }

}

TEST(BillPoints, AreStampedOnSavedBills)
{
    const Bill credit = billOf(BillStatus::Credit, {{"cash", 7000}, {"credit", 3000}});
    // What is owed earns nothing unless the advance covers it. Of ₹100 with ₹30 on credit, an
    // advance of ₹20 leaves ₹90 that count, which is 4.5 points and so 4. An unpaid bill counts in
    // full and takes nothing from the advance, whatever its payments say.
    const struct { const char *what; Bill bill; qint64 advance; BillPoints points; qint64 fromWallet; } cases[] = {
        {"credit covered by the advance", credit, 5000, {.earned = 5, .used = 120}, 3000},
        {"credit partly covered", credit, 2000, {.earned = 4, .used = 120}, 2000},
        {"credit not covered", credit, 0, {.earned = 3, .used = 120}, 0},
        {"not paid yet", billOf(BillStatus::Unpaid, {{"credit", 3000}}), 5000, {.earned = 5, .used = 120}, 0},
    };
    for (const auto &c : cases) {
        const Bill stamped = withBillLoyalty(restaurant(true), c.bill, c.advance);
        EXPECT_EQ(stamped.loyalty, c.points) << c.what;
        EXPECT_EQ(stamped.walletUsed, c.fromWallet) << c.what;
    }

    // Stamped first and then robbed of its customer id: stamping again must take off both the
    // points and the wallet part.
    Bill nobodys = withBillLoyalty(restaurant(true), credit, 5000);
    nobodys.customer->id.clear();
    EXPECT_EQ(withBillLoyalty(restaurant(true), nobodys, 5000).loyalty, std::nullopt);
    EXPECT_EQ(withBillLoyalty(restaurant(true), nobodys, 5000).walletUsed, 0);

    const Bill before = credit.withLoyalty(BillPoints{.earned = 9, .used = 1}, 0);
    // With loyalty off the earned points come from the bill before the edit, but the used ones are
    // read anew from the adjustments, so 120 replaces the 1.
    EXPECT_EQ(withBillLoyalty(restaurant(false), credit, 0, before).loyalty, (BillPoints{.earned = 9, .used = 120}));
    EXPECT_EQ(withBillLoyalty(restaurant(false), credit, 0).loyalty, (BillPoints{.used = 120})) << "they have paid for it";
    Bill usual = credit;
    usual.adjusts.clear();
    EXPECT_EQ(withBillLoyalty(restaurant(false), usual, 0).loyalty, std::nullopt);
}

// Of ₹1000 that earned 50 points, or none, by the settings of then.
TEST(BillPoints, OfAnEditedBillFollowItsTotalAndNotTodaysRate)
{
    const Payments cash{{"cash", 100000}}, owed{{"credit", 100000}};
    // With the same customer, points shrink in proportion: 50 × 800 / 1000 is 40, even at today's
    // rate of 0. A larger total at 5 per ₹100 earns 99.95, so 99. Another customer, or a bill that
    // earned 0 because it was owed, gets today's rate: ₹800 at 50 is 400. A bill without a stamp
    // stays without one.
    const struct { const char *what; double rate; std::optional<qint64> earned; Payments paid; qint64 total; const char *customer; std::optional<qint64> now; } cases[] = {
        {"the same", 50, 50, cash, 100000, "c1", 50}, {"less", 50, 50, cash, 80000, "c1", 40}, {"more, at the same rate", 5, 50, cash, 199900, "c1", 99},
        {"from before there were points", 5, {}, cash, 80000, "c1", {}}, {"another customer", 50, 50, cash, 80000, "c2", 400},
        {"it was owed", 50, 0, owed, 80000, "c1", 400}, {"none any more", 0, 50, cash, 80000, "c1", 40},
    };
    for (const auto &c : cases) {
        Restaurant cafe = restaurant(c.rate > 0);
        cafe.settings["ly"].as_object()["ep"] = c.rate;
        Bill before = billOf(BillStatus::Paid, c.paid);
        before.adjusts.clear();
        before.total = 100000;
        // No stamp at all and a stamp of 0 points are different cases, hence the optional.
        before.loyalty = c.earned ? std::optional(BillPoints{.earned = *c.earned}) : std::nullopt;
        Bill after = before;
        after.total = c.total;
        after.payments = {{"cash", c.total}};
        after.customer->id = c.customer;
        EXPECT_EQ(withBillLoyalty(cafe, after, 0, before).loyalty, c.now ? std::optional(BillPoints{.earned = *c.now}) : std::nullopt) << c.what;
    }
}

TEST(BillPoints, StandLastAmongTheAdjustments)
{
    const BillAdjust points = pointsAdjust(active, 120);
    EXPECT_EQ(points, (BillAdjust{.source = AdjustSource::Points, .value = 12000, .name = "Points redeemed (120)", .id = "P120"}));
    EXPECT_EQ(pointsUsed({discount(1), points}), 120);
    // The number of points is read from the id, such as "P120", so a line without one counts as 0
    // whatever its value.
    EXPECT_EQ(pointsUsed({{.source = AdjustSource::Points, .value = 12000, .name = "Points"}}), 0);
    // The new points line replaces the old one and goes to the end; the discounts keep their
    // order. Without a new one the old is just removed.
    EXPECT_EQ(withPointsLine({discount(1), points, discount(2)}, pointsAdjust(active, 5)), (QList<BillAdjust>{discount(1), discount(2), pointsAdjust(active, 5)}));
    EXPECT_EQ(withPointsLine({points, discount(2)}, {}), QList<BillAdjust>{discount(2)});
}

TEST(BillPoints, FollowAChangedCart)
{
    const QList<BillLine> lines{{.id = "L1", .dishId = "d", .name = "Thali", .qty = 1, .price = 25000, .taxRate = 5}};
    // Takes the points on the bill, the points the customer has and the discount in paise, and
    // returns the points that remain.
    const auto after = [&](qint64 redeemed, qint64 held, qint64 off) {
        return pointsUsed(clampPoints(active, lines, {discount(off), pointsAdjust(active, redeemed)}, held));
    };
    EXPECT_EQ(after(200, 500, 5000), 200);
    EXPECT_EQ(after(300, 500, 5000), 200);   // the bill is smaller now
    EXPECT_EQ(after(200, 150, 5000), 150);   // another device used some
    EXPECT_EQ(after(200, 500, 20000), 0);    // 50 are fewer than may be used
    const QList<BillAdjust> worthTwo{discount(20050), {.source = AdjustSource::Points, .value = 40000, .name = "Points", .id = "P200"}};
    // The worth of a point comes from the line itself, as no settings are passed: ₹400 for 200
    // points is ₹2 each. The discount leaves ₹49.50, which holds 24 whole points.
    EXPECT_EQ(pointsUsed(withPointsThatFit(lines, worthTwo)), 24) << "what is left of the bill holds no more";
    EXPECT_EQ(leftBeforePoints(lines, {discount(5000), pointsAdjust(active, 100)}), 20000);
}
