/*
 * Works out which business day a moment belongs to and turns keys back into dates and labels.
 * businessDay asks dayStart where the date begins, and monthLabel goes through dayDate.
 */
#include "core/business_day.h"
#include <QLocale>

int businessDay(const QDateTime &moment, int dayStartMinutes)
{
    const QDate date = moment.date();
    const bool hasBegun = moment.toSecsSinceEpoch() >= dayStart(date, dayStartMinutes).toSecsSinceEpoch();      // the clock may show a time twice
    // If days start at 240 minutes, 03:59 on 1 June 2024 gives 20240531 and 04:00 gives 20240601.
    const QDate day = hasBegun ? date : date.addDays(-1);
    return day.year() * 10000 + day.month() * 100 + day.day();
}

QDateTime dayStart(QDate date, int dayStartMinutes)
{
    const QTime time = QTime(0, 0).addSecs(60 * dayStartMinutes);
    const QDateTime start(date, time);
    return start.isValid() ? start : QDateTime(date, time.addSecs(3600));    // the clock skips that hour
}

QDate dayDate(int dayKey)
{
    // 20240531 is 1 January 2024 plus 4 months plus 30 days.
    return QDate(dayKey / 10000, 1, 1).addMonths(dayKey / 100 % 100 - 1).addDays(dayKey % 100 - 1);
}

QString dayLabel(QDate date, QDate today)
{
    const qint64 daysAgo = date.daysTo(today);
    if (daysAgo == 0)
        return QStringLiteral("Today");
    if (daysAgo == 1)
        return QStringLiteral("Yesterday");
    const bool isThisYear = date.year() == today.year();
    // Dates to come have a negative daysAgo and so get no weekday.
    const bool isThisWeek = daysAgo > 1 && daysAgo < 7;
    return QLocale::c().toString(date, !isThisYear ? u"d MMM yyyy" : isThisWeek ? u"ddd, d MMM" : u"d MMM");
}

QString shortDate(QDate date)
{
    return QLocale::c().toString(date, u"d MMM");
}

QString monthLabel(int monthKey)
{
    return QLocale::c().toString(dayDate(monthKey * 100 + 1), u"MMMM yyyy");
}
