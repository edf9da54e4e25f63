/*
 * Imports rows of a menu sheet into a stored menu and checks what is added, changed and left
 * alone. applyMenuImport writes to the database through the tx and rid of the fixture, while
 * planMenuImport only returns the patches, which some tests inspect directly. The main rule is
 * that a sheet knows less than the menu: ids, stock links, barcodes, extras and the kind of tax
 * have to survive an import that doesn't mention them.
 */
#include "features/menu/menu_import.h"
#include "features/data/data_test.h"
#include "features/data/menu_commands.h"
#include "features/data/operations.h"

namespace {

struct MenuImport : DataTest {
    void SetUp() override
    {
        changeMenu(tx, rid, parseJsonObject(R"({
            "c.TEA":{"n":"Tea","o":20}, "c.RICE":{"n":"Rice","o":30},
            "d.CHAI":{"n":"Chai","c":"TEA","p":2000,"o":50,"tx":{"r":12},"bc":["8901"]},
            "d.PULAO":{"n":"Pulao","c":"RICE","vg":[{"id":"G1","n":"Plate","o":[{"id":"O1","n":"Half","p":9000,"l":[["I1",1]]},{"id":"O2","n":"Full","p":16000}]},
                                                    {"id":"G2","n":"Extras","o":[{"id":"O3","n":"Curd","p":1000}]}]}})"));
        // Takes the changes of the set-up out of the queue, so a test starts without them.
        queued();
    }
    Menu menu() { return Menu::fromJson(storedMenu(tx, rid)); }
    // Returns the first dish with exactly this name, as a copy because the menu it was read from
    // ends with the call. The dish has to exist, since the result of the search is used unchecked.
    Dish dish(const QString &name)
    {
        const Menu now = menu();
        return *std::ranges::find(now.dishes, name, &Dish::name);
    }
};

}

TEST_F(MenuImport, AddsAndUpdatesByName)
{
    // Three rows add a dish: Lemon Tea, Lime, and a Chai in Juices, which is another dish than the
    // Chai in Tea. Two update one: the first row, and the second "lime", which meets the Lime
    // added just before it. The last row has no price and counts as neither.
    const QList<ImportRow> rows{
        {.category = " tea ", .name = "CHAI ", .price = 2500, .foodType = FoodType::Veg, .hsn = "2106"},
        {.category = "Tea", .name = " Lemon Tea ", .price = 3000},
        {.category = "Juices", .name = "Lime", .price = 4000, .tax = 18},
        {.category = "juices", .name = "lime", .price = 4500},
        {.category = "Juices", .name = "Chai", .price = 100},
        {.category = "Tea", .name = "Chai"},                       // no price
    };
    EXPECT_EQ(applyMenuImport(tx, rid, rows, true, 5).summary(), "3 dishes added · 2 updated · 1 new categories");
    // The stored spelling "Chai" stays, and so do the barcode, the place and the tax of 12 that
    // the row doesn't give.
    EXPECT_EQ(dish("Chai"), (Dish{.id = "CHAI", .name = "Chai", .categoryId = "TEA", .barcodes = {"8901"}, .hsn = "2106", .foodType = FoodType::Veg,
                                  .price = 2500, .tax = DishTax{.rate = 12}, .order = 50}));
    // 10 behind Chai's 50.
    EXPECT_EQ(dish("Lemon Tea").order, 60);
    // New dishes take the 5 and the inclusive flag passed to the import. A rate in the row
    // replaces the 5, as for Lime, which keeps its 18 when the second row gives none.
    EXPECT_EQ(dish("Lemon Tea").tax, (DishTax{.rate = 5, .inclusive = true}));
    EXPECT_EQ(dish("Lime").price, 4500);
    EXPECT_EQ(dish("Lime").tax, (DishTax{.rate = 18, .inclusive = true}));
    const MenuCategory juices = menu().sortedCategories().last();
    EXPECT_EQ(juices, (MenuCategory{.id = dish("Lime").categoryId, .name = "Juices", .order = 40}));

    // Drops what the first import queued, so the check below sees just the empty import, which
    // must queue nothing.
    queued();
    EXPECT_EQ(applyMenuImport(tx, rid, {}, true, {}).summary(), "");
    EXPECT_EQ(queued(), "");
}

TEST_F(MenuImport, KnownDishesKeepTheirKindOfTax)
{
    // The inclusive flag and the default rate of 5 are for new dishes. Chai takes the new 18 but
    // stays exclusive, and Pulao, stored without tax, gets none.
    applyMenuImport(tx, rid, {{.category = "Tea", .name = "Chai", .price = 2000, .tax = 18}, {.category = "Rice", .name = "Pulao", .price = 100}}, true, 5);
    EXPECT_EQ(dish("Chai").tax, (DishTax{.rate = 18}));      // on top, as before
    EXPECT_EQ(dish("Pulao").tax, std::nullopt);
}

