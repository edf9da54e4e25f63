/*
 * Builds whole reports from made-up bills and compares their sheets with figures worked out by
 * hand or with the summaries of the reports. The helpers line and bill make bills whose totals
 * come from the billing code, with changes one afterwards, and march supplies the menu, customers
 * and names around them. To compare, shown turns rows into text with a bar between cells, and
 * sumOf adds up a column in paise. The last test builds each kind of report in each format it
 * allows, to find rows and notes that don't fit.
 */
#include "features/billing/platform_fees.h"
#include "features/exports/build_report.h"
#include "features/reports/breakdowns.h"
#include <QDateTime>
#include <cmath>
#include <gtest/gtest.h>
#include <random>

namespace {

constexpr auto gstin = "27AAPFU0939F1ZV";

// The dish serves as id and name at once, so "Dosa" finds its entry in march's menu and other
// dishes find none. Prices are in paise: 10000 is ₹100.
BillLine line(const QString &dish, qint64 price, double rate = 5, bool inclusive = false, double qty = 1)
{
    return {.id = dish, .dishId = dish, .name = dish, .qty = qty, .price = price, .taxRate = rate, .taxInclusive = inclusive};
}

// The total, the round-off and a cash payment of the full amount are worked out here. Whoever
// changes the lines later must set these too.
Bill bill(int number, const QList<BillLine> &lines, const QList<BillAdjust> &adjusts = {}, int day = 5, int hour = 12)
{
    const BillTotals totals = computeTotals(lines, adjusts);
    return {.id = QString::number(number),
            .number = "INV-" + QString::number(number),
            .seriesLetter = "A",
            .seriesNo = number,
            .businessDay = 20260300 + day,
            .createdAt = QDateTime(QDate(2026, 3, day), QTime(hour, 7)).toSecsSinceEpoch(),
            .lines = lines,
            .adjusts = adjusts,
            .payments = {{"cash", totals.total}},
            .total = totals.total,
            .roundOff = totals.roundOff};
}

// Works on a copy and doesn't compute the totals anew.
Bill with(Bill bill, auto change)
{
    change(bill);
    return bill;
}

ExportContext march()
{
    ExportContext context{.restaurant = "Asha Bhavan", .range = {20260301, 20260331}, .state = *indianStateByCode("27"), .gstin = gstin, .menu = Menu(),
                          .accountNames = {{"cash", "Cash"}, {"upi", "UPI"}, {"credit", "Credit"}}, .generated = QDateTime(QDate(2026, 4, 1), QTime(9, 5)),
                          .site = "tillora.example"};
    context.menu->categories.add({.id = "south", .name = "South"});
    context.menu->dishes.add({.id = "Dosa", .name = "Dosa", .categoryId = "south", .hsn = "210690"});
    // The GSTIN is in small letters on purpose, and the one of "typo" lacks its last character, so
    // that customer must count as unregistered.
    context.customers.add({.id = "firm", .name = "Firm", .gstin = QString(gstin).toLower(), .balance = 5000});
    context.customers.add({.id = "typo", .name = "Typo", .gstin = "27AAPFU0939F1Z"});
    return context;
}

// The result points into the document, which has to live as long as it is used.
const XlsxSheet &sheetOf(const ReportDoc &doc, const QString &name)
{
    const auto sheet = std::ranges::find(doc.sheets, name, &XlsxSheet::name);
    if (sheet == doc.sheets.end())
        throw std::runtime_error("no sheet " + name.toStdString());
    return *sheet;
}

QStringList namesOf(const ReportDoc &doc)
{
    QStringList names;
    for (const XlsxSheet &sheet : doc.sheets)
        names << sheet.name;
    return names;
}

QString textOf(const XlsxCell &cell)
{
    if (const auto *text = std::get_if<QString>(&cell))
        return *text;
    if (const auto *whole = std::get_if<qint64>(&cell))
        return QString::number(*whole);
    if (const auto *real = std::get_if<double>(&cell))
        return QString::number(*real, 'f', 2);
    // An empty cell gives "-" and an empty text gives nothing, so the expected texts below tell
    // the two apart.
    return "-";
}

std::string shown(const QList<XlsxRow> &rows)
{
    QStringList lines;
    for (const XlsxRow &row : rows) {
        QStringList cells;
        for (const XlsxCell &cell : row)
            cells << textOf(cell);
        lines << cells.join('|');
    }
    return lines.join('\n').toStdString();
}

std::string shown(const ReportDoc &doc, const QString &sheet) { return shown(sheetOf(doc, sheet).rows); }

// Rounds because a rupee amount such as 20.20 has no exact double. Cells without a real number
// count as 0.
qint64 paise(const XlsxCell &cell) { return std::holds_alternative<double>(cell) ? std::llround(std::get<double>(cell) * 100) : 0; }

// What a column's rows come to. Its total says the same, where there is one.
qint64 sumOf(const ReportDoc &doc, const QString &name, const QString &column)
{
    const XlsxSheet &sheet = sheetOf(doc, name);
    const qsizetype place = sheet.columns.indexOf(column);
    EXPECT_GE(place, 0) << qPrintable(column);
    qint64 sum = 0;
    // The bill register lists cancelled bills but leaves them out of its total, so they are
    // skipped here by the ninth column, the status.
    for (const XlsxRow &row : sheet.rows)
        sum += sheet.name == "Bills" && textOf(row[8]) == "Cancelled" ? 0 : paise(row[place]);
    if (sheet.totals && std::holds_alternative<double>(sheet.totals->value(place)))
        EXPECT_EQ(paise(sheet.totals->value(place)), sum) << qPrintable(name + ' ' + column);
    return sum;
}

QList<Bill> randomMonth()
{
    // The fixed seed gives the same bills on each run of a build, so a failure can be repeated.
    std::mt19937 numbers(1947);
    const auto below = [&numbers](int end) { return int(numbers() % unsigned(end)); };
    QList<Bill> bills;
    for (int i = 1; i <= 1500; ++i) {
        QList<BillLine> lines;
        // The limit is drawn anew on each pass, so a bill has one to four lines, and short ones
        // are more frequent. A price runs from 100 to 30099 paise and a quantity from 0.25 to
        // 2.25.
        for (int n = 0; n <= below(4); ++n)
            lines << line(std::array{"Dosa", "Tea", "Water"}[size_t(below(3))], 100 + below(30000), std::array{0.0, 5.0, 18.0}[size_t(below(3))], below(2), 0.25 * (1 + below(9)));
        QList<BillAdjust> adjusts;
        if (below(3) == 0)
            adjusts << BillAdjust{.percent = true, .value = double(5 + below(90)), .name = "Happy hour"};
        if (below(4) == 0)
            adjusts << BillAdjust{.source = AdjustSource::Charge, .value = 700, .name = "Packing"};
        Bill made = bill(i, lines, adjusts, 1 + below(31), below(24));
        made.type = allOrderTypes[size_t(below(4))];
        // Paid stands there three times to be the most frequent. Voided and open bills are mixed
        // in to show that the sums leave them out.
        made.status = std::array{BillStatus::Paid, BillStatus::Paid, BillStatus::Paid, BillStatus::Credit, BillStatus::Unpaid, BillStatus::Voided, BillStatus::Open}[size_t(below(7))];
        // A credit bill has a third of its total paid, an unpaid one nothing, so what was paid
        // differs from what was sold.
        if (made.status == BillStatus::Unpaid || made.status == BillStatus::Credit)
            made.payments = {{"upi", made.status == BillStatus::Credit ? made.total / 3 : 0}};
        // The empty id is a customer who was named but has no record.
        if (below(3) == 0)
            made.customer = BillCustomer{std::array{"firm", "typo", ""}[size_t(below(3))], "Somebody", "98"};
        if (below(3) == 0)
            made.platform = BillPlatform{.id = "Z", .name = "Zomato", .terms = {.commission = 22, .platformPaysGst = below(2) == 1}};
        bills << made;
    }
    return bills;
}

}

