/*
 * Checks the arithmetic and the matching of offers on a bill. A book of rules is narrowed down to
 * those that fit the bill, the day, the order type and the customer; these become adjustments,
 * which are then merged with the ones already in the cart. The functions take the date as an
 * argument, so results don't depend on the day of the run. Line prices and amounts off are in
 * hundredths, while rule values are in whole currency units.
 */
#include "features/offers/offer_engine.h"
#include <gtest/gtest.h>

namespace {

// Day 7 in Qt's numbering, which the weekday limits below use.
const QDate sunday(2025, 6, 1);

BillLine line(const char *dish, double qty, qint64 price) { return {.id = "L1", .dishId = dish, .name = dish, .qty = qty, .price = price}; }

BillAdjust adjust(const char *id, AdjustSource source = AdjustSource::Offer, double value = 100)
{
    return {.source = source, .value = value, .name = id, .id = id};
}

QStringList idsOf(const QList<BillAdjust> &adjusts)
{
    // An adjustment without an id, as typed by hand, shows up as "-".
    QStringList ids;
    for (const BillAdjust &each : adjusts)
        ids << each.id.value_or("-");
    return ids;
}

}

TEST(OfferEngine, TakesOffWhatEachDealGives)
{
    // Only whole units count, so 2.9 gives two and the list has seven: 300, 250, 200, 200, 150,
    // 100, 90. Buying 2 to get 1 frees the third of each full group from the dearest down, 200 and
    // 100, which makes 300.
    const QList<BillLine> spread{line("A", 1, 300), line("B", 1, 250), line("A", 2.9, 200), line("A", 1, 150), line("B", 1, 100), line("A", 1, 90)};
    const Offer buy2{.type = OfferType::BuyXGetY, .buyQty = 2, .items = {"A", "B"}};
    // Three units of A earn one B, the cheaper at 80. Eight units would earn four, but there are
    // only two, so 120 + 80 = 200 comes off.
    const Offer buy2OfA{.type = OfferType::BuyXGetY, .buyQty = 2, .items = {"A"}, .gets = {"B"}};
    // A is on both sides here, and one unit can't be both bought and free. With A at 100 and B at
    // 200, A has to be the bought one, so the dearer B is free.
    const Offer buyAGetAny{.type = OfferType::BuyXGetY, .items = {"A"}, .gets = {"A", "B"}};
    // Seven units hold two full groups of three with two free in each, so 400 comes off and the
    // seventh unit is paid.
    const Offer buy1Get2{.type = OfferType::BuyXGetY, .getQty = 2, .items = {"A"}, .gets = {"A"}};
    // Combos are made from the dearest units first. Four A at 250, 250, 200 and 200 with three B
    // at 150 make combos worth 400, 400 and 350, which at 300 each saves 100 + 100 + 50. A combo
    // that costs more than its dishes takes off 0 rather than adding to the bill.
    const Offer combo{.type = OfferType::ComboPrice, .amount = Amount::Fixed, .value = 300, .items = {"A", "B"}};
    // No items means every dish: 10 % of 37035 is 3703.5, rounded up to 3704. A fixed amount is
    // per unit, so half a unit gets 25, and it stops at the price of the dish.
    const Offer tenth{.type = OfferType::ItemDiscount, .value = 10}, fifty{.type = OfferType::ItemDiscount, .amount = Amount::Fixed, .value = 50, .items = {"A"}};
    // One unit is free even if the line has more, and C at 100 is passed over because the offer
    // doesn't name it.
    const Offer freeDish{.type = OfferType::FreeItem, .items = {"A", "B"}};

    // In the last case 2^62 + 2^62 is one more than a qint64 can hold, and 1e300 units don't fit
    // either. The answer must still be 0.
    const struct { const char *what; qint64 off, expected; } cases[] = {
        {"10 % of 370.35", itemDiscountOff(tenth, {line("A", 3, 12345)}), 3704},
        {"50 off half a unit", itemDiscountOff(fifty, {line("A", 0.5, 8000), line("B", 1, 9000)}), 2500},
        {"50 off what costs 30", itemDiscountOff(fifty, {line("A", 1, 3000)}), 3000},
        {"buy 2 get 1, seven units", buyGetOff(buy2, spread), 300},
        {"buy 1 get 2 of the same", buyGetOff(buy1Get2, {line("A", 7, 100)}), 400},
        {"buy 2 of A get a B", buyGetOff(buy2OfA, {line("A", 3, 500), line("B", 1, 120), line("B", 1, 80)}), 80},
        {"more free than there are", buyGetOff(buy2OfA, {line("A", 8, 500), line("B", 1, 120), line("B", 1, 80)}), 200},
        {"a unit is bought or free", buyGetOff(buyAGetAny, {line("A", 1, 300)}), 0},
        {"the cheaper of two", buyGetOff(buyAGetAny, {line("A", 1, 300), line("A", 1, 200)}), 200},
        {"the dearer one, for the other is bought", buyGetOff(buyAGetAny, {line("A", 1, 100), line("B", 1, 200)}), 200},
        {"two pairs of five", buyGetOff(buyAGetAny, {line("A", 3, 300), line("B", 2, 200)}), 400},
        {"nothing to buy", buyGetOff({.type = OfferType::BuyXGetY}, spread), 0},
        {"one combo", comboOff(combo, {line("A", 2, 25000), line("A", 1, 20000), line("B", 1, 15000)}), 10000},
        {"combos of different worth", comboOff(combo, {line("A", 2, 25000), line("A", 2, 20000), line("B", 3, 15000)}), 25000},
        {"a combo dearer than its dishes", comboOff(combo, {line("A", 1, 10000), line("B", 1, 15000)}), 0},
        {"half a combo", comboOff(combo, {line("A", 2, 25000)}), 0},
        {"the cheapest is free", freeItemOff(freeDish, {line("A", 1, 500), line("B", 2, 300), line("C", 1, 100)}), 300},
        {"no whole unit is free", freeItemOff(freeDish, {line("A", 0.75, 500)}), 0},
        {"absurd quantities", buyGetOff({.buyQty = 1LL << 62, .getQty = 1LL << 62, .items = {"A"}}, {line("A", 1e300, 100)}), 0},
    };
    for (const auto &c : cases)
        EXPECT_EQ(c.off, c.expected) << c.what;
}

