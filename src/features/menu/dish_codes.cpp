#include "features/menu/dish_codes.h"
#include <algorithm>

namespace {

bool hasBarcode(const Dish &dish, const QString &normalised)
{
    return std::ranges::any_of(dish.barcodes, [&](const QString &own) { return normalCode(own) == normalised; });
}

template <class Matches>
const Dish *otherDish(const Menu &menu, const QString &dishId, Matches matches)
{
    const auto found = std::ranges::find_if(menu.dishes, [&](const Dish &dish) { return dish.id != dishId && matches(dish); });
    return found == menu.dishes.end() ? nullptr : &*found;
}

}

QString normalCode(const QString &code)
{
    const QString text = code.trimmed().toUpper();
    const auto isDigit = [](QChar letter) { return letter >= u'0' && letter <= u'9'; };
    if (text.isEmpty() || !std::ranges::all_of(text, isDigit))
        return text;
    const auto significant = std::ranges::find_if(text, [](QChar letter) { return letter != u'0'; });
    return significant == text.end() ? QStringLiteral("0") : text.mid(significant - text.begin());
}

const Dish *dishWithCode(const Menu &menu, const QString &code)
{
    const QString wanted = normalCode(code);
    const Dish *found = nullptr;
    for (const Dish &dish : menu.dishes) {
        const bool has = !wanted.isEmpty() && hasBarcode(dish, wanted);
        if (has && (!found || (dish.active && !found->active)))
            found = &dish;
    }
    return found;
}

std::optional<QString> barcodesProblem(const QStringList &codes, const Menu &menu, const QString &dishId)
{
    if (codes.size() > Dish::mostBarcodes)
        return QStringLiteral("Up to 10 barcodes a dish.");
    for (const QString &code : codes) {
        if (!Dish::isBarcode(code))
            return '"' + code + "\" is not a barcode (3–32 letters, digits and - . _ / +).";
    }
    for (const QString &code : codes) {
        const auto hasCode = [&](const Dish &dish) { return hasBarcode(dish, normalCode(code)); };
        if (const Dish *other = otherDish(menu, dishId, hasCode))
            return code + " is already on " + other->name + '.';
    }
    return std::nullopt;
}

std::optional<QString> pluProblem(const QString &code, const Menu &menu, const QString &dishId)
{
    if (!Dish::isPlu(code))
        return QStringLiteral("An item code is 1 to 6 digits.");
    const auto hasCode = [&](const Dish &dish) { return dish.plu && normalCode(*dish.plu) == normalCode(code); };
    if (const Dish *other = otherDish(menu, dishId, hasCode))
        return "Item code " + code + " is already on " + other->name + '.';
    return std::nullopt;
}
