// From a saved bill to the bytes that a printer gets, and to the moment in which they begin to arrive.
#include "bench/bill_till.h"
#include "core/async/async.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/storage/token_store.h"
#include "features/billing/bill_math.h"
#include "features/printing/bill_ticket.h"
#include "features/printing/kot_ticket.h"
#include "features/printing/print_actions.h"
#include "features/printing/print_jobs.h"
#include "features/printing/print_station_worker.h"
#include "features/printing/slip_picture.h"
#include "features/printing/text_images.h"
#include "features/setup/billing_samples.h"
#include <QGuiApplication>
#include <QTemporaryDir>
#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <thread>

namespace {

// Times printing in two ways. The first benchmarks write a slip of 40 lines or a sample bill into
// EscPos and measure the work in memory. The others run a whole till with a stored menu and
// printer, where Listener plays the printer on a local port and notes when bytes arrive, on its
// own thread. Their time is the difference between that atomic moment and the start, handed to the
// benchmark by hand. This restaurant and fortyLines() serve nearly all of them.
const Restaurant restaurant{.id = "R1", .name = "Annapurna", .country = "IN", .role = "owner",
                            .settings = parseJsonObject(R"({"rp":{"addr":"12 MG Road, Bengaluru 560001","gst":"29ABCDE1234F1Z5"}})")};

// The number behind the name makes the 40 texts differ, while all lines share the dish D1, which
// storeRestaurant() puts on the menu.
QList<BillLine> fortyLines(const QString &name)
{
    QList<BillLine> lines;
    for (int i = 0; i < 40; ++i)
        lines.append({.id = QString::number(i), .dishId = "D1", .name = name + QString::number(i), .qty = 2, .price = 19900, .taxRate = 5});
    return lines;
}

Bill billOf40Lines()
{
    // The payment is 40 * 2 * 19,900 = 1,592,000 and 5 % on top, 79,600: 1,671,600. It is fixed
    // here while the total is computed, so other prices, quantities or rates in fortyLines() need
    // another sum.
    Bill bill{.id = "B1", .number = "INV-012", .seriesLetter = "A", .lines = fortyLines("Paneer Butter Masala "), .payments = {{"upi", 1671600}}};
    bill.total = computeTotals(bill.lines, {}).total;
    return bill;
}

void BillOf40Lines(benchmark::State &state)
{
    const BillSlip content{.bill = billOf40Lines(), .accountNames = {{"upi", "UPI"}}, .upiId = "annapurna@okbank"};
    for (auto _ : state) {
        // A new slip for each pass, or the bytes of all passes would pile up in one.
        EscPos slip({.mm = 80});
        billTicket(slip, restaurant, content);
        benchmark::DoNotOptimize(slip.bytes());
    }
}
BENCHMARK(BillOf40Lines)->Unit(benchmark::kMicrosecond);

// Nothing is at hand from earlier slips.
void DrawnLines(benchmark::State &state, const QString &name)
{
    // Has to be set before the application is made, which chooses its platform plugin in the
    // constructor.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    // QGuiApplication keeps a reference to argc, so the variable has to outlive it.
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

// What the billing settings draw anew with each letter that is typed.
void PreviewOfABill(benchmark::State &state)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    int argc = 0;
    const QGuiApplication application(argc, nullptr);
    // Outside the loop, unlike in DrawnLines: pictures of earlier passes may be used again, as
    // between two typed letters.
    TextImages images;
    // A fixed time, so that the sample does not change from run to run.
    const BillingSample sample{.restaurant = restaurant, .menu = Menu::empty(), .by = "Asha", .now = 1'800'000'000, .payInto = UpiTarget{"upi", "annapurna@okbank"}};
    for (auto _ : state) {
        EscPos slip({.mm = 80}, &images);
        writeSample(slip, sample, {});
        benchmark::DoNotOptimize(slipPictures(slip.bytes(), 80));
    }
}
BENCHMARK(PreviewOfABill)->Unit(benchmark::kMicrosecond);

// A printer in the network that notes when each job begins to arrive.
class Listener {
public:
    using Time = std::chrono::steady_clock::time_point;

    Listener() : m_socket(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        // The port in the zeroed address is 0, so the system picks a free one, and getsockname()
        // below tells which.
        bind(m_socket, reinterpret_cast<sockaddr *>(&address), size);
        listen(m_socket, 8);
        getsockname(m_socket, reinterpret_cast<sockaddr *>(&address), &size);
        port = ntohs(address.sin_port);
        // Last, when the socket listens and the port is known: the thread accepts at once.
        m_thread = std::thread([this] { serve(); });
    }
    ~Listener()
    {
        // Shutting the socket down wakes the thread from accept() with an error, which ends its
        // loop. It is closed after the join, since its number could otherwise be given to another
        // file while the thread still uses it.
        shutdown(m_socket, SHUT_RDWR);
        m_thread.join();
        close(m_socket);
    }

    int port = 0;
    // Written by the thread of serve() and read by the benchmark's, hence atomic.
    std::atomic<Time> firstByte;

private:
    void serve()
    {
        char bytes[65536];
        for (int job = accept(m_socket, nullptr, nullptr); job >= 0; job = accept(m_socket, nullptr, nullptr)) {
            // Blocks until the first bytes are there, so the time below is that of their arrival,
            // not of the connection.
            ssize_t size = read(job, bytes, sizeof bytes);
            firstByte = std::chrono::steady_clock::now();
            // The rest is read until the sender closes. Jobs are taken one after another; a
            // further connection waits in the queue of listen() meanwhile.
            while (size > 0)
                size = read(job, bytes, sizeof bytes);
            close(job);
        }
    }

    const int m_socket;
    std::thread m_thread;
};

// With 2,000 dishes on the menu, of which a KOT has to know the stations.
void storeRestaurant(Tx &tx, int port)
{
    JsonObject dishes;
    for (int i = 0; i < 2000; ++i)
        dishes["D" + std::to_string(i)] = {{"n", "Paneer Butter Masala " + std::to_string(i)}, {"p", 24050}, {"o", i}, {"tx", {{"r", 5}}}};
    putDoc(tx, "R1", "menu", "menu", writeJson({{"st", {{"K", {{"n", "Kitchen"}}}}}, {"ds", "K"}, {"c", JsonObject()}, {"d", std::move(dishes)}}));
    storePrinters(tx, "R1", {{.id = "P1", .name = "Counter", .address = "127.0.0.1:" + QString::number(port)}});
}

// The order of the members is the order of the start: the platform before the application, then
// the folder and the printer, and the till last, as it needs them all. They go in reverse, so the
// till is gone before its printer and its folder.
struct TillWithPrinter {
    // Runs when all members are built, so the printer's port is known and can be stored as its
    // address.
    TillWithPrinter() { till.run([this](Tx &tx) { storeRestaurant(tx, printer.port); }); }

    // A member just so that the variable is set before the application below is constructed.
    const bool isOffscreen = qputenv("QT_QPA_PLATFORM", "offscreen");
    int argc = 0;
    const QGuiApplication application{argc, nullptr};
    const QTemporaryDir data;
    Listener printer;
    BillTill till{data.filePath("tillora.sqlite"), QUrl("http://127.0.0.1:1")};
};

// From the call to the first byte at the printer.
template <class Print>
void FirstByte(benchmark::State &state, Print print)
{
    TillWithPrinter at;
    const auto actions = at.till.providers.get<PrintActions>();
    double slowest = 0;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        if (!waitFor(print(*actions)))
            state.SkipWithError("not printed");
        const double seconds = std::chrono::duration<double>(at.printer.firstByte.load() - start).count();
        // Manual time is given in seconds; the counter beside it is in milliseconds.
        state.SetIterationTime(seconds);
        slowest = std::max(slowest, seconds * 1000);
    }
    state.counters["slowest_ms"] = slowest;   // mostly the first: fonts are read
}
Task<bool> printBill(PrintActions &actions)
{
    co_return co_await actions.printBill(restaurant, billOf40Lines(), nullptr);
}
// With a fixed count the function is not called again with growing counts, each of which would
// build another till, and the slowest is out of 200.
BENCHMARK_CAPTURE(FirstByte, OfABill, printBill)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(200);

Task<bool> printHindiKot(PrintActions &actions)
{
    co_return co_await actions.printKot(restaurant, {.no = 1, .lines = fortyLines(QStringLiteral("पनीर बटर मसाला "))}, nullptr);
}
BENCHMARK_CAPTURE(FirstByte, OfAKot, printHindiKot)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(200);

// What another device sends to this one, with so many slips of earlier days: from its arrival to the first byte at the printer.
void FirstByteOfAnothersKot(benchmark::State &state)
{
    TillWithPrinter at;
    waitFor(at.till.providers.get<TokenStore>()->write({"access", "refresh", QDateTime::currentSecsSinceEpoch() + 3600}));
    // A slip of three lines addressed to this device by its own install id, stored straight into
    // the database as if it had come from elsewhere. The number is also the document's id, so it
    // must not repeat.
    const auto receive = [](Tx &tx, int number, qint64 at) {
        const JsonObject kot = kotJobPayload({.no = number, .lines = fortyLines("Paneer ").first(3)});
        putDoc(tx, "R1", "pj", QString::number(number), writeJson(Json{{"t", "k"}, {"to", jsonText(installId(tx))}, {"at", at}, {"p", kot}}), {.seq = 1});
    };
    at.till.run([&](Tx &tx) {
        putDoc(tx, "R1", "prs", installId(tx), R"({"n":"Counter PC","b":1,"k":["*"],"at":1})", {.seq = 1});
        for (int i = 0; i < state.range(0); ++i)
            receive(tx, i, QDateTime::currentMSecsSinceEpoch() - 86'400'000LL * (1 + i / 100));
    });
    const auto worker = at.till.providers.get<PrintStationWorker>();
    worker->attach(restaurant);
    // The start of the worker, with all the old slips in the database, is not part of the measured
    // time.
    while (!worker->status().active)
        waitFor(pause(1));
    // Counted up before use, so new slips start behind the stored ones: 0 to 109,499 are taken,
    // and the first new one is 109,501.
    int number = int(state.range(0));
    for (auto _ : state) {
        // The old moment is kept to see when a new one replaces it.
        const auto before = at.printer.firstByte.load(), start = std::chrono::steady_clock::now();
        at.till.run([&](Tx &tx) { receive(tx, ++number, QDateTime::currentMSecsSinceEpoch()); });
        // Waiting in short pauses keeps the event loop running. Their length does not go into the
        // result, which uses the moment noted by the listener.
        while (at.printer.firstByte.load() == before)
            waitFor(pause(1));
        state.SetIterationTime(std::chrono::duration<double>(at.printer.firstByte.load() - start).count());
        // Lets things settle before the next slip; outside the manual time.
        waitFor(pause(100));
    }
}
BENCHMARK(FirstByteOfAnothersKot)->Arg(0)->Arg(3 * 365 * 100)->UseManualTime()->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond)->Iterations(30);

}
