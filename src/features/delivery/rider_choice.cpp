/*
 * Helps to choose a rider and hands the delivery over. riderPlacesNow fetches positions where
 * tracking is allowed, and rankRiders combines them with the duties and with the load counted by
 * deliveriesOut. Positions are optional: without them the ranking falls back on load and name.
 * giveDelivery then stores the choice, or takes the rider off again.
 */
#include "features/delivery/rider_choice.h"
#include "core/async/async.h"
#include "features/account/account.h"
#include "features/delivery/delivery_distance.h"
#include "features/orders/orders_repository.h"
#include <algorithm>

QHash<QString, int> deliveriesOut(const Deliveries &deliveries)
{
    QHash<QString, int> out;
    // Counts what a rider has in hand: assigned or picked up. A delivery in another status doesn't
    // count, even if it still names its rider.
    for (const Delivery &delivery : deliveries.all())
        if (delivery.rider && (delivery.status == DeliveryStatus::Assigned || delivery.status == DeliveryStatus::PickedUp))
            ++out[delivery.rider->id];
    return out;
}

QString deliveriesOutText(int count)
{
    return count == 0 ? QStringLiteral("Nothing out") : QStringLiteral("%1 %2 out").arg(count).arg(count == 1 ? "delivery" : "deliveries");
}

Task<RiderPlaces> riderPlacesNow(std::shared_ptr<OrdersRepository> orders, Restaurant restaurant)
{
    constexpr int patience = 3000;
    if (!restaurant.canTrackRiders())
        co_return RiderPlaces();
    // Shared with the request below, so the list stays valid for whichever of the two ends last.
    const auto places = std::make_shared<RiderPlaces>();
    // Captures nothing and takes all it needs as parameters: captures would live in the lambda
    // object, not in the coroutine that is waiting.
    const auto ask = [](std::shared_ptr<OrdersRepository> orders, QString restaurantId, std::shared_ptr<RiderPlaces> places) -> Task<> {
        for (const JsonObject &rider : co_await orders->fetchRiders(restaurantId))
            if (const auto position = RiderPosition::fromJson(rider))
                places->insert(position->uid, position->pin);
    };
    try {
        co_await endsWithin(patience, ask(orders, restaurant.id, places));
    } catch (const AppException &) {         // they are ranked by what they carry
    }
    co_return *places;
}

QList<RiderOption> rankRiders(const Deliveries &deliveries, const std::optional<LatLng> &drop, const RiderDuties &duties,
                              const QString &current, const RiderPlaces &places)
{
    const QHash<QString, int> out = deliveriesOut(deliveries);
    QList<RiderOption> options;
    for (const RiderDuty &duty : duties) {
        // Leaves out the rider who has the delivery now, as well as those off duty.
        if (!duty.onDuty || duty.uid == current)
            continue;
        const auto place = places.constFind(duty.uid);
        options.append({.uid = duty.uid, .name = duty.name.isEmpty() ? QStringLiteral("Rider") : duty.name, .out = out.value(duty.uid),
                        .km = drop && place != places.constEnd() ? std::optional(roadKm(*place, *drop)) : std::nullopt});
    }
    // A known distance comes first, since false sorts before true; then the nearer, then who
    // carries less. 1.2 km with three out ranks before 2 km with none, and both before a rider
    // without a position. Without a drop no distance is known, so the load decides. The uid makes
    // the order definite for equal names.
    const auto rank = [](const RiderOption &rider) {
        return std::tuple(!rider.km, rider.km.value_or(0), rider.out, rider.name.toLower(), rider.uid);
    };
    std::ranges::sort(options, {}, rank);
    return options;
}

Delivery giveDelivery(Tx &tx, const QString &restaurantId, const QString &deliveryId, const std::optional<Actor> &rider)
{
    Delivery given = openDelivery(tx, restaurantId, deliveryId);
    given.rider = rider;
    // Without a rider it goes back to Waiting, even if it was picked up. A change of rider leaves
    // a picked-up one as it is, so that it doesn't fall back to Assigned.
    if (!rider)
        given.status = DeliveryStatus::Waiting;
    else if (given.status != DeliveryStatus::PickedUp)
        given.status = DeliveryStatus::Assigned;
    // Set anew with each rider given, so it holds the latest time; taking the rider off leaves it
    // unchanged.
    if (rider)
        given.times["a"] = tx.clock().seconds();
    putDelivery(tx, restaurantId, given);
    return given;
}
