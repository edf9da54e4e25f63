#pragma once
// What the kitchen has just finished, for whoever takes it to the table.
#include "features/tables/floor.h"
#include "features/tables/run_order.h"

struct ReadyDish {
    QString name;
    qint64 kotNo = 0;
    QString table;
    bool operator==(const ReadyDish &) const = default;
};

// Of KOTs that this person has sent, or of `all`; of none from before `oldest`, in seconds.
QList<ReadyDish> newlyReady(const TableStates &before, const TableStates &now, const Floor &floor, const QString &userId, bool all, qint64 oldest = 0);
