// Stock comes, goes to waste, is counted and cooked.
#include "cloud/http/faults.h"
#include "core/db/app_database.h"
#include "features/auth/sync_controller.h"
#include "features/data/records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/stock_commands.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// The clock stands still at 9:12 pm, so the times in the history can be compared as text.
struct Stock : testing::Test {
    Stock()
    {
        demo.stopClock(QDateTime(QDate(2026, 12, 31), QTime(21, 12)));
        demo.signIn();
    }
    QList<InventoryItem> items()
    {
        return waitFor(demo.till().providers.get<AppDatabase>()->read([&](Tx &tx) { return allRecords<InventoryItem>(tx, demo.demo.restaurantId); })).all();
    }
    // The name must match exactly and occur once. This also catches an item that was added twice
    // by a hurried second press.
    InventoryItem named(const QString &name)
    {
        const QList<InventoryItem> all = items();
        EXPECT_EQ(std::ranges::count(all, name, &InventoryItem::name), 1) << name.toStdString();
        return *std::ranges::find(all, name, &InventoryItem::name);
    }
    // The first argument is the command, and the rest are what it takes after the transaction and
    // the restaurant. They are passed on with the types they have here, so callers write 2.0 and
    // QString("S95") in full.
    template <class... Arguments>
    void change(Arguments... arguments) { waitFor(demo.till().providers.get<RestaurantDataRepository>()->change(demo.demo.restaurantId, arguments...)); }
    void sync() { waitFor(demo.till().providers.get<SyncController>()->syncNow()); }
    // Cuts off just the sync requests, and does so until the faults are cleared. The till goes on
    // saving to its own database.
    void goOffline() { demo.cloud.services.faults.add("/v1/restaurants/*/sync", {.cut = true}, cloud::Faults::always); }

    // However people write a number: two and a half is never 25.
    void typeNumbersInto(Person &owner, const QString &field)
    {
        // A single comma before three digits groups them, so "1,200" is 1200, but nothing is
        // grouped after a lone 0, so "0,500" stays a half. Before fewer digits the comma is the
        // decimal point. Several commas can only group, hence "9,5," is 95.
        const struct { const char *typed, *read; } cases[] = {{"2,5", "2.5"}, {"1,200", "1200"}, {"12,34,567.5", "1234567.5"}, {"0,500", "0.500"}, {"2.750", "2.750"},
                                                              {"1 2a3", "123"}, {"7,", "7."}, {"9,5,", "95"}};
        for (const auto &[typed, read] : cases) {
            owner.fill(field, typed);
            EXPECT_EQ(owner.find(field)->property("text").toString().toStdString(), read) << typed;
        }
        // The comma has become a point by now: Backspace leaves "1.", and 25 after it makes 1.25
        // rather than 125.
        owner.fill(field, "1,5");
        owner.press("Backspace");
        owner.type("25");
        EXPECT_EQ(owner.find(field)->property("text").toString().toStdString(), "1.25");
    }

    DemoTill demo;
};

}

TEST_F(Stock, TwoHundredShelvesAreCountedByKeyboardWhileOthersSell)
{
    const auto addShelves = [](Tx &tx, const QString &restaurantId) {
        // The number in the name is padded to three digits, as in "005th shelf", so sorting by
        // name gives the order in which the loop below counts.
        for (int i = 0; i < 200; ++i)
            saveItem(tx, restaurantId, {.id = QStringLiteral("S%1").arg(i), .name = QStringLiteral("%1th shelf").arg(i, 3, 10, QChar('0')), .unit = "pcs", .cost = 100}, 7);
    };
    demo.till().open();
    Person owner(demo.till(), "count");
    owner.click("Inventory");
    // The shelves arrive while the inventory is already open, so the page has to take them in by
    // itself.
    change(addShelves);
    const auto all = items().size();
    owner.fill("Search items", "199TH");
    owner.sees("199th shelf");
    owner.seesNo("Paneer");
    owner.click("Count stock");
    // The count takes in all items, though the search has just narrowed the list to one shelf.
    owner.sees(QStringLiteral("0 of %1").arg(all));
    for (int i = 0; i < 200; ++i) {
        if (i == 90) {                       // others go on, and somebody hits a wrong key
            change(waste, QString("S95"), 2.0, WasteReason::Damaged, QString());
            // A bracket sorts ahead of the digits, so this item may come in above the shelf that
            // is being counted. The focus and the numbers typed so far must stay with their
            // shelves.
            change(saveItem, InventoryItem{.id = "NEW", .name = "(Foil)"}, 0.0);
            owner.sees(QStringLiteral("90 of %1").arg(all + 1));
            owner.press("Alt+Left");
            owner.sees("Discard what you typed?");
            // Escape keeps the page open, and the loop goes on with shelf 90 as if nothing had
            // happened.
            owner.press("Escape");
        }
        owner.type(QString::number(i % 10));
        owner.press("Return");
    }
    owner.sees("Save count (200 items)");
    // Return goes from field to field. Items left blank follow the shelves, so it is pressed until
    // the focus has reached the button; one more Return saves.
    for (QQuickItem *save = owner.find("Save count (200 items)"); !save->hasActiveFocus();)          // past what isn't counted
        owner.press("Return");
    owner.press("Return");
    owner.sees("Stock count saved");
    owner.sees("Add item");
    // Shelf 095 ends at 5 although 2 were wasted meanwhile: a count sets the quantity, whatever it
    // was before.
    for (int i = 0; i < 200; ++i)
        EXPECT_EQ(named(QStringLiteral("%1th shelf").arg(i, 3, 10, QChar('0'))).qty, i % 10);
    EXPECT_EQ(named("Paneer").qty, 15.5) << "what stays blank isn't touched";
}

