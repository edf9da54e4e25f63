// People in a hurry tap twice. The second tap is for the button they saw, or for nobody; and what they mean twice counts twice.
#include "cloud/store/changed_docs.h"
#include "cloud/store/data_operations.h"
#include "cloud/store/restaurants.h"
#include "core/async/async.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/json/json.h"
#include "features/auth/sync_controller.h"
#include "features/billing/bill_models.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/printing/printer_store.h"
#include "features/purchases/purchase.h"
#include "features/selling/bill_flow.h"
#include "features/settings/settings_repository.h"
#include "journeys/person.h"
#include "pages/dialogs/notices.h"
#include "pages/shell/navigation.h"
#include "support/books.h"
#include "support/screens/bills_to_open.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// Plays people who tap, click and press Enter faster than pages change, and checks for both
// errors: a tap or key that acts on something not yet seen, and one that is wrongly thrown away.
// The two constants are the paces: 300 ms for a second tap that must hit nothing, 120 ms for taps
// that follow closely. HurriedThumb runs tables of steps through expectOneTap, which compares the
// whole database before and after; the other tests play their own scenes and count bills, items or
// sums. Positions are often taken once and used again after the page has changed, since the thumb
// does not follow.
constexpr int hurried = 300, quick = 120;    // milliseconds between two taps

// What prepare puts into the cloud is there before anybody signs in. bl.cc is set to 0 here; the
// two tests that type an amount in the payment set it to 1 themselves.
struct HurriedHands : testing::Test {
    explicit HurriedHands(const std::function<void(DemoTill &)> &prepare = [](DemoTill &) {})
    {
        prepare(demo);
        demo.cloud.store.transaction([this](Tx &tx) { cloud::changeSettings(tx, demo.demo.restaurantId, {{.id = "cash", .at = 1, .patch = {{"bl.cc", 0}}}}); });
        demo.signIn();
    }
    QList<Bill> stored()
    {
        const auto today = [this](Tx &tx) { return billsOfDay(tx, demo.demo.restaurantId, businessDay(QDateTime::currentDateTime(), 240)); };
        return waitFor(demo.till().providers.get<AppDatabase>()->read(today));
    }
    size_t bills() { return size_t(stored().size()); }

    DemoTill demo;
    Person cashier{demo.till(), "hurried-hands"};
};

// The demo restaurant on New Year's Eve, on a phone.
struct HurriedThumb : HurriedHands {
    // As an example, CustomersPage, Aarav Mehta, Collect, Record payment: the customer is opened,
    // Collect is tapped twice, and the payment dialog has to stay open and unrecorded.
    struct Step {
        const char *page;
        std::vector<const char *> way;       // to what is tapped
        const char *button, *opens;          // and what the second tap must leave alone
    };
    // The lambda runs inside the base constructor, before the sign-in; the window opens in this
    // constructor's body, after it. A fixed date and time keep names such as "Amit Chavan, 6,
    // 10:30 PM" the same on each run.
    HurriedThumb() : HurriedHands([](DemoTill &demo) {
        demo.stopClock(QDateTime(QDate(2026, 12, 31), QTime(21, 12)));
        demo.liveMonth();
        demo.cloud.store.transaction([id = demo.demo.restaurantId](Tx &tx) {       // nobody has ordered flour yet
            // Only open orders of SUPGRO are removed, by storing nothing in their place. Those of
            // others stay, as one of Shivaji Dairy is received further down.
            for (const auto &stored : storedBoard(tx, id, "po"))
                if (const auto order = Purchase::fromData(fromJsonText(stored.key()), membersOf(&stored.value())); order.isOpen() && order.supplierId == u"SUPGRO")
                    cloud::storeBoardDoc(tx, id, "po", order.key, nullptr);
        });
    })
    {
        demo.till().openTouch({390, 844});
    }
    // Begins at a fresh Shell each time, so no entry depends on the page that the one before has
    // left open. The page name goes through std::string because == on two const char pointers
    // compares addresses.
    void goTo(const Step &step)
    {
        const auto navigation = demo.till().providers.get<Navigation>();
        navigation->goFresh("Shell");
        if (step.page != std::string("Shell"))
            navigation->push(step.page, {{"restaurantId", demo.demo.restaurantId}});
        for (const char *name : step.way)
            cashier.tap(name);
    }
    // Hides the base class's stored(): here it is the whole database as text, so a write to some
    // table nobody thought of shows up too.
    std::string stored() { return waitFor(demo.till().providers.get<AppDatabase>()->read(&everythingIn)); }
    // The state is taken after the button is seen and before it is tapped, so the way there may
    // write and the tap may not. Entries must therefore name buttons that only open something or
    // change a form not yet saved. The 100 ms give a late effect of the second tap time to appear.
    void expectOneTap(const std::vector<Step> &steps)
    {
        for (const Step &step : steps) {
            SCOPED_TRACE(std::string(step.page) + ": " + step.button);
            goTo(step);
            cashier.sees(step.button);
            const std::string before = stored();
            cashier.doubleTap(step.button, hurried);
            cashier.sees(step.opens);
            QTest::qWait(100);
            EXPECT_TRUE(cashier.find(step.opens));
            EXPECT_TRUE(stored() == before);
        }
    }
};

}

