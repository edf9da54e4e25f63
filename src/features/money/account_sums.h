#pragma once
// What the restaurant's accounts add up to.
#include "features/data/money_models.h"

struct AccountTotals {
    qint64 cashAndBank = 0;
    qint64 toCollect = 0;                                    // from customers
    qint64 cardDues = 0;                                     // on the restaurant's own credit cards
    bool operator==(const AccountTotals &) const = default;
};
AccountTotals accountTotals(const QList<MoneyAccount> &accounts);            // the archived ones, too

qint64 supplierDuesOf(const ById<MoneyAccount> &accounts);
qint64 tdsDueOf(const ById<MoneyAccount> &accounts);         // held back from suppliers, and not yet with the government
