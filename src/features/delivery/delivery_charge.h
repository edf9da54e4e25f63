#pragma once
// The charge for own delivery among a bill's adjustments.
#include "features/billing/bill_models.h"
#include "features/delivery/delivery_settings.h"

BillAdjust deliveryChargeAdjust(qint64 amount);
bool isDeliveryCharge(const BillAdjust &adjust);                 // one that a cashier types in is none
qint64 deliveryChargeOn(const QList<BillAdjust> &adjusts);
qint64 deliveryChargeAgreed(const Bill &bill);                   // also once an edit has made it one that its guest fetches
QList<BillAdjust> withDeliveryCharge(QList<BillAdjust> adjusts, std::optional<qint64> amount);   // before the points; none or 0 takes it off

struct DeliveryQuote {
    std::optional<qint64> fee = {};          // nothing while it can't be worked out
    std::optional<double> km = {};
    std::optional<QString> problem = {};     // for the cashier
    bool operator==(const DeliveryQuote &) const = default;
};
DeliveryQuote deliveryQuote(const DeliverySettings &settings, const std::optional<LatLng> &dropPin, qint64 subtotal);
