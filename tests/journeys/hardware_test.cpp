// What is plugged in beside the printers: a scale, its labels, and the display that guests read.
#include "core/async/async.h"
#include "features/auth/sync_controller.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "features/desktop/duties.h"
#include "features/hardware/customer_display.h"
#include "features/hardware/scale_service.h"
#include "features/home/home_runtime.h"
#include "features/lan/lan_controller.h"
#include "features/orders/orders_repository.h"
#include "features/printing/print_jobs.h"
#include "features/printing/print_stations.h"
#include "features/printing/printer_store.h"
#include "journeys/person.h"
#include "pages/shell/navigation.h"
#include "support/screens/demo_till.h"
#include "support/virtual_scale.h"
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

// Runs a whole demo till beside a pretended scale and the guests' display, and checks what the
// cashier and the guest each get to see. The fixture stores a dish sold by the kilo and the
// hardware settings before a test opens the till; tests then act through a Person and, where
// guests matter, compare the short text that seen() makes of the display's state. A weight comes
// only while a test has the timer running. The last two tests are about print stations, which they
// read back from the database, in the last one from a second till on the network.
struct Hardware : testing::Test {
    Hardware()
    {
        demo.guestsDisplay->file = QCoreApplication::applicationDirPath() + "/../tillora";
        demo.signIn();
        // The price is in paise, so a kilo costs ₹800 and 1.25 kg come to ₹1000. The plu is what a
        // weight label names: 42 is found for the 00042 inside 2000042012502.
        const Dish sweet{.id = "KAJU1", .name = "Kaju Katli", .categoryId = {}, .plu = "42", .price = 80000, .unit = "kg"};
        waitFor(providers().get<RestaurantDataRepository>()->change(demo.demo.restaurantId, saveDish, sweet));
        set({.scalePort = scale.port(), .display = true});
        QObject::connect(&weighs, &QTimer::timeout, [this] { scale.say("ST,GS,+  0.250kg\r\n"); });
    }
    Providers &providers() { return demo.till().providers; }
    void set(const HardwareSettings &settings)
    {
        waitFor(providers().get<AppDatabase>()->transaction([settings](Tx &tx) { storeHardwareSettings(tx, settings); }));
    }
    // What the guest reads: the last dish, and what is to pay.
    QString seen()
    {
        const DisplayState &shown = providers().get<CustomerDisplay>()->shown();
        // With no lines the text begins at the amount, as in "1200 paid, change 100"; last() must
        // not be called on an empty list.
        const QString last = shown.lines.isEmpty() ? QString() : shown.lines.last().quantity + ' ' + shown.lines.last().name + ' ';
        // Amounts are in paise, and the division drops what is below a rupee: 120000 reads as
        // 1200.
        return last + QString::number((shown.total + shown.tip) / 100) + (shown.stage == DisplayStage::Pay ? " to pay" : shown.stage == DisplayStage::Done ? " paid, change " + QString::number(shown.change / 100) : "");
    }
    bool isUp() { return providers().get<CustomerDisplay>()->status().code == DisplayStatus::On; }

    // Destroyed last, after the till and the timer whose handler writes to it, because members go
    // in reverse order.
    VirtualScale scale;
    QTimer weighs;
    DemoTill demo;
};

}

