// An owner sets up the restaurant on a phone, though the network comes and goes and other devices change things, too.
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "core/async/async.h"
#include "features/auth/sync_controller.h"
#include "features/settings/settings_repository.h"
#include "journeys/person.h"
#include "support/printer/virtual_printer.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

// Sets up a restaurant through the touch pages under More and checks what was typed, tidied,
// refused and saved. The fixture holds one till and the person who taps on it. A test opens a page
// first, then fills and saves, and where the stored form matters reads the settings back from the
// cloud after a sync. Several tests put something in the way, such as a change made elsewhere, a
// cut connection or a printer that does not answer.
struct TouchSettings : testing::Test {
    DemoTill demo;
    // Has to stand after the till, as members are made in the order they are declared and this one
    // is made from it.
    Person owner{demo.till(), "touch-settings"};

    void open(const QString &page)
    {
        demo.signIn();
        demo.till().openTouch({360, 640});
        owner.tap("More");
        owner.tap(page);
    }
    // A saved page has changed the till first, so the sync is waited for before the store is read;
    // without it the old settings could come back. The restaurant has to exist, as the result is
    // used unchecked.
    JsonObject inTheCloud()
    {
        waitFor(demo.till().providers.get<SyncController>()->syncNow());
        return demo.cloud.store.transaction([&](Tx &tx) { return cloud::restaurantOf(tx, demo.demo.ownerId, demo.demo.restaurantId)->settings; });
    }
    // False while the field is not there, so it can be asked again and again while a page is being
    // laid out anew.
    bool shows(const QString &field, const QString &text) { return owner.find(field) && owner.find(field)->property("text") == text; }
};

}

TEST_F(TouchSettings, BillsAreSetUpThoughAnotherDeviceChangesThemToo)
{
    open("Billing settings");
    owner.fill("Prefix", "pune/");
    owner.sees("PUNE/001");
    // Leaving with something unsaved asks first, and the answer below keeps the page and what was
    // typed.
    owner.press("Back");
    owner.tap("Keep editing");
    // The window grows and shrinks again while the prefix is unsaved; the text has to outlive
    // both.
    demo.till().window().resize(1180, 820);
    owner.until([&] { return shows("Prefix", "PUNE/"); }, "the prefix is still there");
    demo.till().window().resize(390, 844);

    const auto elsewhere = demo.till().providers.get<SettingsRepository>();          // as if it had come from another device
    // Changes a setting behind the open page. The save further down must leave it alone, which is
    // why the flag is looked at in the cloud at the end.
    waitFor(elsewhere->change(demo.demo.restaurantId, parseJsonObject(R"({"bl.sum":1})")));
    // This is wrong from here on, yet the first save complains of the missing UPI ID. The amounts
    // are named once that is filled in.
    owner.fill("Quick amounts", "5%, a lot");
    owner.tap("Receipts");
    owner.tap("UPI QR on bill");
    owner.tap("Save changes");
    owner.sees("Enter your UPI ID, or turn the UPI QR off");
    // The space and the capitals go: the preview shows newshop@okbank, and does so before anything
    // is saved.
    owner.fill("Your UPI ID", "New Shop@okbank");
    owner.sees("Saved as a UPI account in More → Accounts");
    owner.tap("Preview receipt");
    owner.sees("newshop@okbank");
    owner.press("Back");
    owner.tap("Save changes");
    owner.sees("Use amounts like 20 or percentages like 5%.");
    owner.fill("Quick amounts", "5%, 20");
    owner.tap("Save changes");
    owner.sees("Billing settings saved");
    owner.sees("Billing settings");                                                  // in More

    const JsonObject saved = inTheCloud();
    EXPECT_EQ(textAt(groupAt(saved, "inv"), "px"), "PUNE/");
    EXPECT_TRUE(flagAt(groupAt(saved, "bl"), "sum"));
    EXPECT_TRUE(textAt(groupAt(saved, "upi"), "ac"));
    // A percentage is kept as p and its number, an amount as f and its paise: 5% becomes p5, and
    // 20 becomes f2000.
    EXPECT_EQ(writeJson(*memberOf(groupAt(saved, "tp"), "pr")), R"(["p5","f2000"])");
}

