// The day's list of orders: 1,000 stored bills as the texts that the database gives.
#include "features/billing/bill_models.h"
#include <benchmark/benchmark.h>

namespace {

// Gives texts and not bills, so that each benchmark does its own reading, inside or outside its
// timing.
std::vector<std::string> storedDay()
{
    std::vector<std::string> day;
    for (int i = 0; i < 1000; ++i) {
        Bill bill{.id = "", .number = QStringLiteral("INV-%1").arg(i), .seriesLetter = "A", .seriesNo = i, .businessDay = 20260501,
                  .createdAt = 1777600000 + i, .savedAt = 1777600060 + i, .token = i, .payments = {{"cash", 50000}},
                  .total = 50000, .roundOff = 20};
        // Bill 0 has 2 lines, bill 8 has 10, and bill 9 starts again at 2. There is always a first
        // line for the option and variant set below.
        for (int line = 0; line < 2 + i % 9; ++line) {   // six lines on average
            // Every fourth line has a broken quantity: of ten lines, the fourth and the eighth
            // have 0.25 and the others 2.
            bill.lines.append({.id = QStringLiteral("A%1").arg(line + 1), .dishId = QStringLiteral("D%1QX7").arg(line),
                               .name = "Paneer Butter Masala", .qty = line % 4 == 3 ? 0.25 : 2, .price = 24050, .taxRate = 5, .kotNo = i});
        }
        bill.lines[0].optionIds = {"H4LF"};
        bill.lines[0].variant = "Half";
        bill.adjusts = {{.source = AdjustSource::Offer, .percent = true, .value = 10, .name = "Happy hour", .id = "K3M9XQ7T"}};
        bill.stockUse = {{"PNR001", 0.4}, {"BTR001", 0.05}};
        bill.kotNos = {i};
        JsonObject data = bill.toData();
        // The actor is added to the finished data, beside what the bill writes of itself.
        data["by"] = Actor{"U1", "Ravi Kumar"}.toJson();
        day.push_back(writeJson(data, WholeNumbers::AsIntegers));
    }
    return day;
}

// Times both steps, from text to JSON and from JSON to Bill. One reader serves all 1,000 texts of
// a round, and each round starts with a new one.
void ReadDay(benchmark::State &state)
{
    const auto day = storedDay();
    const QString id = QStringLiteral("0c9dd0a8-3a4c-4d07-a7e5-2d1b2a6f5a11");
    for (auto _ : state) {
        JsonReader reader;
        QList<Bill> bills;
        for (const std::string &text : day)
            bills.append(Bill::fromStored(id, reader.readObject(text), 1).value());
        benchmark::DoNotOptimize(bills);
    }
}
BENCHMARK(ReadDay)->Unit(benchmark::kMillisecond);

// The bills are read before the loop; timed are toData() and the writing of the text.
void WriteDay(benchmark::State &state)
{
    QList<Bill> bills;
    for (const std::string &text : storedDay())
        bills.append(Bill::fromStored({}, parseJsonObject(text), 1).value());
    for (auto _ : state) {
        for (const Bill &bill : bills)
            benchmark::DoNotOptimize(writeJson(bill.toData(), WholeNumbers::AsIntegers));
    }
}
BENCHMARK(WriteDay)->Unit(benchmark::kMillisecond);

// Times the copying of the bills themselves, not of the list's handle.
void CopyDay(benchmark::State &state)
{
    QList<Bill> bills;
    for (const std::string &text : storedDay())
        bills.append(Bill::fromStored({}, parseJsonObject(text), 1).value());
    for (auto _ : state) {
        QList<Bill> copy = bills;
        // A QList copy shares its elements until one side changes. Without this line a round would
        // only raise a reference count; with it all 1,000 bills are copied, though the strings and
        // lists inside them stay shared.
        copy.detach();
        benchmark::DoNotOptimize(copy);
    }
}
BENCHMARK(CopyDay)->Unit(benchmark::kMillisecond);

}
