#pragma once
// Bills that were made by a clock that has been set since: a till that had lost its date, and no internet to hear of it.
#include "core/clock.h"
#include "core/db/tx.h"

// Those that the server doesn't have yet become bills of the day on which they were made. Else no list and no report would show them.
int retimeBills(Tx &tx, const Clock &clock, const QString &restaurantId);         // how many
