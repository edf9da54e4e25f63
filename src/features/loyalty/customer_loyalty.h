#pragma once
// A customer's points and visits, as the server counts them.
#include "core/json/json.h"

struct CustomerLoyalty {
    qint64 points = 0, visits = 0;
    qint64 spent = 0;                         // paise
    std::optional<qint64> lastVisit = {};     // seconds
    qint64 n = 0;                             // changes with the figures; 0: there are none yet

    static CustomerLoyalty fromJson(const JsonObject &json);
    bool operator==(const CustomerLoyalty &) const = default;
};
