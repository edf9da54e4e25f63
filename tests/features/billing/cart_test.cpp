/*
 * Checks how a cart changes as dishes, quantities, notes, discounts, customers and delivery apps
 * are set, and how it is started from a saved bill. The methods return a changed cart and leave
 * the old one alone, so the tests chain calls and derive many results from one constant cart.
 * Lines sent to the kitchen carry a KOT number, and the quantity cases turn on it: what is wanted
 * on top of a sent line goes to a line without one.
 */
#include "features/billing/cart.h"
#include <gtest/gtest.h>

namespace {

// The name doubles as the dish id, so two calls with the same name give the same dish. A kotNo of
// 0 means that the line has not been sent to the kitchen.
BillLine dish(const QString &name, double qty = 1, qint64 kotNo = 0, std::optional<QString> note = {}, std::optional<QString> unit = {})
{
    return {.id = {}, .dishId = name, .name = name, .qty = qty, .price = 1000, .kotNo = kotNo, .note = note, .unit = unit};
}

// With the ids L1, L2, …
Cart cartOf(QList<BillLine> lines)
{
    Cart cart;
    // Counting with the cart's own nextLineNo leaves it past the last id, so a line added later
    // can't get an id that is taken: after L1 to L3 comes L4.
    for (BillLine &line : lines)
        line.id = "L" + QString::number(cart.nextLineNo++);
    cart.lines = lines;
    return cart;
}

// "L1 Tea×2 KOT5 (hot)"
QStringList shown(const Cart &cart)
{
    QStringList lines;
    for (const BillLine &line : cart.lines) {
        // KOT and note appear only when set, and the price is left out, so tests about prices have
        // to compare it themselves.
        lines << line.id + ' ' + line.name + "×" + QString::number(line.qty) + (line.kotNo ? " KOT" + QString::number(line.kotNo) : QString())
                + (line.note ? " (" + *line.note + ")" : QString());
    }
    return lines;
}

BillPlatform app(double markup)
{
    return {.id = "Z1", .name = "Zomato", .terms = {.markup = markup}};
}

}

