#pragma once
// Guests may be moved on one device while another, which is cut off from it, takes their money: what was billed follows them.
#include "core/db/tx.h"
#include "core/json/json.h"

bool isBilling(const JsonObject &operation);     // of a table

bool isPaidSince(Tx &tx, const QString &restaurantId, const JsonObject &operation);     // the bill that it says was printed

// What that operation says of the table at which its guests sit by now, alone or among others, as far as the server's documents are
// here; nothing when they have left.
std::optional<JsonObject> afterItsGuests(Tx &tx, const QString &restaurantId, const JsonObject &operation);
