/*
 * Lays out the totals of an open bill as rows: subtotal, adjustments, taxes with their parts,
 * round-off. The sums come ready from the flow; here they are only worded, signed and given ids.
 * Taxes and round-off get no row when there is nothing to show, so the number of rows varies.
 */
#include "pages/counter/sum_rows.h"
#include "core/money/money.h"
#include "features/offers/offer_models.h"
#include "features/selling/bill_flow.h"
#include "features/selling/cart_edits.h"
#include "features/billing/cart_sums.h"

namespace {

const QString minus = QStringLiteral("−");   // as wide as a plus

// The place is the index among the cart's adjustments. It makes the id unique and travels along in
// the row, so that the right one can be taken off. Any source but Charge is shown as a deduction.
SumRow adjustRow(const BillAdjust &adjust, int place, const QString &amount)
{
    const bool isCharge = adjust.source == AdjustSource::Charge;
    return {
        .id = "adjust" + QString::number(place),
        .label = adjust.percent ? adjust.name + " (" + numberText(adjust.value) + "%)" : adjust.name,
        .amount = (isCharge ? QStringLiteral("+") : minus) + amount,
        .tone = isCharge ? Tint::Danger : Tint::Success,
        .badge = adjust.source == AdjustSource::Offer ? QStringLiteral("Offer") : adjust.source == AdjustSource::Points ? QStringLiteral("Points") : QString(),
        .adjust = place,
        .removal = removeAdjustAsk(adjust).title.chopped(1),   // no question yet
    };
}

}

std::vector<SumRow> sumRows(const BillFlow &flow, bool withTaxParts)
{
    const Cart &cart = flow.cart();
    const BillTotals &totals = flow.totals();
    const auto money = [symbol = currencySymbol(flow.restaurant().currencyCode())](qint64 paise) { return formatPaise(paise, symbol); };

    std::vector<SumRow> rows{{.id = "subtotal", .label = "Subtotal", .amount = money(totals.subtotal)}};
    // Walks the amounts, not the cart's list, and pairs the two by index.
    for (int i = 0; i < int(totals.adjustAmounts.size()); ++i)     // none for a table, which has its own
        rows.push_back(adjustRow(cart.adjusts[i], i, money(totals.adjustAmounts[size_t(i)])));
    const QList<TaxPart> taxes = taxSplit(totals, flow.restaurant().isIndia());
    if (!taxes.isEmpty())
        rows.push_back({.id = "taxes", .label = "Taxes", .amount = money(totals.tax()), .opens = true, .isOpen = withTaxParts});
    // The parts follow their heading only while it is open.
    for (const TaxPart &tax : withTaxParts ? taxes : QList<TaxPart>())
        rows.push_back({.id = tax.label, .label = tax.label, .amount = money(tax.amount), .isPart = true});
    // The sign is written here, so the amount goes in without its own: −40 paise gives the minus
    // and the text for 40.
    if (totals.roundOff != 0)
        rows.push_back({.id = "round", .label = "Round off", .amount = (totals.roundOff > 0 ? QStringLiteral("+") : minus) + money(std::abs(totals.roundOff))});
    return rows;
}

#include "moc_sum_rows.cpp"
