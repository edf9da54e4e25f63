/*
 * Sums up bills by tax rate and by HSN code for the GST, HSN and GSTR-3B reports, and makes the
 * HSN sheets of GSTR-1 as well. Bills are first parted by who pays their GST, and the restaurant's
 * own figures come from its own part alone. gstByRate gives the totals in whole paise; hsnRows
 * works out finer shares by line and then fits them to those totals, so the sheets of one report
 * agree. Amounts turn into rupees only when a row is written.
 */
#include "features/exports/gst_sheets.h"
#include "core/money/money.h"
#include "features/exports/sales_sheets.h"
#include "features/exports/sheet_cells.h"
#include <algorithm>
#include <cmath>

namespace {

// The exact sums collect fractions of a paisa over all the lines. The whole ones stay 0 until
// roundRows sets them, so they must not be read before that.
struct HsnRow {
    QString code, unit;
    double rate = 0, qty = 0;
    double exactTaxable = 0, exactTax = 0;   // in paise
    qint64 taxable = 0, tax = 0;
};

QString unitCode(const BillLine &line)
{
    // Units match only in this lower-case spelling. A line with no unit, or with another one, is
    // counted in pieces.
    static const QMap<QString, QString> codes{{"kg", "KGS-KILOGRAMS"}, {"g", "GMS-GRAMMES"}, {"l", "LTR-LITRES"}, {"ml", "MLT-MILILITRE"}};
    return codes.value(line.unit.value_or(QString()), QStringLiteral("NOS-NUMBERS"));
}

// The rows of each rate add up to what the bills come to: the largest one takes what rounding leaves.
void roundRows(QList<HsnRow> &rows, const QList<RateTotals> &rates)
{
    // left is a copy that runs down to what rounding leaves. Rows of 100.4 and 200.4 paise become
    // 100 and 200; if the bills come to 301, the 1 left over goes to the larger row, which ends at
    // 201. The remainder can be negative too.
    for (RateTotals left : rates) {
        HsnRow *largest = nullptr;
        for (HsnRow &row : rows) {
            // Compared exactly, so both sides must carry the very same number for a rate.
            if (row.rate != left.rate)
                continue;
            left.taxable -= row.taxable = std::llround(row.exactTaxable);
            left.tax -= row.tax = std::llround(row.exactTax);
            if (!largest || row.taxable > largest->taxable)
                largest = &row;
        }
        // Each rate in the totals needs at least one row here, or there is no largest to add to.
        // That holds as long as rows and totals are made from the same bills.
        largest->taxable += left.taxable;
        largest->tax += left.tax;
    }
}

QList<HsnRow> hsnRows(const QList<Bill> &bills, const ExportContext &context)
{
    QMap<QString, HsnRow> sums;              // by all that they are told apart by, as text: so they are sorted
    for (const Bill &bill : bills) {
        if (!counts(bill))
            continue;
        // Without rounding, as in the GSTR-1 figures: a bill rounded to the rupee would bring in
        // money that belongs to no line.
        const BillTotals totals = computeTotals(bill.lines, bill.adjusts, Rounding::Off);
        // The share of the price left after the discount, the same for each line. A subtotal of
        // 10000 paise with 1000 off gives 0.9. A subtotal of 0 gives 0 instead of a division by
        // zero; the quantities of such a bill still count.
        const double factor = totals.subtotal == 0 ? 0 : double(totals.subtotal - totals.discount) / double(totals.subtotal);
        for (const BillLine &line : bill.lines) {
            const QString code = context.hsnOf(line), unit = unitCode(line);
            // The unit is part of the key because kilograms and pieces can't be added up. Sorting
            // is by text, so within a code the rate 18 comes before 5.
            HsnRow &row = sums[code + '|' + numberText(line.taxRate) + '|' + unit];
            const double value = double(line.amount()) * factor;
            // A line of 5000 paise at 5% with the factor 0.9 is worth 4500. If the tax is inside
            // the price, 4500 * 100 / 105 leaves 4285.71 taxable and 214.29 tax; if not, 4500 is
            // taxable and 225 is the tax.
            const double taxable = line.taxInclusive && line.taxRate > 0 ? value * 100 / (100 + line.taxRate) : value;
            row.code = code;
            row.unit = unit;
            row.rate = line.taxRate;
            row.qty += line.qty;
            row.exactTaxable += taxable;
            row.exactTax += taxable * line.taxRate / 100;
        }
    }
    QList<HsnRow> rows = sums.values();
    // Rounding comes after all bills are summed: done line by line, small errors would pile up.
    roundRows(rows, gstByRate(bills));
    return rows;
}

struct Sums {
    qint64 taxable = 0, tax = 0;
};

Sums sumOf(const QList<RateTotals> &rates)
{
    Sums sums;
    for (const RateTotals &rate : rates) {
        sums.taxable += rate.taxable;
        sums.tax += rate.tax;
    }
    return sums;
}

struct ByPayer {                             // of the GST
    QList<Bill> own, platform;
};

ByPayer byPayer(const QList<Bill> &bills)
{
    // Each bill lands in exactly one of the two lists, as they use the same test and its opposite.
    return {billsWhere(bills, std::not_fn(&isTaxedByPlatform)), billsWhere(bills, &isTaxedByPlatform)};
}

}

