/*
 * Checks how minutes since midnight are shown on both clocks, and how typed times are turned back
 * into minutes or refused.
 */
#include "core/time_of_day.h"
#include <gtest/gtest.h>

TEST(TimeOfDay, IsShownOnEitherClock)
{
    // Minute 1440 wraps round to midnight.
    const struct { int minutes; const char *twelve, *twentyFour; } cases[] = {
        {0, "12:00 AM", "00:00"}, {545, "9:05 AM", "09:05"}, {720, "12:00 PM", "12:00"}, {1439, "11:59 PM", "23:59"}, {1440, "12:00 AM", "00:00"},
    };
    for (const auto &[minutes, twelve, twentyFour] : cases) {
        EXPECT_EQ(timeOfDay(minutes), twelve);
        EXPECT_EQ(timeOfDay(minutes, Hours::TwentyFour), twentyFour);
    }
}

TEST(TimeOfDay, IsUnderstoodAsPeopleTypeIt)
{
    // These are 10:00 and 22:30. A time typed without AM or PM takes the reading nearer to them,
    // also across midnight: at 22:30 "9" is 21:00, and "12" is midnight, 90 minutes ahead, not
    // noon.
    constexpr int morning = 600, evening = 1350;
    const struct { const char *typed; int before; std::optional<int> minutes; } cases[] = {
        {"9", morning, 540}, {"9", evening, 1260}, {"930", morning, 570}, {" 9.30 PM ", morning, 1290}, {"11:15a", evening, 675}, {"12 am", evening, 0},
        {"12", morning, 720}, {"12", evening, 0}, {"21:30", morning, 1290}, {"0", evening, 0}, {"1130", evening, 1410}, {"9 p.m.", morning, 1260},
        {"", morning, {}}, {"24", morning, {}}, {"9:60", morning, {}}, {"13 pm", morning, {}}, {"nine", morning, {}}, {"9:3", morning, {}},
    };
    for (const auto &[typed, before, minutes] : cases)
        EXPECT_EQ(typedTimeOfDay(typed, before), minutes) << typed;
    EXPECT_EQ(typedTimeOfDay("9", evening, Hours::TwentyFour), 540);
}
