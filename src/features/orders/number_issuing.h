#pragma once
// The numbers that a till gives out, each once: of invoices, of tokens and of KOTs. They are taken within the transaction
// that uses them, so nothing that fails leaves a gap.
#include "core/clock.h"
#include "features/billing/bill_numbers.h"

struct Bill;
struct Restaurant;

// All that makes a new bill one of its own: its id, its number and token, its time and business day.
void identify(Tx &tx, const Restaurant &restaurant, const QDateTime &now, Bill &bill);

// From the series that the server gave this device. Throws ValidationException as long as it has none.
InvoiceNumber takeNumber(Tx &tx, const QString &restaurantId, const NumberFormat &format, const QDateTime &time);
std::optional<QString> seriesLetter(Tx &tx, const QString &restaurantId);

// Begin at 1 each business day, above every number that this device has seen of the day.
qint64 takeToken(Tx &tx, const QString &restaurantId, qint64 day);
// `known`: the KOTs of the same order. One that runs for days gets no number twice: the kitchen knows its dishes by them.
// `isShared`: other devices hear of the KOT. Else tills take turns with its numbers, or the kitchen would call two guests by one.
qint64 takeKot(Tx &tx, const QString &restaurantId, qint64 day, const QList<qint64> &known = {}, bool isShared = true);

// What the server says of the numbers: the series of this device, with the last one in it that it knows, and the last KOT of
// a day, [day, number].
void takeSeries(Tx &tx, const QString &restaurantId, const QString &letter, qint64 last);
void serverKotIs(Tx &tx, const QString &restaurantId, const JsonArray &counter);

// Bills that came from the server. This till may have made them, and know nothing of it after its data came back from a backup.
struct NumberedBill {
    QString letter;
    qint64 number = 0, createdAt = 0;        // seconds

    static std::optional<NumberedBill> in(const JsonObject &bill);
    QDateTime time() const { return QDateTime::fromSecsSinceEpoch(createdAt); }
};
void billsAreThere(Tx &tx, const QString &restaurantId, const std::vector<NumberedBill> &bills);

// A bill with a token, or with this KOT, was stored, whoever made it.
void tokenIsTaken(Tx &tx, const QString &restaurantId, const JsonObject &bill);
void kotIsTaken(Tx &tx, const QString &restaurantId, qint64 day, qint64 number);