TEST_F(HurriedThumb, MovesNoMoneyByItsSecondTap)
{
    expectOneTap({{"PurchasesPage", {"To pay…", "Patil Wholesale Grocers"}, "Pay ₹…", "Record payment"},
                  {"CustomersPage", {"Aarav Mehta"}, "Collect", "Record payment"},
                  {"AccountsPage", {}, "Transfer", "Save transfer"},
                  {"AccountsPage", {"Cash"}, "In", "Save money in"},
                  {"RidersPage", {}, "Take cash", "Exact"},
                  {"ExpensesPage", {}, "Add expense", "Paid from"}});
}

TEST_F(HurriedThumb, ReceivesNothingUncounted)
{
    expectOneTap({{"PurchasesPage", {"Shivaji Dairy"}, "Receive", "Receive into stock"},
                  {"PurchasesPage", {}, "Order them", "Save order"},
                  {"PurchasesPage", {}, "New order", "Save order"},
                  {"PurchasesPage", {}, "Supplier bill", "Receive into stock"},
                  {"InventoryPage", {"Coconut chutney"}, "Make", "Save production"},
                  {"InventoryPage", {"Butter"}, "Wastage", "Spoiled"},
                  {"InventoryPage", {}, "Add item", "Expiry date"}});
}

// Goes through the steps from table to payment one by one: Bill leads to Settle, and Settle to
// Payment, so a second tap that went through would skip what the waiter has to read.
TEST_F(HurriedThumb, OrdersNothingAtATable)
{
    expectOneTap({{"Shell", {"Tables"}, "Table T4", "New KOT · T4"},
                  {"Shell", {"Tables"}, "Table T10", "Mark served"},
                  {"Shell", {"Tables", "Table T10"}, "New KOT", "New KOT · T10"},
                  {"Shell", {"Tables", "Table T10"}, "Bill", "Settle"},
                  {"Shell", {"Tables", "Table T10", "Bill"}, "Settle", "Payment"},
                  {"Shell", {"Tables", "Table T10"}, "Cancel order", "Keep order"},
                  {"Shell", {"Tables", "Table T4", "Gobi 65, ₹210"}, "Cart, 1 item…", "Send KOT"},
                  {"BookingsPage", {}, "Amit Chavan, 6, 10:30 PM", "No-show"},
                  {"BookingsPage", {}, "New booking", "Book"}});
}

TEST_F(HurriedThumb, CancelsNoDelivery)
{
    expectOneTap({{"DeliveriesPage", {}, "Reject", "Closing soon"},
                  {"DeliveriesPage", {}, "More", "Cancel delivery"},
                  {"DeliveriesPage", {"More"}, "Cancel delivery", "Keep"},
                  {"DeliveriesPage", {"More"}, "Payment request / mark prepaid", "Paid …"}});
}

