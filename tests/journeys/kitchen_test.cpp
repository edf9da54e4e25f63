// A cook at the kitchen display.
#include "cloud/store/changed_docs.h"
#include "cloud/store/restaurants.h"
#include "core/async/async.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/data/menu_commands.h"
#include "features/data/operations.h"
#include "features/data/restaurant_data_repository.h"
#include "features/selling/billing_service.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include "pages/kitchen/kitchen_controller.h"
#include <QQuickItem>
#include <QRegion>
#include <gtest/gtest.h>

// Drives the demo till by the texts on its screen and checks what the kitchen display shows as
// dishes are sold and cooked. Orders come from a sale at the till or from documents put into the
// demo's cloud store before signing in. A Person then clicks and waits for texts, so that a step
// meets the screen the last one left. kitchenOf climbs from the page's heading through its parent
// items to the first with a controller property, so the kitchen page must be showing when it is
// called.
static KitchenController *kitchenOf(Person &cook)      // whose page shows
{
    const QObject *page = cook.find("Takeaway and delivery orders");
    while (page->metaObject()->indexOfProperty("controller") < 0)
        page = static_cast<const QQuickItem *>(page)->parentItem();
    return page->property("controller").value<KitchenController *>();
}

TEST(Kitchen, ATakeawayIsCookedAndHandedOut)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person staff(demo.till(), "kitchen");
    staff.click("Counter");
    staff.click("Takeaway");
    staff.click("Gobi 65, ₹210");
    staff.press("Return");
    staff.sees("Payment");
    staff.type("500");
    staff.press("Return");
    staff.sees("Click dishes to add them to the bill");
    staff.click("Kitchen display");
    staff.click("1 × Gobi 65, change stage");
    staff.sees("Move this item to");
    // Escape leaves the choice of stages without making one, so the ticket is still new when Start
    // cooking is clicked.
    staff.press("Escape");
    staff.click("Start cooking");
    staff.sees("No new orders");
    staff.click("Cooking");
    staff.click("Mark ready");
    staff.sees("Nothing cooking");
}

TEST(Kitchen, WhoSellsHearsOfADishThatIsMadeAtTheirStationAfterAll)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person staff(demo.till(), "kitchen");
    staff.click("Kitchen display");
    staff.click("Drinks");
    // Fetched before going to the counter, because the search starts at the kitchen page's
    // heading. The pointer is used after that page has been left.
    KitchenController *kitchen = kitchenOf(staff);
    staff.click("Counter");

    Providers &providers = demo.till().providers;
    const auto session = providers.get<SessionController>();
    const Restaurant restaurant = session->whoIsSignedIn()->activeRestaurant();
    const Menu menu = waitFor(providers.get<AppDatabase>()->read([id = restaurant.id](Tx &tx) { return Menu::fromJson(storedMenu(tx, id)); }));
    // Returns a copy, so a dish can be changed later without touching menu. The search result is
    // dereferenced unchecked, so the name must be on the menu.
    const auto dish = [&menu](const char *name) { return *std::ranges::find(menu.dishes, name, &Dish::name); };
    const auto sell = [&](const QList<Dish> &dishes) {
        BillContent content{.type = OrderType::Takeaway};
        for (const Dish &dish : dishes)
            content.lines << BillLine{.id = dish.id, .dishId = dish.id, .name = dish.name, .price = 1000};
        content.payments = {{"cash", 1000 * dishes.size()}};
        waitFor(providers.get<BillingService>()->save(restaurant, menu, content, session->actor()));
    };
    // Closing the alert is part of hearing it: the text is the same each time, and one left open
    // would satisfy the next wait without a new ring.
    const auto hearsTheBell = [&] {
        staff.until([&] { return kitchen->property("alert") == "A new ticket is waiting"; }, "the bell rings");
        kitchen->closeAlert();
    };
    sell({dish("Gobi 65"), dish("Masala Chai")});
    hearsTheBell();
    waitFor(providers.get<SyncController>()->syncNow());
    sell({dish("Masala Chai")});
    hearsTheBell();
    Dish gobi = dish("Gobi 65");
    // Nothing is sold in this step. The Gobi 65 of the first sale gets another station, and that
    // alone has to ring the bell.
    gobi.stationId = "BAR";
    waitFor(providers.get<RestaurantDataRepository>()->change(restaurant.id, saveDish, gobi));
    hearsTheBell();
}

TEST(Kitchen, NoTicketHidesAnotherWhenOneIsCooked)
{
    DemoTill demo;
    demo.cloud.store.transaction([&](Tx &tx) {
        for (const QString number : {"1", "2", "3", "4", "5"}) {
            // Each %1 takes the number, so 3 gives order 3 with one ticket holding line L3, Dish
            // 3. The second value of a ticket is its time in seconds, here 1 to 5, which makes
            // Dish 1 the oldest.
            const auto order = parseJson(QStringLiteral(R"({"o":%1,"by":["",""],"k":[[%1,%1,["",""],[["L%1","D","Dish %1",1,4000,0,0,1]]]]})").arg(number).toStdString());
            cloud::storeBoardDoc(tx, demo.demo.restaurantId, "run", "TBT" + number, *order);
        }
    });
    demo.signIn();
    demo.till().open();
    Person cook(demo.till(), "kitchen");
    cook.click("Kitchen display");
    cook.sees("1 × Dish 5, change stage");
    cook.click("Start cooking");
    cook.seesNo("1 × Dish 1, change stage");
    QRegion seen;
    for (const QString number : {"2", "3", "4", "5"}) {
        const QQuickItem *line = cook.find("1 × Dish " + number + ", change stage");
        const QRect place = line->mapRectToScene(line->boundingRect()).toRect();
        // The region holds the lines already visited: Dish 2 meets an empty one, which intersects
        // nothing, and Dish 5 is held against 2, 3 and 4.
        EXPECT_FALSE(seen.intersects(place)) << number.toStdString();
        seen += place;
    }
}

