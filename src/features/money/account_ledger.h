#pragma once
// The ledger of one account: how its entries are called, and what came in and went out since the day began.
#include "features/data/money_models.h"
#include "features/money/expense_categories.h"
#include <QHash>
#include <QSet>

QList<MoneyAccount> entryAccounts(const ById<MoneyAccount> &accounts);       // for money that a person notes by hand

QString ledgerAccountName(const ById<MoneyAccount> &accounts, const QString &accountId);      // "Deleted account" when it is no more
QString accountTxnTitle(const MoneyTxn &entry, const QString &accountId, const ById<MoneyAccount> &accounts, const QList<ExpenseCategory> &categories);

enum class LedgerFilter { All, Sales, Expenses, Transfers, InOut };
QString ledgerFilterLabel(LedgerFilter filter);
bool keeps(LedgerFilter filter, const MoneyTxn &entry);

// What one edit of a bill has moved, "Edited INV-007", or its end is written down in one go and counts as its sum: as sold, or as given back.
// What a person moves between a customer's account and the till is none, whatever they note: "Cancelled party". `Move` has a type, at, peer,
// note and delta.
bool isOfBillChange(TxnType type, const std::optional<QString> &note);
template <class Move>
QList<Move> withBillChangesAsOne(const QList<Move> &moves)
{
    constexpr qint64 inOneGo = 1000;         // milliseconds
    QList<Move> all;
    QHash<QString, qsizetype> changes;       // where the last one of this note is
    QSet<qsizetype> sums;
    for (const Move &move : moves) {
        const bool isOfChange = isOfBillChange(move.type, move.note);
        const auto known = isOfChange ? changes.constFind(*move.note) : changes.constEnd();
        if (known != changes.constEnd() && std::abs(all[*known].at - move.at) <= inOneGo) {
            all[*known].delta += move.delta;
            sums << *known;
            continue;
        }
        if (isOfChange)
            changes[*move.note] = all.size();
        all << move;
    }
    for (qsizetype i = 0; i < all.size(); ++i) {
        Move &move = all[i];
        const bool isCustomers = move.type == TxnType::Transfer && move.peer == creditAccount().id && !sums.contains(i);
        if (isOfBillChange(move.type, move.note) && !isCustomers)
            move.type = move.delta < 0 ? TxnType::Refund : TxnType::Sale;
    }
    return all;
}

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