TEST(Cart, AddsWhereItBelongs)
{
    // A dish joins the last unsent line with the same dish and note, so of two Tea lines L3 grows,
    // not L1. A sent line stays as the kitchen knows it, and the new line goes right below it.
    // Weighed dishes get a line for each weighing. A KOT number on the added line is dropped, as
    // in the case with KOT 7.
    struct { QList<BillLine> before; BillLine added; QStringList after; } cases[] = {
        {{}, dish("Tea"), {"L1 Tea×1"}},
        {{dish("Tea", 0.1)}, dish("Tea", 0.2), {"L1 Tea×0.3"}},
        {{dish("Tea"), dish("Cake"), dish("Tea")}, dish("Tea"), {"L1 Tea×1", "L2 Cake×1", "L3 Tea×2"}},
        {{dish("Coffee"), dish("Tea", 1, 5), dish("Cake")}, dish("Tea"), {"L1 Coffee×1", "L2 Tea×1 KOT5", "L4 Tea×1", "L3 Cake×1"}},
        {{dish("Tea", 1, 0, "hot")}, dish("Tea"), {"L1 Tea×1 (hot)", "L2 Tea×1"}},
        {{dish("Tea")}, dish("Tea", 1, 7, "no sugar"), {"L1 Tea×1", "L2 Tea×1 (no sugar)"}},
        {{dish("Rice", 0.5, 0, {}, "kg")}, dish("Rice", 0.5, 0, {}, "kg"), {"L1 Rice×0.5", "L2 Rice×0.5"}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(shown(cartOf(c.before).add(c.added)), c.after);
}

TEST(Cart, ChangesQuantities)
{
    const Cart cart = cartOf({dish("Tea", 1.5), dish("Tea", 2, 5, "hot"), dish("Rice", 0.5, 0, {}, "kg"), dish("Rice", 1, 5, {}, "kg")});
    // Quantities are kept to three decimals, so 1.23456 becomes 1.235, while 0.0004 becomes 0 and
    // removes the line. One more of the sent L2 goes to the unsent L1, and one more by weight
    // changes nothing. orderQty takes the total wanted: with 2 sent and 5 wanted, a new line gets
    // the other 3, without the note. Removed ids aren't used again, so that line is L5 even with
    // L1 gone.
    struct { const char *what; Cart after; QStringList lines; } cases[] = {
        {"typed", cart.setQty("L2", 1.23456), {"L1 Tea×1.5", "L2 Tea×1.235 KOT5 (hot)", "L3 Rice×0.5", "L4 Rice×1 KOT5"}},
        {"typed 0", cart.setQty("L1", 0), {"L2 Tea×2 KOT5 (hot)", "L3 Rice×0.5", "L4 Rice×1 KOT5"}},
        {"next to nothing", cart.setQty("L1", 0.0004), {"L2 Tea×2 KOT5 (hot)", "L3 Rice×0.5", "L4 Rice×1 KOT5"}},
        {"one more", cart.increment("L1"), {"L1 Tea×2.5", "L2 Tea×2 KOT5 (hot)", "L3 Rice×0.5", "L4 Rice×1 KOT5"}},
        {"one more of what was sent", cart.increment("L2"), {"L1 Tea×2.5", "L2 Tea×2 KOT5 (hot)", "L3 Rice×0.5", "L4 Rice×1 KOT5"}},
        {"one more by weight", cart.increment("L3"), {"L1 Tea×1.5", "L2 Tea×2 KOT5 (hot)", "L3 Rice×0.5", "L4 Rice×1 KOT5"}},
        {"one less", cart.decrement("L1"), {"L1 Tea×0.5", "L2 Tea×2 KOT5 (hot)", "L3 Rice×0.5", "L4 Rice×1 KOT5"}},
        {"one less twice", cart.decrement("L1").decrement("L1"), {"L2 Tea×2 KOT5 (hot)", "L3 Rice×0.5", "L4 Rice×1 KOT5"}},
        {"one less by weight", cart.decrement("L4"), {"L1 Tea×1.5", "L2 Tea×2 KOT5 (hot)", "L3 Rice×0.5"}},
        {"the kitchen has two, five are wanted", cart.remove("L1").orderQty("L2", 5),
         {"L2 Tea×2 KOT5 (hot)", "L5 Tea×3", "L3 Rice×0.5", "L4 Rice×1 KOT5"}},
        {"the kitchen has a kilo, more is wanted", cart.orderQty("L4", 1.25),
         {"L1 Tea×1.5", "L2 Tea×2 KOT5 (hot)", "L3 Rice×0.5", "L4 Rice×1 KOT5", "L5 Rice×0.25"}},
        {"fewer are wanted", cart.orderQty("L2", 1), {"L1 Tea×1.5", "L2 Tea×1 KOT5 (hot)", "L3 Rice×0.5", "L4 Rice×1 KOT5"}},
        {"not sent yet", cart.orderQty("L1", 4), {"L1 Tea×4", "L2 Tea×2 KOT5 (hot)", "L3 Rice×0.5", "L4 Rice×1 KOT5"}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(shown(c.after), c.lines) << c.what;
    // An unknown id leaves the cart equal to what it was, also for orderQty and setQty, which
    // don't add a line for it.
    for (const Cart &same : {cart.increment("L9"), cart.decrement("L9"), cart.setQty("L9", 5), cart.orderQty("L9", 5), cart.remove("L9")})
        EXPECT_EQ(same, cart);
    // Sent and unsent lines both count: 1.5 + 2.
    EXPECT_EQ(cart.qtyOf("Tea"), 3.5);
}

TEST(Cart, KeepsNotesTrimmed)
{
    const Cart cart = cartOf({dish("Tea")}).setNote(" birthday ").setLineNote("L1", " hot ");
    EXPECT_EQ(cart.note, "birthday");
    EXPECT_EQ(cart.lines[0].note, "hot");
    // A blank note clears the old one, so the cart equals one that never had a note.
    EXPECT_EQ(cart.setNote("  ").setLineNote("L1", " "), cartOf({dish("Tea")}));
}

TEST(Cart, KeepsPointsBehindTheOtherDiscounts)
{
    const BillAdjust offer{.source = AdjustSource::Offer, .name = "Offer"}, points{.source = AdjustSource::Points, .name = "Points"},
        discount{.source = AdjustSource::Discount, .name = "Discount"};
    // Points are added first here and still end up last, while the other two keep the order in
    // which they were added.
    const Cart cart = Cart().addAdjust(points).addAdjust(offer).addAdjust(discount);
    EXPECT_EQ(cart.adjusts, (QList<BillAdjust>{offer, discount, points}));
    EXPECT_EQ(cart.removeAdjustAt(1).adjusts, (QList<BillAdjust>{offer, points}));
    // The list has three entries, so index 3 is past its end and nothing is removed.
    EXPECT_EQ(cart.removeAdjustAt(3), cart);
}

TEST(Cart, IsPricedForItsApp)
{
    const Cart menu = cartOf({dish("Tea")}).withTip(CartTip{.value = 500});
    // Choosing an app turns the order into a delivery, marks 1000 up to 1100 and drops the tip. As
    // long as the app is set, withTip has no effect.
    const Cart marked = menu.withPlatform(app(10));
    EXPECT_EQ(std::tuple(marked.type, marked.lines[0].price, marked.tip), std::tuple(OrderType::Delivery, 1100, std::nullopt));
    EXPECT_EQ(marked.withTip(CartTip{.value = 500}), marked);
    // Added dishes come in at the menu price and are marked up by the cart. That also lets Tea at
    // 1000 join the line that already costs 1100.
    EXPECT_EQ(marked.add(dish("Cake")).lines[1].price, 1100);
    EXPECT_EQ(shown(marked.add(dish("Tea"))), (QStringList{"L1 Tea×2"}));
    // The old markup is taken off before the new one goes on: 1100 back to 1000, then 1200, not
    // 1320.
    EXPECT_EQ(marked.withPlatform(app(20)).lines[0].price, 1200);

    Cart sent = marked;
    // The extra line is copied from one that is already marked up, so it must stay at 1100 and not
    // rise to 1210.
    sent.lines[0].kotNo = 5;
    EXPECT_EQ(sent.increment("L1").lines[1].price, 1100);

    // Without an app the order remains a delivery and gets its menu price back. A change of type,
    // below, drops the app too but leaves the price at 1100.
    const Cart without = marked.withPlatform({});
    EXPECT_EQ(std::tuple(without.type, without.lines[0].price, without.platform), std::tuple(OrderType::Delivery, 1000, std::nullopt));
    const Cart takeaway = marked.withType(OrderType::Takeaway);
    EXPECT_EQ(std::tuple(takeaway.lines[0].price, takeaway.platform), std::tuple(1100, std::nullopt));
}

TEST(Cart, GoesOnFromASavedBill)
{
    Bill bill{.id = "B1", .number = "1", .seriesLetter = "B", .type = OrderType::DineIn, .tip = BillTip{.amount = 500}};
    // Only ids made of the bill's prefix and a number count, so B10 makes 11 the next one. The
    // others must neither raise the counter nor break it, even the one whose digits don't fit in
    // 64 bits.
    for (const char *id : {"B3", "B10", "X", "K3M9XQ", "AB7", "", "L99999999999999999999"})
        bill.lines << BillLine{.id = id, .dishId = "D1", .name = "Tea"};
    const Cart cart = Cart::fromBill(bill);
    EXPECT_EQ(std::tuple(cart.type, cart.lines, cart.linePrefix, cart.nextLineNo),
              std::tuple(OrderType::DineIn, bill.lines, QString("B"), 11));
    EXPECT_EQ(cart.tip, (CartTip{.value = 500}));
    // A bill without a series letter falls back to the prefix L.
    bill.seriesLetter.clear();
    EXPECT_EQ(Cart::fromBill(bill).linePrefix, "L");
}

TEST(Cart, MakesLinesOfDishes)
{
    const auto restaurant = [](const char *settings) {
        return Restaurant{.id = "R1", .name = "Diner", .country = "IN", .role = "owner", .settings = parseJsonObject(settings)};
    };
    // The option prices add to the dish's own: 500 + 20000 + 3000 = 23500.
    const Dish pizza = Dish::fromJson("D1", parseJsonObject(R"({"n":"Pizza","p":500,"tx":{"r":5,"i":1},
        "vg":[{"o":[{"id":"S","n":"Small","p":10000},{"id":"L","n":"Large","p":20000}]},{"o":[{"id":"C","n":"Cheese","p":3000}]}]})"));
    const BillLine expected{.id = "", .dishId = "D1", .name = "Pizza", .qty = 1, .price = 23500, .taxRate = 5, .taxInclusive = true,
                            .optionIds = {"L", "C"}, .variant = "Large, Cheese"};
    // Options are listed in the order of the dish's groups, not as they were picked, and an id
    // that the dish no longer has is skipped.
    EXPECT_EQ(lineForDish(pizza, restaurant(R"({"tx":{"on":1}})"), {.optionIds = {"C", "GONE", "L"}}), expected);

    // A price that is passed in replaces the dish's 500. With tax not switched on in the settings,
    // the dish's own 5% is ignored.
    const BillLine plain = lineForDish(pizza, restaurant("{}"), {.price = 700, .qty = 1.23456});
    EXPECT_EQ(std::tuple(plain.qty, plain.price, plain.taxRate, plain.taxInclusive, plain.variant),
              std::tuple(1.235, 700, 0.0, false, std::nullopt));
}

TEST(Cart, AnotherCustomersPointsDoNotPayForIt)
{
    const BillAdjust points{.source = AdjustSource::Points, .value = 10000, .name = "Points", .id = "P100"}, staff{.percent = true, .value = 10, .name = "Staff"};
    const Cart cart{.adjusts = {staff, points}, .customer = BillCustomer{"a", "Asha"}};
    // The id decides whether it is the same customer, so a changed name keeps the points. Another
    // id or no customer takes them off and leaves the staff discount.
    EXPECT_EQ(cart.withCustomer(BillCustomer{"a", "Asha Rao"}).adjusts, cart.adjusts);
    EXPECT_EQ(cart.withCustomer(BillCustomer{"b", "Ravi"}).adjusts, QList{staff});
    EXPECT_EQ(cart.withCustomer({}).adjusts, QList{staff});
}

TEST(Cart, AsksWhatADishNeeds)
{
    const auto prompt = [](const char *json) { return promptFor(Dish::fromJson("D1", parseJsonObject(json))); };
    // A group without options asks for nothing. When several prompts could apply, variants come
    // before an open price, and an open price before a weight.
    EXPECT_EQ(prompt(R"({"p":5,"vg":[{"o":[]}]})"), DishPrompt::None);
    EXPECT_EQ(prompt(R"({"su":"kg"})"), DishPrompt::Weight);
    EXPECT_EQ(prompt(R"({"su":"kg","pb":1})"), DishPrompt::Price);
    EXPECT_EQ(prompt(R"({"pb":1,"vg":[{"o":[]},{"o":[{}]}]})"), DishPrompt::Variants);
}
