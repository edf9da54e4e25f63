#pragma once
// Boards are what all devices of a restaurant show alike: print jobs, bookings, shifts … Nobody edits their documents in
// place. Changes are queued, the server applies them, and until it has answered each device shows them laid over.
#include "core/db/app_database.h"
#include "core/db/docs.h"
#include "core/providers.h"
#include "features/orders/order_changes.h"

using Board = JsonObject;   // document id to document, in the order in which they are stored

Board storedBoard(Tx &tx, const QString &restaurantId, const QString &kind);   // as the server has it
Board boardNow(Tx &tx, const QString &restaurantId, const QString &kind);
// Only what is of then or later, and what pending changes speak of: for boards that docsFrom knows.
Board boardFrom(Tx &tx, const QString &restaurantId, const QString &kind, qint64 milliseconds);
JsonObject boardDocNow(Tx &tx, const QString &restaurantId, const QString &kind, const QString &id);   // empty: there is none
void applyBoardChange(Board &board, const JsonObject &change);   // that this or another device has queued
std::shared_ptr<Live<Board>> boardProvider(Providers &providers, const QString &restaurantId, const QString &kind);

// A live value made of one board and its pending changes, by `view(tx, restaurantId)`, and of `more` if it reads more.
template <class View>
auto liveBoard(Providers &providers, const QString &restaurantId, const QString &kind, View view, Topics more = {})
{
    using Value = std::invoke_result_t<View, Tx &, const QString &>;
    const auto query = [view, restaurantId](Tx &tx) { return view(tx, restaurantId); };
    more.insert({docsTopic(restaurantId, kind), outboxTopic(restaurantId, kind), ordersOverlay().topic(restaurantId)});
    const auto watch = [&] { return providers.get<AppDatabase>()->watch(more, query); };
    return providers.live<Value>("board/" + restaurantId + '/' + kind, watch);
}
