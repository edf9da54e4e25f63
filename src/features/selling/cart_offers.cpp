#include "features/selling/cart_offers.h"
#include "features/delivery/delivery_charge.h"
#include "features/offers/offer_engine.h"
#include "features/offers/offer_models.h"

namespace {

RuleIds idsOn(const Cart &cart)
{
    RuleIds ids;
    for (const BillAdjust &adjust : cart.adjusts)
        ids.insert(adjust.id.value_or(QString()));
    return ids;
}

// Only the adjustments, note or tip changed: what is gone of them was taken off by hand.
bool sellsTheSame(const Cart &before, const Cart &after)
{
    return before.type == after.type && before.customer == after.customer && before.lines == after.lines;
}

QString customerOf(const Cart &cart)
{
    return cart.customer ? cart.customer->id : QString();
}

}

void CartOffers::keepAsQuoted(Cart quoted)
{
    quoted.adjusts.removeIf([](const BillAdjust &adjust) { return !adjust.id || isDeliveryCharge(adjust) || adjust.source == AdjustSource::Points; });
    m_quoted = std::move(quoted);
}

Cart CartOffers::follow(Cart cart, const OfferBook &book, const std::optional<OfferCustomer> &customer, QDate today)
{
    RuleIds automatic = autoRuleIds(book);
    QList<BillAdjust> earned = autoAdjusts(book, customer, cart.lines, today, cart.type);
    if (m_quoted && m_quoted->lines == cart.lines && m_quoted->type == cart.type) {
        RuleIds known = idsOn(*m_quoted);
        for (const BillAdjust &adjust : autoAdjusts(book, {}, cart.lines, today, cart.type))
            known.insert(adjust.id.value_or(QString()));
        earned.removeIf([&known](const BillAdjust &adjust) { return known.contains(adjust.id.value_or(QString())); });
        earned = m_quoted->adjusts + earned;
        automatic.merge(known);
    }
    if (m_stored && customerOf(*m_stored) == customerOf(cart)) {       // what would fit it and isn't on it was taken off by hand
        const RuleIds kept = idsOn(*m_stored);
        for (const BillAdjust &adjust : autoAdjusts(book, customer, m_stored->lines, today, m_stored->type))
            if (adjust.id && !kept.contains(*adjust.id))
                m_dismissed.insert(*adjust.id);
    }
    if (m_last && sellsTheSame(*m_last, cart)) {
        const RuleIds now = idsOn(cart);
        for (const QString &id : idsOn(*m_last)) {
            if (automatic.contains(id) && !now.contains(id))
                m_dismissed.insert(id);
        }
    }
    cart.adjusts = withAuto(cart.adjusts, earned, automatic, m_dismissed);
    m_last = cart;
    return cart;
}
