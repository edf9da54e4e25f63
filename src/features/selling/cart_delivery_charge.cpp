/*
 * Decides which delivery charge a cart carries, as its lines, drop pin or destination change. Call
 * follow while our own riders deliver and withdraw otherwise; both carry the last known charge
 * from call to call and start afresh on an empty cart.
 */
#include "features/selling/cart_delivery_charge.h"
#include "features/billing/bill_math.h"

Cart CartDeliveryCharge::follow(Cart cart, const DeliverySettings &settings, const std::optional<LatLng> &dropPin, std::optional<qint64> agreed)
{
    if (cart.isEmpty())
        *this = {};                          // the next order
    const QString rule = deliveryChargeAdjust(0).id.value();
    const qint64 onCart = deliveryChargeOn(cart.adjusts);
    if (!m_known && onCart > 0)
        m_saved = onCart;
    m_quote = deliveryQuote(settings, dropPin, computeTotals(cart.lines, {}).subtotal);
    const std::optional<qint64> now = agreed ? agreed : m_quote->fee, before = std::exchange(m_known, now);
    const bool isDecided = onCart > 0 || cart.takenOff.contains(rule);
    // A charge on the cart, or one taken off, stands until the known one changes: taken off at
    // 3000 it stays off, but a quote of 5000 brings it back.
    if (isDecided && (!before || before == now))
        return cart;
    cart.takenOff.removeAll(rule);           // another charge is another question
    cart.adjusts = withDeliveryCharge(cart.adjusts, now || before ? now : m_saved);
    return cart;
}

Cart CartDeliveryCharge::withdraw(Cart cart)
{
    if (cart.isEmpty())
        *this = {};
    m_quote.reset();
    const qint64 onCart = deliveryChargeOn(cart.adjusts);
    const bool wasKnown = std::exchange(m_known, std::nullopt).has_value(), isFetched = cart.type != OrderType::Delivery || cart.platform;
    if (!wasKnown && onCart > 0)
        m_saved = onCart;
    // A charge that follow never worked out stays on a delivery of our own.
    if (wasKnown || isFetched)
        cart.adjusts = withDeliveryCharge(cart.adjusts, {});
    return cart;
}
