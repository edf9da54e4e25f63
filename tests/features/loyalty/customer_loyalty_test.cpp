/*
 * Checks the balance a device shows before the server has answered: the stored balance, plus
 * adjustments made by hand, minus points used on bills the server has not settled. Points that a
 * bill earns are not added here; they arrive with the stored balance.
 */
#include "features/loyalty/customer_loyalty.h"
#include "core/db/docs.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

TEST(CustomerLoyalty, PointsUsedComeOffAtOnceAndEarnedOnesComeFromTheServer)
{
    OpenTx open;
    Tx &tx = open;
    const auto pointsOf = [&](const char *customer) { return loyaltyNow(tx, {}, "R1").value(customer).points; };
    putDoc(tx, "R1", "loy", "asha", R"({"p":120,"v":3})", {.seq = 4});
    adjustPoints(tx, {}, "R1", "asha", -20, " gift ");
    adjustPoints(tx, {}, "R1", "om", 15, "");
    // An adjustment of 0 leaves no entry, as the whole board is compared below.
    adjustPoints(tx, {}, "R1", "nobody", 0, "");
    EXPECT_EQ(pointsOf("asha"), 100);
    EXPECT_EQ(loyaltyNow(tx, {}, "R1"), (LoyaltyByCustomer{{"asha", {.points = 100, .visits = 3}}, {"om", {.points = 15}}}));

    // "ly" holds points earned and used. A paid bill takes its 30 points only while its seq is 0;
    // an unpaid one does so even with a seq. A void bill, one without used points or one without a
    // customer takes none.
    for (const auto &[bill, seq, left] : {std::tuple(R"({"s":"u","ly":[5,30],"cu":["asha"]})", 0, 70),
                                          {R"({"s":"v","ly":[5,30],"cu":["asha"]})", 0, 100},
                                          {R"({"s":"p","ly":[5,30],"cu":["asha"]})", 0, 70},
                                          {R"({"s":"p","ly":[5,30],"cu":["asha"],"eh":[]})", 0, 100},
                                          {R"({"s":"p","ly":[5,30],"cu":["asha"]})", 9, 100},
                                          {R"({"s":"u","ly":[5,30],"cu":["asha"]})", 9, 70},
                                          {R"({"s":"u","ly":[5],"cu":["asha"]})", 0, 100},
                                          {R"({"s":"u","ly":[5,30]})", 0, 100}}) {
        // Each row overwrites the same bill, so the rows do not add up.
        putDoc(tx, "R1", "order", "b1", bill, {.seq = seq});
        EXPECT_EQ(pointsOf("asha"), left) << bill << seq;
    }
}
