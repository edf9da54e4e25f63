#pragma once
// Keeps the delivery charge of one open bill in step with its cart, until the cashier takes it off.
#include "features/billing/cart.h"
#include "features/delivery/delivery_charge.h"

class CartDeliveryCharge {
public:
    CartDeliveryCharge() = default;
    struct GoesOn {};
    explicit CartDeliveryCharge(GoesOn) : m_goesOn(true) {}      // this delivery was put aside: it keeps the charge it has
    // The cart with the charge for where it goes now. `agreed` is a charge that the guest was quoted already.
    Cart follow(Cart cart, const DeliverySettings &settings, const std::optional<LatLng> &dropPin, std::optional<qint64> agreed = {});
    // The same for a cart that our riders don't deliver, or no longer.
    Cart withdraw(Cart cart);

    bool isTakenOff(const Cart &cart) const;         // the cashier doesn't want it
    const std::optional<DeliveryQuote> &quote() const { return m_quote; }   // of the last follow

private:
    std::optional<qint64> m_last;   // what the charge should have been
    bool m_takenOff = false;        // or changed, by the cashier
    bool m_goesOn = false;          // until it is known what the charge should be, or the next order begins
    qint64 m_aside = 0;             // the charge it goes on with, while it is no delivery of ours
    std::optional<DeliveryQuote> m_quote;
};