TEST(ReportSheets, AddUpToTheReportsToThePaisa)
{
    const QList<Bill> bills = randomMonth();
    const SalesSummary sales = summarize(bills);
    const ExportContext context = march();
    const ReportDoc doc = buildReport(ReportKind::Sales, bills, context, ReportFormat::Excel);
    EXPECT_EQ(namesOf(doc), (QStringList{"Summary", "Payments", "Order types", "GST by rate", "Day-wise", "Items", "Categories", "Staff", "Bills", "Hours", "Platforms", "Platform orders"}));

    qint64 paid = 0;
    for (const Payment &payment : sales.payments())
        paid += payment.amount;
    PlatformFees fees;
    for (const PlatformSummary &platform : platformSummaries(bills))
        fees += platform.fees;
    // Each case names a column and the figure from the summary that it must come to. Taxable and
    // exempt value are added together because the sheets list lines at 0 % along with the others.
    const struct { const char *sheet, *column; qint64 sum; } cases[] = {
        {"Payments", "Amount", paid}, {"Order types", "Net sales", sales.netSales}, {"Hours", "Net sales", sales.netSales}, {"Staff", "Net sales", sales.netSales},
        {"GST by rate", "Taxable value", sales.taxable + sales.exempt}, {"GST by rate", "Total GST", sales.gst},
        {"Day-wise", "Net sales", sales.netSales}, {"Day-wise", "Discounts", sales.discounts}, {"Day-wise", "GST", sales.gst}, {"Day-wise", "Value before GST", sales.taxable + sales.exempt},
        {"Items", "Amount", sales.subtotal}, {"Categories", "Amount", sales.subtotal},
        {"Bills", "Subtotal", sales.subtotal}, {"Bills", "Discount", sales.discounts}, {"Bills", "Charges", sales.charges}, {"Bills", "Taxable value", sales.taxable + sales.exempt},
        {"Bills", "Total tax", sales.gst}, {"Bills", "Round off", sales.roundOff}, {"Bills", "Total", sales.netSales},
        {"Platforms", "Payout (estimate)", fees.payout}, {"Platform orders", "Payout", fees.payout}, {"Platform orders", "Commission", fees.commission},
    };
    for (const auto &[sheet, column, sum] : cases)
        EXPECT_EQ(sumOf(doc, sheet, column), sum) << sheet << ' ' << column;
    // Half a tax of 5.03 can't be halved evenly and becomes 2.51 and 2.52. The two columns must
    // still add up to the whole.
    EXPECT_EQ(sumOf(doc, "GST by rate", "CGST") + sumOf(doc, "GST by rate", "SGST"), sales.gst);
    EXPECT_EQ(sumOf(buildReport(ReportKind::Payments, bills, context, ReportFormat::Pdf), "Payments by day", "Total"), paid);
    EXPECT_EQ(sumOf(buildReport(ReportKind::Discounts, bills, context, ReportFormat::Pdf), "By offer", "Given away"), sales.discounts);

    // Each sale is in one place of each return.
    const ReportDoc gstr1 = buildReport(ReportKind::Gstr1, bills, context, ReportFormat::Excel), gstr3b = buildReport(ReportKind::Gstr3b, bills, context, ReportFormat::Excel);
    // Sales on which the platform pays the GST stand apart from the others. Adding them back once
    // must give all sales; a bill listed twice or not at all would break the sums below.
    const qint64 viaPlatforms = sumOf(gstr3b, "3.1.1 Via e-commerce", "Total taxable value");
    EXPECT_EQ(sumOf(gstr3b, "3.1 Outward supplies", "Total taxable value") + viaPlatforms, sales.taxable + sales.exempt);
    EXPECT_EQ(sumOf(gstr1, "b2b", "Taxable Value") + sumOf(gstr1, "b2cs", "Taxable Value") + sumOf(gstr1, "exemp", "Nil Rated Supplies") + viaPlatforms, sales.taxable + sales.exempt);
    EXPECT_EQ(sumOf(gstr1, "hsn(b2b)", "Taxable Value") + sumOf(gstr1, "hsn(b2c)", "Taxable Value") + viaPlatforms, sales.taxable + sales.exempt);
    const ReportDoc gst = buildReport(ReportKind::Gst, bills, context, ReportFormat::Excel);
    for (const char *column : {"Taxable value", "Total GST"})
        EXPECT_EQ(sumOf(gst, "HSN summary", column), sumOf(gst, "GST by rate", column)) << column;
    // Makes sure that the month had such sales, since the sums above would also agree without
    // them.
    EXPECT_GT(viaPlatforms, 0);
}

