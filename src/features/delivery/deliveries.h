#pragma once
// The deliveries of the restaurant's own riders, as this device knows them now.
#include "core/by_id.h"
#include "core/providers.h"
#include "features/delivery/delivery.h"
#include "features/orders/order_changes.h"

using Deliveries = ById<Delivery>;

bool isUnderWay(DeliveryStatus status);      // somebody still waits for it

Deliveries deliveriesNow(Tx &tx, const QString &restaurantId);
// Throws ValidationException when it was delivered or cancelled meanwhile: it stays so.
Delivery openDelivery(Tx &tx, const QString &restaurantId, const QString &id);
std::shared_ptr<Live<Deliveries>> deliveriesProvider(Providers &providers, const QString &restaurantId);

void applyDeliveryChange(Deliveries &deliveries, const JsonObject &change);   // that this or another device has queued

// Each joins the caller's transaction, and gives the id by which the server answers it.
QString putDelivery(Tx &tx, const QString &restaurantId, const Delivery &delivery);
// Only what its bill says of it. `isWantedAgain`: its guest was to fetch it meanwhile, and it waits for a rider now.
QString editDelivery(Tx &tx, const QString &restaurantId, const Delivery &delivery, bool isWantedAgain);
struct StepDetails {
    std::optional<QString> code = {}, photo = {}, reason = {};   // the customer's handover code; why it was not delivered
};
QString deliveryStep(Tx &tx, const QString &restaurantId, const QString &deliveryId, DeliveryStatus status, const StepDetails &details);
QString queueDeliveryPay(Tx &tx, const QString &restaurantId, const QString &deliveryId, const Payments &payments, std::optional<qint64> cashReceived, bool atCounter = false);
QString queueDeliveryPrepaid(Tx &tx, const QString &restaurantId, const QString &deliveryId, const Payment &payment);
QString cancelDelivery(Tx &tx, const QString &restaurantId, const QString &deliveryId);
