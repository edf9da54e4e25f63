/*
 * Checks how the text typed into a dish form becomes a stored dish, or the messages that say what
 * to correct. buildDish takes the menu, the draft and, when editing, the dish as it was, and its
 * result carries either errors or a dish. The tests cover the errors and their order, the clean-up
 * of a good draft, the several ways to give sizes and prices, and the lines that lists show for
 * price and tax. Drafts hold prices as typed text, while dishes hold them in hundredths, so "120"
 * becomes 12000.
 */
#include "features/menu/dish_draft.h"
#include <gtest/gtest.h>

namespace {

// The orders 30 and 70 decide where new and moved dishes land, and the codes of Thali are there to
// clash with.
const Menu menu = Menu::fromJson(parseJsonObject(R"({
    "st":{"K1":{"n":"Bar"}},
    "c":{"TEA":{"n":"Tea"},"FOOD":{"n":"Food"}},
    "d":{"D1":{"n":"Chai","c":"TEA","o":30,"bc":["8901"],"pl":"42","su":"kg"},"D2":{"n":"Thali","c":"FOOD","o":70,"bc":["7000"],"pl":"7"}}})"));
// Refers into the menu above, so it has to stay declared after it: objects of one file are
// initialised from top to bottom.
const Dish &chai = *menu.dishes.find("D1");

// Starts from a draft that can be saved as it is, so a case shows just the effect of its own
// change.
DishDraft draftWith(const std::function<void(DishDraft &)> &change)
{
    DishDraft draft{.name = "Chai", .price = "20", .categoryId = "TEA"};
    change(draft);
    return draft;
}

// "problem: …", each field's error, the category's error, or "saved".
std::string outcomeOf(const DishBuild &build)
{
    QStringList all;
    // The order here is the order of the expected texts, whatever order buildDish fills the fields
    // in. The pairs refer to the optionals of the build instead of copying them.
    const std::pair<const char *, const std::optional<QString> &> texts[] = {
        {"problem", build.problem}, {"name", build.nameError}, {"price", build.priceError}, {"rate", build.rateError}, {"hsn", build.hsnError},
        {"barcodes", build.barcodesError}, {"plu", build.pluError}, {"category", build.categoryError},
    };
    for (const auto &[name, text] : texts) {
        if (text)
            all << QString(name) + ": " + *text;
    }
    // Not an else: a build with both an error and a dish would show both and fail its case.
    if (build.dish)
        all << "saved";
    return all.join(" | ").toStdString();
}

GroupDraft priceList(const QList<OptionDraft> &rows, const QString &name = {}) { return {.id = "P", .name = name, .options = rows}; }

}

