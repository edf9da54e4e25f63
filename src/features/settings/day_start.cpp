/*
 * Reads the minute at which a restaurant's day begins; a missing value, a negative one or one from
 * 1440 up gives 240, which is 04:00.
 */
#include "features/settings/day_start.h"

int dayStartIn(const JsonObject &settings)
{
    constexpr int fourInTheMorning = 240;
    const double minutes = numberAt(groupAt(settings, "bd"), "st").value_or(fourInTheMorning);
    return minutes >= 0 && minutes < 24 * 60 ? int(minutes) : fourInTheMorning;
}
