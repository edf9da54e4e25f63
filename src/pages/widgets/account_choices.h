#pragma once
// The money accounts that a form offers, for its WinSelect.
#include "features/data/money_models.h"
#include <QVariant>

// An archived or deleted one stays where it was chosen before: an old record still shows where its money went.
inline QVariantList accountChoices(const QList<MoneyAccount> &accounts, const QString &chosenId)
{
    QVariantList choices;
    for (const MoneyAccount &account : accounts)
        if ((!account.archived && !account.deleted) || account.id == chosenId)
            choices << QVariantMap{{"value", account.id}, {"text", account.name}};
    return choices;
}
