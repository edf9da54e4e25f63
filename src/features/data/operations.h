#pragma once
// Changes of a restaurant's menu, stock and money. Each joins the caller's transaction: it is queued for the server and
// applied here at once.
#include "core/db/outbox.h"
#include "features/data/expense.h"
#include "features/data/money_models.h"

// Throws ValidationException when something is wrong with the patch.
void changeMenu(Tx &tx, const QString &restaurantId, const JsonObject &patch);
void changeMenuBy(Tx &tx, const QString &restaurantId, const QList<JsonObject> &patches);   // one after the other

// All happen now, but for those that say when, in "at". An id of the caller's own belongs to a single one.
void queueStock(Tx &tx, const QString &restaurantId, const std::vector<JsonObject> &operations,
                const std::optional<QString> &id = {}, const std::optional<QString> &goesWith = {});

struct MoneyOp {
    JsonObject operation;                  // it happens now, too, unless it says when
    std::optional<QString> id = {};        // nothing: a new one
    std::optional<QString> goesWith = {};  // another change: they are taken or refused as one
    std::optional<QString> byName = {};    // who changes an expense
    std::optional<Expense> before = {};    // the expense that this edits or cancels
    std::optional<MoneyTxn> undone = {};   // the entry that this reverses
};
void queueMoney(Tx &tx, const QString &restaurantId, const MoneyOp &op);

// The effect alone, of an operation that this or another device has queued. That of money comes with its "id".
void applyToMenu(Tx &tx, const QString &restaurantId, const JsonObject &patch);
void applyStock(Tx &tx, const QString &restaurantId, const JsonObject &operation);
void applyMoney(Tx &tx, const QString &restaurantId, const JsonObject &operation, const std::optional<QString> &byName = {});

JsonObject operationIn(const OutboxRow &row);                 // as it was queued, with its "id"
JsonObject storedMenu(Tx &tx, const QString &restaurantId);   // or what a restaurant starts with
std::optional<Expense> expenseWith(Tx &tx, const QString &restaurantId, const QString &id);
