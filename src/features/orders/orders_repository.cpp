#include "features/orders/orders_repository.h"
#include "core/async/async.h"
#include "core/db/server_clock.h"
#include "features/orders/lost_bills.h"
#include "features/orders/number_issuing.h"
#include "features/orders/server_docs.h"
#include "features/tables/running_tables.h"
#include <set>

namespace {

constexpr int mostExchanges = 20;   // of one sync

QString pathOf(const QString &restaurantId, const QString &what)
{
    return "/v1/restaurants/" + QString::fromLatin1(QUrl::toPercentEncoding(restaurantId)) + what;
}

}

OrdersRepository::OrdersRepository(std::shared_ptr<ApiClient> api, std::shared_ptr<SessionDatabase> database, Clock clock)
    : m_api(std::move(api)), m_database(std::move(database)), m_clock(std::move(clock))
{
}

std::shared_ptr<OrdersRepository> OrdersRepository::build(Providers &providers)
{
    return std::make_shared<OrdersRepository>(providers.get<ApiClient>(), providers.get<SessionDatabase>(), *providers.get<Clock>());
}

Task<> OrdersRepository::putBoard(QString restaurantId, QString kind, QString docId, JsonObject data)
{
    const OrderChange put{.kind = kind, .op = QStringLiteral("put"), .docId = docId, .details = {{"data", data}}};
    co_await change(restaurantId, queueOrderChange, put);
}

Task<> OrdersRepository::deleteBoard(QString restaurantId, QString kind, QString docId)
{
    co_await change(restaurantId, queueOrderChange, OrderChange{.kind = kind, .op = QStringLiteral("del"), .docId = docId});
}

Task<> OrdersRepository::changeFloor(QString restaurantId, JsonObject patch)
{
    const QString floor = QStringLiteral("floor");
    co_await change(restaurantId, queueOrderChange, OrderChange{.kind = floor, .op = QStringLiteral("patch"), .docId = floor, .details = {{"patch", patch}}});
}

Task<> OrdersRepository::tableCommand(QString restaurantId, QString tableId, JsonObject command, Actor actor)
{
    co_await change(restaurantId, queueTableCommand, tableId, command, actor);
}

Task<qint64> OrdersRepository::takeKot(QString restaurantId, qint64 day)
{
    const auto take = [clock = m_clock, restaurantId, day](Tx &tx) { return ::takeKot(tx, clock, restaurantId, day); };
    co_return co_await m_database->transaction(take);
}

Task<std::optional<QString>> OrdersRepository::confirm(QString restaurantId, QString changeId)
{
    const auto self = shared_from_this();
    m_answers[changeId] = std::nullopt;
    try {
        co_await sync(restaurantId);
    } catch (...) {
        m_database->check();
    }
    co_return takeAnswer(changeId);
}

Task<std::optional<QString>> OrdersRepository::decide(QString restaurantId, OrderChange decision, QString what)
{
    const auto self = shared_from_this();
    const auto queue = [clock = m_clock, restaurantId, decision](Tx &tx) { return queueOrderChange(tx, clock, restaurantId, decision); };
    const QString id = co_await m_database->transaction(queue);
    m_answers[id] = std::nullopt;
    bool isReached = false;
    for (int i = 0; i < 2 && !isReached; ++i) {   // the server may have decided, and only its reply got lost
        try {
            co_await sync(restaurantId);
            isReached = true;
        } catch (const TimeoutAppException &) {
            break;
        } catch (...) {
            m_database->check();
        }
    }
    for (SharedWork<> &others = m_syncs[restaurantId]; others.isRunning();) {   // they may be sending it
        try {
            co_await others.join(&OrdersRepository::exchangeAll, self, restaurantId);
        } catch (...) {
            m_database->check();
        }
    }
    const auto withdraw = [id](Tx &tx) { return removeFromOutbox(tx, {id}) > 0; };
    const bool isUndecided = co_await m_database->transaction(withdraw);
    if (auto refusal = takeAnswer(id))
        co_return refusal;
    if (!isUndecided)
        co_return std::nullopt;
    co_return isReached ? QStringLiteral("Could not reach the server. Try again.") : "You are offline. Connect to " + what + '.';
}

std::optional<QString> OrdersRepository::takeAnswer(const QString &changeId)
{
    auto answer = m_answers.extract(changeId);
    return answer ? std::move(answer.mapped()) : std::nullopt;
}