TEST(DishDraft, SaysWhatToCorrectInThisOrder)
{
    const QList<GroupDraft> namelessGroup{{.id = "G1", .name = "Milk", .options = {{.id = "O1", .name = "Oat", .price = "10"}}},
                                          {.id = "G2", .name = " ", .options = {{.id = "O2", .name = "Large", .price = ""}}}};
    const QList<GroupDraft> namelessOption{{.id = "G1", .name = "Milk", .options = {{.id = "O1", .name = " ", .price = "10"}}}};
    // One option has a price and the other has none, so the group can't stand in for the price of
    // the dish.
    const QList<GroupDraft> halfPriced{{.id = "G1", .name = "Size", .options = {{.id = "O1", .name = "Half", .price = "10"}, {.id = "O2", .name = "Full", .price = ""}}}};
    // Clears the price of the dish, so that the rows alone have to supply one.
    const auto listed = [](const QList<OptionDraft> &rows) {
        return [rows](DishDraft &draft) { draft.price = ""; draft.usesPriceList = true; draft.priceList = priceList(rows); };
    };
    // A "problem" stands alone: the nameless option hides the empty name of the same draft. Errors
    // of single fields are reported together. Text that is no number counts as a missing price,
    // but "-5" as an invalid one. With usesPriceList set and no list given, the message no longer
    // offers the option prices. A lone row needs no name, as it becomes the price of the dish, and
    // there 0 is refused like an empty price.
    const struct { std::function<void(DishDraft &)> change; const char *outcome; } cases[] = {
        {[](DishDraft &) {}, "saved"},
        {[](DishDraft &d) { d.name = " \t "; d.price = ""; d.hsn = "99"; d.categoryId.reset(); },
         "name: Give the dish a name | price: Enter a price | hsn: An HSN or SAC code is 4 to 8 digits"},
        {[](DishDraft &d) { d.price = "-5"; }, "price: Enter a valid price"},
        {[](DishDraft &d) { d.price = "abc"; }, "price: Enter a price"},
        {[](DishDraft &d) { d.price = ""; d.priceAtBilling = true; }, "saved"},
        {[](DishDraft &d) { d.categoryId = "GONE"; }, "category: Choose a category."},
        {[](DishDraft &d) { d.categoryId.reset(); }, "category: Choose a category."},

        {[&](DishDraft &d) { d.name = ""; d.groups = namelessOption; }, "problem: Give every option a name."},
        {[&](DishDraft &d) { d.groups = namelessGroup; }, "problem: Give group 2 a name, like Size."},
        {[&](DishDraft &d) { d.price = ""; d.groups = halfPriced; }, "price: Enter a price, or a price for every Size option"},
        {[&](DishDraft &d) { d.price = ""; d.groups = halfPriced; d.usesPriceList = true; }, "price: Enter a price"},
        {[](DishDraft &d) { d.price = ""; d.groups = {{.id = "1", .name = "Size", .options = {{.id = "2"}}}}; }, "price: Enter a price, or a price for every Size option"},

        {listed({{.id = "1", .name = "Half", .price = "120"}, {.id = "2", .name = "", .price = "200"}}), "problem: Name every price, like Half or Full."},
        {listed({{.id = "1", .name = "Full", .price = ""}}), "problem: Enter a price for Full."},
        {listed({{.id = "1", .name = "", .price = "-1", .links = {{"MILK", 1}}}}), "problem: Enter a price."},
        {listed({{.id = "1", .name = " ", .price = "0"}}), "price: Enter a price"},
        {listed({{.id = "1", .name = "", .price = "80"}}), "saved"},

        {[](DishDraft &d) { d.byWeight = true; d.barcodes = {"007000"}; d.plu = " 007 "; }, "barcodes: 007000 is already on Thali. | plu: Item code 007 is already on Thali."},
        {[](DishDraft &d) { d.byWeight = true; d.barcodes = {"8901"}; d.plu = "42"; }, "saved"},   // its own
        {[](DishDraft &d) { d.plu = "many"; }, "saved"},                                           // not sold by weight
    };
    // Passing chai makes these edits of D1, which is why its own barcode 8901 and item code 42 are
    // accepted.
    for (const auto &[change, outcome] : cases)
        EXPECT_EQ(outcomeOf(buildDish(menu, draftWith(change), chai)), outcome);

    for (const auto &[typed, isRate] : {std::pair("0", false), {"101", false}, {"5%", false}, {"nan", false}, {"", false}, {"100", true}, {" 0.5 ", true}}) {
        const DishBuild build = buildDish(menu, draftWith([&](DishDraft &d) { d.taxOn = true; d.customRate = typed; }));
        EXPECT_EQ(outcomeOf(build), isRate ? "saved" : "rate: Enter a rate between 0 and 100") << typed;
    }
}

