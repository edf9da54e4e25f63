/*
 * Turns a delivery into the flat map of texts and flags that a rider's card shows. Small helpers
 * each derive one text from the status, the amounts or the pins, and riderCard() gathers them
 * without changing the delivery. The helpers for distance, label and customer stand outside the
 * unnamed namespace, as other rider pages word their rows with them.
 */
#include "pages/riders/rider_card.h"
#include "core/money/money.h"
#include "features/delivery/delivery_distance.h"
#include "features/delivery/delivery_charge.h"
#include "features/delivery/delivery_money.h"
#include "pages/widgets/tint.h"

namespace {

std::pair<QString, Tint::Kind> stateOf(const Delivery &delivery)
{
    switch (delivery.status) {
    // Before the pick-up the rider needs to know about the food, so the kitchen's progress stands
    // in for the status label.
    case DeliveryStatus::Assigned: return delivery.isReady() ? std::pair("Ready", Tint::Success) : std::pair("Cooking", Tint::Warning);
    case DeliveryStatus::PickedUp: return {deliveryStatusLabel(delivery.status), Tint::Success};
    case DeliveryStatus::Failed: return {deliveryStatusLabel(delivery.status), Tint::Danger};
    default: return {deliveryStatusLabel(delivery.status), Tint::Neutral};
    }
}

QString addressOf(const Delivery &delivery)
{
    const QString landmark = delivery.landmark.value_or(QString()).trimmed();
    // "12 Lake Road" with the landmark "temple" reads "12 Lake Road · Near temple"; a part that is
    // missing or blank leaves no separator.
    QStringList parts{delivery.address.value_or(QString()).trimmed(), landmark.isEmpty() ? QString() : "Near " + landmark};
    parts.removeAll(QString());
    return parts.join(QStringLiteral(" · "));
}

QString wayOf(const Delivery &delivery, const DeliverySettings &settings, bool isMoving)
{
    // The distance stored with the delivery wins. Without it one is reckoned from the two pins,
    // and if either pin is missing there is no distance and no time either.
    const auto km = delivery.km ? delivery.km : delivery.pin && settings.pin ? std::optional(roadKm(*settings.pin, *delivery.pin)) : std::nullopt;
    QStringList parts;
    if (km)
        parts << kmText(*km);
    // A time is given only while the delivery is under way; the last argument tells whether the
    // food is ready or already with the rider.
    if (km && isMoving)
        parts << QStringLiteral("~%1 min").arg(etaMinutes(settings, *km, delivery.isReady() || delivery.status == DeliveryStatus::PickedUp));
    if (!delivery.pin)
        parts << QStringLiteral("No pin: check the address");
    return parts.join(QStringLiteral(" · "));
}

QString moneyOf(const Delivery &delivery, const PaiseText &money)
{
    // What the customer owed after the prepayment, less what is left after the door: 50000 paise
    // owed and 10000 left shows 40000 as paid.
    if (delivery.doorPay)
        return "Paid " + money(delivery.dueAfterPrepaid() - leftAfterDoor(delivery));
    return delivery.due < 1 ? QStringLiteral("Prepaid") : "Collect " + money(delivery.due);
}

QString actionOf(const Delivery &delivery, const PaiseText &money)
{
    switch (delivery.status) {
    case DeliveryStatus::Assigned: return QStringLiteral("Picked up");
    // Money comes first: "Delivered" is offered only when nothing is still to come.
    case DeliveryStatus::PickedUp: return stillToCome(delivery) > 0 ? "Collect " + money(delivery.due) : QStringLiteral("Delivered");
    case DeliveryStatus::Failed: return QStringLiteral("Out for delivery again");
    case DeliveryStatus::Delivered: return stillToCome(delivery) > 0 ? "Collect " + money(delivery.due) : QString();   // it was refused later
    default: return {};
    }
}

}

QString kmText(double km)
{
    // One decimal is kept, so 3.24 becomes "≈ 3.2 km".
    return QStringLiteral("≈ ") + QString::number(km, 'f', 1) + " km";
}

QString labelOf(const Delivery &delivery)
{
    return delivery.label().isEmpty() ? QStringLiteral("Delivery") : delivery.label();
}

QString customerOf(const Delivery &delivery)
{
    const QString name = delivery.customerName.value_or(QString());
    return name.isEmpty() ? QStringLiteral("Customer") : name;
}

QVariantMap riderCard(const Delivery &delivery, const DeliverySettings &settings, const PaiseText &money)
{
    // Waiting for pick-up or on the road; this decides both the estimated time and whether the
    // card can be acted on.
    const bool isMoving = delivery.status == DeliveryStatus::Assigned || delivery.status == DeliveryStatus::PickedUp;
    const auto [state, tone] = stateOf(delivery);
    QStringList items;
    for (const DeliveryItem &item : delivery.items)
        items << qtyText(item.qty) + QStringLiteral(" × ") + item.name;
    // The keys are what the page reads by name, so renaming one here has to be matched there. A
    // delivered order still acts while money is to come, so the rider can collect it after all.
    return {{"deliveryId", delivery.id},
            {"label", labelOf(delivery)},
            {"billNo", delivery.token ? delivery.billNo.value_or(QString()) : QString()},
            {"state", state},
            {"tone", tone},
            {"name", customerOf(delivery)},
            {"address", addressOf(delivery)},
            {"way", wayOf(delivery, settings, isMoving)},
            {"hasPin", delivery.pin.has_value()},
            {"items", items},
            {"money", moneyOf(delivery, money)},
            {"due", stillToCome(delivery) > 0},
            {"said", isSaidPaid(delivery) ? "Customer says paid by UPI. Ask the counter" : ""},
            {"note", delivery.note.value_or(QString())},
            {"reason", delivery.status == DeliveryStatus::Failed ? delivery.failReason.value_or(QString()) : QString()},
            {"moving", isMoving},
            {"acts", isMoving || (delivery.status == DeliveryStatus::Delivered && stillToCome(delivery) > 0)},
            {"onTheWay", delivery.status == DeliveryStatus::PickedUp},
            {"ready", delivery.status == DeliveryStatus::Assigned && delivery.isReady()},
            {"action", actionOf(delivery, money)},
            {"hasPlace", delivery.pin || delivery.mapUrl},
            {"hasPhone", !delivery.customerPhone.value_or(QString()).isEmpty()}};
}