TEST_F(Stock, ACountThatCannotBeSentIsSavedOnce)
{
    demo.till().open();
    Person owner(demo.till(), "offline-count");
    owner.click("Inventory");
    owner.click("Count stock");
    typeNumbersInto(owner, "Counted Butter");
    // A typed 0 is a count, unlike a blank field. All 4.8 kg are missing then, and at ₹560 a kilo
    // that is ₹2688.
    owner.fill("Counted Butter", "0");
    owner.sees("-4.8 kg · ₹2688");
    goOffline();
    owner.click("Save count (1 item)");
    owner.sees("Saved on this device. It reaches the server when you are online.");
    owner.seesNo("Save count (1 item)");
    EXPECT_EQ(named("Butter").qty, 0);
    // Comes after the count and waits with it. Once both are sent the result must be 0 + 3; a
    // count applied late or a second time would bring it back to 0.
    change(stockIn, StockLine{.itemId = "BUTTER", .qty = 3}, QString());
    demo.cloud.services.faults.clear();
    sync();
    EXPECT_EQ(named("Butter").qty, 3);
}

TEST_F(Stock, IsAddedMovedAndCountedBesideTheList)
{
    demo.till().open();
    Person owner(demo.till(), "stock");
    owner.click("Inventory");
    owner.click("Add item");
    owner.press("Return");
    owner.sees("Give the item a name");
    owner.type("paneer");
    owner.press("Return");
    // The names are compared without regard to capitals: the item there is called Paneer.
    owner.sees("There is already an item called paneer");
    // The spaces around the name go and those inside shrink to one, as the name looked for below
    // shows.
    owner.fill("Item name", "  Mozzarella   cheese ");
    owner.fill("Opening stock", "0.5");
    owner.press("Return");
    owner.press("Return");
    owner.sees("Item added");
    owner.fill("Search items", "mozz");
    owner.click("Mozzarella cheese");
    owner.click("Stock in");
    owner.sees("Add mozzarella cheese");
    owner.type("4");
    owner.fill("Cost per kg", "250.50");
    // 0.5 kg are there and 4 come in, which makes 4.5 kg; 4 × ₹250.50 is ₹1002. The cost is kept
    // in paise, so 25050 below.
    owner.sees("4.5 kg · ₹1002 spent");
    owner.press("Return");
    owner.press("Return");                   // the second one of somebody in a hurry
    owner.sees("Stock added");
    owner.seesNo("Add mozzarella cheese");
    EXPECT_EQ(std::pair(named("Mozzarella cheese").qty, named("Mozzarella cheese").cost), std::pair(4.5, qint64(25050)));
    owner.sees("Stock in, Today, 9:12 pm · …");              // by itself

    owner.click("Wastage");
    owner.fill("Quantity", "1");
    owner.click("Damaged");
    owner.click("Record 1 kg wastage");
    owner.sees("Wastage recorded");
    owner.sees("Wastage · Damaged, …");
    owner.click("Count");
    owner.sees("Count mozzarella cheese");
    owner.type("0");
    // Of 4.5 kg one was wasted, so a count of 0 takes off 3.5.
    owner.sees("-3.5 kg");
    owner.press("Return");
    owner.sees("Stock count saved");
    EXPECT_EQ(named("Mozzarella cheese").qty, 0);

    owner.click("Edit item");
    owner.fill("Low stock alert at", "5");
    // The form was opened before this delivery. Saving it may write the new alert but must not
    // bring back the old quantity and cost.
    change(stockIn, StockLine{.itemId = named("Mozzarella cheese").id, .qty = 2, .unitCost = 30000}, QString());       // a delivery meanwhile
    owner.press("Return");
    owner.sees("Item saved");
    // Buying 8 kg brings the 2 in stock up to 10, twice the alert at 5.
    owner.sees("Low: buy 8 kg");
    EXPECT_EQ(std::tuple(named("Mozzarella cheese").qty, named("Mozzarella cheese").cost, named("Mozzarella cheese").lowAt), std::tuple(2, qint64(30000), 5));
    owner.click("Edit item");
    owner.click("Delete");
    owner.sees("Delete Mozzarella cheese?");
    owner.sees("Its history is kept.");
    owner.click("Delete");
    owner.sees("Item deleted");
    owner.seesNo("Mozzarella cheese");
    owner.seesNo("Refresh history");
}

