#include "features/account/stranded_sales.h"
#include "core/db/key_values.h"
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
    for (const RestaurantRow &row : allRestaurants(tx))
        if (!restaurants.contains(row.id) && waiting.contains(row.id))
            setValue(tx, nameKey(row.id), row.name);
}

QStringList strandedRestaurants(Tx &tx)
{
    QStringList ids = restaurantsWithChanges(tx);
    ids.removeIf([&tx](const QString &id) { return restaurantRow(tx, id).has_value(); });
    return ids;
}

QString strandedSales(Tx &tx, bool isSignedIn)
{
    QStringList names;
    for (const QString &id : isSignedIn ? strandedRestaurants(tx) : restaurantsWithChanges(tx)) {
        const std::optional<RestaurantRow> row = restaurantRow(tx, id);
        names << (row ? row->name : getValue(tx, nameKey(id)).value_or(QStringLiteral("another restaurant")));
    }
    std::ranges::sort(names);
    return names.isEmpty() ? QString() : "Sales of " + names.join(QStringLiteral(" and ")) + " wait on this device. They are sent once somebody who works there signs in here.";
}
