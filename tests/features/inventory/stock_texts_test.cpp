/*
 * Checks the words and numbers that the stock screens show, and how the stock list is sorted,
 * filtered and valued. Most tests walk through a table of cases, in which each row holds an input
 * and the exact text expected for it. The cases share a fixed date and one milk item, whose
 * amounts and expiry vary, so that each expected text can be worked out by hand. Money is in
 * paise: a cost of 6000 is ₹60 for a litre.
 */
#include "features/inventory/stock_texts.h"
#include "features/inventory/stock_list.h"
#include "features/menu/menu_models.h"
#include <gtest/gtest.h>

using enum StockAction;
using enum StockTagTone;

namespace {

// A fixed day keeps the expected dates true whenever the tests run. 2026 has no 29 February, so
// three days earlier is 28 Feb.
const QDate today(2026, 3, 3);

// Days left count from the fixed day, and may be negative for an item that has expired; without
// them the item has no expiry at all. An alert level of 0 stands for no alert.
InventoryItem milk(double qty, double lowAt, std::optional<int> daysLeft = {}, qint64 cost = 6000)
{
    return {.id = "milk", .name = "Milk", .unit = "l", .qty = qty, .cost = cost, .lowAt = lowAt, .expiry = daysLeft ? std::optional(today.addDays(*daysLeft)) : std::nullopt};
}

// The link holds the id that milk() gives, so the two must change together. The name serves as the
// id too, which keeps several dishes apart in one menu.
Dish dishUsing(const QString &name)
{
    return {.id = name, .name = name, .categoryId = {}, .links = {{"milk", 0.25}}};
}

}

TEST(StockTexts, ARowSaysWhatToDoFirst)
{
    // What to buy fills up to twice the alert level: 5 × 2 − 2 = 8 l, and 11 l when stock stands
    // at −1. The row's tag goes by urgency: negative stock, then expired, then low, then expiring
    // soon. An item with nothing left isn't tagged as expired, as there is nothing to throw away,
    // so 0 l gives "Buy 10 l". Stock equal to the alert level is already low. Seven days left
    // still earn a tag; with eight the row goes back to its alert level.
    const struct {
        InventoryItem item;
        std::optional<StockTag> tag;
        const char *line, *level;
        std::optional<StockTag> expiry;
    } cases[] = {
        {milk(-1, 5, -1), StockTag{"Negative"}, "₹60 / l · Expires 2 Mar", "Low: buy 11 l", StockTag{"Expired 1 d ago"}},
        {milk(2, 5, -3), StockTag{"Expired"}, "₹60 / l · Expires 28 Feb", "Low: buy 8 l", StockTag{"Expired 3 d ago"}},
        {milk(0, 5, -3), StockTag{"Buy 10 l", StockTagTone::Warning}, "₹60 / l · Expires 28 Feb", "Low: buy 10 l", StockTag{"Expired 3 d ago"}},
        {milk(2, 5, 1), StockTag{"Buy 8 l", Warning}, "₹60 / l · Expires 4 Mar", "Low: buy 8 l", StockTag{"Expires 4 Mar · 1 d"}},
        {milk(5, 5), StockTag{"Buy 5 l", Warning}, "₹60 / l · Alert at 5 l", "Low: buy 5 l", {}},
        {milk(6, 5, 0), StockTag{"Today"}, "₹60 / l · Expires 3 Mar", "Alert at 5 l", StockTag{"Expires 3 Mar · 0 d"}},
        {milk(6, 0, 1), StockTag{"Tomorrow"}, "₹60 / l · Expires 4 Mar", "", StockTag{"Expires 4 Mar · 1 d"}},
        {milk(6, 0, 7, 0), StockTag{"7 d left"}, "Expires 10 Mar", "", StockTag{"Expires 10 Mar · 7 d"}},
        {milk(6, 5, 8), {}, "₹60 / l · Alert at 5 l", "Alert at 5 l", StockTag{"Expires 11 Mar", Plain}},
        {milk(0, 0, {}, 0), {}, "", "", {}},
    };
    // The case's line is printed on failure because it tells most rows apart.
    for (const auto &c : cases) {
        EXPECT_EQ(inventoryRowTag(c.item, today), c.tag) << c.line;
        EXPECT_EQ(inventoryRowLine(c.item, "₹", today), c.line);
        EXPECT_EQ(stockLevelText(c.item), c.level);
        EXPECT_EQ(expiryTag(c.item, today), c.expiry) << c.line;
    }
}

