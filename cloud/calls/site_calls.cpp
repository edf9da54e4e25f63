// The name of a restaurant's guest website.
#include "cloud/routes.h"
#include "cloud/store/sites.h"

namespace cloud {

namespace {

Reply readSite(Call &call)
{
    const auto slug = siteSlug(call.tx, call.restaurant.id);
    // Names are suggested only while the restaurant has none; afterwards the list is empty.
    return JsonObject{{"slug", jsonOrNull(slug)}, {"suggestions", slug ? JsonArray() : jsonTexts(siteSuggestions(call.tx, call.restaurant))}};
}

Reply claimName(Call &call)
{
    claimSite(call.tx, call.restaurant.id, needText(call.body, "slug"));
    return {};
}

Reply checkName(Call &call)
{
    // Fully decoded, so the check sees the name as typed: "%25" arrives as "%".
    const auto asked = [&call](const char *key) { return call.request.query.queryItemValue(key, QUrl::FullyDecoded); };
    // No problem means available: the reply then has true and a null "problem". The restaurant
    // comes from the query, as this route has none in its path.
    const auto problem = siteSlugProblem(call.tx, asked("rid"), asked("slug"));
    return JsonObject{{"available", !problem}, {"problem", jsonOrNull(problem)}};
}

const Calls calls([](Routes &routes) {
    routes.inRestaurant("GET", "/site", {}, readSite);       // every device prints it
    routes.inRestaurant("POST", "/site", {"site"}, claimName);
    routes.signedIn("GET", "/v1/site/check", checkName);
});

}

}
