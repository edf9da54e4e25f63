/*
 * Orders stops greedily, always going on to the nearest one left, which needn't give the shortest
 * way overall.
 */
#include "features/delivery/trip_order.h"
#include "core/sort_stably.h"
#include "features/delivery/delivery_distance.h"
#include <algorithm>
#include <limits>

QList<Delivery> tripOrder(std::optional<LatLng> start, QList<Delivery> deliveries)
{
    std::optional<LatLng> here = start;
    const auto distance = [&here](const Delivery &delivery) {
        // No pin means infinitely far, hence last. Without a start all pinned stops are at 0, so
        // the first one given leads.
        return !delivery.pin ? std::numeric_limits<double>::infinity() : here ? haversineKm(*here, *delivery.pin) : 0;
    };
    // Sorts only the stops still to be placed; `distance` sees each new `here`, as it holds a
    // reference.
    for (auto next = deliveries.begin(); next != deliveries.end(); ++next) {
        // Of equally near ones the one nearer to the stop before.
        sortStably(next, deliveries.end(), [&](const Delivery &one, const Delivery &other) { return distance(one) < distance(other); });
        if (next->pin)
            here = next->pin;
    }
    return deliveries;
}
