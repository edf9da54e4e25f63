#pragma once
// Stock on its way from one outlet to another. The server holds it and moves the stock; what came short stays written down on it.
#include "features/outlets/outlet.h"
#include <QList>

struct TransferLine {
    QString itemId, name = {}, unit = {};    // as the source keeps it
    std::optional<double> asked = {}, sent = {}, received = {};  // nothing isn't 0: nobody has said it yet
    std::optional<qint64> price = {};        // of one, which becomes its cost where it arrives
    std::optional<QString> target = {};      // the destination's item that took it

    static std::optional<TransferLine> fromJson(const Json &value);   // throws JsonProblem
    JsonArray toJson() const;
    double shortfall() const;                // below 0: more came than was sent
    bool operator==(const TransferLine &) const = default;
};

enum class TransferStatus { Requested, Sent, Received, Cancelled };
QString transferStatusLabel(TransferStatus status);          // "In transit"

struct TransferStep {                        // who took it, and when
    QString by;
    qint64 at = 0;                           // milliseconds, as all times here

    bool operator==(const TransferStep &) const = default;
};

struct Transfer {
    QString id;
    QString source = {}, destination = {};   // outlets
    qint64 number = 0;
    TransferStatus status = TransferStatus::Cancelled;
    QList<TransferLine> lines = {};
    qint64 createdAt = 0, changedAt = 0;
    double markup = 0;                       // percent on the source's cost
    std::optional<QString> note = {}, arrivalNote = {}, reason = {};     // reason: why it was cancelled
    std::optional<TransferStep> requested = {}, sent = {}, received = {}, cancelled = {};

    static std::optional<Transfer> fromJson(const Json &value);  // throws JsonProblem
    JsonObject toJson() const;
    QString label() const { return QStringLiteral("TR-%1").arg(number); }
    qint64 sentValue() const;
    qint64 receivedValue() const;
    qint64 shortValue() const;               // 0 until it has arrived
    bool operator==(const Transfer &) const = default;
};

// Which paper has to travel with it.
enum class TransferPaper { Challan, TaxInvoice, Unknown };
TransferPaper transferPaper(const std::optional<QString> &gstin, const std::optional<QString> &other);
QString transferNoteText(const Transfer &transfer, const Outlet *source, const Outlet *destination, const QString &symbol);

// How much of the second unit one of the first is: 1000 of "kg" and "g". Nothing where they don't measure the same.
std::optional<double> unitsIn(const QString &unit, const QString &other);