TEST_F(TouchSettings, WhoLeavesAFieldStaysWhereTheyAre)
{
    open("Billing settings");
    owner.tap("Receipts");
    owner.tap("UPI QR on bill");
    owner.fill("Your UPI ID", "shop@okbank");
    QQuickItem *const field = owner.find("Your UPI ID");
    // Measured in the scene and not in the field's parent, so that a page scrolling under the
    // field is noticed too.
    const QPointF place = field->mapToScene({});
    field->setFocus(false);                  // as a tap beside it does
    EXPECT_EQ(field->mapToScene({}), place);
}

TEST_F(TouchSettings, TheRestaurantItsHoursAndHowItsOwnerSignsIn)
{
    open("Restaurant settings");
    owner.tap("Tax");
    // Spaces go, letters become capitals, and what is beyond 15 characters is dropped, so "and
    // more" leaves no trace.
    owner.fill("GSTIN", "27 aakcs 4821 m1zx and more");
    owner.until([&] { return shows("GSTIN", "27AAKCS4821M1ZX"); }, "the GSTIN is tidy");
    owner.tap("Hours");
    owner.tap("Monday opens 11:00 AM");
    owner.tap("Hour 9");
    owner.tap("Minutes 30");
    owner.tap("Set");
    // Opened again and left with Back, which must keep the 9:30 that was set before.
    owner.tap("Monday opens 9:30 AM");
    owner.press("Back");
    owner.tap("Copy Monday to all");
    owner.tap("Save changes");
    owner.sees("Restaurant settings saved");
    const JsonObject saved = inTheCloud();
    EXPECT_EQ(textAt(groupAt(saved, "rp"), "gst"), "27AAKCS4821M1ZX");
    // Looks at another entry of the week than the first, to see the copied hours: 9:30 AM is
    // written 0930, joined by a dash to the closing time.
    EXPECT_EQ(textOf(arrayAt(groupAt(saved, "hr"), "wk")->at(6)), "0930-2300");
}

TEST_F(TouchSettings, AnotherWayToSignInIsRefusedOrAdded)
{
    // This person has a phone number and no email address, so there is one to add. A restaurant of
    // his own gives him settings to open.
    const QString person = demo.cloud.store.transaction([](Tx &tx) {
        const QString id = cloud::addPerson(tx, {.id = {}, .fullName = "Ravi Iyer", .phone = "919800000001"});
        cloud::addRestaurant(tx, id, {.id = "26RAVI0001", .name = "Iyer Mess", .country = "IN"});
        return id;
    });
    // Waits for the page that takes the code before looking the code up, since there is none to be
    // had until it has been sent.
    const auto confirm = [&](const QString &address) {
        owner.tap("Send code");
        owner.sees("Code, 0 of 6 digits entered");
        owner.type(demo.cloud.services.codes.lastSent(address).value());
    };
    demo.signIn(person);
    demo.till().openTouch({360, 640});
    owner.tap("More");
    owner.tap("Restaurant settings");
    owner.tap("Email");
    // Typed with a space and capitals, while the code goes to the tidy address, under which it is
    // looked up below.
    owner.fill("Email address", " Asha@SpiceRoute.example");
    confirm("asha@spiceroute.example");
    owner.sees("Email is on another account");
    owner.tap("Contact support");
    owner.sees("Need help?");                // though the page that refused it has closed
    owner.press("Back");
    owner.seesNo("Need help?");
    owner.sees("Add your\nemail address");
    owner.fill("Email address", "ravi@iyermess.example");
    confirm("ravi@iyermess.example");
    owner.sees("Email added");
    owner.sees("ravi@iyermess.example");
}

