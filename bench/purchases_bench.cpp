// A year of purchases, and how much later a sale shows because somebody watches them.
#include "bench/bill_till.h"
#include "bench/compare.h"
#include "features/purchases/purchase_board.h"
#include <QCoreApplication>
#include <QTemporaryDir>

namespace {

// Stores 4,000 purchases in a till, measures how long reading them takes, and then saves 200 bills
// twice: first with nobody watching purchases, then with a live list of them open. A sale counts
// as shown when a live count of the orders changes, so the time covers saving, the notice of the
// change and the new query. Both series go to compareTimes().
constexpr int purchasesOfAYear = 4'000;

void addAYear(BillTill &till)
{
    till.run([](Tx &tx) {
        for (int i = 0; i < purchasesOfAYear; ++i) {
            // Two hours apart, 4,000 purchases cover 333 days. LL is needed: from the 299th step
            // on, i * 7,200,000 is more than an int holds.
            Purchase bill{.key = QString::number(i), .status = PurchaseStatus::Received, .createdAt = 1'770'000'000'000 + i * 7'200'000LL, .supplierId = "SUP" + QString::number(i % 10),
                          .supplierName = "Mandai Vegetables", .billNo = QString::number(i), .paidFrom = "pay", .receivedAt = 1'770'000'000'000 + i * 7'200'000LL};
            // Four stock items for eight lines, so each item comes twice in a purchase.
            for (int line = 0; line < 8; ++line)
                bill.lines.append({.itemId = stockItems[line % 4], .qty = 12.5, .unitCost = 4000, .name = "Basmati rice", .unit = "kg"});
            putDoc(tx, "R1", "po", bill.key, writeJson(bill.toData()), {.seq = i + 1});
        }
    });
}

// From the tap until a page that lists bills has it.
double saleShowsAfter(BillTill &till, Live<qint64> &bills)
{
    // The live count must be ready before this is called. A sale adds one order, so the value is
    // sure to differ afterwards.
    const qint64 before = bills.value();
    return timeOf([&] {
        till.save();
        // Sleeps until an event comes instead of spinning; the new count is delivered through this
        // loop.
        while (bills.value() == before)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    });
}

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const QTemporaryDir folder(QDir::currentPath() + "/bench-XXXXXX");   // on the disk, not in memory
    BillTill till(folder.filePath("purchases"));
    addAYear(till);
    std::vector<double> reads, alone, watched;
    for (int i = 0; i < 20; ++i)
        reads.push_back(timeOf([&] { till.run([](Tx &tx) { return purchasesNow(tx, "R1").size(); }); }));
    std::ranges::sort(reads);
    // Of 20 sorted times the one at index 10, the upper of the two in the middle.
    std::printf("%-60s %9.1f ms\n", "a year of 4,000 purchases read", reads[reads.size() / 2]);

    // The order matters: once made, the list of purchases may live on, and the sales without it
    // would then be measured with it.
    for (const bool isWatched : {false, true}) {
        const auto purchases = isWatched ? purchasesProvider(till.providers, "R1") : nullptr;   // and from now on: a page keeps it for the next one
        const auto bills = till.database().watch({docsTopic("R1", "order")}, [](Tx &tx) {
            qint64 count = 0;
            tx.each("SELECT count(*) FROM docs WHERE restaurant_id = 'R1' AND kind = 'order'", [&](SQLite::Statement &row) { count = row.getColumn(0).getInt64(); });
            return count;
        });
        // Both first results have to be in, or the first sales would also pay for loading them.
        // Without a watcher the bills alone count.
        while (!bills->isReady() || (purchases && !purchases->isReady()))
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        for (int sale = 0; sale < 200; ++sale)
            (isWatched ? watched : alone).push_back(saleShowsAfter(till, *bills));
    }
    compareTimes("a sale shows while purchases are watched, against without", 1.2, watched, alone);
}
