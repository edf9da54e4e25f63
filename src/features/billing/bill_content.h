#pragma once
// What a person puts on a bill, before it is saved, and what is wrong with it.
#include "features/billing/bill_models.h"

struct BillContent {
    QList<BillLine> lines = {};
    QList<BillAdjust> adjusts = {};
    OrderType type = OrderType::Billing;
    std::optional<QString> note = {};
    std::optional<BillCustomer> customer = {};
    Payments payments = {};
    std::optional<qint64> cashReceived = {};
    std::optional<BillTip> tip = {};
    std::optional<BillPlatform> platform = {};   // only deliveries keep it
    std::optional<QString> heldCartId = {};  // the saved cart that is billed
    std::optional<QString> webOrderId = {};  // the guest's order from the website
};

// Each throws ValidationException with the sentence to show.
void checkLines(const QList<BillLine> &lines);
void checkPaid(const Payments &payments, qint64 total);
std::optional<BillTip> checkedTip(const std::optional<BillTip> &tip, bool isPaidNow, OrderType type);   // as the bill keeps it

Payments nonZero(Payments payments);
Payments negated(Payments payments);
qint64 sumOf(const Payments &payments);
qint64 amountOn(const QString &account, const Payments &payments);
