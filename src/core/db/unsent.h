#pragma once
// What is on this device alone, in all its restaurants. Whoever signs in next and may bill in one of them is handed over what belongs to it.
#include "core/db/tx.h"
#include <QStringList>

QStringList restaurantsWithChanges(Tx &tx);                             // that are queued
qint64 changesElsewhere(Tx &tx, const QString &restaurantId);           // queued in other restaurants
qint64 unsentExceptOf(Tx &tx, const QStringList &handedOver);           // queued changes, and bills that the server hasn't got

// As wipeAccountData, but for the unsent changes and bills, saved carts and last numbers of these restaurants.
void wipeAllBut(Tx &tx, const QStringList &handedOver);