// The sum runs on through one bill: ₹1000 from the label, ₹200 more from the scale, then ₹100 back
// of ₹1300.
TEST_F(Hardware, GuestsFollowWhatIsWeighedAndPaid)
{
    demo.till().open();
    demo.till().window().resize(1440, 900);
    Person cashier(demo.till(), "cashier");
    cashier.until([&] { return isUp(); }, "the guests' display shows");
    cashier.click("Counter");
    // After 20 come the item code 00042, the weight 01250 in grams and a check digit, which gives
    // 1.25 kg.
    cashier.scan("2000042012502");
    cashier.sees("Added Kaju Katli · 1.25 kg");
    EXPECT_EQ(seen(), "1.25 kg Kaju Katli 1000");
    cashier.scan("2000043012501");
    cashier.sees("No dish has scale item code 00043. Set it on the dish on a phone or tablet.");

    cashier.press("F2");
    cashier.type("kaju");
    cashier.click("Kaju Katli, ₹800…");
    cashier.sees("Waiting for the scale…");
    weighs.start(100);
    cashier.sees("Scale: 0.25");
    cashier.click("Use weight");
    cashier.until([&] { return seen() == "0.25 kg Kaju Katli 1200"; }, "the guest reads the weight");

    cashier.press("Return");
    cashier.sees("Payment");
    cashier.until([&] { return seen() == "0.25 kg Kaju Katli 1200 to pay"; }, "the guest is asked to pay");
    // Leaving the payment has to take "to pay" off again, or the guest would read a demand for a
    // bill that may still grow.
    cashier.press("Escape");
    cashier.until([&] { return seen() == "0.25 kg Kaju Katli 1200"; }, "the guest sees the bill again");
    cashier.press("Return");
    cashier.sees("Payment");
    cashier.type("1300");
    EXPECT_EQ(providers().get<CustomerDisplay>()->shown().change, 10000);
    cashier.press("Return");
    cashier.until([&] { return seen() == "1200 paid, change 100"; }, "the guest is thanked");

    set({.scanner = false});
    // The new settings name only the scanner, so the display is back at its default, which is off,
    // and not at the value set before.
    cashier.until([&] { return !isUp(); }, "the display is off");
    cashier.click("Drinks…");                          // away from the search, which takes what is typed
    cashier.scan("2000042012502");
    cashier.sees("Click dishes to add them to the bill");
}

// It names the dish and its weight. What else the dish needs is asked, as after a click.
TEST_F(Hardware, ALabelDoesNotSayWhatTheDishCostsToday)
{
    // Prices are per kilo and in paise, so 1.25 kg in the Gift box cost 1.25 × ₹600 = ₹750, the
    // amount on the Add button.
    const VariantGroup sizes{.id = "G", .name = "Box", .options = {{.id = "P", .name = "Plain", .price = 40000}, {.id = "G", .name = "Gift", .price = 60000}}};
    // Surmai gets its price at billing and Halwa from the chosen box, so a label alone can
    // complete neither. Codes 43 and 44 are those in the labels below.
    for (const Dish &dish : {Dish{.id = "SURMAI", .name = "Surmai", .categoryId = {}, .plu = "43", .priceAtBilling = true, .unit = "kg"},
                             Dish{.id = "HALWA", .name = "Halwa", .categoryId = {}, .plu = "44", .unit = "kg", .groups = {sizes}}})
        waitFor(providers().get<RestaurantDataRepository>()->change(demo.demo.restaurantId, saveDish, dish));
    demo.till().open();
    Person cashier(demo.till(), "cashier");
    cashier.until([&] { return isUp(); }, "the guests' display shows");
    cashier.click("Counter");
    cashier.scan("2000043012501");
    cashier.sees("Price per kg");
    cashier.type("800");
    cashier.press("Return");
    cashier.sees("Added Surmai · 1.25 kg");
    EXPECT_EQ(seen(), "1.25 kg Surmai 1000");
    cashier.scan("2000044012500");
    cashier.click("Gift");
    cashier.click("Add · ₹750");
    cashier.sees("Added Halwa · 1.25 kg");
    // The dish named is the last one, but the amount is for the whole bill: ₹1000 + ₹750.
    EXPECT_EQ(seen(), "1.25 kg Halwa 1750");
}

// Everybody weighs first.
TEST_F(Hardware, AWeightThatIsStillIsInItsFieldAtOnce)
{
    // The restart at the end of each round gives the next layout an empty bill, so both expect
    // 0.25 × ₹800 = ₹200.
    for (const bool touch : {false, true}) {
        SCOPED_TRACE(touch);
        touch ? demo.till().openTouch({390, 844}) : demo.till().open();
        Person cashier(demo.till(), "cashier");
        cashier.click(touch ? "New bill" : "Counter");
        // Hides the fixture's scale of the same name here; the timer's handler still writes to the
        // fixture's.
        const auto scale = providers().get<ScaleService>();
        weighs.start(100);
        cashier.until([&] { return scale->reading() && scale->reading()->stable; }, "the weight is still");
        // From here the port is silent, so the weight in the field must come from the reading
        // already taken.
        weighs.stop();
        cashier.click("Search dishes");
        cashier.type("kaju");
        cashier.press("Return");
        cashier.sees("Scale: 0.25");
        cashier.press("Return");
        cashier.until([&] { return seen() == "0.25 kg Kaju Katli 200"; }, "the guest reads the weight");
        demo.restart();
        demo.signIn();
    }
}

