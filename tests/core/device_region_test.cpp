/*
 * Checks that a country is derived from the UTC offset first and from the locale second.
 */
#include "core/device_region.h"
#include <gtest/gtest.h>

TEST(DeviceRegion, TrustsIndiasClockBeforeTheLocale)
{
    // 330 minutes gives IN even for en_US, 345 doesn't; the withdrawn codes ZR and BU become CD
    // and MM.
    struct { const char *locale; int minutesFromUtc; std::optional<QString> country; } cases[] = {
        {"en_US", 330, "IN"}, {"hi_IN", 0, "IN"}, {"en_US", 345, "US"}, {"fr_ZR", 60, "CD"}, {"my_bu", 390, "MM"}, {"C", 0, {}},
    };
    for (const auto &c : cases)
        EXPECT_EQ((DeviceRegion{c.locale, c.minutesFromUtc * 60}.countryCode()), c.country) << c.locale;
}
