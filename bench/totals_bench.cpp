// What is worked out at each tap on a dish, with the largest order that anyone has taken.
#include "features/billing/bill_math.h"
#include <benchmark/benchmark.h>

namespace {

void TotalsOf300Lines(benchmark::State &state)
{
    QList<BillLine> lines;
    for (int i = 0; i < 300; ++i)
        lines.append({.id = QStringLiteral("A%1").arg(i), .dishId = "D1", .name = "Dish", .qty = i % 7 == 0 ? 0.375 : 1 + i % 5,
                      .price = 1950 + 7 * i, .taxRate = std::array{0.0, 5.0, 12.0, 18.0}[size_t(i % 4)], .taxInclusive = i % 3 == 0});
    const QList<BillAdjust> adjusts{
        {.source = AdjustSource::Offer, .percent = true, .value = 10, .name = "Happy hour", .cap = 50000},
        {.source = AdjustSource::Discount, .value = 5000, .name = "Regular"},
        {.source = AdjustSource::Charge, .percent = true, .value = 5, .name = "Service"},
    };
    // Only the calculation is timed, as the lists are built before the loop. DoNotOptimize keeps
    // the compiler from dropping a result that nobody reads.
    for (auto _ : state)
        benchmark::DoNotOptimize(computeTotals(lines, adjusts));
}
BENCHMARK(TotalsOf300Lines)->Unit(benchmark::kMicrosecond);

}
