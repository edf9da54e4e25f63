/*
 * Turns an open cart's totals and its platform's terms into texts for display, working on copies
 * or read-only input.
 */
#include "features/billing/cart_sums.h"
#include "core/money/money.h"
#include "features/billing/platform_fees.h"
#include <algorithm>

QList<TaxPart> taxSplit(const BillTotals &totals, bool inIndia)
{
    std::vector<TaxAtRate> taxes = totals.taxByRate;
    std::ranges::sort(taxes, {}, &TaxAtRate::rate);
    QList<TaxPart> parts;
    for (const auto &[rate, amount] : taxes) {
        if (inIndia) {
            const QString half = numberText(rate / 2) + '%';
            // The second half is what the first leaves, so both add up to the whole even for an
            // odd amount: 501 paise become 250 and 251.
            parts << TaxPart{"CGST " + half, amount / 2} << TaxPart{"SGST " + half, amount - amount / 2};
        } else {
            parts << TaxPart{"Tax " + numberText(rate) + '%', amount};
        }
    }
    return parts;
}

std::optional<QString> platformFeesText(const Cart &cart, qint64 total, const QString &symbol)
{
    if (!cart.platform || total <= 0)
        return std::nullopt;
    const PlatformTerms &terms = cart.platform->terms;
    const qint64 payout = feesOn(terms, cart.lines, cart.adjusts, total).payout;
    // What is kept is everything between total and payout, so withheld GST and TDS count too, not
    // just the commission.
    QString text = cart.platform->name + " keeps about " + formatPaise(total - payout, symbol) + " · you get " + formatPaise(payout, symbol);
    if (terms.markup != 0)
        text += " · prices +" + numberText(terms.markup) + '%';
    return text;
}