TEST(Kitchen, ItsOwnScreenShowsNothingElse)
{
    DemoTill demo;
    demo.cloud.store.transaction([&](Tx &tx) { cloud::addStaff(tx, demo.demo.restaurantId, demo.demo.captainId, "kitchen"); });
    demo.signIn(demo.demo.captainId);
    demo.till().open();
    Person cook(demo.till(), "kitchen");
    cook.sees("Kitchen display");
    cook.seesNo("Settings");
    cook.click("More");
    cook.click("Notifications");
    cook.sees("Tell me about new KOTs");
    cook.seesNo("Food ready");
    cook.click("Back");
    cook.click("More");
    cook.click("Sign out");
    cook.sees("Sign out of Tillora?");
}

TEST(Kitchen, ASlideCountsWhateverIsTappedNext)
{
    DemoTill demo;
    demo.cloud.store.transaction([&](Tx &tx) {
        cloud::addStaff(tx, demo.demo.restaurantId, demo.demo.captainId, "kitchen");
        const auto order = parseJson(R"({"o":5,"by":["",""],"k":[[1,5,["",""],[["L1","D","Masala Chai",1,4000,0,0,1]]]]})");
        cloud::storeBoardDoc(tx, demo.demo.restaurantId, "run", "TBT1", *order);
    });
    demo.signIn(demo.demo.captainId);
    demo.till().openTouch({390, 844});
    Person cook(demo.till(), "touch-kitchen");
    cook.sees("Slide to cook Masala Chai");
    // Calls the slider's method instead of dragging. The next call follows without a wait, so the
    // stage is switched while the slide still runs, and the dish must be counted under Cooking all
    // the same.
    QMetaObject::invokeMethod(cook.find("Slide to cook Masala Chai"), "submit");
    QMetaObject::invokeMethod(cook.find("Ready, 0"), "clicked");     // before the thumb has run to its end
    cook.sees("Cooking, 1");
}

TEST(Kitchen, MoreTicketsComeWhenSomebodyScrollsNotWhenTheWindowChanges)
{
    DemoTill demo;
    demo.cloud.store.transaction([&](Tx &tx) {
        for (int table = 1; table <= 5; ++table) {
            QStringList kots;
            // The numbers of a ticket are filled in first, then the joined tickets go into the
            // order as one piece. Five tables with 15 tickets each make 75, so the 20 rows
            // expected below leave plenty to load.
            for (int kot = 1; kot <= 15; ++kot)
                kots << QStringLiteral(R"([%1,%1,["",""],[["L%1","D","Dish %1",1,4000,0,0,1]]])").arg(kot);
            const auto order = parseJson(QStringLiteral(R"({"o":1,"by":["",""],"k":[%1]})").arg(kots.join(',')).toStdString());
            cloud::storeBoardDoc(tx, demo.demo.restaurantId, "run", "TBT" + QString::number(table), *order);
        }
    });
    demo.signIn();
    demo.till().open();
    QQuickWindow &window = demo.till().window();
    window.resize(1440, 900);
    Person cook(demo.till(), "kitchen");
    cook.click("Kitchen display");
    cook.sees("1 × Dish 1, change stage");
    const auto *tickets = kitchenOf(cook)->fresh();
    for (const int width : {1440, 1024, 1440, 1024, 1440}) {
        window.resize(width, 900);
        // Waiting for Stage to come or go makes sure the new width has been laid out before the
        // rows are counted. The first 1440 is the width the window already has and gives the
        // starting point.
        width < 1100 ? cook.sees("Stage") : cook.seesNo("Stage");        // all of them side by side
        EXPECT_EQ(tickets->rowCount(), 20) << width;
    }
    cook.turnWheel("1 × Dish 1, change stage", -20);
    cook.until([&] { return tickets->rowCount() > 20; }, "more tickets");
}

TEST(Kitchen, ADishStaysUnderTheHandWhileItsTicketGetsOlder)
{
    DemoTill demo;
    demo.cloud.store.transaction([&](Tx &tx) {
        const QString at = QString::number(QDateTime::currentSecsSinceEpoch());
        for (const QString number : {"1", "2"}) {
            const auto order = parseJson(QStringLiteral(R"({"o":%1,"by":["",""],"k":[[%1,%2,["",""],[["L%1a","D","Dish %1a",1,4000,0,0,1],["L%1b","D","Dish %1b",1,4000,0,0,1]]]]})")
                                             .arg(number, at).toStdString());
            cloud::storeBoardDoc(tx, demo.demo.restaurantId, "run", "TBT" + number, *order);
        }
    });
    demo.signIn();
    demo.till().open();
    Person cook(demo.till(), "kitchen");
    cook.click("Kitchen display");
    cook.sees("1 × Dish 2a, change stage");
    // A QPointer turns null when its item is destroyed. Checked after the first ticket has changed
    // and the ages have moved on, it shows that this line was kept and not built anew.
    const QPointer<QQuickItem> other = cook.find("1 × Dish 2a, change stage");
    // 300,000 milliseconds, which the tickets, stamped with the current time, show as 5 min.
    demo.later += 5 * 60'000;
    cook.click("Cook");                      // its button is the next dish's then
    cook.seesNo("1 × Dish 1a, change stage");
    cook.sees("5 min");
    EXPECT_TRUE(other);
    // The same click again has to reach Dish 1b, which moved up, and not a dish of the other
    // ticket.
    cook.click("Cook");
    cook.seesNo("1 × Dish 1b, change stage");
}
