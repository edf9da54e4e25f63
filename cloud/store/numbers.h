#pragma once
// Numbers that tills give out by themselves, as far as the cloud account has heard of them.
#include "cloud/store/store.h"

namespace cloud {

// Each till numbers its bills in a series of its own. It keeps its letter for good.
struct Series {
    QString letter;
    qint64 last = 0;                 // number in it
};
Series seriesOf(Tx &tx, const QString &restaurantId, const QString &device);
void numberIsUsed(Tx &tx, const QString &restaurantId, const QString &letter, qint64 number);

void kotIsUsed(Tx &tx, const QString &restaurantId, qint64 day, qint64 number);
qint64 lastKot(Tx &tx, const QString &restaurantId, qint64 day);

}
