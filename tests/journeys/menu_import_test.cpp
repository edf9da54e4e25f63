// An owner brings a whole menu in.
#include "cloud/store/restaurants.h"
#include "features/auth/session_controller.h"
#include "features/billing/bill_math.h"
#include "features/billing/cart.h"
#include "features/data/live_records.h"
#include "features/menu/menu_models.h"
#include "journeys/person.h"
#include "pages/menu_import/menu_import_controller.h"
#include "pages/shell/navigation.h"
#include "support/screens/demo_till.h"
#include "support/screens/files_at_home.h"
#include <QClipboard>
#include <QFile>
#include <QGuiApplication>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// Once it is on the menu.
Dish dishCalled(Person &person, DemoTill &demo, const QString &name)
{
    // The live menu may learn of an import a little after the screen does, so it is asked again on
    // each try. Until it has loaded, an empty menu stands in and the dish counts as not found.
    const auto menu = menuProvider(demo.till().providers, demo.demo.restaurantId);
    std::optional<Dish> found;
    person.until([&] {
        const Menu now = menu->valueOr(Menu::empty());
        const auto dish = std::ranges::find(now.dishes, name, &Dish::name);
        // The dish is copied out, because the menu it was found in ends with this try and an
        // iterator into it would be left dangling.
        found = dish == now.dishes.end() ? std::nullopt : std::optional(*dish);
        return found.has_value();
    }, name + " is on the menu");
    return *found;
}

}

TEST(MenuImport, PastedRowsBecomeDishes)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "menu import");
    owner.click("Menu");
    owner.click("Import from Excel");
    // There are headings, but Dish and Cost do not settle which column is the name and which the
    // price, so the owner is asked and no row is taken.
    QGuiApplication::clipboard()->setText("Dish\tCost\tTax\nMasala Puri\t60\t5");
    owner.press("Ctrl+V");
    owner.sees("Which column is which? Write the headings Name and Price above them.");
    owner.click("Show an example");
    owner.sees("4 dishes ready");
    owner.click("Undo");                     // theirs is there again
    owner.sees("Which column is which? Write the headings Name and Price above them.");
    owner.click("Show an example");
    owner.sees("4 dishes ready");
    owner.sees("Biryani · Chicken Biryani · Half 180 / Full 320 · 5% · Non-veg");
    // Without headings the columns are taken as category, name and price. "Rs. 80/-" is read as
    // ₹80, which is 8000 paise, while "120/200" gives no single price and its row is skipped. One
    // dish ready also shows that pasting replaced the four of the example.
    QGuiApplication::clipboard()->setText("Desserts\tKulfi\tRs. 80/-\nDesserts\tFalooda\t120/200\n");
    owner.click("Paste");
    owner.sees("1 dish ready · 1 row skipped");
    owner.sees("Row 2 (Falooda): no price");
    owner.click("Import 1 dish");
    owner.seesNo("Import menu");
    EXPECT_EQ(dishCalled(owner, demo, "Kulfi").price, 8000);
}

TEST(MenuImport, ByTouchFilesAreReadAndLookedThrough)
{
    const FilesAtHome home;
    QFile::copy(SHOTS "../../core/sheets/libreoffice.xlsx", home.path("prices.xlsx"));
    // The first has the ending of a workbook but not the content of one, so it must be refused
    // with advice. The second has neither headings nor a category, so its columns have to be
    // picked by hand.
    for (const auto &[name, bytes] : {std::pair("old.xlsx", "\xD0\xCF\x11\xE0 and more"), {"plain.csv", "Tea,20\nCoffee,30"}}) {
        QFile file(home.path(name));
        ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write(bytes) > 0);
    }
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "menu files");
    owner.tap("More");
    owner.tap("Menu");
    owner.tap("Import menu");
    owner.tap("CSV");
    owner.tap("plain.csv");
    owner.sees("We couldn't tell which column is which in plain.csv. Pick the ones you have; leave the rest on Skip.");
    // Turns the headings off, as Tea and its price are a dish. Left on, one row would remain
    // instead of two, and the columns would not be called Column 1 and Column 2.
    owner.tap("The first row is headings");
    for (const auto &[column, field] : {std::pair("Column 1", "Name"), {"Column 2", "Price"}}) {
        owner.tap(column);
        owner.tap(field);
    }
    owner.tap("Read 2 rows");
    owner.sees("We found 2 items");
    // Nothing has been added yet, so going back asks first, and Leave gives up the rows that were
    // read.
    owner.tap("Back");
    owner.tap("Leave");

    QGuiApplication::clipboard()->setText("Tea,20\nCoffee,30");
    owner.tap("Paste rows");
    owner.tap("Paste");
    // The same two rows make one here, since the first is taken for headings until the owner says
    // otherwise.
    owner.tap("Check 1 row");
    owner.sees("Match your columns");
    owner.press("Back");
    owner.tap("Paste rows");                                 // there is something to correct
    owner.sees("Check 1 row");
    owner.press("Back");

    owner.tap("Excel");
    owner.tap("old.xlsx");
    owner.sees("Save it as .xlsx first");
    owner.tap("Choose another file");
    owner.tap("prices.xlsx");
    owner.sees("1 row was skipped: Row 6 (Jug): no price");
    owner.tap("Tea, \"special\"");
    // A price of nothing is refused when the form is closed, and the form stays open to be
    // corrected. 18.50 is then stored as 1850 paise.
    owner.fill("Price", "0");
    owner.tap("Done");
    owner.sees("Enter the price.");
    owner.fill("Price", "18.50");
    owner.tap("Done");
    owner.tap("To check 0");
    owner.sees("Nothing to check. Everything looks fine.");
    owner.tap("Add 4 items");
    owner.tap("Add to menu");
    owner.sees("4 items added");
    owner.tap("Done");
    owner.sees("Import menu");
    // The name has a comma and quotes in it, so this also shows that it came through the sheet in
    // one piece.
    EXPECT_EQ(dishCalled(owner, demo, "Tea, \"special\"").price, 1850);
    EXPECT_EQ(dishCalled(owner, demo, QString::fromUtf8("खीरा सलाद")).tax, (DishTax{.rate = 5}));
}

