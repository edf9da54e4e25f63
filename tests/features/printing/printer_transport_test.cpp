/*
 * Sends slips over real local connections to virtual printers that can be stalled, and checks what
 * each job is told in the end. Jobs for one printer queue behind each other, while different
 * printers run side by side. Closing the transport has to settle what still waits within a bound.
 * `print` starts a job and returns, so tests spin until the outcome text is filled. The last cases
 * cover reading typed addresses and telling printers from other Bluetooth devices.
 */
#include "core/async/async.h"
#include "features/printing/printer_address.h"
#include "features/printing/printer_transport.h"
#include "support/printer/virtual_printer.h"
#include "support/wait.h"
#include <QElapsedTimer>
#include <gtest/gtest.h>

namespace {

PrinterConfig at(const QString &address, PrinterKind kind = PrinterKind::Network)
{
    return {.id = "P1", .name = "Kitchen", .kind = kind, .address = address};
}

// Short limits by default, so a stalled printer is given up quickly; tests that need a stall to
// last pass their own.
std::shared_ptr<PrinterTransport> transport(NetworkLimits limits = {.toConnect = 1000, .toTake = 300, .toEnd = 300})
{
    return std::make_shared<PrinterTransport>(PrinterLinks{.network = networkLink(limits)});
}

// Runs on; its end stands in `outcome`: "printed", or why not.
void print(const std::shared_ptr<PrinterTransport> &transport, const PrinterConfig &printer, const QByteArray &slip, QString &outcome)
{
    // A coroutine can outlive the call that starts it, so it takes its arguments by value and the
    // lambda captures nothing: captures would die with the lambda. `outcome` is a bare pointer, so
    // the caller must keep the string until the job ends.
    const auto run = [](std::shared_ptr<PrinterTransport> transport, PrinterConfig printer, QByteArray slip, QString *outcome) -> Task<> {
        try {
            co_await transport->write(printer, [slip] { return slip; });
            *outcome = "printed";
        } catch (const PrintFailure &failure) {
            *outcome = failure.message;
        }
    };
    launch("print", run(transport, printer, slip, &outcome));
}

}

