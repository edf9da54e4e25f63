#pragma once
// What guests leave at the restaurant's website. Each record has an id of the guest's page: sent twice it counts once.
#include "cloud/store/store.h"
#include "core/clock.h"
#include "features/delivery/delivery_charge.h"
#include "features/delivery/web_orders.h"
#include "features/feedback/guest_feedback.h"
#include "features/tables/guest_orders.h"

namespace cloud {

void addGuestOrder(Tx &tx, const QString &restaurantId, const QrOrder &order);
void guestOrderWasRejected(Tx &tx, const QString &restaurantId, const QrOrder &order, qint64 at);        // its guest reads it at the table, for a while
QList<QrOrder> rejectedOrders(Tx &tx, const QString &restaurantId, qint64 since);      // `at`: when that was; both in seconds
void keepWhoLeft(Tx &tx, const QString &restaurantId, const JsonObject &order, qint64 at);     // the running order of a table that is free now
QList<RunOrder> guestsWhoLeft(Tx &tx, const QString &restaurantId);    // the last of them, the newest first: what they had sent may still wait
void callWaiterTo(Tx &tx, const QString &restaurantId, const QString &tableId);
void addRating(Tx &tx, const QString &restaurantId, const GuestFeedback &rating);
// As a bill counts it. Without a fee it can't be delivered there.
DeliveryQuote priceWebOrder(WebDeliveryOrder &order, const Restaurant &restaurant, const Clock &clock);
void addWebOrder(Tx &tx, const QString &restaurantId, const WebDeliveryOrder &order, const QString &trackingKey);

// Off the restaurant's board its guest still follows it. `order`: as it was stored there, with the ids of the bills made of it as "b".
void keepForGuest(Tx &tx, const QString &restaurantId, const QString &orderId, const JsonObject &order);
std::optional<std::pair<QString, JsonObject>> keptForGuest(Tx &tx, const QString &restaurantId, const QString &keyOrId);    // its id, and the order
JsonObject webOrderWith(Tx &tx, const QString &restaurantId, const QString &id);       // wherever it is; empty: nowhere

}
