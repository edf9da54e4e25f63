/*
 * Works out what is open on a delivery and books its payment. stillToCome is the base: isSaidPaid
 * and checkStillToCome build on it, and payDelivery uses the check to refuse an amount that no
 * longer fits before it queues or records anything. deliverAfterAll runs such a payment and the
 * status steps in the same transaction. paidAlready and takenByRider look back instead, at what
 * has come in and how much of it the bill still confirms.
 */
#include "features/delivery/delivery_money.h"
#include "core/errors/errors.h"
#include "features/billing/bill_content.h"
#include "features/money/money_commands.h"
#include <algorithm>
#include <utility>

// Once doorPay is set this is 0, however much was taken; a larger bill afterwards shows up in
// leftAfterDoor. A negative due also gives 0.
qint64 stillToCome(const Delivery &delivery)
{
    return delivery.doorPay ? 0 : std::max(0LL, delivery.due);
}

bool isSaidPaid(const Delivery &delivery)
{
    return delivery.customerPaidAt && stillToCome(delivery) > 0;
}

// With 500 taken at the door and a due that has grown to 700, this gives 200. Without doorPay it
// is 0, as stillToCome then has the whole amount.
qint64 leftAfterDoor(const Delivery &delivery)
{
    const Payments taken = delivery.doorPay.value_or(Payments());
    return taken.isEmpty() ? 0 : std::max(0LL, delivery.due - sumOf(taken));
}

Payments paidAlready(Tx &tx, const QString &restaurantId, const Bill &bill)
{
    // An edited bill may have been a delivery before its type changed, so it is looked up too.
    // Other bills, and settled ones, get an empty list without reading the deliveries.
    const bool wasDelivery = bill.type == OrderType::Delivery || !bill.edits.isEmpty();
    const Deliveries deliveries = wasDelivery && !bill.isSettled() ? deliveriesNow(tx, restaurantId) : Deliveries();
    const Delivery *delivery = deliveries.find(bill.id);
    return delivery ? delivery->paidSoFar() : Payments();
}

Payments takenByRider(const Delivery &delivery, const Bill *bill, const ById<MoneyAccount> &accounts, bool hasOwnCash)
{
    Payments taken = delivery.paidAtCounter ? Payments() : delivery.doorPay.value_or(Payments());
    taken.removeIf([hasOwnCash](const Payment &payment) { return hasOwnCash && payment.account == u"cash"; });
    if (!bill || bill->status == BillStatus::Unpaid)
        return nonZero(taken);
    // A bill that is neither unpaid nor settled confirms nothing: every amount drops to 0 below,
    // and the second loop finds no room to add any back.
    const auto onBill = [bill](const Payment &payment) { return bill->isSettled() ? amountOn(payment.account, bill->payments) : 0; };
    qint64 moved = 0;                        // to another account, as somebody has corrected it since
    // First pass: cut down to what the bill confirms and add up the difference. Cash 300 and UPI
    // 200, corrected to 100 and 400, leave 100 and 200 with 200 moved. A rider's own account takes
    // the bill's figure even if that is higher, which can make moved negative.
    for (Payment &payment : taken) {
        const MoneyAccount *account = accounts.find(payment.account);
        const bool isRidersCash = account && account->kind == AccountKind::Rider;       // others may have more of the bill: paid ahead, or at the counter since
        const qint64 left = isRidersCash ? onBill(payment) : std::min(payment.amount, onBill(payment));
        moved += std::exchange(payment.amount, left) - left;
    }
    // Second pass, after all cuts are known: the 200 moved goes to UPI, which has room for 400 -
    // 200, giving 100 and 400. The upper bound can't fall below zero, since the first pass left no
    // amount above the bill's.
    for (Payment &payment : taken) {
        const qint64 more = std::clamp(moved, 0LL, onBill(payment) - payment.amount);
        payment.amount += more;
        moved -= more;
    }
    return nonZero(taken);
}

// The order picks the message: cancelled comes before paid, and paid before a changed amount. When
// nothing is open it throws even for paise of 0.
void checkStillToCome(const Delivery &delivery, qint64 paise)
{
    if (delivery.status == DeliveryStatus::Cancelled)
        throw ValidationException("Delivery " + delivery.label() + " was cancelled meanwhile. Nothing was saved.");
    if (stillToCome(delivery) == 0)
        throw ValidationException(delivery.label() + " was paid meanwhile. Nothing was saved.");
    if (stillToCome(delivery) != paise)
        throw ValidationException("What " + delivery.label() + " has to pay has changed meanwhile. Look at the amount again.");
}

// Returns a copy, as the list it was found in ends with this function.
static Delivery deliveryNow(Tx &tx, const QString &restaurantId, const QString &id)
{
    const Deliveries deliveries = deliveriesNow(tx, restaurantId);
    if (const Delivery *delivery = deliveries.find(id))
        return *delivery;
    throw ValidationException(QStringLiteral("This delivery is no longer there."));
}

QString payDelivery(Tx &tx, const QString &restaurantId, const QString &deliveryId, const DoorPayment &payment)
{
    const Delivery delivery = deliveryNow(tx, restaurantId, deliveryId);
    checkStillToCome(delivery, sumOf(payment.payments));
    // Queued before the ledger entry, which needs the id of this change for goesWith.
    const QString change = queueDeliveryPay(tx, restaurantId, deliveryId, payment.payments, payment.cashReceived, payment.atCounter);
    recordPayment(tx, restaurantId, payment.payments,
                  {.billId = deliveryId, .note = "Bill " + delivery.billNo.value_or(delivery.label()), .customerId = delivery.customerId, .goesWith = change});
    return change;
}

QString deliverAfterAll(Tx &tx, const QString &restaurantId, const QString &deliveryId, const std::optional<DoorPayment> &payment)
{
    const Delivery delivery = openDelivery(tx, restaurantId, deliveryId);
    // A payment counts as taken at the counter here, whatever its own atCounter says. Without one,
    // an open amount makes checkStillToCome throw, because it can't equal 0.
    if (payment)
        payDelivery(tx, restaurantId, deliveryId, {payment->payments, payment->cashReceived, true});
    else if (stillToCome(delivery) > 0)
        checkStillToCome(delivery, 0);
    // A failed delivery goes back to PickedUp before the Delivered step. The status tested is the
    // one read at the start, before the payment.
    if (delivery.status == DeliveryStatus::Failed)
        deliveryStep(tx, restaurantId, deliveryId, DeliveryStatus::PickedUp, {});
    return deliveryStep(tx, restaurantId, deliveryId, DeliveryStatus::Delivered, {.code = delivery.handoverCode});   // the counter answers for it
}
