/*
 * Derives the country from the clock's offset or else from the locale, and replaces withdrawn
 * codes by their successors.
 */
#include "core/device_region.h"
#include <map>

std::optional<QString> DeviceRegion::countryCode() const
{
    constexpr int indiaFromUtc = 330 * 60;
    static const std::map<QString, QString> renamed{{"BU", "MM"}, {"DD", "DE"}, {"FX", "FR"}, {"TP", "TL"}, {"YD", "YE"}, {"ZR", "CD"}};

    if (secondsFromUtc == indiaFromUtc)
        return QStringLiteral("IN");
    // "en_US" gives "US"; a name without an underscore, such as "C", gives nothing.
    const QString country = locale.section('_', 1).toUpper();
    if (country.isEmpty())
        return std::nullopt;
    const auto current = renamed.find(country);
    return current == renamed.end() ? country : current->second;
}