QList<Bill> billsWhere(const QList<Bill> &bills, const std::function<bool(const Bill &)> &holds)
{
    QList<Bill> found;
    // The bills keep their order.
    std::ranges::copy_if(bills, std::back_inserter(found), holds);
    return found;
}

QString placeOfSupply(const ExportContext &context)
{
    return context.state ? context.state->code + '-' + context.state->name : QString();
}

// Both layouts show the same rows. They differ in the order of columns, so the indexes for formats
// and totals go with their own list of columns and must be changed together with it. Only the
// report's layout gets a total row; the one for GSTR-1 holds nothing but data rows.
XlsxSheet hsnSheet(const QString &name, const QList<Bill> &bills, const ExportContext &context, HsnLayout layout)
{
    const bool isReturn = layout == HsnLayout::Gstr1;
    XlsxSheet sheet{.name = name};
    if (isReturn) {
        sheet.columns = {"HSN", "Description", "UQC", "Total Quantity", "Total Value", "Rate", "Taxable Value", "Integrated Tax Amount",
                         "Central Tax Amount", "State/UT Tax Amount", "Cess Amount"};
        sheet.formats = {{3, XlsxFormat::General}, {5, XlsxFormat::General}};
    } else {
        sheet.columns = {"HSN/SAC", "Description", "UQC", "Qty", "Rate %", "Taxable value", "CGST", "SGST", "Total GST", "Total value"};
        sheet.formats = {{3, XlsxFormat::General}, {4, XlsxFormat::General}};
    }
    for (const HsnRow &row : hsnRows(bills, context)) {
        const QString description = row.code == restaurantService ? QStringLiteral("Restaurant service") : QString();
        // Both halves come from the row's rounded tax, and an odd paisa goes to SGST: 101 paise
        // become 50 and 51. So CGST and SGST add up to the total GST in each row.
        const double qty = round3(row.qty), value = rupees(row.taxable + row.tax), taxable = rupees(row.taxable), central = rupees(cgstOf(row.tax)), state = rupees(sgstOf(row.tax));
        if (isReturn)
            sheet.add({row.code, description, row.unit, qty, value, row.rate, taxable, 0.0, central, state, 0.0});
        else
            sheet.add({row.code, description, row.unit, qty, row.rate, taxable, central, state, rupees(row.tax), value});
    }
    if (!isReturn && !sheet.rows.isEmpty())
        sheet.addTotals({5, 6, 7, 8, 9});
    return sheet;
}

ReportDoc hsnReport(const QList<Bill> &bills, const ExportContext &context)
{
    const QList<Bill> own = byPayer(bills).own;
    // From the same bills as the sheet, so the headline matches its totals.
    const Sums sums = sumOf(gstByRate(own));
    return {.kind = ReportKind::Hsn,
            .sheets = {hsnSheet("HSN summary", own, context, HsnLayout::Report)},
            .headline = {{"Taxable value", context.money(sums.taxable)}, {"CGST", context.money(cgstOf(sums.tax))}, {"SGST", context.money(sgstOf(sums.tax))}},
            .notes = {"Each line counts under its dish's HSN/SAC code (Menu → dish → HSN/SAC); none set counts as 996331, restaurant service. Discounts "
                      "are spread over the lines; tax-inclusive prices have their tax taken out. Cancelled bills and platform orders under Section 9(5) are "
                      "left out."}};
}

