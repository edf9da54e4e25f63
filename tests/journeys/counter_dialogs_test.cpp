#include "journeys/asking_page.h"
#include "windows/pages/counter/dialogs/counter_dialogs.h"

namespace {

class CounterDialogs : public AskingPage {};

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
