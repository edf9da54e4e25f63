/*
 * Reads a place from a JSON pair, latitude first, and writes it back as JSON or as text.
 */
#include "core/lat_lng.h"
#include <cmath>

std::optional<LatLng> latLngOf(const Json *value)
{
    const JsonArray &pair = elementsOf(value);
    const auto lat = pair.size() == 2 ? numberOf(pair[0]) : std::nullopt;
    const auto lng = pair.size() == 2 ? numberOf(pair[1]) : std::nullopt;
    // 0,0 is within range but counts as no place.
    if (!lat || !lng || std::abs(*lat) > 90 || std::abs(*lng) > 180 || (*lat == 0 && *lng == 0))
        return std::nullopt;
    // Six decimals are kept: 12.97160049 becomes 12.9716.
    const auto rounded = [](double degrees) { return std::round(degrees * 1e6) / 1e6; };
    return LatLng{rounded(*lat), rounded(*lng)};
}

JsonArray latLngJson(LatLng place)
{
    return {place.lat, place.lng};
}

QString latLngText(LatLng place)
{
    return QString::fromStdString(writeJson(place.lat) + ',' + writeJson(place.lng));
}
