/*
 * Makes a report of the asked kind from a list of bills and an export context. buildReport() sorts
 * the bills, and withoutBrand() summarises them once and picks the builder for the kind. The
 * result comes back for notes, titles and footers, which the builders need not know of. The format
 * matters inside as well: a PDF gets shorter or fewer sheets than a workbook for some kinds.
 */
#include "features/exports/build_report.h"
#include "core/money/money.h"
#include "features/exports/audit_sheets.h"
#include "features/exports/expense_sheets.h"
#include "features/exports/gst_sheets.h"
#include "features/exports/people_sheets.h"
#include "features/exports/platform_sheets.h"
#include "features/exports/sales_sheets.h"
#include <algorithm>
#include <stdexcept>

namespace {

using Headline = QList<std::pair<QString, QString>>;

Headline headlineOf(const SalesSummary &sales, const ExportContext &context)
{
    Headline figures{{"Net sales", context.money(sales.netSales)},
                     {"Bills", QString::number(sales.bills)},
                     {"Average bill", context.money(sales.average())},
                     {"GST", context.money(sales.gst)}};
    // Discounts and cancellations appear only when there are some, so the number of figures
    // varies.
    if (sales.discounts > 0)
        figures.append({"Discounts", context.money(sales.discounts)});
    if (sales.voidedBills > 0)
        figures.append({"Cancelled", QString::number(sales.voidedBills) + QStringLiteral(" · ") + context.money(sales.voidedValue)});
    return figures;
}

bool areOfOneDay(const QList<Bill> &bills)
{
    // An empty list counts as one day: all_of is then true without calling front().
    return std::ranges::all_of(bills, [&](const Bill &bill) { return bill.businessDay == bills.front().businessDay; });
}

ReportDoc salesReport(const QList<Bill> &bills, const SalesSummary &sales, const ExportContext &context, bool isPdf)
{
    ReportDoc doc{.kind = ReportKind::Sales, .headline = headlineOf(sales, context)};
    if (sales.unpaidBills > 0)
        doc.headline.append({"Unpaid", QString::number(sales.unpaidBills) + QStringLiteral(" · ") + context.money(sales.unpaidValue)});
    doc.notes << QStringLiteral("Net sales are bill totals after discounts, GST, charges and round off. Cancelled and open bills are left out.");
    // The order in which sheets are added here is their order in the document. The PDF goes
    // without the summary, as its figures are in the headline.
    if (!isPdf)
        doc.sheets << summarySheet(sales, context);
    doc.sheets << paymentsSheet(bills, sales, context);
    if (!sales.byOrderType.isEmpty())
        doc.sheets << orderTypesSheet(sales);
    doc.sheets << gstByRateSheet(gstByRate(bills));
    // With a single day, a sheet by day would have just one row to show.
    if (!areOfOneDay(bills))
        doc.sheets << daysSheet(bills);
    doc.sheets << (isPdf ? topDishesSheet(sales) : itemsSheet(bills, context));
    // Categories need the menu, which the context may lack; the sheet is then left out.
    if (context.menu)
        doc.sheets << categoriesSheet(bills, *context.menu);
    doc.sheets << staffSheet(bills);
    // A PDF ends here. The sheets below, with every bill among them, go into the workbook alone.
    if (isPdf)
        return doc;
    doc.sheets << billsSheet(bills, context) << hoursSheet(bills, sales);
    // The rows of the first platform sheet decide for the whole set, and front() needs the list to
    // hold at least one sheet.
    if (const QList<XlsxSheet> platforms = platformSheets(bills, ReportFormat::Excel); !platforms.front().rows.isEmpty())
        doc.sheets << platforms;
    if (const XlsxSheet expenses = expensesSheet(context); !expenses.rows.isEmpty())
        doc.sheets << expenses;
    return doc;
}

ReportDoc itemsReport(const QList<Bill> &bills, const SalesSummary &sales, const ExportContext &context)
{
    double units = 0;
    // Quantities are added as doubles, so portions count in part: 2 and 1.5 make 3.5 units.
    for (const ItemSales &item : sales.items)
        units += item.qty;
    ReportDoc doc{.kind = ReportKind::Items,
                  .sheets = {itemsSheet(bills, context)},
                  .headline = {{"Dishes sold", QString::number(sales.items.size())}, {"Units sold", qtyText(units)}, {"Item sales", context.money(sales.subtotal)}}};
    if (context.menu)
        doc.sheets << categoriesSheet(bills, *context.menu);
    return doc;
}

ReportDoc paymentsReport(const QList<Bill> &bills, const SalesSummary &sales, const ExportContext &context)
{
    ReportDoc doc{.kind = ReportKind::Payments, .sheets = {paymentsSheet(bills, sales, context)}, .headline = {{"Net sales", context.money(sales.netSales)}}};
    // Takes the first three accounts in the order of paymentsIn(), or fewer if there are fewer.
    for (const auto &[account, amount] : paymentsIn(sales).mid(0, 3))
        doc.headline.append({context.account(account), context.money(amount)});
    if (!areOfOneDay(bills))
        doc.sheets << paymentsByDaySheet(bills, sales, context);
    return doc;
}

XlsxSheet shortBillsSheet(const QList<Bill> &bills, const ExportContext &context)
{
    // Columns are picked by heading, so these texts must match those in billsSheet() exactly.
    return billsSheet(bills, context).pick({"Invoice", "Date", "Time", "Customer", "Status", "Subtotal", "Discount", "Taxable value", "Total tax", "Total", "Payments"});
}

ReportDoc withoutBrand(ReportKind kind, const QList<Bill> &bills, const ExportContext &context, bool isPdf)
{
    // Worked out once and handed to the builders, so that headline and sheets rest on the same
    // figures.
    const SalesSummary sales = summarize(bills);
    // Serves the kinds that are a single sheet under the common sales headline.
    const auto ofSales = [&](const XlsxSheet &sheet) { return ReportDoc{.kind = kind, .sheets = {sheet}, .headline = headlineOf(sales, context)}; };
    switch (kind) {
    case ReportKind::Sales: return salesReport(bills, sales, context, isPdf);
    case ReportKind::Bills: return ofSales(isPdf ? shortBillsSheet(bills, context) : billsSheet(bills, context));
    case ReportKind::Days: return ofSales(daysSheet(bills));
    case ReportKind::Items: return itemsReport(bills, sales, context);
    case ReportKind::Payments: return paymentsReport(bills, sales, context);
    case ReportKind::Hours: return ofSales(hoursSheet(bills, sales));
    case ReportKind::Gst: return gstReport(bills, context);
    case ReportKind::Hsn: return hsnReport(bills, context);
    // Has no headline, and buildReport() gives its sheets no titles either.
    case ReportKind::Gstr1: return {.kind = kind, .sheets = gstr1Sheets(bills, context)};
    case ReportKind::Gstr3b: return gstr3bReport(bills, context);
    case ReportKind::Cancelled: return cancelledReport(bills, context);
    case ReportKind::Discounts: return discountsReport(bills, sales, context);
    case ReportKind::Staff: return ofSales(staffSheet(bills));
    case ReportKind::Customers: return customersReport(bills, sales, context);
    case ReportKind::Platforms:
        return {.kind = kind,
                .sheets = platformSheets(bills, isPdf ? ReportFormat::Pdf : ReportFormat::Excel),
                .notes = {"Fees and payouts are estimates from each platform's terms; its payout statement is final."}};
    case ReportKind::Expenses: return expensesReport(context);
    // The Tally kinds leave the switch and end in the exception. They are listed so that the
    // switch names them without a default.
    case ReportKind::TallyBills:
    case ReportKind::TallyDays: break;
    }
    throw std::invalid_argument("Tally exports are XML: use buildTallyXml");
}

}

