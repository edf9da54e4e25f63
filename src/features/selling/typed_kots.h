#pragma once
// What somebody was typing for a table while they looked elsewhere: a phone may end the program then. It is kept on this device alone, and
// waits at the table from the next start, for a colleague would send it, too.
#include "core/async/task.h"
#include "core/providers.h"
#include "features/account/account.h"
#include "features/billing/bill_line.h"
#include "features/tables/table_commands.h"

struct TypedKot {
    QString tableId;
    std::optional<Guests> guests = {};
    QList<BillLine> lines = {};
    QString note = {};
};
void keepTyped(Tx &tx, const QString &restaurantId, const QString &id, const TypedKot &kot);
void forgetTyped(Tx &tx, const QString &restaurantId, const QString &id);

Task<> saveTypedForLater(Providers &providers, Restaurant restaurant);   // once the program has started
