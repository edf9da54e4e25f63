#include "core/business_day.h"
#include <gtest/gtest.h>

// In the two nights in which clocks change, a bill lies within its own day, too, which begins when the clock on the wall says so.
TEST(BusinessDay, BeginsByTheClockOnTheWall)
{
    const QByteArray before = qgetenv("TZ");
    for (const char *zone : {"Europe/Berlin", "America/New_York", "Asia/Kolkata"}) {
        qputenv("TZ", zone);
        tzset();
        for (const QDate night : {QDate(2026, 3, 8), QDate(2026, 3, 29), QDate(2026, 10, 25), QDate(2026, 11, 1)}) {
            for (const int start : {0, night.month() == 3 ? 150 : 180, 240}) {       // 2:30 isn't there in March
                const QDateTime last = dayStart(night.addDays(2), start);
                for (qint64 seconds = dayStart(night.addDays(-1), start).toSecsSinceEpoch(); seconds < last.toSecsSinceEpoch(); seconds += 15 * 60) {
                    const QDateTime moment = QDateTime::fromSecsSinceEpoch(seconds);
                    const QDate day = dayDate(businessDay(moment, start));
                    EXPECT_TRUE(dayStart(day, start).toSecsSinceEpoch() <= seconds && seconds < dayStart(day.addDays(1), start).toSecsSinceEpoch()) << zone << ' ' << start << ' ' << moment.toString(Qt::ISODate).toStdString();
                }
            }
        }
    }
    qputenv("TZ", "Europe/Berlin");
    tzset();
    EXPECT_EQ(businessDay(QDateTime(QDate(2026, 10, 25), QTime(3, 15)), 240), 20261024) << "the hour that comes twice is over, and the bar is still open";
    EXPECT_EQ(businessDay(QDateTime(QDate(2026, 3, 29), QTime(4, 15)), 240), 20260329);
    before.isNull() ? qunsetenv("TZ") : qputenv("TZ", before);
    tzset();
}
