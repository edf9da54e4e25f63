#pragma once
// Bills that others have paid, cancelled, edited or added to, since something was done to them here without knowing of it.
#include "core/json/json.h"
#include "features/orders/sync_problems.h"

// `docs`: what the server has by now, before it is stored here. What was done here is given up, or stays beside what others did, so that
// every dish is on a bill and all money that came in is in the books. Gives what the person has to know.
std::vector<OrdersRefusal> settleWithOthers(Tx &tx, const QString &restaurantId, const Json *docs);

// Whether the device that made this change will give it up, as others have changed the bill otherwise.
bool comesToNothing(const JsonObject &change, const JsonObject &bill);
