#include "features/billing/bill_math.h"
#include <gtest/gtest.h>

namespace {

BillLine line(double qty, qint64 price, double taxRate = 0, bool taxInclusive = false)
{
    return {.id = "L1", .dishId = "D1", .name = "Dish", .qty = qty, .price = price, .taxRate = taxRate, .taxInclusive = taxInclusive};
}

BillAdjust percent(AdjustSource source, double value, qint64 cap = 0)
{
    return {.source = source, .percent = true, .value = value, .name = "Percent", .cap = cap};
}

BillAdjust fixed(AdjustSource source, double paise)
{
    return {.source = source, .value = paise, .name = "Fixed"};
}

using enum AdjustSource;

}

TEST(BillTotals, OfAFullBill)
{
    const QList<BillLine> lines{
        line(2, 24000, 5),           // 480.00
        line(0.75, 13333, 5),        // 100.00 for 99.9975
        line(3, 8000, 12, true),     // 240.00, its tax inside
        line(1, 4050, 28),           //  40.50
        line(2, 2000),               //  40.00, no tax
    };
    const QList<BillAdjust> adjusts{
        percent(Charge, 5),          // of what the discounts leave, although it comes first
        percent(Offer, 10, 8000),    // 90.05, but no more than 80.00
        fixed(Discount, 5050),
        fixed(Charge, 3000),
        fixed(Points, 2000),
    };
    // 900.50 - 150.50 leave 750.00. Tax: 580.00 × 750/900.5 × 5 % = 24.153 and 40.50 × 750/900.5 × 28 % = 9.445.
    BillTotals expected{
        .subtotal = 90050,
        .discount = 15050,
        .charges = 6750,
        .taxByRate = {{5, 2415}, {28, 944}},
        .roundOff = -9,
        .total = 85100,
        .adjustAmounts = {3750, 8000, 5050, 3000, 2000},
    };
    EXPECT_EQ(computeTotals(lines, adjusts), expected);
    EXPECT_EQ(expected.tax(), 3359);
    expected.total = 85109, expected.roundOff = 0;
    EXPECT_EQ(computeTotals(lines, adjusts, Rounding::Off), expected);
}

TEST(BillTotals, OfNothing)
{
    for (const Rounding rounding : {Rounding::Off, Rounding::Nearest, Rounding::Up, Rounding::Down})
        EXPECT_EQ(computeTotals({}, {}, rounding), BillTotals());
}

TEST(BillTotals, AreRoundedToRupees)
{
    struct { qint64 exact, off, nearest, up, down; } cases[] = {
        {10050, 10050, 10100, 10100, 10000},
        {10049, 10049, 10000, 10100, 10000},
        {10000, 10000, 10000, 10000, 10000},
        {1, 1, 0, 100, 0},
    };
    for (const auto &c : cases) {
        const auto total = [&c](Rounding rounding) {
            const BillTotals totals = computeTotals({line(1, c.exact)}, {}, rounding);
            EXPECT_EQ(totals.roundOff, totals.total - c.exact);
            return totals.total;
        };
        EXPECT_EQ(total(Rounding::Off), c.off);
        EXPECT_EQ(total(Rounding::Nearest), c.nearest);
        EXPECT_EQ(total(Rounding::Up), c.up);
        EXPECT_EQ(total(Rounding::Down), c.down);
    }
}

TEST(BillTotals, TaxOnlyWhatIsLeft)
{
    struct {
        QList<BillLine> lines;
        QList<BillAdjust> adjusts;
        std::vector<TaxAtRate> tax;
    } cases[] = {
        {{line(1, 600, 5), line(1, 400, 5, true)}, {percent(Discount, 10)}, {{5, 27}}},
        {{line(1, 600, 5), line(1, 400, 5)}, {percent(Discount, 60), percent(Offer, 60)}, {}},
        {{line(1, 500, 12), line(1, 100, 5), line(1, 500, 12)}, {}, {{12, 120}, {5, 5}}},
        {{line(1, 5, 5), line(1, 100, -5)}, {}, {}},                                            // 0.25 paise: none
        {{line(1, 1735, 5), line(1, 1450, 5), line(1, 1605, 5)}, {percent(Discount, 5)}, {{5, 228}}},   // exactly 227.5
    };
    for (const auto &c : cases)
        EXPECT_EQ(computeTotals(c.lines, c.adjusts).taxByRate, c.tax);
}

TEST(BillTotals, NeverDiscountMoreThanThereIs)
{
    struct {
        QList<BillLine> lines;
        QList<BillAdjust> adjusts;
        std::vector<qint64> amounts;
        qint64 total;
    } cases[] = {
        {{line(1, 1000)}, {percent(Discount, 60), percent(Points, 60), percent(Charge, 10), fixed(Charge, 100)}, {600, 400, 0, 100}, 100},
        {{line(1, 1000)}, {percent(Offer, 10, 50), fixed(Discount, -5), fixed(Discount, 49.9)}, {50, 0, 49}, 901},
        {{line(1, 1000)}, {fixed(Charge, 1e300), percent(Charge, -5)}, {1LL << 40, 0}, (1LL << 40) + 1000},
        {{line(-1, 1000)}, {fixed(Discount, 100)}, {0}, -1000},
    };
    for (const auto &c : cases) {
        const BillTotals totals = computeTotals(c.lines, c.adjusts, Rounding::Off);
        EXPECT_EQ(totals.adjustAmounts, c.amounts);
        EXPECT_EQ(totals.total, c.total);
    }
}

TEST(BillTotals, TakeHalfAPaisaUp)
{
    EXPECT_EQ(line(0.5, 999).amount(), 500);
    EXPECT_EQ(line(0.145, 100).amount(), 15);   // 14.5, though a real number makes it 14.499…
}
