/*
 * Works out how each delivery stands for this device, and queues the changes made to it.
 * deliveriesNow starts from the stored documents, lays the pending changes over them with
 * applyDeliveryChange, and finally lets the bill, which shares the delivery's id, overrule what is
 * still due. The functions that change a delivery don't touch the stored documents: they queue an
 * operation such as "put", "step" or "pay", and `apply` and `step` read the same short keys, so
 * both sides must change together.
 */
#include "features/delivery/deliveries.h"
#include "core/errors/errors.h"
#include "features/data/records.h"
#include "features/delivery/delivery_money.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include <algorithm>

namespace {

// Customer and place move as one group, so that an address or pin never ends up beside another
// customer's name.
void goesWhere(Delivery &delivery, const Delivery &other)
{
    delivery.customerId = other.customerId;
    delivery.customerName = other.customerName;
    delivery.customerPhone = other.customerPhone;
    delivery.address = other.address;
    delivery.landmark = other.landmark;
    delivery.pin = other.pin;
    delivery.mapUrl = other.mapUrl;
    delivery.km = other.km;
}

// A failed delivery is neither over nor under way by isUnderWay. It still passes openDelivery and
// can be given to another rider.
bool isOver(DeliveryStatus status)
{
    return status == DeliveryStatus::Delivered || status == DeliveryStatus::Cancelled;
}

// With another rider, from a device that may not have heard of the rest: what is over stays so, and what was paid is paid.
Delivery replaced(const Delivery &shown, Delivery delivery)
{
    // Starts from the new version and puts back what the shown one knows better. Status and rider
    // go together, so a finished delivery keeps the rider who finished it.
    if (isOver(shown.status))
        std::tie(delivery.status, delivery.rider) = std::tie(shown.status, shown.rider);
    goesWhere(delivery, shown);
    if (shown.doorPay)
        std::tie(delivery.doorPay, delivery.paidAtCounter) = std::tie(shown.doorPay, shown.paidAtCounter);
    if (const auto ready = shown.times.constFind("k"); ready != shown.times.constEnd())
        delivery.times["k"] = *ready;
    if (shown.customerPaidAt)
        std::tie(delivery.customerPaidAt, delivery.customerPaidRef) = std::tie(shown.customerPaidAt, shown.customerPaidRef);
    delivery.paidAhead = shown.paidAhead;
    delivery.prepaid = shown.prepaid;
    // Comes after the prepaid amount was restored. The `due` that arrived may have been reckoned
    // without it.
    delivery.due = delivery.dueAfterPrepaid();
    return delivery;
}

// Its bill was edited, perhaps by a till that doesn't know who brings it by now.
Delivery withBillOf(Delivery shown, const Delivery &edited)
{
    shown.items = edited.items;
    shown.total = edited.total;
    shown.note = edited.note;
    // Without an id the customer is known by name alone.
    const auto whose = [](const Delivery &delivery) { return delivery.customerId ? delivery.customerId : delivery.customerName; };
    // For the same customer the shown address and pin stay, as they may have been corrected on the
    // way. For another one they are replaced together.
    if (whose(shown) != whose(edited))
        goesWhere(shown, edited);
    shown.due = shown.dueAfterPrepaid();
    return shown;
}

// A rider may not have heard that it was cancelled. Once it is with its customer, it is delivered all the same.
void step(Delivery &delivery, const JsonObject &change)
{
    const DeliveryStatus next = deliveryStatusFromCode(textAt(change, "s").value_or(QString()));
    // Delivered is final. From cancelled the one way on is to delivered, and other late steps are
    // dropped with their reason and photo.
    if (delivery.status == DeliveryStatus::Delivered || (delivery.status == DeliveryStatus::Cancelled && next != DeliveryStatus::Delivered))
        return;
    delivery.status = next;
    if (delivery.status == DeliveryStatus::PickedUp || delivery.status == DeliveryStatus::Delivered || delivery.status == DeliveryStatus::Failed)
        delivery.times[deliveryStatusCode(delivery.status)] = wholeAt(change, "at").value_or(0) / 1000;
    // Reason and photo are replaced just when the step brings new ones, so a later step doesn't
    // wipe them.
    if (auto reason = textAt(change, "fr"))
        delivery.failReason = std::move(reason);
    if (auto photo = textAt(change, "ph"))
        delivery.photo = std::move(photo);
}

// Changes `delivery` in place. An operation not named here has no effect.
void apply(Delivery &delivery, const JsonObject &change)
{
    const auto op = textAt(change, "op");
    if (op == u"step") {
        step(delivery, change);
    } else if (op == u"pay") {
        // Replaces the earlier door payments instead of adding to them, so the change must carry
        // the full list. `cashReceived` stays as it was if none is given.
        delivery.doorPay = readEach(elementsOf(change.if_contains("p")), Payment::fromJson);
        delivery.paidAtCounter = flagAt(change, "pc");
        if (const auto cash = wholeAt(change, "cr"))
            delivery.cashReceived = cash;
    } else if (op == u"prepaid") {
        const qint64 amount = wholeAt(change, "amt").value_or(0);
        // Adds up, unlike "pay", so applying the same change twice would count it twice.
        delivery.prepaid += amount;
        // With 500 due of 500, prepaying 200 leaves 300, and 400 more leaves 0 instead of -100.
        // The inner max keeps the upper bound from falling below the lower one, which std::clamp
        // requires.
        delivery.due = std::clamp(delivery.due - amount, 0LL, std::max(0LL, delivery.total));
        delivery.paidAhead << Payment{.account = textAt(change, "acc").value_or(QString()), .amount = amount};
    } else if (op == u"loc") {
        // A place that can't be read leaves the pin as it was.
        if (const auto place = latLngOf(change.if_contains("loc")))
            delivery.pin = place;
    } else if (op == u"cancel" && delivery.status != DeliveryStatus::Delivered) {
        delivery.status = DeliveryStatus::Cancelled;
    }
}

// Nobody drives out for a cancelled bill, and a settled one isn't paid again at the door.
void followBill(Tx &tx, const QString &restaurantId, Delivery &delivery)
{
    const bool isDelivered = delivery.status == DeliveryStatus::Delivered, isPaid = delivery.due == 0 || (delivery.doorPay && leftAfterDoor(delivery) == 0);
    // The bill isn't read for a delivery that is both delivered and paid. A bill that can't be
    // found counts as unpaid and changes nothing.
    const JsonObject bill = isDelivered && isPaid ? JsonObject() : billData(tx, restaurantId, delivery.id);
    const BillStatus status = bill.empty() ? BillStatus::Unpaid : billStatusFromCode(textAt(bill, "s").value_or(QString()));
    if (status == BillStatus::Open || status == BillStatus::Unpaid)
        return;
    // Here the bill is no longer to be paid. A settled one clears what is due and leaves the
    // status alone; a voided one also cancels the delivery or, if that was already made, sets its
    // total to 0.
    delivery.due = 0;
    if (status == BillStatus::Voided && isDelivered)
        delivery.total = 0;
    else if (status == BillStatus::Voided)
        delivery.status = DeliveryStatus::Cancelled;
}

QString queue(Tx &tx, const QString &restaurantId, const QString &deliveryId, const char *op, JsonObject details)
{
    return queueOrderChange(tx, restaurantId, {.kind = DocKind::delivery, .op = QString::fromLatin1(op), .docId = deliveryId, .details = std::move(details)});
}

// With what the customer's record says here: by the time the server hears of this, that may have been corrected.
JsonObject putOf(Tx &tx, const QString &restaurantId, const Delivery &delivery)
{
    JsonObject put{{"data", delivery.toPut()}};
    // "cu" is left out when there is no customer id or no known record on this device. Just the
    // fields named here are sent from the record.
    if (const auto record = delivery.customerId ? recordWith<Customer>(tx, restaurantId, *delivery.customerId) : std::nullopt; record && record->isKnown())
        put["cu"] = Customer{.id = record->id, .name = record->name, .phone = record->phone, .address = record->address, .location = record->location, .mapsLink = record->mapsLink}.toData();
    return put;
}

}

