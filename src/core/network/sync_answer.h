#pragma once
// What the server says to a request that may carry queued changes.
#include "core/async/task.h"
#include "core/db/outbox.h"
#include "core/json/json.h"
#include <memory>

class SessionDatabase;

struct SyncAnswer {
    std::shared_ptr<const JsonObject> reply = {};    // too large to be copied while somebody looks at the window
    QString refusal = {};                            // of all that was sent, in its place
};

// Only changes can be refused. Whatever else goes wrong counts as an attempt at sending them, and is thrown.
Task<SyncAnswer> answerTo(Task<JsonObject> request, bool hasChanges, std::vector<OutboxRow> sent, std::shared_ptr<SessionDatabase> database);
