#pragma once
// A place on the map, in degrees.
#include "core/json/json.h"

struct LatLng {
    double lat = 0, lng = 0;
    bool operator==(const LatLng &) const = default;
};

std::optional<LatLng> latLngOf(const Json *value);   // of [lat, lng]; nothing when no place is there
JsonArray latLngJson(LatLng place);
QString latLngText(LatLng place);                    // "12.9716,77.0", as maps understand it
