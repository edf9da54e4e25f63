#pragma once
// How people name a table with guests, and how long they have been there.
#include "features/tables/floor.h"
#include "features/tables/run_order.h"

QString tableTitle(const Floor &floor, const QString &tableId, const RunOrder &order);   // "T4 + T5 + T6"
QString tableInitials(const Floor &floor, const QString &tableId);                       // "T4", "FH"
QString elapsedText(qint64 seconds);                                                     // "just now", "12 min", "1 h 4 min"
QString shortElapsedText(qint64 seconds);                                                // "now", "12m", "1h 4m"
QString guestsHaveLeft();                                                                // to whoever still sees them
QString cancelBillFirst(const QString &billNo);                                          // to whoever cancels an order
QString itemsHaveGone();                                                                 // the same for some of what they ordered
