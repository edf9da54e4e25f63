/*
 * Feeds the menu screen with its categories and dishes and carries out the quick changes made in
 * the list. The work is split by cost: update() copies and sorts the menu when the data changes,
 * while find() only filters that sorted list when the category or search text changes. Both the
 * sorted list and the rows point to dishes instead of copying them, so m_read has to stay the menu
 * they came from. Quick changes go to the repository and don't touch the rows here.
 */
#include "pages/menu/menu_controller.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/inventory_item.h"
#include "features/data/live_records.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/dialogs/dialogs.h"
#include <algorithm>

TILLORA_QML_TYPE("Tillora.Pages", MenuController)

void MenuController::start()
{
    m_dishes.showPhotosFrom(providers().get<Env>());
    followRestaurant();
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
    follow(m_menu, menuProvider(providers(), m_restaurantId));
}

// Thousands of dishes are neither copied nor sorted category by category: it would be felt.
void MenuController::update()
{
    const auto env = providers().get<Env>();
    // The pointers collected in m_inOrder lead into this copy, so the list must be refilled
    // whenever it is replaced.
    m_read = *m_menu;
    const QList<MenuCategory> categories = m_read.sortedCategories();
    QHash<QString, qsizetype> places;
    for (const MenuCategory &category : categories)
        places.insert(category.id, places.size());
    // One count more than there are categories, for dishes whose category the menu doesn't have.
    // With three categories the places are 0 to 2, and such dishes get 3, which also sorts them
    // last.
    std::vector<int> counts(size_t(categories.size()) + 1);
    m_inOrder.clear();
    for (const Dish &dish : m_read.dishes) {
        const qsizetype place = places.value(dish.categoryId, categories.size());
        ++counts[size_t(place)];
        m_inOrder.push_back({.category = place, .order = dish.order, .name = dish.name.toLower(), .dish = &dish});
    }
    // The pointer comes last to settle ties, as this sort doesn't keep equal entries in their
    // order.
    std::ranges::sort(m_inOrder, {}, [](const Listed &one) { return std::tie(one.category, one.order, one.name, one.dish); });
    std::vector<MenuCategoryRow> rows;
    for (const MenuCategory &category : categories) {
        // rows.size() is the place of the category being added, as the rows are built in the same
        // order as `places`; read it before push_back().
        const int count = counts[rows.size()];
        rows.push_back({.id = category.id, .name = category.name, .photo = category.image ? env->photo(*category.image) : QString(),
                        .summary = QStringLiteral("%1 %2 · ").arg(count).arg(count == 1 ? "dish" : "dishes") + m_read.stationFor(&category).name,
                        .offQr = category.qrHidden});
    }
    m_categories.show(std::move(rows));
    // A chosen category that has been deleted would leave an empty list, so the filter goes back
    // to all dishes.
    if (!m_read.categories.contains(m_category))
        m_category.clear();
    find();
}

void MenuController::find()
{
    // The names in m_inOrder are in lower case already, so " Tea" becomes "tea" and finds "Iced
    // Tea". An empty text is contained in every name and filters nothing.
    const QString wanted = m_search.trimmed().toLower();
    QList<const Dish *> found;
    for (const Listed &one : m_inOrder)
        if ((m_category.isEmpty() || one.dish->categoryId == m_category) && one.name.contains(wanted))
            found << one.dish;
    const QString symbol = currencySymbol(restaurant() ? restaurant()->currencyCode() : QStringLiteral("INR"));
    // The category is named in a dish's line only when the list isn't limited to one.
    m_dishes.show(std::move(found), {.menu = m_read, .symbol = symbol, .hasStock = !m_items->isEmpty(), .allCategories = m_category.isEmpty()});
    emit changed();
}

void MenuController::setCategory(const QString &category)
{
    m_category = category;
    find();
}

void MenuController::setSearch(const QString &text)
{
    m_search = text;
    find();
}

QVariantList MenuController::tabs() const
{
    const auto tab = [](int value, const char *name, qsizetype count) {
        return QVariantMap{{"value", value}, {"text", QString::fromUtf8(name) + " · " + QString::number(count)}};
    };
    return {tab(0, "Dishes", m_menu->dishes.size()), tab(1, "Categories", m_menu->categories.size()), tab(2, "Stations", m_menu->stations.size())};
}

QVariantList MenuController::filters() const
{
    QVariantList all;
    if (hasCategories())
        all << QVariantMap{{"value", QString()}, {"text", "All"}};
    for (const MenuCategoryRow &category : m_categories.rows())
        all << QVariantMap{{"value", category.id}, {"text", category.name}};
    return all;
}

QString MenuController::emptyTitle() const
{
    return m_search.trimmed().isEmpty() ? QStringLiteral("No dishes yet") : QStringLiteral("No matches");
}

QString MenuController::emptyMessage() const
{
    return hasCategories() ? QStringLiteral("Add a dish with its price, tax, variants and the stock it uses.")
                           : QStringLiteral("Start with a category, like Starters or Drinks, then add its dishes.");
}

bool MenuController::mayAddDish()
{
    if (!hasCategories())
        showToast(this, QStringLiteral("Add a category first."));
    return hasCategories();
}

void MenuController::setActive(const QString &dishId, bool active)
{
    const Dish *dish = m_menu->dishes.find(dishId);
    // An unknown id ends this quietly, before may() is asked.
    if (!dish || !may("menu", "change the menu"))
        return;
    Dish after = *dish;
    after.active = active;
    launch(change(this, *dish, after, dish->name + (active ? " is in stock" : " is out of stock")));
}

void MenuController::toggleFavourite(const QString &dishId)
{
    const Dish *dish = m_menu->dishes.find(dishId);
    if (!dish || !may("menu", "change the menu"))
        return;
    Dish after = *dish;
    after.favourite = !dish->favourite;
    launch(change(this, *dish, after, after.favourite ? QStringLiteral("Added to favourites") : QStringLiteral("Removed from favourites")));
}

// The dishes are taken by value because the caller's pointer leads into the live menu, which can
// change during the wait. `self` is tested again afterwards, as the screen may be gone by then;
// the change itself doesn't depend on the toast.
Task<> MenuController::change(QPointer<MenuController> self, Dish before, Dish after, QString notice)
{
    const auto data = self->providers().get<RestaurantDataRepository>();
    co_await data->change(self->m_restaurantId, editDish, before, after);
    if (self)
        showToast(self, notice, ToastKind::Success);
}

#include "moc_menu_controller.cpp"
