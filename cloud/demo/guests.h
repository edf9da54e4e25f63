#pragma once
// What guests do with the QR code on their table, while nobody else is there to play them.
#include "cloud/store/store.h"

class Clock;
class QRandomGenerator;

namespace cloud {

void orderFromTable(Tx &tx, const QString &restaurantId, const Clock &clock, QRandomGenerator &chance);
void callWaiter(Tx &tx, const QString &restaurantId, const Clock &clock, QRandomGenerator &chance);

}
