#pragma once
// The deliveries of the restaurant's own riders, as this device knows them now.
#include "core/by_id.h"
#include "core/providers.h"
#include "features/delivery/delivery.h"
#include "features/orders/order_changes.h"

using Deliveries = ById<Delivery>;

Deliveries deliveriesNow(Tx &tx, const Clock &clock, const QString &restaurantId);
std::shared_ptr<Live<Deliveries>> deliveriesProvider(Providers &providers, const QString &restaurantId);

void putDelivery(Tx &tx, const Clock &clock, const QString &restaurantId, const Delivery &delivery);
void queueDeliveryPrepaid(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &billId, const Payment &payment);
