#pragma once
// What the kitchen has just finished, for whoever takes it to the table.
#include "core/db/tx.h"
#include "features/tables/run_order.h"

struct OrderInKitchen {
    QString table;                           // "T1 · Paid" where its guests still wait for what they have paid
    RunOrder order;
    bool operator==(const OrderInKitchen &) const = default;
};
QList<OrderInKitchen> ordersInKitchen(Tx &tx, const QString &restaurantId);

struct ReadyDish {
    QString name;
    qint64 kotNo = 0;
    QString table;
    bool operator==(const ReadyDish &) const = default;
};

// Of KOTs that this person has sent, or of `all`; of none from before `oldest`, in seconds.
QList<ReadyDish> newlyReady(const QList<OrderInKitchen> &before, const QList<OrderInKitchen> &now, const QString &userId, bool all, qint64 oldest = 0);
