#pragma once
// Which changes the server can have now, and how each is made anew on what others have done since.
#include "features/orders/orders_sync.h"

constexpr qint64 ownersSyncWithin = 1'800'000;               // milliseconds: then anybody does it for them
constexpr qint64 ownersAwaitedFor = 3 * 86'400'000LL;        // with what nobody may do for them; tables can't wait that long

void addReadyChanges(Tx &tx, const QString &restaurantId, const OrdersPortion &portion, OrdersExchange &exchange);

// The documents on which a change builds, its own first.
QStringList concernedBy(const JsonObject &change);
