#include "journeys/asking_page.h"
#include "core/db/app_database.h"
#include "core/money/money.h"
#include "features/data/records.h"
#include "windows/pages/counter/dialogs/counter_dialogs.h"

namespace {

class CounterDialogs : public AskingPage {
protected:
    template <class Store>
    void store(Store write) { waitFor(till.providers.get<AppDatabase>()->transaction(write)); }
    template <class Value>
    Value stored(Value (*read)(Tx &, const QString &)) { return waitFor(till.providers.get<AppDatabase>()->transaction([=](Tx &tx) { return read(tx, "R1"); })); }

    const Restaurant restaurant{.id = "R1", .name = "Spice Route", .country = "IN", .role = "owner", .settings = {}};
};

const VariantGroup size{.id = "g1", .name = "Size", .options = {{.id = "half", .name = "Half", .price = 8000}, {.id = "full", .name = "Full", .price = 12000}}};
const VariantGroup extra{.id = "g2", .name = "Extra", .options = {{.id = "cheese", .name = "Cheese", .price = 2000}, {.id = "less", .name = "No bread", .price = -9000}}};

// "Half, Cheese ×1.5 ₹100"
std::string shown(const std::optional<BillLine> &line)
{
    return line ? (line->variant.value_or("-") + " ×" + qtyText(line->qty) + " " + formatPaise(line->price, "₹")).toStdString() : "nothing";
}

}

