/*
 * Takes changes from the app, queues them in the outbox and follows them until the server has
 * answered or the wait is over. confirm and decide open an entry in m_answers, run a sync, which
 * fills it on a refusal, and take it out again. The live channel feeds the same paths: its opening
 * starts a sync, and what it pushes is stored at once. Its state, the requests and the neighbours
 * on the local network together decide whether this device counts as cut off.
 */
#include "features/orders/orders_repository.h"
#include "core/async/async.h"
#include "core/db/outbox.h"
#include "core/network/api_client.h"
#include "core/network/paths.h"
#include "features/orders/live_channel.h"
#include "features/orders/number_issuing.h"
#include "features/orders/order_changes.h"
#include "features/orders/rider.h"
#include "features/orders/server_docs.h"

static constexpr int othersWithin = 5000;    // milliseconds: who has decided stands there and waits
static constexpr int answersWithin = 1000;   // milliseconds; a kitchen must not wait for a line that hangs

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
    // The id is fixed, so all patches of a restaurant's floor go to one document.
    co_await change(restaurantId, queueOrderChange, OrderChange{.kind = DocKind::floorPlan, .op = QStringLiteral("patch"), .docId = QStringLiteral("floor"), .details = {{"patch", patch}}});
}

Task<> OrdersRepository::tableCommand(QString restaurantId, QString tableId, JsonObject command, Actor actor)
{
    co_await change(restaurantId, queueTableCommand, tableId, command, actor);
}

Task<qint64> OrdersRepository::takeKot(QString restaurantId, qint64 day)
{
    // Without the :: the name would find this member instead of the function in number_issuing.h.
    const auto take = [restaurantId, day](Tx &tx) { return ::takeKot(tx, restaurantId, day); };
    co_return co_await m_database->transaction(take);
}

// Gives the refusal's message, or nothing if none came within answersWithin. Nothing is thus no
// proof that the server accepted: the change may still wait in the outbox. The entry is gone
// afterwards, so a later refusal is announced by the signal instead.
Task<std::optional<QString>> OrdersRepository::confirm(QString restaurantId, QString changeId)
{
    const auto self = shared_from_this();
    // Has to be there before the sync starts, or tell would announce the refusal to everyone.
    m_answers[changeId] = std::nullopt;
    try {
        co_await endsWithin(answersWithin, sync(restaurantId));
    } catch (...) {
        m_database->check();
    }
    co_return takeAnswer(changeId);
}

Task<bool> OrdersRepository::leaves(QString restaurantId)
{
    const auto self = shared_from_this();
    // A neighbour is enough, and no sync is waited for. Otherwise the sync has to end in time, and
    // one that fails counts as not having left.
    if (m_hasNeighbours)
        co_return true;
    try {
        co_return co_await endsWithin(leavesWithin, sync(restaurantId));
    } catch (...) {
        m_database->check();
    }
    co_return false;
}

void OrdersRepository::setHasNeighbours(bool has)
{
    m_hasNeighbours = has;
    // The online state is the same, but whether the device is cut off depends on both: offline, it
    // becomes so when the last neighbour goes.
    setOnline(m_isOnline);
}

void OrdersRepository::setOnline(bool isOnline, qint64 silentFor)
{
    m_isOnline = isOnline;
    const bool isCutOff = !m_isOnline && !m_hasNeighbours;
    if (isCutOff == m_hearing.isCutOff)
        return;
    // The change is dated back by the silence before it: noticed at second 1000 after 40 silent
    // ones, it counts from 960.
    m_hearing = {isCutOff, m_clock.seconds() - silentFor};
    emit hearingChanged();
}

