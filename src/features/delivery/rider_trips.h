#pragma once
// What a rider brings to whom, and in which order. The trip is the order in which they mean to drop what is on the way; this device
// keeps it.
#include "features/delivery/deliveries.h"

struct RiderDeliveries {
    QList<Delivery> toPickUp, onTheWay, done;        // done: on this day, which ends some hours after midnight

    int deliveredToday() const;                      // the others came back
    qsizetype open() const { return toPickUp.size() + onTheWay.size(); }
};
RiderDeliveries riderDeliveries(const Deliveries &deliveries, const QString &riderId, const QDateTime &now, const QStringList &trip = {}, int dayStartMinutes = 0);
std::optional<qint64> closedAt(const Delivery &delivery);   // seconds
QString stillOpenText(qsizetype count);             // why the rider can’t go home yet

// Stops that are already on the way stay ahead of the new ones, in the order in which the rider sees them.
QStringList nextTrip(const QStringList &onTheWay, const QStringList &added);
QStringList storedTrip(Tx &tx, const QString &restaurantId);
std::shared_ptr<Live<QStringList>> tripProvider(Providers &providers, const QString &restaurantId);

// Takes them along, in this order. Throws ValidationException, and none is on the way, when one isn't with the rider any more. Gives the
// ids by which the server answers, in the same order.
QStringList startTrip(Tx &tx, const QString &restaurantId, const QString &riderId, const QStringList &deliveryIds);