// A scan arrives as keystrokes, which could end up in whatever field has the focus. At each place
// it either adds a cake or is turned down with a message, and the field keeps its text.
TEST_F(Hardware, AScanIsOneWhereverTheCursorStands)
{
    // Each scan that counts adds ₹50, so ₹50, ₹100 and ₹150 tell how many went through; the one
    // turned down in between adds nothing.
    const Dish cake{.id = "CAKE1", .name = "Butter Cake", .categoryId = {}, .barcodes = {"8901234500028"}, .price = 5000};
    waitFor(providers().get<RestaurantDataRepository>()->change(demo.demo.restaurantId, saveDish, cake));
    for (const bool touch : {false, true}) {
        SCOPED_TRACE(touch);
        touch ? demo.till().openTouch({1280, 800}) : demo.till().open();
        demo.till().window().resize(1440, 900);
        Person cashier(demo.till(), touch ? "touching" : "clicking");
        const auto field = [&] { return demo.till().window().activeFocusItem()->property("text").toString(); };
        const auto scan = [&](const char *outcome) {
            cashier.scan("8901234500028");
            cashier.sees(outcome);
        };
        cashier.click(touch ? "New bill" : "Counter");
        cashier.sees("Gobi 65, ₹210");
        scan("₹50");
        cashier.click("Search dishes");
        scan("₹100");
        cashier.type("kaju");
        cashier.press("Return");
        cashier.sees("Quantity (kg)");
        scan("Finish this dish, then scan the next one again.");
        cashier.press("Escape");                 // too dear
        scan("₹150");
        EXPECT_EQ(field(), "") << "the search";
        // Sent like a barcode, these letters must still count as typing and find the dish.
        cashier.scan("kaju");                    // by somebody who types fast
        cashier.sees("Quantity (kg)");
        cashier.press("Escape");
        cashier.click("Quick dish");
        cashier.sees("Dish name");
        cashier.type("Thali");
        scan("Finish this, then scan the dish again.");
        EXPECT_EQ(field(), "Thali");
        cashier.press("Escape");
        if (touch)
            cashier.tap("Discard");
        cashier.click("Add customer");
        cashier.sees("New customer");
        if (touch)
            cashier.tap("Name or phone");
        cashier.type("98450");
        // The quick dish brought the same message. It has to be gone, or the next check would pass
        // on the old one.
        cashier.seesNo("Finish this, then scan the dish again.");
        scan("Finish this, then scan the dish again.");
        EXPECT_EQ(field(), "98450");
        cashier.press("Escape");
        cashier.click("Discount");
        cashier.sees("Add discount");
        cashier.seesNo("Finish this, then scan the dish again.");
        scan("Finish this, then scan the dish again.");
        cashier.press("Escape");
        cashier.click("Save");
        cashier.sees("Payment");
        cashier.type("500");
        // This is ₹500 less three cakes. Still ₹350 after the scan means that no digit of the
        // barcode got into the amount.
        cashier.sees("₹350");
        scan("Cancel the payment to add another dish.");
        cashier.sees("₹350");
        cashier.press("Return");
        cashier.seesNo("Payment");
        demo.restart();
        demo.signIn();
    }
}

TEST_F(Hardware, NobodyIsLeftWaitingWhenADeviceStopsPrintingForOthers)
{
    const QString restaurantId = demo.demo.restaurantId;
    // Jobs for this till stay unprinted, which is what brings up the question before it stops.
    waitFor(providers().get<PrinterStore>()->save(restaurantId, {{.id = "P1", .name = "Counter", .address = "127.0.0.9:9100"}}));     // it is off
    demo.till().open();
    demo.till().window().resize(1440, 900);
    Person owner(demo.till(), "owner");
    const auto stations = [&] {
        return waitFor(providers().get<AppDatabase>()->read([restaurantId](Tx &tx) { return printStationsNow(tx, restaurantId); }));
    };
    owner.sees("Spice Route");
    owner.goTo("Print stations");
    owner.click("Print for other devices");
    owner.sees("Ready. Keep Tillora open on this device.");
    owner.fill("Name other devices see", "Till by the door");
    owner.goTo("Appearance");                          // at once: the name is kept all the same
    // value(0) gives an empty station while none is stored, where [0] would need one.
    owner.until([&] { return stations().value(0).name == "Till by the door"; }, "the name is stored");

    const KotSlip kot{.no = 12, .at = 1, .lines = {{.id = "1", .dishId = "T", .name = "Tea"}}};
    waitFor(providers().get<PrintStations>()->send(restaurantId, stations()[0], PrintJobType::Kot, kotJobPayload(kot), "Captain"));
    owner.goTo("Print stations");
    owner.click("Print for other devices");
    owner.sees("Still to be printed here: KOT #12. Nobody will print it.");
    owner.click("Cancel");
    EXPECT_EQ(stations().size(), 1);
    const PrintStation kitchen{.id = "elsewhere", .name = "Kitchen PC"};
    waitFor(providers().get<OrdersRepository>()->putBoard(restaurantId, "prs", kitchen.id, kitchen.toDoc(2)));
    waitFor(providers().get<PrintStations>()->send(restaurantId, kitchen, PrintJobType::Kot, kotJobPayload(kot), "Captain"));
    owner.click("Remove Kitchen PC");
    owner.sees("Still to be printed there: KOT #12. Nobody will print it.…");
    owner.click("Remove");
    owner.until([&] { return stations().size() == 1; }, "it is removed");
    owner.click("Print for other devices");
    owner.click("Stop printing");
    owner.until([&] { return stations().isEmpty(); }, "it is no station any more");
}

