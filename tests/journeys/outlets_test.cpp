// Crates between two outlets: a phone asks for them, the kitchen's tablet sends them, and the phone counts what came.
#include "cloud/store/outlets.h"
#include "cloud/store/restaurants.h"
#include "cloud/store/transfers.h"
#include "core/async/async.h"
#include "features/auth/session_controller.h"
#include "features/data/records.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QClipboard>
#include <QGuiApplication>
#include <QQmlComponent>
#include <gtest/gtest.h>

namespace {

// Two devices on one cloud. The order of the members matters: the tablet is built on the phone,
// and the two people need their tills to exist.
struct Crates : testing::Test {
    DemoTill phone, tablet{&phone};
    const QString first = phone.demo.restaurantId, kitchen = "26SPCRTE03";
    Person rohan{phone.till(), "outlets-phone"}, sunita{tablet.till(), "outlets-tablet"};

    void SetUp() override
    {
        // The outlets are added before anyone signs in, so that both accounts know them. The
        // tablet then changes to the kitchen before its window opens.
        phone.openOutlets();
        phone.signIn();
        phone.till().openTouch({390, 844});
        tablet.signIn();
        waitFor(tablet.till().providers.get<SessionController>()->switchRestaurant(kitchen));
        tablet.till().openTouch({1280, 800});
    }
    // Reads the cloud and not a device, so it tells what both outlets have agreed on. The item
    // must exist in that restaurant.
    double stockOf(const QString &restaurantId, const QString &itemId)
    {
        return phone.cloud.store.transaction([&](Tx &tx) { return recordWith<InventoryItem>(tx, restaurantId, itemId)->qty; });
    }
};

}

TEST_F(Crates, AreAskedForSentAndCounted)
{
    // The later checks compare with these amounts, so they hold whatever stock the demo begins
    // with.
    const double here = stockOf(first, "GREENCHT"), there = stockOf(kitchen, "GREENCHT");
    rohan.tap("More");
    rohan.tap("Outlets");
    rohan.tap("Stock transfers");
    rohan.tap("Request stock");
    rohan.tap("Choose an outlet");
    rohan.tap("Spice Route Kitchen");
    rohan.tap("Add an item");
    rohan.fill("Search", "green chu");
    rohan.tap("Green chutney");
    rohan.fill("Green chutney", "3");
    rohan.tap("Send request");
    rohan.sees("Request TR-8 sent to Spice Route Kitchen");

    sunita.tap("More");
    sunita.tap("Outlets");
    sunita.tap("Stock transfers");
    sunita.tap("Going out");
    sunita.tap("TR-8");
    // Less than the 3 that were asked for. The kitchen's stock falls by what is sent, and at the
    // time of sending.
    sunita.fill("Green chutney", "2.5");
    sunita.tap("Send this stock");
    sunita.sees("TR-8 sent");
    EXPECT_NEAR(stockOf(kitchen, "GREENCHT"), there - 2.5, 0.0005);

    rohan.tap("TR-8");
    rohan.sees("What arrived");
    // 2 of the 2.5 arrived, so the phone asks before it accepts less. Its stock grows by the 2
    // that were counted, and the missing 0.5 is not given back to the kitchen.
    rohan.fill("Green chutney", "2");
    rohan.tap("Receive into stock");
    rohan.sees("Less than was sent?");
    rohan.tap("Receive");
    rohan.sees("TR-8 received");
    EXPECT_NEAR(stockOf(first, "GREENCHT"), here + 2, 0.0005);
    rohan.tap("Share the transfer note");
    EXPECT_TRUE(QGuiApplication::clipboard()->text().startsWith("TR-8 Spice Route Kitchen → Spice Route\n")) << QGuiApplication::clipboard()->text().toStdString();

    // The kitchen still sees it as under way.
    sunita.tap("Call it back");
    sunita.tap("Save");
    sunita.tap("Call back");
    // The tablet's page is out of date, so the refusal has to come from the cloud. The page then
    // drops the button, and the kitchen's stock stays as it was.
    sunita.sees("TR-8 is received already.");
    sunita.seesNo("Call it back");
    EXPECT_NEAR(stockOf(kitchen, "GREENCHT"), there - 2.5, 0.0005);
}

TEST_F(Crates, AreAskedForOnceThoughTheAnswerGotLost)
{
    const auto asked = [this] { return phone.cloud.store.transaction([this](Tx &tx) { return cloud::transfersOf(tx, first, true, {}).transfers; }); };
    const qsizetype before = asked().size();
    rohan.tap("More");
    rohan.tap("Outlets");
    rohan.tap("Stock transfers");
    rohan.tap("Request stock");
    rohan.tap("Choose an outlet");
    rohan.tap("Spice Route Kitchen");
    rohan.tap("Add an item");
    rohan.tap("Atta");
    rohan.fill("Atta", "5");
    // The request is stored in the cloud but the phone gets no answer, so its form stays open as
    // if nothing had been sent.
    phone.cloud.services.faults.add("/v1/restaurants/*/transfers", {.dropReply = true});
    rohan.tap("Send request");
    rohan.until([&] { return asked().size() > before; }, "the request is there");
    rohan.sees("Send request");
    // A plain repetition could pass for the first request. With 8 in place of 5 the phone must say
    // that another version was sent, and must not create a second transfer.
    rohan.fill("Atta", "8");
    rohan.tap("Send request");
    rohan.sees("TR-8 was sent already, and not as you see it here");
    rohan.sees("Cancel the request");
    EXPECT_EQ(asked().size(), before + 1);
}

