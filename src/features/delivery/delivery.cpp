/*
 * Works out what a delivery says from its bill, its draft and the customer's record. A draft's
 * drop comes from dropOf, and forBill completes the details into a new delivery. Later
 * deliveryAfterEdit, deliveryTo and deliveryFollowing each take the delivery by value and return
 * the changed copy, so a caller has to store what it gets back. Wherever the pin is replaced, the
 * distance by road is replaced with it.
 */
#include "features/delivery/delivery.h"
#include "core/enum_names.h"
#include "features/delivery/delivery_distance.h"

namespace {

// One name for each enumerator, in the order of the enum: the status picks its entry by place.
constexpr EnumNames<DeliveryStatus, 6> statusCodes{{"w", "a", "p", "d", "f", "x"}};
constexpr EnumNames<DeliveryStatus, 6> statusLabels{{"Needs a rider", "Assigned", "On the way", "Delivered", "Not delivered", "Cancelled"}};
constexpr EnumNames<DeliveryPay, 2> payCodes{{"c", "u"}};
constexpr EnumNames<DeliveryPay, 2> payLabels{{"Collect on delivery", "Prepaid (UPI)"}};

// Makes an empty text none, so that a customer id is either missing or usable.
std::optional<QString> filled(std::optional<QString> text)
{
    return text && !text->isEmpty() ? std::move(text) : std::nullopt;
}

}

QString deliveryStatusCode(DeliveryStatus status)
{
    return statusCodes[status];
}

QString deliveryStatusLabel(DeliveryStatus status)
{
    return statusLabels[status];
}

DeliveryStatus deliveryStatusFromCode(const QString &code)
{
    return statusCodes.find(code).value_or(DeliveryStatus::Waiting);
}

QString deliveryPayCode(DeliveryPay pay)
{
    return payCodes[pay];
}

QString deliveryPayLabel(DeliveryPay pay)
{
    return payLabels[pay];
}

DeliveryPay deliveryPayFromCode(const QString &code)
{
    // What is no code counts as Collect, so such an order doesn't pass for prepaid.
    return payCodes.find(code).value_or(DeliveryPay::Collect);
}

DeliveryPay DeliveryDraft::defaultPay(const DeliverySettings &settings)
{
    return settings.allowsCollect ? DeliveryPay::Collect : DeliveryPay::Prepaid;
}

DeliveryDrop dropOf(const DeliveryDraft &draft, const std::optional<Customer> &customer)
{
    // A pin picked for this order wins, whatever address was typed.
    if (draft.pin)
        return {.source = DropSource::Picked, .pin = draft.pin};
    // The record's place holds only while its address begins with the typed one: "12 Hill Road"
    // still fits "12 Hill Road, 2nd floor", but "5 Lake View" gives no drop at all.
    if (customer && draft.address && !customer->address.value_or(QString()).startsWith(*draft.address))
        return {};                           // they are elsewhere this time
    if (customer && customer->location)
        return {.source = DropSource::Customer, .pin = customer->location, .mapLink = customer->mapsLink};
    if (customer && customer->mapsLink && !customer->mapsLink->isEmpty())
        return {.source = DropSource::Link, .mapLink = customer->mapsLink};
    return {};
}

QList<DeliveryItem> DeliveryItem::of(const QList<BillLine> &lines)
{
    QList<DeliveryItem> items;
    for (const BillLine &line : lines)
        items.append({.name = line.name, .qty = line.qty});
    return items;
}

Delivery Delivery::forBill(const Bill &bill, Delivery delivery, const std::optional<LatLng> &restaurantPin, qint64 seconds)
{
    delivery.id = bill.id;
    // Status and stages start afresh from the rider alone: with one it is Assigned and "c" and "a"
    // get the same second, without one it is Waiting and has only "c".
    delivery.status = delivery.rider ? DeliveryStatus::Assigned : DeliveryStatus::Waiting;
    delivery.times = {{"c", seconds}};
    if (delivery.rider)
        delivery.times["a"] = seconds;
    delivery.billNo = bill.number;
    delivery.token = bill.token;
    delivery.day = bill.businessDay;
    delivery.customerId = filled(delivery.customerId);
    // Without both pins the distance stays as the details brought it.
    if (restaurantPin && delivery.pin)
        delivery.km = roadKm(*restaurantPin, *delivery.pin);
    delivery.items = DeliveryItem::of(bill.lines);
    delivery.total = bill.total;
    // A bill below zero leaves nothing to collect.
    delivery.due = std::max(0LL, bill.total);
    delivery.fromWeb = delivery.webOrderId.has_value();
    return delivery;
}

