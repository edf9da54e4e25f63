#pragma once
// A restaurant's menu, stock and money on their way between its devices, without the server.
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"
#include "features/data/money_models.h"
#include <QHash>

LanOverlay dataOverlay();
QList<MoneyTxn> peerTxnsNow(Tx &tx, const QString &restaurantId);    // what others have entered and the server's ledger doesn't show yet

LanItem dataItem(const OutboxRow &change, const QString &device);

// Applies what is new, and hears what the server has answered. True when something may be counted twice now: the next exchange, which
// should come soon, brings those records whole.
bool takeDataItems(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const std::vector<LanItem> &items);

// What others have done that the server hasn't heard of yet. An operation that builds on it waits: one that uses what they have made, that
// replaces what they have changed, or that belongs to a bill of theirs.
class AwaitedChanges {
public:
    AwaitedChanges(Tx &tx, const LanOverlay &overlay, const QString &restaurantId);

    bool concern(const JsonObject &operation) const;
    void add(const QString &id, const JsonObject &operation);    // which waits, too

private:
    using Times = QHash<QString, qint64>;                        // since when, by id
    static void add(Times &times, const QString &id, qint64 at);

    Times m_new, m_replaced;
};

// What everybody who bills may do: the money and stock of bills that the server has, and new customers. Whoever sold them may have sent
// neither, or can't say so any more: after a while any device sends them, and the server takes each once.
std::vector<OutboxRow> soldByOthers(Tx &tx, const QString &restaurantId, int most);

// The server has a new version of a record that another device's operation changes: perhaps it has that, too. It surely has what changes
// nothing any more; for the rest the history is looked up again.
void mayBeThere(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const QString &id, bool changesNothing);

// Anything else that moved money or stock stands in the server's history once it is there. Gives the call that reads the next page to
// look at; nothing while each was looked for a short time ago.
std::optional<QString> historyToRead(Tx &tx, const QString &restaurantId);
// Says whether something was laid over it; the next exchange brings those records whole.
bool forgetInHistory(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const JsonObject &page);
