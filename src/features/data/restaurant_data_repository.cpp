/*
 * Keeps a restaurant's data on this device in step with the server. A sync is a run of exchanges:
 * each is put together in one transaction, posted, and its answer stored in another, and after the
 * last the history is searched for what other devices did. Local changes ask for a sync after a
 * quiet moment, and so do items from other devices when something may be counted twice. Pages of
 * the ledger and of stock moves come straight from the server and aren't stored, while older
 * expenses are stored month by month. Coroutines hold a shared pointer to the repository, so it
 * outlives their waits.
 */
#include "features/data/restaurant_data_repository.h"
#include "core/async/async.h"
#include "core/db/key_values.h"
#include "core/db/outbox.h"
#include "core/network/api_client.h"
#include "core/network/paths.h"
#include "core/network/sync_answer.h"
#include "features/data/data_sync.h"
#include "features/data/money_models.h"
#include "features/data/operations.h"
#include "features/data/peer_data.h"
#include "features/data/stock_move.h"

namespace {

constexpr int mostExchanges = 10, quietPeriod = 2000;   // of one sync; milliseconds
constexpr int mostPages = 10;                           // of the history, after one sync

QString monthsKey(const QString &restaurantId)
{
    return "exp.months." + restaurantId;
}

// The months stand in one string, such as "202403,202404". Skipping empty parts makes a missing
// value an empty list and not a list with one empty month.
QStringList loadedExpenseMonths(Tx &tx, const QString &restaurantId)
{
    return getValue(tx, monthsKey(restaurantId)).value_or(QString()).split(',', Qt::SkipEmptyParts);
}

// The time alone wouldn't tell apart entries of the same moment, so the id goes along. The text
// begins with "&": the path before it must already have a query. The id is filled in last, as a
// percent sign in it could be taken for a place marker by a later arg.
QString pageAfter(const std::optional<RestaurantDataRepository::PageEnd> &last)
{
    return last ? QStringLiteral("&before=%1&beforeId=%2").arg(last->at).arg(pathPart(last->id)) : QString();
}

}

RestaurantDataRepository::RestaurantDataRepository(std::shared_ptr<ApiClient> api, std::shared_ptr<SessionDatabase> database, Clock clock)
    : m_api(std::move(api)), m_database(std::move(database)), m_clock(std::move(clock)), m_overlay(dataOverlay())
{
}

std::shared_ptr<RestaurantDataRepository> RestaurantDataRepository::build(Providers &providers)
{
    return std::make_shared<RestaurantDataRepository>(providers.get<ApiClient>(), providers.get<SessionDatabase>(), *providers.get<Clock>());
}

void RestaurantDataRepository::syncSoon(const QString &restaurantId)
{
    m_soon.start(restaurantId, quietPeriod, [this, restaurantId] { launch("Syncing the restaurant's data", sync(restaurantId)); });
}

// This comes to three syncs: one after the quiet period of 2 seconds, and two more whose own quiet
// period begins after 7 and 40 seconds, so at about 9 and 42. The seconds in the key keep these
// waits apart from each other and from that of syncSoon.
void RestaurantDataRepository::syncAfterOthers(const QString &restaurantId)
{
    syncSoon(restaurantId);
    for (const int seconds : {7, 40})
        m_soon.start(restaurantId + ' ' + QString::number(seconds), seconds * 1000, [this, restaurantId] { syncSoon(restaurantId); });
}

Task<> RestaurantDataRepository::fetchDishes(QString restaurantId, QStringList dishIds)
{
    const auto self = shared_from_this();
    // try_emplace starts the time limit only when an id is first seen; later calls find the same
    // one. Limits that have run out stay in the map, so a dish that was given up isn't waited for
    // again while this repository lives.
    const auto isGivenUp = [this](const QString &id) { return m_newDishes.try_emplace(id, newDishWithin).first->second.hasExpired(); };
    // The list is cleared of given-up dishes before the first round, too: when none is left, there
    // is no sync at all.
    for (dishIds.removeIf(isGivenUp); !dishIds.isEmpty(); dishIds.removeIf(isGivenUp)) {
        co_await sync(restaurantId);
        // What counts is the stored menu after the sync: a dish has arrived once its id is a key
        // in "d". Only the missing ones go into the next round.
        const auto findMissing = [restaurantId, dishIds](Tx &tx) {
            const JsonObject menu = storedMenu(tx, restaurantId);
            QStringList missing = dishIds;
            missing.removeIf([&menu](const QString &id) { return groupAt(menu, "d").contains(id.toStdString()); });
            return missing;
        };
        dishIds = co_await m_database->transaction(findMissing);
        if (!dishIds.isEmpty())
            co_await pause(1000);
    }
}

// An exchange under way may have read the queue before the caller's change was in it. Therefore
// this waits for a next run and not for the current one. Each restaurant has its own.
Task<> RestaurantDataRepository::sync(QString restaurantId)
{
    const auto self = shared_from_this();
    co_await m_syncs[restaurantId].joinNext(&RestaurantDataRepository::exchangeAll, self, restaurantId);
}

