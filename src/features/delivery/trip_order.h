#pragma once
// In which order a rider best visits several customers.
#include "features/delivery/delivery.h"

// From each stop to the nearest next. Those without a place on the map come last, as they are given.
QList<Delivery> tripOrder(std::optional<LatLng> start, QList<Delivery> deliveries);
