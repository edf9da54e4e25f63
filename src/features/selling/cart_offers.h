#pragma once
// Keeps the automatic offers and charges of one open bill in step with its cart, but for those that were taken off by hand (Cart::takenOff).
#include "features/billing/cart.h"
#include <QDate>

struct OfferBook;
struct OfferCustomer;

class CartOffers {
public:
    CartOffers() = default;
    explicit CartOffers(Bill printed) : m_printed(std::move(printed)) {}   // it goes on as agreed, whatever has become of the rules since
    // A guest was told what this comes to. As long as it is the same order, only offers for this very customer are added.
    void keepAsQuoted(Cart quoted);

    // The changed cart with what it now earns.
    Cart follow(Cart cart, const OfferBook &book, const std::optional<OfferCustomer> &customer, QDate today) const;

private:
    std::optional<Bill> m_printed;
    std::optional<Cart> m_quoted;
};