TEST(MenuImport, ByTouchPhotosAreRead)
{
    const FilesAtHome home;
    home.saveMenuPage("1.jpg");
    // A nearly black page, which brings up the warning about the light.
    home.saveMenuPage("2.jpg", QColor(30, 30, 30));
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "menu photos");
    owner.tap("More");
    owner.tap("Menu");
    owner.tap("Import menu");
    owner.tap("Choose photos");
    owner.tap("1.jpg");
    owner.tap("2.jpg");
    owner.tap("Choose 2 files");
    owner.sees("Photo 2 is too dark. Prices on it may be misread. Take it in brighter light, or turn on the flash.");
    // The warning belongs to the photo and not to its place: carried to the front, the dark page
    // is called Photo 1, and carried back it is Photo 2 again.
    owner.carry("Page 2", "Page 1");
    owner.sees("Photo 1 is too dark. Prices on it may be misread. Take it in brighter light, or turn on the flash.");
    owner.carry("Page 1", "Page 2");
    owner.tap("Keep it");
    owner.tap("Read my menu (2 photos)");
    owner.sees("Reading your menu…");
    owner.tap("Back");                                       // nobody has to wait
    owner.sees("Still reading your menu…");
    // Lets the reading come to its end without the journey waiting that long.
    demo.later += 10'000;
    owner.tap("Still reading your menu…");
    owner.sees("Photo 2: too dark. Some items on it may be missing. Take it in brighter light, or turn on the flash.");
    // A dish read without a price cannot be added as it is. It gets one here, before everything is
    // ticked and the ten items are added.
    owner.tap("Add Mutton Biryani");                         // has no price yet
    owner.fill("Price", "420");
    owner.tap("Done");
    owner.seesNo("Edit item");
    owner.tap("Tick all");
    owner.tap("Add 10 items");
    owner.tap("Add to menu");
    owner.sees("Your menu is ready for billing.");
    owner.tap("Done");
    owner.seesNo("Your menu is ready for billing.");
    EXPECT_EQ(dishCalled(owner, demo, "Crispy Corn").price, 21000);
    // The scan has been used, so opening the import again must not offer it a second time.
    owner.tap("Import menu");
    owner.seesNo("Your scanned menu is ready to check");
}