TEST_F(MenuImport, SizesKeepWhatTheyWere)
{
    const auto import = [this](const ImportRow &row) { applyMenuImport(tx, rid, {row}, false, {}); };
    import({.category = "Rice", .name = "Pulao", .sizes = {{"Family", 30000}, {"HALF", 9500}, {"half", 1}}});
    // HALF finds the stored Half despite its case and keeps the id, spelling and stock link while
    // taking the new price. The second "half" can't have the same id, so it becomes an option of
    // its own.
    const VariantGroup plate = dish("Pulao").groups.first();
    EXPECT_EQ(plate.id, "G1");
    ASSERT_EQ(plate.options.size(), 3);
    EXPECT_EQ(plate.options[0].name, "Family");
    EXPECT_EQ(plate.options[1], (VariantOption{.id = "O1", .name = "Half", .price = 9500, .links = {{"I1", 1}}}));
    EXPECT_NE(plate.options[2].id, "O1");

    import({.category = "Rice", .name = "Pulao", .sizes = {{"Family", 30000}, {"Small", 9500}, {"Large", 16000}}});
    // No name matches here, but Small costs 9500 as Half did.
    EXPECT_EQ(dish("Pulao").groups.first().options[1], (VariantOption{.id = "O1", .name = "Small", .price = 9500, .links = {{"I1", 1}}}))
        << "it only has another name, and tables may have ordered it";

    import({.category = "Rice", .name = "Pulao", .price = 12000});
    // A single price replaces the group of sizes, while the extras stay.
    EXPECT_EQ(dish("Pulao").price, 12000);
    ASSERT_EQ(dish("Pulao").groups.size(), 1);
    EXPECT_EQ(dish("Pulao").groups.first().id, "G2");

    import({.category = "Rice", .name = "Pulao", .sizes = {{"Half", 100}, {"Full", 200}}});
    // The sizes return as a new group before the extras. The dish price goes back to 0 because the
    // sizes carry the whole price, and the name Plate went with the old group.
    EXPECT_EQ(dish("Pulao").price, 0);
    ASSERT_EQ(dish("Pulao").groups.size(), 2);
    EXPECT_EQ(dish("Pulao").groups.first().name, "Size");
}

// Half and Full of a biryani at ₹190 and ₹330 take 0.25 and 0.5 kg of chicken.
TEST_F(MenuImport, NewSizesTakeWhatTheOldOnesTook)
{
    // Names decide first, then equal prices: Large at 33000 was Full. With both renamed and no
    // price equal, the cheaper one follows the cheaper, even at 35000. Regular at 27000 is closer
    // to 33000 than to 19000, so it takes 0.5. Mini is seen against the rise of Full from 33000 to
    // 45000: 26000 before that rise is about 19067, close to Half. Family takes nothing when Half
    // and Full both stay, as it is then an addition and no replacement.
    const struct { const char *sheet; QList<ImportSize> sizes; const char *takes; } cases[] = {
        {"the same, dearer", {{"Half", 22000}, {"Full", 39000}}, "Half 0.25 Full 0.5"},
        {"all renamed, the dear one first", {{"Large", 33000}, {"Small", 19000}}, "Large 0.5 Small 0.25"},
        {"all renamed, and dearer than any before", {{"Small", 35000}, {"Large", 60000}}, "Small 0.25 Large 0.5"},
        {"one more", {{"Small", 18000}, {"Regular", 27000}, {"Large", 35000}}, "Small 0.25 Regular 0.5 Large 0.5"},
        {"the small one goes", {{"Full", 33000}, {"Family", 60000}}, "Full 0.5 Family 0.5"},
        {"the small one goes, all prices rise", {{"Mini", 26000}, {"Full", 45000}}, "Mini 0.25 Full 0.5"},
        {"only added", {{"Half", 19000}, {"Full", 33000}, {"Family", 60000}}, "Half 0.25 Full 0.5 Family -"},
    };
    for (const auto &[sheet, sizes, takes] : cases) {
        const VariantGroup before{.id = "G", .name = "Size", .options = {{.id = "H", .name = "Half", .price = 19000, .links = {{"chicken", 0.25}}},
                                                                         {.id = "F", .name = "Full", .price = 33000, .links = {{"chicken", 0.5}}}}};
        // Built anew for each case, so no case starts from the sizes of another.
        Menu menu;
        menu.categories.add({.id = "RICE", .name = "Rice"});
        menu.dishes.add({.id = "B", .name = "Biryani", .categoryId = "RICE", .groups = {before}});
        const MenuImportPlan plan = planMenuImport(menu, {{.category = "Rice", .name = "Biryani", .sizes = sizes}}, false);
        // The category exists already, so the plan holds one entry, the dish, and no category
        // before it.
        const Dish biryani = Dish::fromJson("B", membersOf(&plan.patches.first().begin()->value()));
        QStringList found;
        for (const VariantOption &size : biryani.groups.first().options)
            found << size.name + ' ' + (size.links.isEmpty() ? "-" : QString::number(size.links.first().qty));
        EXPECT_EQ(found.join(' '), takes) << sheet;
    }
}

TEST_F(MenuImport, LargeOnesAreCutWithCategoriesFirst)
{
    QList<ImportRow> rows;
    // i % 10 spreads the dishes over ten new categories, which makes 120 entries in patches of 50,
    // 50 and 20.
    for (int i = 0; i < 110; ++i)
        rows.append({.category = "New " + QString::number(i % 10), .name = "Dish " + QString::number(i), .price = 100});
    const MenuImportPlan plan = planMenuImport(menu(), rows, false);
    // Stops the test here on a wrong number, as the lines below index the patches.
    ASSERT_EQ(plan.patches.size(), 3);
    EXPECT_EQ(plan.patches[0].size(), 50u);
    EXPECT_EQ(plan.patches[2].size(), 20u);
    // The ten categories come before the first dish, so none is written ahead of the category it
    // belongs to.
    EXPECT_TRUE(std::ranges::all_of(plan.patches[0].begin(), plan.patches[0].begin() + 10, [](const auto &entry) { return entry.key().starts_with("c."); }));
    EXPECT_EQ(importDishCount(1) + ", " + importDishCount(110), "1 dish, 110 dishes");
}
