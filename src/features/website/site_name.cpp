/*
 * Asks the server about the name of a restaurant's guest website and keeps the answer in the
 * session's database. Reading and claiming both end in a write there, each in a transaction of its
 * own after the request, while a mere check of a name stores nothing.
 */
#include "features/website/site_name.h"
#include "core/db/session_database.h"
#include "core/env.h"
#include "core/json/json.h"
#include "core/network/api_client.h"
#include "features/website/site_slug.h"

namespace {

QString pathOf(const QString &restaurantId)
{
    return "/v1/restaurants/" + restaurantId + "/site";
}

Task<> keep(std::shared_ptr<SessionDatabase> database, QString restaurantId, QString slug)
{
    // Nothing stored differs from an empty name as well, so even an empty one is written the first
    // time.
    const auto store = [restaurantId, slug](Tx &tx) {
        if (storedSiteSlug(tx, restaurantId) != slug)
            storeSiteSlug(tx, restaurantId, slug);
    };
    co_await database->transaction(store);
}

}

Task<SiteNames> fetchSite(Providers &providers, QString restaurantId)
{
    const auto database = providers.get<SessionDatabase>();
    const auto read = [restaurantId](Tx &tx) { return storedSiteSlug(tx, restaurantId); };
    // Has to be read before the request goes out, as the comparison below rests on it.
    const std::optional<QString> before = co_await database->transaction(read);
    const JsonObject reply = co_await providers.get<ApiClient>()->get(pathOf(restaurantId));
    // An empty name is stored too: it says that there is none, where nothing stored means never
    // heard of.
    SiteNames names{.slug = textAt(reply, "slug").value_or(QString())};
    for (const Json &suggestion : elementsOf(reply.if_contains("suggestions")))
        names.suggestions << anyText(&suggestion);
    const auto store = [restaurantId, before, slug = names.slug](Tx &tx) {
        const std::optional<QString> now = storedSiteSlug(tx, restaurantId);
        // With "a" stored before, a claim of "b" during the request and the late answer "a", now
        // is "b" and stays.
        if (now == before && now != slug)    // or else a name was claimed here meanwhile, which the answer may not know yet
            storeSiteSlug(tx, restaurantId, slug);
    };
    co_await database->transaction(store);
    co_return names;
}

Task<SiteNameAnswer> checkSiteName(Providers &providers, QString restaurantId, QString name)
{
    const QString host = name + '.' + providers.get<Env>()->guestDomain;
    // The name is encoded because it may hold characters with a meaning in an address: "a&b" is
    // sent as "a%26b".
    const QString question = "/v1/site/check?slug=" + QString::fromLatin1(QUrl::toPercentEncoding(name)) + "&rid=" + restaurantId;
    const JsonObject reply = co_await providers.get<ApiClient>()->get(question);
    const Json *available = reply.if_contains("available");
    // Only a true counts as free; a missing or different value is answered as not available.
    if (available && *available == Json(true))
        co_return {.isFree = true, .text = host + " is free"};
    co_return {.text = textAt(reply, "problem").value_or(QStringLiteral("Not available."))};
}

Task<> claimSiteName(Providers &providers, QString restaurantId, QString name)
{
    const auto database = providers.get<SessionDatabase>();
    const JsonObject claim{{"slug", jsonText(name)}};
    // Comes before the storing, so that a request that throws leaves the earlier name in place.
    co_await providers.get<ApiClient>()->post(pathOf(restaurantId), claim);
    co_await keep(database, restaurantId, name);
}
