/*
 * Looks up a dish by a scanned or typed code, ignoring case, surrounding spaces and leading zeros.
 */
#include "features/hardware/dish_codes.h"

TEST(DishCodes, FindTheDishThatCanBeSold)
{
    Menu menu;
    menu.dishes.add({.id = "old", .name = "Cola", .categoryId = {}, .barcodes = {"00123"}, .active = false});
    menu.dishes.add({.id = "new", .name = "Cola", .categoryId = {}, .barcodes = {"abc-1", "123"}});
    menu.dishes.add({.id = "other", .name = "Cola", .categoryId = {}, .barcodes = {"123", "0000"}});
    // "000123" matches "123" of the first active dish, as "old" is inactive. "0" matches "0000",
    // but "12" is no part match.
    const std::pair<const char *, const char *> cases[] = {{"000123", "new"}, {" ABC-1 ", "new"}, {"0", "other"}, {"12", ""}, {"", ""}};
    for (const auto &[code, id] : cases) {
        const Dish *found = dishWithCode(menu, code);
        EXPECT_EQ(found ? found->id : QString(), id) << code;
    }
}