TEST_F(Stock, BelongsToWhoMayTouchIt)
{
    // Replaces the owner whom the fixture has signed in, before the window opens.
    demo.signIn(demo.demo.cashierId);
    demo.till().open();
    Person cashier(demo.till(), "cashier-stock");
    cashier.click("Inventory");
    cashier.fill("Search items", "ghee");
    cashier.click("Ghee");
    // Waits until the item is open; otherwise the buttons below might be absent just because
    // nothing has been drawn yet.
    cashier.sees("Wastage");
    for (const char *hidden : {"Add item", "Count stock", "Count", "Edit item", "Stock reports"})
        EXPECT_FALSE(cashier.find(hidden)) << hidden;
}

TEST_F(Stock, ComesGoesAndIsCountedWithAFinger)
{
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "touch-stock");
    owner.sees("Start a bill");
    owner.tap("More");
    owner.tap("Inventory");
    owner.fill("Search items", "surm");
    owner.tap("Surmai");
    owner.tap("Stock in");
    // The form proposes 4.5 kg by itself: with the 3.5 in stock that is 8 kg, and 4.5 × ₹820 is
    // ₹3690.
    owner.sees("8 kg · ₹3690 spent");
    // Two quick taps must add the delivery once, or there would be 12.5 kg.
    owner.doubleTap("Add 4.5 kg");
    owner.sees("Stock added");
    EXPECT_EQ(std::pair(named("Surmai").qty, named("Surmai").cost), std::pair(8.0, qint64(82000)));
    owner.tap("Wastage");
    owner.fill("Quantity", "0.5");
    owner.press("Back");                     // the question: nothing typed is lost
    owner.tap("Keep editing");
    owner.tap("Record 0.5 kg wastage");
    owner.sees("Wastage recorded");
    owner.tap("Count");
    owner.fill("Counted quantity", "7");
    owner.tap("Save count");
    owner.sees("Stock count saved");
    EXPECT_EQ(named("Surmai").qty, 7);
    owner.seesNo("Save count");
    owner.press("Back");
    owner.tap("Count stock");
    typeNumbersInto(owner, "Counted Atta");
    owner.fill("Counted Atta", "25");
    // Return leads on to Basmati rice, the next item in the list, and the 40 goes there.
    owner.press("Return");
    owner.type("40");
    owner.press("Back");
    owner.tap("Keep editing");
    owner.tap("Save count (2 items)");
    owner.sees("Stock count saved");
    owner.sees("Add item");
    // Black urad keeps its 8, as its field stayed blank.
    EXPECT_EQ(std::tuple(named("Atta").qty, named("Basmati rice").qty, named("Black urad").qty), std::tuple(25, 40, 8));
}

TEST_F(Stock, ASecondBatchFillsItselfIn)
{
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "production");
    owner.sees("Start a bill");
    owner.tap("More");
    owner.tap("Inventory");
    owner.fill("Search items", "papad");
    owner.tap("Papad");
    owner.tap("Make");
    owner.tap("Save production");
    owner.sees("Enter how much was made.");
    owner.fill("Quantity made", "100");
    owner.tap("Save production");
    owner.sees("Add at least one thing that went into it.");
    owner.tap("Add an item");
    owner.tap("Black urad");
    owner.fill("Black urad", "2");
    owner.tap("Add an item");
    owner.tap("Besan");
    owner.fill("Besan", "0.002");
    owner.tap("Save production");
    owner.sees("Made 100 pcs Papad");
    // 100 pieces come on top of 150, and 2 kg of the 8 kg of urad are used up.
    EXPECT_EQ(std::pair(named("Papad").qty, named("Black urad").qty), std::pair(250.0, 6.0));
    // The recipe is kept for one piece: 2 kg for 100 pieces is 0.02 kg, and 0.002 kg of besan is
    // 0.00002 kg. Rounding it harder would lose the besan.
    owner.sees("Black urad · 0.02 kg");
    owner.sees("Besan · 0.00002 kg");

    owner.tap("Make");
    owner.fill("Quantity made", "50");
    // The ingredients come from the recipe: 50 × 0.02 takes 1 kg of urad, from 6 to 5.
    owner.tap("Save production");
    owner.sees("Made 50 pcs Papad");
    EXPECT_EQ(named("Black urad").qty, 5);
    EXPECT_EQ(named("Papad").recipe, (QList<StockLink>{{"URAD", 0.02}, {"BESAN", 0.00002}}));

    owner.tap("Make");
    // Ten pieces need 0.0002 kg of besan. The 0 in the field is only how that is shown and must
    // not be saved as the amount.
    owner.fill("Quantity made", "10");       // of so little besan that its field shows 0
    owner.fill("Black urad", "0.3");
    // The typed 0.3 kg for 10 pieces makes 0.03 the new share of urad, while the untouched besan
    // keeps its old one.
    owner.tap("Keep as the prep recipe");
    owner.tap("Save production");
    owner.sees("Made 10 pcs Papad");
    EXPECT_EQ(named("Papad").recipe, (QList<StockLink>{{"URAD", 0.03}, {"BESAN", 0.00002}}));
}
