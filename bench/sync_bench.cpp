// What the person at the window notices while a lot is exchanged with the server: the longest time for which nothing moves.
#include "bench/bill_till.h"
#include "bench/cloud_aside.h"
#include "bench/compare.h"
#include "features/orders/bill_documents.h"
#include "features/auth/sync_controller.h"
#include "features/orders/orders_repository.h"
#include <QCoreApplication>
#include <QTemporaryDir>
#include <QTimer>
#include <QUuid>

namespace {

constexpr double frame = 1000.0 / 60;   // milliseconds

// A week of bills that other tills have sent.
std::function<void(Tx &)> sold(const std::string &bill, int bills)
{
    return [bill, bills](Tx &tx) {
        const qint64 today = QDate::currentDate().toString("yyyyMMdd").toLongLong();
        for (int i = 0; i < bills; ++i)
            putDoc(tx, "R1", "order", QUuid::createUuid().toString(QUuid::WithoutBraces), bill, {.v = 1, .seq = cloud::nextSeq(tx, "R1"), .day = today - i % 8});
    };
}

// Moves something on the screen all the time, and remembers the longest time for which it could not. That is counted twice:
// by the clock, as a person sees it, and as work of the window's own thread, whatever else this machine is busy with.
class Window {
public:
    Window()
    {
        m_timer.setTimerType(Qt::PreciseTimer);
        m_timer.callOnTimeout([this] {
            const double time = now(CLOCK_MONOTONIC), work = now(CLOCK_THREAD_CPUTIME_ID);
            m_longest = std::max(m_longest, time - std::exchange(m_time, time));
            m_mostWork = std::max(m_mostWork, work - std::exchange(m_work, work));
        });
        m_timer.start(1);
    }
    void report(const char *what, double milliseconds) const
    {
        std::printf("%-38s %5.1f s; nothing moved for %2.0f ms at most, %4.1f of it work (a frame has %.0f)%s\n", what, milliseconds / 1000, m_longest,
                    m_mostWork, frame, m_mostWork <= frame ? "" : "  MISSED");
    }

private:
    static double now(clockid_t clock)   // in milliseconds
    {
        timespec time;
        clock_gettime(clock, &time);
        return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
    }

    QTimer m_timer;
    double m_time = now(CLOCK_MONOTONIC), m_work = now(CLOCK_THREAD_CPUTIME_ID);
    double m_longest = 0, m_mostWork = 0;
};

// As the window does: until nothing is left to send and to fetch.
template <class IsDone>
void exchange(const char *what, BillTill &till, IsDone isDone)
{
    const auto orders = till.providers.get<OrdersRepository>();
    const auto unsynced = unsyncedProvider(till.providers, "R1");
    const auto bills = billsOfDayProvider(till.providers, "R1", QDate::currentDate().toString("yyyyMMdd").toLongLong());
    orders->startLive("R1");
    waitFor(pause(500));
    const Window window;
    const double time = timeOf([&] {
        do
            waitFor(orders->sync("R1"));
        while (!isDone());
    });
    window.report(what, time);
}

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const QTemporaryDir folder(QDir::currentPath() + "/bench-XXXXXX");   // on the disk, not in memory
    std::string bill;
    {
        const CloudAside cloud;
        BillTill till(folder.filePath("busy"), cloud.url());
        waitFor(till.providers.get<TokenStore>()->write(cloud.tokens()));
        bill = writeJson(till.save().toData());
        till.run([](Tx &tx) {
            const JsonObject data = billData(tx, "R1", docsOfKind(tx, "R1", "order").front().docId);
            for (int i = 0; i < 10'000; ++i)
                putBill(tx, "R1", *Bill::fromData(QUuid::createUuid().toString(QUuid::WithoutBraces), data, 0));
        });
        exchange("10,000 queued bills go out", till, [&till] { return till.run([](Tx &tx) { return pendingCountOf(tx, "R1", "order"); }) == 0; });
    }
    const CloudAside cloud(sold(bill, 50'000));
    BillTill till(folder.filePath("new"), cloud.url());
    waitFor(till.providers.get<TokenStore>()->write(cloud.tokens()));
    exchange("50,000 bills come in on a new device", till, [&till] { return till.run([](Tx &tx) { return docsOfKind(tx, "R1", "order").size(); }) >= 50'000; });
}