TEST(StockTexts, ASavedNumberIsToldBefore)
{
    // The third item costs nothing, which shows that no amount of money is written without a
    // price.
    const InventoryItem low = milk(2.4, 5), plenty = milk(12, 5), free = milk(3, 0, {}, 0);
    // Stock in is priced with the cost passed in: 4 × 2550 = 10200, so ₹102. Wastage takes the
    // item's own cost instead, 3 × 6000 = ₹180, whatever is passed. It may bring stock below zero,
    // 2.4 − 3 = −0.6. A count previews the difference from stock and not the new stock, and it
    // alone accepts 0, since an empty shelf is a valid count. "nan" must be refused although
    // number parsers may read it.
    const struct {
        StockAction action;
        InventoryItem item;
        const char *typed;
        qint64 cost;
        const char *error, *preview, *save;
    } cases[] = {
        {StockIn, low, "4", 2550, "", "6.4 l · ₹102 spent", "Add 4 l"},
        {StockIn, free, " 0.5 ", 0, "", "3.5 l", "Add 0.5 l"},
        {StockIn, low, "0", 2550, "Enter a quantity", "", "Save"},
        {StockIn, low, "", 2550, "Enter a quantity", "", "Save"},
        {Waste, low, "3", 9900, "", "-0.6 l · ₹180 lost", "Record 3 l wastage"},
        {Waste, low, "-1", 0, "Enter a quantity", "", "Save"},
        {Waste, low, "nan", 0, "Enter a quantity", "", "Save"},
        {Count, free, "0", 0, "", "-3 l", "Save count"},
        {Count, low, "2.5", 0, "", "+0.1 l", "Save count"},
        {Count, low, "2.4", 0, "", "0 l", "Save count"},
        {Count, low, ".", 0, "Enter a quantity", "", "Save count"},
    };
    // The error is found from the raw text, while the preview and the label get the parsed number.
    // Both must therefore cope with what typedQty returns for text that is no quantity.
    for (const auto &c : cases) {
        EXPECT_EQ(stockQtyError(c.action, c.typed), c.error) << c.typed;
        EXPECT_EQ(stockPreview(c.action, c.item, typedQty(c.typed), c.cost, "₹"), c.preview) << c.typed;
        EXPECT_EQ(stockSaveLabel(c.action, c.item, typedQty(c.typed)), c.save) << c.typed;
    }
    // Stock in starts with the suggested amount, 5 × 2 − 2.4 = 7.6, or empty when stock is above
    // the alert level. A count starts with the present stock, and wastage with nothing.
    const struct { StockAction action; InventoryItem item; const char *title, *help, *start; } starts[] = {
        {StockIn, low, "Add milk", "In stock 2.4 l · suggested buy 7.6 l", "7.6"},
        {StockIn, plenty, "Add milk", "In stock 12 l", ""},
        {Waste, low, "Wastage · Milk", "In stock 2.4 l", ""},
        {Count, low, "Count milk", "Enter what you physically counted. Stock becomes this number; sales on other devices are taken into account.", "2.4"},
    };
    for (const auto &c : starts)
        EXPECT_EQ(std::tuple(stockActionTitle(c.action, c.item), stockActionHelp(c.action, c.item), stockStartQty(c.action, c.item)), std::tuple(c.title, c.help, c.start));
    // The suggested amount comes first, then 1, 5 and 10 until there are three. A suggestion of 5
    // isn't offered twice, so 10 takes the free place.
    EXPECT_EQ(stockQuickQtys(milk(5, 5)), (QList<double>{5, 1, 10}));
    EXPECT_EQ(stockQuickQtys(low), (QList<double>{7.6, 1, 5}));
    EXPECT_EQ(stockQuickQtys(plenty), (QList<double>{1, 5, 10}));
}

