#pragma once
// What guests do with the QR code on their table and on their bill, while nobody else is there to play them.
#include "cloud/store/store.h"

class QRandomGenerator;
struct Restaurant;

namespace cloud {

void orderFromTable(Tx &tx, const QString &restaurantId, QRandomGenerator &chance);
void callWaiter(Tx &tx, const QString &restaurantId, QRandomGenerator &chance);
void rateVisit(Tx &tx, const QString &restaurantId, QRandomGenerator &chance);
void orderDelivery(Tx &tx, const Restaurant &restaurant, QRandomGenerator &chance);   // if its website takes some

void addRatings(Tx &tx, const QString &restaurantId);   // of the last eight weeks

// Goes on with the payments that were begun the last time, and begins another.
void payOnline(Tx &tx, const Restaurant &restaurant, QRandomGenerator &chance);

}
