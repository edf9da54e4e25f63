#pragma once
// How far the kitchen is with the lines of bills and saved carts. Tables keep that in their running orders, for as long as guests sit there.
#include "features/billing/bill_models.h"
#include "features/billing/kitchen_changes.h"
#include "features/orders/order_changes.h"
#include "features/tables/run_order.h"
#include <map>

using KotTimes = std::map<qint64, qint64>;   // when the kitchen got each, in milliseconds of the clock that all devices share

// A saved cart has become a bill: what the kitchen has of it is on the fire or done, never news.
void carryKitchenStatus(Tx &tx, const QString &restaurantId, const QString &heldCartId, const QList<BillLine> &kitchen,
                        const KotTimes &kots, const Bill &bill);

// The guests of a table have paid, and some of their dishes aren't ready. Gives the document that keeps these for the kitchen, with the
// bill; empty: nothing is left to make. `before` and `after`: their order as the payment found and left it, if there is any more.
JsonObject stillToCook(const RunOrder &before, const RunOrder *after, const Bill &bill);
void leaveToKitchen(Tx &tx, const QString &restaurantId, const Bill &bill, JsonObject dishes);   // beside what was added on it since
void keepForKitchen(Tx &tx, const QString &restaurantId, const QString &billId, const JsonObject &dishes);

// The printed bill of a table has less of some dishes, and the kitchen was told. Gives the lines of which there is nothing left to make; how
// much there is of the others stands on the kitchen's board, by line id.
QStringList cookLess(Tx &tx, const QString &restaurantId, const QString &billId, const RunOrder &order, const QList<KotLines> &off);

// The same for the next bill, where that one was cancelled.
void stillCookLess(Tx &tx, const QString &restaurantId, const QString &cancelledBillId, const QString &billId);

// The dishes of a KOT that somebody still has to make, or all when it is served: on a running order they stay as they were when it was sent.
QList<BillLine> stillToMake(Tx &tx, const QString &restaurantId, const RunOrder &order, QList<BillLine> lines);

// One order had two bills, and one is cancelled. The kitchen went by the older one: what it has done holds for the other.
void goOnWithOther(Tx &tx, const QString &restaurantId, const Bill &cancelled, const Bill &other);

// A table's bill is cancelled, and its guests have left: nobody makes what it had. What friends have paid for themselves is still made.
void cancelInKitchen(Tx &tx, const QString &restaurantId, const Bill &cancelled);

// Somebody has changed the dishes of a bill that the kitchen knows. `isTold`: it makes what is new; else that counts as served.
void changeInKitchen(Tx &tx, const QString &restaurantId, const Bill &before, const Bill &after, bool isTold);