bool isUnderWay(DeliveryStatus status)
{
    return status == DeliveryStatus::Waiting || status == DeliveryStatus::Assigned || status == DeliveryStatus::PickedUp;
}

Deliveries deliveriesNow(Tx &tx, const QString &restaurantId)
{
    Deliveries deliveries;
    for (const auto &document : storedBoard(tx, restaurantId, DocKind::delivery)) {
        if (auto delivery = Delivery::fromJson(fromJsonText(document.key()), document.value()))
            deliveries.add(*std::move(delivery));
    }
    // Pending changes go on top of the stored documents in the order given, which matters: a step
    // has no effect before the put that creates its delivery.
    for (const PendingOrderChange &pending : pendingOrderChanges(tx, restaurantId, DocKind::delivery))
        applyDeliveryChange(deliveries, pending.change);
    Deliveries now;
    // The bill comes last, so that it judges the status and payments as the pending changes have
    // left them.
    for (Delivery delivery : deliveries.all()) {
        followBill(tx, restaurantId, delivery);
        now.add(std::move(delivery));
    }
    return now;
}

// Throws if the delivery is missing or over, so callers can go on without checking. The result is
// a copy, as the list lives just within this call.
Delivery openDelivery(Tx &tx, const QString &restaurantId, const QString &id)
{
    const Deliveries deliveries = deliveriesNow(tx, restaurantId);
    const Delivery *delivery = deliveries.find(id);
    if (!delivery)
        throw ValidationException(QStringLiteral("This delivery is no longer there."));
    if (isOver(delivery->status))
        throw ValidationException(delivery->label() + " was " + deliveryStatusLabel(delivery->status).toLower() + " meanwhile.");
    return *delivery;
}

