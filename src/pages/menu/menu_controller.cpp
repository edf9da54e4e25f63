#include "pages/menu/menu_controller.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/inventory_item.h"
#include "pages/dialogs/dialogs.h"

TILLORA_QML_TYPE("Tillora.Pages", MenuController)

void MenuController::start()
{
    m_dishes.showPhotosFrom(providers().get<Env>());
    followRestaurant();
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
    follow(m_menu, menuProvider(providers(), m_restaurantId));
}

void MenuController::update()
{
    const auto env = providers().get<Env>();
    std::vector<MenuCategoryRow> rows;
    m_inOrder.clear();
    for (const MenuCategory &category : m_menu->sortedCategories()) {
        const QList<Dish> dishes = m_menu->dishesIn(category.id);
        m_inOrder += dishes;
        rows.push_back({.id = category.id, .name = category.name, .photo = category.image ? env->photo(*category.image) : QString(),
                        .summary = QStringLiteral("%1 %2 · ").arg(dishes.size()).arg(dishes.size() == 1 ? "dish" : "dishes") + m_menu->stationFor(&category).name,
                        .offQr = category.qrHidden});
    }
    m_inOrder += m_menu->uncategorised();
    m_names.clear();
    for (const Dish &dish : m_inOrder)
        m_names << dish.name.toLower();
    m_categories.show(std::move(rows));
    if (!m_menu->categories.contains(m_category))
        m_category.clear();
    find();
}

void MenuController::find()
{
    const QString wanted = m_search.trimmed().toLower();
    QList<Dish> found;
    for (qsizetype i = 0; i < m_inOrder.size(); ++i)
        if ((m_category.isEmpty() || m_inOrder[i].categoryId == m_category) && m_names[i].contains(wanted))
            found << m_inOrder[i];
    const QString symbol = currencySymbol(restaurant() ? restaurant()->currencyCode() : QStringLiteral("INR"));
    m_dishes.show(std::move(found), {.menu = *m_menu, .symbol = symbol, .hasStock = !m_items->isEmpty(), .allCategories = m_category.isEmpty()});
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

Task<> MenuController::change(QPointer<MenuController> self, Dish before, Dish after, QString notice)
{
    const auto data = self->providers().get<RestaurantDataRepository>();
    co_await data->change(self->m_restaurantId, editDish, before, after);
    if (self)
        showToast(self, notice, ToastKind::Success);
}

#include "moc_menu_controller.cpp"
