#pragma once
// What the restaurant buys: an order to a supplier, and once it has come, their bill. All devices share them, on the board "po".
#include "core/json/json.h"

enum class PurchaseStatus { Ordered, Received, Cancelled };
QString purchaseStatusCode(PurchaseStatus status);
QString purchaseStatusLabel(PurchaseStatus status);
PurchaseStatus purchaseStatusFromCode(const QString &code);   // an unknown one is still ordered

struct PurchaseLine {
    QString itemId;
    double qty = 0;                                           // ordered, or received
    std::optional<qint64> unitCost = {};
    QString name = {}, unit = {};                             // as they were then
    std::optional<double> ordered = {};                       // when that isn't what came
    double returned = 0;                                      // went back to the supplier

    qint64 amount() const;
    double missing() const;                                   // of what was ordered
    double kept() const;                                      // and didn't go back

    static std::optional<PurchaseLine> fromJson(const Json &value);
    JsonArray toJson() const;
    bool operator==(const PurchaseLine &) const = default;
};

struct Purchase {
    QString key;
    PurchaseStatus status = PurchaseStatus::Ordered;
    qint64 createdAt = 0;                                     // milliseconds, as all times here
    std::optional<QString> supplierId = {}, supplierName = {};
    QList<PurchaseLine> lines = {};
    std::optional<QString> billNo = {};
    qint64 amount = 0;                                        // as somebody read it off the bill; 0: what the lines come to
    std::optional<QString> paidFrom = {};                     // an account; "pay": owed to the supplier; empty: an older bill that isn't paid
    std::optional<qint64> paidAt = {}, receivedAt = {};
    std::optional<QString> note = {}, byName = {};            // byName: who wrote it last, as the server says
    std::optional<qint64> number = {}, expectedAt = {}, sentAt = {}, dueAt = {};
    std::optional<QString> expenseId = {};                    // what is owed for it, in the ledger
    qint64 paidAgainst = 0, tax = 0;
    std::optional<QString> restOf = {};                       // the order of which this one is what didn't come
    std::optional<QString> unpaidAgain = {};                  // the payment of an older bill that was cancelled last

    qint64 linesTotal() const;
    qint64 total() const { return amount > 0 ? amount : linesTotal(); }
    bool isOpen() const { return status == PurchaseStatus::Ordered; }
    bool isReceived() const { return status == PurchaseStatus::Received; }
    bool onSupplierDues() const { return isReceived() && paidFrom == QLatin1String("pay"); }
    bool legacyUnpaid() const { return isReceived() && paidFrom && paidFrom->isEmpty() && total() > 0; }
    bool hasShortfall() const;
    qint64 arrivedAt() const { return receivedAt.value_or(createdAt); }
    bool isOverdue(qint64 now) const;                         // its day is over; whether anything is left to pay is another question
    QList<PurchaseLine> returnable() const;                   // of which something is still here
    bool isCost(const QString &expense) const;                // this expense is what it costs
    QString latePayment() const;                              // of an older bill, as an expense: the same on every device
    QList<PurchaseLine> missingLines() const;                 // what didn't come, to be ordered again
    QString title() const;                                    // "Green Farms", "Bill 204"
    QString poLabel() const;                                  // "PO-7 rest"; empty without a number

    static Purchase fromData(const QString &key, const JsonObject &data);   // lenient
    JsonObject toData() const;
    bool operator==(const Purchase &) const = default;
};

// What one device changed of it, made on what another has made of it meanwhile. Payments and returns add up.
Purchase withChanges(const Purchase &stored, const Purchase &before, const Purchase &after);

// Others may have changed the order since somebody who receives it looked at it as `before`. What they wanted more of is short on the
// bill, too, and given back.
QList<PurchaseLine> takeOrderedSince(Purchase &received, const Purchase &order, const Purchase &before);

// What didn't come and isn't on the order of the rest either.
QList<PurchaseLine> shortOf(const Purchase &bill, const QList<Purchase> &purchases);

// Of what it brings ("stock") and costs ("bill", "paid"): the same on every device, so that it is booked once.
QString deliveryEntryId(const QString &purchaseKey, const char *entry);
qint64 nextPoNumber(const QList<Purchase> &purchases);
