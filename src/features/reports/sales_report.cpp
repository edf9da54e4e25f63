/*
 * Builds the report of a period in one call: it reads bills, menu and stock through the
 * transaction on the caller's thread, while other threads work out the figures from the lists
 * already read. The results are collected at the end, so the call returns a finished report. Days
 * whose bills are missing are reported beside the figures, and they decide whether there is a
 * comparison.
 */
#include "features/reports/sales_report.h"
#include "core/money/money.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include "features/menu/menu_models.h"
#include "features/orders/many_bills.h"
#include "features/orders/older_days.h"
#include <QThreadPool>
#include <future>

namespace {

// Works on copies, so the caller's bills keep their lines.
QList<Bill> withTips(const QList<Bill> &bills)
{
    QList<Bill> tipped;
    for (const Bill &bill : bills) {
        if (!bill.tip || !bill.isSettled())
            continue;
        tipped << bill;
        tipped.back().lines.clear();
    }
    return tipped;
}

// Reads just the totals, as a comparison needs no lines or payments.
NetSales netSales(Tx &tx, const QString &restaurantId, DayRange range)
{
    NetSales sales;
    for (const qint64 total : totalsOfDays(tx, restaurantId, range.from, range.to)) {
        ++sales.bills;
        sales.amount += total;
    }
    return sales;
}

}

qint64 NetSales::average() const
{
    // Divides as `SalesSummary::average` does, so that both averages can be compared.
    return shareOf(amount, 1, double(bills));
}

SalesReport salesReport(Tx &tx, const ReportWish &wish)
{
    SalesReport report{.period = wish.period, .range = reportRange(wish.period, wish.today)};
    const DayRange before = previousRange(wish.period, report.range);
    report.missing = missingDays(tx, wish.restaurantId, daysIn(report.range), wish.today);
    report.missingBefore = missingDays(tx, wish.restaurantId, daysIn(before), wish.today);

    // Each figure on a thread of its own: a month has 15,000 bills, and somebody waits.
    const auto later = [](auto work) { return std::async(std::launch::async, std::move(work)); };
    // The threads below hold this list by reference, so it mustn't change before their results are
    // in. It is declared before the futures on purpose: should a read throw, their destructors
    // wait for the threads before the list goes.
    QList<Bill> bills = billsOfDays(tx, wish.restaurantId, report.range.from, report.range.to);
    auto sales = later([&] { return summarize(bills); });
    auto days = later([&] { return report.range.isDay() ? QList<DaySales>() : salesByDay(bills); });
    auto rates = later([&] { return gstByRate(bills); });
    auto people = later([&] { return std::tuple(salesByStaff(bills), platformSummaries(bills), withTips(bills)); });
    const Menu menu = Menu::fromJson(storedMenu(tx, wish.restaurantId));
    const auto stock = wish.withMargins ? allRecords<InventoryItem>(tx, wish.restaurantId) : ById<InventoryItem>();
    // Starts later than the others because it needs the menu and the stock, which are read on this
    // thread; no work handed to a thread touches `tx`.
    auto dishes = later([&] { return std::pair(salesByCategory(bills, menu), wish.withMargins ? dishMargins(bills, menu, stock) : DishMargins()); });
    // Gaps in the report's own range also prevent the comparison, since a partial sum against a
    // whole one would show a false change.
    if (report.missingBefore.isEmpty() && report.missing.isEmpty())
        report.before = netSales(tx, wish.restaurantId, before);

    // `get` waits for its thread, and throws here what was thrown there.
    report.sales = sales.get();
    report.days = days.get();
    report.rates = rates.get();
    std::tie(report.staff, report.platforms, report.tipped) = people.get();
    std::tie(report.categories, report.margins) = dishes.get();
    // Must stay behind the last `get`, as it empties the list that the threads read.
    QThreadPool::globalInstance()->start([forgotten = std::exchange(bills, {})] {});   // takes a while, too
    return report;
}

std::optional<QList<Bill>> tippedBills(Tx &tx, const QString &restaurantId, DayRange range, int today)
{
    // No value means that days are missing; an empty list means that nobody left a tip.
    if (!missingDays(tx, restaurantId, daysIn(range), today).isEmpty())
        return std::nullopt;
    return withTips(billsOfDays(tx, restaurantId, range.from, range.to));
}
