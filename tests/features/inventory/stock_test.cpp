/*
 * Checks the data types beneath the stock features without a database: how an item is stored and
 * when it should be bought, how a move from the server is read, and how sold dishes become stock
 * used. The usage tests go from a menu's links to totals per item, and then to the difference
 * between two such totals.
 */
#include "features/data/inventory_item.h"
#include "features/data/stock_move.h"
#include "features/inventory/stock_usage.h"
#include "features/menu/menu_models.h"
#include <gtest/gtest.h>

namespace {

BillLine sold(const char *dish, double qty, QStringList options = {})
{
    return {.id = "L1", .dishId = dish, .name = dish, .qty = qty, .optionIds = std::move(options)};
}

std::optional<StockMove> move(std::string_view json) { return StockMove::fromJson(parseJson(json).value()); }

}

TEST(InventoryItem, IsStoredInShort)
{
    // Writing is compared as text, so the order of the keys counts too.
    const char *text = R"({"n":"Dough","u":"kg","c":4550,"lo":2.5,"ex":"2025-06-01","sp":"s1","img":"i1","rc":[["flour",0.6]],"q":-1.25,"del":1})";
    const InventoryItem dough{.id = "d", .name = "Dough", .unit = "kg", .qty = -1.25, .cost = 4550, .lowAt = 2.5, .expiry = QDate(2025, 6, 1),
                              .supplierId = "s1", .image = "i1", .recipe = {{"flour", 0.6}}, .deleted = true};
    EXPECT_EQ(InventoryItem::fromRow("d", parseJsonObject(text)), dough);
    EXPECT_EQ(writeJson(dough.toRow()), text);

    // Recipe amounts keep six decimals, so 0.00012345 is read back as 0.000123.
    const InventoryItem rich{.id = "r", .recipe = {{"saffron", 0.00012345}}};
    EXPECT_EQ(InventoryItem::fromRow("r", parseJsonObject(writeJson(rich.toRow()))).recipe.value(0).qty, 0.000123) << "very little is not nothing";

    // Values of the wrong kind are treated as absent: the date, the amount given as text and the
    // link without one all go. Name and unit are written even so.
    const InventoryItem bare = InventoryItem::fromRow("d", parseJsonObject(R"({"ex":"soon","rc":[["flour","0.6"],["salt"]],"lo":0,"del":0})"));
    EXPECT_EQ(bare, InventoryItem{.id = "d"});
    EXPECT_EQ(writeJson(bare.toData()), R"({"n":"","u":"pcs"})");
}

TEST(InventoryItem, TellsWhenToBuy)
{
    // At or below lowAt, the advice is to fill up to twice that level: 2 × 5 - 2 = 8. Just above
    // it, or without a level, it is 0.
    const struct { double lowAt, qty, buy; } cases[] = {{5, 2, 8}, {5, 5, 5}, {5, 5.001, 0}, {0, -3, 0}, {0.3, 0.1, 0.5}};
    for (const auto &c : cases)
        EXPECT_EQ((InventoryItem{.id = "i", .qty = c.qty, .lowAt = c.lowAt}).suggestedBuy(), c.buy);

    const QDate today(2025, 6, 1);
    const InventoryItem milk{.id = "m", .expiry = today.addDays(7)};
    EXPECT_EQ(milk.daysToExpiry(today), 7);
    // Exactly seven days still counts as soon, eight doesn't, and an item past its date stays on
    // the list.
    EXPECT_TRUE(milk.expiringSoon(today));
    EXPECT_TRUE(milk.expiringSoon(today.addDays(9)));
    EXPECT_FALSE(milk.expiringSoon(today.addDays(-1)));
    EXPECT_FALSE((InventoryItem{.id = "m"}).expiringSoon(today));
    // -0.5 × 999 is -499.5, rounded away from zero.
    EXPECT_EQ((InventoryItem{.id = "m", .qty = -0.5, .cost = 999}).value(), -500);
}

TEST(StockMove, ReadsTheServersHistory)
{
    // A time in seconds is turned into milliseconds, while the next move's, already in
    // milliseconds, stays as it is. The line without a quantity is dropped.
    EXPECT_EQ(move(R"({"id":"m1","t":"waste","at":1717225200,"by":{"name":"Asha"},"l":[["milk",-2,null,"Milk","l"],["milk"]],"nt":"fridge","rs":"spoiled"})"),
              (StockMove{.id = "m1", .type = MoveType::Waste, .at = 1717225200000, .byName = "Asha", .lines = {{.itemId = "milk", .qty = -2, .unit = "l"}},
                         .note = "fridge", .reason = WasteReason::Spoiled}));
    // Here "by" is plain text instead of an object, so no name is taken from it.
    EXPECT_EQ(move(R"({"t":"adj","at":1717225200000,"by":"Asha","l":[["milk",2,450,"Milk","l",12]]})"),
              (StockMove{.id = "", .type = MoveType::Adjust, .at = 1717225200000, .lines = {{.itemId = "milk", .qty = 2, .unit = "l", .counted = 12}}}));
    EXPECT_EQ(move(R"({"t":"melted","at":1717225200})"), std::nullopt);
    EXPECT_EQ(move(R"({"t":"in","at":"now"})"), std::nullopt);
    EXPECT_EQ(moveTypeSign(MoveType::Returned), -1);
    EXPECT_EQ(moveTypeSign(MoveType::Production), 0);
    EXPECT_EQ(moveTypeLabel(MoveType::Voided) + '/' + moveTypeCode(MoveType::Voided), "Bill void/void");
}

TEST(StockUsage, FollowsTheMenusLinks)
{
    Menu menu;
    menu.dishes.add({.id = "biryani", .name = "Biryani", .categoryId = "c", .links = {{"rice", 0.2}, {"", 5}}});
    menu.dishes.add({.id = "pizza", .name = "Pizza", .categoryId = "c", .links = {{"flour", 0.1}}, .groups = {{.id = "g", .name = "Base", .options = {
        {.id = "thin", .name = "No base", .links = {{"flour", -0.1}}}, {.id = "cheese", .name = "Cheese", .links = {{"cheese", 0.125}}}}}}});

    // Both biryani lines add up: 0.2 × 3 = 0.6. The link without an item and the unknown dish are
    // skipped.
    EXPECT_EQ(stockUsage({sold("biryani", 2), sold("biryani", 1), sold("gone", 4)}, menu), (StockUse{{"rice", 0.6}}));
    // "No base" takes 0.1 flour off for each pizza, which leaves 0, so flour isn't listed. Cheese
    // chosen twice counts once: 3 × 0.125 = 0.375.
    EXPECT_EQ(stockUsage({sold("pizza", 3, {"cheese", "thin", "cheese", "other"})}, menu), (StockUse{{"cheese", 0.375}}));
}

TEST(StockUsage, ComparesABillWithWhatItWas)
{
    EXPECT_EQ(stockDiff({{"A", 1}, {"B", 2}}, {{"B", 2.5}, {"C", 1}}), (StockDiff{.more = {{"B", 0.5}, {"C", 1}}, .less = {{"A", 1}}}));
    // 0.1 + 0.2 isn't exactly 0.3 as a double, and such a remainder must not count as a change.
    EXPECT_EQ(stockDiff({{"A", 0.3}}, {{"A", 0.1 + 0.2}}), StockDiff());
}
