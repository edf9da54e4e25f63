#pragma once
// The running order of a table with guests: what went to the kitchen, what waits, what was billed and printed already.
// Read from the "run" documents; those change only by table operations. Times are seconds since 1970.
#include "features/billing/bill_math.h"
#include "features/billing/bill_models.h"
#include <QHash>
#include <QSet>
#include <variant>

enum class LineStatus { Queued, Cooking, Ready, Served };   // in the kitchen
int lineStatusCode(LineStatus status);
QString lineStatusLabel(LineStatus status);

struct Kot {
    qint64 no = 0;                           // of its business day
    qint64 at = 0;
    Actor by = {};
    QList<BillLine> lines = {};
    std::optional<QString> note = {};
    bool addedToBill = false;                // never went to the kitchen
    bool fromQr = false;                     // ordered by the guest
    bool takeaway = false;
    bool operator==(const Kot &) const = default;
};

struct HeldItems {                           // saved for later
    QString hid;
    qint64 at = 0;
    Actor by = {};
    QList<BillLine> lines = {};
    std::optional<QString> note = {};
    bool operator==(const HeldItems &) const = default;
};

struct PartBill {
    QString billId, billNo;
    QHash<QString, double> qty = {};         // by line id
    bool operator==(const PartBill &) const = default;
};

struct PrintedBill {                         // and not paid yet
    QString billId, billNo;
    qint64 total = 0, at = 0;
    // As the stored bill has it:
    BillStatus status = BillStatus::Unpaid;
    bool isPaidInPart = false;               // another device has billed some of it, too
    std::optional<QString> customerId = {};  // empty: it has none; nothing: the bill isn't on this device
    bool isCancelled() const { return status == BillStatus::Voided; }
    bool isPaid() const { return status == BillStatus::Paid || status == BillStatus::Credit; }   // what frees the table hasn't come
    bool operator==(const PrintedBill &) const = default;
};

struct RunOrder {
    qint64 no = 0;                           // when it was opened, and by this number operations name it
    Actor by = {};
    QList<Kot> kots = {};
    std::optional<QString> note = {};
    std::optional<BillCustomer> customer = {};
    QStringList joined = {};                 // tables merged into this one
    QList<PartBill> parts = {};
    std::optional<PrintedBill> printed = {};
    QList<HeldItems> held = {};
    QSet<qint64> printedKots = {};           // whose tickets have printed
    std::optional<QList<qint64>> billedKots = {};   // that the printed bill covered; older orders have no record of it
    QHash<QString, LineStatus> statuses = {};

    static std::optional<RunOrder> fromJson(const Json &value);

    qint64 opened() const { return no; }
    QList<BillLine> unbilledLines() const;   // less what part bills have taken
    bool hasUnbilled(const QList<BillLine> &lines) const;        // all of them; what was billed or taken off is gone
    QList<qint64> kotNos() const;            // ascending
    bool hasBill() const { return printed && !printed->isCancelled(); }      // paid or not
    bool isBilled() const { return printed && printed->status == BillStatus::Unpaid; }   // its guests have a bill to pay
    bool kotsAfterPrint() const;
    QList<BillLine> stillDue(QList<BillLine> printedLines) const;            // of that bill: other devices may have billed some, too
    bool hasOtherCustomer() const;           // than the printed bill, which would be paid by the wrong person
    bool canSettle() const;                  // the printed bill, as it is
    qint64 currentTotal(Rounding rounding) const;    // now due
    qint64 expectedTotal(Rounding rounding) const;   // of the unbilled lines, without discounts and charges
    qint64 unbilledAmount() const;           // the same without tax and rounding
    qint64 itemCount() const;                // a weighed line is one item
    LineStatus statusOf(const QString &lineId) const { return statuses.value(lineId, LineStatus::Queued); }
    bool operator==(const RunOrder &) const = default;

private:
    QList<Kot> kotsSincePrint() const;
};

std::optional<QString> joinedNotes(const std::optional<QString> &ofKot, const std::optional<QString> &ofOrder);   // for the kitchen

// Which of them a list of KOT numbers covers. A number can occur twice: it covers the older KOT first.
std::vector<bool> coveredKots(const QList<Kot> &kots, const QList<qint64> &numbers);
QList<Kot> kotsNotBilled(const QList<Kot> &kots, const QList<qint64> &numbers);

struct RunningTable {
    RunOrder order;
    bool operator==(const RunningTable &) const = default;
};
struct JoinedTable {
    QString to;                              // the main table, which has the order
    bool operator==(const JoinedTable &) const = default;
};
using TableState = std::variant<RunningTable, JoinedTable>;
using TableStates = QHash<QString, TableState>;   // by table id; a free table has none

TableStates tableStates(const JsonObject &runDocuments);
