#pragma once
// One exchange of a restaurant's menu, stock and money with the server: what to send, and what the reply changes here.
#include "core/clock.h"
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"

inline constexpr const char *dataKinds[] = {"menu", "stock", "money"};   // of the operations

struct DataExchange {
    JsonObject request = {};
    std::vector<OutboxRow> sent;     // the operations in it
    QStringList sentForPeers = {};   // when none of this device's can go
    QStringList confirmedByPeers;    // operations of other devices that the reply's records surely contain
    bool isLast = true;              // no more are queued
};
// Changes of the menu and of customers replace whole records, so they wait until what others have changed in those is here.
enum class Sending { AllButReplaced, All, OnlyOldest };
// As much as one request may carry.
DataExchange nextExchange(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, Sending sending);

struct DataOutcome {
    QStringList acked = {};          // no longer queued
    QStringList refusals = {};       // what the server said of those that it did not take
    bool isMoreToCome = false;       // the server has further records than fit in one reply
    bool isComplete = true;          // no other exchange is needed
    bool freesOthers = false;        // changes of orders waited for these
};
// Throws JsonProblem, and nothing is stored, when the reply has another form than it must.
DataOutcome storeReply(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const DataExchange &exchange, const JsonObject &reply);

// The server will never take this one. The next exchange brings back all that it had changed here.
void giveUp(Tx &tx, const OutboxRow &refused);

// Expenses as the server has them, with the changes laid over that it has not.
void storeExpenses(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const Json *items);
int firstSyncedExpenseDay(const Clock &clock);     // older ones are fetched when somebody looks at them
