#include "core/async/async.h"
#include "features/printing/printer_store.h"
#include "journeys/person.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

namespace {

void openPrinters(DemoTill &device, Person &person)
{
    device.till().open();
    person.sees("Spice Route");
    person.press("Ctrl+F");
    person.type("printers");
    person.press("Return");
    person.sees("Add bill printer");
}

// Looks for the printer are jobs without a word.
QString printedOn(const VirtualPrinter &printer)
{
    for (const QByteArray &job : printer.jobs())
        if (!job.isEmpty())
            return printedSlip(job, 80).text;
    return {};
}

}

TEST(Printers, OneInTheNetworkIsConnectedByItsAddressTestedAndMissedWhenItIsOff)
{
    DemoTill till;
    till.signIn();
    Person owner(till.till(), "printers");
    openPrinters(till, owner);
    auto printer = std::make_unique<VirtualPrinter>();

    owner.click("Add bill printer");
    owner.click("Wi-Fi / LAN");
    owner.type("192.168.1.500");
    owner.press("Return");
    owner.sees("That does not look like an IP address. Enter it like 192.168.1.50.");
    owner.press("Ctrl+A");
    owner.type(printer->address());
    owner.click("80 mm (3\")");
    owner.click("Save");
    owner.sees("Wi-Fi / LAN · " + printer->address() + " · 80 mm · Auto-cut on");

    owner.click("Test print");
    owner.sees("Sent a test page to Bill printer");
    owner.until([&] { return printedOn(*printer).contains("Test print"); }, "the test page is on paper");
    EXPECT_TRUE(printedOn(*printer).contains("Spice Route")) << qPrintable(printedOn(*printer));

    const QString address = printer->address();
    printer.reset();
    owner.click("Test print");
    owner.sees("Could not reach the printer at " + address + ". Check it is on and on the same Wi-Fi.");
    owner.sees("Bill printer: not reachable. Check it is on and on the same Wi-Fi.");
}

