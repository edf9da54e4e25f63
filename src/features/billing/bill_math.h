#pragma once
// The one rule for what a bill comes to: lines, discounts, charges, tax and rounding.
#include "features/billing/bill_line.h"
#include <vector>

enum class Rounding { Off, Nearest, Up, Down };   // to whole rupees
QString roundingCode(Rounding rounding);
QString roundingLabel(Rounding rounding);
Rounding roundingFromCode(const QString &code);   // Nearest for what is no code

struct TaxAtRate {
    double rate = 0;
    qint64 amount = 0;
    bool operator==(const TaxAtRate &) const = default;
};

struct BillTotals {
    qint64 subtotal = 0;                     // of all lines, tax that prices contain included
    qint64 discount = 0;                     // offers, discounts and points
    qint64 charges = 0;
    std::vector<TaxAtRate> taxByRate = {};   // what comes on top, in the order in which the lines name the rates
    qint64 roundOff = 0;                     // total minus what it was before rounding
    qint64 total = 0;
    std::vector<qint64> adjustAmounts = {};  // of each adjustment, in their order

    qint64 tax() const;
    bool operator==(const BillTotals &) const = default;
};

BillTotals computeTotals(const QList<BillLine> &lines, const QList<BillAdjust> &adjusts, Rounding rounding = Rounding::Nearest);
