// From a saved bill to the bytes that a printer gets.
#include "features/billing/bill_math.h"
#include "features/printing/bill_ticket.h"
#include "features/printing/kot_ticket.h"
#include "features/printing/text_images.h"
#include <QGuiApplication>
#include <benchmark/benchmark.h>

namespace {

const Restaurant restaurant{.id = "R1", .name = "Annapurna", .country = "IN", .role = "owner",
                            .settings = parseJsonObject(R"({"rp":{"addr":"12 MG Road, Bengaluru 560001","gst":"29ABCDE1234F1Z5"}})")};

QList<BillLine> fortyLines(const QString &name)
{
    QList<BillLine> lines;
    for (int i = 0; i < 40; ++i)
        lines.append({.id = QString::number(i), .dishId = "D1", .name = name + QString::number(i), .qty = 2, .price = 19900, .taxRate = 5});
    return lines;
}

void BillOf40Lines(benchmark::State &state)
{
    BillSlip content{.bill = {.id = "B1", .number = "INV-012", .seriesLetter = "A", .lines = fortyLines("Paneer Butter Masala "), .payments = {{"upi", 1671600}}},
                     .accountNames = {{"upi", "UPI"}}, .upiId = "annapurna@okbank"};
    content.bill.total = computeTotals(content.bill.lines, {}).total;
    for (auto _ : state) {
        EscPos slip({.mm = 80});
        billTicket(slip, restaurant, content);
        benchmark::DoNotOptimize(slip.bytes());
    }
}
BENCHMARK(BillOf40Lines)->Unit(benchmark::kMicrosecond);

// Nothing is at hand from earlier slips.
void DrawnLines(benchmark::State &state, const QString &name)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    int argc = 0;
    const QGuiApplication application(argc, nullptr);
    const KotSlip kot{.no = 1, .lines = fortyLines(name)};
    for (auto _ : state) {
        TextImages images;
        EscPos slip({.mm = 80}, &images);
        kotTicket(slip, restaurant, kot);
        benchmark::DoNotOptimize(slip.bytes());
    }
}
BENCHMARK_CAPTURE(DrawnLines, KotOf40Lines, QStringLiteral("Paneer Butter Masala "))->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(DrawnLines, KotOf40HindiLines, QStringLiteral("पनीर बटर मसाला "))->Unit(benchmark::kMicrosecond);

}
