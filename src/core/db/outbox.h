#pragma once
// Changes that wait for the server. Each is queued in the transaction that writes the document it describes.
#include "core/db/tx.h"
#include <QStringList>
#include <optional>
#include <vector>

struct OutboxRow {
    QString id;            // a UUID made by the caller
    QString restaurantId;
    QString kind;          // "settings", "order", "menu", "stock" or "money"
    QString docId, op;     // docId: also the id of another change with which this one goes; see below
    std::string data;      // the change as JSON
    qint64 createdAt = 0;  // milliseconds; strictly rising within a restaurant
    qint64 attempts = 0;

    bool operator==(const OutboxRow &) const = default;
};

// Raises `createdAt` above every queued change of the restaurant where it isn't yet; returns the row as stored.
OutboxRow addToOutbox(Tx &tx, OutboxRow row);
int setOutboxData(Tx &tx, const QString &id, const std::string &data);
int removeFromOutbox(Tx &tx, const QStringList &ids);
int countAttempt(Tx &tx, const QStringList &ids);

// Oldest first.
std::vector<OutboxRow> pendingChanges(Tx &tx, const std::optional<QString> &restaurantId = {});   // of the settings
#define OUTBOX_BOARD "substr(data, 1, 12)"       // which a change of bills or boards begins with: {"k":"run",
// With a `text` only those that have it: of a long queue the others aren't even read.
std::vector<OutboxRow> pendingChangesOf(Tx &tx, const QString &restaurantId, const QStringList &kinds, const std::string &text = {});
std::vector<OutboxRow> pendingOfBoard(Tx &tx, const QString &restaurantId, const QString &board);   // of bills that wait by the hundred none is read
std::vector<OutboxRow> changesAfter(Tx &tx, const QString &restaurantId, const QString &id, int most);   // as they were queued; from the first, when that one has gone
std::vector<OutboxRow> answeredAfter(Tx &tx, const QString &restaurantId, const QString &id, int most);  // the same of those that the server has answered within a day

// What belongs to one act is taken or refused as one: money that is given back goes with the cancellation of its bill, which the
// server may refuse. It isn't sent before that was taken, and is given up with it.
//   queueWith(tx, cancellation, [&] { recordPayment(…); });      all that is queued in there goes with that change
template <class Act>
void queueWith(Tx &tx, const QString &changeId, Act act);
qint64 lastOutboxRow(Tx &tx);
void letGoWithAnother(Tx &tx, const QString &changeId, const QString &otherId);  // which takes the place of that one
void letGoWith(Tx &tx, const QString &changeId, qint64 after);                    // what was queued after that row

// Both of these leave out what still waits so.
std::vector<OutboxRow> oldestChangesOf(Tx &tx, const QString &restaurantId, const QString &kind, int most);
qint64 pendingCountOf(Tx &tx, const QString &restaurantId, const QString &kind);
QStringList refuseWhatGoesWith(Tx &tx, const QString &changeId);                  // gives the changes of orders that are gone with it
std::vector<OutboxRow> refusedWithOthers(Tx &tx, const QString &restaurantId);    // for those who know what else to undo
bool hasChangesOfData(Tx &tx, const QString &restaurantId);                       // of stock or money, also those that wait
bool hasFreedChanges(Tx &tx, const QString &restaurantId);                        // of stock or money, whose other change was answered
std::vector<OutboxRow> waitingOrderChanges(Tx &tx, const QString &restaurantId);  // for others of their kind

qint64 pendingChangeCount(Tx &tx);                                // of all restaurants
qint64 unsyncedCount(Tx &tx, const QString &restaurantId);        // a bill that is queued counts once
Topics unsyncedCountTopics(const QString &restaurantId);

std::string outboxTopic(const QString &restaurantId, const QString &kind = {});       // of a board, or "settings", "menu", "stock", "money"

template <class Act>
void queueWith(Tx &tx, const QString &changeId, Act act)
{
    const qint64 last = lastOutboxRow(tx);
    act();
    letGoWith(tx, changeId, last);
}