TEST(PrinterTransport, APrinterThatStopsCostsOnlyItsJob)
{
    VirtualPrinter printer;
    const auto printers = transport();
    const QByteArray first(20'000, '1'), second(8'000'000, '2'), third(20'000, '3');
    QString outcomes[3];
    print(printers, at(printer.address()), first, outcomes[0]);
    print(printers, at(printer.address()), second, outcomes[1]);
    print(printers, at(printer.address()), third, outcomes[2]);
    // `value(1)` gives an empty array until the second job exists. Waiting for 10,000 bytes puts
    // the stall in the middle of that job, not before it.
    ASSERT_TRUE(spinUntil([&] { return printer.jobs().value(1).size() > 10'000; }));
    printer.stall();
    ASSERT_TRUE(spinUntil([&] { return !outcomes[1].isEmpty(); }));
    printer.resume();
    ASSERT_TRUE(spinUntil([&] { return !outcomes[2].isEmpty(); }));
    EXPECT_EQ(outcomes[0], "printed");
    EXPECT_EQ(outcomes[1], "The printer at " + printer.address() + " stopped taking data. Check its paper and cover.");
    EXPECT_EQ(outcomes[2], "printed");
    ASSERT_EQ(printer.jobs().size(), 3);
    EXPECT_EQ(printer.jobs()[0], first);
    EXPECT_LT(printer.jobs()[1].size(), second.size());
    EXPECT_EQ(printer.jobs()[2], third);
}

TEST(PrinterTransport, TakesASlowPrintersSmallMemoryForNoSuccess)
{
    VirtualPrinter printer;   // the whole slip lies with the system, and nobody reads it
    const auto printers = transport();
    // Sending can succeed as far as the system's buffers go, so a completed write alone must not
    // count as printed.
    printer.stall();
    QString outcome;
    print(printers, at(printer.address()), QByteArray(60'000, 'x'), outcome);
    ASSERT_TRUE(spinUntil([&] { return !outcome.isEmpty(); }));
    EXPECT_TRUE(outcome.endsWith("Check its paper and cover.")) << outcome.toStdString();
}

TEST(PrinterTransport, PrintersDontWaitForEachOther)
{
    VirtualPrinter slow, quick;
    // `toTake` is long here so that the slow job is still waiting, not failed, when the quick one
    // is done.
    const auto printers = transport({.toConnect = 1000, .toTake = 5000, .toEnd = 300});
    slow.stall();
    QString outcomes[3];
    print(printers, at(slow.address()), QByteArray(100'000, 'x'), outcomes[0]);
    print(printers, at(quick.address()), "Tea", outcomes[1]);
    ASSERT_TRUE(spinUntil([&] { return !outcomes[1].isEmpty(); }));
    EXPECT_EQ(outcomes[0], "");
    slow.resume();
    ASSERT_TRUE(spinUntil([&] { return !outcomes[0].isEmpty(); }));
    EXPECT_EQ(outcomes[0], "printed");

    print(printers, at(quick.address()), "Coffee", outcomes[2]);
    printers->close();   // the program ends
    // Checked without spinning: `close` must have carried the job through before it returns.
    EXPECT_EQ(outcomes[2], "printed");
    ASSERT_TRUE(spinUntil([&] { return !quick.isBusy() && quick.jobs().size() == 2; }));
    EXPECT_EQ(quick.jobs()[1], "Coffee");
}

TEST(PrinterTransport, APrinterThatIsOffDoesntKeepTheProgramFromEnding)
{
    VirtualPrinter stuck, quick;
    const auto printers = transport({.toConnect = 1000, .toTake = 20000, .toEnd = 300, .atEnd = 100});
    stuck.stall();
    QString waiting[10], printed;
    for (QString &outcome : waiting)
        print(printers, at(stuck.address()), QByteArray(60'000, 'x'), outcome);
    print(printers, at(quick.address()), "Coffee", printed);
    // Lets the first job get hold of the stuck printer, so that at closing one job is under way
    // and the others still queue.
    ASSERT_TRUE(spinUntil([&] { return !stuck.jobs().isEmpty() || stuck.isBusy(); }));
    QElapsedTimer time;
    time.start();
    printers->close();
    // Closing may not wait out `toTake`, let alone once for each of ten jobs. The job under way
    // gets the printer's fault; the last in the queue learns that it never started.
    EXPECT_LT(time.elapsed(), 5000);
    EXPECT_EQ(printed, "printed");
    EXPECT_TRUE(waiting[0].endsWith("Check its paper and cover.")) << waiting[0].toStdString();
    EXPECT_EQ(waiting[9], "Tillora was closed before it could print.");
}

TEST(PrinterTransport, SaysWhatIsWrong)
{
    const auto printers = transport();
    const std::vector<std::pair<PrinterConfig, QString>> cases = {
        {at("127.0.0.1:1"), "Could not reach the printer at 127.0.0.1:1. Check it is on and on the same Wi-Fi."},
        {at("3", PrinterKind::Usb), "USB printers work on the Android app only."},
        {at("sunmi", PrinterKind::BuiltIn), "Built-in printers work on the Android app only."},
        {at("AA:BB", PrinterKind::Bluetooth), "Turn on Bluetooth to print."},
    };
    for (const auto &[printer, expected] : cases) {
        QString outcome;
        print(printers, printer, "Tea", outcome);
        ASSERT_TRUE(spinUntil([&] { return !outcome.isEmpty(); }));
        EXPECT_EQ(outcome, expected);
    }
    VirtualPrinter printer;
    EXPECT_EQ(waitFor(printers->reachable(at(printer.address()))), true);
    EXPECT_EQ(waitFor(printers->reachable(at("127.0.0.1:1"))), false);
    // Three answers are possible: yes, no, and none at all for a kind where it can't tell.
    EXPECT_EQ(waitFor(printers->reachable(at("3", PrinterKind::Usb))), std::nullopt);
}

TEST(PrinterAddress, IsReadAsPeopleTypeIt)
{
    // Typed text, what is read from it, and the cleaned form or nothing. Reading keeps nonsense as
    // it stands, such as port 70000 or host ":80"; cleaning is what refuses it. A fifth group
    // counts as the port: "192.168.1.50.9101" gives 9101.
    const std::vector<std::tuple<QString, NetworkAddress, std::optional<QString>>> cases = {
        {" 192.168.1.50 ", {"192.168.1.50", 9100}, "192.168.1.50:9100"}, {"192.168.1.50:9101", {"192.168.1.50", 9101}, "192.168.1.50:9101"},
        {"192.168.1.50 9101", {"192.168.1.50", 9101}, "192.168.1.50:9101"}, {"192.168.1.50,9101", {"192.168.1.50", 9101}, "192.168.1.50:9101"},
        {"192.168.1.50.9101", {"192.168.1.50", 9101}, "192.168.1.50:9101"}, {"printer.local", {"printer.local", 9100}, "printer.local:9100"},
        {"192.168.1.256", {"192.168.1.256", 9100}, {}}, {"192.168.1", {"192.168.1", 9100}, {}}, {"192.168.1.5:0", {"192.168.1.5", 0}, {}},
        {"192.168.1.5:70000", {"192.168.1.5", 70000}, {}}, {"my printer", {"my printer", 9100}, {}}, {"", {"", 9100}, {}}, {":80", {":80", 9100}, {}},
    };
    for (const auto &[typed, address, clean] : cases) {
        EXPECT_EQ(networkAddress(typed), address) << typed.toStdString();
        EXPECT_EQ(cleanNetworkAddress(typed), clean) << typed.toStdString();
    }
}

TEST(PrinterAddress, PrintersAreToldFromOtherBluetoothDevices)
{
    // With class 0 only the name can tell, as for "MPT-II"; "Anything" is known by its class
    // alone. "Lamp" has neither and ends as Other.
    const std::vector<std::tuple<QString, quint32, DeviceType>> cases = {
        {"Anything", 0x040680, DeviceType::Printer}, {"MPT-II", 0, DeviceType::Printer}, {"BT-58", 0, DeviceType::Printer}, {"XP-58", 0x500, DeviceType::Printer},
        {"Rockerz 255", 0, DeviceType::Audio}, {"Epson phone", 0x20C, DeviceType::Phone}, {"Swift", 0x420, DeviceType::Car}, {"Radio", 0x404, DeviceType::Audio},
        {"Keyboard", 0x540, DeviceType::Input}, {"Mi Band", 0, DeviceType::Watch}, {"My car", 0, DeviceType::Car}, {"Lamp", 0, DeviceType::Other},
    };
    for (const auto &[name, classOfDevice, type] : cases)
        EXPECT_EQ(bluetoothDeviceType(name, classOfDevice), type) << name.toStdString();
}
