#pragma once
// The ledger of one account: how its entries are called, and what came in and went out since the day began.
#include "features/data/money_models.h"
#include "features/money/expense_categories.h"

QList<MoneyAccount> entryAccounts(const ById<MoneyAccount> &accounts);       // for money that a person notes by hand

QString ledgerAccountName(const ById<MoneyAccount> &accounts, const QString &accountId);      // "Deleted account" when it is no more
QString accountTxnTitle(const MoneyTxn &entry, const QString &accountId, const ById<MoneyAccount> &accounts, const QList<ExpenseCategory> &categories);

enum class LedgerFilter { All, Sales, Expenses, Transfers, InOut };
QString ledgerFilterLabel(LedgerFilter filter);
bool keeps(LedgerFilter filter, const MoneyTxn &entry);

// Entries of one kind together, the largest sum first. Sums are above 0 on both sides.
struct DayLine {
    QString label;
    LedgerFilter filter;
    qint64 paise = 0;
    bool operator==(const DayLine &) const = default;
};
struct DaySoFar {
    std::vector<DayLine> cameIn, wentOut;
    qint64 in() const;
    qint64 out() const;
};
DaySoFar daySoFar(const QList<MoneyTxn> &entries, const QString &accountId, const ById<MoneyAccount> &accounts);
