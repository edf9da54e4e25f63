// How the repository's bills and boards reach the server, and the server's reach it.
#include "core/async/async.h"
#include "core/db/outbox.h"
#include "core/db/server_clock.h"
#include "core/network/api_client.h"
#include "core/network/paths.h"
#include "core/network/sync_answer.h"
#include "features/orders/live_channel.h"
#include "features/orders/lost_bills.h"
#include "features/orders/older_days.h"
#include "features/orders/order_changes.h"
#include "features/orders/orders_repository.h"
#include "features/orders/orders_sync.h"
#include "features/orders/peer_changes.h"
#include "features/orders/server_docs.h"
#include <set>

static constexpr int mostExchanges = 20;   // of one sync

void OrdersRepository::syncSoon(const QString &restaurantId, int milliseconds)
{
    m_soon.start(restaurantId, milliseconds, [this, restaurantId] { launch("Syncing orders", sync(restaurantId)); });
}

Task<> OrdersRepository::sync(QString restaurantId)
{
    // Holds the repository until the coroutine ends, which may be after its last other owner let
    // go of it.
    const auto self = shared_from_this();
    co_await m_syncs[restaurantId].joinNext(&OrdersRepository::exchangeAll, self, restaurantId);
}

// Each round builds a request in one transaction, sends it after that has ended and stores the
// reply in another, until an outcome is complete. Refused changes are narrowed down: of five where
// the third is bad, all five are refused together, the first two then pass one by one, the third
// is refused alone and given up, and the last two go together again.
Task<> OrdersRepository::exchangeAll(std::shared_ptr<OrdersRepository> self, QString restaurantId)
{
    co_await self->findLostBills(restaurantId);
    OrdersPortion portion{.asksFirst = true, .withPeers = self->m_hostsLan};     // also on the live channel: a line that stalls still looks open
    for (int i = 0; i < mostExchanges; ++i) {
        const auto prepare = [restaurantId, portion](Tx &tx) { return nextOrdersExchange(tx, restaurantId, portion); };
        const OrdersExchange exchange = co_await self->m_database->transaction(prepare);
        const bool hasChanges = exchange.request.contains("changes");
        const SyncAnswer answer = co_await answerTo(self->ask(restaurantId, exchange.request), hasChanges, exchange.sent, self->m_database);
        if (answer.reply) {
            const OrdersOutcome outcome = co_await self->store(restaurantId, exchange, answer);
            const Json *more = memberOf(*answer.reply, "more");
            // Once false it stays so for the rest of this sync, since &= can't set it again.
            portion.asksFirst &= more && *more == true && outcome.getsFurther;      // else nothing would ever be sent
            if (outcome.isComplete)
                co_return;
            continue;
        }
        // One change spoils the whole exchange. It is found by sending them one by one.
        portion.onlyOldest = exchange.sent.size() + size_t(exchange.sentForPeers.size()) > 1;
        // A reply doesn't clear onlyOldest, so the next rounds go on with one change each. The
        // refusal of a single one clears it.
        if (portion.onlyOldest)
            continue;
        if (exchange.sent.empty()) {             // another device's, which may still send it
            const auto leave = [restaurantId, exchange](Tx &tx) {
                ordersOverlay().notThere(tx, restaurantId, exchange.sentForPeers, LanOverlay::unwanted);
            };
            co_await self->m_database->transaction(leave);
            continue;
        }
        // Here the exchange held this one change and none of a peer, so the refusal can't be about
        // another.
        const auto refuse = [change = exchange.sent.front(), message = answer.refusal](Tx &tx) {
            return giveUpOrderChange(tx, change, message);
        };
        self->tell({co_await self->m_database->transaction(refuse)});
        emit self->freedOthers();
    }
    // Reached after mostExchanges rounds without a complete outcome. The rest is left to a new
    // sync, so that whoever waits for this one gets on.
    self->syncSoon(restaurantId, 0);   // what is left
}

Task<> OrdersRepository::findLostBills(QString restaurantId)
{
    const auto self = shared_from_this();
    const auto find = [restaurantId](Tx &tx) { return lostBills(tx, restaurantId); };
    const std::vector<DocRow> lost = co_await m_database->transaction(find);
    // A set, so that bills of one day cost one request: days 0, 12, 12 and 13 load 12 and 13.
    // Bills of day 0 aren't looked up, but are still handed to requeueBills.
    std::set<qint64> days;
    for (const DocRow &bill : lost)
        days.insert(bill.day);
    days.erase(0);
    for (const qint64 day : days) {
        // Just an answer of the server is passed over. If it can't be reached, the exception ends
        // the whole sync before anything is queued anew.
        try {
            co_await loadDay(restaurantId, day);
        } catch (const ApiException &) {   // what the server won't show is sent anew
        }
    }
    if (lost.empty())
        co_return;
    const auto requeue = [restaurantId, lost](Tx &tx) { requeueBills(tx, restaurantId, lost); };
    co_await m_database->transaction(requeue);
}