TEST_F(Hardware, WhoeverSignsInAtTheCounterPrintsForTheOthersAgain)
{
    // Port 0 lets the system pick a free one. The test keeps the shared object, so it can fill in
    // the number later.
    const auto port = std::make_shared<LanPort>(LanPort{0});
    providers().use(port);
    demo.till().open();
    Person owner(demo.till(), "counter");
    owner.sees("Spice Route");
    const QString id = demo.demo.restaurantId;
    const Printers printers{{.id = "P1", .name = "Counter", .address = "127.0.0.9:9100"}};
    waitFor(providers().get<PrinterStore>()->save(id, printers));
    waitFor(providers().get<PrintStations>()->registerStation(id, {.id = {}, .name = "Counter PC", .bills = true}));
    waitFor(providers().get<LanController>()->setHosting(true));
    const LanPairing host = *providers().get<LanController>()->state().pairing;
    // Hosting starts again after each sign-in, and the phone, paired once, has to find it at the
    // same port.
    port->number = host.port;

    DemoTill phone(&demo);
    phone.signIn(demo.demo.captainId);
    // The result is dropped; fetching it is the point, as this till opens no window.
    phone.till().providers.get<HomeRuntime>();
    const auto network = phone.till().providers.get<LanController>();
    waitFor(network->pair(host));
    // Syncs the phone and reads its own database, so a match means that the change has reached
    // another device. An empty text stands for no station.
    const auto othersSee = [&](const QString &stations) {
        owner.until([&] {
            waitFor(phone.till().providers.get<OrdersRepository>()->sync(id));
            QStringList names;
            for (const PrintStation &station : waitFor(phone.till().providers.get<AppDatabase>()->read([&](Tx &tx) { return printStationsNow(tx, id); })))
                names << station.name;
            return names.join(", ") == stations;
        }, "others see as print stations: " + stations);
    };
    const auto isAtWork = [&] {
        return providers().get<Duties>()->has(Duty::Printing) && network->state().link == LanLink::Connected && waitFor(providers().get<PrinterStore>()->load(id)) == printers;
    };
    owner.until(isAtWork, "it prints for the others and connects them");
    othersSee("Counter PC");
    owner.goTo("help");
    owner.click("Sign out");
    owner.sees("This PC prints for other devices of Spice Route and connects them. That stops until you are back. You can sign back in any time with your mobile number or email.");
    owner.press("Tab");
    owner.press("Return");
    owner.sees("You have been signed out.");
    othersSee("");
    owner.until([&] { return network->state().link != LanLink::Connected; }, "the others are on their own");

    // Nobody registers the station or turns on hosting again, so both must come back from what the
    // till has kept.
    const auto signsIn = [&](const QString &person) {
        demo.signIn(person);
        providers().get<Navigation>()->goHome();
    };
    signsIn(demo.demo.cashierId);
    owner.until(isAtWork, "it prints for the others and connects them as before");
    othersSee("Counter PC");
    // Refused like this, the sync ends at the sign-in page without the question that Sign out
    // asks.
    demo.cloud.services.faults.add("/v1/bootstrap", {.status = 401, .code = "device-removed"});
    waitFor(providers().get<SyncController>()->syncNow());
    owner.sees("Sign in or create an account");
    signsIn(demo.demo.managerId);
    owner.until(isAtWork, "it does so again");
}
