/*
 * Prints through a real CUPS server to a virtual printer and checks the outcome of each way a job
 * can go. All cases share one server and one printer, so each change to the queue or the printer
 * is undone before the next case. At the end the bytes that came out are compared with those sent.
 */
#include "platform/print_queue.h"
#include "support/print_server.h"
#include "support/printer/virtual_printer.h"
#include <QEventLoop>
#include <QThread>
#include <gtest/gtest.h>

namespace {

using Outcome = PrintQueue::Outcome;

// On a thread of its own, as the program does.
template <class F>
auto aside(F work)
{
    std::optional<std::invoke_result_t<F>> result;
    const std::unique_ptr<QThread> thread(QThread::create([&] { result = work(); }));
    // The calling thread keeps handling events while the work runs. The virtual printer's sockets
    // live there, so a plain wait for the thread would stop the printer from reading.
    QEventLoop loop;
    QObject::connect(thread.get(), &QThread::finished, &loop, &QEventLoop::quit);
    thread->start();
    loop.exec();
    return *result;
}

}

TEST(PrintQueue, PrintsOrSaysWhyNot)
{
    VirtualPrinter printer;
    // The length is given because a NUL lies inside: ESC, @, T, e, a, newline, NUL and 0xFF make 8
    // bytes.
    const QByteArray slip("\x1B@Tea\n\0\xFF", 8);
    const PrintServer server({{"Kitchen", "socket://" + printer.address()}, {"Gone", "socket://127.0.0.1:1"}});
    const auto print = [&](const QString &queue) { return aside([=] { return PrintQueue(queue, 1500).print(slip); }); };

    EXPECT_EQ(aside(&PrintQueue::all), QStringList({"Gone", "Kitchen"}));
    EXPECT_EQ(print("Kitchen"), Outcome::Printed);
    EXPECT_EQ(print("Gone"), Outcome::NotConnected);
    EXPECT_EQ(print("Bar; rm -rf ~"), Outcome::NotFound);

    server.command("cupsdisable", {"Kitchen"});
    EXPECT_FALSE(aside([] { return PrintQueue("Kitchen").isConnected(); }));
    EXPECT_EQ(print("Kitchen"), Outcome::NotConnected);
    server.command("cupsenable", {"Kitchen"});
    EXPECT_TRUE(aside([] { return PrintQueue("Kitchen").isConnected(); }));
    server.command("cupsreject", {"Kitchen"});
    EXPECT_EQ(print("Kitchen"), Outcome::Refused);
    server.command("cupsaccept", {"Kitchen"});

    printer.stall();
    // 10 << 20 is 10,485,760 bytes, far more than the printer's small buffers take in while nobody
    // reads, so the job can't get through in time.
    EXPECT_EQ(aside([] { return PrintQueue("Kitchen", 300).print(QByteArray(10 << 20, '.')); }), Outcome::NotConnected);
    printer.resume();
    EXPECT_EQ(print("Kitchen"), Outcome::Printed);
    EXPECT_EQ(printer.jobs().first(), slip);
    EXPECT_EQ(printer.jobs().last(), slip);
}
