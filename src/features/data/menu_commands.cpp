#include "features/data/menu_commands.h"
#include "features/data/operations.h"
#include "features/menu/menu_patch.h"

void saveDish(Tx &tx, const Clock &clock, const QString &restaurantId, const Dish &dish)
{
    changeMenu(tx, clock, restaurantId, {{jsonText(MenuKeys::dish(dish.id)), dish.toJson()}});
}

void deleteDish(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &dishId)
{
    changeMenu(tx, clock, restaurantId, {{jsonText(MenuKeys::dish(dishId)), nullptr}});
}

void saveCategory(Tx &tx, const Clock &clock, const QString &restaurantId, const MenuCategory &category)
{
    changeMenu(tx, clock, restaurantId, {{jsonText(MenuKeys::category(category.id)), category.toJson()}});
}

void deleteCategory(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &categoryId)
{
    changeMenu(tx, clock, restaurantId, {{jsonText(MenuKeys::category(categoryId)), nullptr}});
}

QString applyMenuImport(Tx &tx, const Clock &clock, const QString &restaurantId, const QList<ImportRow> &rows, bool taxInclusive,
                        const std::optional<double> &defaultTax)
{
    const MenuImportPlan plan = planMenuImport(Menu::fromJson(storedMenu(tx, restaurantId)), rows, taxInclusive, defaultTax);
    for (const JsonObject &patch : plan.patches)
        changeMenu(tx, clock, restaurantId, patch);
    return plan.summary();
}
