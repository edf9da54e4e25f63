#pragma once
// Keeps the automatic offers and charges of one open bill in step with its cart.
#include "features/billing/cart.h"
#include <QDate>
#include <QStringList>
#include <set>

struct OfferBook;
struct OfferCustomer;

class CartOffers {
public:
    CartOffers() = default;
    explicit CartOffers(Cart stored) : m_stored(std::move(stored)) {}   // this bill was printed, and goes on as agreed
    explicit CartOffers(const QStringList &takenOff) : m_dismissed(takenOff.begin(), takenOff.end()) {}      // of a cart that was put aside

    // The changed cart with what it now earns. What the cashier takes off a cart stays off this bill.
    QStringList takenOff() const { return {m_dismissed.begin(), m_dismissed.end()}; }
    Cart follow(Cart cart, const OfferBook &book, const std::optional<OfferCustomer> &customer, QDate today);

private:
    std::optional<Cart> m_stored, m_last;
    std::set<QString> m_dismissed;           // rules
};
