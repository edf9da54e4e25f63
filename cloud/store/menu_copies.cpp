// One outlet's menu goes to those that follow it. What is theirs alone stays: whether a dish is on, favourites, where tickets print, dishes
// of their own, and their prices where the owner wants that.
#include "cloud/store/data_operations.h"
#include "cloud/store/outlets.h"
#include "cloud/store/people.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include "features/menu/menu_models.h"
#include "features/menu/menu_patch.h"
#include "features/outlets/transfer.h"
#include <QHash>
#include <QSet>
#include <QUuid>
#include <algorithm>

namespace cloud {

namespace {

// What an outlet has from the master: that goes once the master has it no more.
const Tables tables("CREATE TABLE IF NOT EXISTS copied_menu (restaurant_id TEXT NOT NULL, key TEXT NOT NULL, PRIMARY KEY (restaurant_id, key)) WITHOUT ROWID;");

// What one run of copyTo knows about the two outlets. The raw menus stand beside the parsed ones,
// since a record that can't be parsed must still count as being there. `items`, `newItems`,
// `links` and `ownCategories` grow during the run, so later steps depend on earlier ones. `how` is
// a reference and has to outlive this.
struct Copying {
    const SharedMenu &how;
    JsonObject masterMenu = {}, ownMenu = {};
    Menu master = {}, own = {};
    ById<InventoryItem> masterItems = {}, items = {};
    std::vector<InventoryItem> newItems = {};
    QSet<QString> before = {}, links = {};           // what came from the master the last time, and which links do now
    QHash<QString, QString> ownCategories = {};      // that the outlet has by the same name: by the master's id
};

// " Soups" and "soups " count as the same name.
QString nameKey(const QString &name)
{
    return name.trimmed().toLower();
}

// Also of a record that nobody can read.
bool hasRecord(const JsonObject &menu, const QString &key)
{
    return groupAt(menu, key.section('.', 0, 0).toStdString()).contains(key.section('.', 1).toStdString());
}

// What the outlet has added itself.
bool isOwn(const Copying &copying, const QString &key)
{
    return !copying.before.contains(key) && !hasRecord(copying.masterMenu, key);
}

// The outlet's own category of this name takes the master's dishes.
const MenuCategory *categoryAt(const Copying &copying, const MenuCategory &from)
{
    const auto isLikeIt = [&](const MenuCategory &own) { return nameKey(own.name) == nameKey(from.name) && isOwn(copying, MenuKeys::category(own.id)); };
    const MenuCategory *same = copying.own.categories.find(from.id);
    const auto named = std::ranges::find_if(copying.own.categories, isLikeIt);
    return same || named == copying.own.categories.end() ? same : &*named;
}

// Empty if the dish's category isn't in the menu, so two dishes without one count as being in the
// same.
QString categoryNameIn(const Menu &menu, const Dish &dish)
{
    const MenuCategory *category = menu.categories.find(dish.categoryId);
    return category ? nameKey(category->name) : QString();
}

// The outlet has a dish of its own like this one. Where several are called so, they are told apart by their categories.
bool hasOwnDish(const Copying &copying, const Dish &from)
{
    const auto isNamed = [name = nameKey(from.name)](const Dish &dish) { return nameKey(dish.name) == name; };
    const auto isAlike = [&](const Dish &own) { return isNamed(own) && isOwn(copying, MenuKeys::dish(own.id)); };
    // With one "Coffee" at the master and one of the outlet's own, the name is enough, even in
    // different categories. With two at either side, the category names have to agree as well.
    const bool isOnlyOne = std::ranges::count_if(copying.master.dishes, isNamed) == 1 && std::ranges::count_if(copying.own.dishes, isAlike) == 1;
    const auto isLikeIt = [&](const Dish &own) {
        return isAlike(own) && (isOnlyOne || categoryNameIn(copying.own, own) == categoryNameIn(copying.master, from));
    };
    // A dish that is here under the master's id is updated, not taken for the outlet's own.
    return !copying.own.dishes.contains(from.id) && std::ranges::any_of(copying.own.dishes, isLikeIt);
}

// The outlet may have it under an id of its own.
const InventoryItem *itemAt(const Copying &copying, const InventoryItem &from)
{
    // A link's quantity has to be converted into the item's unit, so an item whose unit doesn't
    // allow that won't do, whatever its name or id.
    const auto takes = [&](const InventoryItem &item) { return !item.deleted && unitsIn(from.unit, item.unit); };
    const auto isNamed = [&](const InventoryItem &item) { return takes(item) && nameKey(item.name) == nameKey(from.name); };
    const InventoryItem *same = copying.items.find(from.id);
    if (same && takes(*same))
        return same;
    // Reached too if the item with the master's id is deleted here or has a unit that doesn't fit:
    // one of the same name may take its place.
    const auto named = std::ranges::find_if(copying.items, isNamed);
    return named == copying.items.end() ? nullptr : &*named;
}

// These keys are kept in copied_menu beside those of dishes and categories, and the next run finds
// them in `before`.
QString linkKey(const QString &place, const StockLink &link)
{
    return "l." + place + ' ' + link.itemId;
}

// `place`: the dish or option. Where the master links nothing that is here, what the outlet has linked itself stays.
QList<StockLink> linksAt(Copying &copying, const QString &place, const QList<StockLink> &links, const QList<StockLink> &own)
{
    QList<StockLink> here;
    for (const StockLink &link : links) {
        const InventoryItem *from = copying.masterItems.find(link.itemId);
        // Links to items that the master has deleted, or doesn't know, are dropped.
        if (!from || from->deleted)
            continue;
        // An item is made only if its id is free here. If the id belongs to a deleted item or one
        // with an unfitting unit, and no name matches, the link is left out. The new item goes
        // into `items` at once, so the next dish that links it finds it and doesn't add it again.
        if (!itemAt(copying, *from) && !copying.items.contains(from->id) && copying.how.copiesItems) {
            const InventoryItem item{.id = from->id, .name = from->name, .unit = from->unit, .cost = from->cost, .image = from->image};
            copying.items.add(item);
            copying.newItems.push_back(item);
        }
        if (const InventoryItem *to = itemAt(copying, *from)) {
            // itemAt gives only items whose unit can be converted, so unitsIn has a value here. If
            // one unit of the master's is 1000 of the outlet's, 0.25 becomes 250.
            here.append({to->id, round3(link.qty * *unitsIn(from->unit, to->unit))});
            copying.links << linkKey(place, here.last());
        }
    }
    // Links that came from the master the last time are not taken for the outlet's own, so they go
    // once the master drops them. As soon as one link of the master's fits, the outlet's own at
    // this place give way.
    if (here.isEmpty())
        std::ranges::copy_if(own, std::back_inserter(here), [&](const StockLink &link) { return !copying.before.contains(linkKey(place, link)); });
    return here;
}

// The option is looked for in each group, so its links are found even if the master has moved it
// to another one. A dish that is new here has none.
QList<StockLink> ownLinks(const Dish *own, const QString &optionId)
{
    for (const VariantGroup &group : own ? own->groups : QList<VariantGroup>())
        for (const VariantOption &option : group.options)
            if (option.id == optionId)
                return option.links;
    return {};
}

// A price and its sizes belong together: with others than before, the master's hold. Whether tax is in it stays with a price that is kept.
void keepPrices(Dish &dish, const Dish &own)
{
    if (dish.sizedByFirstGroup() != own.sizedByFirstGroup() || dish.priceAtBilling != own.priceAtBilling || dish.unit != own.unit)
        return;
    // Where one of the two has no tax set, there is nothing to convert and the prices are taken as
    // they are.
    const bool isTaxedAlike = !dish.tax || !own.tax || dish.tax->inclusive == own.tax->inclusive;
    // Both the group's and the option's id have to match. An option that the outlet doesn't have
    // yet gets the master's price, turned to the outlet's way of counting tax.
    const auto priceHere = [&](const QString &groupId, const VariantOption &option) {
        for (const VariantGroup &ownGroup : own.groups)
            for (const VariantOption &ownOption : ownGroup.options)
                if (ownGroup.id == groupId && ownOption.id == option.id)
                    return ownOption.price;
        if (isTaxedAlike)
            return option.price;             // new here
        // Only reached when both dishes have a tax. At a rate of 5, a new option at 100 without
        // tax becomes 105 where the outlet's prices include it, and 105 with tax becomes 100 where
        // they don't.
        return own.tax->inclusive ? option.price + percentOf(option.price, dish.tax->rate) : shareOf(option.price, 100, 100 + dish.tax->rate);
    };
    for (VariantGroup &group : dish.groups)
        for (VariantOption &option : group.options)
            option.price = priceHere(group.id, option);
    dish.price = own.price;
    // The rate stays the master's; only whether the price includes it follows the outlet.
    if (!isTaxedAlike)
        dish.tax->inclusive = own.tax->inclusive;
}

// Starts from a copy of the master's dish and puts back what belongs to the outlet. A dish that is
// new here is on, is no favourite and has no station. Besides the dish it gives, it fills `links`
// and `newItems` of the run.
Dish dishAt(Copying &copying, Dish dish)
{
    const Dish *own = copying.own.dishes.find(dish.id);
    // Only categories for which the outlet has one of its own by that name are in this table;
    // other ids stay as they are.
    dish.categoryId = copying.ownCategories.value(dish.categoryId, dish.categoryId);
    dish.active = !own || own->active;
    dish.favourite = own && own->favourite;
    dish.stationId = own ? own->stationId : std::nullopt;
    dish.links = linksAt(copying, dish.id, dish.links, own ? own->links : QList<StockLink>());
    // Options get a place of their own, "dish/option", so a link of the dish and one of its option
    // to the same item stay two keys.
    for (VariantGroup &group : dish.groups)
        for (VariantOption &option : group.options)
            option.links = linksAt(copying, dish.id + '/' + option.id, option.links, ownLinks(own, option.id));
    if (own && copying.how.keepsPrices)
        keepPrices(dish, *own);
    return dish;
}

// The changes are handed over as operations, each with a new id and all with the sender's time.
// Items go first, because the dishes in the patch link to them.
void putAll(Tx &tx, const Sender &sender, const JsonObject &patch, const std::vector<InventoryItem> &items)
{
    const auto take = [&](const char *kind, JsonObject operation) {
        operation["id"] = jsonText(QUuid::createUuid().toString(QUuid::WithoutBraces));
        operation["at"] = sender.now;
        takeOperation(tx, sender, kind, std::move(operation));
    };
    for (const InventoryItem &item : items)
        take("stock", {{"op", "item"}, {"item", jsonText(item.id)}, {"data", item.toData()}});
    // One operation takes at most mostPatchEntries entries. Were that 100, a patch of 250 would go
    // as 100, 100 and 50; exchange empties `part` for the next round.
    JsonObject part;
    for (const auto &entry : patch) {
        part[entry.key()] = entry.value();
        if (part.size() == mostPatchEntries)
            take("menu", {{"patch", std::exchange(part, {})}});
    }
    if (!part.empty())
        take("menu", {{"patch", std::move(part)}});
}

// Compares the two menus and collects just what differs. A dry run goes the same way up to the
// counts and returns before the first write, so its numbers are those of a real run on the same
// data.
MenuChanges copyTo(Tx &tx, const Sender &sender, const SharedMenu &how, bool dryRun)
{
    Copying copying{.how = how, .masterMenu = storedMenu(tx, how.master), .ownMenu = storedMenu(tx, sender.restaurantId)};
    copying.master = Menu::fromJson(copying.masterMenu);
    copying.own = Menu::fromJson(copying.ownMenu);
    copying.masterItems = allRecords<InventoryItem>(tx, how.master);
    copying.items = allRecords<InventoryItem>(tx, sender.restaurantId);
    MenuChanges changes{.outletId = sender.restaurantId};
    QStringList gone;
    tx.each("SELECT key FROM copied_menu WHERE restaurant_id = ? ORDER BY key DESC", [&](SQLite::Statement &row) { gone << textIn(row.getColumn(0)); }, sender.restaurantId);
    // Has to be filled before the first isOwn, which would otherwise take copied records for the
    // outlet's own.
    copying.before = QSet(gone.begin(), gone.end());
    JsonObject patch;
    QStringList copied;
    // Categories come before dishes, since dishAt needs ownCategories complete.
    for (MenuCategory category : copying.master.categories) {
        const MenuCategory *own = categoryAt(copying, category);
        // The outlet's own category is neither changed nor noted as copied, so it isn't removed
        // when the master drops its counterpart.
        if (own && own->id != category.id) {
            copying.ownCategories.insert(category.id, own->id);
            continue;
        }
        // Noted even if nothing differs below: the list says what comes from the master, not what
        // changed this time.
        copied << MenuKeys::category(category.id);
        category.stationId = own ? own->stationId : std::nullopt;
        if (own && *own == category)
            continue;
        ++changes.categories;
        patch[MenuKeys::category(category.id).toStdString()] = category.toJson();
    }
    for (const Dish &dish : copying.master.dishes) {
        if (hasOwnDish(copying, dish))
            continue;
        copied << MenuKeys::dish(dish.id);
        // Called in a dry run too, as this is where missing items are found and counted.
        const Dish *own = copying.own.dishes.find(dish.id), here = dishAt(copying, dish);
        if (own && *own == here)
            continue;
        ++(own ? changes.changed : changes.added);
        patch[MenuKeys::dish(dish.id).toStdString()] = here.toJson();
    }
    // What remains came from the master before, is gone there and is still here. The raw menus are
    // asked, so a master's record that can't be read doesn't get its copy deleted.
    gone.removeIf([&](const QString &key) { return hasRecord(copying.masterMenu, key) || !hasRecord(copying.ownMenu, key); });
    for (const QString &key : gone) {            // dishes come before categories
        const QString id = key.section('.', 1);
        // A dish holds its category here unless it is being removed or is copied in this run. A
        // category that stays this way isn't remembered below, so from then on it counts as the
        // outlet's own.
        const auto staysIn = [&](const Dish &dish) { return dish.categoryId == id && !gone.contains(MenuKeys::dish(dish.id)) && !copied.contains(MenuKeys::dish(dish.id)); };
        if (key.startsWith("c.") && std::ranges::any_of(copying.own.dishes, staysIn))
            continue;                            // the outlet's own dishes stay where they are
        ++(key.startsWith("c.") ? changes.categories : changes.removed);
        patch[key.toStdString()] = nullptr;
    }
    changes.items = qint64(copying.newItems.size());
    if (dryRun)
        return changes;
    putAll(tx, sender, patch, copying.newItems);
    // The list is written anew as a whole, so keys that no longer come from the master drop out of
    // it.
    tx.run("DELETE FROM copied_menu WHERE restaurant_id = ?", sender.restaurantId);
    const auto remember = [&](const QString &key) { tx.run("INSERT INTO copied_menu (restaurant_id, key) VALUES (?, ?)", sender.restaurantId, key); };
    for (const QString &key : copied)
        remember(key);
    // `links` is a set: a dish that links the same item twice gives one key, and the table takes
    // each key once.
    for (const QString &link : copying.links)
        remember(link);
    return changes;
}

}

// With the list forgotten, records that the master no longer has count as the outlet's own, and a
// later copy doesn't remove them.
void keepMenu(Tx &tx, const QString &restaurantId)
{
    tx.run("DELETE FROM copied_menu WHERE restaurant_id = ?", restaurantId);
}

QList<MenuChanges> publishMenu(Tx &tx, const QString &ownerId, bool dryRun)
{
    const JsonObject chain = groupAt(chainReply(tx, ownerId), "chain");
    const SharedMenu how = SharedMenu::fromJson(memberOf(chain, "mm"));
    if (how.master.isEmpty())
        throw ApiException(409, "no-master", "Choose the outlet whose menu the others get.");
    const QString name = personById(tx, ownerId).fullName.value_or(QString());
    QList<MenuChanges> changes;
    // An outlet that is listed as a follower but is not among the owner's outlets gets nothing,
    // and the master is never copied onto itself.
    for (const Outlet &outlet : outletsOf(tx, ownerId))
        if (how.followers.contains(outlet.id) && outlet.id != how.master)
            changes << copyTo(tx, {outlet.id, name, tx.clock().milliseconds()}, how, dryRun);
    // The chain remembers when the menu was last published and by whom. A dry run leaves that as
    // it was.
    if (!dryRun) {
        JsonObject menu = how.toJson();
        menu["pub"] = {tx.clock().milliseconds(), nullptr, jsonText(name)};
        tx.run("UPDATE chains SET menu = ? WHERE owner_id = ?", writeJson(menu), ownerId);
    }
    return changes;
}

}
