#pragma once
// Paying a part of an open bill with the customer's points.
#include "features/selling/bill_flow.h"
#include "features/loyalty/loyalty_settings.h"

struct CartPoints {
    qint64 held = 0, used = 0;
    qint64 most = 0;                         // that can be used now
    QList<BillAdjust> adjusts = {};          // those that the cart may have: a changed one allows fewer points, or none

    bool isOffered() const { return used > 0 || most > 0; }
    QString text(const LoyaltySettings &settings, const QString &symbol) const;
    bool operator==(const CartPoints &) const = default;
};

// `balance`: of the cart's customer, nothing while it isn't known. `edited`: the saved bill that is changed gives back
// what it took, and takes back what it earned.
CartPoints cartPoints(const Cart &cart, const LoyaltySettings &settings, std::optional<qint64> balance,
                      const std::optional<BillFlow::EditingPoints> &edited = {});

Cart usePoints(const Cart &cart, const LoyaltySettings &settings, qint64 points);   // too few take them off
