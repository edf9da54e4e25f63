#pragma once
// The ledger of one account: how its entries are called, and what came in and went out since the day began.
#include "features/data/money_models.h"
#include "features/money/expense_categories.h"
#include <QHash>
#include <QSet>
#include <algorithm>

QList<MoneyAccount> entryAccounts(const ById<MoneyAccount> &accounts);       // for money that a person notes by hand

QString ledgerAccountName(const ById<MoneyAccount> &accounts, const QString &accountId);      // "Deleted account" when it is no more
QString accountTxnTitle(const MoneyTxn &entry, const QString &accountId, const ById<MoneyAccount> &accounts, const QList<ExpenseCategory> &categories);

enum class LedgerFilter { All, Sales, Expenses, Transfers, InOut };
QString ledgerFilterLabel(LedgerFilter filter);
bool keeps(LedgerFilter filter, const MoneyTxn &entry);

// What one edit of a bill has moved, "Edited INV-007", or its end is written down in one go and counts as its sum: as sold, or as given back.
// One that only corrects how the bill was paid has the time of that payment, "Bill INV-007", and counts with it. What a person moves between
// a customer's account and the till is none, whatever they note: "Cancelled party". `Move` has a type, at, peer, note and delta.
bool isOfBillChange(TxnType type, const std::optional<QString> &note);
template <class Move>
QList<Move> withBillChangesAsOne(QList<Move> moves)
{
    constexpr qint64 inOneGo = 30'000;       // milliseconds: the clocks of two tills differ by some seconds, and nobody gives money back that soon
    std::ranges::sort(moves, {}, &Move::at);
    QList<Move> all;
    QHash<QString, qsizetype> goes;          // where the last one of each is
    QSet<qsizetype> sums;
    for (const Move &move : moves) {
        const bool isOfBill = move.type == TxnType::Sale || isOfBillChange(move.type, move.note);
        const QString go = isOfBill ? move.note.value_or(QString()).replace("Edited ", "Bill ") : QString();
        const auto known = go.isEmpty() ? goes.constEnd() : goes.constFind(go);
        if (known != goes.constEnd() && move.at - all[*known].at <= inOneGo) {
            const qint64 before = all[*known].delta;
            if (!isOfBillChange(move.type, move.note))       // the sale itself, by a slower clock
                all[*known] = move;
            all[*known].delta = before + move.delta;
            sums << *known;
            continue;
        }
        goes[go] = all.size();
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
