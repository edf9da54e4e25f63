#pragma once
// Two devices that were cut off from each other may both have billed one order. The server takes both bills: somebody has to say which one
// isn't true, and the kitchen makes the dishes once.
#include "core/db/outbox.h"
#include "features/billing/bill_models.h"

// What tells on any bill for whom a dish is: an order from the website, a table or a saved cart. Empty: no other bill can have it.
QStringList soldAs(const Bill &bill, const BillLine &line);

// A sentence for each order that has two bills by now. `taken`: what the server has taken of this device.
QStringList billedTwice(Tx &tx, const QString &restaurantId, const std::vector<const OutboxRow *> &taken);

// The other bill, until one of the two is cancelled.
std::optional<Bill> otherBillOf(Tx &tx, const QString &restaurantId, const Bill &bill);
QList<BillLine> linesNotOn(const Bill &other, const Bill &bill);     // what only `bill` has