// For a decision that must not wait in the queue: it is sent now or taken back. Gives nothing if
// the change left the outbox without a refusal, the server's message if it was refused, and
// otherwise a refusal of its own, with false to set it apart. In that last case the document is
// put in m_unsure, since the server may have decided without its reply getting here; the next
// decision on it takes it out.
Task<std::optional<OrdersRepository::Refusal>> OrdersRepository::decide(QString restaurantId, OrderChange decision, QString what)
{
    const auto self = shared_from_this();
    const auto queue = [restaurantId, decision](Tx &tx) { return queueOrderChange(tx, restaurantId, decision); };
    const QString id = co_await m_database->transaction(queue);
    m_answers[id] = std::nullopt;
    m_unsure.remove(decision.docId);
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
    // Taking the change back while another sync is sending it could make a decided one look
    // undecided, so that sync gets up to othersWithin to end.
    if (m_syncs[restaurantId].isRunning()) {      // for somebody else, and may be sending it
        try {
            co_await endsWithin(othersWithin, m_syncs[restaurantId].join(&OrdersRepository::exchangeAll, self, restaurantId));
        } catch (...) {
            m_database->check();
        }
    }
    // Whether there was still a row to remove is the test: one that is left has had no answer.
    const auto withdraw = [id](Tx &tx) { return removeFromOutbox(tx, {id}) > 0; };
    const bool isUndecided = co_await m_database->transaction(withdraw);
    if (const auto refusal = takeAnswer(id))
        co_return Refusal{*refusal};
    if (!isUndecided)
        co_return std::nullopt;
    m_unsure << decision.docId;
    co_return Refusal{isReached ? QStringLiteral("Could not reach the server. Try again.") : "You are offline. Connect to " + what + '.', false};
}

std::optional<QString> OrdersRepository::takeAnswer(const QString &changeId)
{
    // An unknown id and an entry that no refusal has filled both give nothing.
    auto answer = m_answers.extract(changeId);
    return answer ? std::move(answer.mapped()) : std::nullopt;
}

void OrdersRepository::startLive(const QString &restaurantId)
{
    if (m_live && m_live->restaurantId() == restaurantId)
        return;
    stopLive();
    m_live = std::make_shared<LiveChannel>(m_api, restaurantId);
    // The plain pointer is on purpose: the channel holds this connection, and a shared_ptr in it
    // would keep the channel alive by itself.
    connect(m_live.get(), &LiveChannel::closed, this, [this, live = m_live.get()] { setOnline(false, live->silentFor()); });
    connect(m_live.get(), &LiveChannel::opened, this, [this, restaurantId] {
        setOnline(true);
        syncSoon(restaurantId, 0);
        emit connected();
    });
    connect(m_live.get(), &LiveChannel::heard, this, [this, restaurantId](const JsonObject &message) {
        if (textAt(message, "t") == u"docs")
            launch("Storing what another device changed", storePushed(restaurantId, message));
        else if (const auto position = RiderPosition::fromJson(message))
            emit riderMoved(*position);
    });
    // Started after the connections are made, so that no signal is missed.
    m_live->start();
}

Task<> OrdersRepository::storePushed(QString restaurantId, JsonObject message)
{
    const auto self = shared_from_this();
    const auto store = [restaurantId, message](Tx &tx) {
        return storePush(tx, restaurantId, message) && ordersOverlay().count(tx, restaurantId) == 0;
    };
    // A push that could not be stored, or changes still in the overlay, call for a full exchange
    // with the server.
    if (!co_await m_database->transaction(store))
        syncSoon(restaurantId, 0);
    tellOfPurchases(restaurantId, message);
}

void OrdersRepository::stopLive()
{
    // m_live is empty before the channel stops, and the connections are cut first, so its closing
    // can't report this device as offline, nor a late message reach the repository.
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
    const JsonObject reply = co_await m_api->get(restaurantPath(restaurantId, QStringLiteral("/riders/pos")));
    // Entries that aren't objects are left out, without failing the rest.
    const auto read = [](const Json &rider) { return rider.is_object() ? std::optional(rider.get_object()) : std::nullopt; };
    co_return readEach(elementsOf(memberOf(reply, "riders")), read);
}

Task<QString> OrdersRepository::locationRequestUrl(QString restaurantId, QString customerId)
{
    const JsonObject reply = co_await m_api->post(restaurantPath(restaurantId, "/customers/" + pathPart(customerId) + "/locreq"));
    co_return textAt(reply, "url").value_or(QString());
}

#include "moc_orders_repository.cpp"
