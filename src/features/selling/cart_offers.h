#pragma once
// Keeps the automatic offers and charges of one open bill in step with its cart.
#include "features/billing/cart.h"
#include "features/offers/offer_engine.h"

class CartOffers {
public:
    // The changed cart with what it now earns. What the cashier takes off a cart stays off this bill.
    Cart follow(Cart cart, const OfferBook &book, const std::optional<OfferCustomer> &customer, QDate today);

private:
    std::optional<Cart> m_last;
    RuleIds m_dismissed;
};
