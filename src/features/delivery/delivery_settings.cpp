/*
 * Turns a restaurant's loosely typed settings into a DeliverySettings. Each number passes through
 * numberIn, which drops what is missing or out of range, so that one bad entry doesn't spoil the
 * others. The delivery's own group gives most fields, the website's group the web ones, and a
 * third group the pin.
 */
#include "features/delivery/delivery_settings.h"

namespace {

// Both limits are allowed. A value outside them is dropped, not moved to the nearest limit.
std::optional<double> numberIn(const Json *value, double least, double most)
{
    const auto number = value ? numberOf(*value) : std::nullopt;
    return number && *number >= least && *number <= most ? number : std::nullopt;
}

// Starts at 1, so a stored 0 counts as not set. Fractions are cut off: 12.7 becomes 12.
std::optional<qint64> countAt(const JsonObject &json, std::string_view key, qint64 most)
{
    const auto count = numberIn(memberOf(json, key), 1, double(most));
    return count ? std::optional(qint64(*count)) : std::nullopt;
}

constexpr int farthest = 2000;   // tenths of a km

// [distance in tenths of a km, fee, distance, fee, …]
std::vector<DeliverySettings::Band> bandsFrom(const JsonArray &list)
{
    constexpr size_t most = 10;
    std::vector<DeliverySettings::Band> bands;
    // Takes pairs, and ignores a last number without a partner. [30, 2000, 20, 1000, 50, 3000]
    // gives bands up to 3 km and 5 km: the middle pair is skipped since it isn't farther than the
    // one before, which keeps the nearest first.
    for (size_t i = 0; i + 1 < list.size() && bands.size() < most; i += 2) {
        const auto tenths = numberIn(&list[i], 1, farthest), fee = numberIn(&list[i + 1], 0, 0x1p40);
        if (tenths && fee && (bands.empty() || *tenths / 10 > bands.back().km))
            bands.push_back({.km = *tenths / 10, .fee = qint64(*fee)});
    }
    return bands;
}

std::optional<DeliverySettings::Hours> hoursFrom(const JsonArray &list)
{
    // Minutes may be negative or run past one day, up to a week either way.
    constexpr double week = 7 * 24 * 60;
    const auto from = numberIn(list.if_contains(0), -week, week), until = numberIn(list.if_contains(1), -week, week);
    if (list.size() != 2 || !from || !until)
        return std::nullopt;
    return DeliverySettings::Hours{.from = int(*from), .until = int(*until)};
}

}

DeliverySettings DeliverySettings::fromSettings(const JsonObject &settings)
{
    const JsonObject &own = groupAt(settings, "dl"), &website = groupAt(settings, "qr");
    const auto radius = countAt(own, "rad", farthest);
    // Each of the two values rules out one way to pay; anything else, or nothing, allows both. So
    // at least one is left.
    const auto pay = textAt(own, "pay");
    // Out of range falls back to the default as well: a preparation time of 300 gives 20, not 240.
    return {
        .on = flagAt(own, "on"),
        .pin = latLngOf(memberOf(groupAt(settings, "rp"), "loc")),
        .radiusKm = radius ? std::optional(double(*radius) / 10) : std::nullopt,
        .minOrder = countAt(own, "min", 10'000'000),
        .bands = bandsFrom(elementsOf(memberOf(own, "cb"))),
        .freeAbove = countAt(own, "fr", 100'000'000),
        .prepMinutes = int(countAt(own, "pt", 240).value_or(20)),
        .speedKmh = int(numberIn(memberOf(own, "sp"), 5, 80).value_or(20)),
        .allowsCollect = pay != QLatin1String("u"),
        .allowsPrepaid = pay != QLatin1String("c"),
        .other = flagAt(own, "oth"),
        .code = flagAt(own, "otp"),
        .photo = flagAt(own, "ph"),
        .whatsApp = flagAt(own, "wa"),
        .riderFee = countAt(own, "fee", 10'000'000),
        .riderFeeKm = countAt(own, "fkm", 10'000'000),
        .webOn = flagAt(website, "dl"),
        .pausedUntil = countAt(website, "dlp", 9'999'999'999),
        .webHours = hoursFrom(elementsOf(memberOf(website, "dlh"))),
    };
}
