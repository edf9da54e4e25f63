#pragma once
// Guests may be moved on one device while another, which is cut off from it, takes their money or cooks for them: all that follows them.
#include "core/db/outbox.h"
#include "features/billing/bill_line.h"

bool isBilling(const JsonObject &operation);     // of a table

bool isPaidSince(Tx &tx, const QString &restaurantId, const JsonObject &operation);     // the bill that it says was printed

// What that operation says of the table at which its guests sit by now, alone or among others, as far as the server's documents are
// here; nothing when they have left.
std::optional<JsonObject> afterItsGuests(Tx &tx, const QString &restaurantId, const JsonObject &operation);

// How KOTs and saved items that wait name the order they belong to, after the lines that it had then.
QString guestsKey(qint64 order, const QString &openedBy);

// What has waited for the line goes to where those guests sit by now for whom it is: KOTs, saved items, a note, how far the kitchen is with their
// dishes. Gives KOTs and saved items whose guests have left: whoever sits there now mustn't pay for them.
std::vector<OutboxRow> followGuests(Tx &tx, const QString &restaurantId);

// The ids of all that a table's guests have ordered, or saved for later. What ends their order names them, and the bills that some have paid
// for themselves.
JsonArray orderedLines(const JsonObject &order);

// Orders that were ended here while others did something to them, too.
struct EndedUnseen {
    OutboxRow ending;
    QString table = {};                      // where they sit
    QList<BillLine> ordered = {};            // since then; none: they have paid and left
    JsonArray saved = {};                    // what of it was saved for later, where nothing else keeps the table
    QList<BillLine> dueAgain = {};           // of a split bill that was cancelled since
    bool isBilled = false;                   // all the rest was paid with one bill: no other can follow
};
std::vector<EndedUnseen> endedUnseen(Tx &tx, const QString &restaurantId);
