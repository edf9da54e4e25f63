#pragma once
// The restaurant's own payment gateway, and what guests pay through it. No money moves here: the account only tells of it as the real one does.
#include "cloud/store/store.h"
#include "core/json/json.h"
#include "features/billing/bill_models.h"

struct Restaurant;

namespace cloud {

// As tills see it. Of its secret nothing is kept but the last four characters.
std::optional<JsonObject> gatewayOf(Tx &tx, const QString &restaurantId);
void saveGateway(Tx &tx, const QString &restaurantId, const std::optional<JsonObject> &gateway);   // nothing: there is none any more

JsonArray onlinePays(Tx &tx, const QString &restaurantId, std::optional<qint64> beforeSeconds, int most);   // newest first

// Guests pay the whole bill at once, not what is left of a delivery that was paid in part.
bool waitsForAll(Tx &tx, const QString &restaurantId, const Bill &bill);
QList<Bill> billsToPay(Tx &tx, const QString &restaurantId);         // that wait for their money

// A guest begins to pay a bill: gives the payment's id. `source`: "b" from the bill's link, "t" from the table's, "o" from the delivery's page.
QString beginOnlinePay(Tx &tx, const QString &restaurantId, const JsonObject &gateway, const Bill &bill, const QString &source);

// The gateway has the money. It isn't on the bill yet.
void confirmOnlinePay(Tx &tx, const QString &restaurantId, const QString &paymentId, const QString &method);
void failOnlinePay(Tx &tx, const QString &restaurantId, const QString &paymentId, const QString &why);

// Settles the bill with it and books it as a sale; or the money is to go back, where the bill was paid or cancelled meanwhile.
void applyOnlinePay(Tx &tx, const Restaurant &restaurant, const QString &paymentId);

// The bill was cancelled, or money of it booked: what the gateway has beyond what stays there is to go back to the guests from there.
void refundOnlinePays(Tx &tx, const QString &restaurantId, const QString &billId);

}
