/*
 * Checks the printed text of a bill by rendering it to printer bytes and reading those bytes back
 * as a slip. bill() builds the content with totals from computeTotals, a test changes the fields
 * it is about, and printed() runs billTicket and the decoder, failing on faults that the decoder
 * reports. One test compares the whole slip to fix order and spacing; most others pick lines with
 * linesWith, so they hold when unrelated parts of the layout change. Amounts go in as hundredths,
 * so 12000 prints as 120.
 */
#include "features/billing/bill_math.h"
#include "features/orders/bill_texts.h"
#include "features/printing/bill_ticket.h"
#include "features/printing/escpos.h"
#include "support/printer/printed_slip.h"
#include <QDateTime>
#include <gtest/gtest.h>

namespace {

// Built from local time, so the slip should tell 1:05 PM in whatever time zone the test runs.
const qint64 afternoon = QDateTime(QDate(2026, 3, 5), QTime(13, 5)).toSecsSinceEpoch();

Restaurant restaurant(const std::string &settings = R"({"rp":{"gst":"29ABCDE1234F1Z5","addr":"12 MG Road"},"upi":{"ac":"upi1"}})")
{
    return {.id = "R1", .name = "Annapurna", .country = "IN", .role = "owner", .settings = parseJsonObject(settings)};
}

// The name also serves as line id and dish id, so two lines of one bill need different names to
// stay distinct.
BillLine line(const QString &name, double qty, qint64 price, double taxRate = 0)
{
    return {.id = name, .dishId = name, .name = name, .qty = qty, .price = price, .taxRate = taxRate};
}

// The status follows from the payments: none makes the bill unpaid, anything else paid, whether or
// not the sum reaches the total. A test that needs another state sets it afterwards.
BillSlip bill(const QList<BillLine> &lines, const Payments &payments = {}, const QList<BillAdjust> &adjusts = {})
{
    const BillTotals totals = computeTotals(lines, adjusts);
    return {.bill = {.id = "B1", .number = "INV-012", .seriesLetter = "A", .type = OrderType::DineIn, .createdAt = afternoon,
                     .status = payments.isEmpty() ? BillStatus::Unpaid : BillStatus::Paid, .lines = lines, .adjusts = adjusts,
                     .payments = payments, .total = totals.total, .roundOff = totals.roundOff},
            .accountNames = {{"cash", "Cash"}, {"upi1", "UPI"}}};
}

// The bytes have to be decoded with the same paper width they were written for, since the width
// decides the columns: 32 on 58 mm and 48 on 80 mm.
PrintedSlip printed(const BillSlip &content, int mm = 58, const Restaurant &owner = restaurant())
{
    EscPos slip({.mm = mm, .autoCut = true});
    billTicket(slip, owner, content);
    const PrintedSlip printed = printedSlip(slip.bytes(), mm);
    EXPECT_EQ(printed.faults, QStringList());
    return printed;
}

// The lines that hold one of these texts.
std::string linesWith(const QStringList &texts, const PrintedSlip &slip)
{
    QStringList found;
    for (const QString &line : slip.text.split('\n')) {
        // The match is case-sensitive and takes a line once, even if several texts are in it. Runs
        // of spaces shrink to one, so padding plays no part in the expected strings.
        if (std::ranges::any_of(texts, [&](const QString &text) { return line.contains(text); }))
            found << line.simplified();
    }
    return found.join(" / ").toStdString();
}

}

TEST(BillTicket, TellsTheWholeBill)
{
    // Dishes come to 240 + 340.50 = 580.50, and the offer takes 10%, 58.05. Tax is 5% of the
    // remaining 522.45, printed as two halves of 13.06; the packing charge carries none. 522.45 +
    // 20 + 26.12 = 568.57, so 0.43 of rounding leads to 569, and 1,000 in cash gives 431 back.
    BillSlip content = bill({line("Masala Dosa", 2, 12000, 5), line("Paneer Butter Masala", 1, 34050, 5)}, {{"cash", 56900}},
                            {{.source = AdjustSource::Offer, .percent = true, .value = 10, .name = "Happy hour"},
                             {.source = AdjustSource::Charge, .value = 2000, .name = "Packing"}});
    content.bill.lines[0].note = "Less spicy";
    content.bill.lines[1].variant = "Half";
    content.bill.cashReceived = 100000;
    content.bill.tableLabel = "T4";
    content.bill.token = 7;
    content.bill.billedBy = Actor{"U1", "Ravi"};
    const std::string expected = R"(       Annapurna
           12 MG Road
     GSTIN: 29ABCDE1234F1Z5

          TAX INVOICE
--------------------------------
Bill No: INV-012      05/03/2026
Dine-in | Table T4       1:05 PM
Token: T007      Billed by: Ravi
--------------------------------
Item                      Amount
--------------------------------
Masala Dosa
  2 x 120                    240
  - Less spicy
Paneer Butter Masala (Half)
  1 x 340.50              340.50
--------------------------------
Subtotal                  580.50
Happy hour (10%)          -58.05
Packing                      +20
CGST @ 2.5%                13.06
SGST @ 2.5%                13.06
Round off                  +0.43
================================
TOTAL     Rs.569
================================
You saved Rs.58.05 on this bill
Paid by                     Cash
Cash received              1,000
Change                       431

)";
    EXPECT_EQ(printed(content).text.toStdString(), expected);
    EXPECT_EQ(billTime(afternoon), "1:05 PM") << "the screen tells the same time";
}

