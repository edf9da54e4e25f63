/*
 * Decides which accounts an expense form offers, who is named under an expense and which moment is
 * stored for a chosen day.
 */
#include "features/money/expenses.h"

QList<MoneyAccount> expenseAccounts(const ById<MoneyAccount> &accounts)
{
    QList<MoneyAccount> paying = accountList(accounts);
    paying.removeIf([](const MoneyAccount &account) { return account.kind == AccountKind::Credit || account.kind == AccountKind::Card; });
    return paying;
}

QString expenseByLine(const Expense &expense)
{
    QStringList parts;
    if (expense.addedBy)
        parts << "Added by " + *expense.addedBy;
    if (expense.editedBy)
        parts << "last edited by " + *expense.editedBy;
    return parts.join(QStringLiteral(", "));
}

QDateTime expensePaidAt(QDate day, const std::optional<Expense> &edited, const QDateTime &now)
{
    // An edit that leaves the day alone must not move the expense within that day.
    if (edited)
        if (const QDateTime before = QDateTime::fromMSecsSinceEpoch(edited->paidAt); before.date() == day)
            return before;
    // Another day gets hour 12 with the current minutes: at 18:42:10, an expense for yesterday is
    // stored at 12:42:10, so those entered within one hour keep their order.
    return day == now.date() ? now : QDateTime(day, QTime(12, now.time().minute(), now.time().second(), now.time().msec()));
}
