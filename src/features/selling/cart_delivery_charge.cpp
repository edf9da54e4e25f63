#include "features/selling/cart_delivery_charge.h"
#include "features/billing/bill_math.h"

Cart CartDeliveryCharge::follow(Cart cart, const DeliverySettings &settings, const std::optional<LatLng> &dropPin, std::optional<qint64> agreed)
{
    m_goesOn = m_goesOn && !cart.isEmpty();
    m_takenOff = m_takenOff && !cart.isEmpty();      // clearing the whole cart says nothing of the next order
    if (const qint64 aside = std::exchange(m_aside, 0); aside > 0 && m_goesOn)
        cart.adjusts = withDeliveryCharge(cart.adjusts, aside);
    const qint64 onCart = deliveryChargeOn(cart.adjusts);
    if (m_last.value_or(0) > 0 && onCart == 0 && !cart.isEmpty())
        m_takenOff = true;
    m_quote = deliveryQuote(settings, dropPin, computeTotals(cart.lines, {}).subtotal);

    const std::optional<qint64> wanted = agreed ? agreed : m_quote->fee;
    if (m_goesOn) {
        if (wanted) {
            m_goesOn = false;
            m_last = wanted;
            m_takenOff = onCart != *wanted;
        }
        return cart;
    }
    const std::optional<qint64> previous = std::exchange(m_last, wanted);
    if (previous && wanted && *previous != *wanted)   // another charge is another question
        m_takenOff = false;
    const bool isOurs = wanted || previous == onCart;
    if (!m_takenOff && isOurs && onCart != wanted.value_or(0))
        cart.adjusts = withDeliveryCharge(cart.adjusts, wanted);
    return cart;
}

Cart CartDeliveryCharge::withdraw(Cart cart)
{
    m_quote.reset();
    m_goesOn = m_goesOn && !cart.isEmpty();
    m_takenOff = m_takenOff && !cart.isEmpty();
    const qint64 onCart = deliveryChargeOn(cart.adjusts);
    const bool isFetched = cart.type != OrderType::Delivery || cart.platform;
    if (!m_goesOn)
        m_aside = 0;
    else if (isFetched && onCart > 0)
        m_aside = onCart;
    if (std::exchange(m_last, std::nullopt) == onCart || m_aside > 0)
        cart.adjusts = withDeliveryCharge(cart.adjusts, {});
    return cart;
}

bool CartDeliveryCharge::isTakenOff(const Cart &cart) const
{
    return (m_takenOff || m_goesOn) && m_aside == 0 && deliveryChargeOn(cart.adjusts) == 0;
}
