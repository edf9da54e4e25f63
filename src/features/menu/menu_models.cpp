/*
 * Checks the codes of a dish and answers questions across the whole menu, such as what is in a
 * category, what uses a stock item and which station cooks a dish. Lists come back as sorted
 * copies, but stations come back as references into the menu, so these are good only while it
 * stays unchanged. A station is looked for at the dish, then at its category, then as the default,
 * which has to exist.
 */
#include "features/menu/menu_models.h"
#include "core/money/money.h"
#include <algorithm>

namespace {

bool isDigits(const QString &text, int least, int most)
{
    // QChar::isDigit() would also let through the digits of other scripts, such as Devanagari.
    const auto isDigit = [](QChar letter) { return letter >= u'0' && letter <= u'9'; };
    return text.size() >= least && text.size() <= most && std::ranges::all_of(text, isDigit);
}

// Equal ones stay in the order of the document.
template <class Record, class Key>
QList<Record> sortedBy(const QList<Record> &records, Key keyOf)
{
    using Place = std::pair<std::invoke_result_t<Key, const Record &>, qsizetype>;
    // Each key is made once and not at every comparison. The position beside it settles ties,
    // because std::ranges::sort isn't stable.
    std::vector<Place> places;
    for (const Record &record : records)
        places.emplace_back(keyOf(record), qsizetype(places.size()));
    std::ranges::sort(places);
    QList<Record> sorted;
    for (const Place &place : places)
        sorted.append(records[place.second]);
    return sorted;
}

// Categories and dishes are sorted alike: by their order, then by name.
template <class Record>
QList<Record> sorted(const QList<Record> &records)
{
    return sortedBy(records, [](const Record &record) { return std::pair(record.order, record.name.toLower()); });
}

}

bool Dish::isBarcode(const QString &text)
{
    const auto fits = [](QChar letter) {
        // The bound keeps this to ASCII, as isLetterOrNumber() also holds for letters of other
        // scripts. Blanks don't fit.
        return (letter < u'\x7f' && letter.isLetterOrNumber()) || QStringView(u"._/+-").contains(letter);
    };
    return text.size() >= 3 && text.size() <= 32 && std::ranges::all_of(text, fits);
}

bool Dish::isPlu(const QString &text)
{
    return isDigits(text, 1, 6);
}

bool Dish::isHsn(const QString &text)
{
    return isDigits(text, 4, 8);
}

bool Dish::sizedByFirstGroup() const
{
    // With a price of 0, a first group of Half and Full are the sizes; with a price of 50 the same
    // group is an ordinary choice. The prices of the options aren't looked at.
    return price == 0 && !priceAtBilling && !groups.isEmpty() && !groups.first().options.isEmpty();
}

QSet<QString> Dish::linkedItemIds() const
{
    QSet<QString> ids;
    const auto collect = [&ids](const QList<StockLink> &links) {
        for (const StockLink &link : links)
            ids.insert(link.itemId);
    };
    collect(links);
    // The options of all groups count, not only the sizes.
    for (const VariantGroup &group : groups) {
        for (const VariantOption &option : group.options)
            collect(option.links);
    }
    return ids;
}

QList<Station> Menu::sortedStations() const
{
    return sortedBy(stations.all(), [this](const Station &station) {
        // False sorts before true, so the default station comes first and the others follow by
        // name.
        return std::pair(station.id != defaultStationId, station.name.toLower());
    });
}

QList<MenuCategory> Menu::sortedCategories() const
{
    return sorted(categories.all());
}

QList<Dish> Menu::dishesIn(const QString &categoryId) const
{
    QList<Dish> found;
    for (const Dish &dish : dishes) {
        // An empty id gathers the dishes whose category isn't in the menu. Any other id that the
        // menu doesn't have finds nothing.
        const bool isThere = dish.categoryId == categoryId && categories.contains(categoryId);
        if (isThere || (categoryId.isEmpty() && !categories.contains(dish.categoryId)))
            found.append(dish);
    }
    return sorted(found);
}

QList<Dish> Menu::dishesUsing(const QString &itemId) const
{
    QList<Dish> found;
    std::ranges::copy_if(dishes, std::back_inserter(found), [&](const Dish &dish) { return dish.linkedItemIds().contains(itemId); });
    return sorted(found);
}

const Station &Menu::stationFor(const MenuCategory *category) const
{
    const Station *own = category && category->stationId ? stations.find(*category->stationId) : nullptr;
    // The default has to be a station of this menu, as there is nothing further to fall back on.
    // Menu::fromJson() makes sure of it.
    return own ? *own : *stations.find(defaultStationId);
}

const Station &Menu::stationForDish(const Dish &dish) const
{
    const Station *own = dish.stationId ? stations.find(*dish.stationId) : nullptr;
    // A dish whose category is gone passes null, and gets the default station.
    return own ? *own : stationFor(categories.find(dish.categoryId));
}

qint64 Menu::nextDishSort(const QString &categoryId) const
{
    qint64 largest = 0;
    for (const Dish &dish : dishes) {
        if (dish.categoryId == categoryId)
            largest = std::max(largest, dish.order);
    }
    // Orders 10, 20 and 40 give 50, and a category without dishes gives 10. Gaps aren't filled.
    return largest + 10;
}

qint64 Menu::nextCategorySort() const
{
    qint64 largest = 0;
    for (const MenuCategory &category : categories)
        largest = std::max(largest, category.order);
    return largest + 10;
}

int Menu::categoryCount(const QString &stationId) const
{
    // Categories count for the station they end up with, so those without one, or whose own is
    // gone, count for the default.
    return int(std::ranges::count_if(categories, [&](const MenuCategory &category) { return stationFor(&category).id == stationId; }));
}

QString linksSummary(const QList<StockLink> &links, const std::function<std::optional<LinkedItem>(const QString &itemId)> &lookup)
{
    QStringList parts;
    for (const StockLink &link : links) {
        const auto item = lookup(link.itemId);
        const QString qty = qtyText(link.qty);
        // An item that the lookup doesn't find is still listed with its quantity, but without a
        // unit, so no link goes unmentioned.
        parts << (item ? item->name + ' ' + qty + ' ' + item->unit : QStringLiteral("Deleted item ") + qty);
    }
    return parts.join(QStringLiteral(", "));
}