// Begins with everything but what was replaced, and goes over to everything once the server has no
// more to send. A refused request with several changes switches to one operation at a time. The
// loop ends when an outcome is complete or the rounds are used up. It is static and takes the
// repository as an argument, which keeps it alive for the whole run.
Task<> RestaurantDataRepository::exchangeAll(std::shared_ptr<RestaurantDataRepository> self, QString restaurantId)
{
    Sending sending = Sending::AllButReplaced;
    bool getsFurther = true;
    for (int i = 0; i < mostExchanges; ++i) {
        const auto prepare = [overlay = self->m_overlay, restaurantId, sending](Tx &tx) {
            return nextExchange(tx, overlay, restaurantId, sending);
        };
        const DataExchange exchange = co_await self->m_database->transaction(prepare);
        Task<JsonObject> request = self->m_api->post(restaurantPath(restaurantId, "/sync"), exchange.request);
        // Changes sent on behalf of other devices count as well, since one of them may be what the
        // server refuses.
        const size_t changes = exchange.sent.size() + size_t(exchange.sentForPeers.size());
        const SyncAnswer answer = co_await answerTo(std::move(request), changes > 0, exchange.sent, self->m_database);
        if (answer.reply) {
            const DataOutcome outcome = co_await self->store(restaurantId, exchange, answer.reply);
            // The search of the history is launched on its own, so that whoever waits for the sync
            // doesn't wait for those pages, too.
            if (outcome.isComplete) {
                launch("Looking for what other devices did", readHistory(self, restaurantId));
                co_return;
            }
            // This matters only when the rounds run out: another sync is worth it if the last
            // stored answer took something or announced more. Otherwise the same exchange would be
            // repeated without end.
            getsFurther = !outcome.acked.isEmpty() || outcome.isMoreToCome;
            if (sending == Sending::AllButReplaced && !outcome.isMoreToCome)
                sending = Sending::All;
            continue;
        }
        // One operation spoils the whole request. It is found by sending them one by one.
        sending = changes > 1 ? Sending::OnlyOldest : Sending::All;
        // Say three operations are queued and the second is bad. The first request is refused as a
        // whole, the next sends the oldest alone and succeeds, the third sends the bad one alone.
        // It is refused with a count of 1, so it is given up below and the mode returns to
        // everything, which takes the last one along.
        if (sending == Sending::OnlyOldest)
            continue;
        if (exchange.sent.empty()) {             // another device's, which may still send it
            const auto leave = [overlay = self->m_overlay, restaurantId, exchange](Tx &tx) {
                overlay.notThere(tx, restaurantId, exchange.sentForPeers, LanOverlay::unwanted);
            };
            co_await self->m_database->transaction(leave);
            continue;
        }
        // At most one change was in the request and it is this device's own, so the front of the
        // list is the one that was refused.
        const auto refuse = [operation = exchange.sent.front()](Tx &tx) { giveUp(tx, operation); };
        co_await self->m_database->transaction(refuse);
        emit self->refused(answer.refusal);
    }
    if (getsFurther)
        self->syncSoon(restaurantId);
}

// Whose devices have left this network can't say that the server has what they did.
Task<> RestaurantDataRepository::readHistory(std::shared_ptr<RestaurantDataRepository> self, QString restaurantId)
{
    // Choosing a page and forgetting what it holds are separate transactions, because the request
    // lies between them and no transaction stays open over the network.
    const auto next = [restaurantId](Tx &tx) { return historyToRead(tx, restaurantId); };
    for (int i = 0; i < mostPages; ++i) {
        const std::optional<QString> path = co_await self->m_database->transaction(next);
        if (!path)
            co_return;
        JsonObject page;
        try {
            page = co_await self->m_api->get(restaurantPath(restaurantId, *path));
        } catch (const ApiException &) {
            continue;                                    // this person may not read it
        }
        const auto forget = [overlay = self->m_overlay, restaurantId, page](Tx &tx) { return forgetInHistory(tx, overlay, restaurantId, page); };
        if (co_await self->m_database->transaction(forget))
            self->syncSoon(restaurantId);
    }
}

// The signals come after the transaction has ended, so whoever hears them finds the answer already
// stored. The reply is shared, which spares copying a large answer into the closure.
Task<DataOutcome> RestaurantDataRepository::store(QString restaurantId, DataExchange exchange, Reply reply)
{
    const auto self = shared_from_this();
    const auto store = [overlay = m_overlay, restaurantId, exchange, reply](Tx &tx) {
        return storeReply(tx, overlay, restaurantId, exchange, *reply);
    };
    const DataOutcome outcome = co_await m_database->transaction(store);
    for (const QString &message : outcome.refusals)
        emit refused(message);
    if (outcome.freesOthers)
        emit freedOthers();
    co_return outcome;
}

