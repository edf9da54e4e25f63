/*
 * Compares barcodes in a normal form, so that case, surrounding blanks and leading zeros make no
 * difference.
 */
#include "features/hardware/dish_codes.h"
#include <algorithm>

QString normalCode(const QString &code)
{
    const QString text = code.trimmed().toUpper();
    const auto isDigit = [](QChar letter) { return letter >= u'0' && letter <= u'9'; };
    if (text.isEmpty() || !std::ranges::all_of(text, isDigit))
        return text;
    // "0012345" becomes "12345", so a 12-digit UPC matches its 13-digit form with a zero in front.
    // "000" keeps one "0" and doesn't become empty, which would match no dish.
    const auto significant = std::ranges::find_if(text, [](QChar letter) { return letter != u'0'; });
    return significant == text.end() ? QStringLiteral("0") : text.mid(significant - text.begin());
}

const Dish *dishWithCode(const Menu &menu, const QString &code)
{
    const QString wanted = normalCode(code);
    const Dish *found = nullptr;
    for (const Dish &dish : menu.dishes) {
        const bool has = !wanted.isEmpty() && std::ranges::any_of(dish.barcodes, [&](const QString &own) { return normalCode(own) == wanted; });
        // The first match stays unless it is inactive and a later one is active.
        if (has && (!found || (dish.active && !found->active)))
            found = &dish;
    }
    return found;
}
