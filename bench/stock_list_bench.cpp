// 3,000 stock items: the list opens, is searched and filtered, and a count of them is ready to type into.
#include "features/inventory/stock_list.h"
#include "features/inventory/stock_texts.h"
#include <benchmark/benchmark.h>

// Measures the functions behind the stock list without a window: sorting, value, filters, search
// and the texts of a count. All work on one list of 3,000 items whose expiry dates hang on this
// fixed day, so results do not depend on the date of the run.
static const QDate today(2026, 12, 31);

static const QList<InventoryItem> &items()
{
    // Built on the first call and then kept unchanged, since the sorted lists hold pointers into
    // it.
    static const QList<InventoryItem> all = [] {
        QList<InventoryItem> made;
        for (int i = 0; i < 3'000; ++i)
            made.append({.id = QString::number(i), .name = QStringLiteral("%1 stock %2").arg(QChar('A' + i * 7 % 26)).arg(i * 7919 % 3'000), .unit = QStringLiteral("kg"),
                         .qty = i % 40 - 1.5, .cost = 100 * (i % 900), .lowAt = i % 3 ? 0 : 10.0, .expiry = i % 5 ? std::nullopt : std::optional(today.addDays(i % 60 - 5))});
        return made;
    }();
    return all;
}

static void openList(benchmark::State &state)
{
    for (auto _ : state) {
        // Sorted inside the loop, as opening the list includes it; search() and countAll() sort
        // beforehand.
        const StockPointers byName = stockByName(items());
        benchmark::DoNotOptimize(stockValue(byName));
        for (const InventoryFilter filter : {InventoryFilter::Low, InventoryFilter::Expiring})
            benchmark::DoNotOptimize(filterStock(byName, {}, filter, today));
    }
}
BENCHMARK(openList)->Unit(benchmark::kMillisecond);

static void search(benchmark::State &state)
{
    const StockPointers byName = stockByName(items());
    for (auto _ : state)
        benchmark::DoNotOptimize(filterStock(byName, QStringLiteral("72"), InventoryFilter::All, today));
}
BENCHMARK(search)->Unit(benchmark::kMillisecond);

static void countAll(benchmark::State &state)
{
    const StockPointers byName = stockByName(items());
    // One pass goes through all items, so the time is for the whole count, not for a row.
    for (auto _ : state)
        for (const InventoryItem *item : byName) {
            benchmark::DoNotOptimize(countRowDiff(*item, 7, QStringLiteral("₹")));
            benchmark::DoNotOptimize(countValueDiff(*item, 7));
        }
}
BENCHMARK(countAll)->Unit(benchmark::kMillisecond);
