#pragma once
// What a delivery app keeps of an order, and what it pays out to the restaurant.
#include "features/billing/bill_models.h"

struct PlatformFees {
    qint64 orderValue = 0;                   // what was ordered, before GST
    qint64 commission = 0, fixed = 0, gateway = 0;
    qint64 gstOnFees = 0;
    qint64 tds = 0;
    qint64 gstKept = 0;                      // the order's own GST, where the app pays it
    qint64 payout = 0;

    PlatformFees &operator+=(const PlatformFees &other);
    bool operator==(const PlatformFees &) const = default;
};

PlatformFees feesOn(const PlatformTerms &terms, const QList<BillLine> &lines, const QList<BillAdjust> &adjusts, qint64 total);
PlatformFees feesOfBill(const Bill &bill);   // none for a bill that no app brought

// One row of the report: the app that sold most comes first.
struct PlatformSummary {
    QString name;
    qint64 orders = 0, amount = 0;
    PlatformFees fees = {};
    bool operator==(const PlatformSummary &) const = default;
};
QList<PlatformSummary> platformSummaries(const QList<Bill> &bills);