TEST(StockTexts, ACountTellsWhatIsMissing)
{
    // The value is the difference times the cost, −4 × 5000 = −20000 paise. The text names money
    // for a loss but not for a gain, though the value of +0.5 l is still 2500. 0.1 + 0.2 is
    // slightly more than 0.3 in a double, so the comparison needs a tolerance or a sound count
    // would show a difference.
    const struct { double stock, counted; qint64 cost; const char *text; qint64 value; } cases[] = {
        {4, 0, 5000, "-4 l · ₹200", -20000}, {4, 4, 5000, "Matches", 0}, {0.3, 0.1 + 0.2, 5000, "Matches", 0}, {4, 4.5, 5000, "+0.5 l", 2500}, {4, 3, 0, "-1 l", 0}};
    for (const auto &c : cases) {
        EXPECT_EQ(countRowDiff(milk(c.stock, 0, {}, c.cost), c.counted, "₹"), c.text);
        EXPECT_EQ(countValueDiff(milk(c.stock, 0, {}, c.cost), c.counted), c.value) << c.text;
    }
}

TEST(StockTexts, NamesAreGivenOnceAndShortened)
{
    // Names are compared without regard to case. A deleted item gives its name free, and an item
    // that is being edited, here "a", doesn't clash with itself.
    ById<InventoryItem> items;
    items.add({.id = "a", .name = "Cheese"});
    items.add({.id = "b", .name = "Ghee", .deleted = true});
    EXPECT_EQ(itemNameError(items, "", ""), "Give the item a name");
    EXPECT_EQ(itemNameError(items, "CHEESE", ""), "There is already an item called CHEESE");
    EXPECT_EQ(itemNameError(items, "CHEESE", "a"), "");
    EXPECT_EQ(itemNameError(items, "Ghee", ""), "");

    // Two words give a letter each, one word its first two letters, and a blank name a question
    // mark. A leading number is passed over when a word follows it. In the Hindi name the vowel
    // sign isn't taken as a letter.
    const struct { const char *name, *initials; } cases[] = {{"Paneer tikka", "PT"}, {"cheese", "CH"}, {"Q", "Q"}, {"  ", "?"}, {"7up", "7"}, {"500 ml bottles", "ML"}, {"आटा", "आट"}};
    for (const auto &c : cases)
        EXPECT_EQ(itemInitials(c.name), c.initials);
}

TEST(StockTexts, DishesThatUseAnItemAreNamedBeforeItGoes)
{
    Menu menu;
    EXPECT_EQ(itemDeleteMessage(menu, milk(1, 0)), "Its history is kept.");
    menu.dishes.add(dishUsing("Chai"));
    EXPECT_EQ(itemDeleteMessage(menu, milk(1, 0)), "1 dish uses it (Chai). Their orders will stop taking this stock. Its history is kept.");
    // With Chai there are now four dishes. The count stays exact while the names stop after three.
    for (const char *name : {"Coffee", "Kheer", "Lassi"})
        menu.dishes.add(dishUsing(name));
    EXPECT_EQ(itemDeleteMessage(menu, milk(1, 0)), "4 dishes use it (Chai, Coffee, Kheer…). Their orders will stop taking this stock. Its history is kept.");
    // A prepared item can use milk as well, through its recipe. The menu is empty here, so the
    // message can come from the recipe alone.
    ById<InventoryItem> made;
    made.add({.id = "paneer", .name = "Paneer", .recipe = {{milk(1, 0).id, 5}}});
    EXPECT_EQ(itemDeleteMessage(Menu(), milk(1, 0), made), "1 prep recipe uses it (Paneer). Production will leave it out. Its history is kept.");
    EXPECT_EQ(usedByText(dishUsing("Chai"), milk(1, 0)), "Chai · 0.25 l");
    // A dish without a link to the item is given by its name, with no quantity.
    EXPECT_EQ(usedByText({.id = "x", .name = "Set meal", .categoryId = {}}, milk(1, 0)), "Set meal");

    ById<InventoryItem> items;
    items.add(milk(1, 0));
    // A tiny quantity must neither be rounded to 0 nor be written with an exponent. When the item
    // can't be found its unit is unknown too, so the number stands alone.
    EXPECT_EQ(recipeText({"milk", 0.00001}, items), "Milk · 0.00001 l");
    EXPECT_EQ(recipeText({"gone", 0.8}, items), "Deleted item · 0.8");
}

