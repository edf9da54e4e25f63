/*
 * Sorts a rider's deliveries into those to pick up, on the way and done, and keeps the order of
 * their stops. startTrip marks deliveries as picked up and stores the new order under one key for
 * each restaurant. storedTrip reads that key and tripProvider watches it. riderDeliveries uses the
 * order only for sorting: which deliveries are on the way follows from their status, so an
 * outdated id in the trip does no more than leave a gap.
 */
#include "features/delivery/rider_trips.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/db/key_values.h"
#include "core/errors/errors.h"
#include <algorithm>

namespace {

QString tripKey(const QString &restaurantId)
{
    return "rider.trip." + restaurantId;
}

QStringList idsOf(const QList<Delivery> &deliveries)
{
    QStringList ids;
    for (const Delivery &delivery : deliveries)
        ids << delivery.id;
    return ids;
}

}

std::optional<qint64> closedAt(const Delivery &delivery)
{
    // The first of these that has a time wins: with both "d" and "x" stored, the time of "d" is
    // given.
    for (const char *stage : {"d", "f", "x"})
        if (const auto at = delivery.times.constFind(stage); at != delivery.times.constEnd())
            return *at;
    return std::nullopt;
}

QString stillOpenText(qsizetype count)
{
    return QStringLiteral("You still have %1 %2. Deliver them or ask the restaurant to take them back first.").arg(count).arg(count == 1 ? "delivery" : "deliveries");
}

int RiderDeliveries::deliveredToday() const
{
    // Counts within `done`, which riderDeliveries has already limited to the day, and leaves out
    // the failed ones there.
    return int(std::ranges::count_if(done, [](const Delivery &delivery) { return delivery.status == DeliveryStatus::Delivered && delivery.times.contains("d"); }));
}

RiderDeliveries riderDeliveries(const Deliveries &deliveries, const QString &riderId, const QDateTime &now, const QStringList &trip, int dayStartMinutes)
{
    // Both days are worked out with the same dayStartMinutes; otherwise a delivery closed after
    // midnight could fall out of the day it belongs to.
    const auto isToday = [today = businessDay(now, dayStartMinutes), dayStartMinutes](qint64 seconds) { return businessDay(QDateTime::fromSecsSinceEpoch(seconds), dayStartMinutes) == today; };
    RiderDeliveries mine;
    for (const Delivery &delivery : deliveries.all()) {
        if (!delivery.isMine(riderId))
            continue;
        const auto closed = closedAt(delivery);
        // Open deliveries are listed however old they are. Closed ones need a closing time on this
        // day, and those waiting or cancelled go into no list.
        if (delivery.status == DeliveryStatus::Assigned)
            mine.toPickUp << delivery;
        else if (delivery.status == DeliveryStatus::PickedUp)
            mine.onTheWay << delivery;
        else if ((delivery.status == DeliveryStatus::Delivered || delivery.status == DeliveryStatus::Failed) && closed && isToday(*closed))
            mine.done << delivery;
    }
    // Ready ones first, as false sorts before true. Then the time "a", or "c" where that is
    // missing, with token and id to settle ties.
    const auto waits = [](const Delivery &delivery) { return std::tuple(!delivery.isReady(), delivery.times.value("a", delivery.times.value("c")), delivery.token, delivery.id); };
    // What the trip doesn't name comes after all that it does. With the trip B, A and the
    // deliveries A, B, C on the way, the places are 1, 0 and 2, which gives B, A, C.
    const auto place = [&trip](const Delivery &delivery) {
        const qsizetype at = trip.indexOf(delivery.id);
        return std::tuple(at < 0 ? trip.size() : at, delivery.times.value("p"), delivery.token, delivery.id);
    };
    std::ranges::sort(mine.toPickUp, {}, waits);
    std::ranges::sort(mine.onTheWay, {}, place);
    // The latest first. Each delivery in `done` has a closing time, as it was required above.
    std::ranges::sort(mine.done, std::greater(), [](const Delivery &delivery) { return std::pair(closedAt(delivery), delivery.id); });
    return mine;
}

QStringList nextTrip(const QStringList &onTheWay, const QStringList &added)
{
    // An id that is in both lists moves to its new place and isn't doubled: A, B, C with B added
    // gives A, C, B.
    QStringList trip = onTheWay;
    trip.removeIf([&added](const QString &id) { return added.contains(id); });
    return trip + added;
}

QStringList storedTrip(Tx &tx, const QString &restaurantId)
{
    const auto stored = getValue(tx, tripKey(restaurantId));
    const auto json = stored ? parseJson(stored->toStdString()) : std::nullopt;
    QStringList trip;
    for (const Json &id : elementsOf(json ? &*json : nullptr))
        trip << anyText(&id);
    return trip;
}

std::shared_ptr<Live<QStringList>> tripProvider(Providers &providers, const QString &restaurantId)
{
    // Must stay the key that startTrip writes, as it names both the provider and the topic to
    // watch.
    const QString key = tripKey(restaurantId);
    const auto read = [restaurantId](Tx &tx) { return storedTrip(tx, restaurantId); };
    return providers.live<QStringList>(key, [&] { return providers.get<AppDatabase>()->watch({keyValueTopic(key)}, read); });
}

QStringList startTrip(Tx &tx, const QString &restaurantId, const QString &riderId, const QStringList &deliveryIds)
{
    // Read once, before any step. The deliveries on the way below are therefore those from before
    // this call, and nextTrip adds the new ones behind them.
    const Deliveries deliveries = deliveriesNow(tx, restaurantId);
    QStringList changes;
    for (const QString &id : deliveryIds) {
        const Delivery *delivery = deliveries.find(id);
        // A failed delivery may be taken along again. When a later id throws, earlier ones have
        // already had their step, so the exception has to end the transaction for none of them to
        // count.
        if (!delivery || !delivery->isMine(riderId) || (delivery->status != DeliveryStatus::Assigned && delivery->status != DeliveryStatus::Failed))
            throw ValidationException((delivery ? delivery->label() : QStringLiteral("This delivery")) + " is not waiting for you any more.");
        changes << deliveryStep(tx, restaurantId, id, DeliveryStatus::PickedUp, {});
    }
    // Needs the old trip, so it comes before setValue. Listing only what is still on the way also
    // drops finished stops from the stored order.
    const QStringList onTheWay = idsOf(riderDeliveries(deliveries, riderId, tx.clock().now(), storedTrip(tx, restaurantId)).onTheWay);
    const JsonArray trip = jsonTexts(nextTrip(onTheWay, deliveryIds));
    setValue(tx, tripKey(restaurantId), QString::fromStdString(writeJson(trip)));
    return changes;
}
