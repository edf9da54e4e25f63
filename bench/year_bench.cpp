// A year of bills summed up for the owner, and what a cashier notices of it.
#include "bench/bill_till.h"
#include "bench/compare.h"
#include "core/db/decode.h"
#include <QCoreApplication>
#include <QTemporaryDir>
#include <QUuid>

namespace {

// Together they make 360 days.
constexpr int billsOfAYear = 180'000, billsADay = 500;

struct Sale {
    qint64 day, total;
};

// What each day took, from the bills themselves.
std::map<qint64, qint64> salesByDay(Tx &tx)
{
    const auto decoder = [] {
        return [reader = std::make_unique<JsonReader>()](const DocView &doc) -> std::optional<Sale> {
            const JsonObject &bill = reader->readObject(doc.data);
            // These bills yield no Sale and so add nothing to any day.
            if (textAt(bill, "s") == u"v")
                return std::nullopt;
            // A bill without a day is counted under day 0 rather than lost.
            return Sale{wholeAt(bill, "dy").value_or(0), wholeAt(bill, "tt").value_or(0)};
        };
    };
    std::map<qint64, qint64> days;
    for (const Sale &sale : decodedDocs<Sale>([&](const auto &use) { eachDocOfKind(tx, "R1", "order", use); }, decoder))
        days[sale.day] += sale.total;
    return days;
}

// Copies of a real one, each under an id of its own.
void addAYear(BillTill &till)
{
    const Bill bill = till.save();
    const auto copy = [&bill](Tx &tx) {
        JsonObject data = bill.toData();
        for (int i = 0; i < billsOfAYear; ++i) {
            // Days are plain numbers here, 500 bills to each: the last bill, 179,999, gets
            // 20250460. The sums only need them to be distinct.
            const qint64 day = 20250101 + i / billsADay;
            data["dy"] = day;
            putDoc(tx, "R1", "order", QUuid::createUuid().toString(QUuid::WithoutBraces), writeJson(data), {.seq = i + 1, .day = day});
        }
        // The first save may have queued its bill; the year starts with nothing waiting.
        tx.run("DELETE FROM outbox");
    };
    till.run(copy);
}

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const QTemporaryDir folder(QDir::currentPath() + "/bench-XXXXXX");   // on the disk, not in memory
    BillTill till(folder.filePath("year"));
    addAYear(till);

    std::vector<double> sums, alone, beside;
    // Saves alone and saves beside a sum take turns, so a file that grows or a machine that slows
    // down affects both samples alike.
    for (int i = 0; i < 60; ++i) {
        for (int save = 0; save < 5; ++save)
            alone.push_back(timeOf([&] { till.save(); }));
        // Keeps saving until the sum is ready, so the time of a sum includes the rest of the save
        // during which it finished.
        sums.push_back(timeOf([&] {
            auto sum = till.database().report(&salesByDay);
            while (!sum.isReady())
                beside.push_back(timeOf([&] { till.save(); }));
        }));
    }
    std::ranges::sort(sums);
    // After sorting, index 30 of 60 is the upper of the two middle values, so a few slow rounds
    // don't decide the result.
    std::printf("%-60s %9.0f ms (goal 1000)%s\n", "a year of 180,000 bills summed up", sums[30], sums[30] <= 1000 ? "" : "  MISSED");
    compareTimes("saving a bill meanwhile, against one alone", 1.5, beside, alone);
}
