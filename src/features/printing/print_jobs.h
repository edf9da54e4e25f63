#pragma once
// What is printed, on its way to the device that prints it, and how much of it is on paper there.
#include "core/db/tx.h"
#include "features/printing/bill_ticket.h"
#include "features/printing/kot_ticket.h"

constexpr qint64 longestPrintWait = 2 * 3'600'000;     // milliseconds; then nobody waits for a job any more
constexpr int printsWithin = 20'000;                   // else whoever sent it is told to do without

enum class PrintJobType { Bill, Kot };

// One slip on the board of print jobs.
struct PrintJob {
    QString id = {};
    PrintJobType type = PrintJobType::Kot;
    QString to = {};                         // the device that prints it
    qint64 at = 0;                           // when it was sent; milliseconds, as all times here
    std::optional<QString> by = {};          // the name of who sent it
    JsonObject payload = {};                 // the slip as it was sent: see below
    std::optional<KotSlip> kot = {};         // it as it is now; nothing for a bill, and for what can't be read
    std::optional<QString> tableId = {};     // where the guests of the KOT sit
    std::optional<QStringList> missing = {}; // some of the KOT has printed, and these of its lines have not …
    bool needsMaster = true;                 // … nor has the master KOT
    std::optional<qint64> printedAt = {};    // all of it
    std::optional<QString> printedBy = {};   // the station's name
    JsonObject others = {};                  // what else its document says
    bool isLate = false;                     // whoever sent it has heard that it waits

    static std::optional<PrintJob> fromDoc(const QString &id, const Json &value);
    JsonObject toDoc() const;

    QString label() const;                   // "KOT #12", "Bill A-7"
    bool isWantedAgain() const { return kot ? kot->reprint : type == PrintJobType::Bill; }
    bool isOnPaper(const BillLine &line) const { return printedAt || (missing && !missing->contains(line.id)); }
    QList<BillLine> linesOnPaper() const;    // for the kitchen to make: none of what cancels them
    KotPrint notOnPaper() const;
    bool operator==(const PrintJob &) const = default;
};
QList<PrintJob> printJobs(Tx &tx, const QString &restaurantId, qint64 within = longestPrintWait);   // the oldest first

// `stored`: the bill as it is stored; where it isn't, its own data go.
JsonObject billJobPayload(const BillSlip &slip, JsonObject stored = {});
JsonObject kotJobPayload(const KotSlip &kot, const std::optional<QString> &tableId = {});

// Nothing for what can't be read.
std::optional<BillSlip> billFromPayload(const JsonObject &payload);
std::optional<KotSlip> kotFromPayload(const JsonObject &payload);

// What somebody has to do in place of a slip that doesn't print. `lines`: those of it that the kitchen hasn't heard of.
QString tellKitchen(const KotSlip &kot, const QList<BillLine> &lines);
QString kitchenNews(const KotSlip &kot, const QList<BillLine> &lines);      // "KOT #4 without 1 Naan"

QString toldKey(const QString &jobId);       // beside a job on its board: somebody was asked to tell the kitchen
