/*
 * Takes one finished bill and checks what can be made of it later: kitchen slips, a text and a
 * picture to share, and the rows about the customer's points. The same takeaway lunch is built
 * anew for each test and then changed, mostly by cancelling it or by removing its KOT numbers.
 * Nothing is stored, so the results depend only on the bill and the arguments.
 */
#include "features/loyalty/bill_loyalty.h"
#include "features/selling/saved_bill_slips.h"
#include "features/selling/shared_bill.h"
#include <gtest/gtest.h>

namespace {

const Restaurant cafe{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};

// Two teas at 1500 and half a kilo at 40000 make the total of 23000. The token, 7, differs from
// both KOT numbers, so a mix-up of the two would show.
Bill lunch()
{
    return {.id = "B1", .number = "INV/B 12", .seriesLetter = "B", .seriesNo = 12, .type = OrderType::Takeaway, .createdAt = 1'800'000'000, .token = 7,
            .lines = {{.id = "L1", .dishId = "tea", .name = "Tea", .qty = 2, .price = 1500, .kotNo = 9}, {.id = "L2", .dishId = "halwa", .name = "Halwa", .qty = 0.5, .price = 40000, .kotNo = 4, .unit = "kg"}},
            .payments = {{"cash", 23000}}, .customer = BillCustomer{"C1", "Asha"}, .total = 23000, .kotNos = {4, 9}};
}

}

TEST(SavedBill, TellsTheKitchenByKot)
{
    Bill bill = lunch();
    const QList<KotSlip> slips = kotSlipsOf(bill, true);
    ASSERT_EQ(slips.size(), 2);
    // The slips are sorted by KOT, so the halwa of KOT 4 comes before the tea, which is the first
    // line of the bill.
    EXPECT_EQ(std::pair(slips[0].no, slips[0].lines[0].name), std::pair(4LL, QString("Halwa")));
    EXPECT_TRUE(slips[1].cancelled);
    EXPECT_EQ(cancelSlipMessage(bill), "Print a CANCELLED slip for KOT #4, #9 so the kitchen stops making what is not ready yet.");
    constexpr qint64 threeHours = 3 * 60 * 60;
    // A paid bill counts as being cooked for less than three hours after it was made; at three
    // hours sharp it no longer does. An unpaid one has no such limit.
    EXPECT_TRUE(kitchenMayCook(bill, bill.createdAt + threeHours - 1));
    EXPECT_FALSE(kitchenMayCook(bill, bill.createdAt + threeHours));
    bill.status = BillStatus::Unpaid;
    EXPECT_TRUE(kitchenMayCook(bill, bill.createdAt + threeHours));

    for (BillLine &line : bill.lines)
        line.kotNo = 0;
    // The number for lines without a KOT comes from the bill's own list first and from its token
    // only when that list is empty. With neither a line nor the bill naming a KOT, the kitchen has
    // nothing to cook.
    bill.kotNos = {12};
    EXPECT_EQ(kotSlipsOf(bill, false).value(0).no, 12) << "not its token, which is another guest's KOT";
    bill.kotNos.clear();
    EXPECT_EQ(kotSlipsOf(bill, false).value(0).no, 7);
    EXPECT_FALSE(kitchenMayCook(bill, bill.createdAt));
}

TEST(SavedBill, IsSharedAsTextAndPicture)
{
    SharedBill shared{.restaurant = cafe, .bill = lunch(), .loyalty = SlipLoyalty{.earned = 11, .points = 30}};
    const QString text = shared.text();
    EXPECT_TRUE(text.startsWith("*Cafe*\nBill INV/B 12\n")) << qPrintable(text);
    EXPECT_TRUE(text.contains("Takeaway · Token T007\nCustomer: Asha\n\n2 × Tea — ₹30\n0.5kg × Halwa — ₹200\n\nSubtotal: ₹230\n*Total: ₹230*\nPaid by Cash\n")) << qPrintable(text);
    EXPECT_TRUE(text.endsWith("Points earned: +11\nPoints balance: 30\n\nThank you! Visit again.")) << qPrintable(text);
    // The slash and the space of the number become dashes, as a slash would be read as a folder.
    EXPECT_EQ(shared.fileName(), "INV-B-12.png");
    const QImage picture = shared.picture({});
    EXPECT_EQ(picture.width(), 3 * 380);

    shared.bill.status = BillStatus::Voided;
    EXPECT_TRUE(shared.text().startsWith("*Cafe*\n*CANCELLED*\n"));
    // A cancelled bill drops how it was paid and its points, though the payments and the loyalty
    // data are still set on it.
    EXPECT_FALSE(shared.text().contains("Paid by") || shared.text().contains("Points"));
    shared.bill.lines = QList<BillLine>(300, shared.bill.lines[0]);
    EXPECT_GT(shared.picture({}).height(), 3 * 300 * 20) << "it is as high as it has to be";
}

TEST(SavedBill, TellsItsCustomersPoints)
{
    // Money comes out in whole units without a symbol, so 5000 paise read "50" in the rows below.
    const auto money = [](qint64 paise) { return QString::number(paise / 100); };
    const auto told = [&](const Bill &bill, const LoyaltySettings &settings, qint64 points, qint64 wallet) {
        QStringList rows;
        const BillLoyalty loyalty = billLoyalty(bill, settings, points, wallet, money);
        for (const auto &[label, value] : loyalty.ofBill + loyalty.now)
            rows << label + ' ' + value;
        return rows.join("; ").toStdString();
    };
    Bill bill = lunch();
    EXPECT_EQ(told(bill, {}, 0, 0), "");
    bill.loyalty = BillPoints{.earned = 11};
    bill.adjusts = {{.source = AdjustSource::Points, .value = 5000, .name = "Points redeemed (50)", .id = "P50"}};
    EXPECT_EQ(told(bill, {.on = true}, 30, 0), "Points earned +11; Points redeemed 50 · 50 off; Points balance 30; Worth 30");
    // What the bill earned is still listed, but marked as reversed. The settings are off and the
    // points are 0 now, so the rows for the balance go and only the wallet is left.
    bill.status = BillStatus::Voided;
    EXPECT_EQ(told(bill, {}, 0, 2000), "Points earned 11 · reversed; Points redeemed 50 · 50 off; Wallet balance 20");
}
