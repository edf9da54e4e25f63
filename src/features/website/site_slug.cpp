#include "features/website/site_slug.h"
#include "core/db/app_database.h"
#include "core/db/key_values.h"

std::shared_ptr<Live<QString>> siteSlugProvider(Providers &providers, const QString &restaurantId)
{
    const QString key = "site.slug." + restaurantId;
    return providers.get<AppDatabase>()->watch({keyValueTopic(key)}, [key](Tx &tx) { return getValue(tx, key).value_or(QString()); });
}
