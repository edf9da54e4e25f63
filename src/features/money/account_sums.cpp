/*
 * Adds up account balances into what the restaurant has, what customers owe it and what it owes.
 * Debts are stored as negative balances and come out as positive sums.
 */
#include "features/money/account_sums.h"
#include <algorithm>

AccountTotals accountTotals(const QList<MoneyAccount> &accounts)
{
    AccountTotals totals;
    for (const MoneyAccount &account : accounts) {
        if (account.deleted || account.kind == AccountKind::Rider || account.kind == AccountKind::Payables)
            continue;
        // A card that was overpaid adds nothing: balances of -50000 and 20000 make dues of 50000,
        // not 30000.
        if (account.kind == AccountKind::Credit)
            totals.toCollect += account.balance;
        else if (account.kind == AccountKind::Cc)
            totals.cardDues += std::max(0LL, -account.balance);
        else
            totals.cashAndBank += account.balance;
    }
    return totals;
}

// A missing account owes 0. A balance above 0 gives a negative result, as nothing is cut off here.
static qint64 owedOn(const QString &accountId, const ById<MoneyAccount> &accounts)
{
    const MoneyAccount *account = accounts.find(accountId);
    return account ? -account->balance : 0;
}

qint64 supplierDuesOf(const ById<MoneyAccount> &accounts) { return owedOn(QStringLiteral("pay"), accounts); }
qint64 tdsDueOf(const ById<MoneyAccount> &accounts) { return owedOn(QStringLiteral("tds"), accounts); }
