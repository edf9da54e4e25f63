/*
 * Gives a restaurant a slug of its own, finds it by that slug, and changes floors.
 * siteSuggestions() and claimSite() share the checks of siteSlugProblem(), so a suggested name can
 * be claimed unless somebody takes it in between. In a floor patch, entries with `nq` ask for a
 * new code and are handled apart from the others.
 */
#include "cloud/store/sites.h"
#include "cloud/store/restaurants.h"
#include "core/errors/errors.h"
#include "core/ids.h"
#include "features/tables/floor.h"
#include <QRegularExpression>

namespace cloud {

namespace {

const Tables tables("CREATE TABLE IF NOT EXISTS sites (restaurant_id TEXT PRIMARY KEY, slug TEXT NOT NULL UNIQUE);");

bool wantsCode(const Json &entry)
{
    return membersOf(&entry).contains("nq");
}

}

std::optional<QString> siteSlug(Tx &tx, const QString &restaurantId)
{
    return firstRow(tx, "SELECT slug FROM sites WHERE restaurant_id = ?", [](SQLite::Statement &row) { return textIn(row.getColumn(0)); }, restaurantId);
}

QStringList siteSuggestions(Tx &tx, const Restaurant &restaurant)
{
    static const QRegularExpression others(QStringLiteral("[^a-z0-9]+"));
    const QStringList words = restaurant.name.toLower().split(others, Qt::SkipEmptyParts);
    // "Joe's Cafe" gives joescafe, joe-s-cafe, joescafe-menu and joescafe-restaurant. A name
    // without any of these letters or digits leaves only an empty text, "-menu" and "-restaurant",
    // which siteSlugProblem() refuses, so the list is empty.
    QStringList names{words.join(QString()), words.join('-'), words.join(QString()) + "-menu", words.join(QString()) + "-restaurant"};
    names.removeDuplicates();
    names.removeIf([&](const QString &name) { return siteSlugProblem(tx, restaurant.id, name).has_value(); });
    return names.first(std::min<qsizetype>(3, names.size()));
}

std::optional<QString> siteSlugProblem(Tx &tx, const QString &restaurantId, const QString &slug)
{
    static const QRegularExpression form(QStringLiteral("\\A[a-z0-9]([a-z0-9-]*[a-z0-9])?\\z"));
    static const QStringList reserved{"admin", "api", "app", "guests", "help", "mail", "support", "tillora", "www"};
    if (slug.size() < 3)
        return QStringLiteral("Use at least 3 letters.");
    if (slug.size() > 30 || !form.match(slug).hasMatch())
        return QStringLiteral("Use up to 30 letters and digits, with hyphens only between them.");
    if (reserved.contains(slug))
        return QStringLiteral("This name is not available.");
    const auto owner = firstRow(tx, "SELECT restaurant_id FROM sites WHERE slug = ?", [](SQLite::Statement &row) { return textIn(row.getColumn(0)); }, slug);
    // A restaurant's own slug is no problem, so it can be claimed again.
    return owner && *owner != restaurantId ? std::optional(QStringLiteral("Another restaurant has this name.")) : std::nullopt;
}

void claimSite(Tx &tx, const QString &restaurantId, const QString &slug)
{
    if (const auto problem = siteSlugProblem(tx, restaurantId, slug))
        throw ApiException(409, "name-taken", *problem);
    // Replaces the restaurant's former slug, which then is free for others.
    tx.run("INSERT INTO sites (restaurant_id, slug) VALUES (?1, ?2) ON CONFLICT (restaurant_id) DO UPDATE SET slug = ?2", restaurantId, slug);
}

std::optional<Restaurant> restaurantAt(Tx &tx, const QString &slug)
{
    const auto read = [](SQLite::Statement &row) { return std::pair(textIn(row.getColumn(0)), textIn(row.getColumn(1))); };
    // restaurantOf() takes a person too, so the restaurant is read as its owner; without one there
    // is no result.
    const auto owned = firstRow(tx, "SELECT s.person_id, s.restaurant_id FROM sites JOIN staff s USING (restaurant_id) WHERE slug = ? AND s.role = 'owner'", read, slug);
    return owned ? restaurantOf(tx, owned->first, owned->second) : std::nullopt;
}

bool asksOnlyForCodes(const JsonObject &patch)
{
    // all_of also holds for an empty patch, hence the first test.
    return !patch.empty() && std::ranges::all_of(patch, [](const auto &change) { return change.key().starts_with("t.") && wantsCode(change.value()); });
}

JsonObject patchedFloor(JsonObject floor, const JsonObject &patch)
{
    // Entries with `nq` are held back whole, so the code is made here and nothing else in them
    // reaches the floor.
    JsonObject others;
    for (const auto &change : patch)
        if (!wantsCode(change.value()))
            others[change.key()] = change.value();
    floor = Floor::patched(std::move(floor), others);
    // substr(2) cuts "t." off: "t.5" names table 5. A table that isn't on the floor is passed over
    // and not created.
    if (Json *tables = floor.if_contains("t"); tables && tables->is_object())
        for (const auto &change : patch)
            if (Json *table = tables->get_object().if_contains(change.key().substr(2)); table && table->is_object() && wantsCode(change.value()))
                table->get_object()["q"] = jsonText(ShortIds::create(12));
    return floor;
}

}
