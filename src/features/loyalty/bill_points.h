#pragma once
// Points on carts and bills: the adjustment that redeems them, and what a saved bill earned.
#include "features/billing/bill_models.h"
#include "features/loyalty/loyalty_settings.h"

// The bill with its points and with what the customer's advance before it covered. Once `replaced` was paid, its points stay, and change
// in proportion to the sum that earns them.
Bill withBillLoyalty(const Restaurant &restaurant, const Bill &bill, qint64 advance, const std::optional<Bill> &replaced = {});
qint64 creditPart(const Payments &payments);

qint64 pointsUsed(const QList<BillAdjust> &adjusts);
BillAdjust pointsAdjust(const LoyaltySettings &settings, qint64 points);
QList<BillAdjust> withPointsLine(QList<BillAdjust> adjusts, const std::optional<BillAdjust> &points);   // in place of any other, at the end

// Points that pay for a bill with less on it than before: as many as it holds, whatever the settings allow by now.
QList<BillAdjust> withPointsThatFit(const QList<BillLine> &lines, const QList<BillAdjust> &adjusts);

// What points may pay for: the bill after offers and discounts, before charges and tax.
qint64 leftBeforePoints(const QList<BillLine> &lines, const QList<BillAdjust> &adjusts);
// Lowers redeemed points to what a changed cart still allows. The customer has `points`.
QList<BillAdjust> clampPoints(const LoyaltySettings &settings, const QList<BillLine> &lines, const QList<BillAdjust> &adjusts, qint64 points);
