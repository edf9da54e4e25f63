#pragma once
// A saved bill of any order type, and the compact JSON in which all devices of a restaurant store and exchange it.
// Times are whole seconds since 1970, as they are stored.
#include "core/money/money.h"
#include "features/billing/bill_line.h"
#include "features/billing/delivery_platforms.h"
#include "features/billing/tips.h"
#include "features/billing/order_type.h"
#include <QMap>

enum class BillStatus { Open, Unpaid, Paid, Credit, Voided };   // Credit: paid, in part from the customer's credit
QString billStatusCode(BillStatus status);
BillStatus billStatusFromCode(const QString &code);

struct Payment {
    QString account;                         // a money account
    qint64 amount = 0;

    static std::optional<Payment> fromJson(const Json &value);
    JsonArray toJson() const;
    bool operator==(const Payment &) const = default;
};
using Payments = QList<Payment>;

// The customer as known when the bill was made.
struct BillCustomer {
    QString id, name;
    std::optional<QString> phone = {}, address = {};

    static std::optional<BillCustomer> fromJson(const Json *value);
    JsonArray toJson() const;
    bool operator==(const BillCustomer &) const = default;
};

// One saved edit. Each change is a list that begins with a code: see bill_edits.h.
struct BillEdit {
    qint64 at = 0;
    std::optional<Actor> actor = {};
    QList<JsonArray> changes = {};

    static std::optional<BillEdit> fromJson(const Json &value);
    JsonArray toJson() const;
    bool operator==(const BillEdit &) const = default;
};

struct BillPoints {
    qint64 earned = 0, used = 0;
    bool operator==(const BillPoints &) const = default;
};

// What the server has counted of a bill's points, in the balance of this customer.
struct CountedPoints {
    QString customerId;
    BillPoints points = {};

    static std::optional<CountedPoints> fromJson(const Json *value);
    JsonArray toJson() const { return {jsonText(customerId), points.earned, points.used}; }
    bool operator==(const CountedPoints &) const = default;
};

struct OnlinePayment {
    QString id;
    qint64 amount = 0;
    QString provider, account;

    static std::optional<OnlinePayment> fromJson(const Json &value);
    JsonArray toJson() const;
    bool operator==(const OnlinePayment &) const = default;
};

struct BillSummary {
    qint64 average = 0, count = 0, sum = 0;
    bool operator==(const BillSummary &) const = default;
};

struct Bill {
    QString id;
    QString number;                          // of the invoice, as printed
    QString seriesLetter;
    qint64 seriesNo = 0;
    OrderType type = OrderType::Billing;
    qint64 businessDay = 0;                  // yyyymmdd
    qint64 createdAt = 0;
    std::optional<qint64> savedAt = {};      // when it was saved or settled last; an edit leaves it
    BillStatus status = BillStatus::Paid;
    std::optional<qint64> token = {};
    std::optional<QString> note = {};
    QList<BillLine> lines = {};
    QList<BillAdjust> adjusts = {};
    Payments payments = {};
    std::optional<qint64> cashReceived = {}; // what the guest handed over
    std::optional<QString> takenAt = {};     // the letter of the till that was paid, if another one had made the bill
    std::optional<BillCustomer> customer = {};
    qint64 total = 0, roundOff = 0;
    QMap<QString, double> stockUse = {};     // stock item to quantity
    std::optional<QString> tableLabel = {}, tableId = {};
    std::optional<Actor> servedBy = {};      // who opened the table's order
    QList<qint64> kotNos = {};
    bool partBill = false;                   // of a table whose order runs on
    std::optional<BillPoints> loyalty = {};
    qint64 walletUsed = 0;                   // of the credit payment, what the customer's advance covered
    std::optional<BillPlatform> platform = {};
    std::optional<BillTip> tip = {};
    QList<BillEdit> edits = {};              // the oldest first
    QList<OnlinePayment> onlinePayments = {};
    std::optional<QString> heldCartId = {};  // the saved cart that it was
    std::optional<QString> webOrderId = {};  // a guest's, from the website

    // Others write these into the stored bill; toData leaves them out.
    std::optional<Actor> billedBy = {};
    qint64 editCount = 0;
    std::optional<qint64> editedAt = {};
    std::optional<Actor> editedBy = {};
    std::optional<qint64> voidedAt = {};
    std::optional<Actor> voidedBy = {};
    std::optional<QString> voidReason = {};

    // Of the stored document.
    qint64 seq = 0;                          // the server's sequence number; 0: not there yet
    bool pending = false;
    std::optional<CountedPoints> counted = {};   // nothing: the server doesn't have it as paid

    // Nothing when the data is no bill. Throws JsonProblem when a member is of the wrong kind.
    static std::optional<Bill> fromData(const QString &id, const JsonObject &data, qint64 seq, bool pending = false);
    // Of a stored document. Nothing when it can't be read either: one bad bill costs no list.
    static std::optional<Bill> fromStored(const QString &id, const JsonObject &data, qint64 seq);
    JsonObject toData() const;
    // What the server has added to the stored bill outlives that it is written anew.
    static JsonObject keepServerMembers(JsonObject data, const JsonObject &stored);

    bool isSettled() const { return status == BillStatus::Paid || status == BillStatus::Credit; }
    const QString &till() const { return takenAt ? *takenAt : seriesLetter; }       // whose drawer has its cash
    qsizetype itemCount() const { return lines.size(); }
    double qtyCount() const;
    Payments moneyIn() const;                // what came in on each account, the tip included
    QString typeLabel() const;               // "Dine-in", or the delivery app's

    Bill settledWith(Payments taken, qint64 at, std::optional<qint64> cash, std::optional<BillTip> withTip) const;
    Bill withLoyalty(std::optional<BillPoints> points, qint64 fromWallet) const;
    bool operator==(const Bill &) const = default;
};

Payments paymentsWith(Payments payments, const Payment &more);   // on an account that is among them, in one sum
Payments paymentsWithTip(Payments payments, const std::optional<BillTip> &tip);
BillStatus settledBy(const Payments &payments);

BillSummary summarise(const auto &bills)             // cancelled ones don't count
{
    BillSummary summary;
    for (const Bill &bill : bills) {
        if (bill.status == BillStatus::Voided)
            continue;
        ++summary.count;
        summary.sum += bill.total;
    }
    summary.average = shareOf(summary.sum, 1, double(summary.count));
    return summary;
}
