#include "core/business_day.h"
#include <QLocale>

int businessDay(const QDateTime &moment, int dayStartMinutes)
{
    const QDate day = moment.addSecs(-60LL * dayStartMinutes).date();
    return day.year() * 10000 + day.month() * 100 + day.day();
}

QDate dayDate(int dayKey)
{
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