TEST(OfferEngine, PicksTheRulesThatMatch)
{
    const Offer plain{.id = "o", .name = "Ten", .value = 10};
    // Copies the plain offer and sets one field through a member pointer, so each case differs
    // from a matching offer in a single way.
    const auto change = [&](auto field, auto value) { Offer offer = plain; offer.*field = value; return offer; };
    const struct { const char *what; Offer offer; qint64 price; bool matches; } cases[] = {
        {"everything left open", plain, 100, true},
        {"paused", change(&Offer::active, false), 100, false},
        {"another order type", change(&Offer::orderTypes, OrderTypes{OrderType::Delivery}), 100, false},
        {"on Sundays", change(&Offer::days, Weekdays{7}), 100, true},
        {"on Mondays", change(&Offer::days, Weekdays{1}), 100, false},
        {"just below the smallest bill", change(&Offer::minBill, 500), 49999, false},
        {"the smallest bill", change(&Offer::minBill, 500), 50000, true},
        {"nothing off", change(&Offer::value, 0), 100, false},
        {"for advances, without a customer", change(&Offer::audience, Audience::Wallet), 100, false},
    };
    // One offer gives either no adjustment or one, so the count can be compared with the bool.
    for (const auto &c : cases)
        EXPECT_EQ(autoAdjusts({.offers = {c.offer}}, {}, {line("A", 1, c.price)}, sunday, OrderType::Billing).size(), c.matches) << c.what;

    const OfferBook book{
        .offers = {{.id = "o", .name = "99 off", .amount = Amount::Fixed, .value = 99.99}},
        .charges = {{.id = "c", .name = "Service", .value = 5, .automatic = true, .orderTypes = {OrderType::DineIn}},
                    {.id = "h", .name = "By hand", .value = 5, .orderTypes = {OrderType::DineIn}}},
        .discounts = {{.id = "d", .name = "Staff", .value = 20, .automatic = true, .orderTypes = {OrderType::DineIn}}},
    };
    // Offers come before charges. The fixed 99.99 turns into 9999 hundredths while the percentage
    // stays 5. "h" is missing because it isn't automatic, and "d" because discounts are not added
    // by themselves, even when marked automatic.
    EXPECT_EQ(autoAdjusts(book, {}, {line("A", 1, 100)}, sunday, OrderType::DineIn), (QList<BillAdjust>{
        {.source = AdjustSource::Offer, .value = 9999, .name = "99 off", .id = "o"},
        {.source = AdjustSource::Charge, .percent = true, .value = 5, .name = "Service", .id = "c"},
    }));
    // An empty bill gets nothing, not even the automatic charge.
    EXPECT_TRUE(autoAdjusts(book, {}, {}, sunday, OrderType::DineIn).isEmpty());
    EXPECT_EQ(autoRuleIds(book), (RuleIds{"c", "o"}));
}

