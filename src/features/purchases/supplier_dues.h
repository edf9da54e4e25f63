#pragma once
// What is owed to a supplier: on which bills, since when, and how much tax is held back when they are paid.
#include "features/data/supplier.h"
#include "features/purchases/purchase.h"
#include <array>

struct Restaurant;

struct OpenBill {
    Purchase bill;
    qint64 left = 0;                                 // paise still to be paid
    bool operator==(const OpenBill &) const = default;
};

struct SupplierDues {
    QList<OpenBill> bills = {};                      // the oldest first
    qint64 untied = 0;                               // owed for what no bill here explains

    qint64 overdue(qint64 now) const;                // milliseconds; a bill that is due today isn't late yet
    qint64 leftOn(const QString &purchaseKey) const;
    bool operator==(const SupplierDues &) const = default;
};
SupplierDues billDues(const Supplier &supplier, const QList<Purchase> &purchases);
qint64 dueDate(qint64 received, qint64 termsDays);   // the midnight with which its day begins

// Owed for up to 30, 60 and 90 days, and for longer. What no bill explains counts as the oldest.
std::array<qint64, 4> duesAgeing(const SupplierDues &dues, qint64 now);

// Which bills a payment settles: first goes what no bill explains, then the oldest bill.
QList<OpenBill> allocatePayment(const SupplierDues &dues, qint64 paise);

QString termsLabel(const Supplier &supplier);        // "Net 15", "On receipt"
bool tdsOn(const Restaurant &restaurant);
QString tdsRateText(qint64 rate);                    // of hundredths of a percent: "1.5 %"
qint64 tdsOnPayment(qint64 paise, qint64 rate, const Purchase *bill = nullptr);   // in whole rupees, on the value before GST