void applyDeliveryChange(Deliveries &deliveries, const JsonObject &change)
{
    const QString id = textAt(change, "doc").value_or(QString());
    // Points into `deliveries`. Changes are made on a copy, and `add` comes last, when this
    // pointer is no longer needed.
    const Delivery *shown = deliveries.find(id);
    std::optional<Delivery> changed;
    if (textAt(change, "op") == u"put") {
        const Json *data = change.if_contains("data");
        changed = data ? Delivery::fromJson(id, *data) : std::nullopt;
        // "ed" tells an edited bill, which keeps the shown status and rider, from a new
        // assignment, which brings its own. A delivery not seen before is taken as it came, and
        // unreadable data leaves the shown one alone.
        if (changed && shown)
            changed = flagAt(change, "ed") ? withBillOf(*shown, *changed) : replaced(*shown, *std::move(changed));
        // Brings a cancelled delivery back to waiting, without its former rider. In another status
        // the flag does nothing.
        if (changed && changed->status == DeliveryStatus::Cancelled && flagAt(change, "bk")) {
            changed->status = DeliveryStatus::Waiting;
            changed->rider.reset();
        }
    } else if (shown) {
        changed = *shown;
        apply(*changed, change);
    }
    if (changed)
        deliveries.add(*std::move(changed));
}

std::shared_ptr<Live<Deliveries>> deliveriesProvider(Providers &providers, const QString &restaurantId)
{
    // Also follows the bills' topic, because followBill makes the result depend on them.
    return liveBoard(providers, restaurantId, DocKind::delivery, deliveriesNow, {docsTopic(restaurantId, DocKind::bill)});
}

QString putDelivery(Tx &tx, const QString &restaurantId, const Delivery &delivery)
{
    return queue(tx, restaurantId, delivery.id, "put", putOf(tx, restaurantId, delivery));
}

// Queues the same "put" as putDelivery and differs by its flags. `isWantedAgain` revives the
// delivery if it was cancelled.
QString editDelivery(Tx &tx, const QString &restaurantId, const Delivery &delivery, bool isWantedAgain)
{
    JsonObject edit = putOf(tx, restaurantId, delivery);
    putFlag(edit, "ed", true);
    putFlag(edit, "bk", isWantedAgain);
    return queue(tx, restaurantId, delivery.id, "put", std::move(edit));
}

// Doesn't check the present status: `step` drops what no longer fits when the change is applied.
// The code travels as "otp", which `step` doesn't read.
QString deliveryStep(Tx &tx, const QString &restaurantId, const QString &deliveryId, DeliveryStatus status, const StepDetails &details)
{
    JsonObject step{{"s", jsonText(deliveryStatusCode(status))}};
    putText(step, "otp", details.code);
    putText(step, "ph", details.photo);
    putText(step, "fr", details.reason);
    return queue(tx, restaurantId, deliveryId, "step", std::move(step));
}

QString queueDeliveryPay(Tx &tx, const QString &restaurantId, const QString &deliveryId, const Payments &payments, std::optional<qint64> cashReceived, bool atCounter)
{
    JsonObject pay{{"p", jsonList(payments)}};
    putFlag(pay, "pc", atCounter);
    if (cashReceived)
        pay["cr"] = *cashReceived;
    return queue(tx, restaurantId, deliveryId, "pay", std::move(pay));
}

QString queueDeliveryPrepaid(Tx &tx, const QString &restaurantId, const QString &deliveryId, const Payment &payment)
{
    return queue(tx, restaurantId, deliveryId, "prepaid", {{"amt", payment.amount}, {"acc", jsonText(payment.account)}});
}

// openDelivery is called for its exceptions: a delivery that is gone or over can't be cancelled,
// and nothing is queued then.
QString cancelDelivery(Tx &tx, const QString &restaurantId, const QString &deliveryId)
{
    (void)openDelivery(tx, restaurantId, deliveryId);
    return queue(tx, restaurantId, deliveryId, "cancel", {});
}