Task<JsonObject> OrdersRepository::ask(QString restaurantId, JsonObject request)
{
    const auto self = shared_from_this();
    // The local copy keeps the channel alive while its reply is awaited, even if stopLive drops
    // m_live meanwhile. When no reply comes, the same request goes out by HTTP below.
    if (const auto live = m_live; live && live->isOpen() && live->restaurantId() == restaurantId) {
        std::optional<JsonObject> reply = co_await live->request(request);
        m_database->check();
        // An error on the channel becomes the exception that a refused HTTP request would give, so
        // callers handle both ways alike: invalid-input turns into 400, any other code into 500.
        if (const JsonObject *error = reply ? objectAt(*reply, "error") : nullptr) {
            const QString code = textAt(*error, "code").value_or(QStringLiteral("server-error"));
            throw ApiException(code == u"invalid-input" ? 400 : 500, code, textAt(*error, "message").value_or(QStringLiteral("The request was refused.")));
        }
        if (reply)
            co_return *std::move(reply);
    }
    try {
        JsonObject reply = co_await m_api->post(restaurantPath(restaurantId, "/orders/sync"), request);
        setOnline(true);
        co_return reply;
    } catch (const AppException &failure) {
        setOnline(dynamic_cast<const ApiException *>(&failure) != nullptr);        // it has answered
        throw;
    }
}

Task<OrdersOutcome> OrdersRepository::store(QString restaurantId, OrdersExchange exchange, SyncAnswer answer)
{
    const auto self = shared_from_this();
    const auto store = [restaurantId, exchange, answer](Tx &tx) { return storeOrdersReply(tx, restaurantId, exchange, *answer.reply); };
    // The signals follow once the transaction is through, so that a listener finds the reply
    // stored.
    const OrdersOutcome outcome = co_await m_database->transaction(store);
    tell(outcome.refusals);
    tellOfPurchases(restaurantId, *answer.reply);
    for (const QString &message : outcome.billedTwice)
        emit billedTwice(message);
    if (outcome.freesOthers)
        emit freedOthers();
    for (const qint64 day : outcome.daysToLoad) {
        try {
            co_await loadDay(restaurantId, day);
        } catch (const AppException &) {   // the next sync asks again for what is still missing
        }
    }
    co_return outcome;
}

void OrdersRepository::tellOfPurchases(const QString &restaurantId, const JsonObject &from)
{
    const auto isPurchase = [](const Json &doc) { return textAt(membersOf(&doc), "k") == DocKind::purchase; };
    if (std::ranges::any_of(elementsOf(memberOf(from, "docs")), isPurchase))
        emit purchasesCame(restaurantId);
}

void OrdersRepository::tell(const std::vector<OrdersRefusal> &refusals)
{
    for (const OrdersRefusal &refusal : refusals) {
        // confirm and decide open an entry under the change's id before they sync. A refusal goes
        // there, to the one who waits for it, and is neither kept in m_refusals nor signalled.
        if (const auto awaited = m_answers.find(refusal.changeId); awaited != m_answers.end()) {
            awaited->second = refusal.message;
            continue;
        }
        m_refusals << refusal.subject + refusal.message;
        emit refused(m_refusals.back());
    }
}

Task<> OrdersRepository::loadDay(QString restaurantId, qint64 day)
{
    const auto self = shared_from_this();
    // Shared, so that a copy of the function below doesn't copy a whole day's bills.
    const auto reply = std::make_shared<const JsonObject>(co_await m_api->get(restaurantPath(restaurantId, "/orders?day=" + QString::number(day))));
    // The server's documents go in first, and the peers' changes are then laid over what was just
    // stored. The day is noted in the same transaction: if storing fails, the note is undone too
    // and the day still counts as missing.
    const auto store = [restaurantId, day, reply](Tx &tx) {
        recordServerTime(tx, memberOf(*reply, "now"));
        storeServerDocs(tx, restaurantId, memberOf(*reply, "docs"));
        layPeersOver(tx, restaurantId);
        dayIsWhole(tx, restaurantId, int(day));
    };
    co_await m_database->transaction(store);
}
