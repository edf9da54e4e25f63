#pragma once
// A restaurant's menu, stock and money on their way between its devices, without the server.
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"

LanItem dataItem(const OutboxRow &change, const QString &device);

// Applies what is new, and hears what the server has answered. True when something may be counted twice now: the next exchange, which
// should come soon, brings those records whole.
bool takeDataItems(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const std::vector<LanItem> &items);
