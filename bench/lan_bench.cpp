// What a sale costs on the till that hosts the restaurant's other devices, after a long time without the internet; and for how long
// its window stands still when one of them comes back.
#include "bench/bill_till.h"
#include "bench/compare.h"
#include "core/db/outbox.h"
#include "features/data/peer_data.h"
#include "features/lan/lan_controller.h"
#include "features/lan/lan_messages.h"
#include "features/orders/bill_documents.h"
#include "features/orders/peer_changes.h"
#include "platform/discovery.h"
#include <QCoreApplication>
#include <QTemporaryDir>
#include <QTimer>
#include <QUuid>
#include <thread>

namespace {

constexpr int unsent = 10'000, guests = 5;         // changes of others; and half as many bills of its own
constexpr double mostStill = 50;                 // milliseconds: nobody notices

// A device of the restaurant with a thread of its own, which reads what the host sends.
class Guest {
public:
    Guest(const LanPairing &host, int number) : m_thread([this, host, device = "guest" + QString::number(number)] {
        QTcpSocket socket;
        LanReader reader;
        socket.connectToHost("127.0.0.1", quint16(host.port));
        while (!m_isOver) {
            socket.waitForReadyRead(50);
            for (const JsonObject &message : reader.read(socket.readAll())) {
                if (textAt(message, "t") == u"auth")
                    socket.write(lanLine(lanMessage("hello", {{"v", 1}, {"rid", "R1"}, {"dev", jsonText(device)}, {"name", "Om"},
                                                              {"mac", jsonText(lanProof(host.key, *textAt(message, "n"), "R1", device))}})));
                ++heard;
            }
        }
    }) {}
    ~Guest() { m_isOver = true; m_thread.join(); }
    std::atomic<int> heard = 0;

private:
    std::atomic<bool> m_isOver = false;
    std::thread m_thread;
};

QString newId() { return QUuid::createUuid().toString(QUuid::WithoutBraces); }

void waitUntil(const std::function<bool()> &isSo)
{
    while (!isSo())
        QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
}

void pass(int milliseconds)
{
    bool isOver = false;
    QTimer::singleShot(milliseconds, [&] { isOver = true; });
    waitUntil([&] { return isOver; });
}

// Milliseconds that the window's own thread has worked, whatever else this machine is busy with.
double worked()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}

// The most that it does without a pause, while `work` goes on.
double longestStandstill(const std::function<void()> &work)
{
    double longest = 0, last = worked();
    QTimer moves;
    moves.setTimerType(Qt::PreciseTimer);
    moves.callOnTimeout([&] {
        const double now = worked();
        longest = std::max(longest, now - std::exchange(last, now));
    });
    moves.start(1);
    work();
    return longest;
}

// Bills that the server hasn't got, this till's and another's, and the money of the latter.
void sellWithoutInternet(Tx &tx)
{
    const JsonObject data = billData(tx, "R1", docsOfKind(tx, "R1", "order").front().docId);
    for (int i = 0; i < unsent / 2; ++i)
        putBill(tx, "R1", *Bill::fromData(newId(), data, 0));
    std::vector<LanItem> others;
    for (const OutboxRow &own : pendingChangesOf(tx, "R1", {"order"}))
        if (auto item = orderItem(own, "tablet")) {
            item->id = newId();
            item->data["doc"] = jsonText(newId());
            others.push_back(*std::move(item));
        }
    const OutboxRow sale = pendingChangesOf(tx, "R1", {"money"}).front();
    std::vector<LanItem> money;
    for (const LanItem &bill : others) {
        money.push_back(dataItem(sale, "tablet"));
        money.back().id = newId();
        money.back().data["ref"] = bill.data.at("doc");
    }
    takeOrderItems(tx, "R1", others);
    takeDataItems(tx, dataOverlay(), "R1", money);
}

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    QTemporaryDir folder;
    BillTill alone(folder.filePath("alone.sqlite")), host(folder.filePath("host.sqlite"));
    alone.save();
    host.save();
    host.run(&sellWithoutInternet);
    host.providers.use(std::make_shared<LanPort>(LanPort{0}));
    host.providers.use(std::make_shared<Discovery>(QDBusConnection("none")));
    const auto lan = host.providers.get<LanController>();
    waitFor(lan->startFor("R1", "Asha"));
    waitFor(lan->setHosting(true));
    const LanPairing pairing = *lan->state().pairing;
    std::vector<std::unique_ptr<Guest>> others;
    for (int i = 0; i < guests; ++i)
        others.push_back(std::make_unique<Guest>(pairing, i));
    waitUntil([&] { return lan->state().peers.size() == guests + 1; });
    pass(5000);                              // they hear of all those bills
    const int before = others.front()->heard;
    const double ratio = compare("a sale on the host of five devices, 10,000 changes of others unsent", 1.3, 200, [&] { host.save(); }, [&] { alone.save(); });
    waitUntil([&] { return others.front()->heard > before; });

    const auto standsStill = [](const char *what, const std::function<void()> &work) {
        const double time = longestStandstill(work);
        std::printf("%-60s %9.1f ms without a frame (goal %.0f)%s\n", what, time, mostStill, time <= mostStill ? "" : "  MISSED");
        return time > mostStill;
    };
    const bool isSlow = standsStill("a device comes back to the host", [&] {
        others.push_back(std::make_unique<Guest>(pairing, guests));
        waitUntil([&] { return lan->state().peers.size() == guests + 2; });
        pass(1000);
    });
    const bool isSlowToStart = standsStill("the host begins anew and tells all that it knows", [&] {
        waitFor(lan->setHosting(true));
        pass(5000);
    });
    return ratio > 1.3 || isSlow || isSlowToStart;
}
