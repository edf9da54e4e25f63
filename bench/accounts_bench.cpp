// How long somebody waits who opens an account with 200,000 entries: for its balance and its newest ones, and for the older ones as they scroll.
#include "bench/bill_till.h"
#include "bench/cloud_aside.h"
#include "bench/compare.h"
#include "cloud/store/history.h"
#include "features/data/live_records.h"
#include "features/data/records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/money/account_ledger.h"
#include <QCoreApplication>
#include <QTemporaryDir>

namespace {

// Also the number that fill() writes into the account and main() checks: at 100 each, the balance
// has to be 20,000,000.
constexpr int entries = 200'000;

// Each entry adds 100 of cash and lies one minute after the one before it, so no two share a time
// and the order from newest to oldest is fixed. The account's balance and count are set afterwards
// by hand, from the same constant.
void fill(Tx &tx)
{
    for (int i = 0; i < entries; ++i) {
        const QString id = QString::number(i);
        cloud::addEntry(tx, "R1", {{"id", jsonText(id)}, {"t", "sale"}, {"at", 1'760'000'000'000 + i * 60'000LL}, {"l", jsonList(std::vector<MoneyLine>{{"cash", 100}})}, {"by", {{"name", "Asha"}}},
                                   {"nt", jsonText("Bill A-" + id)}, {"ref", jsonText(id)}}, {"acc/cash", "order/" + id});
    }
    MoneyAccount cash = MoneyAccount::fromData("cash", {});
    cash.balance = entries * 100LL;
    cash.entries = entries;
    putRecord(tx, "R1", cash, cloud::nextSeq(tx, "R1"));
}

// Sorts its own copy. The median is the element at half the size, the eleventh smallest of 20, but
// the goal is held against the slowest one. Needs at least one time.
void report(const char *what, std::vector<double> times, double goal)
{
    std::ranges::sort(times);
    std::printf("%-40s %6.1f ms, %6.1f at most (goal %.0f)%s\n", what, times[times.size() / 2], times.back(), goal, times.back() <= goal ? "" : "  MISSED");
}

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const QTemporaryDir folder(QDir::currentPath() + "/bench-XXXXXX");   // on the disk, not in memory
    const CloudAside cloud(fill);
    BillTill till(folder.filePath("accounts"), cloud.url());
    // The tokens have to be in the store before the first sync, which goes to the cloud in their
    // name.
    waitFor(till.providers.get<TokenStore>()->write(cloud.tokens()));
    const auto data = till.providers.get<RestaurantDataRepository>();
    // This first sync stays outside the timing; each timed opening makes another one later.
    waitFor(data->sync("R1"));
    std::vector<double> opens, older;
    for (int i = 0; i < 20; ++i)
        opens.push_back(timeOf([&] {
            const auto accounts = moneyAccountsProvider(till.providers, "R1");
            // Any event ends the waiting, not just the one that makes the accounts ready, so the
            // state is asked again each time.
            while (!accounts->isReady())
                QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
            waitFor(data->sync("R1"));
            if (waitFor(data->txns("R1", "cash")).size() != 30 || accounts->value().find("cash")->balance != entries * 100LL)
                qFatal("The account is not there.");
        }));
    QList<MoneyTxn> shown = waitFor(data->txns("R1", "cash"));
    // Each page starts after the last entry shown, given by its time and id. From 30 entries to
    // 3,000 that makes 99 pages of 30.
    while (shown.size() < 3000)
        older.push_back(timeOf([&] { shown += waitFor(data->txns("R1", "cash", RestaurantDataRepository::PageEnd{shown.last().at, shown.last().id})); }));
    report("an account with 200,000 entries opens", opens, 100);
    report("30 older ones", older, 100);
    const DaySoFar day = daySoFar(shown, "cash", {});
    // Every entry is worth 100, so 3,000 of them must add up to 300,000.
    if (day.in() != 100 * shown.size())
        qFatal("Entries are missing.");
}