TEST(ReportSheets, ABillIsWhereTheTaxOfficeLooksForIt)
{
    const auto from = [](const char *customer) { return [customer](Bill &bill) { bill.customer = BillCustomer{customer, "Asha", {}}; }; };
    const auto via = [](bool paysGst) { return [paysGst](Bill &bill) { bill.platform = BillPlatform{.id = "Z", .name = "Zomato", .terms = {.platformPaysGst = paysGst}}; }; };
    const auto status = [](BillStatus status) { return [status](Bill &bill) { bill.status = status; }; };
    BillLine milk = line("Milk", 6000, 5, false, 0.5);
    milk.unit = "l";
    // Each bill stands for one case: a registered customer, one whose GSTIN is wrong, a platform
    // that pays the GST, one that doesn't, a cancelled bill, an open one and a quantity in litres.
    const QList<Bill> bills{
        with(bill(1, {line("Dosa", 10000), line("Cola", 2020, 5), line("Cake", 10000, 18)}), from("firm")),
        with(bill(2, {line("Dosa", 10500, 5, true), line("Bread", 3000, 0)}), from("typo")),
        with(bill(3, {line("Dosa", 20000)}), via(true)),
        with(bill(4, {line("Dosa", 30000)}), via(false)),
        with(bill(5, {line("Dosa", 99900)}), status(BillStatus::Voided)),
        with(bill(6, {line("Dosa", 99900)}), status(BillStatus::Open)),
        bill(7, {milk}),
    };
    const ExportContext context = march();
    const ReportDoc doc = buildReport(ReportKind::Gstr1, bills, context, ReportFormat::Excel);
    EXPECT_EQ(namesOf(doc), (QStringList{"b2b", "b2cs", "hsn(b2b)", "hsn(b2c)", "docs", "exemp", "eco", "About"}));
    // One row for each rate: Dosa and Cola make 100.00 + 20.20 = 120.20 at 5 %, the cake 100.00 at
    // 18 %. With 6.01 and 18.00 of tax the invoice comes to 244.21, rounded to 244. The name is
    // the one on the bill, not "Firm" from the record.
    EXPECT_EQ(shown(doc, "b2b"), "27AAPFU0939F1ZV|Asha|INV-1|05-Mar-2026|244.00|27-Maharashtra|N||Regular B2B||5.00|120.20|0.00\n"
                                 "27AAPFU0939F1ZV|Asha|INV-1|05-Mar-2026|244.00|27-Maharashtra|N||Regular B2B||18.00|100.00|0.00");
    // The 130.00 are the Dosa of bill 2, 105.00 with 5 % inside, and half a litre of milk at
    // 60.00. Bill 4 has a row of its own for its platform. Bill 3 is missing because its platform
    // pays, and the bread because it has no tax.
    EXPECT_EQ(shown(doc, "b2cs"), "OE|27-Maharashtra||5.00|130.00|0.00|\nE|27-Maharashtra||5.00|300.00|0.00|Add the platform GSTIN");
    // The Dosa has a code in the menu, and dishes without one share that of the restaurant
    // service. The tax of 1.01 on the Cola is split into 0.50 and 0.51.
    EXPECT_EQ(shown(doc, "hsn(b2b)"), "210690||NOS-NUMBERS|1.00|105.00|5.00|100.00|0.00|2.50|2.50|0.00\n"
                                      "996331|Restaurant service|NOS-NUMBERS|1.00|118.00|18.00|100.00|0.00|9.00|9.00|0.00\n"
                                      "996331|Restaurant service|NOS-NUMBERS|1.00|21.21|5.00|20.20|0.00|0.50|0.51|0.00") << "by their text: 18 before 5";
    // Two Dosas, 100.00 from bill 2 and 300.00 from bill 4, share a row, while the bread and the
    // milk differ in rate and unit.
    EXPECT_EQ(shown(doc, "hsn(b2c)"), "210690||NOS-NUMBERS|2.00|420.00|5.00|400.00|0.00|10.00|10.00|0.00\n"
                                      "996331|Restaurant service|NOS-NUMBERS|1.00|30.00|0.00|30.00|0.00|0.00|0.00|0.00\n"
                                      "996331|Restaurant service|LTR-LITRES|0.50|31.50|5.00|30.00|0.00|0.75|0.75|0.00");
    // The cancelled bill counts among the six and again as the one cancelled. The open bill 6
    // isn't counted, though its number lies within the range.
    EXPECT_EQ(shown(doc, "docs"), "Invoices for outward supply|INV-1|INV-7|6|1");
    EXPECT_EQ(shown(doc, "exemp"), "Intra-State supplies to unregistered persons|30.00|0.00|0.00");
    // Bill 3 comes first, without tax for the restaurant. Bill 4 carries 5 % of 300.00, split into
    // 7.50 and 7.50.
    EXPECT_EQ(shown(doc, "eco"), "Liable to pay tax u/s 9(5)||Zomato|200.00|0.00|0.00|0.00|0.00\n"
                                 "Liable to collect tax u/s 52(TCS)||Zomato|300.00|0.00|7.50|7.50|0.00");
    EXPECT_TRUE(sheetOf(doc, "b2b").title.isEmpty()) << "the offline tool knows no titles";
    // With bill 1 alone the sheets for exempt sales and platforms go, while the others stay even
    // when empty.
    EXPECT_EQ(namesOf(buildReport(ReportKind::Gstr1, {bills[0]}, context, ReportFormat::Excel)), (QStringList{"b2b", "b2cs", "hsn(b2b)", "hsn(b2c)", "docs", "About"}));

    const ReportDoc monthly = buildReport(ReportKind::Gstr3b, bills, context, ReportFormat::Pdf);
    // The heading of each row is cut off. The taxable 650.20 are 220.20 + 100.00 + 300.00 + 30.00
    // from bills 1, 2, 4 and 7, and their tax of 45.51 is split into 22.75 and 22.76. The bread's
    // 30.00 stand alone.
    EXPECT_EQ(shown({sheetOf(monthly, "3.1 Outward supplies").rows[0].mid(1), sheetOf(monthly, "3.1 Outward supplies").rows[2].mid(1)}), "650.20|0.00|22.75|22.76|0.00\n30.00|-|-|-|-");
    EXPECT_EQ(sumOf(monthly, "3.1.1 Via e-commerce", "Total taxable value"), 20000);
    EXPECT_EQ(shown(buildReport(ReportKind::Gst, bills, context, ReportFormat::Pdf), "Platform orders 9(5)"), "5.00|1|200.00|10.00");
}

