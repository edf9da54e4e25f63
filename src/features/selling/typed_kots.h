#pragma once
// What somebody was typing for a table while they looked elsewhere: a phone may end the program then. It is kept on this device alone, and
// waits at the table from the next start, for a colleague would send it, too.
#include "core/async/task.h"
#include "core/providers.h"
#include "features/account/account.h"
#include "features/billing/bill_line.h"
#include "features/tables/table_commands.h"

struct Desk;

struct TypedKot {
    QString tableId;
    std::optional<Guests> guests = {};       // where those sit now
    QList<BillLine> lines = {};
    QString note = {};
};
void keepTyped(Tx &tx, const QString &restaurantId, const QString &id, const TypedKot &kot);
void forgetTyped(Tx &tx, const QString &restaurantId, const QString &id);
void hold(Tx &tx, const Desk &desk, const TypedKot &kot);    // it waits at the table

Task<> saveTypedForLater(Providers &providers, Restaurant restaurant);   // once the program has started
