#pragma once
// Changes of bills and boards: queued for the server here, and told to the restaurant's other devices.
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"
#include "features/account/document_kinds.h"
#include "features/staff/actor.h"
#include <QSet>
#include <map>

struct OrderChange {
    QString kind, op, docId;                 // kind: of DocKind
    JsonObject details = {};                 // what the operation says besides
    std::optional<qint64> at = {};           // milliseconds on the clock that all devices share; nothing: now
};

// Joins the transaction of what it belongs to. Gives the id by which the server answers it.
QString queueOrderChange(Tx &tx, const QString &restaurantId, OrderChange change);

// `command`: an operation of table_operations.h with what it says. Gives the id by which the server answers it.
QString queueTableCommand(Tx &tx, const QString &restaurantId, const QString &tableId, JsonObject command, const Actor &actor);

// In which order the changes of several devices happened: by the clock that they share. Those of one device stay in theirs, even if
// its clock was set back meanwhile.
class SharedTime {
public:
    qint64 of(const JsonObject &change, const std::optional<QString> &device = {});   // nothing: this one

private:
    std::map<std::optional<QString>, qint64> m_latest;
};

// A change that the server has not answered yet, as it was queued.
struct PendingOrderChange {
    JsonObject change;
    bool fromPeer = false;                   // over the local network
    QString id = {};
};
// In the order in which they apply.
std::vector<PendingOrderChange> pendingOrderChanges(Tx &tx, const QString &restaurantId, const QString &kind);

bool isOfBill(const OutboxRow &change);

// Bills that the server can't know as they are here, for a change of them is still queued.
QSet<QString> billsWithPendingChanges(Tx &tx, const QString &restaurantId);
std::optional<qint64> lastPendingChange(Tx &tx, const QString &restaurantId, const QString &billId);    // when that was, on the shared clock

// Of a bill, the last one that waits. What belongs to it may go with it.
QString lastChangeOf(Tx &tx, const QString &restaurantId, const QString &billId);

LanOverlay ordersOverlay();

bool mayBillHere(Tx &tx, const QString &restaurantId);       // the signed-in person; also where their rights aren't known