// Here the name that has to remain is the next row, not a new page. The row goes from a form not
// yet saved, so the database is the same even after the first tap.
TEST_F(HurriedThumb, TakesOneRowOffEachList)
{
    expectOneTap({{"PurchasesPage", {"Order them"}, "Remove Atta", "Remove Black urad"},
                  {"InventoryPage", {"Coconut chutney", "Make"}, "Remove Coconuts", "Remove Green chillies"},
                  {"DeliverySettingsPage", {"Area and charges"}, "Remove band up to 6 km", "Remove band up to 12 km"}});
}

// The next row can come to lie under the pointer, with a Remove of its own. Oil still listed means
// that the second click took nothing.
TEST_F(HurriedHands, ASecondClickTakesNoOtherStockOffADish)
{
    demo.till().open();
    cashier.click("Menu");
    cashier.click("Chicken 65");
    cashier.sees("Chicken per order");
    cashier.doubleClick("Remove", hurried);
    cashier.seesNo("Chicken per order");
    QTest::qWait(100);
    EXPECT_TRUE(cashier.find("Sunflower oil per order"));
}

// Each double tap here could do harm in its own way: on New bill it would order a dish, on Save it
// would confirm a payment nobody has read, and on Save bill it would store a second bill. The
// counts 0 and 1 rule out the last two.
TEST_F(HurriedHands, NobodyPaysWhatNobodySaw)
{
    demo.till().openTouch({390, 844});
    cashier.doubleTap("New bill", hurried);
    cashier.sees("Gobi 65, ₹210");
    QTest::qWait(100);
    EXPECT_FALSE(cashier.find("Cart, 1 item…")) << "nobody ordered it";
    cashier.tap("Gobi 65, ₹210");
    cashier.tap("Cart, 1 item, ₹221");
    cashier.doubleTap("Save", hurried, 4);
    cashier.sees("Payment");
    QTest::qWait(300);
    EXPECT_EQ(bills(), 0);
    cashier.doubleTap("Save bill", hurried);
    cashier.sees("Start a bill");
    EXPECT_EQ(bills(), 1);
}

// The bill was paid with ₹221, and one more Gobi 65 makes it ₹441, so saving the change asks for
// the difference. A second tap there would take it unread.
TEST_F(HurriedHands, NobodyTakesMoreMoneyForAnEditThanTheySaw)
{
    demo.till().openTouch({390, 844});
    cashier.tap("New bill");
    cashier.tap("Gobi 65, ₹210");
    cashier.tap("Cart, 1 item, ₹221");
    cashier.tap("Save");
    cashier.tap("Google Pay");
    cashier.tap("Save bill");
    cashier.tap("SR-001, ₹221");
    cashier.tap("Edit bill");
    cashier.tap("One more");
    cashier.doubleTap("Save changes", hurried);
    cashier.sees("Payment");
    QTest::qWait(300);
    EXPECT_TRUE(cashier.find("Payment"));
}

TEST_F(HurriedHands, WhatComesByItselfIsReadFirst)
{
    waitFor(demo.till().providers.get<PrinterStore>()->save(demo.demo.restaurantId, {{.id = "P1", .name = "Counter", .role = PrinterRole::Bill, .address = "127.0.0.1:1"}}));
    demo.till().openTouch({390, 844});
    cashier.tap("New bill");
    cashier.tap("Gobi 65, ₹210");
    cashier.tap("Cart, 1 item, ₹221");
    cashier.tap("Print bill");
    cashier.sees("Could not print the bill");
    // Too soon after the message came up, so it must stay; 400 ms later the same press closes it.
    cashier.poke("Discount");                // lies beside it
    QTest::qWait(400);
    EXPECT_TRUE(cashier.find("Could not print the bill"));
    cashier.poke("Discount");
    cashier.seesNo("Could not print the bill");
}