TEST(BillTicket, AsksForWhatIsStillToPay)
{
    BillSlip content = bill({line("Thali", 5, 21000)});
    content.upiId = "annapurna@okbank";
    EXPECT_EQ(linesWith({"PENDING", "Scan", "@"}, printed(content)), "PAYMENT PENDING / Scan to pay Rs.1,050 with UPI / annapurna@okbank");
    BillSlip inPart = content;
    // 1,050 less the 1,000 already taken leaves 50, and the code has to ask for that rest, not for
    // the total.
    inPart.paidAlready = {{"cash", 100000}};             // at the door, while a roti was added
    inPart.accountNames = {{"cash", "Cash"}};
    EXPECT_EQ(linesWith({"Paid", "LEFT", "PENDING", "Scan"}, printed(inPart)), "Paid by Cash 1,000 / LEFT TO PAY Rs.50 / PAYMENT PENDING / Scan to pay Rs.50 with UPI");
    content.bill.tip = BillTip{.amount = 5000};
    const PrintedSlip withTip = printed(content);
    EXPECT_EQ(linesWith({"Tip", "TO PAY", "Scan"}, withTip), "Tip 50 / TO PAY Rs.1,100 / Scan to pay Rs.1,100 with UPI");
    // The handle's @ is percent-encoded, and the amount has two decimals without grouping, unlike
    // the printed Rs.1,100. It includes the tip: 1,050 + 50.
    EXPECT_EQ(withTip.codes, QStringList("upi://pay?pa=annapurna%40okbank&pn=Annapurna&am=1100.00&cu=INR&tn=INV-012"));

    content.payUrl = "https://annapurna.example/b/b1";
    content.feedbackUrl = "https://annapurna.example/f?b=INV-012";
    // With a tip the UPI code stays although a link is there. Once the tip is gone, the link takes
    // its place.
    EXPECT_EQ(linesWith({"TO PAY", "Scan"}, printed(content)), "TO PAY Rs.1,100 / Scan to pay Rs.1,100 with UPI") << "the link takes no tip";
    content.bill.tip.reset();
    const PrintedSlip online = printed(content);
    EXPECT_EQ(linesWith({"Scan", "UPI", "Rate"}, online), "Scan to pay Rs.1,050 online / UPI or card / Rate your visit");
    // Payment comes first and feedback second, in the order in which the codes stand on the paper.
    EXPECT_EQ(online.codes, QStringList({*content.payUrl, *content.feedbackUrl}));
}

TEST(BillTicket, TellsHowItWasPaid)
{
    BillSlip split = bill({line("Thali", 5, 21000)}, {{"upi1", 50000}, {"cash", 55000}});
    split.upiId = "annapurna@okbank";
    // The tip is added to the account that took it: 500 + 20 = 520 by UPI. The code asks for that
    // share, not for the 1,070 of the whole bill.
    split.bill.tip = BillTip{.amount = 2000, .account = "upi1"};
    EXPECT_EQ(linesWith({"Paid", "PAID", "UPI", "Cash"}, printed(split)), "PAID Rs.1,070 / Paid by / UPI 520 / Cash 550 / Scan to pay Rs.520 with UPI");
    BillSlip cash = bill({line("Thali", 5, 21000)}, {{"cash", 105000}});
    cash.upiId = "annapurna@okbank";
    cash.loyalty = SlipLoyalty{.earned = 5, .used = 20, .points = 85, .wallet = 5000};
    // "UPI" would also match the line under a code, so its absence shows that a bill settled in
    // cash asks for no UPI payment, although the slip has a UPI id.
    EXPECT_EQ(linesWith({"Paid", "UPI", "Points", "Wallet"}, printed(cash)), "Paid by Cash / Points used 20 / Points earned 5 / Points balance 85 / Wallet balance 50");
}

TEST(BillTicket, OfACancelledBillIsWorthNothing)
{
    // The bill gets a discount, a tip, a UPI id, a feedback link and points on purpose, so that
    // the test can show each of them missing from the cancelled slip.
    BillSlip content = bill({line("Thali", 5, 21000)}, {{"upi1", 105000}}, {{.value = 1000, .name = "Regular"}});
    content.bill.status = BillStatus::Voided;
    content.bill.voidedAt = afternoon;
    content.bill.voidedBy = Actor{"U1", "Ravi"};
    content.bill.voidReason = " wrong table ";
    content.bill.tip = BillTip{.amount = 5000};
    content.upiId = "annapurna@okbank";
    content.feedbackUrl = "https://annapurna.example/f";
    content.loyalty = SlipLoyalty{.earned = 5};
    const PrintedSlip slip = printed(content, 80);
    // The cancelled block stands above everything else, even the restaurant's name. Its bar fills
    // the 48 columns of 80 mm paper.
    EXPECT_TRUE(slip.text.startsWith(QString(48, 'X') + "\n         ***CANCELLED***\n           05/03/2026 1:05 PM by Ravi\n"));
    // The reason is printed without its outer spaces, and how the bill was paid stays readable.
    EXPECT_EQ(linesWith({"Reason", "valid", "Tip", "saved", "Points", "Scan", "visit", "Paid"}, slip), "Reason: wrong table / Not valid for payment / Paid by UPI");
}

