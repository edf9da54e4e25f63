#pragma once
// What moved a restaurant's cash, and what should be in its drawer after that.
#include "cloud/store/store.h"
#include "core/json/json.h"

struct Restaurant;

namespace cloud {

JsonObject cashMoves(Tx &tx, const QString &restaurantId, qint64 from, qint64 to);   // as tills read them; milliseconds, the last one excluded

// As a day began: the last count, and what has moved since. Nothing where nobody has counted.
std::optional<qint64> leftInDrawer(Tx &tx, const Restaurant &restaurant, const QString &day);

}