TEST_F(HurriedHands, TheNextTicketGoesOnCooking)
{
    demo.cloud.store.transaction([&](Tx &tx) {
        for (const QString number : {"1", "2", "3"}) {
            const auto order = parseJson(QStringLiteral(R"({"o":%1,"by":["",""],"k":[[%1,%1,["",""],[["L%1","D","Dish %1",1,4000,0,0,1]]]]})").arg(number).toStdString());
            cloud::storeBoardDoc(tx, demo.demo.restaurantId, "run", "TBT" + number, *order);
        }
    });
    demo.till().open();
    cashier.click("Kitchen display");
    cashier.sees("1 × Dish 3, change stage");
    // Dish 1 leaves the stage and Dish 2 may slide under the pointer; it must not be started
    // unseen.
    cashier.doubleClick("Start cooking", hurried);
    cashier.seesNo("1 × Dish 1, change stage");
    QTest::qWait(100);
    EXPECT_TRUE(cashier.find("1 × Dish 2, change stage"));
}

// Two taps on the dish make 2 × ₹210 = ₹420, and ₹441 to pay. Four taps on One more make 6, ₹1260,
// and two clicks at its rim 8, ₹1680; one lost tap would change the sum.
TEST_F(HurriedHands, WhatIsMeantTwiceCountsTwice)
{
    demo.till().openTouch({390, 844});
    cashier.tap("New bill");
    cashier.doubleTap("Gobi 65, ₹210", quick);
    cashier.tap("Cart, 1 item, ₹441");
    cashier.doubleTap("One more", quick);
    cashier.doubleTap("One more", 0);
    cashier.sees("₹1260");
    const QPoint rim = cashier.find("One more")->mapToScene({2, 2}).toPoint();       // which it leaves for a moment while it is pressed
    for (int i = 0; i < 2; ++i) {
        QTest::mouseClick(&demo.till().window(), Qt::LeftButton, {}, rim);
        QTest::qWait(quick);
    }
    cashier.sees("₹1680");
}

// Thumbs begin each time at the same place, and stop the list on whatever goes by.
TEST_F(HurriedHands, ALongListIsFlickedAndStopped)
{
    demo.till().openTouch({390, 844});
    cashier.tap("New bill");
    cashier.sees("Gobi 65, ₹210");
    // The name belongs to a dish inside the list, so its parents are climbed to the first
    // Flickable. The loop needs one to exist, as parentItem() ends in null.
    QQuickItem *list = cashier.find("Gobi 65, ₹210");
    while (!list->inherits("QQuickFlickable"))
        list = list->parentItem();
    const QPoint thumb = list->mapToScene({100, list->height() - 60}).toPoint();
    // The second and third flick start 120 ms after the one before, while the list still runs.
    // Each has to move it by more than 100 from where it was, so none may be taken as a tap that
    // stops it.
    for (int flick = 0; flick < 3; ++flick) {
        const double before = list->property("contentY").toDouble();
        cashier.drag(thumb, {0, -150}, 0);
        EXPECT_GT(list->property("contentY").toDouble(), before + 100) << flick;
        EXPECT_TRUE(list->property("flicking").toBool());
        QTest::qWait(quick);
    }
    // Nothing is dragged here: the thumb goes down on the running list and stays 900 ms. That
    // stops it, and the dish below must not be ordered.
    cashier.drag(thumb, {}, 900);            // stays there until the names are read
    EXPECT_FALSE(list->property("moving").toBool());
    QTest::qWait(quick);
    EXPECT_FALSE(cashier.find("Cart, 1 item…"));
    list->setProperty("contentY", 0);
    cashier.tap("Gobi 65, ₹210");
    cashier.sees("Cart, 1 item…");
}

