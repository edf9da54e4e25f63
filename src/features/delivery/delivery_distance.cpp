/*
 * Estimates the way between two places, then the charge and the minutes that follow from it. The
 * charge takes the distance as roadKm rounds it.
 */
#include "features/delivery/delivery_distance.h"
#include "core/money/money.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

QString tooFar(double km, double limit)
{
    return "About " + QString::number(km, 'f', 1) + " km away: past the " + numberText(limit) + " km delivery area";
}

}

double haversineKm(LatLng a, LatLng b)
{
    constexpr double earthDiameter = 12742, radians = std::numbers::pi / 180;
    const double height = std::sin((b.lat - a.lat) * radians / 2), width = std::sin((b.lng - a.lng) * radians / 2);
    const double h = height * height + std::cos(a.lat * radians) * std::cos(b.lat * radians) * width * width;
    // Rounding can lift the root just above 1, where the arcsine is no number.
    return earthDiameter * std::asin(std::min(1.0, std::sqrt(h)));
}

double roadKm(LatLng a, LatLng b)
{
    // 5 km as the crow flies count as 6.5 by road.
    constexpr double detours = 1.3;
    return std::round(haversineKm(a, b) * detours * 10) / 10;
}

DeliveryCharge deliveryCharge(const DeliverySettings &settings, qint64 amount, double km)
{
    if (settings.radiusKm && km > *settings.radiusKm)
        return {.refusal = tooFar(km, *settings.radiusKm)};
    if (settings.minOrder && amount < *settings.minOrder)
        return {.refusal = belowMinimumOrder()};
    if (settings.bands.empty())
        return {.fee = 0};
    // The bands have to be sorted by distance, nearest first. With bands to 3 and 5 km, 3.0 km
    // takes the first and 3.2 km the second.
    const auto band = std::ranges::find_if(settings.bands, [km](const DeliverySettings::Band &each) { return each.km >= km; });
    if (band == settings.bands.end())
        return {.refusal = tooFar(km, settings.bands.back().km)};
    // A large order saves the fee, but doesn't widen the area.
    return {.fee = settings.freeAbove && amount >= *settings.freeAbove ? 0 : band->fee};
}

QString belowMinimumOrder()
{
    return QStringLiteral("Below the minimum order for delivery");
}

int etaMinutes(const DeliverySettings &settings, double km, bool ready)
{
    // With 20 minutes to prepare, 6 km at 24 km/h take 20 + 15 = 35 minutes, or 15 when ready. The
    // speed must not be 0.
    return int(std::lround((ready ? 0 : settings.prepMinutes) + km / settings.speedKmh * 60));
}
