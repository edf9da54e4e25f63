#pragma once
// A birthday or an anniversary, with its year where that is known.
#include <QDate>
#include <QString>
#include <optional>

struct DayOfYear {
    int month = 1, day = 1;
    std::optional<int> year = {};

    // 19900312 is 12 March 1990, 312 is 12 March.
    static std::optional<DayOfYear> fromCode(std::optional<qint64> code);
    int code() const { return year.value_or(0) * 10000 + month * 100 + day; }

    QDate in(int thatYear) const;        // 29 February is 1 March in most years
    int daysUntil(QDate today) const;    // 0 is today
    QString label() const;               // "12 Mar 1990"
    bool operator==(const DayOfYear &) const = default;
};
