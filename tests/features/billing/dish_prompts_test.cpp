/*
 * Checks how typed prices and quantities are read, and how the chosen variants of a dish make up
 * its unit price. Choices live in a ChosenVariants map from group to option, which toggleVariant
 * changes in place, so the taps below build on each other.
 */
#include "features/billing/dish_prompts.h"
#include <gtest/gtest.h>

namespace {

const VariantGroup size{.id = "g1", .name = "Size", .options = {{.id = "half", .name = "Half", .price = 8000}, {.id = "full", .name = "Full", .price = 12000}}};
const VariantGroup extra{.id = "g2", .name = "Extra", .options = {{.id = "cheese", .name = "Cheese", .price = 2000}, {.id = "less", .name = "No bread", .price = -1000}}};

}

TEST(DishPrompts, ReadTypedNumbers)
{
    // Prices come back in hundredths and may contain commas, quantities may not. What rounds to 0
    // is refused. The upper limits are 100,000 for a quantity and 10,000,000.00 for a price, and
    // the price is rounded before the check, so 100000.001 passes as a price only.
    struct { const char *text; std::optional<qint64> price; std::optional<double> quantity; } cases[] = {
        {"1.5", 150, 1.5}, {" 2 ", 200, 2}, {"1,250.5", 125050, {}}, {"0.01", 1, 0.01}, {"0.0004", {}, {}}, {"0", {}, {}}, {"", {}, {}}, {"-1", {}, {}},
        {"100000", 10'000'000, 100'000}, {"100000.001", 10'000'000, {}}, {"10000000", 1'000'000'000, {}}, {"10000000.01", {}, {}}, {"nan", {}, {}}, {"inf", {}, {}},
    };
    for (const auto &[text, price, quantity] : cases) {
        EXPECT_EQ(parseAmountInput(text), price) << text;
        EXPECT_EQ(parseQuantityInput(text), quantity) << text;
    }
}

TEST(DishPrompts, ASizeIsAlwaysChosenAndOptionsComeAndGo)
{
    const Dish sized{.id = "d", .name = "Biryani", .categoryId = "mains", .price = 0, .groups = {size, extra}};
    ChosenVariants chosen = initialVariants(sized);
    // Tapping the chosen size again keeps it, while tapping a chosen extra takes it off. A group
    // holds one option, so "less" replaces "cheese": 12000 - 1000 = 11000.
    struct { const VariantGroup &group; const char *option; qint64 price; } taps[] = {
        {size, "half", 8000}, {size, "full", 12000}, {extra, "cheese", 14000}, {extra, "less", 11000}, {extra, "less", 12000},
    };
    EXPECT_EQ(variantUnitPrice(sized, chosen, {}), 8000);
    for (const auto &[group, option, price] : taps) {
        toggleVariant(sized, chosen, group, option);
        EXPECT_EQ(variantUnitPrice(sized, chosen, {}), price) << option;
    }

    const Dish priced{.id = "d", .name = "Thali", .categoryId = "mains", .price = 15000, .groups = {size}};
    EXPECT_TRUE(initialVariants(priced).isEmpty());
    // The third argument replaces the dish's own 15000: 20000 + 8000.
    EXPECT_EQ(variantUnitPrice(priced, {{"g1", "half"}}, 20000), 28000);
}
