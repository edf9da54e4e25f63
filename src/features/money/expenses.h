#pragma once
// What the list of expenses and its form offer, say and store.
#include "features/data/expense.h"
#include "features/data/money_models.h"
#include <QDateTime>

// From which one can be paid, the archived ones too. What customers owe and what card machines still have can't be spent.
QList<MoneyAccount> expenseAccounts(const ById<MoneyAccount> &accounts);

QString expenseByLine(const Expense &expense);                               // "Added by Ravi, last edited by Meena"; empty: nobody knows

// When it was paid, if somebody says that it was on this day. One that was paid then keeps its time.
QDateTime expensePaidAt(QDate day, const std::optional<Expense> &edited, const QDateTime &now);
