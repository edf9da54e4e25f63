/*
 * Checks label patterns of a weighing scale and what a scanned code puts on the bill. A pattern
 * says which digits are the item code and which the weight or price, and matchCode applies it to
 * the menu. Its answer is one of three kinds: a dish, a dish with a quantity or price from the
 * label, or an unknown code. The helper matched() turns that into a short text, so one table can
 * hold the expected results.
 */
#include "features/hardware/code_match.h"
#include "core/money/money.h"

TEST(ScaleLabels, HaveALayoutThatCanBeRead)
{
    const std::pair<const char *, const char *> cases[] = {
        {"2?CCCCCWWWWWX", ""}, {"2CCCCCWWWWWX", ""}, {"2?CCCCCPPPPPX", ""},
        {"2CCWW", "Use only digits and the letters C, W, P, X and ?."},
        {"2CCCWWWW\n", "Use only digits and the letters C, W, P, X and ?."},
        {"2??WWWWW", "Add the item code digits (C)."},
        {"2CCCCCWWWWWPX", "Use either weight digits (W) or price digits (P)."},
        {"2CCCCCCC", "Use either weight digits (W) or price digits (P)."},
        {"2?CCWCCWWWX", "Each group of letters must be together."},
        {"?2CCCCCWWWWW", "Start with the flag digit the scale uses (usually 2)."},
    };
    // An empty text in the table means that the pattern is accepted.
    for (const auto &[pattern, problem] : cases)
        EXPECT_EQ(ScaleLabelFormat::problem(pattern).value_or(""), problem) << pattern;
}

// What a code puts on the bill: "Kaju 1.25", "Kaju ₹45", "? 00099" for a label of no dish, "?" for any other.
static QString matched(const Menu &menu, const char *code, const std::optional<ScaleLabelFormat> &format)
{
    const CodeMatch match = matchCode(menu, code, format);
    if (const auto *dish = std::get_if<DishCode>(&match))
        return dish->dish.name;
    // A scale code carries a quantity or a price. The price is read without a check, so it must be
    // there whenever the quantity is not.
    if (const auto *scale = std::get_if<ScaleCode>(&match))
        return scale->dish.name + ' ' + (scale->qty ? qtyText(*scale->qty) : formatPaise(*scale->price, "₹"));
    const auto &label = std::get<UnknownCode>(match).label;
    return label ? "? " + label->code : QStringLiteral("?");
}

TEST(ScaleLabels, AddTheDishWithItsWeightOrPrice)
{
    Menu menu;
    menu.dishes.add({.id = "kaju", .name = "Kaju", .categoryId = {}, .plu = "42", .price = 18000, .unit = "kg"});
    // Labels carry five digits, so "0043" and "42" both have to match without regard to leading
    // zeros.
    menu.dishes.add({.id = "tea", .name = "Tea", .categoryId = {}, .plu = "0043", .price = 30, .unit = "g"});
    menu.dishes.add({.id = "box", .name = "Box", .categoryId = {}, .plu = "44", .price = 900});
    menu.dishes.add({.id = "open", .name = "Open", .categoryId = {}, .plu = "45", .price = 18000, .priceAtBilling = true, .unit = "kg"});
    // This barcode also reads as a weight label for item 42 with a correct check digit, so the
    // order of the lookups decides.
    menu.dishes.add({.id = "cola", .name = "Cola", .categoryId = {}, .barcodes = {"2000042003333"}});
    const ScaleLabelFormat weight{ScaleLabelFormat::weight}, price{ScaleLabelFormat::price}, shorter{"2CCCCCWWWWWX"};
    // In 2000042012502 the item is 00042 and the weight 01250 g, so 1.25 kg. With the price
    // layout, 04500 paise at 18000 per kg make 0.25 kg. Box has no unit and Open is priced at
    // billing, so a price label gives them its price and no quantity.
    const struct { const char *code; std::optional<ScaleLabelFormat> format; const char *found; } cases[] = {
        {" 2000042012502 ", weight, "Kaju 1.25"},
        {"2000043012501", weight, "Tea 1250"},
        {"2000044012500", weight, "Box 1"},
        {"2000042045005", price, "Kaju 0.25"},
        {"2000045045002", price, "Open ₹45"},
        {"2000044045003", price, "Box ₹45"},
        {"2000099012500", weight, "? 00099"},
        {"2000042003333", weight, "Cola"},             // a barcode comes before a label
        {"2000042000004", weight, "?"},                // nothing was on the scale
        {"2000042012507", weight, "?"},                // misread: the check digit is wrong
        {"200004201250", weight, "?"},                 // too short
        {"200042012508", shorter, "Kaju 1.25"},
        {"2000042012502", std::nullopt, "?"},
        {"", weight, "?"},
    };
    for (const auto &[code, format, found] : cases)
        EXPECT_EQ(matched(menu, code, format), found) << code;
}
