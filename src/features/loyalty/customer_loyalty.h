#pragma once
// A customer's points and visits, as the server counts them.
#include "core/json/json.h"
#include "core/providers.h"
#include "features/orders/order_changes.h"

struct CustomerLoyalty {
    qint64 points = 0, visits = 0;
    qint64 spent = 0;                         // paise
    std::optional<qint64> lastVisit = {};     // seconds
    qint64 n = 0;                             // changes with the figures; 0: there are none yet

    static CustomerLoyalty fromJson(const JsonObject &json);
    bool operator==(const CustomerLoyalty &) const = default;
};

// By customer, with the points that changed hands here since the server counted.
using LoyaltyByCustomer = QHash<QString, CustomerLoyalty>;
LoyaltyByCustomer loyaltyNow(Tx &tx, const Clock &clock, const QString &restaurantId);
std::shared_ptr<Live<LoyaltyByCustomer>> loyaltyProvider(Providers &providers, const QString &restaurantId);

// Gives or takes points by hand.
QString adjustPoints(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &customerId, qint64 points, const QString &note);