// Each switch sends all kitchens, so one that is tapped while another is on its way, here or on another device, must not take that back.
TEST_F(Crates, ComeFromEveryKitchenThatIsSwitchedOn)
{
    rohan.tap("More");
    rohan.tap("Outlets");
    rohan.sees("Spice Route Panaji");
    rohan.tap("Spice Route Panaji");
    rohan.poke("Spice Route");
    const auto kitchens = [this] {
        return phone.cloud.store.transaction([this](Tx &tx) { return cloud::outletsOf(tx, phone.demo.ownerId); });
    };
    const auto areOn = [&](int count) { return std::ranges::count_if(kitchens(), &Outlet::isKitchen) == count; };
    // The Kitchen is on from the start. The count is 2 or 3, depending on whether the second
    // switch has arrived yet, and either is fine as long as Panaji and the Kitchen are on.
    rohan.until([&] { return areOn(2) || areOn(3); }, "Panaji cooks for others, too");
    EXPECT_TRUE(kitchens()[1].isKitchen && kitchens()[2].isKitchen);

    // Another device leaves the first outlet as the one kitchen, while the phone may still show
    // all three as on. A tap on the phone must not bring Panaji back with its older list.
    phone.cloud.store.transaction([this](Tx &tx) { cloud::setKitchens(tx, phone.demo.ownerId, {first}); });
    rohan.tap("Spice Route Kitchen");
    rohan.until([&] { return !kitchens()[2].isKitchen; }, "the kitchen cooks for itself");
    EXPECT_TRUE(kitchens()[0].isKitchen && !kitchens()[1].isKitchen);
}

TEST_F(Crates, AndTheChoicesForTheSharedMenuAreNotLostInSilence)
{
    rohan.tap("More");
    rohan.tap("Outlets");
    rohan.tap("Shared menu");
    rohan.tap("Outlets keep their own prices");
    // The choice is not stored yet, so going back has to ask first.
    rohan.press("Back");
    rohan.tap("Keep editing");
    rohan.tap("Preview");
    rohan.sees("Publishing would");
    rohan.press("Back");                     // a preview has stored it
    rohan.sees("Stock transfers");
}

TEST_F(Crates, OfNewStockWaitToBeCounted)
{
    // Empties Panaji's stock, so that publishing has to create its items there.
    phone.cloud.store.transaction([](Tx &tx) {
        const auto items = allRecords<InventoryItem>(tx, "26SPCRTE02");
        for (const InventoryItem &item : items.all())
            deleteDoc(tx, "26SPCRTE02", "inv", item.id);
    });
    rohan.tap("More");
    rohan.tap("Outlets");
    rohan.tap("Shared menu");
    rohan.tap("Publish");
    rohan.sees("Publish the menu?");
    rohan.press("Return");
    // Publishing creates the items but can't know how much of them is there. They wait for a
    // count, and the dishes that need them can't be sold until then.
    rohan.sees("46 stock items are new at Spice Route Panaji. Count them there (Inventory → Count stock); until then its dishes show as out of stock.");
}

TEST(CombinedReports, AddNoDirhamsToRupees)
{
    DemoTill phone;
    phone.openOutlets();
    // Changed before the sign-in, so the phone gets the kitchen with its other currency from the
    // start.
    phone.cloud.store.transaction([](Tx &tx) { cloud::changeSettings(tx, "26SPCRTE03", {{.id = "currency", .at = 1, .patch = {{"cur", "AED"}}}}); });
    phone.signIn();
    phone.till().openTouch({390, 844});
    Person rohan(phone.till(), "outlets-abroad");
    rohan.tap("More");
    rohan.tap("Outlets");
    rohan.tap("Combined reports");
    rohan.tap("Last 7 days");
    rohan.sees("Spice Route Kitchen has another currency and is not in these sums.");
    rohan.sees("AED…");

    // The length of a bar can't be read from the screen's text, so the test makes the page's
    // controller itself, in the till's own engine, and reads its rows.
    QQmlComponent component(&phone.till().engine);
    component.setData("import Tillora.Pages\nOutletReportController { period: 2 }", {});
    const std::unique_ptr<QObject> report(component.createWithInitialProperties({{"restaurantId", phone.demo.restaurantId}}));
    rohan.until([&] { return report->property("ready").toBool(); }, "the report is read");
    // value(0) gives an empty result when there are no parts, so the check of the size fails
    // instead of the program. It must come before the rows are indexed.
    const QVariantList rows = report->property("parts").toList().value(0).toMap().value("rows").toList();
    ASSERT_EQ(rows.size(), 3);
    // Shares are measured against the rupee outlets, where the first row has the full length.
    EXPECT_EQ(rows[0].toMap().value("share"), 1.0);
    EXPECT_EQ(rows[2].toMap().value("label"), "Spice Route Kitchen");
    EXPECT_EQ(rows[2].toMap().value("share"), 0.0) << "it can't be drawn against rupees";
}
