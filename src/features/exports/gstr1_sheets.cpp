/*
 * Builds the sheets of GSTR-1 from the period's bills. Return takes the bills that count one by
 * one and sorts their taxable parts into b2b, b2cs, nil rated or platform sums; small functions
 * then turn each sum into a sheet. The HSN sheets come from hsnSheet, given bills split by the
 * same tests as in Return, so that they cover the same sales. docsSheet works on the unfiltered
 * bills instead, since cancelled invoices have to be reported too.
 */
#include "features/exports/gst_sheets.h"
#include "features/exports/sheet_cells.h"
#include "features/reports/sales_summary.h"
#include <QLocale>

namespace {

// What one row sums up.
struct Supplies {
    qint64 taxable = 0, tax = 0;
};

struct Platform {                            // what came through it, by who pays the tax
    QString nature, name;
    Supplies supplies = {};
};

// Collects while bills are added; the sheets are to be made only after the last one. b2b is filled
// directly, as its rows aren't summed over bills.
struct Return {
    XlsxSheet b2b{.name = "b2b",
                  .columns = {"GSTIN/UIN of Recipient", "Receiver Name", "Invoice Number", "Invoice date", "Invoice Value", "Place Of Supply", "Reverse Charge",
                              "Applicable % of Tax Rate", "Invoice Type", "E-Commerce GSTIN", "Rate", "Taxable Value", "Cess Amount"},
                  .formats = {{10, XlsxFormat::General}}};
    // Sorted by rate, and within a rate the sales without a platform come first, as false is less
    // than true.
    QMap<std::pair<double, bool>, qint64> b2cs = {};      // taxable values, by rate and whether a platform brought them
    qint64 nilRegistered = 0, nilUnregistered = 0;
    QList<Platform> platforms = {};

    void add(const Bill &bill, const ExportContext &context)
    {
        const std::vector<GstPart> parts = gstParts(bill, computeTotals(bill.lines, bill.adjusts, Rounding::Off));
        // Before the return below, so that orders taxed by the platform are listed at all. Orders
        // from a platform that leaves the tax to the restaurant are counted here and again in the
        // sheets below.
        if (bill.platform)
            addToPlatform(bill, parts);
        if (isTaxedByPlatform(bill))
            return;
        const std::optional<QString> gstin = context.gstinOf(bill);
        // One bill can end in several places. For a customer with a GSTIN, parts at 5% and 18%
        // give two b2b rows with the same number and the same invoice value, that of the whole
        // bill; a part at 0% goes to the nil sum instead. Without a GSTIN the taxed parts are only
        // added to their rate.
        for (const GstPart &part : parts) {
            if (part.rate <= 0)
                (gstin ? nilRegistered : nilUnregistered) += part.taxable;
            else if (!gstin)
                b2cs[{part.rate, bill.platform.has_value()}] += part.taxable;
            else
                b2b.add({*gstin, nameOf(bill.customer), bill.number, invoiceDate(bill), rupees(bill.total), placeOfSupply(context), "N", "", "Regular B2B", "",
                         part.rate, rupees(part.taxable), 0.0});
        }
    }

private:
    static QString invoiceDate(const Bill &bill)
    {
        // The C locale keeps the month in English whatever the computer's language: "05-Mar-2026".
        // This is the calendar date on which the bill was made, in local time.
        return QLocale::c().toString(QDateTime::fromSecsSinceEpoch(bill.createdAt).date(), u"dd-MMM-yyyy");
    }

