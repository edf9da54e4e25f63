/*
 * Reads a day of the year from its number, places it in a calendar year and counts the days to its
 * next occurrence.
 */
#include "features/data/day_of_year.h"
#include <QLocale>

std::optional<DayOfYear> DayOfYear::fromCode(std::optional<qint64> code)
{
    if (!code || *code < 0 || *code > 99'991'231)
        return std::nullopt;
    const int year = int(*code / 10000), month = int(*code / 100 % 100), day = int(*code % 100);
    // The day isn't checked against its month: 431 passes here, and in() then places it on 1 May.
    if (month < 1 || month > 12 || day < 1 || day > 31)
        return std::nullopt;
    return DayOfYear{.month = month, .day = day, .year = year ? std::optional(year) : std::nullopt};
}

QDate DayOfYear::in(int thatYear) const
{
    const QDate first(thatYear, month, 1);
    return day > first.daysInMonth() ? first.addMonths(1) : first.addDays(day - 1);
}

int DayOfYear::daysUntil(QDate today) const
{
    // On 20 December this year's 12 March is already past, so next year's is counted. On the day
    // itself the answer is 0.
    const QDate next = in(today.year());
    return int(today.daysTo(next < today ? in(today.year() + 1) : next));
}

QString DayOfYear::label() const
{
    const QString text = QString::number(day) + ' ' + QLocale::c().monthName(month, QLocale::ShortFormat);
    return year ? text + ' ' + QString::number(*year) : text;
}
