#pragma once
// A restaurant's menu, stock and money on their way between its devices, without the server.
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"

LanItem dataItem(const OutboxRow &change, const QString &device);

// Applies what is new, and hears what the server has answered. True when something may be counted twice now: the next exchange, which
// should come soon, brings those records whole.
bool takeDataItems(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const std::vector<LanItem> &items);

// Whoever sold something may no longer be on this network, and can't say that the server has it. But the server has had the bill for a
// while, so it has its money and stock, too. Gives the kinds of what was laid over that.
QStringList forgetSold(Tx &tx, const Clock &clock, const LanOverlay &overlay, const QString &restaurantId);

// Anything else that moved money or stock stands in the server's history once it is there. Gives the call that reads the next page to
// look at; nothing while each was looked for a short time ago.
std::optional<QString> historyToRead(Tx &tx, const Clock &clock, const QString &restaurantId);
// Says whether something was laid over it; the next exchange brings those records whole.
bool forgetInHistory(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const JsonObject &page);
