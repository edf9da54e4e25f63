#pragma once
// The close of each business day, as counted at the till. A day may be closed again: what is said anew then holds.
#include "core/providers.h"
#include "features/orders/order_changes.h"

QString closeDay(Tx &tx, const QString &restaurantId, qint64 day, JsonObject close);
std::optional<JsonObject> dayCloseNow(Tx &tx, const QString &restaurantId, qint64 day);   // nothing: still open
void applyClose(JsonObject &stored, const JsonObject &change);   // that this or another device has queued

std::shared_ptr<Live<std::optional<JsonObject>>> dayCloseProvider(Providers &providers, const QString &restaurantId, qint64 day);
