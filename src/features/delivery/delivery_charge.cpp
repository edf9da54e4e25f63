/*
 * Keeps the charge for own delivery as one adjustment on a bill, known by its id "DLV", and quotes
 * what it should be. deliveryQuote gives the fee, which withDeliveryCharge puts among the
 * adjustments and deliveryChargeOn reads back.
 */
#include "features/delivery/delivery_charge.h"
#include "features/delivery/delivery_distance.h"
#include <algorithm>
#include <ranges>

namespace {

// The minimum is checked first, as it needs no distance. Without bands the fee is 0 anyway, so a
// missing pin is no problem then.
std::optional<QString> problemWithoutDistance(const DeliverySettings &settings, qint64 subtotal)
{
    if (settings.minOrder && subtotal < *settings.minOrder)
        return belowMinimumOrder();
    if (settings.bands.empty())
        return std::nullopt;
    return settings.pin ? "No location: add the delivery charge by hand, or get a pin"
                        : "Set the restaurant’s pin in Own delivery settings for the charge";
}

}

BillAdjust deliveryChargeAdjust(qint64 amount)
{
    return {.source = AdjustSource::Charge, .value = double(amount), .name = "Delivery", .id = "DLV"};
}

bool isDeliveryCharge(const BillAdjust &adjust)
{
    return adjust.source == AdjustSource::Charge && adjust.id == QLatin1String("DLV");
}

qint64 deliveryChargeOn(const QList<BillAdjust> &adjusts)
{
    const auto charge = std::ranges::find_if(adjusts, isDeliveryCharge);
    return charge == adjusts.end() ? 0 : qint64(charge->value);
}

qint64 deliveryChargeAgreed(const Bill &bill)
{
    const Json delivery = jsonText(orderTypeCode(OrderType::Delivery));
    const auto isFetchedNow = [&delivery](const JsonArray &change) { return change.size() == 3 && change[0] == "t" && change[1] == delivery; };
    const auto edits = bill.edits | std::views::reverse;
    // The latest edit that turned it from a delivery into something else.
    const auto edit = std::ranges::find_if(edits, [&](const BillEdit &one) { return std::ranges::any_of(one.changes, isFetchedNow); });
    // Still a delivery, or never changed from one: the charge is among the present adjustments, if
    // there is one.
    if (bill.type == OrderType::Delivery || edit == edits.end())
        return deliveryChargeOn(bill.adjusts);
    QList<BillAdjust> takenOff;
    // The same edit lists the adjustments it took off, and the agreed charge is looked for among
    // those.
    for (const JsonArray &change : edit->changes)
        if (change.size() == 3 && change[0] == "a-")
            takenOff << BillAdjust::listFrom({change[2]});
    return deliveryChargeOn(takenOff);
}

QList<BillAdjust> withDeliveryCharge(QList<BillAdjust> adjusts, std::optional<qint64> amount)
{
    // Taken off first, so that a repeated call replaces the charge and doesn't add a second one.
    adjusts.removeIf(isDeliveryCharge);
    // Without points on the bill it goes to the end.
    if (amount.value_or(0) > 0)
        adjusts.insert(std::ranges::find(adjusts, AdjustSource::Points, &BillAdjust::source), deliveryChargeAdjust(*amount));
    return adjusts;
}

DeliveryQuote deliveryQuote(const DeliverySettings &settings, const std::optional<LatLng> &dropPin, qint64 subtotal)
{
    if (settings.pin && dropPin) {
        const double km = roadKm(*settings.pin, *dropPin);
        const DeliveryCharge charge = deliveryCharge(settings, subtotal, km);
        return {.fee = charge.fee, .km = km, .problem = charge.refusal};
    }
    // Without bands the fee is 0 at any distance; with them it stays open, and the distance stays
    // unknown.
    return {
        .fee = settings.bands.empty() ? std::optional(0LL) : std::nullopt,
        .problem = problemWithoutDistance(settings, subtotal),
    };
}
