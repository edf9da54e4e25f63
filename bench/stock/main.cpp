// How long somebody waits who looks after 3,000 stock items: from a key or click to the frame that shows what it did.
#include "bench/counter/cashier.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "features/data/live_records.h"
#include "features/data/records.h"
#include "support/screens/demo_till.h"
#include "support/screens/screens_application.h"
#include <QTest>
#include <QtGui/private/qguiapplication_p.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>

// Plays an owner at a demo till with 3,000 more stock items and measures the wait after each key
// or click. addItems() stores the items and returns when the live list has them; main() then walks
// through the stock, its search and filters, an item's page, an order and a count. Each kind of
// step collects its times in a Waits of its own, reported at the end. The steps build on one
// another: each expects the page and the focus that the one before has left.
static void addItems(DemoTill &demo)
{
    static const char *const first[] = {"Amul", "Basmati", "Coriander", "Dry", "Fresh", "Green", "Kashmiri", "Malabar", "Red", "White"};
    const auto add = [id = demo.demo.restaurantId](Tx &tx) {
        // 7919 shares no factor with 3,000, so each number appears once, in mixed order. Item 0 is
        // "Amul stock 0", and item 1790 is "Amul stock 10", as 1790 * 7919 % 3000 = 10; main()
        // clicks on both.
        for (int i = 0; i < 3'000; ++i)
            putRecord(tx, id, InventoryItem{.id = QStringLiteral("N%1").arg(i), .name = QStringLiteral("%1 stock %2").arg(first[i % 10]).arg(i * 7919 % 3'000), .unit = "kg",
                                            .qty = i % 40 - 1.5, .cost = 100 * (i % 900), .lowAt = i % 3 ? 0 : 10.0,
                                            .expiry = i % 5 ? std::nullopt : std::optional(QDate::currentDate().addDays(i % 60 - 5))}, 1);
    };
    Providers &providers = demo.till().providers;
    waitFor(providers.get<AppDatabase>()->transaction(add));
    const auto items = inventoryProvider(providers, demo.demo.restaurantId);
    // More than 3,000, so the demo's own items have to be in the list beside the new ones.
    if (!QTest::qWaitFor([&] { return items->valueOr({}).size() > 3'000; }))
        qFatal("There are only %lld items.", items->valueOr({}).size());
}

int main(int argc, char **argv)
{
    ScreensApplication application(argc, argv);
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(false);   // as without a screen reader
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    demo.till().window().resize(1440, 900);
    Cashier owner(demo.till().window());
    owner.pause(2000);
    // Before the first click on Inventory, so that this opening already has all items to show.
    addItems(demo);
    Waits first, opens, letters, filters, items, order, amounts, count, numbers;
    owner.wait(first, [&] { owner.click("Inventory"); });
    owner.pause(400);
    // Going to Reports in between makes each click open the stock again.
    for (int i = 0; i < 20; ++i) {
        owner.click("Reports");
        owner.pause(400);
        owner.wait(opens, [&] { owner.click("Inventory"); });
        owner.pause(400);
    }
    owner.hit(Qt::Key_F, {}, Qt::ControlModifier);
    // A number, a name, a piece across two words, and something that none of the added names
    // contains. As many backspaces as letters leave the field empty for the next word.
    for (const QString word : {"729", "red", "ck 1", "xyz"}) {
        owner.type(letters, word);
        for (qsizetype i = 0; i < word.size(); ++i)
            owner.press(letters, Qt::Key_Backspace);
    }
    for (int i = 0; i < 60; ++i) {
        // Goes round in fours: Expiring, All, Low stock, All. So each click changes the filter.
        owner.wait(filters, [&] { owner.click(i % 2 ? "All" : i % 4 ? "Low stock" : "Expiring"); });
        owner.pause(80);
    }
    for (int i = 0; i < 20; ++i) {
        // Two items in turn, so that the page shown has to change with each click.
        owner.wait(items, [&] { owner.click(i % 2 ? "Amul stock 0" : "Amul stock 10"); });
        owner.pause(400);
    }
    owner.click("Purchases");
    owner.pause(400);
    for (int i = 0; i < 5; ++i) {
        owner.wait(order, [&] { owner.click("Order them"); });
        owner.pause(1000);
        // The fifth order stays open, for the quantities typed below.
        if (i < 4) {
            owner.click("Cancel");
            owner.pause(1000);
        }
    }
    for (int i = 0; i < 3; ++i)                  // from the supplier to the first quantity
        owner.press(Qt::Key_Tab);
    for (int i = 0; i < 50; ++i) {
        // Each of the 50 rows gives three times: two digits and the Return.
        owner.type(amounts, "12");
        owner.press(amounts, Qt::Key_Return);
    }
    owner.click("Cancel");
    owner.pause(400);
    owner.press(Qt::Key_Return);                 // nothing of it is kept
    owner.pause(400);
    owner.hit(Qt::Key_Left, {}, Qt::AltModifier);
    owner.pause(400);
    for (int i = 0; i < 5; ++i) {
        owner.wait(count, [&] { owner.click("Count stock"); });
        owner.pause(400);
        // The last count stays open too, as the 100 numbers below are typed into it.
        if (i < 4) {
            owner.click("Cancel");
            owner.pause(400);
        }
    }
    for (int i = 0; i < 100; ++i) {
        owner.type(numbers, QString::number(i % 10));
        owner.press(numbers, Qt::Key_Return);
    }
    Waits::title();
    first.report("the stock, for the first time", 100);
    opens.report("the stock");
    letters.report("a letter or digit of its search");
    filters.report("another filter");
    items.report("an item's page", 2 * frame);
    order.report("an order of all that is low", 100);
    amounts.report("a digit of an order", 2 * frame);
    count.report("the count", 2 * frame);
    numbers.report("a counted shelf, and the next one");
}