TEST(ReportSheets, ARunOfNumbersEndsWhereTheyBeginAnew)
{
    const auto numbered = [](int day, int hour, int number, const char *series = "A") {
        Bill made = bill(number, {line("Tea", 1000)}, {}, day, hour);
        made.seriesLetter = series;
        made.number = QString(series) + QString::number(number);
        return made;
    };
    // Series A starts again at 1 on the second day and gives two runs. In series B number 9 is an
    // hour later than 10, yet 8 to 10 stay one run of three, and only the 1 of the third day
    // begins another.
    const QList<Bill> daily{numbered(1, 9, 1), numbered(1, 10, 2), numbered(1, 11, 3), numbered(2, 9, 1), numbered(2, 10, 2), numbered(1, 9, 8, "B"),
                            numbered(2, 9, 10, "B"), numbered(2, 10, 9, "B"), numbered(3, 9, 1, "B")};
    EXPECT_EQ(shown(buildReport(ReportKind::Gstr1, daily, march(), ReportFormat::Excel), "docs"),
              "Invoices for outward supply|A1|A3|3|0\nInvoices for outward supply|A1|A2|2|0\n"
              "Invoices for outward supply|B8|B10|3|0\nInvoices for outward supply|B1|B1|1|0") << "a clock that was set back is no new beginning";
}

