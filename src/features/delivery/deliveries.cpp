#include "features/delivery/deliveries.h"
#include "features/orders/boards.h"
#include <algorithm>

namespace {

const QString kind = QStringLiteral("dlv");

// What is delivered stays so, with what was paid at the door, whatever a device says that has not heard of it.
Delivery replaced(const Delivery &shown, Delivery delivery)
{
    if (shown.status == DeliveryStatus::Delivered)
        delivery.status = shown.status;
    if (shown.doorPay)
        delivery.doorPay = shown.doorPay;
    return delivery;
}

void step(Delivery &delivery, const JsonObject &change)
{
    delivery.status = deliveryStatusFromCode(textAt(change, "s").value_or(QString()));
    if (delivery.status == DeliveryStatus::PickedUp || delivery.status == DeliveryStatus::Delivered || delivery.status == DeliveryStatus::Failed)
        delivery.times[deliveryStatusCode(delivery.status)] = wholeAt(change, "at").value_or(0) / 1000;
    if (auto reason = textAt(change, "fr"))
        delivery.failReason = std::move(reason);
    if (auto photo = textAt(change, "ph"))
        delivery.photo = std::move(photo);
}

void apply(Delivery &delivery, const JsonObject &change)
{
    const auto op = textAt(change, "op");
    if (op == u"step") {
        step(delivery, change);
    } else if (op == u"pay") {
        delivery.doorPay = readEach(elementsOf(change.if_contains("p")), Payment::fromJson);
        if (const auto cash = wholeAt(change, "cr"))
            delivery.cashReceived = cash;
    } else if (op == u"prepaid") {
        const qint64 amount = wholeAt(change, "amt").value_or(0);
        delivery.prepaid += amount;
        delivery.due = std::clamp(delivery.due - amount, 0LL, std::max(0LL, delivery.total));
    } else if (op == u"loc") {
        if (const auto place = latLngOf(change.if_contains("loc")))
            delivery.pin = place;
    } else if (op == u"cancel") {
        delivery.status = DeliveryStatus::Cancelled;
    }
}

}

Deliveries deliveriesNow(Tx &tx, const Clock &clock, const QString &restaurantId)
{
    Deliveries deliveries;
    for (const auto &document : storedBoard(tx, restaurantId, kind)) {
        if (auto delivery = Delivery::fromJson(fromJsonText(document.key()), document.value()))
            deliveries.add(*std::move(delivery));
    }
    for (const PendingOrderChange &pending : pendingOrderChanges(tx, clock, restaurantId, kind)) {
        const QString id = textAt(pending.change, "doc").value_or(QString());
        const Delivery *shown = deliveries.find(id);
        std::optional<Delivery> changed;
        if (textAt(pending.change, "op") == u"put") {
            const Json *data = pending.change.if_contains("data");
            changed = data ? Delivery::fromJson(id, *data) : std::nullopt;
            if (changed && shown)
                changed = replaced(*shown, *std::move(changed));
        } else if (shown) {
            changed = *shown;
            apply(*changed, pending.change);
        }
        if (changed)
            deliveries.add(*std::move(changed));
    }
    return deliveries;
}

std::shared_ptr<Live<Deliveries>> deliveriesProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, kind, deliveriesNow);
}

void putDelivery(Tx &tx, const Clock &clock, const QString &restaurantId, const Delivery &delivery)
{
    queueOrderChange(tx, clock, restaurantId, {.kind = kind, .op = QStringLiteral("put"), .docId = delivery.id, .details = {{"data", delivery.toPut()}}});
}

void queueDeliveryPrepaid(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &billId, const Payment &payment)
{
    queueOrderChange(tx, clock, restaurantId, {.kind = kind, .op = QStringLiteral("prepaid"), .docId = billId,
                                               .details = {{"amt", payment.amount}, {"acc", jsonText(payment.account)}}});
}
