/*
 * Groups bills by who sold and by who bought, and makes one row for each person. Customers are
 * looked up among the saved ones for what bills don't tell, and the sum they spent goes into the
 * key figures above the sheet.
 */
#include "features/exports/people_sheets.h"
#include "core/money/money.h"
#include "features/exports/sheet_cells.h"
#include "features/reports/breakdowns.h"
#include <algorithm>
#include <cmath>

XlsxSheet staffSheet(const QList<Bill> &bills)
{
    XlsxSheet sheet{.name = "Staff", .columns = {"Staff", "Bills", "Units sold", "Net sales", "Average bill"}, .formats = {{2, XlsxFormat::General}}};
    for (const StaffSales &person : salesByStaff(bills))
        sheet.add({person.name, person.bills, round3(person.itemsSold), rupees(person.netSales), rupees(shareOf(person.netSales, 1, double(person.bills)))});
    // Columns count from 0. The average is left out, since averages don't add up.
    sheet.addTotals({1, 2, 3});
    return sheet;
}

ReportDoc customersReport(const QList<Bill> &bills, const SalesSummary &sales, const ExportContext &context)
{
    const QList<CustomerSales> customers = salesByCustomer(bills);
    XlsxSheet sheet{.name = "Customers",
                    .columns = {"Customer", "Phone", "GSTIN", "Bills", "Spent", "Average bill", "First bill", "Last bill", "Due now"}};
    qint64 spent = 0;
    for (const CustomerSales &customer : customers) {
        // Null for a customer who isn't saved: the GSTIN is then an empty text and the amount due
        // an empty cell. For a saved one a balance below zero shows as 0, so "nothing due" and
        // "not known" stay apart.
        const Customer *saved = context.customers.find(customer.id);
        sheet.add({customer.name, customer.phone, saved ? textCell(saved->gstin) : XlsxCell(QString()), customer.bills, rupees(customer.spent),
                   rupees(shareOf(customer.spent, 1, double(customer.bills))), dateAt(customer.firstBill), dateAt(customer.lastBill),
                   saved ? XlsxCell(rupees(std::max(saved->balance, 0LL))) : XlsxCell()});
        spent += customer.spent;
    }
    // Without customers the sheet stays without a totals row.
    if (!sheet.rows.isEmpty())
        sheet.addTotals({3, 4});
    // Counts within the given bills: somebody with one bill here is no repeat customer, whatever
    // came before.
    const auto repeat = std::ranges::count_if(customers, [](const CustomerSales &customer) { return customer.bills > 1; });
    // The share compares what the listed customers spent with the net sales of the summary,
    // rounded to whole percents: 37.5 becomes 38%.
    return {.kind = ReportKind::Customers,
            .sheets = {sheet},
            .headline = {{"Customers", QString::number(customers.size())},
                         {"Repeat", QString::number(repeat)},
                         {"Sales to named customers", QString::number(std::llround(percentIn(spent, sales.netSales))) + '%'}}};
}
