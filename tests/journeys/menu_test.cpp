// An owner writes the menu.
#include "features/data/live_records.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QImage>
#include <QQuickItem>
#include <QTemporaryDir>
#include <gtest/gtest.h>
#include <algorithm>

// Gives each journey a new till with the owner signed in and a way to look at the menu behind the
// screens. The till has to be declared before the person, who is made from it. Opening the window
// is left to the journeys, as some run on the desktop and others by touch.
struct MenuPages : ::testing::Test {
    DemoTill demo;
    Person owner{demo.till(), "menu"};

    MenuPages() { demo.signIn(); }
    const Menu &menu() { return menuProvider(demo.till().providers, demo.demo.restaurantId)->valueOr(Menu::empty()); }
    // A name that is not on the menu gives an empty Dish, so a wait can ask before the dish has
    // arrived and a failed comparison does not end the run.
    Dish dish(const QString &name)
    {
        const auto found = std::ranges::find(menu().dishes, name, &Dish::name);
        return found == menu().dishes.end() ? Dish() : *found;
    }
    auto count(const QString &name) { return std::ranges::count(menu().dishes, name, &Dish::name); }
};

TEST_F(MenuPages, ACategoryAndItsDishesAreWrittenBesideTheList)
{
    demo.till().open();
    demo.till().window().resize(1440, 900);
    owner.click("Menu");
    owner.click("New category");
    // Names are compared without the spaces around them and without regard to capitals, so this is
    // the Starters category that exists already.
    owner.fill("Category name", "  STARTERS ");
    owner.press("Return");
    owner.sees("There is already a category called STARTERS");
    owner.fill("Category name", "Chaat");
    owner.press("Return");
    owner.sees("Category added");
    owner.click("Chaat");
    owner.sees("No dishes yet");

    owner.click("New dish");
    owner.click("Add dish");
    owner.sees("Give the dish a name");
    owner.fill("Dish name", "Pani Puri");
    owner.fill("Price", "60");
    // The second click must not add the dish again; the count below has to be 1.
    owner.doubleClick("Add dish");
    owner.sees("Dish added");
    owner.sees("Pani Puri in stock");
    EXPECT_EQ(count("Pani Puri"), 1);
    EXPECT_EQ(dish("Pani Puri").price, 6000);

    owner.fill("Search dishes", "pani");
    owner.press("Return");                   // its form is open while its row is switched
    owner.sees("Edit dish");
    owner.fill("Dish name", "Pani Puri (6)");
    // The row still has the old name, because the new one is just in the form. Saving the form
    // later must keep both changes: the new name and the dish being out of stock.
    owner.click("Pani Puri in stock");
    owner.sees("Pani Puri is out of stock");
    owner.click("Tax on this dish");
    owner.fill("HSN / SAC code", "12");
    // Closes the section again, so the wrong code is out of sight when the dish is saved.
    owner.click("Tax on this dish");
    owner.click("Save dish");
    owner.sees("An HSN or SAC code is 4 to 8 digits");       // where no field could say it
    owner.click("Tax on this dish");
    owner.fill("HSN / SAC code", "9963");
    owner.click("Tax on this dish");
    owner.click("Save dish");
    owner.sees("Dish saved");
    EXPECT_FALSE(dish("Pani Puri (6)").active);
}

