/*
 * Works out what a supplier is still owed on each bill, and from that what is late, how old it is
 * and which bills a payment settles. billDues() comes first: it fits the open bills to the
 * supplier's balance, and the others rely on its order, the oldest bill first. Amounts are in
 * paise and times in milliseconds.
 */
#include "features/purchases/supplier_dues.h"
#include "core/money/money.h"
#include "features/account/account.h"
#include <QDateTime>
#include <algorithm>
#include <cmath>

qint64 SupplierDues::overdue(qint64 now) const
{
    // What no bill explains has no due date, so it counts as late from the start.
    qint64 late = untied;
    for (const OpenBill &open : bills)
        late += open.bill.isOverdue(now) ? open.left : 0;
    return late;
}

qint64 SupplierDues::leftOn(const QString &purchaseKey) const
{
    const auto found = std::ranges::find(bills, purchaseKey, [](const OpenBill &open) { return open.bill.key; });
    return found == bills.end() ? 0 : found->left;
}

// The supplier's balance is what counts. What it is below the open bills was paid without naming one, and the oldest were first.
SupplierDues billDues(const Supplier &supplier, const QList<Purchase> &purchases)
{
    SupplierDues dues;
    qint64 open = 0;
    for (const Purchase &purchase : purchases) {
        if (!purchase.onSupplierDues() || purchase.supplierId != supplier.id)
            continue;
        // A bill that was overpaid has 0 left. The upper bound is kept from going below 0 because
        // clamp() needs its bounds in order.
        const qint64 left = std::clamp(purchase.total() - purchase.paidAgainst, 0LL, std::max(0LL, purchase.total()));
        dues.bills.append({.bill = purchase, .left = left});
        open += left;
    }
    std::ranges::sort(dues.bills, {}, [](const OpenBill &bill) { return std::pair(bill.bill.arrivedAt(), bill.bill.key); });
    const qint64 owed = std::max(0LL, supplier.balance);
    dues.untied = std::max(0LL, owed - open);
    // With bills of 100 and 200 and a balance of 250, 50 was paid without a bill: the older one
    // keeps 50, the other 200. With a balance of 350 both stay whole and 50 is untied.
    qint64 paid = std::max(0LL, open - owed);
    for (OpenBill &bill : dues.bills) {
        const qint64 part = std::min(paid, bill.left);
        bill.left -= part;
        paid -= part;
    }
    dues.bills.removeIf([](const OpenBill &bill) { return bill.left <= 0; });
    return dues;
}

qint64 dueDate(qint64 received, qint64 termsDays)
{
    // Counts calendar days in local time, so the hour of the delivery doesn't matter: with 15
    // days, anything received on 1 March is due as 16 March begins.
    return QDateTime::fromMSecsSinceEpoch(received).date().addDays(termsDays).startOfDay().toMSecsSinceEpoch();
}

std::array<qint64, 4> duesAgeing(const SupplierDues &dues, qint64 now)
{
    constexpr qint64 day = 86'400'000;
    std::array<qint64, 4> ages{0, 0, 0, dues.untied};
    for (const OpenBill &open : dues.bills) {
        const qint64 days = (now - open.bill.arrivedAt()) / day;
        ages[days <= 30 ? 0 : days <= 60 ? 1 : days <= 90 ? 2 : 3] += open.left;
    }
    return ages;
}

QList<OpenBill> allocatePayment(const SupplierDues &dues, qint64 paise)
{
    QList<OpenBill> settled;
    // Of 500 paid with 200 untied, 300 reaches the bills. In the result `left` is the part being
    // paid, and what exceeds all bills isn't in it.
    qint64 left = paise - dues.untied;
    for (const OpenBill &open : dues.bills) {
        if (left <= 0)
            break;
        const qint64 part = std::min(left, open.left);
        settled.append({.bill = open.bill, .left = part});
        left -= part;
    }
    return settled;
}

QString termsLabel(const Supplier &supplier)
{
    return supplier.termsDays != 0 ? QStringLiteral("Net %1").arg(supplier.termsDays) : QStringLiteral("On receipt");
}

bool tdsOn(const Restaurant &restaurant)
{
    return numberAt(groupAt(restaurant.settings, "tds"), "on") == 1;
}

QString tdsRateText(qint64 rate)
{
    return numberText(double(rate) / 100) + QStringLiteral(" %");
}

qint64 tdsOnPayment(qint64 paise, qint64 rate, const Purchase *bill)
{
    if (paise <= 0 || rate <= 0)
        return 0;
    double base = double(paise);
    if (const qint64 total = bill ? bill->total() : 0; total > 0 && bill->tax > 0)
        base = std::max(0.0, base * double(total - bill->tax) / double(total));   // a slip may have made the GST larger than the bill
    // The rate is in hundredths of a percent. For 59,000 paise paid on a bill of 118,000 with
    // 18,000 tax the base is 50,000; a rate of 100 gives 5 rupees, returned as 500 paise.
    return qint64(std::round(base * double(rate) / 10'000 / 100)) * 100;
}
