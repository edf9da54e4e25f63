#pragma once
// What each person gets to see of a restaurant. Whoever only delivers sees the deliveries given to them, and nothing else.
#include "cloud/store/store.h"
#include "core/db/docs.h"
#include "features/account/account.h"

namespace cloud {

bool onlyDelivers(const Restaurant &theirs);
bool seesRiders(const Restaurant &theirs);       // where they are

// Of these bills and boards, what they may see.
std::vector<DocRow> docsFor(Tx &tx, const Restaurant &theirs, const QString &personId, const std::vector<DocRow> &docs);

}
