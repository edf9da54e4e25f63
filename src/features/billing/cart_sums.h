#pragma once
// What an open bill shows beside its totals: its taxes one by one, and what an app keeps of it.
#include "features/billing/bill_math.h"
#include "features/billing/cart.h"

struct TaxPart {
    QString label;                           // "CGST 2.5%"
    qint64 amount = 0;
    bool operator==(const TaxPart &) const = default;
};
QList<TaxPart> taxSplit(const BillTotals &totals, bool inIndia);   // the lowest rate first; in India the country and the state get a half each

// Nothing for an order without an app, or without an amount.
std::optional<QString> platformFeesText(const Cart &cart, qint64 total, const QString &symbol);