TEST(MenuImport, GuestsPayWhatThePrintedMenuSays)
{
    // What a scan can say about GST, with the paise a guest then pays for a new dish at ₹100:
    // 10000 if the tax is inside the price, 10500 if 5% comes on top. If the menu says nothing,
    // the restaurant's own setting decides, and 10500 holds just where prices do not include tax.
    const struct {
        const char *printed;
        qint64 paid;                         // for a new dish at ₹100
        const char *note;
    } menus[] = {{"included", 10000, "Your menu says prices include GST. New dishes are added that way; dishes you had keep their own setting."},
                 {"extra", 10500, "Your menu says GST is extra. New dishes are added that way; dishes you had keep their own setting."},
                 {"not_shown", 10500, nullptr}};
    for (const auto &menu : menus)
        for (const bool isUsuallyIncluded : {false, true}) {
            SCOPED_TRACE(std::string(menu.printed) + (isUsuallyIncluded ? ", and prices include it" : ""));
            DemoTill demo;
            const JsonObject settings{{"tx.inc", isUsuallyIncluded ? 1 : 0}};
            // Changed in the cloud before anybody signs in, so that the till starts with the
            // setting. The assertion below makes sure that it arrived, as the rest would mean
            // nothing without it.
            demo.cloud.store.transaction([&](Tx &tx) { cloud::changeSettings(tx, demo.demo.restaurantId, {{.id = "tax", .at = 1, .patch = settings}}); });
            demo.signIn();
            demo.till().openTouch({390, 844});
            Person owner(demo.till(), "menu gst");
            owner.sees("New bill");
            const Restaurant restaurant = demo.till().providers.get<SessionController>()->whoIsSignedIn()->activeRestaurant();
            ASSERT_EQ(restaurant.pricesIncludeTax(), isUsuallyIncluded);
            // Kokum soda is new to the menu, while Gobi 65 is there already. One import therefore
            // shows both what new dishes get and what old ones keep.
            const QList<ImportRow> rows{{.category = "Drinks", .name = "Kokum soda", .price = 10000}, {.category = "Starters", .name = "Gobi 65", .price = 22000}};
            const FoundMenu found{.rows = rows, .source = "Photos", .scan = MenuScan{.id = "S1", .gst = menu.printed}};
            // The review page is opened directly with rows and a scan made up here, without photos
            // being read. It is handed a script function that does nothing for when it is left.
            const QVariant whenLeft = QVariant::fromValue(demo.till().engine.evaluate("(function () {})"));
            demo.till().providers.get<Navigation>()->push("MenuReviewPage", {{"restaurantId", restaurant.id}, {"found", QVariant::fromValue(found)}, {"whenLeft", whenLeft}});
            // The note is due if the printed menu and the restaurant differ. "included" is told to
            // a restaurant whose prices are without tax, "extra" to one whose prices include it,
            // and "not_shown" to neither, as it has no note.
            const bool isTold = menu.note && isUsuallyIncluded != (menu.paid == 10000);
            owner.sees("We found 2 items");
            // Looked for without waiting, which works because the page has already shown its
            // count. A menu without a note stops at the first half, so find is not called with
            // null.
            EXPECT_EQ(menu.note && owner.find(menu.note), isTold);
            owner.tap("Add 2 items");
            owner.tap("Add to menu");
            owner.sees("2 items added");
            const auto paidFor = [&](const char *dish) { return computeTotals({lineForDish(dishCalled(owner, demo, dish), restaurant)}, {}, Rounding::Off).total; };
            // The condition reads as (note or not usually included). 10000 on the right is for
            // "not_shown" in a restaurant whose prices include tax.
            EXPECT_EQ(paidFor("Kokum soda"), menu.note || !isUsuallyIncluded ? menu.paid : 10000);
            // ₹220 and 5% make 23100 paise in all six runs, whatever the scan or the restaurant
            // says about new dishes.
            EXPECT_EQ(paidFor("Gobi 65"), 23100) << "a dish that was there keeps its kind";
        }
}

TEST(MenuImport, ByTouchNobodyWaitsForTheirMenu)
{
    const FilesAtHome home;
    home.saveMenuPage("1.jpg");
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "menu news");
    owner.tap("More");
    owner.tap("Menu");
    owner.tap("Import menu");
    owner.tap("Choose photos");
    owner.tap("1.jpg");
    owner.tap("Choose 1 file");
    owner.sees("Page 1");
    QTest::qWait(700);                       // a second tap on the same place at once is taken for a slip
    owner.tap("Read my menu (1 photo)");
    owner.sees("Reading your menu…");
    // The owner leaves while the menu is still being read. The reading goes on without its page,
    // and the news of it has to find them at the billing page.
    owner.tap("Go back to billing");
    owner.seesNo("Reading your menu…");
    demo.later += 10'000;
    owner.sees("Your scanned menu is ready to check");
    owner.tap("Review");
    owner.sees("Tick all");
}

TEST(MenuImport, ByTouchPastedRowsDoWhatTheyShow)
{
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "menu rows");
    owner.tap("More");
    owner.tap("Menu");
    owner.tap("Import menu");
    owner.tap("Paste rows");
    // Spaces alone do not part the columns, since a name may have them too. The rows are not
    // guessed at; the owner is told what to put between them.
    QGuiApplication::clipboard()->setText("Plain dosa 40\nTea 20");
    owner.tap("Paste");
    owner.sees("Put a comma or a tab between category, name and price.");
    owner.tap("Show an example");
    owner.tap("Undo");
    owner.sees("Put a comma or a tab between category, name and price.");
    QGuiApplication::clipboard()->setText("Category\tName\tPrice\tTax %\nCurries\tGobi 65\t225\t5\nDairy\tMilk Packet\t30\t0");
    owner.tap("Paste");
    owner.tap("Check 2 rows");
    owner.tap("Gobi 65");
    // The rows put Gobi 65 under Curries, but the menu has it under Starters. The owner decides
    // that the old dish is meant, so its price changes to ₹225.
    owner.tap("Update the one in Starters instead");
    owner.tap("Done");
    owner.tap("Add 2 items");
    owner.tap("Add to menu");
    owner.sees("2 items added");
    // A 0 in the tax column must leave the dish without a tax entry of its own, and not with one
    // whose rate is 0.
    EXPECT_EQ(dishCalled(owner, demo, "Milk Packet").tax, std::nullopt) << "guests would pay it";
    EXPECT_EQ(dishCalled(owner, demo, "Gobi 65").price, 22500);
}
