#pragma once
// The statement of a customer: entries of the ledger that touch what they owe, told from their side.
#include "features/data/money_models.h"
#include <QSet>

enum class StatementKind { All, Bills, Payments, Refunds, Adjustments };
QString statementKindLabel(StatementKind kind);
StatementKind statementKindOf(const MoneyTxn &entry);                        // never All
bool isOfKind(const MoneyTxn &entry, StatementKind kind);

qint64 creditOf(const MoneyTxn &entry);                                      // above 0 they owe more
bool isOnStatement(const MoneyTxn &entry);                                   // a bill that was paid at once isn't

struct StatementTotals {
    qint64 added = 0, paid = 0;
    bool operator==(const StatementTotals &) const = default;
};
// What undoes each other counts for nothing. `reversed`: entries that are undone, though they don't say so yet.
StatementTotals statementTotals(const QList<MoneyTxn> &entries, const QSet<QString> &reversed);

QString statementTitle(const MoneyTxn &entry, const QList<MoneyAccount> &accounts);   // "Paid · Google Pay"
QString statementNote(const MoneyTxn &entry, const QString &title);          // unless the title says it
QString statementIcon(const MoneyTxn &entry);
QString nameIn(const QList<MoneyAccount> &accounts, const QString &accountId);
QString signedCredit(qint64 paise, const QString &symbol);                   // "−₹500"