void OrdersRepository::syncSoon(const QString &restaurantId, int milliseconds)
{
    const auto [place, isNew] = m_soon.try_emplace(restaurantId);
    QTimer &timer = place->second;
    if (isNew) {
        timer.setSingleShot(true);
        timer.callOnTimeout(this, [this, restaurantId] { launch("Syncing orders", sync(restaurantId)); });
    }
    timer.start(milliseconds);
}

Task<> OrdersRepository::sync(QString restaurantId)
{
    const auto self = shared_from_this();
    SharedWork<> &work = m_syncs[restaurantId];
    if (work.isRunning()) {   // it may have begun before the caller's changes: all who come now share the next one
        try {
            co_await work.join(&OrdersRepository::exchangeAll, self, restaurantId);
        } catch (...) {
        }
    }
    co_await work.join(&OrdersRepository::exchangeAll, self, restaurantId);
}

Task<> OrdersRepository::exchangeAll(std::shared_ptr<OrdersRepository> self, QString restaurantId)
{
    co_await self->findLostBills(restaurantId);
    OrdersPortion portion{.withPeers = self->m_hostsLan};
    for (int i = 0; i < mostExchanges; ++i) {
        const auto prepare = [clock = self->m_clock, restaurantId, portion](Tx &tx) { return nextOrdersExchange(tx, clock, restaurantId, portion); };
        const OrdersExchange exchange = co_await self->m_database->transaction(prepare);
        const Answer answer = co_await self->send(restaurantId, exchange);
        if (answer.reply) {
            const OrdersOutcome outcome = co_await self->store(restaurantId, exchange, answer);
            if (outcome.isComplete)
                co_return;
            continue;
        }
        // One change spoils the whole exchange. It is one of another device's, or found by sending them one by one.
        if (!exchange.sentForPeers.isEmpty()) {
            portion.withPeers = false;
            continue;
        }
        portion.onlyOldest = exchange.sent.size() > 1;
        if (portion.onlyOldest)
            continue;
        const auto refuse = [change = exchange.sent.front(), message = answer.refusal](Tx &tx) { return giveUpOrderChange(tx, change, message); };
        self->tell({co_await self->m_database->transaction(refuse)});
    }
    self->syncSoon(restaurantId, 0);   // what is left
}

Task<> OrdersRepository::findLostBills(QString restaurantId)
{
    const auto self = shared_from_this();
    const auto find = [clock = m_clock, restaurantId](Tx &tx) { return lostBills(tx, clock, restaurantId); };
    const std::vector<DocRow> lost = co_await m_database->transaction(find);
    std::set<qint64> days;
    for (const DocRow &bill : lost)
        days.insert(bill.day);
    days.erase(0);
    for (const qint64 day : days) {
        try {
            co_await loadDay(restaurantId, day);
        } catch (const ApiException &) {   // what the server won't show is sent anew
        }
    }
    if (lost.empty())
        co_return;
    const auto requeue = [clock = m_clock, restaurantId, lost](Tx &tx) { requeueBills(tx, clock, restaurantId, lost); };
    co_await m_database->transaction(requeue);
}

Task<OrdersRepository::Answer> OrdersRepository::send(QString restaurantId, OrdersExchange exchange)
{
    const auto self = shared_from_this();
    std::exception_ptr failure;
    try {
        co_return Answer{.reply = std::make_shared<JsonObject>(co_await ask(restaurantId, exchange.request))};
    } catch (const ApiException &e) {
        if ((e.status == 400 || e.status == 422) && exchange.request.contains("changes"))
            co_return Answer{.refusal = e.message};
        failure = std::current_exception();
    } catch (const AppException &) {
        failure = std::current_exception();
    }
    const auto countAttempts = [exchange](Tx &tx) {
        for (const OutboxRow &row : exchange.sent)
            countAttempt(tx, {row.id});
    };
    co_await m_database->transaction(countAttempts);
    std::rethrow_exception(failure);
}

