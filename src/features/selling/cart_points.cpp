/*
 * Works out how many loyalty points a cart may use and rewrites its points line to match.
 * cartPoints has to be asked again after a change to the cart, the customer or the balance, and
 * its adjusts put on the cart; usePoints sets a number that the cashier chose.
 */
#include "features/selling/cart_points.h"
#include "core/money/money.h"
#include "features/loyalty/bill_points.h"

QString CartPoints::text(const LoyaltySettings &settings, const QString &symbol) const
{
    if (used > 0)
        return QStringLiteral("Points used: %1 of %2").arg(used).arg(held);
    return QStringLiteral("Use points · %1 (up to %2)").arg(held).arg(formatPaise(most * settings.pointValue, symbol));
}

CartPoints cartPoints(const Cart &cart, const LoyaltySettings &settings, std::optional<qint64> balance,
                      const std::optional<BillFlow::EditingPoints> &edited)
{
    CartPoints points{.used = pointsUsed(cart.adjusts), .adjusts = cart.adjusts};
    const QString customerId = cart.customer ? cart.customer->id : QString();
    const bool isSameCustomer = edited && edited->customerId == customerId;
    // Points that the saved bill already took may stay even if the scheme was switched off since;
    // using more than that counts as new.
    const bool wereUsedBefore = isSameCustomer && points.used > 0 && points.used <= edited->used;   // whatever has changed since
    if (!wereUsedBefore && (!settings.on || !settings.pointsOn || !cart.customer))
        return {.adjusts = withPointsLine(cart.adjusts, {})};

    if (wereUsedBefore) {
        points.adjusts = withPointsThatFit(cart.lines, cart.adjusts);
        points.used = pointsUsed(points.adjusts);
    }
    // With a balance of 50, and 20 used and 5 earned on the edited bill, 65 are held.
    points.held = balance.value_or(0) + (isSameCustomer ? edited->used - edited->earned : 0);
    // Until the balance is known the points line is left alone, not cut to nothing.
    if (balance && !wereUsedBefore) {
        points.adjusts = clampPoints(settings, cart.lines, cart.adjusts, points.held);
        points.used = pointsUsed(points.adjusts);
    }
    points.most = settings.maxRedeemable(points.held, leftBeforePoints(cart.lines, cart.adjusts));
    return points;
}

Cart usePoints(const Cart &cart, const LoyaltySettings &settings, qint64 points)
{
    // At least one point is needed even where the minimum is 0.
    const bool isEnough = points >= std::max(1LL, settings.minRedeem);
    Cart changed = cart;
    changed.adjusts = withPointsLine(cart.adjusts, isEnough ? std::optional(pointsAdjust(settings, points)) : std::nullopt);
    return changed;
}
