/*
 * Checks the short texts shown beside a cart: stock warnings by line id, what a customer owes or
 * has paid ahead, and the price label of a dish. Stock is judged over the whole cart, less what a
 * printed bill has already taken, so one line can change the note of another.
 */
#include "features/selling/cart_notes.h"
#include <gtest/gtest.h>

namespace {

Dish dish(const QString &id, const QList<StockLink> &links, const QList<VariantGroup> &groups = {})
{
    return {.id = id, .name = id, .categoryId = {}, .links = links, .groups = groups};
}

}

TEST(CartNotes, SayWhichStockTheWholeCartIsShortOf)
{
    Menu menu;
    menu.dishes.add(dish("tea", {{"milk", 0.1}, {"sugar", 0.01}}));
    menu.dishes.add(dish("shake", {{"milk", 0.3}}, {{"x", "Extra", {{"ice", "Ice cream", 0, {{"ice", 1}}}}}}));
    ById<InventoryItem> items;
    items.add({.id = "milk", .name = "Milk", .unit = "l", .qty = 0.75});
    items.add({.id = "sugar", .name = "Sugar", .unit = "kg", .qty = 2, .lowAt = 2});
    items.add({.id = "ice", .name = "Ice cream", .qty = 0});
    const auto line = [](const char *id, const char *dish, double qty, QStringList options = {}) {
        return BillLine{.id = id, .dishId = dish, .name = dish, .qty = qty, .optionIds = options};
    };
    using Notes = QHash<QString, CartNote>;
    // Sugar stands at 2, exactly its low mark, which is enough for the mild note with false. The
    // unknown dish gets no note.
    EXPECT_EQ(stockNotes({line("L1", "tea", 1), line("L2", "?", 9)}, menu, items), (Notes{{"L1", {"Sugar is running low", false}}}));
    // Milk needed is 2 × 0.1 + 2 × 0.3 + 1 × 0.3 = 1.1 of 0.75, though each line alone would fit.
    // A line shows one note: the shortage hides the low sugar on L1, and the missing ice cream
    // hides the milk on L3.
    EXPECT_EQ(stockNotes({line("L1", "tea", 2), line("L2", "shake", 2), line("L3", "shake", 1, {"ice"})}, menu, items),
              (Notes{{"L1", {"Only 0.75 l Milk left", true}}, {"L2", {"Only 0.75 l Milk left", true}}, {"L3", {"Ice cream is out of stock", true}}}));

    BillLine cooking = line("L1", "shake", 2);
    cooking.kotNo = 7;
    // The line sent to the kitchen gets no note itself, but its 0.6 still counts: with 0.3 more it
    // is 0.9, over 0.75.
    EXPECT_EQ(stockNotes({cooking, line("L2", "shake", 1)}, menu, items), (Notes{{"L2", {"Only 0.75 l Milk left", true}}}));
    EXPECT_EQ(stockNotes({line("L1", "shake", 3)}, menu, items, {line("L1", "shake", 3)}), Notes()) << "printed, and taken from the stock";
    // Only the 3 shakes beyond the printed ones need stock, and those take 0.9.
    EXPECT_EQ(stockNotes({line("L1", "shake", 6)}, menu, items, {line("L1", "shake", 3)}), (Notes{{"L1", {"Only 0.75 l Milk left", true}}}));

    Dish gone = dish("tea", {});
    gone.active = false;
    // Has the id of the first tea and takes its place in the menu.
    menu.dishes.add(gone);
    EXPECT_EQ(stockNotes({line("L1", "tea", 1), line("L2", "tea", 2), cooking}, menu, items, {line("L1", "tea", 1), line("L2", "tea", 1)}),
              (Notes{{"L2", {"Out of stock", true}}})) << "the first is on the bill already";
    // Tea is on two lines but named once.
    EXPECT_EQ(outOfStockText({line("L1", "tea", 1), line("L2", "shake", 1), line("L3", "tea", 1)}, menu), "Out of stock: tea");
}

TEST(CartNotes, SayWhatTheCustomerOwes)
{
    Cart cart{.type = OrderType::Delivery, .customer = BillCustomer{.id = "C1", .name = "Asha"}};
    // A positive balance is a debt and a negative one an advance, in hundredths: 12000 reads ₹120.
    // An address of blanks counts as none.
    const Customer owes{.id = "C1", .address = " ", .balance = 12'000}, paid{.id = "C1", .address = "12 MG Road", .balance = -5'000};
    EXPECT_EQ(customerNote(cart, owes, 40, "₹"), (CartNote{"Owes ₹120 · 40 points · No delivery address", true}));
    EXPECT_EQ(customerNote(cart, paid, 0, "₹"), (CartNote{"Advance ₹50", false}));
    EXPECT_EQ(customerNote(cart.withType(OrderType::Billing), {}, 0, "₹"), std::nullopt);
    // Without a customer on the cart there is no note, even when a customer record is passed in.
    EXPECT_EQ(customerNote({}, owes, 40, "₹"), std::nullopt);
}

TEST(CartNotes, SayWhatADishCosts)
{
    const auto sizes = [](qint64 large, qint64 small) { return QList<VariantGroup>{{"s", "Size", {{"l", "Large", large}, {"s", "Small", small}}}}; };
    const auto label = [](auto change) {
        Dish dish{.id = "d", .name = "Dal", .categoryId = {}};
        change(dish);
        return dishPriceLabel(dish, "₹");
    };
    EXPECT_EQ(label([](Dish &d) { d.price = 12000; }), "₹120");
    EXPECT_EQ(label([](Dish &d) { d.price = 45050, d.unit = "kg"; }), "₹450.50/kg");
    EXPECT_EQ(label([](Dish &d) { d.priceAtBilling = true; }), "Open price");
    EXPECT_EQ(label([](Dish &d) { d.active = false; }), "Out of stock");
    // With no price of its own, the dish shows the range of its sizes, lowest first whatever their
    // order, and one price if they are equal. With a price of its own, the options are extras and
    // don't change the label.
    EXPECT_EQ(label([&](Dish &d) { d.groups = sizes(15000, 8000); }), "₹80 – 150");
    EXPECT_EQ(label([&](Dish &d) { d.groups = sizes(8000, 8000); }), "₹80");
    EXPECT_EQ(label([&](Dish &d) { d.price = 5000, d.groups = sizes(1000, 0); }), "₹50") << "extras";
}
