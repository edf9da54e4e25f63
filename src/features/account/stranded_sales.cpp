/*
 * Finds restaurants whose changes still wait on this device although the signed-in account no
 * longer has them, and words a notice about them. rememberLeaving stores the names while the rows
 * still exist; namesOf falls back to those when a row is gone.
 */
#include "features/account/stranded_sales.h"
#include "core/db/key_values.h"
#include "core/db/outbox.h"
#include "core/db/restaurants.h"
#include "core/db/unsent.h"
#include <algorithm>

static QString nameKey(const QString &restaurantId)
{
    return "left:" + restaurantId;
}

void rememberLeaving(Tx &tx, const QStringList &restaurants)
{
    const QStringList waiting = restaurantsWithChanges(tx);
    // Only a restaurant that is both left and has changes waiting needs its name kept.
    for (const RestaurantRow &row : allRestaurants(tx))
        if (!restaurants.contains(row.id) && waiting.contains(row.id))
            setValue(tx, nameKey(row.id), row.name);
}

QStringList strandedRestaurants(Tx &tx)
{
    QStringList ids = restaurantsWithChanges(tx);
    // A restaurant that still has a row belongs to the stored account, so its changes aren't
    // stranded.
    ids.removeIf([&tx](const QString &id) { return restaurantRow(tx, id).has_value(); });
    return ids;
}

static QString namesOf(Tx &tx, const QStringList &restaurants)
{
    QStringList names;
    for (const QString &id : restaurants) {
        const std::optional<RestaurantRow> row = restaurantRow(tx, id);
        names << (row ? row->name : getValue(tx, nameKey(id)).value_or(QStringLiteral("the restaurant used here before")));
    }
    names.removeDuplicates();                // branches may be called alike
    names.sort();
    return names.join(QStringLiteral(" and "));
}

QString strandedSales(Tx &tx, bool isSignedIn)
{
    // Signed out, nobody here can send anything, so restaurants that still have their rows count
    // as well.
    const QStringList ids = isSignedIn ? strandedRestaurants(tx) : restaurantsWithChanges(tx);
    if (ids.isEmpty())
        return {};
    // One waiting order in any of them makes the whole notice speak of sales.
    const bool haveSold = std::ranges::any_of(ids, [&tx](const QString &id) { return pendingCountOf(tx, id, QStringLiteral("order")) > 0; });
    return (haveSold ? "Sales of " : "Changes of ") + namesOf(tx, ids) + " wait on this device. They are sent once somebody who works there signs in here.";
}

QString namesWithChanges(Tx &tx, const QStringList &except)
{
    QStringList ids = restaurantsWithChanges(tx);
    ids.removeIf([&except](const QString &id) { return except.contains(id); });
    return namesOf(tx, ids);
}