TEST(DishDraft, BecomesTheDish)
{
    // Nearly each field has something to clean up: blanks inside the name shrink to one, the price
    // loses its comma, and the station that doesn't exist is dropped. Links with quantity 0, the
    // option without name and price, and the group without options go as well. The custom rate "x"
    // does no harm because a rate of 5 is chosen.
    const DishDraft draft{
        .name = "  Masala \n Chai ", .price = "1,250.5", .hsn = " 2106 ", .categoryId = "TEA", .stationId = "GONE", .image = "k/1.jpg", .foodType = FoodType::Veg,
        .active = false, .favourite = true, .qrHidden = true, .byWeight = true, .unit = "kg", .taxOn = true, .inclusive = true, .rate = 5, .customRate = "x",
        .links = {{"MILK", 0.1}, {"TEA", 0}},
        .groups = {{.id = "G1", .name = " Extras ", .options = {{.id = "O1", .name = " No sugar ", .price = "-2", .links = {{"CUP", 0}}}, {.id = "O2", .name = "", .price = ""}}},
                   {.id = "G2", .name = "Left empty"}},
    };
    // Barcodes and item code come from chai, as the draft doesn't set them. The order stays 30
    // because the category is the same. An option may lower the price, so "-2" becomes -200.
    const Dish expected{
        .id = "D1", .name = "Masala Chai", .categoryId = "TEA", .barcodes = {"8901"}, .plu = "42", .hsn = "2106", .image = "k/1.jpg", .foodType = FoodType::Veg,
        .price = 125050, .unit = "kg", .active = false, .qrHidden = true, .favourite = true, .tax = DishTax{.rate = 5, .inclusive = true}, .links = {{"MILK", 0.1}},
        .groups = {{.id = "G1", .name = "Extras", .options = {{.id = "O1", .name = "No sugar", .price = -200}}}}, .order = 30,
    };
    // Comparing the whole build also proves that no error is set beside the dish.
    EXPECT_EQ(buildDish(menu, draft, chai), DishBuild{.dish = expected});

    // In another category the dish goes behind the last one there: Thali has 70, so it gets 80.
    // Without byWeight the unit and the item code go, although the draft still says "kg" and chai
    // had 42.
    DishDraft moved = draft;
    moved.categoryId = "FOOD";
    moved.stationId = "K1";
    moved.byWeight = false;
    const Dish dish = buildDish(menu, moved, chai).dish.value();
    EXPECT_EQ(dish.order, 80);
    EXPECT_EQ(dish.stationId, "K1");
    EXPECT_EQ(dish.unit, std::nullopt);
    EXPECT_EQ(dish.plu, std::nullopt);

    // Without a dish to edit, an id of six characters is made, the order is 10 after Chai's 30,
    // and no codes are taken over.
    const Dish fresh = buildDish(menu, draft).dish.value();
    EXPECT_EQ(fresh.id.size(), 6);
    EXPECT_EQ(fresh.order, 40);
    EXPECT_EQ(fresh.barcodes, QStringList());
}

TEST(DishDraft, SizesCarryTheWholePrice)
{
    // The same two sizes as typed and as stored. Only Full takes something from the stock, which
    // shows below where its link ends up.
    const OptionDraft half{.id = "1", .name = "Half", .price = "120"}, full{.id = "2", .name = "Full", .price = "200", .links = {{"RICE", 0.2}}};
    const QList<VariantOption> sizes{{.id = "1", .name = "Half", .price = 12000}, {.id = "2", .name = "Full", .price = 20000, .links = {{"RICE", 0.2}}}};
    const VariantGroup extras{.id = "G", .name = "Extras", .options = {{.id = "3", .name = "Curd", .price = 1000}}};
    const GroupDraft typedExtras{.id = "G", .name = "Extras", .options = {{.id = "3", .name = "Curd", .price = "10"}}};

    // The dish itself takes SALT, so a link count of 1 means that nothing was merged into it and 2
    // that the link of a size was.
    const auto dishOf = [&](const QString &price, bool atBilling, const std::optional<GroupDraft> &list, const QList<GroupDraft> &groups) {
        return buildDish(menu, {.name = "Thali", .price = price, .categoryId = "FOOD", .priceAtBilling = atBilling, .links = {{"SALT", 1}}, .groups = groups,
                                .usesPriceList = list.has_value(), .priceList = list}).dish.value();
    };
    // Two or more prices become the first group, before the extras, and the dish price is then 0
    // even if "50" was typed. A list without a name is called Portion. A list with one price
    // leaves no group: Full gives the dish its 20000 and its RICE link. Pricing at billing drops
    // the list. Without a list, a first group whose options are all priced takes the same role.
    const struct { const char *what; Dish dish; qint64 price; QList<VariantGroup> groups; qsizetype links; } cases[] = {
        {"two prices", dishOf("50", false, priceList({half, full}), {typedExtras}), 0, {{.id = "P", .name = "Portion", .options = sizes}, extras}, 1},
        {"a named list", dishOf("", false, priceList({half, full}, " Plate "), {}), 0, {{.id = "P", .name = "Plate", .options = sizes}}, 1},
        {"one price", dishOf("", false, priceList({full}), {typedExtras}), 20000, {extras}, 2},
        {"priced at billing", dishOf("", true, priceList({half, full}), {}), 0, {}, 1},
        {"the first group", dishOf("", false, {}, {priceList({half, full}, "Size"), typedExtras}), 0, {{.id = "P", .name = "Size", .options = sizes}, extras}, 1},
        {"extras of a priced dish", dishOf("50", false, {}, {typedExtras}), 5000, {extras}, 1},
    };
    for (const auto &c : cases) {
        EXPECT_EQ(c.dish.price, c.price) << c.what;
        EXPECT_EQ(c.dish.groups, c.groups) << c.what;
        EXPECT_EQ(c.dish.links.size(), c.links) << c.what;
    }
}

