/*
 * Finds the dish for a scanned or typed code. A dish's own code wins over a scale label, and an
 * unknown code keeps the label that was read, if any.
 */
#include "features/hardware/code_match.h"
#include "core/money/money.h"
#include "features/billing/cart.h"
#include "features/menu/dish_codes.h"

static ScaleCode scaleLine(const Dish &dish, const ScaleLabel &label)
{
    if (label.grams) {
        const bool isSmall = dish.unit == u"g" || dish.unit == u"ml";
        // A label of 250 grams gives 250 for a dish sold in g or ml, 0.25 for another unit, and 1
        // for a dish without a unit.
        return {.dish = dish, .qty = !dish.unit ? 1 : isSmall ? double(*label.grams) : round3(double(*label.grams) / 1000)};
    }
    const bool isWeighed = dish.price > 0 && promptFor(dish) == DishPrompt::Weight;   // else its price is that of a size, or of today
    // The weight is worked back from the price: 10000 paise at 40000 a unit is 0.25. If it rounds
    // to 0, the label's price is used instead.
    const double qty = isWeighed ? round3(double(*label.paise) / double(dish.price)) : 0;
    return qty > 0 ? ScaleCode{.dish = dish, .qty = qty} : ScaleCode{.dish = dish, .price = label.paise};
}

CodeMatch matchCode(const Menu &menu, const QString &code, const std::optional<ScaleLabelFormat> &format)
{
    const QString typed = code.trimmed();
    if (const Dish *dish = dishWithCode(menu, typed))
        return DishCode{*dish};
    const auto label = format ? format->parse(typed) : std::nullopt;
    const Dish *dish = label ? dishWithPlu(menu, label->code) : nullptr;
    return dish ? CodeMatch(scaleLine(*dish, *label)) : CodeMatch(UnknownCode{typed, label});
}