// A list comes to rest by itself a moment before the thumb that was to stop it.
TEST_F(HurriedHands, AThumbThatComesTooLateToStopAListPressesNothing)
{
    demo.cloud.store.transaction([&](Tx &tx) {
        for (int table = 1; table <= 12; ++table) {
            const QString number = QString::number(table);
            const auto order = parseJson(QStringLiteral(R"({"o":%1,"by":["",""],"k":[[%1,%1,["",""],[["L%1","D","Dish %1",1,4000,0,0,1]]]]})").arg(number).toStdString());
            cloud::storeBoardDoc(tx, demo.demo.restaurantId, "run", "TBT" + number, *order);
        }
    });
    demo.till().openTouch({390, 844});
    const struct {
        const char *what;
        std::vector<const char *> way;
        const char *entry;                   // on the list
        QPoint flick;
        const char *opens;                   // by a tap on any of it
    } lists[] = {{"tickets", {}, "Mark ready, T1", {-250, 0}, "Mark served"},
                 {"customers", {"New bill", "Gobi 65, ₹210", "Cart, 1 item, ₹221", "Add customer"}, "Aarav Mehta", {0, -250}, "Remove customer"},
                 {"dishes", {"New bill"}, "Gobi 65, ₹210", {0, -250}, "Cart, 1 item…"}};
    for (const auto &list : lists) {
        SCOPED_TRACE(list.what);
        demo.till().providers.get<Navigation>()->goFresh("Shell");
        for (const char *name : list.way)
            cashier.tap(name);
        cashier.sees(list.entry);
        QTest::qWait(400);                   // it has come up
        QPointer<QQuickItem> flicked = cashier.find(list.entry);
        while (!flicked->inherits("QQuickFlickable"))
            flicked = flicked->parentItem();
        const QPoint thumb = flicked->mapToScene({flicked->width() - 60, flicked->height() - 60}).toPoint();
        cashier.drag(thumb, list.flick, 0);
        // After this the list lies still, and the thumb meant to stop it comes down at once. That
        // tap has to open nothing, though it looks like an ordinary one.
        cashier.until([&] { return !flicked->property("moving").toBool(); }, "it has come to rest");
        cashier.drag(thumb, {}, 0);
        QTest::qWait(quick);
        EXPECT_FALSE(cashier.find(list.opens));
        // Half a second later a tap counts. Up to three places, 15 pixels apart, are tried until
        // one opens something, which shows that the list takes taps again.
        for (int way = 0; way < 3 && !cashier.find(list.opens); ++way) {        // the list may rest with a gap below the thumb
            QTest::qWait(500);
            cashier.drag(thumb - QPoint(15 * way, 0), {}, 0);
            QTest::qWait(300);
        }
        cashier.sees(list.opens);
    }
}

// A guest orders just as the waiter taps.
TEST_F(HurriedHands, WhatABannerHasMovedIsSeenBeforeItIsPressed)
{
    // Names the guests who wait after the call: both documents are written each time, an order for
    // those named and nothing for the others. The sync brings it to the till, so the banner
    // follows soon after.
    const auto guests = [&](std::initializer_list<const char *> waiting) {
        demo.cloud.store.transaction([&](Tx &tx) {
            for (const char *guest : {"Priya", "Neha"}) {
                const bool waits = std::ranges::find(waiting, std::string_view(guest)) != waiting.end();
                const JsonObject order{{"t", "TBT9"}, {"at", QDateTime::currentSecsSinceEpoch()}, {"n", guest}, {"i", *parseJson(R"([["L1","D1","Chai",2,4000,5,0,0]])")}};
                cloud::storeBoardDoc(tx, demo.demo.restaurantId, "qr", guest, waits ? Json(order) : Json());
            }
        });
        waitFor(demo.till().providers.get<SyncController>()->syncNow());
    };
    demo.till().openTouch({390, 844});
    const struct { const char *place, *aim, *opens; } pages[] = {{"Tables", "Table T6", "New KOT · T6"}, {"Counter", "New bill", "Gobi 65, ₹210"}};
    for (const auto &[place, aim, opens] : pages) {
        SCOPED_TRACE(place);
        cashier.tap(place);
        QTest::qWait(500);                   // it comes in from the side
        const auto centre = [&] { return cashier.find(aim)->mapToScene({60, 30}).toPoint(); };
        const auto stays = [&](QPoint seen) {
            cashier.drag(seen, {}, 0);
            QTest::qWait(quick);
            EXPECT_TRUE(cashier.find(aim));
        };
        const QPoint before = centre();
        guests({"Priya"});
        cashier.until([&] { return centre().y() > before.y(); }, "the banner moves it down");
        // First the place where it was, then the place where it has just arrived. Nobody can have
        // read the new layout yet, so both taps must open nothing.
        stays(before);
        stays(centre());
        QTest::qWait(500);
        const QPoint below = centre();
        guests({});
        cashier.until([&] { return centre().y() < below.y(); }, "it is back");
        QTest::qWait(20);                    // and drawn there
        stays(below);
        QTest::qWait(500);
        guests({"Priya"});
        cashier.sees("1 QR order waiting");
        QTest::qWait(500);
        guests({"Priya", "Neha"});
        cashier.sees("2 QR orders waiting");     // which moves nothing
        // One order more changes the text of the banner but not the layout, so the tap counts
        // without a pause. Turning down taps after each new order, moved or not, would fail here.
        cashier.drag(centre(), {}, 0);
        cashier.sees(opens);
        cashier.press("Back");
        guests({});
    }
}

