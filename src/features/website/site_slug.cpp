/*
 * Keeps one name for each restaurant as a key value, with the restaurant's id in the key.
 */
#include "features/website/site_slug.h"
#include "core/db/app_database.h"
#include "core/db/key_values.h"

static QString keyOf(const QString &restaurantId)
{
    return "site.slug." + restaurantId;
}

std::optional<QString> storedSiteSlug(Tx &tx, const QString &restaurantId)
{
    return getValue(tx, keyOf(restaurantId));
}

void storeSiteSlug(Tx &tx, const QString &restaurantId, const QString &slug)
{
    setValue(tx, keyOf(restaurantId), slug);
}

std::shared_ptr<Live<QString>> siteSlugProvider(Providers &providers, const QString &restaurantId)
{
    // Watches the very key that storeSiteSlug() writes. Here never heard of and none both become
    // empty, so ask storedSiteSlug() where the difference matters.
    return providers.get<AppDatabase>()->watch({keyValueTopic(keyOf(restaurantId))},
                                               [restaurantId](Tx &tx) { return storedSiteSlug(tx, restaurantId).value_or(QString()); });
}