TEST(ReportSheets, TheRegisterListsCancelledBillsAndLeavesThemOutOfItsTotal)
{
    // A discount of 50 paise leaves 100.50. Its tax of 5.03 makes 105.53, and 0.47 of round-off
    // brings the total to 106.
    Bill first = bill(1, {line("Dosa", 10100, 5)}, {{.value = 50, .name = {}}});
    first.payments = {{"cash", 5000}, {"upi", first.total - 5000}};
    first.billedBy = Actor{"U1", "Om"};
    first.token = 12;
    Bill cancelled = bill(2, {line("Dosa", 10000)});
    cancelled.status = BillStatus::Voided;
    cancelled.voidReason = "Wrong table";
    cancelled.note = "Spicy";
    const ReportDoc doc = buildReport(ReportKind::Bills, {cancelled, first}, march(), ReportFormat::Excel);
    // The cancelled bill was handed over first but is listed by its number. Its reason and its
    // note share the last cell, and its tax cells are empty.
    EXPECT_EQ(shown(doc, "Bills"), "INV-1|05/03/2026|12:07|Billing|12||||Paid|1.00|101.00|0.50|0.00|100.50|2.51|2.52|5.03|0.47|106.00|Cash 50, UPI 56|Om|\n"
                                   "INV-2|05/03/2026|12:07|Billing|||||Cancelled|1.00|100.00|0.00|0.00|-|-|-|-|0.00|105.00|Cash 105||Cancelled: Wrong table · Spicy");
    EXPECT_EQ(shown({*sheetOf(doc, "Bills").totals}), "Total (saved bills)|-|-|-|-|-|-|-|-|1.00|101.00|0.50|0.00|100.50|2.51|2.52|5.03|0.47|106.00|-|-|-");
    EXPECT_EQ(sheetOf(doc, "Bills").subtitle, "Bill register · 01/03/2026 – 31/03/2026 · GSTIN 27AAPFU0939F1ZV");
    EXPECT_EQ(sheetOf(doc, "Bills").footer, "Made with Tillora · tillora.example · Generated 01/04/2026 09:05");
    EXPECT_EQ(doc.headline.back(), std::pair(QString("Cancelled"), QString("1 · ₹105")));

    const ReportDoc payments = buildReport(ReportKind::Payments, {first, cancelled}, march(), ReportFormat::Excel);
    // The shares are of 106.00 and rounded to one decimal: 56 gives 52.8 and 50 gives 47.2. The
    // cash of the cancelled bill isn't among them.
    EXPECT_EQ(shown(payments, "Payments"), "UPI|1|56.00|52.80\nCash|1|50.00|47.20") << "a bill paid in two ways counts for both";
    // The sheet that lists payments by day is left out when there is only one.
    EXPECT_EQ(payments.sheets.size(), 1) << "a single day";
}

