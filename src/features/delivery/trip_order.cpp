#include "features/delivery/trip_order.h"
#include "features/delivery/delivery_distance.h"
#include <limits>
#include <map>

QList<Delivery> tripOrder(std::optional<LatLng> start, QList<Delivery> deliveries)
{
    std::optional<LatLng> here = start;
    const auto distance = [&here](const Delivery &delivery) {
        return !delivery.pin ? std::numeric_limits<double>::infinity() : here ? haversineKm(*here, *delivery.pin) : 0;
    };
    QList<Delivery> trip;
    while (!deliveries.isEmpty()) {
        std::multimap<double, Delivery> ranked;              // equally near ones stay as the stop before had them
        for (const Delivery &delivery : std::exchange(deliveries, {}))
            ranked.emplace(distance(delivery), delivery);
        for (const auto &[km, delivery] : ranked)
            deliveries << delivery;
        trip << deliveries.takeFirst();
        here = trip.back().pin ? trip.back().pin : here;
    }
    return trip;
}
