/*
 * Lists bills one to a row, from invoice number to note, with amounts worked out again from lines
 * and adjustments. Open bills are left out. Cancelled ones are shown but not summed, so a second
 * sheet gathers the other rows, makes the totals and hands them to the sheet that is returned.
 */
#include "core/money/money.h"
#include "features/exports/sales_sheets.h"
#include "features/exports/sheet_cells.h"
#include "features/orders/bill_texts.h"
#include <numeric>

namespace {

QString statusText(const Bill &bill)
{
    switch (bill.status) {
    case BillStatus::Open: return QStringLiteral("Open");
    case BillStatus::Unpaid: return QStringLiteral("Unpaid");
    case BillStatus::Paid: return QStringLiteral("Paid");
    // A credit bill with nothing owed any more reads as Paid.
    case BillStatus::Credit: return isOwed(bill) ? QStringLiteral("Credit") : QStringLiteral("Paid");
    case BillStatus::Voided: return QStringLiteral("Cancelled");
    }
    return {};
}

QString paymentsText(const Bill &bill, const ExportContext &context)
{
    QStringList texts;
    for (const Payment &payment : bill.payments)
        texts << context.account(payment.account) + ' ' + inr(payment.amount, {}, context.currency == u"₹");
    return texts.join(QStringLiteral(", "));
}

QString noteText(const Bill &bill)
{
    const QString note = bill.note.value_or(QString()), reason = bill.voidReason.value_or(QString());
    // A cancelled bill puts its reason before the note: "Cancelled: wrong table · window seat".
    // Without a reason the note stands alone.
    if (bill.status != BillStatus::Voided || reason.isEmpty())
        return note;
    return "Cancelled: " + reason + (note.isEmpty() ? QString() : QStringLiteral(" · ") + note);
}

}

XlsxSheet billsSheet(const QList<Bill> &bills, const ExportContext &context)
{
    // Columns count from 0: 9 is Qty and 18 is Total. A column added before or between them moves
    // these numbers.
    constexpr qsizetype firstSummed = 9, lastSummed = 18;
    XlsxSheet sheet{.name = "Bills",
                    .columns = {"Invoice", "Date", "Time", "Type", "Table / token", "Customer", "Phone", "Customer GSTIN", "Status", "Qty", "Subtotal",
                                "Discount", "Charges", "Taxable value", "CGST", "SGST", "Total tax", "Round off", "Total", "Payments", "Billed by", "Note"},
                    .formats = {{firstSummed, XlsxFormat::General}}};
    XlsxSheet saved{.name = {}, .columns = sheet.columns};   // those that the totals are of
    for (const Bill &bill : bills) {
        if (bill.status == BillStatus::Open)
            continue;
        const BillTotals totals = computeTotals(bill.lines, bill.adjusts, Rounding::Off);
        // The cells must follow the order of the headings above: 13 here, 4 for tax and 5 at the
        // end make 22.
        XlsxRow row{bill.number,
                    dmyText(int(bill.businessDay)),
                    timeAt(bill.createdAt),
                    bill.typeLabel(),
                    bill.tableLabel.value_or(bill.token ? QString::number(*bill.token) : QString()),
                    nameOf(bill.customer),
                    textCell(bill.customer ? bill.customer->phone : std::nullopt),
                    textCell(context.gstinOf(bill)),
                    statusText(bill),
                    round3(bill.qtyCount()),
                    rupees(totals.subtotal),
                    rupees(totals.discount),
                    rupees(totals.charges)};
        if (bill.status == BillStatus::Voided) {
            // Four empty cells stand in for the tax columns; without them Round off and all after
            // it would slip to the left.
            row << XlsxRow(4);
        } else {
            qint64 taxable = 0, tax = 0;
            for (const GstPart &part : gstParts(bill, totals)) {
                taxable += part.taxable;
                // Tax is summed over all parts first, and CGST and SGST are then taken from the
                // bill's whole tax.
                tax += part.tax;
            }
            row << rupees(taxable) << rupees(cgstOf(tax)) << rupees(sgstOf(tax)) << rupees(tax);
        }
        row << rupees(bill.roundOff) << rupees(bill.total) << paymentsText(bill, context) << nameOf(bill.billedBy) << noteText(bill);
        sheet.add(row);
        if (bill.status != BillStatus::Voided)
            saved.add(row);
    }
    // 18 - 9 + 1 gives 10 places, filled with 9 to 18.
    QList<qsizetype> summed(lastSummed - firstSummed + 1);
    std::iota(summed.begin(), summed.end(), firstSummed);
    saved.addTotals(summed, QStringLiteral("Total (saved bills)"));
    // Only the totals row is taken over, so the sheet can show more bills than it sums.
    sheet.totals = saved.totals;
    return sheet;
}