TEST(ReportSheets, WhatWasTakenBackOrGivenAwayHasARowForEachTime)
{
    // The empty bill only lends its time, so the edit falls an hour later, at 13:07.
    const BillEdit edit{.at = bill(1, {}).createdAt + 3600, .actor = Actor{"U1", "Om"}, .changes = {{"i-", "Tea", 1}, {"i+", "Dosa", 2}, {"i+", "Idli", 1}}};
    const QList<Bill> bills{
        with(bill(1, {line("Dosa", 10000)}), [&](Bill &bill) { bill.editCount = 2; bill.edits = {edit, edit}; }),
        with(bill(2, {line("Dosa", 10000)}), [&](Bill &bill) { bill.editCount = 2; bill.editedAt = edit.at; }),
        with(bill(3, {line("Dosa", 10000)}), [&](Bill &bill) { bill.status = BillStatus::Voided; bill.voidedAt = edit.at; }),
        bill(4, {line("Dosa", 10000)}, {{.percent = true, .value = 10, .name = {}}, {.source = AdjustSource::Points, .value = 500, .name = " "}}),
        bill(5, {line("Dosa", 10000)}, {{.source = AdjustSource::Charge, .value = 500, .name = "Service"}}),
    };
    const ReportDoc cancelled = buildReport(ReportKind::Cancelled, bills, march(), ReportFormat::Excel);
    // Bill 1 has two edits of three changes each, which gives six rows. Bill 2 knows only how
    // often it was edited and gets a single row that says so.
    EXPECT_EQ(sheetOf(cancelled, "Edited bills").rows.size(), 6 + 1);
    EXPECT_EQ(shown({sheetOf(cancelled, "Edited bills").rows.back()}), "INV-2|05/03/2026|05/03/2026 13:07||Edited 2×||105.00");
    EXPECT_EQ(shown(cancelled, "Cancelled bills"), "INV-3|05/03/2026|12:07|05/03/2026 13:07|105.00||||");
    // The headline counts the two edited bills and not their rows. A cancellation without a name
    // goes to "Unknown".
    EXPECT_EQ(cancelled.headline, (QList<std::pair<QString, QString>>{{"Cancelled", "1"}, {"Cancelled value", "₹105"}, {"Edited bills", "2"}, {"Most cancels", "Unknown (1)"}}));

    const ReportDoc discounts = buildReport(ReportKind::Discounts, bills, march(), ReportFormat::Excel);
    EXPECT_EQ(shown(discounts, "By offer"), "Discount 10%|1|10.00\nLoyalty points|1|5.00");
    // 10 % of 100.00 and 5.00 for points leave 85.00, and with 4.25 of tax the total is rounded to
    // 89.00. The blank name gives way to "Loyalty points", and the service charge of bill 5 is no
    // discount.
    EXPECT_EQ(shown(discounts, "Discounted bills"), "INV-4|05/03/2026|Discount 10%, Loyalty points|100.00|15.00|15.00|89.00||");
    // The cancelled bill isn't counted, so four remain with item sales of 400.00, and 15.00 of
    // that is 3.75 %, shown as 3.8 %.
    EXPECT_EQ(discounts.headline, (QList<std::pair<QString, QString>>{{"Given away", "₹15"}, {"Bills with a discount", "1 of 4"}, {"Of item sales", "3.8%"}}));
}

