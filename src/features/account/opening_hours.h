#pragma once
// When a restaurant is open on each day of the week.
#include "core/time_of_day.h"
#include "features/account/account.h"
#include <array>

struct DayHours {
    int opens = 0, closes = 0;               // minutes after midnight
    bool operator==(const DayHours &) const = default;
};
using WeekHours = std::array<std::optional<DayHours>, 7>;   // from Monday; nothing for a closed day

std::optional<WeekHours> storedOpeningHours(const Restaurant &restaurant);   // nothing when they were never set
JsonArray openingHoursJson(const WeekHours &week);

// The days' names from `firstDay` on, which counts from Monday.
QString dayName(int day);
std::array<int, 7> weekFrom(int firstDay);

// "11:00 AM – 10:30 PM · Sunday closed"
QString openingHoursSummary(const WeekHours &week, int firstDay, Hours hours);
