/*
 * Works out the days that a report covers and those that it is compared with, and writes both as
 * text. Day keys are turned into `QDate` for any step through the calendar and back into keys
 * afterwards, because adding to a key would run past the end of a month. `previousRange` expects
 * the range that `reportRange` gave for the same period.
 */
#include "features/reports/report_period.h"
#include "core/business_day.h"
#include "core/enum_names.h"
#include <algorithm>
#include <cmath>

namespace {

constexpr EnumNames<ReportPeriod, 5> labels{{"Today", "Yesterday", "Last 7 days", "This month", "Last month"}};
constexpr EnumNames<ReportPeriod, 5> comparisons{
    {"vs yesterday", "vs the day before", "vs the 7 days before", "vs the same days last month", "vs the month before"}};

// 5 March 2026 becomes 20260000 + 300 + 5 = 20260305. Later days have larger keys, which
// `DayRange::contains` relies on.
int keyOf(QDate date)
{
    return date.year() * 10000 + date.month() * 100 + date.day();
}

DayRange between(QDate from, QDate to)
{
    return {keyOf(from), keyOf(to)};
}

QDate firstOfMonth(QDate date)
{
    return QDate(date.year(), date.month(), 1);
}

}

QString reportPeriodLabel(ReportPeriod period)
{
    return labels[period];
}

QString reportComparisonLabel(ReportPeriod period)
{
    return comparisons[period];
}

// For 20260305 the week is 20260227 to 20260305, today included, and last month is 20260201 to
// 20260228. This month ends today, not on its last day.
DayRange reportRange(ReportPeriod period, int today)
{
    const QDate day = dayDate(today), first = firstOfMonth(day);
    switch (period) {
    case ReportPeriod::Today: return {today, today};
    case ReportPeriod::Yesterday: return between(day.addDays(-1), day.addDays(-1));
    case ReportPeriod::Week: return between(day.addDays(-6), day);
    case ReportPeriod::Month: return between(first, day);
    case ReportPeriod::LastMonth: return between(first.addMonths(-1), first.addDays(-1));
    }
    return {};
}

DayRange previousRange(ReportPeriod period, DayRange range)
{
    const QDate from = dayDate(range.from), to = dayDate(range.to), monthBefore = firstOfMonth(from).addMonths(-1);
    // Months differ in length, so a full month is compared with the full one before: 28 days of
    // February with 31 of January.
    if (period == ReportPeriod::LastMonth)
        return between(monthBefore, firstOfMonth(from).addDays(-1));
    // Plus one, as both ends belong to the range.
    const qint64 days = from.daysTo(to) + 1;
    if (period == ReportPeriod::Month)                 // a shorter month has all its days compared
        return between(monthBefore, monthBefore.addDays(std::min<qint64>(days, monthBefore.daysInMonth()) - 1));
    // As many days, right before: 27 February to 5 March 2026 is compared with 20 to 26 February.
    return between(from.addDays(-days), from.addDays(-1));
}

QList<int> daysIn(DayRange range)
{
    QList<int> days;
    // Steps by date, so 20260301 follows 20260228. A range that ends before it starts gives no
    // days.
    for (QDate day = dayDate(range.from); day <= dayDate(range.to); day = day.addDays(1))
        days << keyOf(day);
    return days;
}

QString dmyText(int day)
{
    return dayDate(day).toString(u"dd/MM/yyyy");
}

QString rangeDatesText(DayRange range)
{
    return range.isDay() ? dmyText(range.from) : dmyText(range.from) + QStringLiteral(" – ") + dmyText(range.to);
}

QString changeText(qint64 now, qint64 before)
{
    // Keeps the division below from a zero.
    if (before == 0)
        return now == 0 ? QString() : QStringLiteral("new");
    const double change = double(now - before) * 100 / double(before);
    const double size = std::abs(change);
    // 957 after 1000 is −4.3, written with one decimal; 113 after 100 is 13, written without. No
    // change reads "+0.0%".
    return (change < 0 ? QStringLiteral("−") : QStringLiteral("+")) + QString::number(size, 'f', size >= 10 ? 0 : 1) + '%';
}
