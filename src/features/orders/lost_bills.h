#pragma once
// A bill that was saved here can be left behind: the server never got it, and no change for it waits any more. Each sync
// looks for such bills first. It asks the server for their days, and what is still missing is queued again.
#include "core/db/docs.h"

std::vector<DocRow> lostBills(Tx &tx, const QString &restaurantId);
void requeueBills(Tx &tx, const QString &restaurantId, const std::vector<DocRow> &lost);