TEST_F(TouchSettings, AMobileNumberIsAddedThoughTheFirstCodeNeverComes)
{
    const QString person = demo.cloud.store.transaction([](Tx &tx) {
        const QString id = cloud::addPerson(tx, {.id = {}, .fullName = "Ravi Iyer", .email = "ravi@iyermess.example"});
        cloud::addRestaurant(tx, id, {.id = "26RAVI0001", .name = "Iyer Mess", .country = "IN"});
        return id;
    });
    demo.signIn(person);
    demo.till().openTouch({360, 640});
    owner.tap("More");
    owner.tap("Restaurant settings");
    owner.tap("Mobile number");
    owner.tap("Change country code");
    owner.tap("Search");
    owner.type("+44");
    owner.tap("United Kingdom");
    owner.seesNo("Choose country");
    // Twelve digits fit under +44. Back under +91 the first ten stay, 9800000001, and the 23 at
    // the end is cut off.
    owner.type("980000000123");
    owner.tap("Change country code");
    owner.tap("Search");
    owner.type("india");
    owner.tap("India");
    owner.sees("Mobile number, +91 98000 00001");                                    // no longer than they are there
    // Counts for one request: the same taps get through the second time without the fault being
    // taken away.
    demo.cloud.services.faults.add("/v1/auth/whatsapp/start", {.cut = true});
    owner.tap("Send code");
    owner.tap("WhatsApp");
    owner.sees("No internet connection. Check your network and try again.");
    owner.tap("Send code");
    owner.tap("WhatsApp");
    owner.sees("Code, 0 of 6 digits entered");
    owner.type(demo.cloud.services.codes.lastSent("919800000001").value());
    owner.sees("Mobile number added");
    owner.sees("+91 98000 00001");
}

TEST_F(TouchSettings, APrinterIsConnectedAndTried)
{
    const VirtualPrinter printer;
    open("Printers");
    owner.tap("Add bill printer");
    owner.tap("Wi-Fi / LAN");
    // Shaped like an address, but 500 is more than the 255 a part can be.
    owner.fill("IP address", "192.168.1.500");
    owner.tap("Save");
    owner.sees("That does not look like an IP address. Enter it like 192.168.1.50.");
    owner.fill("IP address", printer.address());
    owner.tap("Save");
    owner.tap("Test print");
    owner.sees("Test sent");
    EXPECT_EQ(printer.jobs().size(), 1);

    owner.tap("Add KOT printer");
    owner.tap("Wi-Fi / LAN");
    owner.fill("IP address", "127.0.0.9:1");             // nothing answers there
    owner.tap("Save");
    owner.sees("Every station without a printer of its own, including stations you add later.");
    owner.tap("Choose");
    // All four are chosen to begin with, so tapping each clears them and the save is refused.
    // Tapping Tandoor once more chooses it alone, and the printer is called after it.
    for (const char *station : {"Main kitchen", "Tandoor", "Dosa counter", "Drinks"})
        owner.tap(station);
    owner.tap("Save");
    owner.sees("Choose at least one station.");
    owner.tap("Tandoor");
    owner.tap("Save");
    owner.tap("Stations of Tandoor printer");
    owner.sees("KOTs from these stations print on Tandoor printer");
    owner.press("Back");                                 // changes nothing
    owner.tap("Set up Master KOT");
    owner.tap("Tandoor printer");
    owner.tap("More for Master KOT");
    owner.tap("Turn off Master KOT");
    owner.sees("Set up Master KOT");
}

TEST_F(TouchSettings, NotificationsAreExplainedBeforeThePhoneAsks)
{
    // Set before signing in, so that the page finds notifications not allowed yet and explains
    // them.
    demo.desktop->isAllowed = false;
    demo.liveMonth();
    demo.signIn();
    demo.till().openTouch({360, 640});
    owner.sees("Not now");
    owner.tap("Allow notifications");
    owner.sees("You'll get tonight's summary");
}
