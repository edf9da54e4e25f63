/*
 * Turns stored bills into the figures that a report's details show. `reportDetail` reads the bills
 * of a range and `detailOf` sums them up and makes a `BillFigures` of each one that counts.
 * `behind` then picks and orders those rows for the metric that is looked into.
 */
#include "features/reports/report_detail.h"
#include "features/orders/bill_texts.h"
#include "core/enum_names.h"
#include "core/money/money.h"
#include "features/orders/many_bills.h"
#include <algorithm>

namespace {

constexpr EnumNames<ReportMetric, 5> names{{"net", "bills", "average", "gst", "discount"}};
constexpr EnumNames<ReportMetric, 5> labels{{"Net sales", "Bills", "Average bill", "GST collected", "Discounts"}};

// The adjustment's own name wins, and one of blanks alone is treated as missing. Charges would end
// as a discount here, so `BillFigures::of` leaves them out before it asks.
QString nameOf(const BillAdjust &adjust)
{
    if (const QString name = adjust.name.trimmed(); !name.isEmpty())
        return name;
    if (adjust.source == AdjustSource::Offer)
        return QStringLiteral("Offer");
    if (adjust.source == AdjustSource::Points)
        return QStringLiteral("Loyalty points");
    return adjust.percent ? qtyText(adjust.value) + "% discount" : QStringLiteral("Discount");
}

}

QString reportMetricLabel(ReportMetric metric)
{
    return labels[metric];
}

std::optional<ReportMetric> reportMetricNamed(const QString &name)
{
    return names.find(name);
}

BillFigures BillFigures::of(const Bill &bill)
{
    // Rounding is off because these totals serve for discounts and tax; the amount of the bill
    // itself is taken as stored.
    const BillTotals totals = computeTotals(bill.lines, bill.adjusts, Rounding::Off);
    const QString table = bill.tableLabel.value_or(QString());
    // A settled bill that isn't owed shows as paid whatever status it has stored; others keep
    // theirs.
    const bool isPaid = bill.isSettled() && !isOwed(bill);
    BillFigures figures{.id = bill.id, .number = bill.number, .order = table.isEmpty() ? bill.typeLabel() : table, .day = int(bill.businessDay),
                        .type = bill.type, .status = isPaid ? BillStatus::Paid : bill.status, .createdAt = bill.createdAt, .total = bill.total, .discount = totals.discount,
                        .qty = bill.qtyCount(), .owner = billOwnerName(bill)};
    for (const GstPart &part : gstParts(bill, totals))
        figures.gst += part.tax;
    figures.billedBy = bill.billedBy && !bill.billedBy->name.trimmed().isEmpty() ? bill.billedBy->name.trimmed() : QStringLiteral("Unknown");
    for (qsizetype i = 0; i < bill.adjusts.size(); ++i) {
        const BillAdjust &adjust = bill.adjusts[i];
        // `adjustAmounts` is read by the index of the adjustment in `bill.adjusts`, so both must
        // keep the same order.
        if (const qint64 amount = totals.adjustAmounts[size_t(i)]; adjust.source != AdjustSource::Charge && amount != 0) {
            figures.discounts.append({nameOf(adjust), amount});
            figures.byHand += adjust.source == AdjustSource::Discount ? amount : 0;
        }
    }
    return figures;
}

// Net, bills and average all rest on the bill's total.
qint64 BillFigures::valueOf(ReportMetric metric) const
{
    return metric == ReportMetric::Gst ? gst : metric == ReportMetric::Discount ? discount : total;
}

bool ReportDetail::hasSeveralDays() const
{
    // With no bills the lambda never runs, so `front()` isn't reached on an empty list.
    return std::ranges::any_of(bills, [&](const BillFigures &bill) { return bill.day != bills.front().day; });
}

QList<BillFigures> ReportDetail::behind(ReportMetric metric) const
{
    QList<BillFigures> listed = bills;
    // A bill without GST or discount explains nothing of those two figures, while the other
    // metrics list each bill that counts.
    if (metric == ReportMetric::Gst || metric == ReportMetric::Discount)
        listed.removeIf([metric](const BillFigures &bill) { return bill.valueOf(metric) <= 0; });
    const bool byTime = metric == ReportMetric::Net || metric == ReportMetric::Bills;
    // Sorted downwards by this key: of two bills with a value of 500, the later one comes first.
    // The number settles what is left, compared as text, so "9" stands before "10".
    const auto place = [=](const BillFigures &bill) { return std::tuple(byTime ? bill.createdAt : bill.valueOf(metric), bill.createdAt, bill.number); };
    std::ranges::sort(listed, std::greater(), place);
    return listed;
}

ReportDetail detailOf(const QList<Bill> &bills)
{
    // The summary gets the uncounted bills too, since it also tells of voided ones; the loop below
    // leaves them out of the rows.
    ReportDetail detail{.sales = summarize(bills), .rates = gstByRate(bills), .staff = salesByStaff(bills)};
    for (const Bill &bill : bills)
        if (counts(bill))
            detail.bills << BillFigures::of(bill);
    return detail;
}

ReportDetail reportDetail(Tx &tx, const QString &restaurantId, DayRange range)
{
    return detailOf(billsOfDays(tx, restaurantId, range.from, range.to));
}