TEST_F(HurriedHands, AThumbMayRestBeforeItScrolls)
{
    demo.till().openTouch({390, 844});
    cashier.tap("New bill");
    cashier.sees("Gobi 65, ₹210");
    const QPoint dish = cashier.find("Gobi 65, ₹210")->mapToScene({20, 20}).toPoint();
    // The thumb rests 900 ms before it moves, long enough to pass for a long press; because it
    // then scrolls, no dish may be added.
    cashier.drag(dish, {0, -150}, 900);
    QTest::qWait(quick);
    EXPECT_FALSE(cashier.find("Cart, 1 item…"));
    cashier.longPress("Gobi 65, ₹210");      // who presses slowly wants the dish all the same
    cashier.sees("Cart, 1 item…");
    cashier.longPress("Gobi 65, ₹210");
    cashier.seesNo("Cart, 1 item…");
}

TEST_F(HurriedHands, AMouseMaySlipWhileItClicks)
{
    demo.till().open();
    cashier.click("Counter");
    cashier.sees("Gobi 65, ₹210");
    const QPoint dish = cashier.find("Gobi 65, ₹210")->mapToScene({40, 60}).toPoint();
    QTest::mousePress(&demo.till().window(), Qt::LeftButton, {}, dish);
    // The press begins 60 pixels below the top of the dish and ends 28 below it, still on the
    // dish. With a mouse this is a click and no scrolling.
    for (const int slip : {8, 16, 24, 32})
        QTest::mouseMove(&demo.till().window(), dish - QPoint(0, slip), 20);
    QTest::mouseRelease(&demo.till().window(), Qt::LeftButton, {}, dish - QPoint(0, 32));
    cashier.sees("Items · 1");
    const QPoint save = cashier.find("Save")->mapToScene({20, 20}).toPoint();
    QTest::mousePress(&demo.till().window(), Qt::LeftButton, {}, save);
    // At 80 pixels the pointer is off the button, but it is let go where it was pressed, and that
    // counts.
    for (const int away : {20, 80, 20, 0})
        QTest::mouseMove(&demo.till().window(), save - QPoint(0, away), 20);
    QTest::mouseRelease(&demo.till().window(), Qt::LeftButton, {}, save);
    cashier.sees("Payment");
}

// At a tea stall the mouse rests on one dish, and the other hand on Enter.
TEST_F(HurriedHands, TheNextGuestsDishCountsAsSoonAsTheLastBillIsSaved)
{
    demo.till().open();
    cashier.click("Counter");
    cashier.click("Gobi 65, ₹210");
    const QPoint dish = cashier.find("Gobi 65, ₹210")->mapToScene({20, 20}).toPoint();
    // The click at the end of a round orders the first dish of the next guest, so each round
    // begins with one item. It follows the saving directly and would be lost if the page still
    // ignored clicks then.
    for (size_t guest = 1; guest <= 3; ++guest) {
        cashier.sees("Items · 1");
        cashier.hurry("Return");
        cashier.sees("Payment");
        cashier.press("Return");
        cashier.seesNo("Payment");
        cashier.until([&] { return bills() == guest; }, "it is saved");
        QTest::mouseClick(&demo.till().window(), Qt::LeftButton, {}, dish);
    }
    cashier.sees("Items · 1");
}