TEST(ReportSheets, CustomersAndExpenses)
{
    const auto from = [](const char *id, const char *name) { return [=](Bill &bill) { bill.customer = BillCustomer{id, name, {}}; }; };
    ExportContext context = march();
    const ReportDoc customers = buildReport(ReportKind::Customers,
                                            {with(bill(1, {line("Dosa", 10000)}), from("firm", "Firm")), with(bill(2, {line("Dosa", 10000)}, {}, 7), from("firm", "Firm")),
                                             with(bill(3, {line("Dosa", 10000)}), from("", "Om")), bill(4, {line("Dosa", 10000)})}, context, ReportFormat::Excel);
    // Om has no id, so he gets a row by his name and no balance. The fourth bill names nobody and
    // has no row, but it counts in the share below: three of four equal bills make 75 %.
    EXPECT_EQ(shown(customers, "Customers"), "Firm||27aapfu0939f1zv|2|210.00|105.00|05/03/2026|07/03/2026|50.00\nOm|||1|105.00|105.00|05/03/2026|05/03/2026|-");
    EXPECT_EQ(customers.headline, (QList<std::pair<QString, QString>>{{"Customers", "2"}, {"Repeat", "1"}, {"Sales to named customers", "75%"}}));

    const ReportDoc none = buildReport(ReportKind::Expenses, {}, context, ReportFormat::Excel);
    // Without expenses both sheets are still built, and the document itself reports that it is
    // empty.
    EXPECT_EQ(std::tuple(namesOf(none), none.isEmpty()), std::tuple(QStringList{"By category", "Expenses"}, true));
    EXPECT_EQ(none.headline, (QList<std::pair<QString, QString>>{{"Spent", "₹0"}, {"Entries", "0"}}));
    context.categories = {{.id = "gas", .name = "Gas"}, {.id = "rent", .name = "Rent"}};
    // The third expense lies a day after the range and the fourth is cancelled. Their amounts of
    // one paisa would show in the sums if either got in.
    context.expenses = {{.id = "1", .category = "gas", .amount = 90000, .day = 20260331, .note = "Cylinder"}, {.id = "2", .category = "rent", .amount = 910000, .accountId = "upi", .day = 20260301},
                        {.id = "3", .category = "gas", .amount = 1, .day = 20260401}, {.id = "4", .category = "gas", .amount = 1, .day = 20260305, .cancelled = true}};
    const ReportDoc spent = buildReport(ReportKind::Expenses, {}, context, ReportFormat::Excel);
    EXPECT_EQ(shown(spent, "By category"), "Rent|1|9100.00|91.00\nGas|1|900.00|9.00");
    // The list goes by the day, not by the order given, and an expense without an account is shown
    // as paid in cash.
    EXPECT_EQ(shown(spent, "Expenses"), "01/03/2026|Rent|9100.00|UPI|\n31/03/2026|Gas|900.00|Cash|Cylinder");
    EXPECT_EQ(spent.headline.back(), std::pair(QString("Biggest"), QString("Rent")));
}