TEST(BillTicket, TaxesAndAmountsFollowTheCountry)
{
    // Rates are listed from low to high, not in the order of the lines. 18% of 100.06 is 18.01,
    // which does not halve evenly, so SGST takes the odd hundredth: 9 and 9.01.
    const BillSlip taxed = bill({line("Cake", 1, 10006, 18), line("Tea", 1, 10000, 5)}, {{"cash", 22300}});
    EXPECT_EQ(linesWith({"GST @", "TAX"}, printed(taxed)), "TAX INVOICE / CGST @ 2.5% 2.50 / SGST @ 2.5% 2.50 / CGST @ 9% 9 / SGST @ 9% 9.01");

    Restaurant abroad = restaurant(R"({"cur":"EUR"})");
    abroad.country = "DE";
    // Outside India the tax is one line: 19% of 12,345.60 is 2,345.66. The total of 14,691.26 is
    // printed rounded as 14,691.
    const BillSlip large = bill({line("Banquet", 1, 1234560, 19)}, {{"cash", 1469126}});
    EXPECT_EQ(linesWith({"Banquet", "Tax", "TAX", "TOTAL"}, printed(large, 80, abroad)), "Banquet x1 12,345.60 12,345.60 / Tax @ 19% 2,345.66 / TOTAL EUR 14,691");
}

TEST(BillTicket, ShowsWhatTheRestaurantWants)
{
    BillSlip content = bill({line("Thali", 1, 21000)}, {{"cash", 21000}});
    content.bill.billedBy = Actor{"U1", "Ravi"};
    content.bill.servedBy = Actor{"U2", "Meena"};
    content.bill.token = 7;
    content.bill.customer = BillCustomer{.id = "C1", .name = "Asha", .phone = "98765", .address = "Flat 12"};
    const QStringList parts{"Annapurna", "Token", "by:", "Asha", "98765", "Flat", "Ph"};
    // Both are fragments that get their braces at the call. served, cphone and caddr have to be
    // switched on: none leaves them out and they do not print. The other parts appear unless a 0
    // hides them.
    const std::string all = R"("rb":{"served":1,"cphone":1,"caddr":1},"rp":{"ph":"080 1234"})", none = R"("rb":{"name":0,"token":0,"billed":0,"cname":0,"phone":0},"rp":{"ph":"1"})";
    EXPECT_EQ(linesWith(parts, printed(content, 80, restaurant('{' + all + '}'))),
              "Annapurna / Ph: 080 1234 / Token: T007 Billed by: Ravi / Served by: Meena / Customer: Asha / Phone: 98765 / Flat 12");
    EXPECT_EQ(linesWith(parts, printed(content, 80, restaurant('{' + none + '}'))), "");
    // The delivery's address replaces the customer's own, which would otherwise show as a separate
    // "Flat 12" line.
    content.delivery = SlipDelivery{.address = "Flat 12, Sunrise Apartments, Indiranagar"};
    EXPECT_EQ(linesWith({"Delivery", "Flat", "Indira"}, printed(content, 58, restaurant('{' + all + '}'))), "Delivery / Address: Flat 12, Sunrise / Apartments, Indiranagar");
}

TEST(BillTicket, IsLargeWhereThatFits)
{
    // Looks for the command for double width and height directly before the text. Large letters
    // halve the columns, to 24 on 80 mm and 16 on 58 mm, so the 17 letters of the name fit the
    // wider paper alone.
    const auto isLarge = [](const QByteArray &text, qint64 total, int mm) {
        Restaurant owner = restaurant();
        owner.name = "Seventeen letters";
        EscPos slip({.mm = mm});
        billTicket(slip, owner, bill({line("Banquet", 1, total)}, {{"cash", total}}));
        return slip.bytes().contains("\x1D!\x11" + text);
    };
    EXPECT_TRUE(isLarge("Seventeen letters", 100, 80));
    EXPECT_FALSE(isLarge("Seventeen letters", 100, 58));
    // TOTAL, a space and Rs.12,34,56,78,901 take 5 + 1 + 18 = 24 columns, an exact fit. The next
    // amount needs 26.
    EXPECT_TRUE(isLarge("TOTAL", 12'34'56'78'901'00, 80));
    EXPECT_FALSE(isLarge("TOTAL", 1'23'45'67'89'012'00, 80));
    // Rs.99,999 makes 15 of 16 columns, while Rs.1,00,000 would make 17.
    EXPECT_TRUE(isLarge("TOTAL", 99'999'00, 58));
    EXPECT_FALSE(isLarge("TOTAL", 1'00'000'00, 58));
}
