/*
 * Works out which automatic offers and charges a changed cart carries. It starts from what the
 * rules give today, lets a quote and then a printed bill override that, and merges the outcome
 * with the adjustments on the cart. The quote or printed bill is set beforehand; follow itself
 * changes no state, so it can run after each change of the cart.
 */
#include "features/selling/cart_offers.h"
#include "features/delivery/delivery_charge.h"
#include "features/offers/offer_engine.h"
#include "features/offers/offer_models.h"

namespace {

RuleIds idsOn(const auto &cart)
{
    RuleIds ids;
    for (const BillAdjust &adjust : cart.adjusts)
        ids.insert(adjust.id.value_or(QString()));
    return ids;
}

QString customerOf(const auto &cart)
{
    return cart.customer ? cart.customer->id : QString();
}

bool isForEveryone(const QString &ruleId, const OfferBook &book)
{
    const auto offer = std::ranges::find(book.offers, ruleId, &Offer::id);
    // A rule that isn't among the book's offers, such as a charge, counts as being for everyone.
    return offer == book.offers.end() || offer->audience == Audience::Everyone;
}

// A corrected tax, or a note to the kitchen, makes no other order of it.
bool isSameOrder(const Cart &quoted, const Cart &cart)
{
    const auto isSame = [](const BillLine &one, const BillLine &other) { return one.id == other.id && one.qty == other.qty && one.sameItemAs(other); };
    return quoted.type == cart.type && std::ranges::equal(quoted.lines, cart.lines, isSame);
}

}

void CartOffers::keepAsQuoted(Cart quoted)
{
    // Only adjustments that come from a rule are kept; the delivery charge and points have their
    // own upkeep in CartDeliveryCharge and cartPoints.
    quoted.adjusts.removeIf([](const BillAdjust &adjust) { return !adjust.id || isDeliveryCharge(adjust) || adjust.source == AdjustSource::Points; });
    m_quoted = std::move(quoted);
}

Cart CartOffers::follow(Cart cart, const OfferBook &book, const std::optional<OfferCustomer> &customer, QDate today) const
{
    if (cart.isEmpty() && !m_printed)
        cart.takenOff.clear();               // the next guest's
    RuleIds automatic = autoRuleIds(book), unwanted(cart.takenOff.begin(), cart.takenOff.end());
    QList<BillAdjust> earned = autoAdjusts(book, customer, cart.lines, today, cart.type);
    if (m_quoted && isSameOrder(*m_quoted, cart)) {
        RuleIds known = idsOn(*m_quoted);
        // Asking without a customer gives what anyone would earn. Those rules are struck out along
        // with the quoted ones, so a public offer that began after the quote isn't added.
        for (const BillAdjust &adjust : autoAdjusts(book, {}, cart.lines, today, cart.type))
            known.insert(adjust.id.value_or(QString()));
        earned.removeIf([&known](const BillAdjust &adjust) { return known.contains(adjust.id.value_or(QString())); });
        earned = m_quoted->adjusts + earned;
        // Quoted rules count as automatic even if the book has dropped them. merge moves ids out
        // of `known`, so this comes last.
        automatic.merge(known);
    }
    if (m_printed) {
        const bool isSameCustomer = customerOf(*m_printed) == customerOf(cart);
        const auto staysAsPrinted = [&](const BillAdjust &adjust) { return adjust.id && (isSameCustomer || isForEveryone(*adjust.id, book)); };
        const RuleIds kept = idsOn(*m_printed);
        // The printed lines under today's rules show what has changed since: a rule that fits but
        // wasn't printed is unwanted.
        const QList<BillAdjust> fitting = autoAdjusts(book, customer, m_printed->lines, today, m_printed->type);
        for (const BillAdjust &adjust : fitting)
            if (staysAsPrinted(adjust) && !kept.contains(*adjust.id))     // it was taken off by hand, or has begun since
                unwanted.insert(*adjust.id);
        for (const BillAdjust &adjust : m_printed->adjusts) {
            // If 10% was printed and the rule now gives 15%, the two differ, so the new one is
            // dropped below and the printed one used.
            if (!staysAsPrinted(adjust) || !automatic.contains(*adjust.id) || fitting.contains(adjust))
                continue;
            earned.removeIf([&adjust](const BillAdjust &other) { return other.id == adjust.id; });
            if (!cart.isEmpty())             // its rule was changed since
                earned += withEarnedDeals({adjust}, book, *m_printed, cart.lines);
        }
    }
    // Comes after the quote and the printed bill, so their offers go too, while charges stay.
    if (cart.platform)                       // whose guests never get the restaurant's own offers
        earned.removeIf([](const BillAdjust &adjust) { return adjust.source == AdjustSource::Offer; });
    cart.adjusts = withAuto(cart.adjusts, earned, automatic, unwanted);
    return cart;
}
