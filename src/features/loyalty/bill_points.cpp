#include "features/loyalty/bill_points.h"
#include "features/billing/bill_content.h"
#include "features/billing/bill_math.h"
#include "features/data/money_models.h"
#include <algorithm>

Bill withBillLoyalty(const Restaurant &restaurant, const Bill &bill, qint64 advance, std::optional<BillPoints> keep)
{
    if (!bill.customer || bill.customer->id.isEmpty())
        return bill.withLoyalty({}, 0);
    const qint64 credit = bill.isSettled() ? creditPart(bill.payments) : 0;
    const auto settings = LoyaltySettings::of(restaurant);
    const qint64 used = pointsUsed(bill.adjusts);
    if (settings.on || keep || used > 0) {
        const qint64 earnedBefore = keep ? keep->earned : 0;
        keep = BillPoints{.earned = settings.on ? settings.earnedFor(bill.total, advance, credit) : earnedBefore, .used = used};
    }
    return bill.withLoyalty(keep, std::max(0LL, std::min(advance, credit)));
}

qint64 creditPart(const Payments &payments)
{
    return amountOn(creditAccount().id, payments);
}

qint64 pointsUsed(const QList<BillAdjust> &adjusts)
{
    const auto points = std::ranges::find(adjusts, AdjustSource::Points, &BillAdjust::source);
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
    if (used <= 0 || line->value <= double(left))
        return adjusts;
    const LoyaltySettings asUsed{.pointValue = std::max(1LL, qint64(line->value) / used)};
    const qint64 most = left / asUsed.pointValue;
    return withPointsLine(adjusts, most > 0 ? std::optional(pointsAdjust(asUsed, most)) : std::nullopt);
}

qint64 leftBeforePoints(const QList<BillLine> &lines, const QList<BillAdjust> &adjusts)
{
    const BillTotals totals = computeTotals(lines, withPointsLine(adjusts, {}));
    return totals.subtotal - totals.discount;
}

QList<BillAdjust> clampPoints(const LoyaltySettings &settings, const QList<BillLine> &lines, const QList<BillAdjust> &adjusts, qint64 points)
{
    const qint64 used = pointsUsed(adjusts);
    if (used == 0)
        return adjusts;
    const qint64 most = settings.maxRedeemable(points, leftBeforePoints(lines, adjusts));
    if (most >= used)
        return adjusts;
    return withPointsLine(adjusts, most > 0 ? std::optional(pointsAdjust(settings, most)) : std::nullopt);
}
