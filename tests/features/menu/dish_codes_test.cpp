/*
 * Checks how dishes are found by barcode or scale code, and which codes may be put on a dish.
 * Lookups and the checks for a clash compare codes alike: leading zeros don't count, so "00123"
 * and "123" are one code. The problem functions return the message to show, or nothing if the
 * codes can be used.
 */
#include "features/menu/dish_codes.h"

TEST(DishCodes, FindTheDishThatCanBeSold)
{
    Menu menu;
    menu.dishes.add({.id = "old", .name = "Cola", .categoryId = {}, .barcodes = {"00123"}, .active = false});
    menu.dishes.add({.id = "new", .name = "Cola", .categoryId = {}, .barcodes = {"abc-1", "123"}});
    menu.dishes.add({.id = "other", .name = "Cola", .categoryId = {}, .barcodes = {"123", "0000"}});
    // The inactive dish comes first and has the code, yet "new" is found, and it wins over "other"
    // by its earlier place. "0" has to match "0000" without an empty code matching it too.
    const std::pair<const char *, const char *> cases[] = {{"000123", "new"}, {" ABC-1 ", "new"}, {"0", "other"}, {"12", ""}, {"", ""}};
    for (const auto &[code, id] : cases) {
        const Dish *found = dishWithCode(menu, code);
        EXPECT_EQ(found ? found->id : QString(), id) << code;
    }
}

TEST(DishCodes, AreABarcodeOrThatOfTheScale)
{
    const Dish dish{.id = "paneer", .name = "Paneer", .categoryId = {}, .barcodes = {"00123"}, .plu = "007"};
    const std::pair<const char *, bool> cases[] = {{"123", true}, {" 7 ", true}, {"12", false}, {"", false}};
    for (const auto &[code, has] : cases)
        EXPECT_EQ(hasCode(dish, code), has) << code;
}

TEST(DishCodes, BelongToOneDish)
{
    Menu menu;
    menu.dishes.add({.id = "cola", .name = "Cola", .categoryId = {}, .barcodes = {"00123"}, .plu = "007"});
    const QStringList eleven(11, "ab");
    // Order of the checks: eleven codes are refused for their number although "ab" is also too
    // short, and "ab" is named before the clash of 123 with Cola. The dish id is the one being
    // edited, whose own codes are no clash.
    const struct { QStringList codes; const char *dish, *problem; } cases[] = {
        {eleven, "", "Up to 10 barcodes a dish."},
        {{"123", "ab"}, "", "\"ab\" is not a barcode (3–32 letters, digits and - . _ / +)."},
        {{"abc", "123"}, "", "123 is already on Cola."},
        {{"123"}, "cola", "-"},
        {{}, "", "-"},
    };
    for (const auto &[codes, dish, problem] : cases)
        EXPECT_EQ(barcodesProblem(codes, menu, dish).value_or("-"), problem);

    EXPECT_EQ(pluProblem("1234567", menu, ""), "An item code is 1 to 6 digits.");
    EXPECT_EQ(pluProblem("7", menu, ""), "Item code 7 is already on Cola.");
    EXPECT_EQ(pluProblem("7", menu, "cola"), std::nullopt);
}

TEST(DishCodes, AreTypedOneAfterTheOther)
{
    // Commas and semicolons separate, blanks around a code go, and a code typed twice is kept
    // once.
    EXPECT_EQ(splitBarcodes(" 8901063018013, 8901063018013;036000291452\n"), QStringList({"8901063018013", "036000291452"}));
    EXPECT_EQ(splitBarcodes(" ;, "), QStringList());
}

TEST(DishCodes, SayWhatKindTheyAre)
{
    // The 13th digit is a check digit: the first twelve of 8901063018013, weighted 1 and 3 in
    // turn, add up to 87, so 3 completes 90 and a final 4 gives no kind.
    const std::pair<const char *, const char *> cases[] = {
        {"8901063018013", "EAN-13"}, {"8901063018014", ""}, {"036000291452", "UPC-A"}, {"036000291453", ""}, {"12345678", "EAN-8"}, {"ABCDEFGH", ""}, {"123", ""},
    };
    for (const auto &[code, kind] : cases)
        EXPECT_EQ(barcodeKind(code), kind) << code;
}
