/*
 * Plans an import on a copy of the menu: planMenuImport feeds the rows to an Import in order and
 * then asks for its plan. Each row with a price is matched by category and name or makes a new
 * dish, and the result goes back into the copy if it differs, so later rows build on earlier ones.
 * The plan packs new categories and changed dishes into patches, so it has to be asked for after
 * the last row.
 */
#include "features/menu/menu_import.h"
#include "core/ids.h"
#include "features/menu/dish_draft.h"
#include "features/menu/menu_patch.h"
#include <algorithm>
#include <tuple>
#include <utility>

namespace {

QString nameKey(const QString &name)
{
    return name.trimmed().toLower();
}

void setPrice(Dish &dish, qint64 price)
{
    // The group goes before the price is set, because sizedByFirstGroup() holds only at a price of
    // 0. It also makes sure that there is an option to find. With Half at 120 and Full at 200, the
    // links of Full are added to the dish's own.
    if (dish.sizedByFirstGroup()) {          // one size is left: it takes what the dearest one took
        const QList<VariantOption> sizes = dish.groups.takeFirst().options;
        addLinks(dish.links, std::ranges::max_element(sizes, {}, &VariantOption::price)->links);
    }
    dish.price = price;
}

// Sizes that the dish has already keep their ids, which open orders know, and what they take from the stock. Where all have another name
// now, the cheapest is still the cheapest. Where only some go and others come, each of these takes what the size nearest in price takes.
void setSizes(Dish &dish, const QList<ImportSize> &sizes)
{
    // The sizes have to be the first group. A dish that had one price gets a new group, which goes
    // in front of its others below.
    VariantGroup group = dish.sizedByFirstGroup() ? dish.groups.takeFirst() : VariantGroup{.id = ShortIds::create(), .name = QStringLiteral("Size")};
    QList<VariantOption> gone = std::exchange(group.options, {}), kept;
    QList<VariantOption *> added;
    // `added` points into this list, so there must be room for all sizes before the first one is
    // appended. Growing later would move the options and leave those pointers dangling.
    group.options.reserve(sizes.size());
    for (const ImportSize &size : sizes) {
        // A match is taken out of `gone`, so a second size with the same label can't get the same
        // id.
        const auto same = std::ranges::find(gone, nameKey(size.label), [](const VariantOption &option) { return nameKey(option.name); });
        const bool isKnown = same != gone.end();
        group.options << (isKnown ? gone.takeAt(same - gone.begin()) : VariantOption{.id = ShortIds::create(), .name = size.label});
        group.options.last().price = size.price;
        if (isKnown)
            kept << group.options.last();
        else
            added << &group.options.last();
    }
    // Half 120 and Full 200 become Small 130 and Large 210: by price, Small gets the id and links
    // of Half, and Large those of Full. Sorting `added` moves only pointers, so the sizes stay in
    // the order of the row.
    if (kept.isEmpty() && gone.size() == added.size()) {
        std::ranges::sort(gone, {}, &VariantOption::price);
        std::ranges::sort(added, {}, &VariantOption::price);
        for (qsizetype i = 0; i < gone.size(); ++i)
            std::tie(added[i]->id, added[i]->links) = std::tie(gone[i].id, gone[i].links);
    } else if (!gone.isEmpty()) {
        // Half 120 and Full 200 become Half 120 and Regular 190: Regular is nearest to Full and
        // takes its links and its id. Another new size nearest to Full would get the links but a
        // new id, as Full has left `gone` by then. The kept sizes are compared at their new
        // prices.
        const QList<VariantOption> before = gone + kept;
        for (VariantOption *size : added) {
            const auto nearest = std::ranges::min_element(before, {}, [size](const VariantOption &option) { return std::abs(option.price - size->price); });
            size->links = nearest->links;
            if (const auto same = std::ranges::find(gone, nearest->id, &VariantOption::id); same != gone.end())      // it only has another name
                size->id = gone.takeAt(same - gone.begin()).id;
        }
    }
    dish.groups.prepend(group);
    // sizedByFirstGroup() asks for both of these. Otherwise the next import would not see the
    // group as sizes and would put another in front.
    dish.price = 0;
    dish.priceAtBilling = false;
}

// The menu as it grows with each row, and what has changed in it.
class Import {
public:
    explicit Import(const Menu &menu) : m_menu(menu)
    {
        for (const MenuCategory &category : menu.sortedCategories()) {
            // Where two categories share a name, new dishes go to the later one, while the dishes
            // of both are found under the same key.
            m_categoryIds.insert(nameKey(category.name), category.id);
            for (const Dish &dish : menu.dishesIn(category.id))
                m_dishIds[importKey(category.name, dish.name)].append(dish.id);
        }
    }

