#pragma once
// The close of each business day, as counted at the till. A day may be closed again: what was said last then holds, whoever's reaches the
// account first.
#include "core/providers.h"
#include "features/orders/order_changes.h"

QString closeDay(Tx &tx, const QString &restaurantId, qint64 day, JsonObject close);
std::optional<JsonObject> dayCloseNow(Tx &tx, const QString &restaurantId, qint64 day);   // nothing: still open
bool applyClose(JsonObject &stored, const JsonObject &change);   // that this or another device has queued. False: a later one holds
QString closedByName(const JsonObject &close);

// A sentence for each day that others have closed after this device, which told of it only now. `taken`: changes of which the account has just heard.
QStringList closedAgainByOthers(Tx &tx, const QString &restaurantId, const std::vector<const OutboxRow *> &taken);

std::shared_ptr<Live<std::optional<JsonObject>>> dayCloseProvider(Providers &providers, const QString &restaurantId, qint64 day);
