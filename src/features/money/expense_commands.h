#pragma once
// Money that the restaurant spends. Each command joins the caller's transaction; it throws ValidationException, and nothing
// is queued, when something is missing.
#include "core/db/tx.h"
#include "features/data/expense.h"

// Gives its id: a new one, unless the caller's own says that it must never be added twice. One from the account "pay" is owed to its supplier. `addedBy` is shown until the server knows better.
QString addExpense(Tx &tx, const QString &restaurantId, Expense expense);

// From how the screen shows it to what it should be; `editedBy` as above. Whose tips it paid out stays.
void editExpense(Tx &tx, const QString &restaurantId, const Expense &shown, const Expense &edited);

void cancelExpense(Tx &tx, const QString &restaurantId, const Expense &shown, const std::optional<QString> &byName);
