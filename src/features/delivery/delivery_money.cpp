#include "features/delivery/delivery_money.h"
#include "core/errors/errors.h"
#include "features/money/money_commands.h"

qint64 stillToCome(const Delivery &delivery)
{
    return delivery.doorPay ? 0 : std::max(0LL, delivery.due);
}

void checkStillToCome(const Delivery &delivery, qint64 paise)
{
    if (delivery.status == DeliveryStatus::Cancelled)
        throw ValidationException("Delivery " + delivery.label() + " was cancelled meanwhile. Nothing was saved.");
    if (stillToCome(delivery) == 0)
        throw ValidationException(delivery.label() + " was paid meanwhile. Nothing was saved.");
    if (stillToCome(delivery) != paise)
        throw ValidationException("What " + delivery.label() + " has to pay has changed meanwhile. Look at the amount again.");
}

QString payDelivery(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &deliveryId, const DoorPayment &payment)
{
    const Deliveries deliveries = deliveriesNow(tx, clock, restaurantId);
    const Delivery *delivery = deliveries.find(deliveryId);
    if (!delivery)
        throw ValidationException(QStringLiteral("This delivery is no longer there."));
    qint64 paid = 0;
    for (const Payment &part : payment.payments)
        paid += part.amount;
    checkStillToCome(*delivery, paid);
    const QString change = queueDeliveryPay(tx, clock, restaurantId, deliveryId, payment.payments, payment.cashReceived);
    recordPayment(tx, clock, restaurantId, payment.payments,
                  {.billId = deliveryId, .note = "Bill " + delivery->billNo.value_or(delivery->label()), .customerId = delivery->customerId, .goesWith = change});
    return change;
}
