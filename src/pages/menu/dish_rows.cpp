/*
 * Answers a list view role by role with what is known about a dish. The rows are bare pointers to
 * dishes, and the setting that comes with them holds the menu, currency symbol and flags needed to
 * word them. show() therefore replaces both together, and the menu has to live as long as its
 * dishes are read. showPhotosFrom() must come before a dish with an image is shown, since its
 * address is asked of that Env.
 */
#include "pages/menu/dish_rows.h"
#include "features/menu/dish_draft.h"
#include "pages/widgets/tint.h"

namespace {

// Zero gives an empty string, which detailOf() drops from its line; 1 gives "1 variant group" and
// 3 gives "3 variant groups".
QString counted(qsizetype count, const QString &what)
{
    return count == 0 ? QString() : QString::number(count) + ' ' + what + (count == 1 ? "" : "s");
}

// "Half ₹120 · Full ₹200" breaks between its parts, never in them.
QString inParts(QString text)
{
    // First each space becomes a non-breaking one, then the one after each dot is turned back.
    // "Half ₹120 · Full ₹200" can thus break only before "Full".
    return text.replace(' ', QChar::Nbsp).replace(QStringLiteral("\u00a0·\u00a0"), QStringLiteral("\u00a0· "));
}

}

QVariant DishRows::data(const QModelIndex &index, int role) const
{
    const Dish &dish = *items()[index.row()];
    const Menu &menu = m_setting.menu;
    switch (role) {
    case DishId: return dish.id;
    case Name: return dish.name;
    case Food: return dish.foodType ? foodTypeCode(*dish.foodType) : QString();
    case Photo: return dish.image ? m_env->photo(*dish.image) : QString();
    case Category: return categoryOf(dish);
    // A dish's own station counts only while the menu still has it.
    case Station: return (dish.stationId && menu.stations.contains(*dish.stationId) ? "Only this dish · " : "") + menu.stationForDish(dish).name;
    case Price: return inParts(dishPriceLine(dish, m_setting.symbol));
    case Tax: return dishTaxLine(dish).value_or(QString());
    case Variants: return counted(dish.groups.size(), QStringLiteral("variant group"));
    case Active: return dish.active;
    case Favourite: return dish.favourite;
    case Badges: return badgesOf(dish);
    case Detail: return detailOf(dish);
    }
    return {};
}

QHash<int, QByteArray> DishRows::roleNames() const
{
    return {{DishId, "dishId"}, {Name, "name"}, {Food, "food"}, {Photo, "photo"}, {Category, "category"}, {Station, "station"}, {Price, "price"},
            {Tax, "tax"}, {Variants, "variants"}, {Active, "active"}, {Favourite, "favourite"}, {Badges, "badges"}, {Detail, "detail"}};
}

QString DishRows::categoryOf(const Dish &dish) const
{
    const MenuCategory *category = m_setting.menu.categories.find(dish.categoryId);
    return category ? category->name : QStringLiteral("No category");
}

QVariantList DishRows::badgesOf(const Dish &dish) const
{
    QVariantList badges;
    const auto add = [&](const char *text, Tint::Kind tone) { badges << QVariantMap{{"text", text}, {"tone", tone}}; };
    if (dish.priceAtBilling)
        add("Price at billing", Tint::Info);
    if (!dish.active)
        add("Out of stock", Tint::Danger);
    if (!m_setting.menu.categories.contains(dish.categoryId))
        add("No category", Tint::Neutral);
    if (m_setting.hasStock && dish.linkedItemIds().isEmpty())
        add("No stock linked", Tint::Neutral);
    return badges;
}

// All that a phone has room for, in one line.
QString DishRows::detailOf(const Dish &dish) const
{
    const MenuCategory *category = m_setting.menu.categories.find(dish.categoryId);
    // A first group that holds the sizes is already in the price line, so it isn't counted as an
    // add-on: three groups with sizes in the first give "2 add-on groups", and a lone group of
    // sizes gives nothing.
    QStringList parts{dishPriceLine(dish, m_setting.symbol), dishTaxLine(dish).value_or(QString()),
                      counted(dish.groups.size() - (dish.sizedByFirstGroup() ? 1 : 0), QStringLiteral("add-on group")),
                      m_setting.allCategories ? categoryOf(dish) : QString(), m_setting.menu.stationForDish(dish).name};
    if (m_setting.hasStock && dish.linkedItemIds().isEmpty())
        parts << QStringLiteral("No stock linked");
    if (dish.qrHidden || (category && category->qrHidden))
        parts << QStringLiteral("Not on QR menu");
    // Parts that don't apply were added as empty strings; left in, they would show as doubled
    // dots.
    parts.removeAll(QString());
    return parts.join(QStringLiteral(" · "));
}

void DishRows::show(QList<const Dish *> dishes, Setting setting)
{
    const Setting old = std::exchange(m_setting, std::move(setting));        // its dishes may be read until the new ones are there
    refill(std::move(dishes));
}
