/*
 * Describes the delivery of a cart that the restaurant brings itself, and carries out the choices
 * made for it. cartDelivery() turns the flow's drop, quote and draft into one map of texts and
 * options; reachDrop() acts on the chosen way, and askCartRider() sets the rider. Changes are made
 * in a copy of the draft that goes back whole through setDelivery(), so the other fields keep
 * their values. The coroutines share ownership of the flow, which therefore lasts as long as their
 * dialogs.
 */
#include "pages/counter/cart_delivery.h"
#include "core/money/money.h"
#include "core/widgets/page_controller.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/delivery_distance.h"
#include "features/money/party_commands.h"
#include "features/selling/bill_flow.h"
#include "pages/customers/place_form.h"
#include "pages/delivery/rider_choice_form.h"
#include "pages/dialogs/reach_customer.h"

namespace {

const QString dot = QStringLiteral(" · ");

QString placeText(const BillFlow &flow, DropSource source, const DeliveryQuote &quote)
{
    QStringList parts;
    if (source == DropSource::Link)
        parts << QStringLiteral("Map link only") << QStringLiteral("no exact pin");
    else if (source == DropSource::None)
        parts << (flow.cart().customer ? QStringLiteral("No location") : QStringLiteral("Add the customer"));
    else
        parts << QStringLiteral("Pin set");
    // Added whatever the source of the place: 2.34 km reads "≈ 2.3 km", while the minutes come
    // from the unrounded distance.
    if (quote.km)
        parts << QStringLiteral("≈ %1 km").arg(*quote.km, 0, 'f', 1) << QStringLiteral("~%1 min").arg(etaMinutes(DeliverySettings::of(flow.restaurant()), *quote.km));
    return parts.join(dot);
}

QString chargeText(const BillFlow &flow)
{
    const QString symbol = currencySymbol(flow.restaurant().currencyCode());
    const qint64 onCart = deliveryChargeOn(flow.cart().adjusts);
    // A charge in the draft wins over the one on the cart, even when it is zero. Without it, a
    // cart charge of 0 gives no text.
    if (const auto &quoted = flow.delivery().charge)
        return "Delivery charge " + formatPaise(*quoted, symbol) + " from the website order";
    return onCart > 0 ? "Delivery charge " + formatPaise(onCart, symbol) + " added" : QString();
}

QVariantMap choice(const char *value, const QString &text)
{
    return {{"value", value}, {"text", text}};
}

Task<> pickDrop(QPointer<const QObject> page, std::shared_ptr<BillFlow> flow)
{
    const Restaurant restaurant = flow->restaurant();
    const auto picked = co_await askPlace(page, restaurant.id, QStringLiteral("Deliver to"), flow->drop().pin);
    if (!picked || !page)
        co_return;
    DeliveryDraft draft = flow->delivery();
    draft.pin = picked->place;
    flow->setDelivery(draft);
    // The bill has its pin by now. The customer's record gets the place too, but only if it
    // exists, isn't deleted and customers may be seen here.
    const auto customer = flow->customerRecord();
    if (customer && !customer->deleted && restaurant.canSeeCustomers())
        co_await providersOf(page).get<RestaurantDataRepository>()->change(restaurant.id, placeCustomer, customer->id, picked->place, picked->address);
}

}

QVariantMap cartDelivery(const BillFlow &flow)
{
    if (!flow.ownDelivery())
        return {};
    const DeliverySettings settings = DeliverySettings::of(flow.restaurant());
    const DeliveryDrop drop = flow.drop();
    const DeliveryQuote quote = flow.deliveryQuote().value_or(DeliveryQuote());
    const DeliveryDraft &draft = flow.delivery();
    // While the cart is empty, the minimum order isn't mentioned; other problems show at once.
    const bool isEarly = flow.cart().lines.isEmpty() && quote.problem == belowMinimumOrder();     // to speak of a minimum
    QVariantList ways{choice("pin", drop.pin ? QStringLiteral("Move pin") : QStringLiteral("Pick on map"))};
    // A request needs a customer with an id, and is no longer offered once the source is Picked.
    if (flow.cart().customer && !flow.cart().customer->id.isEmpty() && drop.source != DropSource::Picked)
        ways << choice("request", QStringLiteral("Send location request"));
    if (drop.source != DropSource::None)
        ways << choice("map", QStringLiteral("Open map"));
    QVariantList pays;
    // Both ways to pay are listed only if the settings allow both. Otherwise the draft's own
    // stands alone, so the current choice stays visible.
    for (const DeliveryPay pay : {DeliveryPay::Collect, DeliveryPay::Prepaid})
        if ((settings.allowsCollect && settings.allowsPrepaid) || pay == draft.pay)
            pays << QVariantMap{{"value", deliveryPayCode(pay)}, {"text", deliveryPayLabel(pay)}};
    return {
        {"placed", drop.source != DropSource::None},
        {"place", placeText(flow, drop.source, quote)},
        {"landmark", draft.landmark.value_or(QString()).isEmpty() ? QString() : "Landmark: " + *draft.landmark},
        {"charge", chargeText(flow)},
        {"problem", isEarly ? QString() : quote.problem.value_or(QString())},
        {"ways", ways},
        {"rider", "Rider: " + (draft.rider ? draft.rider->name : QStringLiteral("assign later"))},
        {"pay", deliveryPayCode(draft.pay)},
        {"pays", pays},
    };
}

Task<> reachDrop(QPointer<const QObject> page, std::shared_ptr<BillFlow> flow, QString way)
{
    // The ways are the values that cartDelivery() hands out. "request" has no test of its own: it
    // is the last branch, which does nothing without a customer.
    const auto &customer = flow->cart().customer;
    if (way == u"pin")
        co_await pickDrop(page, flow);
    else if (way == u"map")
        openPlace(page, flow->drop().pin, flow->drop().mapLink);
    else if (customer)
        co_await requestLocation(page, flow->restaurant(), customer->id, customer->name, customer->phone);
}

Task<> askCartRider(QPointer<const QObject> page, std::shared_ptr<BillFlow> flow)
{
    const auto answer = co_await askRider(page, flow->restaurant(), {.drop = flow->drop().pin});
    if (!answer || !page)
        co_return;
    // Read after the answer, so that changes made to the delivery while the question was open
    // aren't overwritten.
    DeliveryDraft draft = flow->delivery();
    draft.rider = answer->rider;
    flow->setDelivery(draft);
}
