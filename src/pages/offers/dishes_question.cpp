/*
 * Lets the user tick dishes from a searchable list of the whole menu. The constructor flattens the
 * menu once into m_all, search() copies the matches into m_found, and toggle() keeps m_chosen in
 * step with the shown row.
 */
#include "pages/offers/dishes_question.h"
#include "core/widgets/qml_type.h"
#include "features/menu/menu_models.h"

TILLORA_QML_TYPE("Tillora.Pages", DishesQuestion)

DishesQuestion::DishesQuestion(const Menu &menu, DishIds chosen) : m_chosen(std::move(chosen))
{
    const auto add = [this](const QList<Dish> &dishes, const QString &category) {
        for (const Dish &dish : dishes)
            m_all.push_back({.id = dish.id, .name = dish.name, .category = category});
    };
    for (const MenuCategory &category : menu.sortedCategories())
        add(menu.dishesIn(category.id), category.name);
    add(menu.uncategorised(), QStringLiteral("Other"));
    // An empty text is contained in every name, so this first search shows all dishes.
    search({});
}

void DishesQuestion::search(const QString &text)
{
    const QString wanted = text.trimmed();
    std::vector<DishTick> found;
    for (const DishTick &dish : m_all) {
        if (!dish.name.contains(wanted, Qt::CaseInsensitive))
            continue;
        found.push_back(dish);
        // Ticks come from m_chosen, not from m_all, so they survive a search that hides the dish.
        found.back().ticked = m_chosen.contains(dish.id);
    }
    m_found.show(std::move(found));
    emit changed();
}

bool DishesQuestion::hasTicked() const
{
    return std::ranges::any_of(m_found.rows(), &DishTick::ticked);
}

void DishesQuestion::toggle(int row)
{
    // The row counts within the current search result, not m_all, and must be in its range.
    DishTick dish = m_found.rows()[size_t(row)];
    dish.ticked = !dish.ticked;
    if (dish.ticked)
        m_chosen.insert(dish.id);
    else
        m_chosen.erase(dish.id);
    m_found.change(row, dish);
    emit changed();
}

#include "moc_dishes_question.cpp"