QString Delivery::label() const
{
    return token ? '#' + QString::number(*token) : billNo.value_or(QString());
}

std::optional<QString> Delivery::trackingUrl(const Env &env, const QString &site) const
{
    return trackingKey && !site.isEmpty() ? std::optional(env.guestSite(site, "/o/" + *trackingKey)) : std::nullopt;
}

// Minutes beyond the promised time, which counts from the order and includes the preparation.
// Ordered 60 minutes ago with an estimate of 35, it is 60 - 35 - 10 = 15 late. An unknown distance
// counts as 0 km, which leaves only the preparation time.
qint64 Delivery::lateMinutes(const DeliverySettings &settings, qint64 seconds) const
{
    constexpr int tolerated = 10;
    if (status != DeliveryStatus::PickedUp || !times.contains("c"))
        return 0;
    return std::max(0LL, (seconds - times["c"]) / 60 - etaMinutes(settings, km.value_or(0)) - tolerated);
}

Delivery deliveryAfterEdit(Delivery delivery, const Bill &bill)
{
    delivery.items = DeliveryItem::of(bill.lines);
    delivery.total = bill.total;
    // A settled bill leaves nothing due; otherwise a total of 500 with 200 prepaid leaves 300.
    delivery.due = bill.isSettled() ? 0 : delivery.dueAfterPrepaid();
    delivery.note = bill.note;
    // A bill customer without an id is never the same, so the delivery then takes the bill's name
    // and loses its customer id.
    const bool isSame = bill.customer && !bill.customer->id.isEmpty() && delivery.customerId == bill.customer->id;      // then the delivery follows their record
    if (bill.customer && !isSame) {
        delivery.customerId = filled(bill.customer->id);
        delivery.customerName = bill.customer->name;
        if (bill.customer->phone)
            delivery.customerPhone = bill.customer->phone;
    }
    return delivery;
}

Delivery deliveryTo(Delivery delivery, const BillCustomer &customer, const std::optional<Customer> &record, const std::optional<LatLng> &restaurantPin)
{
    if (delivery.fromWeb)
        return delivery;
    // The empty draft has no pin and no address, so only the record decides the place.
    const DeliveryDrop drop = dropOf({}, record);
    // The bill's phone goes first; the record's only fills in where the bill has none.
    delivery.customerPhone = customer.phone || !record ? customer.phone : record->phone;
    delivery.address = record && record->address ? record->address : customer.address;
    // The landmark described the previous customer's place.
    delivery.landmark.reset();
    delivery.pin = drop.pin;
    delivery.mapUrl = drop.pin ? std::nullopt : drop.mapLink;
    // Cleared when there is no pin, or the distance to the previous customer would stay.
    delivery.km = restaurantPin && drop.pin ? std::optional(roadKm(*restaurantPin, *drop.pin)) : std::nullopt;
    return delivery;
}

Delivery deliveryFollowing(Delivery delivery, const Customer &before, const Customer &now, const std::optional<LatLng> &restaurantPin)
{
    if (delivery.fromWeb)
        return delivery;
    // A field moves only while it equals the old record: with "A" changed to "B" in the record, a
    // delivery to "A" goes to "B", and one to "C" stays.
    const auto follow = [](auto &field, const auto &was, const auto &is) { field = field == was ? is : field; };
    follow(delivery.customerName, std::optional(before.name), std::optional(now.name));
    follow(delivery.customerPhone, before.phone, now.phone);
    follow(delivery.address, before.address, now.address);
    // The link counts only where there is no location, just as pin and mapUrl are filled, so the
    // two pairs can be compared.
    const auto placeOf = [](const Customer &customer) { return std::pair(customer.location, customer.location ? std::nullopt : customer.mapsLink); };
    if (placeOf(before) != placeOf(now) && std::pair(delivery.pin, delivery.mapUrl) == placeOf(before)) {
        std::tie(delivery.pin, delivery.mapUrl) = placeOf(now);
        delivery.km = restaurantPin && delivery.pin ? std::optional(roadKm(*restaurantPin, *delivery.pin)) : std::nullopt;
    }
    return delivery;
}

QString newHandoverCode(QRandomGenerator &random)
{
    // The upper bound is excluded: 1000 to 9999, so there is no leading zero to lose.
    return QString::number(random.bounded(1000, 10'000));
}
