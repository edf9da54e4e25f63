/*
 * Builds two sheets from the same bills: a sum for each platform, and a row for each order with
 * its fees. Both are made in full first, with their totals; pages then get a choice of the
 * columns.
 */
#include "features/exports/platform_sheets.h"
#include "features/billing/platform_fees.h"
#include "features/exports/sheet_cells.h"
#include "features/reports/sales_summary.h"

QList<XlsxSheet> platformSheets(const QList<Bill> &bills, ReportFormat format)
{
    XlsxSheet platforms{.name = "Platforms",
                        .columns = {"Platform", "Orders", "Sales", "Order value", "Commission", "Fixed fees", "Gateway", "GST on fees", "TDS/TCS",
                                    "GST paid by platform", "Payout (estimate)"}};
    for (const PlatformSummary &platform : platformSummaries(bills)) {
        const PlatformFees &fees = platform.fees;
        platforms.add({platform.name, platform.orders, rupees(platform.amount), rupees(fees.orderValue), rupees(fees.commission), rupees(fees.fixed),
                       rupees(fees.gateway), rupees(fees.gstOnFees), rupees(fees.tds), rupees(fees.gstKept), rupees(fees.payout)});
    }
    // All columns but the name, counted from 0.
    platforms.addTotals({1, 2, 3, 4, 5, 6, 7, 8, 9, 10});

    XlsxSheet orders{.name = "Platform orders",
                     .columns = {"Invoice", "Date", "Platform", "Order no.", "Total", "Commission", "Fixed fee", "Gateway", "GST on fees", "TDS/TCS",
                                 "GST kept", "Payout"}};
    for (const Bill &bill : bills) {
        // Bills without a platform are passed over, and so are those that counts() turns down.
        // Below this, `bill.platform` may be followed.
        if (!bill.platform || !counts(bill))
            continue;
        const PlatformFees fees = feesOfBill(bill);
        orders.add({bill.number, dmyText(int(bill.businessDay)), bill.platform->name, bill.platform->orderNo, rupees(bill.total), rupees(fees.commission),
                    rupees(fees.fixed), rupees(fees.gateway), rupees(fees.gstOnFees), rupees(fees.tds), rupees(fees.gstKept), rupees(fees.payout)});
    }
    // The first four columns tell which order it is and have no sum.
    orders.addTotals({4, 5, 6, 7, 8, 9, 10, 11});

    if (format != ReportFormat::Pdf)
        return {platforms, orders};
    // Columns are picked by title, so a title changed above must be changed here too. Pages get 8
    // of the 11 columns and 8 of the 12; the fixed and gateway fees are among those that stay out.
    return {platforms.pick({"Platform", "Orders", "Sales", "Commission", "GST on fees", "TDS/TCS", "GST paid by platform", "Payout (estimate)"}),
            orders.pick({"Invoice", "Date", "Platform", "Order no.", "Total", "Commission", "TDS/TCS", "Payout"})};
}
