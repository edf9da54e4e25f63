// Finds addresses: the streets and areas around the demo restaurant stand in for a whole map.
#include "cloud/routes.h"
#include "core/lat_lng.h"

namespace cloud {

namespace {

struct Place {
    const char *title, *area;
    LatLng at;
};
// A title is also the place's id in both calls, so each must be unique.
const Place places[] = {
    {"Lane 6", "Koregaon Park, Pune", {18.5369, 73.8947}},        {"North Main Road", "Koregaon Park, Pune", {18.5389, 73.8939}},
    {"Osho Garden", "Koregaon Park, Pune", {18.5375, 73.8872}},   {"Kalyani Nagar Metro", "Kalyani Nagar, Pune", {18.5462, 73.9047}},
    {"Viman Nagar Chowk", "Viman Nagar, Pune", {18.5667, 73.9148}}, {"Parihar Chowk", "Aundh, Pune", {18.5613, 73.8076}},
    {"Karve Statue", "Kothrud, Pune", {18.5016, 73.8173}},        {"Pune Station", "Agarkar Nagar, Pune", {18.5289, 73.8744}},
};

// Matches the text anywhere in title and area joined, whatever its case: "aundh" finds "Parihar
// Chowk, Aundh, Pune". An empty or missing q is contained in every name and so lists all places.
Reply searchPlaces(Call &call)
{
    const QString wanted = call.request.query.queryItemValue("q", QUrl::FullyDecoded).trimmed();
    JsonArray items;
    for (const Place &place : places)
        if (const QString name = place.title + QStringLiteral(", ") + place.area; name.contains(wanted, Qt::CaseInsensitive))
            items.push_back({{"id", place.title}, {"t", place.title}, {"s", place.area}});
    return JsonObject{{"items", items}};
}

// Takes the id that searchPlaces gave and answers with position and address. Unlike the search,
// this compares the whole title and minds its case, so "lane 6" gets a 404 where "Lane 6" is
// found.
Reply placeWith(Call &call)
{
    for (const Place &place : places)
        if (call.parts[0] == QLatin1String(place.title))
            return JsonObject{{"loc", latLngJson(place.at)}, {"ad", place.title + std::string(", ") + place.area}};
    throw ApiException(404, "not-found", "There is no such place.");
}

const Calls calls([](Routes &routes) {
    routes.signedIn("GET", "/v1/maps/places", searchPlaces);
    routes.signedIn("GET", "/v1/maps/place/*", placeWith);
});

}

}
