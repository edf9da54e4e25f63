#pragma once
// Of which business days a report tells, and with which it compares them. Days are keys such as 20260305.
#include <QList>
#include <QString>
#include <array>

enum class ReportPeriod { Today, Yesterday, Week, Month, LastMonth };
inline constexpr std::array allReportPeriods{ReportPeriod::Today, ReportPeriod::Yesterday, ReportPeriod::Week, ReportPeriod::Month, ReportPeriod::LastMonth};
QString reportPeriodLabel(ReportPeriod period);        // "Last 7 days"
QString reportComparisonLabel(ReportPeriod period);    // "vs the 7 days before"

struct DayRange {
    int from = 0, to = 0;                              // both belong to it

    bool isDay() const { return from == to; }
    bool contains(qint64 day) const { return from <= day && day <= to; }
    bool operator==(const DayRange &) const = default;
};
DayRange reportRange(ReportPeriod period, int today);
DayRange previousRange(ReportPeriod period, DayRange range);
QList<int> daysIn(DayRange range);                     // by the calendar

QString dmyText(int day);                              // "05/03/2026"
QString rangeDatesText(DayRange range);                // "05/03/2026 – 11/03/2026", or a single date

// How much something has changed: "+13%", "−4.3%", "new" where there was none, and nothing where there still is none.
QString changeText(qint64 now, qint64 before);
