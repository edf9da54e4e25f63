#include "features/money/account_sums.h"

qint64 tdsDueOf(const ById<MoneyAccount> &accounts)
{
    const MoneyAccount *tds = accounts.find(QStringLiteral("tds"));
    return tds ? -tds->balance : 0;
}
