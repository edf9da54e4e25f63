#pragma once
// Boards are what all devices of a restaurant show alike: print jobs, bookings, shifts … Nobody edits their documents in
// place. Changes are queued, the server applies them, and until it has answered each device shows them laid over.
#include "core/db/docs.h"
#include "core/providers.h"
#include "features/orders/order_changes.h"

using Board = JsonObject;   // document id to document, in the order in which they are stored

Board storedBoard(Tx &tx, const QString &restaurantId, const QString &kind);   // as the server has it
Board boardNow(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &kind);
std::shared_ptr<Live<Board>> boardProvider(Providers &providers, const QString &restaurantId, const QString &kind);

// What a live query on a board and its pending changes names.
Topics boardTopics(const QString &restaurantId, const QString &kind);
