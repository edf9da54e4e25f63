#pragma once
// What a customer still has to pay for a delivery, and taking it: the delivery and the ledger know of it together, or not at all.
#include "features/billing/bill_models.h"
#include "features/data/money_models.h"
#include "features/delivery/deliveries.h"

qint64 stillToCome(const Delivery &delivery);                      // nothing once it was paid at the door
bool isSaidPaid(const Delivery &delivery);                         // by its customer, and nobody here has seen the money
qint64 leftAfterDoor(const Delivery &delivery);                    // its bill got larger since: the counter takes the rest

// What came in for a bill that isn't settled yet: ahead, or at the door. Also when its guest fetches it by now.
Payments paidAlready(Tx &tx, const QString &restaurantId, const Bill &bill);

// At the door. Who has a cash account of their own takes nothing into the till: that was paid at the counter, too.
// Only what its bill still says, where that is known: it may have been cancelled since, or corrected to another account or amount.
Payments takenByRider(const Delivery &delivery, const Bill *bill, const ById<MoneyAccount> &accounts, bool hasOwnCash);

// Throws ValidationException with what happened meanwhile unless just this much is still to come.
void checkStillToCome(const Delivery &delivery, qint64 paise);

struct DoorPayment {
    Payments payments;
    std::optional<qint64> cashReceived = {};
    bool atCounter = false;
};
// All that is still to come, as the rider takes it at the door, or the counter for a delivery that went wrong. Joins the caller's
// transaction, and stores nothing when it was paid meanwhile. Gives the id by which the server answers: its refusal takes the money
// out of the ledger again.
QString payDelivery(Tx &tx, const QString &restaurantId, const QString &deliveryId, const DoorPayment &payment);

// One that was brought back reaches its customer after all, perhaps paid only now. Gives the id of the last step.
QString deliverAfterAll(Tx &tx, const QString &restaurantId, const QString &deliveryId, const std::optional<DoorPayment> &payment);
