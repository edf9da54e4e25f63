#pragma once
// The close of a business day: what was sold, and whether the cash in the drawer is what it should be.
#include "features/day/cash_day.h"
#include <functional>

class EscPos;

struct DayClose {
    SalesSummary sales;
    std::optional<CashDay> cash = {};        // nothing: the cloud account could not be asked
    qint64 opening = 0, expected = 0;
    std::optional<qint64> counted = {};
    qint64 at = 0;                           // milliseconds; what comes in later isn't in it
    QString note = {};

    std::optional<qint64> difference() const { return counted ? std::optional(*counted - expected) : std::nullopt; }
    JsonObject toJson() const;               // as all devices keep it
};

QString closedByName(const JsonObject &close);

// The account's name for people, by its id.
using AccountNames = std::function<QString(const QString &accountId)>;

void zReport(EscPos &slip, const QString &restaurantName, int day, const DayClose &close, const AccountNames &nameOf, const QDateTime &printedAt);
