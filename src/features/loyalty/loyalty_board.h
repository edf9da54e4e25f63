#pragma once
// The points and visits of a restaurant's customers as this device knows them now.
#include "core/providers.h"
#include "features/loyalty/customer_loyalty.h"
#include <QHash>

struct Restaurant;

using LoyaltyBoard = QHash<QString, CustomerLoyalty>;   // by customer id

// Points used are gone as soon as their bill is stored here. Those earned or given back come with the server's answer.
LoyaltyBoard loyaltyNow(Tx &tx, const QString &restaurantId);
qint64 pointsToCome(Tx &tx, const QString &restaurantId, const QString &customerId);   // those: guests read them on their slip already
std::shared_ptr<Live<LoyaltyBoard>> loyaltyProvider(Providers &providers, const QString &restaurantId);

// Gives or takes points by hand. Throws ValidationException when that is not allowed.
QString adjustPoints(Tx &tx, const QString &restaurantId, const Restaurant &restaurant, const QString &customerId, qint64 points,
                     const QString &note);
