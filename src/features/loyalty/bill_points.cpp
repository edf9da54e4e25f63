/*
 * Keeps a bill's points in step with its contents. Redeemed points travel as one discount line
 * whose id holds their number and whose value holds their money, and the functions here build,
 * read, replace or shrink that line. When a bill is saved, withBillLoyalty first settles how much
 * of the advance it uses, then works out what it earned from that. An edited bill is measured
 * against the one it replaces.
 */
#include "features/loyalty/bill_points.h"
#include "features/billing/bill_content.h"
#include "features/billing/bill_math.h"
#include "core/money/money.h"
#include "features/data/money_models.h"
#include <algorithm>

static qint64 creditOf(const Bill &bill)
{
    // Only a settled bill counts as owing, and never less than 0.
    return bill.isSettled() ? std::max(0LL, creditPart(bill.payments)) : 0;
}

static qint64 earningPart(const LoyaltySettings &settings, const Bill &bill)
{
    return settings.earningPart(bill.total, bill.walletUsed, creditOf(bill));
}

// Today's rate is for what had no sum to go by: another customer, or a bill that was all owed.
static std::optional<qint64> earnedAfterEdit(const LoyaltySettings &settings, const Bill &before, const Bill &after)
{
    const qint64 sum = before.isSettled() && before.customer && before.customer->id == after.customer->id ? earningPart(settings, before) : 0;
    if (sum == 0)
        return std::nullopt;
    // If today's rate explains the old points, it is applied to the new sum. Otherwise the points
    // grow or shrink with the sum: 10 points for 20000 paise become 15 for 30000.
    const qint64 earned = before.loyalty ? before.loyalty->earned : 0, now = earningPart(settings, after);
    const bool isSameRate = before.loyalty && settings.earnedFor(sum) == earned;     // then it is more exact than the points
    return isSameRate ? settings.earnedFor(now) : fullShareOf(earned, double(now), double(sum));
}

Bill withBillLoyalty(const Restaurant &restaurant, const Bill &bill, qint64 advance, const std::optional<Bill> &replaced)
{
    if (!bill.customer || bill.customer->id.isEmpty())
        return bill.withLoyalty({}, 0);
    const auto settings = LoyaltySettings::of(restaurant);
    const qint64 used = pointsUsed(bill.adjusts);
    // The advance covers no more than what is owed: 500 against a credit of 300 counts as 300.
    // creditOf() is at least 0, which std::clamp needs for its upper bound.
    const Bill after = bill.withLoyalty({}, std::clamp(advance, 0LL, creditOf(bill)));
    const auto kept = replaced ? earnedAfterEdit(settings, *replaced, after) : std::nullopt;
    // With no points used, the bill gets a points record only if the replaced bill had one, or,
    // when there is no sum to go by, if the programme is on now.
    if (used == 0 && !(kept ? replaced->loyalty.has_value() : settings.on))
        return after;
    // Computed from `after` and not from `bill`, because earningPart() needs the wallet amount set
    // above.
    return after.withLoyalty(BillPoints{.earned = kept.value_or(settings.earnedFor(earningPart(settings, after))), .used = used}, after.walletUsed);
}

qint64 creditPart(const Payments &payments)
{
    return amountOn(creditAccount().id, payments);
}

qint64 pointsUsed(const QList<BillAdjust> &adjusts)
{
    const auto points = std::ranges::find(adjusts, AdjustSource::Points, &BillAdjust::source);
    // Drops the leading letter, which leaves 120. A missing or unreadable id gives 0.
    return points == adjusts.end() ? 0 : points->id.value_or(QString()).mid(1).toLongLong();   // "P120"
}

BillAdjust pointsAdjust(const LoyaltySettings &settings, qint64 points)
{
    const QString count = QString::number(points);
    return {
        .source = AdjustSource::Points,
        .value = double(points * settings.pointValue),
        .name = "Points redeemed (" + count + ')',
        .id = 'P' + count,
    };
}

QList<BillAdjust> withPointsLine(QList<BillAdjust> adjusts, const std::optional<BillAdjust> &points)
{
    adjusts.removeIf([](const BillAdjust &adjust) { return adjust.source == AdjustSource::Points; });
    if (points)
        adjusts.append(*points);
    return adjusts;
}

QList<BillAdjust> withPointsThatFit(const QList<BillLine> &lines, const QList<BillAdjust> &adjusts)
{
    const qint64 used = pointsUsed(adjusts);
    const auto line = std::ranges::find(adjusts, AdjustSource::Points, &BillAdjust::source);
    const qint64 left = leftBeforePoints(lines, adjusts);
    // The first test also guards the second: without a points line `used` is 0, and `line` must
    // not be read.
    if (used <= 0 || line->value <= double(left))
        return adjusts;
    // The worth of a point is taken from the line itself. If 120 points were worth 12000, each is
    // worth 100, and 5050 left to pay holds 50 of them, worth 5000. At least 1 keeps the division
    // below valid.
    const LoyaltySettings asUsed{.pointValue = std::max(1LL, qint64(line->value) / used)};
    const qint64 most = left / asUsed.pointValue;
    return withPointsLine(adjusts, most > 0 ? std::optional(pointsAdjust(asUsed, most)) : std::nullopt);
}

qint64 leftBeforePoints(const QList<BillLine> &lines, const QList<BillAdjust> &adjusts)
{
    // Points are left out of the sum, or they would reduce the room for themselves.
    const BillTotals totals = computeTotals(lines, withPointsLine(adjusts, {}));
    return totals.subtotal - totals.discount;
}

QList<BillAdjust> clampPoints(const LoyaltySettings &settings, const QList<BillLine> &lines, const QList<BillAdjust> &adjusts, qint64 points)
{
    const qint64 used = pointsUsed(adjusts);
    if (used == 0)
        return adjusts;
    // Unlike withPointsThatFit(), this goes by today's settings and by what the customer has. If
    // nothing may be redeemed any more, the line goes.
    const qint64 most = settings.maxRedeemable(points, leftBeforePoints(lines, adjusts));
    if (most >= used)
        return adjusts;
    return withPointsLine(adjusts, most > 0 ? std::optional(pointsAdjust(settings, most)) : std::nullopt);
}