ReportDoc gstReport(const QList<Bill> &bills, const ExportContext &context)
{
    const auto [own, platform] = byPayer(bills);
    const QList<RateTotals> rates = gstByRate(own), ofPlatforms = gstByRate(platform);
    // The headline's taxable value leaves out rates of 0, while the sheet by rate is given them
    // all.
    QList<RateTotals> taxed = rates;
    taxed.removeIf([](const RateTotals &rate) { return rate.rate <= 0; });
    const qint64 tax = sumOf(rates).tax;
    ReportDoc doc{.kind = ReportKind::Gst,
                  .sheets = {gstByRateSheet(rates), hsnSheet("HSN summary", own, context, HsnLayout::Report)},
                  .headline = {{"Taxable value", context.money(sumOf(taxed).taxable)},
                               {"CGST", context.money(cgstOf(tax))},
                               {"SGST", context.money(sgstOf(tax))},
                               {"GST payable", context.money(tax)}},
                  .notes = {"GST is worked out from the bills: discounts are spread over the lines, and the tax inside tax-inclusive prices is taken out. "
                            "Charges on bills are not taxed. Cancelled bills are left out."}};
    // Only when a platform paid for something: without such orders the sheet, its headline and its
    // note are absent.
    if (!ofPlatforms.isEmpty()) {
        XlsxSheet sheet{.name = "Platform orders 9(5)", .columns = {"Rate %", "Bills", "Taxable value", "GST paid by platform"}, .formats = {{0, XlsxFormat::General}}};
        for (const RateTotals &rate : ofPlatforms)
            sheet.add({rate.rate, rate.bills, rupees(rate.taxable), rupees(rate.tax)});
        sheet.addTotals({2, 3});
        doc.sheets << sheet;
        if (const qint64 taxable = sumOf(ofPlatforms).taxable; taxable > 0)
            doc.headline << std::pair(QStringLiteral("Via platforms 9(5)"), context.money(taxable));
        doc.notes << QStringLiteral("Orders through Swiggy, Zomato and the like are listed apart: the platform pays their GST under Section 9(5).");
    }
    if (context.gstin.isEmpty())
        doc.notes << QStringLiteral("No GSTIN set for the restaurant (Settings → Restaurant).");
    return doc;
}

// Fills the return's tables from the restaurant's own bills, with platform orders in a table of
// their own. In the cells, 0.0 is a stated zero and {} stays empty, for what doesn't apply to that
// row.
ReportDoc gstr3bReport(const QList<Bill> &bills, const ExportContext &context)
{
    const auto [own, platform] = byPayer(bills);
    QList<RateTotals> taxed = gstByRate(own);
    // Must be taken before the untaxed rates are removed: nil is the difference. With 100000 paise
    // in all and 80000 taxed, 20000 go to row (c).
    const qint64 all = sumOf(taxed).taxable;
    taxed.removeIf([](const RateTotals &rate) { return rate.rate <= 0; });
    const Sums sums = sumOf(taxed);
    const qint64 nil = all - sums.taxable, viaPlatforms = sumOf(gstByRate(platform)).taxable;

    const QStringList columns{"Nature of supplies", "Total taxable value", "Integrated tax", "Central tax", "State/UT tax", "Cess"};
    XlsxSheet outward{.name = "3.1 Outward supplies", .columns = columns};
    outward.add({"(a) Outward taxable supplies (other than zero rated, nil rated and exempted)", rupees(sums.taxable), 0.0, rupees(cgstOf(sums.tax)),
                 rupees(sgstOf(sums.tax)), 0.0});
    outward.add({"(b) Outward taxable supplies (zero rated)", 0.0, 0.0, {}, {}, 0.0});
    outward.add({"(c) Other outward supplies (nil rated, exempted)", rupees(nil), {}, {}, {}, {}});
    outward.add({"(d) Inward supplies (liable to reverse charge)", "Not tracked", {}, {}, {}, {}});
    outward.add({"(e) Non-GST outward supplies", 0.0, {}, {}, {}, {}});
    XlsxSheet platforms{.name = "3.1.1 Via e-commerce", .columns = columns};
    platforms.add({"(ii) Taxable supplies made through an e-commerce operator, on which it pays tax u/s 9(5)", rupees(viaPlatforms), {}, {}, {}, {}});
    XlsxSheet rates{.name = "Tax by rate", .columns = {"Rate %", "Taxable value", "CGST", "SGST", "Total GST"}, .formats = {{0, XlsxFormat::General}}};
    for (const RateTotals &rate : taxed)
        rates.add({rate.rate, rupees(rate.taxable), rupees(cgstOf(rate.tax)), rupees(sgstOf(rate.tax)), rupees(rate.tax)});
    if (!rates.rows.isEmpty())
        rates.addTotals({1, 2, 3, 4});

    ReportDoc doc{.kind = ReportKind::Gstr3b,
                  .sheets = {outward, platforms, rates},
                  .headline = {{"3.1(a) Taxable value", context.money(sums.taxable)}, {"CGST", context.money(cgstOf(sums.tax))}, {"SGST", context.money(sgstOf(sums.tax))}},
                  .notes = {"Restaurant service is supplied where the restaurant is, so all sales are intra-state: CGST and SGST, no IGST.",
                            "Input tax credit (Table 4) and reverse charge purchases (3.1(d)) are not tracked in Tillora: take them from GSTR-2B and your purchase bills.",
                            "Check the figures with your CA before filing."}};
    // The headline names nil and platform sales only when there are some; their rows in the sheets
    // are there even at zero.
    if (nil > 0)
        doc.headline << std::pair(QStringLiteral("3.1(c) Nil / exempt"), context.money(nil));
    if (viaPlatforms > 0)
        doc.headline << std::pair(QStringLiteral("3.1.1(ii) Via platforms"), context.money(viaPlatforms));
    return doc;
}