    void take(const ImportRow &row, bool taxInclusive, std::optional<double> defaultTax)
    {
        // This comes before the check of the price, because a row without one still uses up its
        // turn among dishes of the same name. Otherwise the rows after it would change the wrong
        // dish.
        const Dish *known = knownDish(row);
        if (!row.hasPrice())
            return;
        Dish dish = known ? *known : newDish(row);
        if (row.sizes.size() < 2)
            setPrice(dish, row.price);
        else
            setSizes(dish, row.sizes);
        // The default rate is only for new dishes; a known one keeps its tax when the row has
        // none. A rate of 0 counts as given. Whether the tax is included stays as the dish has it,
        // and `taxInclusive` decides only where it had no tax.
        if (const std::optional<double> rate = row.tax || known ? row.tax : defaultTax)
            dish.tax = DishTax{.rate = *rate, .inclusive = dish.tax ? dish.tax->inclusive : taxInclusive};
        if (row.foodType)
            dish.foodType = row.foodType;
        if (row.hsn)
            dish.hsn = row.hsn;
        if (known && *known == dish)
            return;
        (known ? m_counts.updatedDishes : m_counts.addedDishes) += 1;
        m_menu.dishes.add(dish);
        m_changedDishes.insert(dish.id);
    }

    MenuImportPlan plan() const
    {
        MenuImportPlan plan = m_counts;
        const auto add = [&plan](const QString &key, const JsonObject &record) {
            // A full patch is closed and the next record starts another.
            if (plan.patches.isEmpty() || plan.patches.last().size() == mostPatchEntries)
                plan.patches.append(JsonObject());
            plan.patches.last()[jsonText(key)] = record;
        };
        // New categories were added at the end, so the last ones are exactly those. They go before
        // the dishes, so no dish arrives ahead of its new category.
        for (const MenuCategory &category : m_menu.categories.all().last(m_counts.addedCategories))
            add(MenuKeys::category(category.id), category.toJson());
        for (const Dish &dish : m_menu.dishes) {
            if (m_changedDishes.contains(dish.id))
                add(MenuKeys::dish(dish.id), dish.toJson());
        }
        return plan;
    }

private:
    QString categoryFor(const QString &name)
    {
        // An unknown name puts an empty id into the hash, and the reference fills it in below, so
        // the next row with this name finds the category.
        QString &id = m_categoryIds[nameKey(name)];
        if (id.isEmpty()) {
            id = ShortIds::createUnused([this](const QString &taken) { return m_menu.categories.contains(taken); });
            m_menu.categories.add({.id = id, .name = name.trimmed(), .order = m_menu.nextCategorySort()});
            ++m_counts.addedCategories;
        }
        return id;
    }

    // Where several have one name, each row finds its own of them, as they stand in the menu.
    const Dish *knownDish(const ImportRow &row)
    {
        const QString key = importKey(row.category, row.name);
        const QStringList ids = m_dishIds.value(key);
        if (ids.isEmpty())
            return nullptr;
        // With two dishes called Tea, rows with nth 0 and 0 find the first and then the second,
        // and further rows stay at the last. A single row with nth 1 goes straight to the second,
        // as when the row of the first was deleted from the sheet.
        qsizetype &next = m_next[key];
        next = std::max(next, row.nth);
        return m_menu.dishes.find(ids[std::min(next++, ids.size() - 1)]);
    }

    Dish newDish(const ImportRow &row)
    {
        const QString id = ShortIds::createUnused([this](const QString &taken) { return m_menu.dishes.contains(taken); }), categoryId = categoryFor(row.category);
        // A later row with this name then changes the new dish instead of adding another.
        m_dishIds[importKey(row.category, row.name)].append(id);
        qint64 &order = m_orders[categoryId];           // the menu would look through all its dishes each time
        // nextDishSort() gives at least 10, so 0 means that it wasn't asked yet. If it gives 50,
        // the next new dishes of the category get 60 and 70.
        order = order == 0 ? m_menu.nextDishSort(categoryId) : order + 10;
        return {.id = id, .name = row.name.trimmed(), .categoryId = categoryId, .order = order};
    }

    Menu m_menu;
    QHash<QString, QString> m_categoryIds;              // by name
    QHash<QString, QStringList> m_dishIds;              // by importKey()
    QHash<QString, qsizetype> m_next;                   // of these
    QHash<QString, qint64> m_orders;                    // of the last new dish, by category
    QSet<QString> m_changedDishes;
    MenuImportPlan m_counts;
};

}

QString importKey(const QString &category, const QString &name)
{
    return nameKey(category) + '|' + nameKey(name);
}

MenuImportPlan planMenuImport(const Menu &menu, const QList<ImportRow> &rows, bool taxInclusive, std::optional<double> defaultTax)
{
    Import import(menu);
    for (const ImportRow &row : rows)
        import.take(row, taxInclusive, defaultTax);
    return import.plan();
}

QString MenuImportPlan::summary() const
{
    QStringList parts;
    const auto add = [&parts](qsizetype count, const char *what) {
        if (count > 0)
            parts << QString::number(count) + ' ' + what;
    };
    add(addedDishes, "dishes added");
    add(updatedDishes, "updated");
    add(addedCategories, "new categories");
    return parts.join(QStringLiteral(" · "));
}

QString importDishCount(qsizetype count)
{
    return QString::number(count) + (count == 1 ? " dish" : " dishes");
}
