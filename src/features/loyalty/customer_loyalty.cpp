/*
 * Reads a customer's figures from their short keys; a missing number becomes 0, and a last visit
 * not above 0 becomes none.
 */
#include "features/loyalty/customer_loyalty.h"

CustomerLoyalty CustomerLoyalty::fromJson(const JsonObject &json)
{
    const qint64 lastVisit = wholeAt(json, "lv").value_or(0);
    return {
        .points = wholeAt(json, "p").value_or(0),
        .visits = wholeAt(json, "v").value_or(0),
        .spent = wholeAt(json, "s").value_or(0),
        .lastVisit = lastVisit > 0 ? std::optional(lastVisit) : std::nullopt,
        .n = wholeAt(json, "n").value_or(0),
    };
}
