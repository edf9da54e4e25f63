#pragma once
// The names of restaurants' guest websites, and the keys of the codes on their tables.
#include "cloud/store/store.h"
#include "core/json/json.h"
#include "features/account/account.h"

namespace cloud {

std::optional<QString> siteSlug(Tx &tx, const QString &restaurantId);
QStringList siteSuggestions(Tx &tx, const Restaurant &restaurant);                             // that are free
std::optional<QString> siteSlugProblem(Tx &tx, const QString &restaurantId, const QString &slug);   // why the restaurant can't have it
void claimSite(Tx &tx, const QString &restaurantId, const QString &slug);                      // the earlier name leads nowhere then

std::optional<Restaurant> restaurantAt(Tx &tx, const QString &slug);                           // as its owner sees it

// What a patch of the floor makes of it. A table whose code is to be new keeps all else, so that the right to manage the website is
// enough for that.
bool asksOnlyForCodes(const JsonObject &floorPatch);
JsonObject patchedFloor(JsonObject floor, const JsonObject &patch);

}
