#include "features/menu/dish_codes.h"
#include <QRegularExpression>
#include <algorithm>

namespace {

bool hasBarcode(const Dish &dish, const QString &normalised)
{
    return std::ranges::any_of(dish.barcodes, [&](const QString &own) { return normalCode(own) == normalised; });
}

bool isEan13(const QString &digits)
{
    int sum = 0;
    for (int i = 0; i < 12; ++i)
        sum += digits[i].digitValue() * (i % 2 == 0 ? 1 : 3);
    return digits[12].digitValue() == (10 - sum % 10) % 10;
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

bool hasCode(const Dish &dish, const QString &code)
{
    const QString wanted = normalCode(code);
    return !wanted.isEmpty() && (hasBarcode(dish, wanted) || (dish.plu && normalCode(*dish.plu) == wanted));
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

QStringList splitBarcodes(const QString &text)
{
    static const QRegularExpression between(QStringLiteral(R"([\s,;]+)"));
    QStringList codes = text.split(between, Qt::SkipEmptyParts);
    codes.removeDuplicates();
    return codes;
}

QString barcodeKind(const QString &code)
{
    const bool digits = std::ranges::all_of(code, [](QChar letter) { return letter >= u'0' && letter <= u'9'; });
    if (digits && code.size() == 13 && isEan13(code))
        return QStringLiteral("EAN-13");
    if (digits && code.size() == 12 && isEan13('0' + code))
        return QStringLiteral("UPC-A");
    return digits && code.size() == 8 ? QStringLiteral("EAN-8") : QString();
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
        const auto hasIt = [&](const Dish &dish) { return hasBarcode(dish, normalCode(code)); };
        if (const Dish *other = otherDish(menu, dishId, hasIt))
            return code + " is already on " + other->name + '.';
    }
    return std::nullopt;
}

std::optional<QString> pluProblem(const QString &code, const Menu &menu, const QString &dishId)
{
    if (!Dish::isPlu(code))
        return QStringLiteral("An item code is 1 to 6 digits.");
    const auto hasPlu = [&](const Dish &dish) { return dish.plu && normalCode(*dish.plu) == normalCode(code); };
    if (const Dish *other = otherDish(menu, dishId, hasPlu))
        return "Item code " + code + " is already on " + other->name + '.';
    return std::nullopt;
}
