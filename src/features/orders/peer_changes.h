#pragma once
// Bills and boards on their way between the devices of a restaurant, without the server.
#include "core/db/lan_item.h"
#include "core/db/outbox.h"

std::optional<LanItem> orderItem(const OutboxRow &change, const QString &device);   // nothing for what only the server may hear
void takeOrderItems(Tx &tx, const QString &restaurantId, const std::vector<LanItem> &items);
void forgetUnwanted(Tx &tx, const QString &restaurantId, qint64 heardBy);        // what the server didn't take from here, nor from their device since

// The server's bills don't have what others have changed since and not sent, as it says itself: puts that over them again.
void layPeersOver(Tx &tx, const QString &restaurantId);