    void addToPlatform(const Bill &bill, const std::vector<GstPart> &parts)
    {
        const bool paysTax = isTaxedByPlatform(bill);
        const QString nature = paysTax ? QStringLiteral("Liable to pay tax u/s 9(5)") : QStringLiteral("Liable to collect tax u/s 52(TCS)");
        const QString name = bill.platform->name.isEmpty() ? QStringLiteral("Platform") : bill.platform->name;
        // Nature and name together make a row, so a platform whose terms differ between bills gets
        // two. They stay in the order in which they first appear.
        auto platform = std::ranges::find_if(platforms, [&](const Platform &known) { return known.nature == nature && known.name == name; });
        if (platform == platforms.end())
            platform = platforms.insert(platform, {nature, name});
        // Where the platform pays, the taxable value is still summed but the tax stays 0.
        for (const GstPart &part : parts) {
            platform->supplies.taxable += part.taxable;
            platform->supplies.tax += paysTax ? 0 : part.tax;
        }
    }
};

XlsxSheet b2csSheet(const Return &sales, const QString &place)
{
    XlsxSheet sheet{.name = "b2cs",
                    .columns = {"Type", "Place Of Supply", "Applicable % of Tax Rate", "Rate", "Taxable Value", "Cess Amount", "E-Commerce GSTIN"},
                    .formats = {{3, XlsxFormat::General}}};
    for (const auto &[group, taxable] : sales.b2cs.asKeyValueRange()) {
        const auto &[rate, viaPlatform] = group;
        sheet.add({viaPlatform ? "E" : "OE", place, "", rate, rupees(taxable), 0.0, viaPlatform ? "Add the platform GSTIN" : ""});
    }
    return sheet;
}

// A row for each run of numbers. Where they begin anew, say with each day, the next run begins: only so do its ends bound it.
XlsxSheet docsSheet(const QList<Bill> &bills)
{
    struct Run {
        QMap<qint64, QString> numbers = {};
        qint64 cancelled = 0;
    };
    // One list of runs for each series letter. Only the last run of a list is still open, so the
    // bills must come oldest first.
    QMap<QString, QList<Run>> series;
    for (const Bill &bill : bills) {
        if (bill.status == BillStatus::Open || bill.number.isEmpty())
            continue;
        // Numbers 1, 2, 3, 1, 2 give two runs, as the second 1 is already held. With 1, 3, 2 the 2
        // is neither held nor below the first number, so it joins the run. After 7, 8 a 1 lies
        // below the first and opens a new one.
        QList<Run> &runs = series[bill.seriesLetter];
        // A clock that was set back may swap two neighbours: that is no new beginning.
        if (runs.isEmpty() || runs.back().numbers.contains(bill.seriesNo) || bill.seriesNo < runs.back().numbers.firstKey())
            runs.emplaceBack();
        runs.back().numbers[bill.seriesNo] = bill.number;
        runs.back().cancelled += bill.status == BillStatus::Voided;
    }
    XlsxSheet sheet{.name = "docs", .columns = {"Nature of Document", "Sr. No. From", "Sr. No. To", "Total Number", "Cancelled"}};
    // The map sorts by number, so first and last are the ends even where bills came swapped. The
    // total counts the numbers found, cancelled ones included, and not the span: 1, 2 and 4 give
    // 3.
    for (const QList<Run> &runs : series)
        for (const Run &run : runs)
            sheet.add({"Invoices for outward supply", run.numbers.first(), run.numbers.last(), run.numbers.size(), run.cancelled});
    return sheet;
}

XlsxSheet exemptSheet(const Return &sales)
{
    XlsxSheet sheet{.name = "exemp",
                    .columns = {"Description", "Nil Rated Supplies", "Exempted(other than nil rated/non GST supply)", "Non-GST Supplies"}};
    // A sum of zero gets no row, and without rows the whole sheet is left out of the file.
    if (sales.nilRegistered != 0)
        sheet.add({"Intra-State supplies to registered persons", rupees(sales.nilRegistered), 0.0, 0.0});
    if (sales.nilUnregistered != 0)
        sheet.add({"Intra-State supplies to unregistered persons", rupees(sales.nilUnregistered), 0.0, 0.0});
    return sheet;
}

XlsxSheet platformsSheet(const Return &sales)
{
    XlsxSheet sheet{.name = "eco",
                    .columns = {"Nature of Supply", "GSTIN of E-Commerce Operator", "E-Commerce Operator Name", "Net value of supplies", "Integrated tax",
                                "Central tax", "State/UT tax", "Cess"}};
    for (const auto &[nature, name, supplies] : sales.platforms)
        sheet.add({nature, "", name, rupees(supplies.taxable), 0.0, rupees(cgstOf(supplies.tax)), rupees(sgstOf(supplies.tax)), 0.0});
    return sheet;
}

XlsxSheet aboutSheet(const ExportContext &context, const QString &place)
{
    XlsxSheet sheet{.name = "About",
            .columns = {"GSTR-1 data from Tillora", ""},
            .rows = {{"Restaurant", context.restaurant},
                     {"GSTIN", context.gstin.isEmpty() ? QStringLiteral("Not set (Settings → Restaurant)") : context.gstin},
                     {"Period", context.period()},
                     {"Place of supply", place.isEmpty() ? QStringLiteral("Not set") : place},
                     {"Generated", context.generatedText()},
                     {"", ""},
                     {"Sheets follow the GST offline tool template. Check the figures with your CA before filing.", ""},
                     {"b2b lists bills whose saved customer has a GSTIN; b2cs is every other bill, summed by rate. Lines without tax go to exemp. Charges on bills "
                      "are not taxed.", ""},
                     {"HSN is split into hsn(b2b) and hsn(b2c) as GSTN asks. Orders whose GST a platform pays under Section 9(5) are only in eco (Table 14): add "
                      "the platform GSTIN there.", ""},
                     {"", ""},
                     {QStringLiteral("Made with Tillora · ") + context.site, ""}}};
    // Each is put on top, so what is missing is read before the figures' details. Several of them
    // end up in reverse order.
    for (const QString &missing : context.missing)
        sheet.rows.prepend({missing, ""});
    return sheet;
}

}

QList<XlsxSheet> gstr1Sheets(const QList<Bill> &bills, const ExportContext &context)
{
    const QString place = placeOfSupply(context);
    Return sales;
    for (const Bill &bill : bills)
        if (counts(bill))
            sales.add(bill, context);
    // The same two questions as in Return::add: who pays the tax, and is there a valid GSTIN. If
    // one place changes, the other must too, or the HSN sheets no longer match b2b and b2cs.
    const auto isOwn = [&context](const Bill &bill, bool isBusiness) { return !isTaxedByPlatform(bill) && context.gstinOf(bill).has_value() == isBusiness; };
    const auto hsnOf = [&](const char *name, bool isBusiness) {
        return hsnSheet(name, billsWhere(bills, [&](const Bill &bill) { return isOwn(bill, isBusiness); }), context, HsnLayout::Gstr1);
    };
    // These five sheets are there even without rows; exemp and eco only when they have something
    // to show. About comes last.
    QList<XlsxSheet> sheets{sales.b2b, b2csSheet(sales, place), hsnOf("hsn(b2b)", true), hsnOf("hsn(b2c)", false), docsSheet(bills)};
    if (const XlsxSheet exempt = exemptSheet(sales); !exempt.rows.isEmpty())
        sheets << exempt;
    if (!sales.platforms.isEmpty())
        sheets << platformsSheet(sales);
    return sheets << aboutSheet(context, place);
}
