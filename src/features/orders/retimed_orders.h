#pragma once
// Bills and boards that were changed by a clock that has been set since: a till that had lost its date, and no internet to hear of it.
#include "core/db/tx.h"

// What the server doesn't have yet is of the day and the minute in which it happened. Else no list and no report would show those bills,
// a shift would go on since another year, and what was taken off a table would be taken off an order that isn't there.
void retimeOrders(Tx &tx, const QString &restaurantId);
