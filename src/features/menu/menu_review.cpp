/*
 * Compares the rows of an import with the menu and says of each what it would do, without changing
 * either. reviewImport indexes the categories and dishes by loosened names, then takes the rows in
 * order, because earlier rows decide which later ones are repeats and how a new category is spelt.
 * The keys from categoryKey and looseName serve only for comparing; what is shown keeps the
 * spelling of the menu or of the row.
 */
#include "features/menu/menu_review.h"
#include <QRegularExpression>
#include <algorithm>

namespace {

// Drops a plural s from each longer word: "Starters" and "Starter" both give "starter", while
// "gas" is too short and "glass" ends in ss, so both stay.
QString categoryKey(const QString &name)
{
    QStringList words = looseName(name).split(' ');
    for (QString &word : words)
        if (word.size() > 3 && word.endsWith('s') && !word.endsWith(QLatin1String("ss")))
            word.chop(1);
    return words.join(' ');
}

// The sizes must agree in number and order, too. A dish without sizes yields an empty list, which
// never equals the two or more that isSame passes.
bool hasSizes(const Dish &dish, const QList<ImportSize> &sizes)
{
    const QList<VariantOption> options = dish.sizedByFirstGroup() ? dish.groups.first().options : QList<VariantOption>();
    return std::ranges::equal(options, sizes, [](const VariantOption &option, const ImportSize &size) {
        return looseName(option.name) == looseName(size.label) && option.price == size.price;
    });
}

bool isSame(const Dish &dish, const ImportRow &row)
{
    // A row that doesn't state a food type doesn't contradict the dish's.
    if (row.foodType && row.foodType != dish.foodType)
        return false;
    return row.sizes.size() > 1 ? hasSizes(dish, row.sizes) : !dish.sizedByFirstGroup() && dish.price == row.price;
}

}

QString looseName(const QString &text)
{
    // The vowel signs of Indian scripts are marks, and part of the word.
    static const QRegularExpression noLetters(QStringLiteral(R"([^\p{L}\p{M}\p{N}]+)"));
    // Composing first makes an accented letter equal whether it was typed as one character or two.
    // The & becomes a word before all other signs turn into spaces: "Fish&Chips" gives "fish and
    // chips", and "Chicken-65" gives "chicken 65".
    return text.normalized(QString::NormalizationForm_C).toLower().replace('&', QLatin1String(" and ")).replace(noLetters, QStringLiteral(" ")).trimmed();
}

QList<ReviewCheck> reviewImport(const Menu &menu, const QList<ImportRow> &rows)
{
    // Points into the menu, which must stay unchanged while this runs. Of two categories with the
    // same key, the later one counts.
    QHash<QString, const MenuCategory *> categories;
    for (const MenuCategory &category : menu.categories)
        categories.insert(categoryKey(category.name), &category);
    QList<const Dish *> inOrder;                     // as the menu's sheet has them
    for (const Dish &dish : menu.dishes)
        inOrder.append(&dish);
    // The order decides which of several dishes with one name a row's nth picks, so it has to
    // agree with the order in which menuSheet writes them.
    std::ranges::sort(inOrder, {}, [](const Dish *dish) { return std::tuple(dish->order, dish->name.toLower(), dish); });
    QHash<QString, QList<const Dish *>> dishes;
    for (const Dish *dish : inOrder)
        dishes[looseName(dish->name)].append(dish);

    QHash<QString, QString> newNames;                // of categories, as they are spelt first
    QSet<QString> seen;
    QList<ReviewCheck> checks;
    for (const ImportRow &row : rows) {
        const QString key = categoryKey(row.category), name = looseName(row.name);
        const MenuCategory *category = categories.value(key);
        const QList<const Dish *> candidates = dishes.value(name);
        QList<const Dish *> there = candidates;
        there.removeIf([&](const Dish *dish) { return !category || dish->categoryId != category->id; });
        // With two such dishes, nth 0 takes the first, nth 1 the second, and any higher one the
        // second again.
        const Dish *dish = there.isEmpty() ? nullptr : there[std::min(row.nth, there.size() - 1)];

        ReviewCheck check{.row = row, .newCategory = !category};
        if (!category && !newNames.contains(key))
            newNames.insert(key, row.category.trimmed());
        // If "Soups" and later "soup" are both new, the two rows say "Soups" and end up in one
        // category.
        check.row.category = category ? category->name : newNames.value(key);
        check.row.name = dish ? dish->name : row.name.trimmed();
        const QString place = key + '|' + name;
        // The order matters: a repeat is called that even without a price, and a missing price
        // goes before any comparison. What fits no case stays Added.
        if (seen.contains(place))
            check.state = ReviewState::Repeat;
        else if (!row.hasPrice())
            check.state = ReviewState::NoPrice;
        else if (dish)
            check.state = isSame(*dish, row) ? ReviewState::Same : ReviewState::Updated;
        else if (!candidates.isEmpty())
            check.state = ReviewState::Elsewhere;
        seen.insert(place);
        if (check.state == ReviewState::Same || check.state == ReviewState::Updated)
            check.dish = *dish;
        // Stays empty when the dish found elsewhere has no category that exists.
        if (check.state == ReviewState::Elsewhere)
            if (const MenuCategory *other = menu.categories.find(candidates.first()->categoryId))
                check.elsewhere = other->name;
        checks.append(check);
    }
    return checks;
}

QStringList newCategories(const Menu &menu, const QList<ImportRow> &rows)
{
    QSet<QString> known;
    for (const MenuCategory &category : menu.categories)
        known.insert(categoryKey(category.name));
    QStringList added;
    for (const ImportRow &row : rows) {
        const QString key = categoryKey(row.category);
        if (known.contains(key))
            continue;
        // Remembered at once, so a new category is listed only once, in its first spelling.
        known.insert(key);
        added << row.category.trimmed();
    }
    return added;
}

QList<ImportSize> currentPrices(const Dish &dish)
{
    if (!dish.sizedByFirstGroup())
        return {{{}, dish.price}};
    QList<ImportSize> sizes;
    for (const VariantOption &option : dish.groups.first().options)
        sizes.append({option.name, option.price});
    return sizes;
}
