#pragma once
// Undoes an entry of an account's or a customer's ledger once the person agrees, with what belongs to it: the bonus of a top-up, and what
// it had paid on a supplier's bill.
#include "features/account/account.h"
#include "pages/widgets/ledger_history.h"

Task<> reverseEntry(QPointer<LedgerHistory> history, Restaurant restaurant, MoneyTxn entry, QString message);