Task<JsonObject> OrdersRepository::ask(QString restaurantId, JsonObject request)
{
    const auto self = shared_from_this();
    if (const auto live = m_live; live && live->isOpen() && live->restaurantId() == restaurantId) {
        std::optional<JsonObject> reply = co_await live->request(request);
        m_database->check();
        if (const JsonObject *error = reply ? objectAt(*reply, "error") : nullptr) {
            const QString code = textAt(*error, "code").value_or(QStringLiteral("server-error"));
            throw ApiException(code == u"invalid-input" ? 400 : 500, code, textAt(*error, "message").value_or(QStringLiteral("The request was refused.")));
        }
        if (reply)
            co_return *std::move(reply);
    }
    co_return co_await m_api->post(pathOf(restaurantId, "/orders/sync"), request);
}

Task<OrdersOutcome> OrdersRepository::store(QString restaurantId, OrdersExchange exchange, Answer answer)
{
    const auto self = shared_from_this();
    const auto store = [clock = m_clock, restaurantId, exchange, answer](Tx &tx) { return storeOrdersReply(tx, clock, restaurantId, exchange, *answer.reply); };
    const OrdersOutcome outcome = co_await m_database->transaction(store);
    tell(outcome.refusals);
    for (const qint64 day : outcome.daysToLoad) {
        try {
            co_await loadDay(restaurantId, day);
        } catch (const AppException &) {   // the next sync asks again for what is still missing
        }
    }
    co_return outcome;
}

void OrdersRepository::tell(const std::vector<OrdersRefusal> &refusals)
{
    for (const OrdersRefusal &refusal : refusals) {
        if (const auto awaited = m_answers.find(refusal.changeId); awaited != m_answers.end()) {
            awaited->second = refusal.message;
            continue;
        }
        emit refused(refusal.message);
        if (refusal.ofBill)
            emit billRefused(refusal.message);
    }
}

Task<> OrdersRepository::loadDay(QString restaurantId, qint64 day)
{
    const auto self = shared_from_this();
    const auto reply = std::make_shared<const JsonObject>(co_await m_api->get(pathOf(restaurantId, "/orders?day=" + QString::number(day))));
    const auto store = [clock = m_clock, restaurantId, reply](Tx &tx) {
        recordServerTime(tx, clock, memberOf(*reply, "now"));
        storeServerDocs(tx, restaurantId, memberOf(*reply, "docs"));
    };
    co_await m_database->transaction(store);
}

void OrdersRepository::startLive(const QString &restaurantId)
{
    if (m_live && m_live->restaurantId() == restaurantId)
        return;
    stopLive();
    m_live = std::make_shared<LiveChannel>(m_api, restaurantId);
    connect(m_live.get(), &LiveChannel::opened, this, [this, restaurantId] {
        syncSoon(restaurantId, 0);
        emit connected();
    });
    connect(m_live.get(), &LiveChannel::heard, this, [this, restaurantId](const JsonObject &message) {
        if (textAt(message, "t") == u"docs")
            launch("Storing what another device changed", storePushed(restaurantId, message));
        else if (const auto position = RiderPosition::fromJson(message))
            emit riderMoved(*position);
    });
    m_live->start();
}

Task<> OrdersRepository::storePushed(QString restaurantId, JsonObject message)
{
    const auto self = shared_from_this();
    const auto store = [clock = m_clock, restaurantId, message](Tx &tx) {
        return storePush(tx, restaurantId, message) && ordersOverlay(clock).items(tx, restaurantId).empty();
    };
    if (!co_await m_database->transaction(store))
        syncSoon(restaurantId, 0);
}

void OrdersRepository::stopLive()
{
    if (const auto live = std::exchange(m_live, nullptr)) {
        live->disconnect(this);
        live->stop();
    }
}

void OrdersRepository::close()
{
    m_soon.clear();
    stopLive();
}

Task<QList<JsonObject>> OrdersRepository::fetchRiders(QString restaurantId)
{
    const JsonObject reply = co_await m_api->get(pathOf(restaurantId, QStringLiteral("/riders/pos")));
    const auto read = [](const Json &rider) { return rider.is_object() ? std::optional(rider.get_object()) : std::nullopt; };
    co_return readEach(elementsOf(memberOf(reply, "riders")), read);
}

Task<QString> OrdersRepository::locationRequestUrl(QString restaurantId, QString customerId)
{
    const QString customer = QString::fromLatin1(QUrl::toPercentEncoding(customerId));
    const JsonObject reply = co_await m_api->post(pathOf(restaurantId, "/customers/" + customer + "/locreq"));
    co_return textAt(reply, "url").value_or(QString());
}

#include "moc_orders_repository.cpp"
