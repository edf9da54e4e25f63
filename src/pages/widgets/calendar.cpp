/*
 * Turns a range of pickable days into month grids for QML, which sees days as integers while the
 * code here reckons in QDate. A month index counts from the month of the first day: titleOf() and
 * daysOf() add it to that month, and monthOf() finds it for a day. The range ends at the last day
 * that was set, or else at today, which moves on with the clock.
 */
#include "pages/widgets/calendar.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/minutes.h"
#include "core/widgets/qml_type.h"
#include <QLocale>
#include <QVariant>

static QDate startOfMonth(QDate day)
{
    return {day.year(), day.month(), 1};
}

int dayKey(QDate day)
{
    // 7 March 2026 gives 20260000 + 300 + 7 = 20260307, so keys sort as their days do; an invalid
    // date gives 0.
    return day.isValid() ? day.year() * 10000 + day.month() * 100 + day.day() : 0;
}

void Calendar::start()
{
    connect(providers().get<Minutes>().get(), &Minutes::passed, this, &Calendar::followToday);
    followToday();
}

// Its page may stay open overnight.
void Calendar::followToday()
{
    const QDate today = providers().get<Clock>()->now().date();
    if (std::exchange(m_today, today) != today)
        emit changed();
}

void Calendar::setFirst(int day)
{
    m_first = dayDate(day);
    emit changed();
}

void Calendar::setLast(int day)
{
    m_last = day > 0 ? dayDate(day) : QDate();
    emit changed();
}

int Calendar::monthsUntil(QDate day) const
{
    // Only month numbers count: from 31 January to 1 February is 1. A day before the first month
    // gives a negative number.
    return (day.year() - m_first.year()) * 12 + day.month() - m_first.month();
}

int Calendar::monthOf(int day) const
{
    // The inner max keeps the upper bound at 0 or more when the range is empty, as std::clamp
    // needs ordered bounds.
    return std::clamp(monthsUntil(dayDate(day)), 0, std::max(0, months() - 1));
}

QString Calendar::titleOf(int month) const
{
    return QLocale::c().toString(startOfMonth(m_first).addMonths(month), QStringLiteral("MMMM yyyy"));
}

QVariantList Calendar::daysOf(int month) const
{
    // Qt counts Monday as 1 and Sunday as 7, so a month that begins on a Sunday starts its grid
    // six days earlier.
    const QDate start = startOfMonth(m_first).addMonths(month), monday = start.addDays(1 - start.dayOfWeek());
    QVariantList days;
    for (int i = 0; i < 42; ++i) {
        const QDate day = monday.addDays(i);
        const bool inMonth = day.month() == start.month();
        days << QVariantMap{{"day", dayKey(day)}, {"number", inMonth ? day.day() : 0}, {"allowed", inMonth && allows(day)}, {"today", day == m_today}};
    }
    return days;
}

int Calendar::moved(int day, int days, int months) const
{
    // Months go first, and Qt shortens the day to fit: 31 January 2026 plus one month is 28
    // February.
    return dayKey(std::clamp(dayDate(day).addMonths(months).addDays(days), m_first, std::max(m_first, lastDay())));
}

QString Calendar::textOf(int day) const
{
    return QLocale::c().toString(dayDate(day), QStringLiteral("d MMM yyyy"));
}

TILLORA_QML_TYPE("Tillora.Pages", Calendar)
#include "moc_calendar.cpp"
