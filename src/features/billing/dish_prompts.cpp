/*
 * Turns what was typed or tapped for a dish into checked amounts, quantities and chosen options.
 * ChosenVariants starts from initialVariants, changes through toggleVariant and is priced by
 * variantUnitPrice.
 */
#include "features/billing/dish_prompts.h"
#include "core/money/money.h"
#include <cmath>

std::optional<qint64> parseAmountInput(const QString &text)
{
    const std::optional<qint64> paise = parsePaise(text);
    return paise && *paise >= 1 && *paise <= 1'000'000'000 ? paise : std::nullopt;
}

std::optional<double> parseQuantityInput(const QString &text)
{
    bool isNumber = false;
    const double quantity = text.trimmed().toDouble(&isNumber);
    // The range is written as a negated condition so that NaN, which fails every comparison, is
    // refused too. The last test refuses what rounds away, such as 0.0004.
    if (!isNumber || !(quantity > 0 && quantity <= 100'000) || round3(quantity) == 0)
        return std::nullopt;
    return round3(quantity);
}

ChosenVariants initialVariants(const Dish &dish)
{
    if (!dish.sizedByFirstGroup())
        return {};
    return {{dish.groups.first().id, dish.groups.first().options.first().id}};
}

bool requiredVariantGroup(const Dish &dish, const VariantGroup &group)
{
    return dish.sizedByFirstGroup() && dish.groups.first().id == group.id;
}

void toggleVariant(const Dish &dish, ChosenVariants &chosen, const VariantGroup &group, const QString &optionId)
{
    // A second tap on the chosen option clears it, except in the size group, where it stays so
    // that a size remains chosen.
    if (chosen.value(group.id) == optionId && !requiredVariantGroup(dish, group))
        chosen.remove(group.id);
    else
        chosen.insert(group.id, optionId);
}

qint64 variantUnitPrice(const Dish &dish, const ChosenVariants &chosen, std::optional<qint64> enteredPrice)
{
    // An entered price replaces the dish's own, and the options still come on top: 20000 entered
    // with an option of 5000 gives 25000.
    qint64 price = enteredPrice.value_or(dish.price);
    for (const VariantGroup &group : dish.groups)
        for (const VariantOption &option : group.options)
            if (chosen.contains(group.id) && chosen[group.id] == option.id)
                price += option.price;
    return price;
}
