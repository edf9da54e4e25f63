#pragma once
// Dishes move on from stage to stage. Those of tables keep theirs in the running order, those of the counter in a document of their
// own, which is read and written at once: quick taps never undo each other.
#include "features/kitchen/kitchen_tickets.h"
#include "features/orders/order_changes.h"

// To Ready those that still wait, or to Served those that are ready: one may have gone back since somebody saw them.
bool advanceKitchenLines(Tx &tx, const QString &restaurantId, const KitchenTicket &ticket, const QStringList &lineIds, LineStatus to,
                         const Actor &actor);
// Only lines that are still at `from` move. Says whether any was sent on.
bool moveKitchenLines(Tx &tx, const QString &restaurantId, const KitchenTicket &ticket, const QStringList &lineIds, LineStatus from,
                      LineStatus to, const Actor &actor);
bool markTicketReady(Tx &tx, const QString &restaurantId, const KitchenTicket &ticket, const Actor &actor);
