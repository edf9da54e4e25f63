/*
 * Compares, looks up and checks the barcodes and item codes of dishes. Comparisons go through
 * normalCode, so a code matches however it was padded or cased. Lookups prefer a dish that is
 * active, while the two problem functions search the other dishes for a clash and return the first
 * thing to correct.
 */
#include "features/menu/dish_codes.h"
#include <QRegularExpression>
#include <algorithm>

namespace {

// The second argument must already have been through normalCode; only the dish's own codes are
// normalised here.
bool hasBarcode(const Dish &dish, const QString &normalised)
{
    return std::ranges::any_of(dish.barcodes, [&](const QString &own) { return normalCode(own) == normalised; });
}

// ASCII only: QChar::isDigit would also accept the digits of other scripts.
bool isDigit(QChar letter)
{
    return letter >= u'0' && letter <= u'9';
}

// One that can be sold, if there are several.
template <class Matches>
const Dish *firstToSell(const Menu &menu, Matches matches)
{
    const Dish *found = nullptr;
    for (const Dish &dish : menu.dishes) {
        // The first match stays unless it is inactive and a later one is active, so the search
        // can't stop at the first.
        if (matches(dish) && (!found || (dish.active && !found->active)))
            found = &dish;
    }
    return found;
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
    // Zeros are dropped from all-digit codes only: "0012" becomes "12" and "000" becomes "0", but
    // "00a" becomes "00A".
    if (text.isEmpty() || !std::ranges::all_of(text, isDigit))
        return text;
    const auto significant = std::ranges::find_if(text, [](QChar letter) { return letter != u'0'; });
    return significant == text.end() ? QStringLiteral("0") : text.mid(significant - text.begin());
}

bool hasCode(const Dish &dish, const QString &code)
{
    const QString wanted = normalCode(code);
    // An empty code is refused first, so it can't match anything.
    return !wanted.isEmpty() && (hasBarcode(dish, wanted) || (dish.plu && normalCode(*dish.plu) == wanted));
}

const Dish *dishWithCode(const Menu &menu, const QString &code)
{
    const QString wanted = normalCode(code);
    return wanted.isEmpty() ? nullptr : firstToSell(menu, [&](const Dish &dish) { return hasBarcode(dish, wanted); });
}

const Dish *dishWithPlu(const Menu &menu, const QString &code)
{
    return firstToSell(menu, [wanted = normalCode(code)](const Dish &dish) { return dish.plu && normalCode(*dish.plu) == wanted; });
}

bool isEan13(const QString &code)
{
    if (code.size() != 13 || !std::ranges::all_of(code, isDigit))
        return false;
    int sum = 0;
    // Weights alternate 1 and 3 from the left, check digit included: 1234567890128 adds up to 100,
    // which ends in 0 and passes.
    for (int i = 0; i < 13; ++i)
        sum += code[i].digitValue() * (i % 2 == 0 ? 1 : 3);
    return sum % 10 == 0;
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
    if (isEan13(code))
        return QStringLiteral("EAN-13");
    // A UPC-A code is an EAN-13 without its leading zero, so the same check digit test serves
    // both.
    if (isEan13('0' + code))
        return QStringLiteral("UPC-A");
    // Goes by length and digits alone; the check digit isn't tested here.
    return code.size() == 8 && std::ranges::all_of(code, isDigit) ? QStringLiteral("EAN-8") : QString();
}

std::optional<QString> barcodesProblem(const QStringList &codes, const Menu &menu, const QString &dishId)
{
    // The number in the text is typed out and has to follow Dish::mostBarcodes.
    if (codes.size() > Dish::mostBarcodes)
        return QStringLiteral("Up to 10 barcodes a dish.");
    // The form of every code is checked before the menu is searched for any of them.
    for (const QString &code : codes) {
        if (!Dish::isBarcode(code))
            return '"' + code + "\" is not a barcode (3–32 letters, digits and - . _ / +).";
    }
    for (const QString &code : codes) {
        // The dish being edited is left out by its id, so its own saved codes are no clash.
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