Task<> RestaurantDataRepository::applyLan(QString restaurantId, std::vector<LanItem> items)
{
    const auto self = shared_from_this();
    const auto take = [overlay = m_overlay, restaurantId, items](Tx &tx) { return takeDataItems(tx, overlay, restaurantId, items); };
    if (co_await m_database->transaction(take))
        syncSoon(restaurantId);
}

// `ofWhom` is a finished part of the query, such as "acc=" and an id, which the callers have
// already encoded. An entry that can't be read is left out and doesn't fail the page.
Task<QList<MoneyTxn>> RestaurantDataRepository::ledgerPage(QString restaurantId, QString ofWhom, std::optional<PageEnd> after)
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await m_api->get(restaurantPath(restaurantId, "/money/txns?" + ofWhom + pageAfter(after)));
    const auto read = [](const Json &entry) -> std::optional<MoneyTxn> { return unlessMalformed([&] { return MoneyTxn::fromJson(membersOf(&entry)); }); };
    co_return readEach(elementsOf(memberOf(reply, "txns")), read);
}

Task<QList<MoneyTxn>> RestaurantDataRepository::txns(QString restaurantId, QString accountId, std::optional<PageEnd> after)
{
    co_return co_await ledgerPage(restaurantId, "acc=" + pathPart(accountId), after);
}

Task<QList<MoneyTxn>> RestaurantDataRepository::customerTxns(QString restaurantId, QString customerId, std::optional<PageEnd> after)
{
    co_return co_await ledgerPage(restaurantId, "cu=" + pathPart(customerId), after);
}

Task<QList<MoneyTxn>> RestaurantDataRepository::supplierTxns(QString restaurantId, QString supplierId, std::optional<PageEnd> after)
{
    co_return co_await ledgerPage(restaurantId, "sp=" + pathPart(supplierId), after);
}

Task<QList<StockMove>> RestaurantDataRepository::moves(QString restaurantId, QString itemId, std::optional<PageEnd> after)
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await m_api->get(restaurantPath(restaurantId, "/stock/moves?item=" + pathPart(itemId) + pageAfter(after)));
    co_return readEach(elementsOf(memberOf(reply, "moves")), &StockMove::fromJson);
}

// Rows that aren't arrays are dropped. Their cells aren't looked at, so whoever uses a row has to
// check its length and types.
Task<QList<JsonArray>> RestaurantDataRepository::stockSummary(QString restaurantId, qint64 from, qint64 to)
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await m_api->get(restaurantPath(restaurantId, QStringLiteral("/stock/summary?from=%1&to=%2").arg(from).arg(to)));
    const auto read = [](const Json &row) { return row.is_array() ? std::optional(row.get_array()) : std::nullopt; };
    co_return readEach(elementsOf(memberOf(reply, "rows")), read);
}

// An answer without a key is an error here, so the caller never gets an empty result for a missing
// one.
Task<QString> RestaurantDataRepository::uploadImage(QString restaurantId, QByteArray bytes, QByteArray contentType)
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await m_api->postBytes(restaurantPath(restaurantId, "/media"), bytes, contentType);
    const std::optional<QString> key = textAt(reply, "key");
    if (!key)
        throw UnknownAppException();
    co_return *key;
}

Task<bool> RestaurantDataRepository::hasExpenseMonth(QString restaurantId, int month)
{
    const auto self = shared_from_this();
    // The division cuts the day off: 20240517 becomes 202405. That month and later ones come with
    // the sync and need no entry in the list of loaded months.
    if (month >= firstSyncedExpenseDay(m_clock) / 100)
        co_return true;
    const auto find = [restaurantId, month](Tx &tx) { return loadedExpenseMonths(tx, restaurantId).contains(QString::number(month)); };
    co_return co_await m_database->transaction(find);
}

Task<> RestaurantDataRepository::loadExpenseMonth(QString restaurantId, int month)
{
    const auto self = shared_from_this();
    const auto months = [restaurantId](Tx &tx) { return loadedExpenseMonths(tx, restaurantId); };
    if ((co_await m_database->transaction(months)).contains(QString::number(month)))
        co_return;
    const JsonObject reply = co_await m_api->get(restaurantPath(restaurantId, QStringLiteral("/expenses?month=%1").arg(month)));
    // The expenses and the note that the month is loaded are written together, so a failure can't
    // leave a month marked without its expenses. The list is read again here, as another month may
    // have been added during the request.
    const auto store = [overlay = m_overlay, restaurantId, month, reply](Tx &tx) {
        storeExpenses(tx, overlay, restaurantId, memberOf(reply, "items"));
        const QStringList loaded = loadedExpenseMonths(tx, restaurantId) << QString::number(month);
        setValue(tx, monthsKey(restaurantId), loaded.join(','));
    };
    co_await m_database->transaction(store);
}

#include "moc_restaurant_data_repository.cpp"