TEST_F(CounterDialogs, APriceIsTypedOverTheMenus)
{
    const struct { const char *typed; std::optional<qint64> price; } cases[] = {
        {"12.5", 1250}, {"0.01", 1}, {"1,250", 125000}, {"12.345", 1234}, {"12a", 1200}, {"10000000", 1'000'000'000},
        {"0", {}}, {"10000000.01", {}}, {"", 4000},
    };
    for (const auto &[typed, price] : cases) {
        const auto act = [&] {
            person.sees("Price");
            person.type(typed);
            person.press("Return");
            if (!price)
                person.press("Escape");
        };
        EXPECT_EQ(answer(askAmount(page, "Fish of the day", "₹", 4000), act), price) << typed;
    }
}

TEST_F(CounterDialogs, AQuantityHasThreeDecimals)
{
    EXPECT_EQ(answer(askQuantity(page, "Rice", "kg"), [&] { person.sees("Quantity (kg)"); person.type("1.2345"); person.click("Add"); }), 1.234);
    EXPECT_EQ(answer(askQuantity(page, "Rice", "kg", 2), [&] { person.click("Update"); }), 2);
}

TEST_F(CounterDialogs, ATextIsTypedOrPutTogetherFromSuggestions)
{
    const TextQuestion note{.title = "Tea", .label = "Note", .initial = "less spicy", .suggestions = {"No onion", "Less Spicy", "Please serve it after the main course"}, .appends = true};
    const auto choose = [&] {
        person.click("No onion");
        person.click("Less Spicy");
        person.press("Return");
    };
    EXPECT_EQ(answer(askText(page, note), choose), "less spicy, No onion");
    const auto cut = [&] {
        person.click("Please serve it after the main course");
        person.click("Save");
    };
    EXPECT_EQ(answer(askText(page, note), cut), "less spicy, Please serve it after the ma");
    const auto type = [&] {
        person.fill("Points", "  ");
        person.press("Return");
        person.type("40   in all ");
        person.press("Return");
    };
    EXPECT_EQ(answer(askText(page, {.title = "Points", .label = "Points", .action = "Use", .suggestions = {"120"}}), type), "40 in all");
}

TEST_F(CounterDialogs, ADishAsksOnlyWhatItNeeds)
{
    const Dish tea{.id = "d", .name = "Tea", .categoryId = {}, .price = 1500}, sweets{.id = "d", .name = "Kaju katli", .categoryId = {}, .price = 90000, .unit = "kg"};
    const Dish fish{.id = "d", .name = "Fish", .categoryId = {}, .price = 4000, .priceAtBilling = true, .unit = "kg"};
    const Dish biryani{.id = "d", .name = "Biryani", .categoryId = {}, .groups = {size, {.id = "g0", .name = "Nothing"}, extra}};
    const Dish thali{.id = "d", .name = "Thali", .categoryId = {}, .price = 5000, .priceAtBilling = true, .unit = "kg", .groups = {extra}};
    const struct { const char *what; const Dish &dish; std::function<void()> act; const char *line; } cases[] = {
        {"nothing", tea, [] {}, "- ×1 ₹15"},
        {"weight", sweets, [&] { person.sees("Quantity (kg)"); person.type("0.25"); person.press("Return"); }, "- ×0.25 ₹900"},
        {"price and weight", fish, [&] { person.sees("Price"); person.press("Return"); person.sees("Quantity (kg)"); person.type("2"); person.press("Return"); }, "- ×2 ₹40"},
        {"no weight", fish, [&] { person.sees("Price"); person.press("Return"); person.sees("Quantity (kg)"); person.press("Escape"); }, "nothing"},
        {"the first size", biryani, [&] { person.sees("Add · ₹80"); person.press("Return"); }, "Half ×1 ₹80"},
        {"by keyboard", biryani, [&] { person.sees("Half"); person.press("Down"); person.press("Space"); person.press("Down"); person.press("Space"); person.press("Return"); }, "Full, Cheese ×1 ₹140"},
        {"by mouse", biryani, [&] { person.click("Full"); person.click("Full"); person.click("Cheese"); person.click("Cheese"); person.click("Add · ₹120"); }, "Full ×1 ₹120"},
        {"options worth more than the size", biryani, [&] { person.click("No bread"); person.sees("Add · -₹10"); person.press("Return"); person.click("Full"); person.click("Add · ₹30"); }, "Full, No bread ×1 ₹30"},
        {"all of it", thali, [&] {
            person.click("Cheese");
            person.hold(Qt::Key_Return);          // asks for the price, and doesn't take the menu's unseen
            person.type("60");
            person.press("Return");
            person.sees("Quantity (kg)");
            person.press("Escape");
            person.click("Add · ₹80");
            person.sees("Quantity (kg)");
            person.type("2");
            person.press("Return");
        }, "Cheese ×2 ₹80"},
        {"closed", thali, [&] { person.click("Enter price"); person.sees("Price"); person.press("Escape"); person.click("Close"); }, "nothing"},
    };
    for (const auto &[what, dish, act, line] : cases)
        EXPECT_EQ(shown(answer(askDish(page, dish, restaurant), act)), line) << what;
}

TEST_F(CounterDialogs, ADiscountIsOneClickOrANumber)
{
    const Restaurant withPresets = restaurant.withSettings({{"dc", {{"d1", {{"n", "Staff"}, {"v", 50}}}}}, {"ch", {{"c1", {{"n", "Packing"}, {"a", "f"}, {"v", 20}}}}}});
    const auto discount = AdjustSource::Discount, charge = AdjustSource::Charge;
    const struct { AdjustSource source; std::function<void()> act; BillAdjust adjust; } cases[] = {
        {discount, [&] { person.sees("Percent"); person.type("10"); person.press("Return"); }, {.source = discount, .percent = true, .value = 10, .name = "Discount"}},
        {discount, [&] { person.click("Staff · 50.0%"); }, {.source = discount, .percent = true, .value = 50, .name = "Staff", .id = "d1"}},
        {discount, [&] {
            person.fill("Reason (e.g. Regular customer)", " Old   friend ");
            person.click("Percent");
            person.press("Return");
            person.sees("Enter an amount.");
            person.fill("Percent", "100.5");
            person.press("Return");
            person.sees("A percentage is 100 at most.");
            person.click("Amount ₹");
            person.seesNo("A percentage is 100 at most.");
            person.press("Return");
        }, {.source = discount, .value = 10050, .name = "Old friend"}},
        {charge, [&] { person.click("Service 10%"); }, {.source = charge, .percent = true, .value = 10, .name = "Service charge"}},
        {charge, [&] { person.click("Packing · ₹20"); }, {.source = charge, .value = 2000, .name = "Packing", .id = "c1"}},
        {charge, [&] { person.click("Tip"); person.type("20"); person.press("Return"); }, {.source = charge, .value = 2000, .name = "Tip"}},
    };
    for (const auto &[source, act, adjust] : cases)
        EXPECT_EQ(answer(askAdjust(page, withPresets, source), act), adjust) << adjust.name.toStdString();
}

TEST_F(CounterDialogs, ATableIsPickedWhateverGoesOnThere)
{
    store([](Tx &tx) {
        putDoc(tx, "R1", "floor", "floor", R"({"s":{"H":{"n":"Hall"},"G":{"n":"Garden"}},"t":{"a":{"n":"T1","s":"H","c":4},"b":{"n":"T2","s":"H"},"c":{"n":"T3","s":"H"}}})", {.seq = 1});
        putDoc(tx, "R1", "run", "a", R"({"o":5,"k":[]})", {.seq = 1});
        putDoc(tx, "R1", "run", "b", R"({"to":"a"})", {.seq = 1});
    });
    const auto watch = [&] {
        person.sees("T1, Running");
        person.sees("T3, Free");
        person.seesNo("GARDEN");
        store([](Tx &tx) { deleteDoc(tx, "R1", "run", "a"); });
        person.sees("T1, 4 seats");
        person.click("T2, With T1");
    };
    EXPECT_EQ(answer(askTable(page, "R1"), watch), "b");
    EXPECT_EQ(answer(askTable(page, "R1"), [&] { person.sees("T3, Free"); person.press("Right"); person.press("Right"); person.press("Return"); }), "c");
    EXPECT_EQ(answer(askTable(page, "R1"), [&] { person.sees("T3, Free"); person.press("Escape"); }), std::nullopt);
}

TEST_F(CounterDialogs, ANewCustomerIsAddedOnce)
{
    const auto wrong = [&] {
        person.click("Add customer");
        person.sees("Enter the customer’s name");
        person.sees("Enter a phone number (6–15 digits)");
        person.fill("Name", " Asha   Kulkarni ");
        person.fill("Phone", "98765 (43) 210");
        person.press("Return");
        person.press("Return");
    };
    const std::optional<Customer> asha = answer(askNewCustomer(page, "R1", {}, "12345"), wrong);
    ASSERT_TRUE(asha);
    EXPECT_EQ(asha->name, "Asha Kulkarni");
    EXPECT_EQ(asha->phone, "9876543210");
    EXPECT_EQ(stored(allRecords<Customer>).size(), 1);

    const auto same = [&] {
        person.sees("Phone");
        person.type("9876543210");               // the number has the focus when the name is known
        person.press("Return");
        person.sees("Asha Kulkarni has this number");
        person.press("Escape");
        person.seesNo("Asha Kulkarni has this number");
        person.press("Escape");
    };
    EXPECT_EQ(answer(askNewCustomer(page, "R1", "Ravi"), same), std::nullopt);
    EXPECT_EQ(stored(allRecords<Customer>).size(), 1);
    const auto anyway = [&] { person.click("Add customer"); person.click("Add anyway"); };
    EXPECT_TRUE(answer(askNewCustomer(page, "R1", "Ravi", "98765 43210"), anyway));
    EXPECT_EQ(stored(allRecords<Customer>).size(), 2);
}