// An accountant sees from each sheet what it is, and what it lacks.
TEST(ReportSheets, EveryKindIsBuiltForEachOfItsFormats)
{
    ExportContext context = march();
    context.missing = {"The bills of 03/03/2026 could not be fetched."};
    // A report of 50 bills is enough here, since this test looks at the form and not at the sums.
    const QList<Bill> bills = randomMonth().first(50);
    for (const ReportKindInfo &info : reportKinds())
        for (const ReportFormat format : {ReportFormat::Excel, ReportFormat::Pdf}) {
            if (!allows(format, info.kind)) {
                // A kind meant for Tally must refuse to be built as a sheet or PDF. Other pairs
                // that aren't allowed are just skipped.
                if (info.tally)
                    EXPECT_THROW(buildReport(info.kind, bills, context, format), std::invalid_argument);
                continue;
            }
            const ReportDoc doc = buildReport(info.kind, bills, context, format);
            EXPECT_EQ(doc.kind, info.kind);
            EXPECT_TRUE(doc.notes.contains(context.missing.front()));
            for (const XlsxSheet &sheet : doc.sheets) {
                // Cells belong to their columns by position alone, so a short row would put
                // figures under the wrong heading.
                for (const XlsxRow &row : sheet.rows)
                    ASSERT_EQ(row.size(), sheet.columns.size()) << qPrintable(info.title + ' ' + sheet.name);
                // In Excel each sheet may be passed on alone, so each carries the note, while a
                // PDF has it once among its notes. The GSTR-1 sheets have no room for it, and
                // their "About" sheet is checked below.
                if (info.kind != ReportKind::Gstr1)
                    EXPECT_EQ(sheet.subtitle.contains(context.missing.front()), format == ReportFormat::Excel) << qPrintable(sheet.name);
            }
        }
    EXPECT_TRUE(QString::fromStdString(shown(buildReport(ReportKind::Gstr1, bills, context, ReportFormat::Excel), "About")).contains(context.missing.front()));
    // The page takes only 11 of the 22 columns that the register has in Excel.
    EXPECT_EQ(sheetOf(buildReport(ReportKind::Bills, bills, context, ReportFormat::Pdf), "Bills").columns.size(), 11);
    EXPECT_EQ(namesOf(buildReport(ReportKind::Sales, bills, context, ReportFormat::Pdf)),
              (QStringList{"Payments", "Order types", "GST by rate", "Day-wise", "Top dishes", "Categories", "Staff"}));
}
