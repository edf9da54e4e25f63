#pragma once
// What an operation does to the running orders of tables: a KOT, a move, a printed bill. Every device of a restaurant and
// the cloud account do the same, and so they agree.
#include "core/json/json.h"
#include "features/staff/actor.h"

// `documents`: by table id, what is stored of each table that isn't free. One that becomes free gets null. An operation
// that doesn't fit any more (its order is gone, the table to move to is taken) changes nothing.
void applyRunOpLocally(JsonObject &documents, const JsonObject &operation, qint64 seconds, const Actor &actor);
