#pragma once
// The bills and boards of every restaurant of the signed-in account: commands on them, and their exchange with the server.
// Each change is stored and queued here, shows at once, and is sent as soon as the server is there.
#include "core/async/shared_work.h"
#include "core/async/when_quiet.h"
#include "core/db/session_database.h"
#include "core/clock.h"
#include "core/json/json.h"
#include "core/synced_store.h"
#include "features/staff/actor.h"
#include <QSet>
#include <map>

class ApiClient;
class LiveChannel;
struct OrderChange;
struct OrdersExchange;
struct OrdersOutcome;
struct OrdersRefusal;
struct RiderPosition;
struct SyncAnswer;

class OrdersRepository : public QObject, public SyncedStore, public std::enable_shared_from_this<OrdersRepository> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<OrdersRepository> build(Providers &providers);
    OrdersRepository(std::shared_ptr<ApiClient> api, std::shared_ptr<SessionDatabase> database, Clock clock);

    // Runs one of the commands on boards, such as cancelDelivery, in a transaction of its own, and sends it at once:
    //   co_await orders->change(restaurantId, cancelDelivery, deliveryId);
    template <class Command, class... Arguments>
    auto change(QString restaurantId, Command command, Arguments... arguments)
        -> Task<std::invoke_result_t<Command, Tx &, const QString &, const Arguments &...>>;
    Task<> putBoard(QString restaurantId, QString kind, QString docId, JsonObject data);
    Task<> deleteBoard(QString restaurantId, QString kind, QString docId);
    Task<> changeFloor(QString restaurantId, JsonObject patch);
    Task<> tableCommand(QString restaurantId, QString tableId, JsonObject command, Actor actor);
    Task<qint64> takeKot(QString restaurantId, qint64 day);   // for a KOT that belongs to no other transaction

    // Waits a moment for the server's answer to a queued change. Gives its refusal; nothing when it took the change, or hasn't
    // answered: whoever is signed in hears of a refusal that comes later.
    Task<std::optional<QString>> confirm(QString restaurantId, QString changeId);
    // Waits a moment until all that was queued here before is known to the server, or to other devices of the local network.
    static constexpr int leavesWithin = 5000;    // milliseconds; else the person is asked to do something in its place
    Task<bool> leaves(QString restaurantId);
    void setHasNeighbours(bool has);             // they hear of each change at once

    // Whether this device hears what others change, from the server or over the local network.
    struct Hearing {
        bool isCutOff = false;
        qint64 since = 0;                    // seconds; of either
    };
    const Hearing &hearing() const { return m_hearing; }

    // For what only counts with the server's consent: it is never left queued. Gives what to tell the person when it doesn't
    // count. `what` they can't do offline: "accept or reject".
    struct Refusal {
        QString message;
        bool isSure = true;                  // else no answer came: the server may have taken it all the same
    };
    Task<std::optional<Refusal>> decide(QString restaurantId, OrderChange decision, QString what);
    const QSet<QString> &unsure() const { return m_unsure; }   // documents whose decision may still arrive, though the person was told it doesn't count

    const QStringList &refusals() const { return m_refusals; }   // all that `refused` told, until somebody has read them
    void forgetRefusals() { m_refusals.clear(); }

    Task<> sync(QString restaurantId) override;   // sends what was queued before the call
    void syncSoon(const QString &restaurantId, int milliseconds = 1000);   // a burst costs one sync, that long after its last change
    Task<> loadDay(QString restaurantId, qint64 day);   // bills of a day that may not be here

    void startLive(const QString &restaurantId);   // in place of any other restaurant's channel
    void stopLive();
    bool isOnline() const { return m_isOnline; }    // as far as the last try shows
    void setHostsLan(bool hosts) { m_hostsLan = hosts; }   // then it also sends what other devices can't
    void close();

    Task<QList<JsonObject>> fetchRiders(QString restaurantId);   // where each was last, as the server has it
    Task<QString> locationRequestUrl(QString restaurantId, QString customerId);   // a link that asks the customer where they are

signals:
    void refused(const QString &message);       // the server did not take what the person was told is saved
    void billedTwice(const QString &message);   // it took two bills of one order, and somebody has to cancel one
    void riderMoved(const RiderPosition &position);
    void connected();                           // the server is there, perhaps again
    void hearingChanged();
    void freedOthers();                         // what waited for its answers can be sent, or given up
    void purchasesCame(const QString &restaurantId);   // of another device, perhaps: their stock and dues follow with the restaurant's data

private:
    static Task<> exchangeAll(std::shared_ptr<OrdersRepository> self, QString restaurantId);
    Task<> findLostBills(QString restaurantId);
    Task<JsonObject> ask(QString restaurantId, JsonObject request);
    Task<OrdersOutcome> store(QString restaurantId, OrdersExchange exchange, SyncAnswer answer);
    Task<> storePushed(QString restaurantId, JsonObject message);
    void setOnline(bool isOnline, qint64 silentFor = 0);
    void tell(const std::vector<OrdersRefusal> &refusals);
    void tellOfPurchases(const QString &restaurantId, const JsonObject &from);
    std::optional<QString> takeAnswer(const QString &changeId);

    std::shared_ptr<ApiClient> m_api;
    std::shared_ptr<SessionDatabase> m_database;
    Clock m_clock;
    std::map<QString, SharedWork<>> m_syncs;    // by restaurant
    WhenQuiet m_soon;
    std::map<QString, std::optional<QString>> m_answers;   // refusals of changes that somebody waits for
    QStringList m_refusals;
    QSet<QString> m_unsure;
    std::shared_ptr<LiveChannel> m_live;
    bool m_hostsLan = false, m_hasNeighbours = false;
    bool m_isOnline = true;
    Hearing m_hearing{.since = m_clock.seconds()};
};

template <class Command, class... Arguments>
auto OrdersRepository::change(QString restaurantId, Command command, Arguments... arguments)
    -> Task<std::invoke_result_t<Command, Tx &, const QString &, const Arguments &...>>
{
    const auto self = shared_from_this();
    const auto run = [=](Tx &tx) { return command(tx, restaurantId, arguments...); };
    auto result = co_await m_database->transaction(run);
    syncSoon(restaurantId, 0);
    co_return result;
}