TEST(OfferEngine, KnowsItsAudience)
{
    const auto offerFor = [](Audience audience) { return Offer{.audience = audience, .minVisits = 2}; };
    EXPECT_TRUE(inAudience(offerFor(Audience::Everyone), {}, sunday));
    // There is a customer here, but without a known birthday nobody can be near it.
    EXPECT_FALSE(inAudience(offerFor(Audience::Birthday), OfferCustomer{}, sunday));
    EXPECT_FALSE(inAudience(offerFor(Audience::Visits), OfferCustomer{.visits = 1}, sunday));
    EXPECT_TRUE(inAudience(offerFor(Audience::Visits), OfferCustomer{.visits = 2}, sunday));
    EXPECT_FALSE(inAudience(offerFor(Audience::Wallet), OfferCustomer{}, sunday));
    EXPECT_TRUE(inAudience(offerFor(Audience::Wallet), OfferCustomer{.advance = 1}, sunday));

    // The window is three days on either side and crosses the new year: 30 December is three days
    // before 2 January. In 2025, which has no 29 February, the birthday counts as 1 March, so 26
    // February and 4 March are the outermost days.
    const DayOfYear newYear{.month = 1, .day = 2}, leapDay{.month = 2, .day = 29}, silvester{.month = 12, .day = 31};
    const struct { DayOfYear birthday; QDate today; bool isNear; } cases[] = {
        {newYear, {2024, 12, 30}, true},  {{.month = 1, .day = 3}, {2024, 12, 30}, false}, {silvester, {2025, 1, 3}, true}, {silvester, {2025, 1, 4}, false},
        {leapDay, {2025, 2, 26}, true},   {leapDay, {2025, 2, 25}, false},                 {leapDay, {2025, 3, 4}, true},   {leapDay, {2025, 3, 5}, false},
    };
    for (const auto &c : cases)
        EXPECT_EQ(inBirthdayWeek(c.birthday, c.today), c.isNear) << c.today.toString().toStdString();
}

TEST(OfferEngine, LeavesTheCashiersOwnAdjustmentsAlone)
{
    const QList<BillAdjust> cart{adjust("staff", AdjustSource::Discount), adjust("x"), adjust("P50", AdjustSource::Points),
                                 {.source = AdjustSource::Charge, .value = 500, .name = "Typed"}};
    const QList<BillAdjust> autos{adjust("x"), adjust("y", AdjustSource::Charge)};
    // The third argument holds the ids of automatic rules, and the fourth those that must stay
    // off. The x in the cart is taken out and not put back, y is added after the cashier's own,
    // and points stay last.
    EXPECT_EQ(idsOf(withAuto(cart, autos, {"x", "y"}, {"x"})), (QStringList{"staff", "-", "y", "P50"}));
    EXPECT_EQ(idsOf(withAuto(cart, autos, {"x", "y"}, {})), (QStringList{"staff", "-", "x", "y", "P50"}));
}
