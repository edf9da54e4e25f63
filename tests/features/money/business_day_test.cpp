/*
 * Tests how moments are assigned to business days and how days, months and periods are named and
 * bounded. A day is a number such as 20240531, and it starts some minutes after midnight, so late
 * trade belongs to the evening before. Periods run from one midnight to another, with the end left
 * out.
 */
#include "core/business_day.h"
#include "features/money/history_period.h"
#include <gtest/gtest.h>

namespace {

QDateTime at(int year, int month, int day, int hour = 0, int minute = 0) { return {QDate(year, month, day), QTime(hour, minute)}; }

}

TEST(BusinessDay, EndsSomeHoursAfterMidnight)
{
    // The start is in minutes: 240 is 4:00. At 3:59 on 1 June it is still 20240531, and at 4:00
    // the new day begins.
    struct { QDateTime moment; int dayStart, key; } cases[] = {
        {at(2024, 6, 1, 0), 240, 20240531},    {at(2024, 6, 1, 3, 59), 240, 20240531}, {at(2024, 6, 1, 4), 240, 20240601},
        {at(2024, 6, 1, 23, 59), 240, 20240601}, {at(2024, 6, 1, 0), 0, 20240601},     {at(2025, 1, 1, 2), 240, 20241231},
        {at(2024, 3, 1, 2), 240, 20240229},
    };
    for (const auto &c : cases)
        EXPECT_EQ(businessDay(c.moment, c.dayStart), c.key);
    EXPECT_EQ(dayDate(20240229), QDate(2024, 2, 29));
    EXPECT_EQ(dayDate(20240301), QDate(2024, 3, 1));
    // Month 13 rolls over into January of the next year.
    EXPECT_EQ(dayDate(20241301), QDate(2025, 1, 1));
}

TEST(BusinessDay, IsNamedFromToday)
{
    const QDate friday(2024, 6, 7), newYear(2026, 1, 2);
    // The weekday is shown up to six days back, so 1 June has one and 31 May, seven days back, has
    // not. Future dates go without it, and the year appears when it is not today's.
    struct { QDate date, today; const char *label; } cases[] = {
        {friday, friday, "Today"}, {{2024, 6, 6}, friday, "Yesterday"}, {{2024, 6, 4}, friday, "Tue, 4 Jun"}, {{2024, 6, 1}, friday, "Sat, 1 Jun"},
        {{2024, 5, 31}, friday, "31 May"}, {{2024, 6, 8}, friday, "8 Jun"}, {{2025, 12, 30}, newYear, "30 Dec 2025"}, {{2026, 1, 1}, newYear, "Yesterday"},
    };
    for (const auto &c : cases)
        EXPECT_EQ(dayLabel(c.date, c.today), c.label);
    EXPECT_EQ(monthLabel(202412), "December 2024");
    EXPECT_EQ(monthLabel(202501), "January 2025");
}

TEST(HistoryPeriod, SpansWholeDays)
{
    const QDate today(2025, 3, 3);
    const DateRange picked{{2025, 5, 3}, {2025, 6, 9}}, oneDay{today, today};
    // Week and Month count today in: 25 February to 3 March is 7 days, 2 February to 3 March is
    // 30. The end is the midnight after the last day.
    struct { HistoryPeriod period; std::optional<DateRange> picked; QDateTime start, end; } cases[] = {
        {HistoryPeriod::Week, {}, at(2025, 2, 25), at(2025, 3, 4)},
        {HistoryPeriod::Month, {}, at(2025, 2, 2), at(2025, 3, 4)},
        {HistoryPeriod::Custom, picked, at(2025, 5, 3), at(2025, 6, 10)},
        {HistoryPeriod::Custom, oneDay, at(2025, 3, 3), at(2025, 3, 4)},
    };
    for (const auto &c : cases) {
        const auto span = periodSpan(c.period, c.picked, today);
        ASSERT_TRUE(span);
        EXPECT_EQ(span->start, c.start);
        EXPECT_EQ(span->end, c.end);
        EXPECT_TRUE(inSpan(c.start, span));
        EXPECT_FALSE(inSpan(c.start.addMSecs(-1), span));
        EXPECT_FALSE(inSpan(c.end, span));
    }
    // Custom has no span until dates are picked.
    EXPECT_FALSE(periodSpan(HistoryPeriod::Custom, {}, today));
    EXPECT_TRUE(inSpan(at(1999, 1, 1), periodSpan(HistoryPeriod::All, picked, today)));
    EXPECT_EQ(rangeLabel(picked), "3 May – 9 Jun");
    EXPECT_EQ(rangeLabel(oneDay), "3 Mar");
}
