#pragma once
// What a money operation does to balances. Every device of a restaurant and its cloud account work it out here.
#include "features/data/expense.h"
#include "features/data/money_models.h"
#include <QStringList>

// Adds to the operation what it does: "fx" to accounts, "fxc" to a customer, "fxs" to a supplier. `before` is the expense
// that it edits or cancels, `undone` the entry that it reverses.
JsonObject withMoneyEffects(JsonObject operation, const std::optional<Expense> &before = {}, const std::optional<MoneyTxn> &undone = {});

qint64 sumOn(const QString &accountId, const std::vector<MoneyLine> &lines);
bool hasLineOn(const QString &accountId, const std::vector<MoneyLine> &lines);

// Whom an operation with its effects concerns.
QStringList accountIdsOf(const JsonObject &operation);
QStringList customerIdsOf(const JsonObject &operation);
QStringList supplierIdsOf(const JsonObject &operation);

MoneyAccount withChanges(MoneyAccount stored, const MoneyAccount &before, const MoneyAccount &after);   // of what people enter

// What the operation makes of this account. Nothing when there still is none.
std::optional<MoneyAccount> applyMoneyOpToAccount(const QString &id, std::optional<MoneyAccount> account, const JsonObject &operation);
