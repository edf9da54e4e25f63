#pragma once
// Which rider takes a delivery: those on duty, the nearest to the customer first.
#include "features/delivery/deliveries.h"
#include "features/orders/rider.h"

class OrdersRepository;
struct Restaurant;

QHash<QString, int> deliveriesOut(const Deliveries &deliveries);   // by rider: assigned to them or on the way
QString deliveriesOutText(int count);                              // "2 deliveries out"

using RiderPlaces = QHash<QString, LatLng>;                        // by rider
// Where they were last, for who may know it. Without an answer within moments there are none, and nothing fails.
Task<RiderPlaces> riderPlacesNow(std::shared_ptr<OrdersRepository> orders, Restaurant restaurant);

struct RiderOption {
    QString uid, name;
    int out = 0;
    std::optional<double> km = {};                                 // by road, from where the rider is to the customer
    bool operator==(const RiderOption &) const = default;
};
// `current`: who has the delivery now, and isn't offered.
QList<RiderOption> rankRiders(const Deliveries &deliveries, const std::optional<LatLng> &drop, const RiderDuties &duties,
                              const QString &current, const RiderPlaces &places);

// Gives it to the rider, or to nobody yet. The delivery changes as it is stored now; one that was delivered or cancelled meanwhile
// stays so, and a ValidationException says it.
Delivery giveDelivery(Tx &tx, const QString &restaurantId, const QString &deliveryId, const std::optional<Actor> &rider);