TEST_F(MenuPages, OnAPhoneOnePriceBecomesAListAndBack)
{
    demo.till().openTouch({390, 844});
    owner.tap("More");
    owner.tap("Menu");
    owner.fill("Search dishes", "papad");
    owner.tap("Masala Papad");
    owner.tap("Add another price (Half / Full, Small / Large)");
    owner.type("Half");

    // Return takes the hit for "onions". The search has to be gone before the amount is filled in,
    // as the field for it belongs to the item that was picked.
    const auto pickOnions = [&](const QString &amount) {
        owner.fill("Search", "onions");
        owner.press("Return");
        owner.seesNo("Search");
        owner.fill("Onions per order", amount);
    };
    const auto link = [&](const QString &amount) {           // for the first price that has no stock yet
        owner.tap("Link extra stock");
        owner.sees("Used on top of the dish's own stock when this option is chosen.");
        owner.press("Tab");
        owner.press("Space");
        pickOnions(amount);
    };
    link("0.1");
    // The first link is closed with Done and the second by dragging its sheet down. Both ways have
    // to keep the amount.
    owner.tap("Done");
    owner.sees("Onions 0.1 kg");
    link("0.2");
    owner.drag("Extra stock for this option", {0, 400});     // what was typed there stays
    owner.sees("Onions 0.2 kg");
    // This is stock of the dish itself, on top of which the chosen price adds its own.
    owner.tap("Link inventory item");
    pickOnions("0.15");
    owner.tap("Save dish");
    owner.sees("Name every price, like Half or Full.");
    // With one of the two prices gone the dish has a single price again, and the offer to add
    // another one comes back.
    owner.tap("Remove price");
    owner.sees("Add another price (Half / Full, Small / Large)");
    owner.fill("Price", "150");
    // The digits of the scanner must end up as a barcode and not in the price, which is still ₹150
    // when the dish is looked at below.
    owner.scan("8901234567890");                             // the focus is still in the price
    owner.sees("Barcode 8901234567890 added");
    // Commas and semicolons both part the codes, and the repeated one is dropped, so this adds
    // two: 890123 and 0123.
    owner.fill("Barcode", "890123, 890123; 0123");
    owner.tap("Add");
    // Zeros in front do not make a code a different one, so 00123 is the same as 0123, although
    // the latter is stored with its zero.
    owner.fill("Barcode", "00123");
    owner.tap("Add");
    owner.sees("Already added.");
    owner.fill("Barcode", "777");                            // typed, but not added
    owner.tap("Save dish");
    owner.sees("Dish saved");
    owner.until([&] { return dish("Masala Papad").price == 15000; }, "the dish has its new price");
    const Dish papad = dish("Masala Papad");
    // 0.15 kg of the dish and 0.2 kg of the price that stayed make 0.35. The 0.1 kg goes away with
    // the price that was removed.
    EXPECT_EQ(papad.links, QList<StockLink>({{"ONION", 0.35}})) << "Its own, and those of the price that was left";
    EXPECT_EQ(papad.barcodes, QStringList({"8901234567890", "890123", "0123", "777"}));
}

TEST_F(MenuPages, CategoriesAndStationsAreKept)
{
    const QTemporaryDir home;
    const QByteArray before = qgetenv("HOME");
    // Puts HOME back however the test ends. It is declared after the folder, so this happens
    // before the folder is deleted.
    const auto back = qScopeGuard([&] { qputenv("HOME", before); });
    qputenv("HOME", home.path().toUtf8());
    QImage photo(300, 300, QImage::Format_RGB32);
    photo.fill(Qt::darkYellow);
    photo.save(home.filePath("chaat.png"));
    demo.till().open();
    owner.click("Menu");
    owner.click("Categories · 8");
    owner.click("Starters, 8 dishes · Main kitchen");
    owner.click("Delete");
    owner.sees("Move or delete its 8 dishes first.");
    owner.press("Escape");
    owner.click("New category");
    owner.fill("Category name", "Chaat");
    owner.click("Photo");
    owner.click("chaat.png");
    // Adding the category waits for this, so that it is saved with its photo.
    owner.sees("Remove photo");              // it has been uploaded
    owner.click("Add category");
    owner.sees("Category added");
    EXPECT_TRUE(menu().categories.all().last().image);
    owner.click("Chaat, 0 dishes · Main kitchen");
    owner.click("Delete");
    owner.sees("The category has no dishes.");
    owner.click("Delete");
    owner.sees("Category deleted");

    owner.click("Stations · 4");
    owner.click("Drinks, 1 category");
    // The default station cannot be deleted. Drinks takes over that part first, which is what lets
    // Main kitchen go further down.
    owner.click("Default station");
    owner.click("Save station");
    owner.sees("Station saved");
    owner.click("Drinks, Default, 1 category");
    owner.sees("To change it, make another station the default");
    owner.seesNo("Delete");
    owner.press("Escape");
    owner.click("Main kitchen, 4 categories");
    owner.click("Delete");
    owner.sees("4 categories will send their KOTs to Drinks instead.");
    owner.click("Delete");
    // The four categories of the deleted station join the one that Drinks had.
    owner.sees("Drinks, Default, 5 categories");
}

TEST_F(MenuPages, AScanFindsItsDish)
{
    demo.till().openTouch({390, 844});
    owner.tap("More");
    owner.tap("Barcodes");
    owner.sees("2 barcodes on 1 dish");
    owner.scan("777000777");
    // The scan is answered twice: by a message about the code and by the list, which now searches
    // for it.
    owner.sees("No dish has barcode 777000777");
    owner.sees("No dish has a barcode matching \"777000777\".");
    owner.scan("08901030865374");
    owner.tap("Mineral Water");
    owner.sees("Edit dish");
    owner.press("Back");

    // The same person goes on as a cashier at the same till. For them a tap on the dish must not
    // lead to its form, so the list with its count is still there afterwards.
    demo.signIn(demo.demo.cashierId);
    demo.till().openTouch({390, 844});
    owner.tap("More");
    owner.tap("Barcodes");
    owner.tap("Mineral Water");
    owner.sees("2 barcodes on 1 dish");
}
