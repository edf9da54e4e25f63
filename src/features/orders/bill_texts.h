#pragma once
// What screens, shared bills and pictures of bills tell about a saved bill, in the same words.
#include "features/billing/bill_math.h"
#include "features/billing/bill_models.h"
#include "features/data/money_models.h"

enum class BillTone { Success, Warning, Danger };
struct BillState {
    QString text;                            // "On credit · edited"
    BillTone tone = BillTone::Success;
    bool operator==(const BillState &) const = default;
};
BillState stateOf(const Bill &bill);

QString billTime(qint64 seconds);            // "9:07 PM"
QString billDateTime(qint64 seconds);        // "5 Mar 2025, 9:07 PM"
QString billOrderText(const Bill &bill, const QString &tokenPrefix, const QString &beforeTable = QStringLiteral("Table "));   // "Dine-in · Table T4"
QString lineDetail(const BillLine &line, const QString &price);   // "Full · 2 × ₹310"

QString accountNameIn(const ById<MoneyAccount> &accounts, const QString &id);

using PaiseText = std::function<QString(qint64 paise)>;
struct BillSum {
    QString label, value;
    bool isTotal = false;
    bool operator==(const BillSum &) const = default;
};
// From the subtotal to what is to pay. Where `total` writes amounts in another way than `money`, totals have it.
QList<BillSum> billSums(const Bill &bill, const Restaurant &restaurant, const PaiseText &money, const PaiseText &total);
qint64 savedOn(const Bill &bill);            // by offers, discounts and points

// What came in, the tip included, by the names of the accounts. Credit that the customer had paid in advance is their wallet.
QList<std::pair<QString, qint64>> paymentRows(const Bill &bill, const std::function<QString(const QString &id)> &accountName);
qint64 putOnAccount(const Bill &bill);       // of what it came to: the customer was to pay that later
bool isOwed(const Bill &bill);               // on credit, and their wallet has not paid all of it
std::optional<qint64> changeGiven(const Bill &bill);   // nothing when cash was but a part: the bill doesn't know how much of it

// What whoever cancelled the bill has to do: " · Give back ₹90 by Google Pay". What came by a payment link, the gateway still has.
QString givingBack(const Payments &back, const Bill &bill, const std::function<QString(const QString &id)> &accountName, const PaiseText &money);

// What may be done with a saved bill.
bool canCancelBill(const Restaurant &restaurant, const Bill &bill);    // perhaps with a manager's approval
bool canEditBill(const Restaurant &restaurant, const Bill &bill);
bool canTakePayment(const Restaurant &restaurant, const Bill &bill);
