// 20,000 customers: the list opens, and finds somebody by three digits.
#include "features/customers/customer_list.h"
#include <benchmark/benchmark.h>

// Times the list's work without a window: sorting with its totals and coming birthdays, a search,
// and the filter for special days. The three benchmarks share one list, built on the first call
// and unchanged afterwards.
static const QList<Customer> &customers()
{
    static const QList<Customer> all = [] {
        QList<Customer> made;
        for (int i = 0; i < 20'000; ++i)
            made.append({.id = QString::number(i),
                         .name = QStringLiteral("%1 Subramaniam %2").arg(QChar('A' + i * 7 % 26)).arg(i * 7919 % 20'000),
                         .phone = QString::number(9'000'000'000 + i * 104'729LL),
                         .birthday = i % 3 ? std::nullopt : std::optional(DayOfYear{i % 12 + 1, i % 28 + 1}),
                         .balance = i % 5 ? 0 : i - 9'000});
        return made;
    }();
    return all;
}

static void openList(benchmark::State &state)
{
    // A fixed day gives each run the same work. Birthdays go to every third customer and so fall
    // in January, April, July or October; the next after 31 December are on 1 and 5 January,
    // across the turn of the year.
    const QDate today(2026, 12, 31);
    for (auto _ : state) {
        const CustomerPointers byName = customersByName(customers());
        benchmark::DoNotOptimize(customerTotals(byName));
        benchmark::DoNotOptimize(comingUpThisWeek(byName, today));
    }
}
BENCHMARK(openList)->Unit(benchmark::kMillisecond);

static void search(benchmark::State &state)
{
    // Sorted before the loop, so that only the filter is timed.
    const CustomerPointers byName = customersByName(customers());
    for (auto _ : state)
        benchmark::DoNotOptimize(filterCustomers(byName, QStringLiteral("729"), CustomerFilter::All, QDate(2026, 12, 31)));
}
BENCHMARK(search)->Unit(benchmark::kMillisecond);

static void specialDays(benchmark::State &state)
{
    const CustomerPointers byName = customersByName(customers());
    for (auto _ : state)
        benchmark::DoNotOptimize(filterCustomers(byName, {}, CustomerFilter::Days, QDate(2026, 12, 31)));
}
BENCHMARK(specialDays)->Unit(benchmark::kMillisecond);