TEST(StockTexts, HistoryTellsWhoWhenAndWhy)
{
    // Five past midnight is close to the change of day, so "Yesterday" must come from the calendar
    // date and not from the hours gone by.
    const qint64 at = QDateTime(today, QTime(0, 5)).toMSecsSinceEpoch(), day = 24 * 3600 * 1000;
    // This line belongs to another item and must not be added to milk's amount. A move that holds
    // nothing else reads "0 l" for milk.
    const MoveLine other{.itemId = "rice", .qty = 9, .unit = "kg"};
    // The detail joins time, person and note, and leaves out what is empty. History writes a real
    // minus sign, unlike the hyphen in the previews. The last field is true for the gain of 0.5 l,
    // and false for a loss or for no change.
    const struct { StockMove move; MoveText text; } cases[] = {
        {{.id = "1", .type = MoveType::Waste, .at = at, .byName = "Asha", .lines = {other, {.itemId = "milk", .qty = -0.8, .unit = "l"}}, .note = "Fridge was open", .reason = WasteReason::Spoiled},
         {"Wastage · Spoiled", "Today, 12:05 am · Asha · Fridge was open", "−0.8 l", false}},
        {{.id = "2", .type = MoveType::Adjust, .at = at - day, .lines = {{.itemId = "milk", .qty = 0.5, .unit = "l", .counted = 3}}}, {"Stock count", "Yesterday, 12:05 am · counted 3 l", "+0.5 l", true}},
        {{.id = "3", .type = MoveType::StockIn, .at = at - 3 * day, .lines = {other}}, {"Stock in", "28 Feb, 12:05 am", "0 l", false}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(moveText(c.move, milk(3, 0), today), c.text) << c.text.detail.toStdString();
}

TEST(StockList, ShowsWhatIsWantedByName)
{
    const QList<InventoryItem> items{{.id = "1", .name = "soy milk", .qty = 2.5, .cost = 4000}, {.id = "2", .name = "Kitchen roll", .qty = 0, .lowAt = 0},
                                     {.id = "3", .name = "Cheese", .qty = 5, .lowAt = 5}, {.id = "4", .name = "Milk powder", .qty = -3, .cost = 9900, .expiry = today.addDays(7)},
                                     {.id = "6", .name = "Yeast", .qty = 1, .cost = 0, .expiry = today},
                                     {.id = "5", .name = "Old milk", .qty = 9, .cost = 9900, .lowAt = 99, .expiry = today, .deleted = true}};
    // The found ids are joined in the order of the names, which ignores case. "CHE" is found
    // inside Kitchen roll too, and the search is trimmed. Kitchen roll has nothing left but no
    // alert level, so it isn't low. Milk powder expires in seven days, yet with −3 in stock there
    // is nothing that could expire. Search and filter must both match.
    const struct { const char *search; InventoryFilter filter; QString found; } cases[] = {
        {"", InventoryFilter::All, "32416"}, {"  CHE ", InventoryFilter::All, "32"}, {" MILK ", InventoryFilter::All, "41"},
        {"", InventoryFilter::Low, "3"}, {"", InventoryFilter::Expiring, "6"}, {"soy", InventoryFilter::Expiring, ""}};
    const StockPointers byName = stockByName(items);
    for (const auto &c : cases) {
        QString found;
        for (const InventoryItem *item : filterStock(byName, c.search, c.filter, today))
            found += item->id;
        EXPECT_EQ(found, c.found) << c.search;
    }
    // Soy milk alone counts, 2.5 × 4000 = 10000. Negative stock must not lower the total, nor
    // deleted stock raise it.
    EXPECT_EQ(stockValue(byName), 10000);
}
