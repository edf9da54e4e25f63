/*
 * Checks what delivery apps deduct from orders and how their terms are typed and shown. feesOn
 * works out one bill from its lines, adjustments and total, and platformSummaries adds up such
 * results for each app.
 */
#include "features/billing/platform_fees.h"
#include "features/billing/platform_setup.h"
#include <gtest/gtest.h>

namespace {

BillLine thali(qint64 price, bool inclusive = false)
{
    return {.id = "L1", .dishId = "t", .name = "Thali", .qty = 1, .price = price, .taxRate = 5, .taxInclusive = inclusive};
}

Bill order(const char *platform, const char *name, qint64 total, BillStatus status = BillStatus::Paid)
{
    // With a fixed fee of 100, no tax on it and no tax kept by the app, the payout is simply the
    // total less 100.
    return {.id = "b", .number = "1", .seriesLetter = "A", .status = status, .lines = {thali(total)}, .total = total,
            .platform = BillPlatform{.id = platform, .name = name, .terms = {.fixed = 100, .feeGst = 0, .platformPaysGst = false}}};
}

}

TEST(PlatformFees, AreWorkedOutFromTheBill)
{
    PlatformTerms terms{.commission = 22, .gateway = 1.84, .tds = 1};
    // Commission and tds are taken from the 100000 before tax, the gateway fee from the full
    // 105000. 18% on 22000 + 1932 is 4307.76, rounded to 4308. The payout is 105000 less all five
    // deductions.
    EXPECT_EQ(feesOn(terms, {thali(100000)}, {}, 105000),
              (PlatformFees{.orderValue = 100000, .commission = 22000, .gateway = 1932, .gstOnFees = 4308, .tds = 1000, .gstKept = 5000, .payout = 70760}));
    terms.platformPaysGst = false;
    // The app doesn't keep the tax now, so the payout is 5000 higher.
    EXPECT_EQ(feesOn(terms, {thali(100000)}, {}, 105000).payout, 75760);

    // Prices of 105.00 contain 5.00. Half off leaves 2.50, and packing of 10.00 is part of the order.
    const QList<BillAdjust> adjusts{{.source = AdjustSource::Discount, .percent = true, .value = 50, .name = "Half"},
                                    {.source = AdjustSource::Charge, .value = 1000, .name = "Packing"}};
    // The total is 10500 / 2 + 1000 = 6250. The 250 of tax in it is kept by the app, which leaves
    // 6000.
    EXPECT_EQ(feesOn({.feeGst = 0}, {thali(10500, true)}, adjusts, 6250), (PlatformFees{.orderValue = 6000, .gstKept = 250, .payout = 6000}));
    EXPECT_EQ(feesOn({.feeGst = 0}, {thali(0, true)}, {}, 0), PlatformFees());
}

TEST(PlatformFees, AreSummedByApp)
{
    const QList<Bill> bills{order("s", "Swiggy", 5000), order("z", "Zomat", 4000), order("z", "Zomato", 4000), order("z", "Zomato", 9000, BillStatus::Voided),
                            order("s", "Swiggy", 9000, BillStatus::Open), Bill{.id = "b", .number = "2", .seriesLetter = "A", .total = 9000}};
    // Only paid bills with an app count. They are grouped by id, so both spellings make one entry
    // under the later name, and the fixed fee is charged for each order. The largest amount comes
    // first.
    EXPECT_EQ(platformSummaries(bills), (QList<PlatformSummary>{
        {.name = "Zomato", .orders = 2, .amount = 8000, .fees = {.orderValue = 8000, .fixed = 200, .payout = 7800}},
        {.name = "Swiggy", .orders = 1, .amount = 5000, .fees = {.orderValue = 5000, .fixed = 100, .payout = 4900}},
    }));
}

TEST(PlatformSetup, ReadsAndShowsTerms)
{
    // A blank field means 0%, while text that isn't a plain number from 0 to 100 is refused.
    EXPECT_EQ(parsePlatformPct(" "), 0);
    EXPECT_EQ(parsePlatformPct("1.84"), 1.84);
    for (const char *text : {"100.01", "-1", "nan", "5%"})
        EXPECT_EQ(parsePlatformPct(text), std::nullopt) << text;

    const auto suggested = suggestedPlatforms({{.id = "z", .name = " ZOMATO "}});
    // An app that is already set up isn't suggested again, whatever the case or spaces of its
    // name. The check must stop the test here, since the next line reads the first entry.
    ASSERT_EQ(suggested.size(), 1u);
    EXPECT_EQ(platformTermsLine(suggested[0], "₹"), "Commission 22% · gateway 1.84%");
    EXPECT_EQ(platformTermsLine({.id = "a", .name = "A", .terms = {.fixed = 500, .markup = 10}}, "₹"), "Commission 0% · ₹5/order · prices +10%");
    EXPECT_EQ(platformBrand("Uber Eats"), 0xFF06C167);
    // A known name is found inside a longer one.
    EXPECT_EQ(platformBrand("My Swiggy 2"), 0xFFFC8019);
    EXPECT_EQ(platformBrand("Dine"), std::nullopt);
}
