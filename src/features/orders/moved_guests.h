#pragma once
// Guests may be moved on one device while another, which is cut off from it, takes their money: what was billed follows them.
#include "core/db/tx.h"
#include "core/json/json.h"

// `change`: an operation on a table. Gives it for the table at which its guests sit by now, as the server has them; nothing when it
// bills nobody, when they sit where it says, or when they have left.
std::optional<JsonObject> afterItsGuests(Tx &tx, const QString &restaurantId, const JsonObject &change);
bool isBilling(const JsonObject &change);
