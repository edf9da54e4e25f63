/*
 * Turns a bill and its customer's figures into two lists of label and text, one for what the bill
 * did and one for what the customer has now. Rows appear when the programme is on or when there is
 * something to show, so balances stay visible after it is switched off. Amounts go through the
 * caller's `money`, while points are written as plain numbers.
 */
#include "features/loyalty/bill_loyalty.h"
#include "features/loyalty/bill_points.h"
#include <algorithm>

namespace {

// The money that the points took off, from the value of the bill's points adjustment; 0 if it has
// none.
qint64 paidWithPoints(const Bill &bill)
{
    const auto points = std::ranges::find(bill.adjusts, AdjustSource::Points, &BillAdjust::source);
    return points == bill.adjusts.end() ? 0 : qint64(points->value);
}

QString earnedText(const Bill &bill, qint64 earned)
{
    const QString points = QString::number(earned);
    if (bill.status == BillStatus::Voided)
        return points + QStringLiteral(" · reversed");
    return bill.isSettled() ? '+' + points : points + " on payment";
}

}

BillLoyalty billLoyalty(const Bill &bill, const LoyaltySettings &settings, qint64 points, qint64 wallet, const std::function<QString(qint64)> &money)
{
    if (!bill.customer || bill.customer->id.isEmpty())
        return {};
    const qint64 earned = bill.loyalty ? bill.loyalty->earned : 0, used = pointsUsed(bill.adjusts), worth = paidWithPoints(bill);
    const bool hasPoints = (settings.on && settings.pointsOn) || points > 0;
    const bool hasWallet = (settings.on && settings.walletOn) || wallet > 0 || bill.walletUsed > 0;
    BillLoyalty all;
    // While points are on, a bill that earned nothing still gets this row, as "+0" once it is
    // settled.
    if (earned > 0 || hasPoints)
        all.ofBill.emplace_back(QStringLiteral("Points earned"), earnedText(bill, earned));
    if (used > 0)
        all.ofBill.emplace_back(QStringLiteral("Points redeemed"),
                                worth > 0 ? QStringLiteral("%1 · %2 off").arg(QString::number(used), money(worth)) : QString::number(used));
    if (bill.walletUsed > 0)
        all.ofBill.emplace_back(QStringLiteral("Paid from wallet"), money(bill.walletUsed));
    if (hasPoints) {
        all.now.emplace_back(QStringLiteral("Points balance"), QString::number(points));
        // Points have a worth only while they can be redeemed: 120 points at 100 paise each show
        // as 12000 paise.
        if (points > 0 && settings.on && settings.pointsOn)
            all.now.emplace_back(QStringLiteral("Worth"), money(points * settings.pointValue));
    }
    if (hasWallet)
        all.now.emplace_back(QStringLiteral("Wallet balance"), money(wallet));
    return all;
}
