#pragma once
// How far an order goes, what that costs and how long it takes.
#include "features/delivery/delivery_settings.h"

double haversineKm(LatLng a, LatLng b);        // as the crow flies
double roadKm(LatLng a, LatLng b);             // an estimate, to 0.1 km

// A charge in paise, or why the order isn't delivered.
struct DeliveryCharge {
    std::optional<qint64> fee = {};
    std::optional<QString> refusal = {};
    bool operator==(const DeliveryCharge &) const = default;
};
DeliveryCharge deliveryCharge(const DeliverySettings &settings, qint64 amount, double km);
QString belowMinimumOrder();

int etaMinutes(const DeliverySettings &settings, double km, bool ready = false);   // ready: only the ride is left
