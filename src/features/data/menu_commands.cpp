/*
 * Writes changes of the menu as patches, in which a key names one record and its value replaces
 * it. A null value deletes the record. Saving sends the record as given, while editing first reads
 * the stored menu and applies only the difference between what was opened and what was entered.
 * Reading and writing share the caller's transaction, so nothing can change the menu between the
 * two.
 */
#include "features/data/menu_commands.h"
#include "features/data/operations.h"
#include "features/menu/menu_forms.h"
#include "features/menu/menu_patch.h"

namespace {

// Nothing: it has been deleted.
const JsonObject *storedRecord(const JsonObject &menu, const char *section, const QString &id)
{
    // The result points into the given menu, so the caller has to keep that menu in a variable for
    // as long as it uses the record.
    return objectAt(groupAt(menu, section), jsonText(id));
}

void changeRecord(Tx &tx, const QString &restaurantId, const QString &key, const JsonObject &stored, const JsonObject &record)
{
    // An edit that leaves the record as it was writes nothing, so there is no change to send for
    // it.
    if (record != stored)
        changeMenu(tx, restaurantId, {{jsonText(key), record}});
}

}

void saveDish(Tx &tx, const QString &restaurantId, const Dish &dish)
{
    changeMenu(tx, restaurantId, {{jsonText(MenuKeys::dish(dish.id)), dish.toJson()}});
}

void editDish(Tx &tx, const QString &restaurantId, const Dish &before, const Dish &after)
{
    const JsonObject menu = storedMenu(tx, restaurantId);
    const JsonObject *stored = storedRecord(menu, "d", after.id);
    // Somebody may have deleted the dish while it was being edited. There is nothing left to merge
    // with, so the whole dish is saved and comes back.
    if (!stored)
        return saveDish(tx, restaurantId, after);
    // If one device changed the price and this one only the name, before and after agree on the
    // price, and the stored one stays.
    changeRecord(tx, restaurantId, MenuKeys::dish(after.id), *stored, changedDish(*stored, before.toJson(), after.toJson()));
}

void editCategory(Tx &tx, const QString &restaurantId, const MenuCategory &before, const MenuCategory &after)
{
    const JsonObject menu = storedMenu(tx, restaurantId);
    const JsonObject *stored = storedRecord(menu, "c", after.id);
    if (!stored)
        return saveCategory(tx, restaurantId, after);
    // The same steps as for a dish, but with the general merge instead of the one made for dishes.
    changeRecord(tx, restaurantId, MenuKeys::category(after.id), *stored, changedRecord(*stored, before.toJson(), after.toJson()));
}

void deleteDish(Tx &tx, const QString &restaurantId, const QString &dishId)
{
    changeMenu(tx, restaurantId, {{jsonText(MenuKeys::dish(dishId)), nullptr}});
}

void saveCategory(Tx &tx, const QString &restaurantId, const MenuCategory &category)
{
    changeMenu(tx, restaurantId, {{jsonText(MenuKeys::category(category.id)), category.toJson()}});
}

void deleteCategory(Tx &tx, const QString &restaurantId, const QString &categoryId)
{
    // Only the category's own key is touched. Its dishes keep naming a category that is no longer
    // there, which readers have to expect.
    changeMenu(tx, restaurantId, {{jsonText(MenuKeys::category(categoryId)), nullptr}});
}

bool saveStation(Tx &tx, const QString &restaurantId, const Station &typed, bool makeDefault)
{
    // The patch depends on the other stations as well, so it is made from the menu as stored now
    // and not from what a screen last showed.
    const JsonObject patch = stationPatch(Menu::fromJson(storedMenu(tx, restaurantId)), typed, makeDefault);
    if (patch.empty())
        return false;
    changeMenu(tx, restaurantId, patch);
    return true;
}

void deleteStation(Tx &tx, const QString &restaurantId, const QString &stationId)
{
    changeMenu(tx, restaurantId, {{jsonText(MenuKeys::station(stationId)), nullptr}});
}

MenuImportPlan applyMenuImport(Tx &tx, const QString &restaurantId, const QList<ImportRow> &rows, bool taxInclusive,
                               const std::optional<double> &defaultTax)
{
    // The plan is made from the menu in the same transaction that applies it, so the returned plan
    // describes exactly what was written.
    const MenuImportPlan plan = planMenuImport(Menu::fromJson(storedMenu(tx, restaurantId)), rows, taxInclusive, defaultTax);
    changeMenuBy(tx, restaurantId, plan.patches);
    return plan;
}
