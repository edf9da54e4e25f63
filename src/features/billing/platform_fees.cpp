/*
 * Works out what a delivery app deducts from an order and adds it up by app for a report. feesOn
 * does the calculation from terms, lines and total; feesOfBill feeds it a bill with the terms
 * stored on it, and platformSummaries sums those results. Nothing is cached, so the figures follow
 * the bill's present content.
 */
#include "features/billing/platform_fees.h"
#include "core/money/money.h"
#include "features/billing/bill_math.h"
#include <cmath>

namespace {

// The tax that prices contain, on what the discounts leave of them. Rounded once for all lines.
qint64 taxInside(const QList<BillLine> &lines, const BillTotals &totals)
{
    // Nothing was sold, and the division by the subtotal below would fail.
    if (totals.subtotal == 0)
        return 0;
    const double remaining = double(totals.subtotal - totals.discount);
    double tax = 0;
    for (const BillLine &line : lines) {
        // Each line bears its share of the discount, and its tax is rate / (100 + rate) of the
        // rest: 10500 at 5% contains 500, and with 2100 off, 8400 contains 400.
        if (line.taxInclusive && line.taxRate > 0)
            tax += double(line.amount()) * remaining * line.taxRate / (double(totals.subtotal) * (100 + line.taxRate));
    }
    return std::llround(tax);
}

}

PlatformFees &PlatformFees::operator+=(const PlatformFees &other)
{
    // A new amount in PlatformFees must be listed here too, or the sums would leave it at 0.
    for (qint64 PlatformFees::*part : {&PlatformFees::orderValue, &PlatformFees::commission, &PlatformFees::fixed, &PlatformFees::gateway,
                                       &PlatformFees::gstOnFees, &PlatformFees::tds, &PlatformFees::gstKept, &PlatformFees::payout})
        this->*part += other.*part;
    return *this;
}

PlatformFees feesOn(const PlatformTerms &terms, const QList<BillLine> &lines, const QList<BillAdjust> &adjusts, qint64 total)
{
    const BillTotals totals = computeTotals(lines, adjusts, Rounding::Off);
    const qint64 inside = taxInside(lines, totals);
    PlatformFees fees;
    // Commission and TDS are taken on the value without GST, but the gateway fee on the full
    // total. For one line of 10500 with 5% inside, 20% commission, 18% on fees and no other tax or
    // fee, the value is 10000, the commission 2000, its GST 360 and the GST kept 500, so 7640 is
    // paid out.
    fees.orderValue = totals.subtotal - totals.discount + totals.charges - inside;
    fees.commission = percentOf(fees.orderValue, terms.commission);
    fees.fixed = terms.fixed;
    fees.gateway = percentOf(total, terms.gateway);
    fees.gstOnFees = percentOf(fees.commission + fees.fixed + fees.gateway, terms.feeGst);
    fees.tds = percentOf(fees.orderValue, terms.tds);
    fees.gstKept = terms.platformPaysGst ? totals.tax() + inside : 0;
    fees.payout = total - fees.commission - fees.fixed - fees.gateway - fees.gstOnFees - fees.tds - fees.gstKept;
    return fees;
}

PlatformFees feesOfBill(const Bill &bill)
{
    return bill.platform ? feesOn(bill.platform->terms, bill.lines, bill.adjusts, bill.total) : PlatformFees();
}

QList<PlatformSummary> platformSummaries(const QList<Bill> &bills)
{
    QList<PlatformSummary> summaries;
    QHash<QString, qsizetype> places;   // by the app's id
    for (const Bill &bill : bills) {
        if (!bill.platform || bill.status == BillStatus::Open || bill.status == BillStatus::Voided)
            continue;
        // Places are kept as indexes, since adding a summary can move the others in memory.
        if (!places.contains(bill.platform->id)) {
            places.insert(bill.platform->id, summaries.size());
            summaries.emplaceBack();
        }
        PlatformSummary &summary = summaries[places[bill.platform->id]];
        // Set for each bill, so the last one decides the name if the app was renamed.
        summary.name = bill.platform->name;
        ++summary.orders;
        summary.amount += bill.total;
        summary.fees += feesOfBill(bill);
    }
    // Inserts each summary behind those with an equal or larger amount, so ties keep the order in
    // which the apps were first met.
    QList<PlatformSummary> sorted;
    for (const PlatformSummary &summary : summaries)
        sorted.insert(std::ranges::upper_bound(sorted, summary.amount, std::greater(), &PlatformSummary::amount), summary);
    return sorted;
}
