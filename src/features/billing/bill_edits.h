#pragma once
// Who changed what on a saved bill: what an edit changed, told in a line each, and how much of it a bill keeps.
#include "features/billing/bill_math.h"
#include "features/billing/bill_models.h"

// Each change is a list that begins with a code, as bills store it. None when the edit changed nothing.
QList<JsonArray> billChanges(const Bill &before, const Bill &after);

// The newest edits, as many as a bill can carry.
QList<BillEdit> keptEdits(QList<BillEdit> edits);

// What an edit tells of how its bill is paid.
struct PaymentChange {
    Payments before, after;
    bool isCorrection = false;               // nothing was due either way: it had been written down wrongly, and no money moves

    qint64 cash() const;                     // that came in; below 0: it went out
};
std::optional<PaymentChange> paymentChange(const BillEdit &edit);

// Given back in cash of what came in by UPI, below 0, or the other way round: the payments of a bill say what is left of those.
qint64 cashBeside(const Bill &bill);

// Of the entry in the ledger that tells what an edit has given back in another way than it came in.
QString idOfMoves(const QString &billId, const BillEdit &edit);

// An edited bill is rounded as it was, whatever the settings say by now. No bill names its rounding: it is what gives its total.
Rounding roundingOf(const Bill &bill, Rounding now);

enum class ChangeKind { Added, Changed, Removed };

struct ChangeText {
    ChangeKind kind = ChangeKind::Changed;
    QString title;
    std::optional<QString> detail = {};
    bool operator==(const ChangeText &) const = default;
};

using AccountName = std::function<QString(const QString &accountId)>;
using MoneyText = std::function<QString(qint64 paise)>;
ChangeText describeChange(const JsonArray &change, const AccountName &accountName, const MoneyText &money);
