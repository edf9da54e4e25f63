/*
 * Compares the sums, payments, change and refunds worked out for a bill with the words a cashier
 * reads. The two helpers join the rows into one line, so a single comparison covers their order,
 * labels and amounts. Amounts are in paise, and rows that are totals get a star in front.
 */
#include "features/orders/bill_texts.h"
#include "core/money/money.h"
#include <gtest/gtest.h>

namespace {

const Restaurant cafe{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};

std::string sumsOf(const Bill &bill)
{
    const auto money = [](qint64 paise) { return formatPaise(paise, QString()); };
    QStringList rows;
    for (const BillSum &sum : billSums(bill, cafe, money, money))
        rows << (sum.isTotal ? '*' + sum.label : sum.label) + ' ' + sum.value;
    return rows.join("; ").toStdString();
}

std::string paymentsOf(const Bill &bill)
{
    QStringList rows;
    for (const auto &[name, paise] : paymentRows(bill, [](const QString &id) { return accountNameIn({}, id); }))
        rows << name + ' ' + paiseText(paise);
    return rows.join("; ").toStdString();
}

}

TEST(BillTexts, TellWhatABillComesToAndHowItWasPaid)
{
    Bill bill{.id = "B1", .number = "INV-1", .seriesLetter = "A", .status = BillStatus::Unpaid,
              .lines = {{.id = "L1", .dishId = "tea", .name = "Tea", .price = 10100, .taxRate = 5}},
              .adjusts = {{.source = AdjustSource::Discount, .percent = true, .value = 10, .name = "Happy hour"}, {.source = AdjustSource::Charge, .value = 2000, .name = "Packing"}},
              .total = 11600, .roundOff = 45, .tip = BillTip{.amount = 5000, .split = {{"U1", "Om", 5000}}}};
    // 10% of 10100 paise is 1010, shown as −10.10. The 54 counts bytes, and the minus sign takes
    // three of them in UTF-8.
    EXPECT_EQ(sumsOf(bill).substr(0, 54), "Subtotal 101; Happy hour (10%) −10.10; Packing +20; ");
    // To pay is the total and the tip: 11600 + 5000 = 16600 paise.
    EXPECT_TRUE(sumsOf(bill).ends_with("Round off +0.45; *Total 116; Tip · Om +50; *To pay 166")) << sumsOf(bill);
    bill.status = BillStatus::Voided;
    EXPECT_TRUE(sumsOf(bill).ends_with("*Total 116; Tip · Om +50")) << "nothing is to be paid for a cancelled bill";

    bill.status = BillStatus::Credit;
    // The tip joins its account and the wallet is taken off the credit: cash 1600 + 5000 = 6600,
    // credit 10000 - 4000 = 6000.
    bill.payments = {{"cash", 1600}, {"credit", 10000}};
    bill.tip->account = "cash";
    bill.walletUsed = 4000;
    EXPECT_EQ(paymentsOf(bill), "Cash 66; Wallet 40; Udhar 60");
    bill.cashReceived = 20000;
    EXPECT_EQ(changeGiven(bill), std::nullopt) << "the rest came otherwise";
    bill.payments = {{"cash", 11600}};
    // 20000 received, less 11600 for the bill and 5000 for the tip, leaves 3400.
    EXPECT_EQ(changeGiven(bill), 3400) << "the tip stays here";
}

TEST(BillTexts, TellWhatGoesBackOfACancelledBill)
{
    Bill bill;
    // Its account is what makes money going back to "link" a refund that is due, not something to
    // hand over.
    bill.onlinePayments = {{.id = "pay1", .amount = 67200, .provider = {}, .account = "link"}};
    const auto told = [&bill](const Payments &back) {
        return givingBack(back, bill, [](const QString &id) { return id.toUpper(); }, [](qint64 paise) { return formatPaise(paise, "₹"); }).toStdString();
    };
    EXPECT_EQ(told({{"cash", 9000}}), " · Give back ₹90");
    EXPECT_EQ(told({{"credit", 9000}}), "") << "it was owed, or is in the wallet again";
    EXPECT_EQ(told({{"cash", 9000}, {"upi", 5000}, {"link", 67200}}), " · Give back ₹90 · Give back ₹50 by UPI · Refund due ₹672 by LINK");
}