TEST(DishDraft, ASinglePriceTakesEachItemOnce)
{
    // The milk of the dish and of its single price add up to one link, 0.1 + 0.2 = 0.3, instead of
    // standing there twice. As plain doubles that sum is not equal to 0.3, so rounding matters for
    // this comparison.
    const DishBuild build = buildDish(menu, draftWith([](DishDraft &draft) {
        draft.usesPriceList = true;
        draft.links = {{"milk", 0.1}, {"tea", 1}};
        draft.priceList = priceList({{.id = "O1", .price = "20", .links = {{"milk", 0.2}}}});
    }));
    EXPECT_EQ(build.dish.value().links, (QList<StockLink>{{"milk", 0.3}, {"tea", 1}}));
}

TEST(DishDraft, ListsShowPriceAndTax)
{
    // Names the first size Half and the later ones Full. The range line shows no names, so the
    // repeated ones don't matter there.
    const auto sized = [](const QList<qint64> &prices, const std::optional<QString> &unit = {}) {
        VariantGroup sizes{.id = "G", .name = "Size"};
        for (const qint64 price : prices)
            sizes.options.append({.id = QString::number(price), .name = sizes.options.isEmpty() ? "Half" : "Full", .price = price});
        return Dish{.id = "D", .name = "Thali", .categoryId = "FOOD", .unit = unit, .groups = {sizes}};
    };
    // Pricing at billing hides both the price and the unit. One or two sizes are listed by name,
    // while four shrink to a range from the lowest to the highest price, wherever these stand in
    // the list.
    const std::pair<Dish, const char *> prices[] = {
        {{.id = "D", .name = "", .categoryId = "", .price = 15000, .unit = "kg"}, "₹150 / kg"},
        {{.id = "D", .name = "", .categoryId = "", .price = 15000, .priceAtBilling = true, .unit = "kg"}, "Price at billing"},
        {sized({12000, 20000}), "Half ₹120 · Full ₹200"},
        {sized({12000}, "l"), "Half ₹120 / l"},
        {sized({20000, 10000, 40000, 30000}, "kg"), "₹100 – ₹400 / kg"},
    };
    for (const auto &[dish, line] : prices)
        EXPECT_EQ(dishPriceLine(dish, "₹"), line);

    // A dish without tax gets no line at all, rather than one with 0%.
    Dish dish = sized({});
    EXPECT_EQ(dishTaxLine(dish), std::nullopt);
    dish.tax = {.rate = 5, .inclusive = true};
    EXPECT_EQ(dishTaxLine(dish), "5% incl.");
    dish.tax = {.rate = 12.5};
    EXPECT_EQ(dishTaxLine(dish), "12.5% + tax");
}
