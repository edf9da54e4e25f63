/*
 * Adds bills up into the sales figures of a report. `summarize` passes each bill to a
 * `SalesCount`, which lets `addBill` add to the running sums and counts the dishes itself;
 * `summary` then names and sorts the dishes. `gstParts` splits one bill's tax by rate, and the
 * details of a report use it as well, so both show the same GST for a bill.
 */
#include "features/reports/sales_summary.h"
#include "core/money/money.h"
#include "features/billing/bill_edits.h"
#include <algorithm>
#include <cmath>
#include <ctime>

qint64 SalesSummary::average() const
{
    return shareOf(netSales, 1, double(bills));
}

QList<Payment> SalesSummary::payments() const
{
    QList<Payment> all;
    for (const auto &[account, amount] : byAccount.asKeyValueRange())
        all.append({account, amount});
    // Largest first; equal amounts go by account, so that their order doesn't change between runs.
    std::ranges::sort(all, [](const Payment &a, const Payment &b) { return a.amount != b.amount ? a.amount > b.amount : a.account < b.account; });
    return all;
}

qint64 SalesSummary::cash() const
{
    // Tips and `cashBeside` are kept out of `byAccount`, so they are added here.
    return byAccount.value(QStringLiteral("cash")) + cashTips + cashBeside;
}

namespace {

void addMoney(SalesSummary &sales, const Bill &bill)
{
    qint64 paid = 0;
    for (const Payment &payment : bill.payments) {
        sales.byAccount[payment.account] += payment.amount;
        paid += payment.amount;
    }
    // What is still open on a credit bill goes to an account of its own: with 300 paid of 1000,
    // "credit" gets 700. The accounts thus add up to the bill's total.
    if (bill.status == BillStatus::Credit && paid != bill.total)
        sales.byAccount[QStringLiteral("credit")] += bill.total - paid;
    if (bill.tip && bill.isSettled()) {
        sales.tips += bill.tip->amount;
        sales.cashTips += bill.tip->account == u"cash" ? bill.tip->amount : 0;
    }
}

}

// The order matters: `cashBeside` and the voided figures are taken before the check of `counts`,
// as bills that don't count add to them too.
void addBill(SalesSummary &sales, const Bill &bill)
{
    sales.cashBeside += cashBeside(bill);    // and it stays with the guests when the rest is cancelled
    if (bill.status == BillStatus::Voided) {
        ++sales.voidedBills;
        sales.voidedValue += bill.total;
    }
    if (!counts(bill))
        return;
    // Computed without rounding; the stored total and its `roundOff` are added separately.
    const BillTotals totals = computeTotals(bill.lines, bill.adjusts, Rounding::Off);
    ++sales.bills;
    sales.netSales += bill.total;
    sales.subtotal += totals.subtotal;
    sales.tax += totals.tax();
    sales.discounts += totals.discount;
    sales.charges += totals.charges;
    sales.roundOff += bill.roundOff;
    for (const GstPart &part : gstParts(bill, totals)) {
        sales.gst += part.tax;
        (part.rate > 0 ? sales.taxable : sales.exempt) += part.taxable;
    }
    sales.byHour[size_t(hourOf(bill.createdAt))] += bill.total;
    sales.byOrderType[bill.type] += bill.total;
    addMoney(sales, bill);
    // An unpaid bill that counts is already in the net sales, and this tells how much of them is
    // open.
    if (bill.status == BillStatus::Unpaid) {
        ++sales.unpaidBills;
        sales.unpaidValue += bill.total;
    }
}

void SalesCount::add(const Bill &bill)
{
    addBill(m_sales, bill);
    for (const BillLine &line : counts(bill) ? bill.lines : QList<BillLine>()) {
        // Name and variant make the key, so two sizes of a dish stay apart, while one dish sold at
        // two prices is a single entry.
        ItemSales &item = m_items[{line.name, line.variant.value_or(QString())}];
        item.qty += line.qty;
        item.amount += line.amount();
    }
}

SalesSummary SalesCount::summary() const
{
    // A copy, so that more bills can be added after a summary was taken. Quantities are rounded
    // here, once, and not at each step.
    SalesSummary sales = m_sales;
    for (const auto &[key, item] : m_items.asKeyValueRange())
        sales.items.append({key.second.isEmpty() ? key.first : key.first + " (" + key.second + ')', round3(item.qty), item.amount});
    std::ranges::sort(sales.items, [](const ItemSales &a, const ItemSales &b) { return a.amount != b.amount ? a.amount > b.amount : a.name < b.name; });
    return sales;
}

SalesSummary summarize(const QList<Bill> &bills)
{
    SalesCount count;
    for (const Bill &bill : bills)
        count.add(bill);
    return count.summary();
}

int hourOf(qint64 seconds)
{
    // The hour is that of the device's time zone. `localtime_r` fills a buffer of the caller's,
    // which matters because `salesReport` runs `summarize` on a thread of its own.
    const time_t time = seconds;
    tm local{};
    localtime_r(&time, &local);
    return local.tm_hour;
}

std::vector<GstPart> gstParts(const Bill &bill, const BillTotals &totals)
{
    struct Sum {
        double rate, taxable = 0, inside = 0;
    };
    // Discounts lower each line alike.
    const double factor = totals.subtotal == 0 ? 0 : double(totals.subtotal - totals.discount) / double(totals.subtotal);
    // One sum for each rate, matched exactly. The factor is 0 for a subtotal of 0, which avoids a
    // division by zero.
    std::vector<Sum> sums;
    for (const BillLine &line : bill.lines) {
        auto sum = std::ranges::find(sums, line.taxRate, &Sum::rate);
        if (sum == sums.end())
            sum = sums.insert(sum, {.rate = line.taxRate});
        const double base = double(line.amount()) * factor;
        // Takes the tax out of a price that includes it: 1050 at 5% with a factor of 0.9 is 945,
        // of which 945 × 5 / 105 = 45 is tax and 900 taxable.
        const double inside = line.taxInclusive && line.taxRate > 0 ? base * line.taxRate / (100 + line.taxRate) : 0;
        sum->taxable += base - inside;
        sum->inside += inside;
    }
    std::ranges::sort(sums, {}, &Sum::rate);
    std::vector<GstPart> parts;
    for (const Sum &sum : sums) {
        // A rate can have tax on top of some prices and inside others, so both are added. A rate
        // without an entry in the totals has none on top.
        const auto onTop = std::ranges::find(totals.taxByRate, sum.rate, &TaxAtRate::rate);
        const qint64 tax = onTop == totals.taxByRate.end() ? 0 : onTop->amount;
        // Rounded once for each rate, so that the fractions of single lines don't pile up.
        parts.push_back({sum.rate, tax + std::llround(sum.inside), std::llround(sum.taxable)});
    }
    return parts;
}
