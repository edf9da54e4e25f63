/*
 * Maps kinds of account and types of transaction to icon names, where related ones share a sign:
 * Card, Dc and Cc give "card", Refund and Reversal give "undo".
 */
#include "pages/accounts/account_icons.h"

QString accountIcon(AccountKind kind)
{
    using enum AccountKind;
    switch (kind) {
    case Cash:     return QStringLiteral("cash");
    case Credit:
    case Payables: return QStringLiteral("credit");
    case Card:
    case Dc:
    case Cc:       return QStringLiteral("card");
    case Upi:      return QStringLiteral("qr");
    case Bank:     return QStringLiteral("bank");
    case Wallet:   return QStringLiteral("wallet");
    case Rider:    return QStringLiteral("delivery");
    case Other:    return QStringLiteral("folder");
    }
    // There is no default above, so a kind added to the enum needs its own case; reaching this
    // line is undefined behaviour.
    Q_UNREACHABLE();
}

QString txnIcon(TxnType type)
{
    using enum TxnType;
    switch (type) {
    case Open:     return QStringLiteral("wallet");
    case MoneyIn:  return QStringLiteral("moneyIn");
    case MoneyOut: return QStringLiteral("moneyOut");
    case Transfer: return QStringLiteral("move");
    case Sale:     return QStringLiteral("receipt");
    case Expense:  return QStringLiteral("expenses");
    case Refund:
    case Reversal: return QStringLiteral("undo");
    }
    Q_UNREACHABLE();
}
