/*
 * Checks the names typed for categories and stations, builds what is saved, and words what
 * deleting one would mean. An empty id stands for a new record, which gets an unused id when it is
 * built. Everything is worked out from the given menu, which stays as it is.
 */
#include "features/menu/menu_forms.h"
#include "core/ids.h"
#include "features/menu/menu_patch.h"
#include <algorithm>

namespace {

template <class Record>
bool isNameTaken(const ById<Record> &records, const QString &name, const QString &editingId)
{
    // The record being edited is skipped, so it can keep its own name or change only the case of
    // it.
    return std::ranges::any_of(records, [&](const Record &other) { return other.id != editingId && other.name.toLower() == name.toLower(); });
}

template <class Record>
QString newId(const ById<Record> &records)
{
    return ShortIds::createUnused([&](const QString &id) { return records.contains(id); });
}

}

std::optional<QString> categoryNameError(const Menu &menu, const QString &name, const QString &editingId)
{
    if (name.isEmpty())
        return QStringLiteral("Give the category a name");
    if (isNameTaken(menu.categories, name, editingId))
        return "There is already a category called " + name;
    return std::nullopt;
}

MenuCategory buildCategory(const Menu &menu, MenuCategory typed)
{
    const MenuCategory *existing = menu.categories.find(typed.id);
    // An edited category keeps its place, whatever the form passed as order.
    typed.order = existing ? existing->order : menu.nextCategorySort();
    if (typed.id.isEmpty())
        typed.id = newId(menu.categories);
    // The station is written out even when it is the default one, so a category without a choice
    // stays with today's default if another becomes the default later.
    typed.stationId = menu.stationFor(&typed).id;
    return typed;
}

std::optional<QString> categoryDeleteBlock(const Menu &menu, const MenuCategory &category)
{
    const qsizetype count = menu.dishesIn(category.id).size();
    if (count == 0)
        return std::nullopt;
    return QStringLiteral("Move or delete its %1 %2 first.").arg(count).arg(count == 1 ? "dish" : "dishes");
}

std::optional<QString> stationNameError(const Menu &menu, const QString &name, const QString &editingId)
{
    if (name.isEmpty())
        return QStringLiteral("Give the station a name");
    if (name.size() > 40)
        return QStringLiteral("Keep it under 40 characters");
    if (isNameTaken(menu.stations, name, editingId))
        return "There is already a station called " + name;
    return std::nullopt;
}

JsonObject stationPatch(const Menu &menu, Station typed, bool makeDefault)
{
    // The id has to be there first: it is the key in the patch and also what "dst" points to when
    // a new station becomes the default.
    if (typed.id.isEmpty())
        typed.id = newId(menu.stations);
    JsonObject patch;
    const Station *existing = menu.stations.find(typed.id);
    // The name is all that is saved of a station, so an equal name leaves nothing to write.
    if (!existing || existing->name != typed.name)
        patch[jsonText(MenuKeys::station(typed.id))] = typed.toJson();
    if (makeDefault && typed.id != menu.defaultStationId)
        patch["dst"] = jsonText(typed.id);
    return patch;
}

QString stationDeleteMessage(const Menu &menu, const Station &station)
{
    const int count = menu.categoryCount(station.id);
    if (count == 0)
        return QStringLiteral("No category uses this station.");
    return QStringLiteral("%1 %2 will send their KOTs to ").arg(count).arg(count == 1 ? "category" : "categories")
           + menu.stations.find(menu.defaultStationId)->name + " instead.";
}
