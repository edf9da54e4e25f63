/*
 * Presents ledger entries from the customer's side. Each entry is reduced to its effect on the
 * credit account by creditOf, and that sign together with the entry's type decides its kind, title
 * and icon. statementTotals adds up the same amounts, leaving out pairs that cancel each other.
 */
#include "features/customers/statement.h"
#include "core/money/money.h"
#include <algorithm>

using enum TxnType;

QString statementKindLabel(StatementKind kind)
{
    switch (kind) {
    case StatementKind::All:         return QStringLiteral("All");
    case StatementKind::Bills:       return QStringLiteral("Bills");
    case StatementKind::Payments:    return QStringLiteral("Payments");
    case StatementKind::Refunds:     return QStringLiteral("Refunds");
    case StatementKind::Adjustments: return QStringLiteral("Adjustments");
    }
    Q_UNREACHABLE();
}

qint64 creditOf(const MoneyTxn &entry)
{
    return entry.amountFor(creditAccount().id);
}

StatementKind statementKindOf(const MoneyTxn &entry)
{
    // Refund here is the ledger type of a cancelled or changed bill. Money handed back to a
    // customer is a Transfer and becomes StatementKind::Refunds below.
    if (entry.type == Sale || entry.type == Refund)
        return StatementKind::Bills;
    if (entry.type == Transfer)
        return creditOf(entry) < 0 ? StatementKind::Payments : StatementKind::Refunds;
    // Whatever is left, including opening balances and reversals, counts as an adjustment.
    return StatementKind::Adjustments;
}

bool isOfKind(const MoneyTxn &entry, StatementKind kind)
{
    return kind == StatementKind::All || kind == statementKindOf(entry);
}

bool isOnStatement(const MoneyTxn &entry)
{
    // Only bills are dropped for leaving the credit account untouched; other kinds stay even with
    // zero.
    return statementKindOf(entry) != StatementKind::Bills || creditOf(entry) != 0;
}

StatementTotals statementTotals(const QList<MoneyTxn> &entries, const QSet<QString> &reversed)
{
    // All ids are gathered before anything is added, so a reversal and its original find each
    // other in whichever order they come.
    QSet<QString> ids;
    for (const MoneyTxn &entry : entries)
        ids << entry.id;
    StatementTotals totals;
    for (const MoneyTxn &entry : entries) {
        // An entry is left out only when its partner is in this list too. If a sale of 500 is
        // listed but its reversal isn't, the 500 still counts, unless `reversed` names the sale.
        const bool undoes = entry.type == Reversal && entry.ref && ids.contains(*entry.ref);
        const bool isUndone = (entry.reversedBy && ids.contains(*entry.reversedBy)) || reversed.contains(entry.id);
        if (undoes || isUndone)
            continue;
        const qint64 credit = creditOf(entry);
        (credit > 0 ? totals.added : totals.paid) += std::abs(credit);
    }
    return totals;
}

QString nameIn(const QList<MoneyAccount> &accounts, const QString &accountId)
{
    const auto found = std::ranges::find(accounts, accountId, &MoneyAccount::id);
    // Entries can outlive their account, so an id that isn't found still gets a name.
    return found == accounts.end() ? QStringLiteral("Deleted account") : found->name;
}

QString statementTitle(const MoneyTxn &entry, const QList<MoneyAccount> &accounts)
{
    const auto withAccount = [&](const char *what) {
        // The first line outside the credit account tells where the money came in or went out. An
        // entry without one gets the bare words.
        const auto other = std::ranges::find_if(entry.lines, [](const MoneyLine &line) { return line.accountId != creditAccount().id; });
        return other == entry.lines.end() ? QString(what) : what + QStringLiteral(" · ") + nameIn(accounts, other->accountId);
    };
    switch (entry.type) {
    case Sale:     return QStringLiteral("Bill on credit");
    case Refund:   return QStringLiteral("Bill cancelled or changed");
    case Transfer:
        // The notes compared here, and "Top-up bonus" below, are the texts that wallet.cpp writes
        // into entries; changed in one place only, top-ups would show as plain payments. An entry
        // without a note equals none of them.
        if (creditOf(entry) < 0)
            return withAccount(entry.note == u"Wallet top-up" ? "Wallet top-up" : "Paid");
        return withAccount(entry.note == u"Wallet refund" ? "Wallet refunded" : "Advance refunded");
    case MoneyIn:  return QStringLiteral("Added to dues");
    case MoneyOut: return entry.note == u"Top-up bonus" ? QStringLiteral("Top-up bonus") : QStringLiteral("Taken off dues");
    case Open:     return QStringLiteral("Opening balance");
    case Reversal: return QStringLiteral("Reversal");
    case Expense:  return QStringLiteral("Expense");
    }
    Q_UNREACHABLE();
}

QString statementNote(const MoneyTxn &entry, const QString &title)
{
    const QString note = entry.note.value_or(QString());
    // "Wallet top-up · Cash" already begins with the note "Wallet top-up", so it isn't shown
    // twice. An empty note also passes this test and gives an empty text.
    return title.startsWith(note) ? QString() : note;
}

QString statementIcon(const MoneyTxn &entry)
{
    switch (statementKindOf(entry)) {
    case StatementKind::Bills:    return entry.type == Refund ? QStringLiteral("unavailable") : QStringLiteral("receipt");
    case StatementKind::Payments: return QStringLiteral("moneyIn");
    case StatementKind::Refunds:  return QStringLiteral("moneyOut");
    // Stands for Adjustments, the one kind left, since statementKindOf never returns All.
    default:                      return entry.type == Reversal ? QStringLiteral("undo") : QStringLiteral("adjust");
    }
}

QString signedCredit(qint64 paise, const QString &symbol)
{
    return signedPaise(paise, symbol);
}