// The bills are taken by value, so sorting them leaves the caller's list as it was.
ReportDoc buildReport(ReportKind kind, QList<Bill> bills, const ExportContext &context, ReportFormat format)
{
    // Bills made at the same moment are ordered by series letter, then by number. The builders
    // receive the list in this order.
    std::ranges::sort(bills, {}, [](const Bill &bill) { return std::tie(bill.createdAt, bill.seriesLetter, bill.seriesNo); });
    ReportDoc doc = withoutBrand(kind, bills, context, format == ReportFormat::Pdf);
    // Added before the return for GSTR-1, so that report carries these notes too.
    doc.notes << context.missing;
    if (kind == ReportKind::Gstr1)           // the GST offline tool knows no titles
        return doc;
    for (XlsxSheet &sheet : doc.sheets) {
        // A sales report has many sheets, so each is headed by its own name; in other reports all
        // sheets share the title of the kind. Title and period are joined as "Title · Period",
        // with the GSTIN after them if there is one.
        QStringList about{kind == ReportKind::Sales ? sheet.name : infoOf(kind).title, context.period()};
        if (!context.gstin.isEmpty())
            about << "GSTIN " + context.gstin;
        // A PDF does not repeat these in the subtitle; they are in doc.notes for both formats.
        if (format == ReportFormat::Excel)   // a workbook has no notes
            about << context.missing;
        sheet.title = context.restaurant;
        sheet.subtitle = about.join(QStringLiteral(" · "));
        sheet.footer = QStringLiteral("Made with Tillora · ") + context.site + QStringLiteral(" · Generated ") + context.generatedText();
    }
    return doc;
}
