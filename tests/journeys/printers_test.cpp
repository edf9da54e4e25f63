/*
 * Adds, tests, edits and removes network printers on the till's printers page, and chooses the
 * account that the QR on bills asks to pay into. Each test signs a demo till in and then lets
 * openPrinters bring its Person to that page, in this order. From there the Person acts through
 * the names on the screen, while a VirtualPrinter stands in the network and takes the jobs.
 * Results are read from the screen, from the jobs that arrived, from the PrinterStore or from the
 * profile of the signed-in restaurant.
 */
#include "core/async/async.h"
#include "features/printing/printer_store.h"
#include "features/auth/session_controller.h"
#include "features/account/restaurant_profile.h"
#include "journeys/person.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

namespace {

// The device has to be signed in before. It waits for the restaurant's name before it searches,
// and for the button at the end, so the caller can click at once.
void openPrinters(DemoTill &device, Person &person)
{
    device.till().open();
    person.sees("Spice Route");
    person.goTo("printers");
    person.sees("Add bill printer");
}

}

TEST(Printers, OneInTheNetworkIsConnectedByItsAddressTestedAndMissedWhenItIsOff)
{
    // Held by a pointer so that the test can switch it off midway by destroying it; the
    // replacement stays on until the end.
    auto printer = std::make_unique<VirtualPrinter>();
    const VirtualPrinter replacement;
    DemoTill till;
    till.signIn();
    Person owner(till.till(), "printers");
    openPrinters(till, owner);

    owner.click("Add bill printer");
    owner.click("Wi-Fi / LAN");
    owner.type("192.168.1.500");
    owner.press("Return");
    owner.sees("That does not look like an IP address. Enter it like 192.168.1.50.");
    // Selects the refused address, so that the right one replaces it instead of being added to its
    // end.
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

    // Kept before the printer goes, because the message that follows has to name the address.
    const QString address = printer->address();
    printer.reset();
    owner.click("Test print");
    owner.sees("Could not reach the printer at " + address + ". Check it is on and on the same Wi-Fi.");
    const QString problem = "Bill printer: not reachable. Check it is on and on the same Wi-Fi.";
    owner.sees(problem);

    owner.click("Add printer");
    owner.click("Already added: Bill printer. Click to edit it.");
    owner.sees("Edit bill printer");
    owner.fill("IP address", replacement.address());
    owner.click("58 mm (2\")");
    owner.click("Save");
    owner.sees("Wi-Fi / LAN · " + replacement.address() + " · 58 mm · Auto-cut on");   // a paper of another width changes it only at first
    owner.seesNo(problem);
    // The bill printer was edited under its new address, not added a second time.
    EXPECT_EQ(waitFor(till.till().providers.get<PrinterStore>()->load(till.demo.restaurantId)).size(), 1);
}

TEST(Printers, AreConnectedAndRemovedByKeyboardAlone)
{
    const VirtualPrinter printer;
    DemoTill till;
    till.signIn();
    const auto store = till.till().providers.get<PrinterStore>();
    const PrinterConfig master{.id = "M1", .name = "Master KOT printer", .role = PrinterRole::Master, .address = printer.address()};
    // Stored before the page opens, so that there is a printer which the removal below must leave
    // alone; the last line expects exactly this one.
    waitFor(store->save(till.demo.restaurantId, {master}));
    Person owner(till.till(), "printers-keyboard");
    openPrinters(till, owner);
    // Walks the focus to the named control and presses Space there. Steps 0 and 1 press Right,
    // step 2 presses Tab, and so on, for at most 100 presses. The control is looked up anew at
    // each step and compared with the window's focus item.
    const auto choose = [&](const QString &name) {
        owner.sees(name);
        const auto isThere = [&] { return till.till().window().activeFocusItem() == owner.find(name); };
        for (int steps = 0; !isThere() && steps < 100; ++steps)
            owner.press(steps % 3 == 2 ? "Tab" : "Right");        // arrow keys lead through a group
        ASSERT_TRUE(isThere()) << qPrintable(name);
        owner.press("Space");
    };
    choose("Add KOT printer");
    choose("Wi-Fi / LAN");
    owner.type(printer.address());
    choose("Choose");
    // Choosing one that is on turns it off, so the tandoor is left, and the printer gets its name
    // from that.
    for (const char *station : {"Main kitchen", "Dosa counter", "Drinks"})
        choose(station);                     // all are chosen at first
    owner.press("Return");
    owner.sees("Tandoor printer");

    choose("Printer options");
    for (const char *key : {"Down", "Down", "Down", "Return"})
        owner.press(key);
    owner.sees("Remove Tandoor printer?");
    owner.press("Tab");
    owner.press("Return");
    owner.sees("Add KOT printer");
    EXPECT_EQ(waitFor(store->load(till.demo.restaurantId)), Printers{master});
}

TEST(Printers, TheAccountThatBillsAskToPayIntoIsChosenBesideThem)
{
    DemoTill till;
    till.signIn();
    Person owner(till.till(), "printers-upi");
    openPrinters(till, owner);
    // Waits until the signed-in restaurant's profile holds the account, and asks the session anew
    // at each look. "None" has to end as no value at all.
    const auto choose = [&](const QString &account, const std::optional<QString> &stored) {
        owner.click("Payment QR on bills");
        owner.click(account);
        const auto isStored = [&] {
            const SignedIn *now = till.till().providers.get<SessionController>()->whoIsSignedIn();
            return RestaurantProfile::of(now->activeRestaurant()).upiAccount == stored;
        };
        owner.until(isStored, account + " is stored");
    };
    choose("Google Pay · spiceroute@example", "UPIGPA");
    choose("None", std::nullopt);
}