// What is typed changes what is written over the keys, and they stay where they were.
TEST_F(HurriedHands, AnAmountIsTypedAsFastAsThumbsCan)
{
    waitFor(demo.till().providers.get<SettingsRepository>()->change(demo.demo.restaurantId, {{"bl.cc", 1}}));
    static QPointingDevice *const screen = QTest::createTouchDevice();
    for (const QSize size : {QSize(390, 844), QSize(360, 640)}) {
        demo.till().openTouch(size);
        cashier.tap("New bill");
        cashier.tap("Gobi 65, ₹210");
        cashier.tap("Cart, 1 item, ₹221");
        cashier.tap("Save");
        cashier.sees("Payment");
        QTest::qWait(500);                   // looks at what is to pay
        std::map<QString, QPoint> keys;
        // The centres are found once, before typing. If the text above the keys grew and pushed
        // them down, later taps would miss and 5599 would not come out.
        for (const QString key : {"5", "9"}) {
            const QQuickItem *item = cashier.find(key);
            ASSERT_TRUE(item) << key.toStdString();
            keys[key] = item->mapToScene({item->width() / 2, item->height() / 2}).toPoint();
        }
        for (const QString key : {"5", "5", "9", "9"}) {
            QTest::touchEvent(&demo.till().window(), screen).press(0, keys[key]);
            QTest::touchEvent(&demo.till().window(), screen).release(0, keys[key]);
            QTest::qWait(quick);
        }
        cashier.sees("5599");
    }
}

// The first one adds a dish, or closes a dialog: the second would be for the page behind it.
TEST_F(HurriedHands, AnEnterThatBouncesSavesNoHalfOrder)
{
    demo.till().open();
    demo.till().window().resize(1440, 900);
    cashier.click("Counter");
    cashier.click("Gobi 65, ₹210");
    cashier.press("Return");
    cashier.click("Google Pay");
    cashier.press("Return");
    cashier.until([this] { return bills() == 1; }, "there is a bill to edit");
    // Two Enters 120 ms apart. The first has to give the result, the second nothing: had it
    // reached the page, Payment would be open or, with a table's order, the page gone. Hence both
    // checks.
    const auto bounce = [this](const char *result) {
        cashier.hurry("Return");
        QTest::qWait(quick);
        cashier.hurry("Return");
        QTest::qWait(quick);
        EXPECT_TRUE(cashier.find("Quick dish")) << result << ": the page is still there";
        EXPECT_FALSE(cashier.find("Payment")) << result;
        cashier.sees(result);
    };
    const struct { BillMode mode; const char *title, *note; } cases[] = {
        {CounterBill(), "Counter", "Add bill note"}, {EditBill{stored().first()}, "Edit SR-001", "Add bill note"}, {TableKot{.tableId = "TBT2", .title = "T2"}, "New KOT · T2", "Add KOT note"}};
    for (const auto &[mode, title, note] : cases) {
        SCOPED_TRACE(title);
        openBill(demo.till(), "counter", {.mode = mode});
        cashier.sees(title);
        cashier.press("F2");
        cashier.type("butter naan");
        bounce("Butter Naan");
        cashier.click("Change quantity");
        cashier.type("3");
        // The edited bill already holds Gobi 65 at ₹210, and its quantity is the one changed; the
        // others hold only Butter Naan at ₹65.
        bounce(std::holds_alternative<EditBill>(mode) ? "₹210 × 3" : "₹65 × 3");
        cashier.click(note);
        cashier.type("soft");
        bounce("Note: soft");
        cashier.press("Ctrl+Q");
        cashier.type("Thali");
        cashier.press("Tab");
        cashier.type("90");
        bounce("Thali");
        if (!std::holds_alternative<TableKot>(mode)) {
            cashier.press("F3");
            cashier.type("Rahul Sharma");
            bounce("Rahul Sharma");
            cashier.press("F4");
            cashier.type("10");
            bounce("Discount");
        }
        cashier.press("Return");
        if (!std::holds_alternative<TableKot>(mode)) {
            cashier.click("Google Pay");
            cashier.press("Return");
        }
        cashier.seesNo("Thali");
    }
}

