/*
 * Names the periods of a history and turns them into spans of time that inSpan tests. Spans are
 * half open, so an entry at midnight belongs to one day only.
 */
#include "features/money/history_period.h"
#include "core/enum_names.h"
#include <QLocale>

QString historyPeriodLabel(HistoryPeriod period)
{
    constexpr EnumNames<HistoryPeriod, 4> labels{{"All time", "Last 7 days", "Last 30 days", "Pick dates"}};
    return labels[period];
}

QString rangeLabel(const DateRange &range)
{
    const auto day = [](QDate date) { return QLocale::c().toString(date, u"d MMM"); };
    return range.first == range.last ? day(range.first) : day(range.first) + " – " + day(range.last);
}

std::optional<TimeSpan> periodSpan(HistoryPeriod period, const std::optional<DateRange> &picked, QDate today)
{
    // Picking 3 to 5 May gives 3 May 00:00 up to, but without, 6 May 00:00.
    const auto days = [](QDate first, QDate last) { return TimeSpan{first.startOfDay(), last.addDays(1).startOfDay()}; };
    switch (period) {
    case HistoryPeriod::All: break;
    // Today counts as one of the seven days, hence 6 and not 7.
    case HistoryPeriod::Week: return days(today.addDays(-6), today);
    case HistoryPeriod::Month: return days(today.addDays(-29), today);
    // Until dates are picked there is no limit, as with All.
    case HistoryPeriod::Custom: return picked ? std::optional(days(picked->first, picked->last)) : std::nullopt;
    }
    return std::nullopt;
}

bool inSpan(const QDateTime &moment, const std::optional<TimeSpan> &span)
{
    return !span || (span->start <= moment && moment < span->end);
}
