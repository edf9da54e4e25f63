#pragma once
// Keeps the delivery charge of one open bill in step with its cart, until the cashier takes it off.
#include "features/billing/cart.h"
#include "features/delivery/delivery_charge.h"

class CartDeliveryCharge {
public:
    // The cart with the charge for where it goes now. `agreed` is a charge that the guest was quoted already.
    Cart follow(Cart cart, const DeliverySettings &settings, const std::optional<LatLng> &dropPin, std::optional<qint64> agreed = {});
    // The same for a cart that our riders don't deliver, or no longer.
    Cart withdraw(Cart cart);
    const std::optional<DeliveryQuote> &quote() const { return m_quote; }   // of the last follow

private:
    std::optional<qint64> m_known;  // what it should have been; what is on the cart, or was taken off it, holds until that is another
    std::optional<qint64> m_saved;  // what the cart came with: it holds where nobody knows
    std::optional<DeliveryQuote> m_quote;
};