TEST_F(HurriedHands, EnterBeginsEachLineOfANote)
{
    demo.till().open();
    cashier.click("Customers");
    cashier.click("Add customer");
    cashier.fill("Name", "Neha");
    cashier.fill("Note", "Rings twice");
    // In a note of several lines Enter is text. Both quick ones have to arrive, hence the empty
    // line between the two sentences.
    for (int line = 0; line < 2; ++line) {
        cashier.hurry("Return");
        QTest::qWait(quick);
    }
    cashier.type("Pays monthly");
    EXPECT_EQ(demo.till().window().activeFocusItem()->property("text").toString(), "Rings twice\n\nPays monthly");
}

TEST_F(HurriedHands, NobodyPaysByAnEnterThatBounces)
{
    demo.till().open();
    cashier.click("Counter");
    cashier.press("F2");
    cashier.type("gobi 65");
    cashier.hurry("Return");
    QTest::qWait(quick);
    cashier.hurry("Return");
    QTest::qWait(quick);
    EXPECT_FALSE(cashier.find("Payment"));
    cashier.type("butter naan");             // the next dish at once
    // What is typed in between makes this Enter a new one, however soon it comes. Were only the
    // time since the last Enter counted, fast typing would lose dishes.
    cashier.hurry("Return");
    // An input method delivers the text as one event, so the rule must not depend on seeing key
    // presses.
    QInputMethodEvent hindi;                 // comes as text, without its keys
    hindi.setCommitString("masala chai");
    QCoreApplication::sendEvent(demo.till().window().focusObject(), &hindi);
    cashier.hurry("Return");
    cashier.type("veg biryani");
    cashier.hurry("Return");
    cashier.hurry("Return");                 // in its usual size
    // Gobi 65, butter naan, masala chai and veg biryani: no Enter that was meant has been lost.
    cashier.sees("Items · 4");
    cashier.press("Return");
    cashier.sees("Payment");
    // Too soon after the payment opened for it to have been read, so it must save nothing.
    cashier.hurry("Return");
    QTest::qWait(quick);
    EXPECT_TRUE(cashier.find("Payment"));
    cashier.press("Return");
    cashier.until([this] { return bills() == 1; }, "what was read is paid");
}

TEST_F(HurriedHands, TheKeypadTypesDigitsWhateverNumLockSays)
{
    waitFor(demo.till().providers.get<SettingsRepository>()->change(demo.demo.restaurantId, {{"bl.cc", 1}}));
    demo.till().open();
    cashier.click("Counter");
    cashier.click("Gobi 65, ₹210");
    cashier.click("Save");
    cashier.sees("Payment");
    // With NumLock off the keypad sends Down for 2, Clear for 5, Insert for 0, Delete for the
    // point and Up for 8. That is 250.8 received for ₹221, so ₹29.80 goes back.
    for (const Qt::Key key : {Qt::Key_Down, Qt::Key_Clear, Qt::Key_Insert, Qt::Key_Delete, Qt::Key_Up})
        QTest::keyClick(&demo.till().window(), key, Qt::KeypadModifier);
    cashier.sees("₹29.80");                  // back, of 250.80
}

TEST_F(HurriedHands, ANoticeOverADialogCanBePressed)
{
    demo.till().open();
    cashier.click("Counter");
    cashier.click("Gobi 65, ₹210");
    cashier.press("F3");
    cashier.sees("New customer");
    bool acted = false;
    showOffer(demo.till().providers.get<Navigation>()->host(), "The menu has been read", "Review", [&] { acted = true; });
    // A dialog opened after the notice would cover it if age alone decided what lies on top.
    // Closing and opening it again brings about just that order, and the click has to reach the
    // notice all the same.
    cashier.press("Escape");
    cashier.press("F3");                     // its shade is younger than the notice
    cashier.sees("New customer");
    cashier.click("Review");
    cashier.until([&] { return acted; }, "it does what it offers");
}
