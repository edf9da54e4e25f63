#pragma once
// Going on and off duty, and the cash that riders hand over at the counter. The record of a duty is always changed as it is stored now:
// two devices write it.
#include "core/db/tx.h"
#include "features/orders/rider.h"

// A rider goes home with no delivery left: throws ValidationException. Gives the id by which the server answers.
QString changeDuty(Tx &tx, const QString &restaurantId, const Actor &rider, bool isOn);

// The number that customers may call while their order is brought. It stays on this phone and is asked for once: nothing means never,
// an empty text that the rider gives none.
std::optional<QString> ridersPhone(Tx &tx);
void keepRidersPhone(Tx &tx, const QString &restaurantId, const QString &riderId, const QString &phone);
QString tenDigits(const QString &phone);             // "+91 98765 43210" is "9876543210"; empty when it is no such number

// What a rider should have. A device without internet hasn't heard of all that they were paid, and took elsewhere.
struct CashWithRider {
    qint64 paise = 0;
    bool isSure = true;
};

// Cash that was counted against it. What is short stays on the rider's account, what is over goes into the till as that, or, unless it is
// sure to be over, comes off their account, too.
// Throws ValidationException when the rider has no account, or holds something else by now than whoever counted was shown.
struct CashCount {
    CashCount(const CashWithRider &expected, qint64 counted);
    qint64 taken, shortBy, over;
};
CashCount takeRidersCash(Tx &tx, const QString &restaurantId, const Actor &rider, const CashWithRider &expected, qint64 counted, const Actor &by);
