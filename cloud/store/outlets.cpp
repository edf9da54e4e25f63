/*
 * Keeps what an owner's restaurants share in one row of chains: the list of central kitchens and
 * the shared menu. Each is written without touching the other, and whichever comes first creates
 * the row. The outlets themselves aren't kept there but are worked out from the restaurants that
 * the person owns, and ids sent by a device are held against that list before they are stored.
 */
#include "cloud/store/outlets.h"
#include "cloud/store/restaurants.h"
#include "core/errors/errors.h"
#include "features/account/restaurant_profile.h"
#include <algorithm>

namespace cloud {

namespace {

// The default lets a row begin with a menu alone. A menu of NULL means that none is shared.
const Tables tables("CREATE TABLE IF NOT EXISTS chains (owner_id TEXT PRIMARY KEY, kitchens TEXT NOT NULL DEFAULT '[]', menu TEXT);");

bool owns(const QList<Outlet> &outlets, const QString &id)
{
    return std::ranges::find(outlets, id, &Outlet::id) != outlets.end();
}

QStringList ownedOf(const QList<Outlet> &outlets, QStringList ids)
{
    ids.removeIf([&](const QString &id) { return !owns(outlets, id); });
    return ids;
}

void storeMenu(Tx &tx, const QString &ownerId, const std::optional<std::string> &menu)
{
    tx.run("INSERT INTO chains (owner_id, menu) VALUES (?1, ?2) ON CONFLICT DO UPDATE SET menu = ?2", ownerId, menu);
}

}

// With several owners it is the one added first. A restaurant without an owner makes value()
// throw.
QString ownerOf(Tx &tx, const QString &restaurantId)
{
    return firstRow(tx, "SELECT person_id FROM staff WHERE restaurant_id = ? AND role = 'owner' ORDER BY rowid", [](SQLite::Statement &row) { return textIn(row.getColumn(0)); },
                    restaurantId).value();
}

QList<Outlet> outletsOf(Tx &tx, const QString &ownerId, const QString &askingRestaurant)
{
    const QStringList kitchens = firstRow(tx, "SELECT kitchens FROM chains WHERE owner_id = ?", [](SQLite::Statement &row) { return *textsIn(row.getColumn(0)); }, ownerId).value_or(QStringList());
    QList<Outlet> outlets;
    // Restaurants where the person is only staff are no part of the chain.
    for (const Restaurant &restaurant : restaurantsOf(tx, ownerId))
        if (restaurant.isOwner())
            outlets << Outlet{.id = restaurant.id, .name = restaurant.name, .gstin = RestaurantProfile::of(restaurant).gstin, .isKitchen = kitchens.contains(restaurant.id),
                              .isThis = restaurant.id == askingRestaurant};
    return outlets;
}

// "ck" is there even without a row, as an empty list; "mm" only while a menu is shared.
JsonObject chainReply(Tx &tx, const QString &ownerId)
{
    JsonObject chain{{"ck", JsonArray()}};
    tx.each("SELECT kitchens, menu FROM chains WHERE owner_id = ?", [&chain](SQLite::Statement &row) {
        chain["ck"] = jsonTexts(*textsIn(row.getColumn(0)));
        if (!row.getColumn(1).isNull())
            chain["mm"] = parseJsonObject(utf8In(row.getColumn(1)));
    }, ownerId);
    return {{"outlets", jsonList(outletsOf(tx, ownerId))}, {"chain", std::move(chain)}};
}

void setKitchens(Tx &tx, const QString &ownerId, const QStringList &ids)
{
    tx.run("INSERT INTO chains (owner_id, kitchens) VALUES (?1, ?2) ON CONFLICT DO UPDATE SET kitchens = ?2", ownerId,
           writeJson(jsonTexts(ownedOf(outletsOf(tx, ownerId), ids))));
}

void shareMenu(Tx &tx, const QString &ownerId, const std::optional<SharedMenu> &menu)
{
    const QList<Outlet> outlets = outletsOf(tx, ownerId);
    // Sharing ends: each outlet keeps what it has as its own, and then the menu is cleared. The
    // kitchens stay.
    if (!menu) {
        for (const Outlet &outlet : outlets)
            keepMenu(tx, outlet.id);
        return storeMenu(tx, ownerId, {});
    }
    if (!owns(outlets, menu->master))
        throw ApiException(400, "invalid-input", "Choose the outlet whose menu the others get.");
    SharedMenu shared = *menu;
    shared.followers = ownedOf(outlets, shared.followers);
    // The master can't follow itself.
    shared.followers.removeAll(shared.master);
    JsonObject json = shared.toJson();
    const JsonObject before = groupAt(groupAt(chainReply(tx, ownerId), "chain"), "mm");
    // What was noted as published holds only for the same master. If the menu moves from outlet A
    // to outlet B, "pub" is dropped.
    if (const Json *published = memberOf(before, "pub"); published && textAt(before, "src") == menu->master)
        json["pub"] = *published;
    storeMenu(tx, ownerId, writeJson(json));
}

}
