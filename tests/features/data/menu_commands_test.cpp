/*
 * Checks that an edit saves the difference between what a form was opened with and what it was
 * left with, laid over what is stored by then. Each test starts from one category and one dish,
 * with the queue already emptied, and reads the result back from the stored menu.
 */
#include "features/data/menu_commands.h"
#include "features/data/data_test.h"
#include "features/data/operations.h"

struct MenuCommands : DataTest {
    MenuCommands()
    {
        // The member named later has to come through every edit untouched, as the expected patches
        // show.
        changeMenu(tx, rid, parseJsonObject(R"({"c.TEA":{"n":"Tea","o":10},"d.CHAI":{"n":"Chai","c":"TEA","p":2000,"o":10,"later":{"a":1}}})"));
        queued();
    }
    Menu menu() { return Menu::fromJson(storedMenu(tx, rid)); }
    Dish chai() { return *menu().dishes.find("CHAI"); }
    static Dish with(Dish dish, const std::function<void(Dish &)> &change)
    {
        change(dish);
        return dish;
    }
};

TEST_F(MenuCommands, AFormChangesOnlyWhatWasTyped)
{
    const Dish opened = chai();
    editDish(tx, rid, opened, with(opened, [](Dish &dish) { dish.active = false; }));    // in the list, while the form is open
    // opened still says the dish is active, but the form did not change that, so the off saved
    // meanwhile stays in the patch.
    editDish(tx, rid, opened, with(opened, [](Dish &dish) { dish.name = "Masala Chai"; dish.barcodes = {"8901"}; }));
    EXPECT_EQ(queued(), R"({"patch":{"d.CHAI":{"n":"Chai","c":"TEA","p":2000,"o":10,"later":{"a":1},"off":1}}})" "\n"
                        R"({"patch":{"d.CHAI":{"n":"Masala Chai","c":"TEA","p":2000,"o":10,"later":{"a":1},"off":1,"bc":["8901"]}}})");
    editDish(tx, rid, chai(), chai());
    EXPECT_EQ(queued(), "") << "Nothing was typed";

    const MenuCategory tea = *menu().categories.find("TEA");
    MenuCategory renamed = tea, hidden = tea;
    renamed.name = "Hot drinks";
    hidden.qrHidden = true;
    editCategory(tx, rid, tea, renamed);
    // hidden carries the old name, which equals the one in tea and so does not undo the renaming.
    editCategory(tx, rid, tea, hidden);
    EXPECT_EQ(menu().categories.find("TEA")->name, "Hot drinks");
    EXPECT_TRUE(menu().categories.find("TEA")->qrHidden);
}

TEST_F(MenuCommands, PricesAndSizesAreNotMixed)
{
    const VariantGroup sizes{.id = "S", .name = "Size", .options = {{.id = "A", .name = "Half", .price = 1000}, {.id = "B", .name = "Full", .price = 1800}}};
    const VariantGroup milk{.id = "M", .name = "Milk", .options = {{.id = "C", .name = "Oat", .price = 500}}};
    const Dish opened = chai();
    // The options hold the full prices of 1000 and 1800, so the dish itself costs 0.
    const Dish sized = with(opened, [&](Dish &dish) { dish.price = 0; dish.groups = {sizes}; });
    editDish(tx, rid, opened, sized);
    // opened still has the price of 2000 and no groups, but neither differs in this edit, so the
    // sizes stay.
    editDish(tx, rid, opened, with(opened, [](Dish &dish) { dish.favourite = true; }));
    EXPECT_TRUE(chai().sizedByFirstGroup()) << "The price wasn't touched";
    editDish(tx, rid, opened, with(opened, [](Dish &dish) { dish.price = 2500; }));
    EXPECT_EQ(chai().price, 2500);
    EXPECT_TRUE(chai().groups.isEmpty()) << "Half and Full would cost their price on top";
    editDish(tx, rid, opened, with(opened, [&](Dish &dish) { dish.groups = {milk}; }));
    // The price of 2000 in opened does not come back, as this edit touched only the groups.
    EXPECT_EQ(chai().price, 2500) << "Milk is an extra with either price";
}

TEST_F(MenuCommands, StationsSaveWhatChanged)
{
    EXPECT_TRUE(saveStation(tx, rid, {.id = {}, .name = "Bar"}, true));
    const Station bar = menu().sortedStations().first();
    EXPECT_EQ(bar.name, "Bar");
    queued();
    // A station saved as it was returns false and queues nothing.
    EXPECT_FALSE(saveStation(tx, rid, bar, true));
    EXPECT_EQ(queued(), "");
    deleteStation(tx, rid, bar.id);
    EXPECT_FALSE(menu().stations.contains(bar.id));
}
