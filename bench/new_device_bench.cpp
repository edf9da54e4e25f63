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
#include <QTemporaryDir>
#include <QUuid>

namespace {

constexpr int days = 3 * 365, billsADay = 120, customers = 20'000, slipsADay = 100;

QString newId() { return QUuid::createUuid().toString(QUuid::WithoutBraces); }

// Of each kind as many as such a restaurant has in a day, and about as large.
void live(Tx &tx, const std::string &bill)
{
    const struct { const char *kind; int aDay, words; } kinds[] = {{"bk", 6, 3}, {"dlv", 15, 5}, {"po", 4, 10}, {"gfb", 5, 2}, {"kds", 60, 2}, {"sft", 2, 6}, {"pj", slipsADay, 14}};
    const QDateTime now = QDateTime::currentDateTime();
    for (int ago = days - 1; ago >= 0; --ago) {
        const QDateTime time = now.addDays(-ago);
        const qint64 day = time.toString("yyyyMMdd").toLongLong();
        for (int i = 0; i < billsADay; ++i) {
            JsonObject data = parseJsonObject(bill);
            data["c"] = time.toSecsSinceEpoch() - i;
            data["dy"] = day;
            data["nt"] = jsonText(newId());
            data["sr"] = {"B", (days - ago) * billsADay + i};
            putDoc(tx, "R1", "order", newId(), writeJson(data), {.v = 1, .seq = cloud::nextSeq(tx, "R1"), .day = day});
        }
        for (const auto &[kind, aDay, words] : kinds)
            for (int i = 0; i < aDay; ++i) {
                JsonObject data{{"at", time.toMSecsSinceEpoch() - i}, {"s", "d"}};
                for (int word = 0; word < words; ++word)
                    data["w" + std::to_string(word)] = jsonText(newId());
                putDoc(tx, "R1", kind, newId(), writeJson(data), {.seq = cloud::nextSeq(tx, "R1")});
            }
    }
    for (int i = 0; i < customers; ++i)
        putRecord(tx, "R1", Customer{.id = newId(), .name = "Guest " + newId().left(12), .phone = QString::number(9'100'000'000 + i * 40'729LL)}, cloud::nextSeq(tx, "R1"));
}

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const QTemporaryDir folder(QDir::currentPath() + "/bench-XXXXXX");   // on the disk, not in memory
    const std::string bill = writeJson(BillTill(folder.filePath("old")).save().toData());
    const CloudAside cloud([bill](Tx &tx) { live(tx, bill); });
    const SlowLine line(cloud.url(), 2'000'000);
    BillTill till(folder.filePath("new"), line.url());
    till.run(&wipeAccountData);
    till.run([](Tx &tx) { setValue(tx, "orders.series.R1", std::nullopt); });
    till.providers.use(std::make_shared<Connectivity>(QDBusConnection("none")));
    waitFor(till.providers.get<TokenStore>()->write(cloud.tokens()));
    const auto syncing = till.providers.get<SyncController>();
    const auto canSell = [&till] { return till.run([](Tx &tx) { return seriesLetter(tx, "R1").has_value() && docsOfDay(tx, "R1", QDate::currentDate().toString("yyyyMMdd").toLongLong()).size() >= billsADay; }); };

    double sells = 0, synced = 0;
    const auto begin = std::chrono::steady_clock::now();
    const auto passed = [begin] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count(); };
    QObject::connect(syncing.get(), &SyncController::changed, [&] {
        if (syncing->status().phase == SyncPhase::Synced && synced == 0)
            synced = passed();
    });
    const Account account = waitFor(till.providers.get<AccountRepository>()->fetch());
    waitFor(till.providers.get<SessionController>()->signedIn(account));
    till.providers.get<OrdersRepository>()->startLive("R1");
    launch("Syncing", syncing->syncNow());
    while (passed() < 600 && (sells == 0 || synced == 0)) {
        waitFor(pause(100));
        if (sells == 0 && canSell())
            sells = passed();
    }
    const Bill first = sells > 0 ? till.save() : Bill();
    std::printf("a new device sells after %.0f s (goal 60)%s; its first bill is %s; \"Synced\" after %.0f s; %.1f MB came\n", sells,
                sells > 0 && sells <= 60 && synced >= sells - 0.2 ? "" : "  MISSED", qPrintable(first.number), synced, line.megabytes());
}
