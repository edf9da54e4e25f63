#pragma once
// The discounts and charges that a cashier puts on a bill by hand. The dialogs of all user interfaces share these rules.
#include "features/account/account.h"
#include "features/billing/bill_line.h"

// What the restaurant keeps ready; a charge that comes by itself is not among them.
QList<BillAdjust> adjustPresets(const Restaurant &restaurant, AdjustSource source);
QString adjustPresetText(const BillAdjust &preset, const QString &symbol);   // "Packing · ₹20"
BillAdjust serviceCharge(int percent);

struct TypedAdjust {
    std::optional<BillAdjust> adjust = {};
    QString error = {};                      // why there is none
    bool operator==(const TypedAdjust &) const = default;
};
TypedAdjust adjustFrom(AdjustSource source, const QString &label, bool percent, const QString &value);
