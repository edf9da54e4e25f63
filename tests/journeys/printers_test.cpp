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
    ASSERT_EQ(printer->jobs().size(), 1);
    const QString page = printedSlip(printer->jobs().first(), 80).text;
    EXPECT_TRUE(page.contains("Spice Route") && page.contains("Test print")) << qPrintable(page);

    const QString address = printer->address();
    printer.reset();
    owner.click("Test print");
    owner.sees("Could not reach the printer at " + address + ". Check it is on and on the same Wi-Fi.");
    owner.sees("Bill printer: not reachable. Check it is on and on the same Wi-Fi.");
}


TEST(Printers, AreConnectedAndRemovedByKeyboardAlone)
{
    DemoTill till;
    till.signIn();
    const VirtualPrinter printer;
    const auto store = till.till().providers.get<PrinterStore>();
    const PrinterConfig master{.id = "M1", .name = "Master KOT printer", .role = PrinterRole::Master, .address = printer.address()};
    waitFor(store->save(till.demo.restaurantId, {master}));
    Person owner(till.till(), "printers-keyboard");
    openPrinters(till, owner);
    const auto choose = [&](const QString &name) {
        owner.sees(name);
        const auto isThere = [&] { return till.till().window().activeFocusItem() == owner.find(name); };
        for (int steps = 0; !isThere() && steps < 40; ++steps)
            owner.press("Tab");
        ASSERT_TRUE(isThere()) << qPrintable(name);
        owner.press("Space");
    };
    choose("Add KOT printer");
    choose("Wi-Fi / LAN");
    owner.type(printer.address());
    choose("Choose");
    for (const char *station : {"Main kitchen", "Dosa counter", "Drinks"})
        choose(station);                     // all are chosen at first
    owner.press("Return");
    owner.sees("Tandoor printer");

    choose("Printer options");
    for (const char *key : {"Down", "Down", "Down", "Return"})
        owner.press(key);
    owner.sees("Remove Tandoor printer?");
    owner.press("Return");
    owner.sees("Add KOT printer");
    EXPECT_EQ(waitFor(store->load(till.demo.restaurantId)), Printers{master});
}
