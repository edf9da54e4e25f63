#pragma once
// What a saved bill meant for its customer's points and wallet, and what they have now.
#include "features/billing/bill_models.h"
#include "features/loyalty/loyalty_settings.h"

struct BillLoyalty {
    QList<std::pair<QString, QString>> ofBill = {}, now = {};   // what each is called, and how much it is
    bool operator==(const BillLoyalty &) const = default;
};
// Nothing to tell: both lists are empty. `points` and `wallet` are what the customer has.
BillLoyalty billLoyalty(const Bill &bill, const LoyaltySettings &settings, qint64 points, qint64 wallet, const std::function<QString(qint64)> &money);
