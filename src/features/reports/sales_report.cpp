#include "features/reports/sales_report.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include "features/menu/menu_models.h"
#include "features/orders/many_bills.h"
#include "features/orders/older_days.h"
#include <future>

namespace {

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

}

SalesReport salesReport(Tx &tx, const ReportWish &wish)
{
    SalesReport report{.period = wish.period, .range = reportRange(wish.period, wish.today)};
    const DayRange before = previousRange(wish.period, report.range);
    report.missing = missingDays(tx, wish.restaurantId, daysIn(report.range), wish.today);
    report.missingBefore = missingDays(tx, wish.restaurantId, daysIn(before), wish.today);

    // Each figure on a thread of its own: a month has 15,000 bills, and somebody waits.
    const auto later = [](auto work) { return std::async(std::launch::async, std::move(work)); };
    const QList<Bill> bills = billsOfDays(tx, wish.restaurantId, report.range.from, report.range.to);
    auto sales = later([&] { return summarize(bills); });
    auto days = later([&] { return report.range.isDay() ? QList<DaySales>() : salesByDay(bills); });
    auto rates = later([&] { return gstByRate(bills); });
    auto people = later([&] { return std::tuple(salesByStaff(bills), platformSummaries(bills), withTips(bills)); });
    const Menu menu = Menu::fromJson(storedMenu(tx, wish.restaurantId));
    const auto stock = wish.withMargins ? allRecords<InventoryItem>(tx, wish.restaurantId) : ById<InventoryItem>();
    auto dishes = later([&] { return std::pair(salesByCategory(bills, menu), wish.withMargins ? dishMargins(bills, menu, stock) : DishMargins()); });
    if (report.missingBefore.isEmpty() && report.missing.isEmpty())
        report.before = summarize(billsOfDays(tx, wish.restaurantId, before.from, before.to));

    report.sales = sales.get();
    report.days = days.get();
    report.rates = rates.get();
    std::tie(report.staff, report.platforms, report.tipped) = people.get();
    std::tie(report.categories, report.margins) = dishes.get();
    return report;
}
