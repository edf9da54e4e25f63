#pragma once
// A money operation as an entry of the ledger, before the server has made one of it.
#include "features/data/money_models.h"

// Nothing when it moves no money. The operation comes with its effects.
std::optional<MoneyTxn> pendingTxn(const QString &id, const JsonObject &operation);

// Whether a reversal is that of an expense: its category comes from the server, until then its note says it.
bool undoesExpense(const std::optional<QString> &category, const std::optional<QString> &note);
