#pragma once
// The close of a business day: what was sold, and whether the cash in the drawer is what it should be.
#include "features/day/cash_day.h"
#include <functional>

class EscPos;
class Tx;

struct DayClose {
    SalesSummary sales;
    std::optional<CashDay> cash = {};        // nothing: the cloud account could not be asked
    qint64 opening = 0, expected = 0;
    std::optional<qint64> counted = {};
    qint64 at = 0;                           // by the clock that all devices share; what comes in later isn't in it
    QString note = {};
    bool isCountKept = false;                // the drawer is as it was told at an earlier close

    std::optional<qint64> difference() const { return counted ? std::optional(*counted - expected) : std::nullopt; }
    JsonObject toJson() const;               // as all devices keep it
};

// Who closes a day again without counting renews what was sold: an earlier count, and the note, stay. Gives it as it is kept now.
// `typedOpening`: where somebody has corrected that.
DayClose saveDayClose(Tx &tx, const QString &restaurantId, int day, DayClose close, std::optional<qint64> typedOpening);

// The account's name for people, by its id.
using AccountNames = std::function<QString(const QString &accountId)>;

void zReport(EscPos &slip, const QString &restaurantName, int day, const DayClose &close, const AccountNames &nameOf, const QDateTime &printedAt);
