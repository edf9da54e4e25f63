#pragma once
// Addresses and places of the map, as the server finds them.
#include "core/async/task.h"
#include "core/lat_lng.h"

class ApiClient;

struct PlaceHit {
    QString id, title, detail;
    bool operator==(const PlaceHit &) const = default;
};
struct PickedPlace {
    LatLng place;
    QString address = {};
    bool operator==(const PickedPlace &) const = default;
};

QList<PlaceHit> placeHitsOf(const JsonObject &reply);
std::optional<PickedPlace> placeOf(const JsonObject &reply);

// All that is asked until a place is picked goes by one `session`.
QString newSearchSession();
Task<QList<PlaceHit>> searchPlaces(std::shared_ptr<ApiClient> api, QString restaurantId, QString text, QString session);
Task<std::optional<PickedPlace>> placeWith(std::shared_ptr<ApiClient> api, QString restaurantId, QString id, QString session);
QString placeSearchError(const std::exception_ptr &error);       // with what helps instead
