// How long a new device takes until it can sell in a restaurant with three years behind it, on a line of 2 Mbit/s.
#include "bench/bill_till.h"
#include "bench/cloud_aside.h"
#include "bench/compare.h"
#include "bench/slow_line.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/data/records.h"
#include "features/orders/bill_documents.h"
#include "features/orders/number_issuing.h"
#include "features/orders/orders_repository.h"
#include "platform/connectivity.h"
#include <QCoreApplication>
#include <QRandomGenerator>
#include <QTemporaryDir>
#include <QUuid>

namespace {

// Fills a cloud with 131,400 bills and the other documents of 1,095 days, then signs an empty till
// in through a throttled line and polls it until it can sell. The path is live() into CloudAside,
// from there through SlowLine to the new BillTill, whose database canSell() reads. Two moments are
// taken on one clock that starts before the account is fetched: when today's bills and a series
// letter are there, and when the sync first says Synced. The printed line judges both.
constexpr int days = 3 * 365, billsADay = 120, customers = 20'000, slipsADay = 100;

QString newId() { return QUuid::createUuid().toString(QUuid::WithoutBraces); }

// As people type it: no two are alike, but their words are.
std::string text(int words)
{
    static const char *const known[] = {"Aarav", "Deepa", "Farhan", "Gauri", "Ishaan", "Kavita", "Manoj", "Neha", "Subramaniam", "Fernandes", "paneer", "masala", "prawns", "rice",
                                        "table", "window", "birthday", "less", "spicy", "road", "Panaji", "Market", "near", "temple", "paid", "cash", "kg", "onions", "delivered", "late"};
    std::string text;
    // Words 0, 3, 6 and so on get a number below 10,000 behind them, so text(3) has one number and
    // text(20) has seven.
    for (int i = 0; i < words; ++i)
        text += known[QRandomGenerator::global()->bounded(int(std::size(known)))] + std::string(i % 3 ? " " : " " + std::to_string(QRandomGenerator::global()->bounded(10'000)) + ' ');
    return text;
}

// Of each kind as many as such a restaurant has in a day, and about as large: 11 MB beside bills and slips.
void live(Tx &tx, const std::string &bill)
{
    const struct { const char *kind; int aDay, words; } kinds[] = {{"bk", 6, 20}, {"dlv", 12, 40}, {"po", 3, 80}, {"gfb", 4, 10}, {"kds", 20, 5}, {"sft", 2, 40}, {"pj", slipsADay, 80}};
    const QDateTime now = QDateTime::currentDateTime();
    // The first sum is for the boards, the second for slips ("pj"). Bills and customers are in
    // neither.
    size_t sizes[2] = {};
    // From the oldest day to today, so that sequence numbers rise with time. The last pass, with
    // ago 0, stores the bills of today that canSell() waits for.
    for (int ago = days - 1; ago >= 0; --ago) {
        const QDateTime time = now.addDays(-ago);
        const qint64 day = time.toString("yyyyMMdd").toLongLong();
        for (int i = 0; i < billsADay; ++i) {
            JsonObject data = parseJsonObject(bill);
            data["c"] = time.toSecsSinceEpoch() - i;
            data["dy"] = day;
            data["nt"] = text(3);
            // Numbers run on without a gap from day to day: the oldest day starts at 1 * 120 + 0 =
            // 120, and today's last bill gets 1095 * 120 + 119 = 131,519.
            data["sr"] = {"B", (days - ago) * billsADay + i};
            putDoc(tx, "R1", "order", newId(), writeJson(data), {.v = 1, .seq = cloud::nextSeq(tx, "R1"), .day = day});
        }
        for (const auto &[kind, aDay, words] : kinds)
            for (int i = 0; i < aDay; ++i) {
                // Milliseconds here, while the "c" of a bill above is in seconds.
                const std::string data = writeJson(Json{{"at", time.toMSecsSinceEpoch() - i}, {"s", "d"}, {"nt", text(words)}});
                putDoc(tx, "R1", kind, newId(), data, {.seq = cloud::nextSeq(tx, "R1")});
                // The comparison is the index: true, so 1, for slips. 80 bytes a document are
                // added to the length of its JSON.
                sizes[QLatin1String(kind) == QLatin1String("pj")] += data.size() + 80;
            }
    }
    std::printf("%zu MB of boards, %zu MB of slips\n", sizes[0] / 1'000'000, sizes[1] / 1'000'000);
    // The step keeps all phone numbers distinct and at ten digits: the last is 9,100,000,000 +
    // 19,999 * 40,729 = 9,914,539,271.
    for (int i = 0; i < customers; ++i)
        putRecord(tx, "R1", Customer{.id = newId(), .name = QString::fromStdString(text(2)), .phone = QString::number(9'100'000'000 + i * 40'729LL)}, cloud::nextSeq(tx, "R1"));
}

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const QTemporaryDir folder(QDir::currentPath() + "/bench-XXXXXX");   // on the disk, not in memory
    // A till of its own saves one real bill as the pattern for all stored ones. It is gone at the
    // end of this statement, and its file is not the new device's.
    const std::string bill = writeJson(BillTill(folder.filePath("old")).save().toData());
    const CloudAside cloud([bill](Tx &tx) { live(tx, bill); });
    const SlowLine line(cloud.url(), 2'000'000);
    // Given the address of the line, not of the cloud. Declared last, the till is also destroyed
    // first, while line and cloud still stand.
    BillTill till(folder.filePath("new"), line.url());
    till.run(&wipeAccountData);
    till.run([](Tx &tx) { setValue(tx, "orders.series.R1", std::nullopt); });
    // No bus was opened under this name, so the connection is not connected, and the network
    // service of this machine has no say.
    till.providers.use(std::make_shared<Connectivity>(QDBusConnection("none")));
    waitFor(till.providers.get<TokenStore>()->write(cloud.tokens()));
    const auto syncing = till.providers.get<SyncController>();
    // One bill of today is not enough: all 120 have to be there, and a series letter too.
    const auto canSell = [&till] { return till.run([](Tx &tx) { return seriesLetter(tx, "R1").has_value() && docsOfDay(tx, "R1", QDate::currentDate().toString("yyyyMMdd").toLongLong()).size() >= billsADay; }); };

    double sells = 0, synced = 0;
    const auto begin = std::chrono::steady_clock::now();
    const auto passed = [begin] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count(); };
    // The signal can come again later; the check for 0 keeps the first time.
    QObject::connect(syncing.get(), &SyncController::changed, [&] {
        if (syncing->status().phase == SyncPhase::Synced && synced == 0)
            synced = passed();
    });
    const Account account = waitFor(till.providers.get<AccountRepository>()->fetch());
    waitFor(till.providers.get<SessionController>()->signedIn(account));
    till.providers.get<OrdersRepository>()->startLive("R1");
    // Started without waiting for its end, so that the loop below can look at the database while
    // the sync runs.
    launch("Syncing", syncing->syncNow());
    // Runs until both moments are known, or gives up after 600 s. The time for selling is found by
    // asking about every 100 ms, so it can be noted a little late.
    while (passed() < 600 && (sells == 0 || synced == 0)) {
        waitFor(pause(100));
        if (sells == 0 && canSell())
            sells = passed();
    }
    const Bill first = sells > 0 ? till.save() : Bill();
    // Synced must not come before the till can sell. The 0.2 s allow for the polling: ready at
    // 40.0 but noted at 40.1 still passes with Synced at 40.0. A moment that was not reached stays
    // 0 and gives MISSED.
    std::printf("a new device sells after %.0f s (goal 60)%s; its first bill is %s; \"Synced\" after %.0f s; %.1f MB came\n", sells,
                sells > 0 && sells <= 60 && synced >= sells - 0.2 ? "" : "  MISSED", qPrintable(first.number), synced, line.megabytes());
}
