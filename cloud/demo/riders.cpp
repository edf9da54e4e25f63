/*
 * Puts each rider who has orders on the way on a straight line from the restaurant to the next
 * stop, and passes that position to the services. It is worked out afresh from the clock at each
 * call.
 */
#include "cloud/demo/riders.h"
#include "cloud/services.h"
#include "cloud/store/order_changes.h"
#include "features/delivery/delivery.h"
#include <QSet>

namespace cloud {

void moveRiders(Tx &tx, Services &services, const Restaurant &restaurant)
{
    constexpr LatLng pune{18.5204, 73.8567};
    constexpr double minutesToDoor = 15;
    // Without a pin of its own, the restaurant is taken to be at the fixed point in Pune.
    const LatLng start = DeliverySettings::of(restaurant).pin.value_or(pune);
    QSet<QString> placed;
    for (const Delivery &delivery : deliveriesOnTheWay(tx, restaurant.id)) {
        if (placed.contains(delivery.rider->id))
            continue;                        // the next stop comes after this one
        placed << delivery.rider->id;
        // The share of the 15 minutes that has passed since p: 0.4 after six minutes. From 15
        // minutes on, min() keeps the rider at the door instead of beyond it.
        const double way = std::min(1.0, double(services.clock.seconds() - delivery.times.value("p")) / 60 / minutesToDoor);
        services.place(restaurant.id, {{"u", jsonText(delivery.rider->id)}, {"n", jsonText(delivery.rider->name)}, {"at", services.clock.milliseconds()},
                                       {"lat", start.lat + way * (delivery.pin->lat - start.lat)}, {"lng", start.lng + way * (delivery.pin->lng - start.lng)}});
    }
}

}
