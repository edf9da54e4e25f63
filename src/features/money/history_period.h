#pragma once
// The periods by which people look through a history: a ledger, a statement, the points of a customer.
#include <QDateTime>
#include <QString>
#include <optional>

enum class HistoryPeriod { All, Week, Month, Custom };
QString historyPeriodLabel(HistoryPeriod period);

struct DateRange {
    QDate first, last;    // both belong to it
    bool operator==(const DateRange &) const = default;
};
QString rangeLabel(const DateRange &range);   // "3 May – 9 Jun"

struct TimeSpan {
    QDateTime start, end;    // the end no longer belongs to it
};

// From midnight to midnight. Nothing: no limit.
std::optional<TimeSpan> periodSpan(HistoryPeriod period, const std::optional<DateRange> &picked, QDate today);
bool inSpan(const QDateTime &moment, const std::optional<TimeSpan> &span);
