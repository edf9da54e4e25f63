#pragma once
// Commands on the boards of every restaurant of the signed-in account. Each is stored and queued here, shows at once, and
// is sent as soon as the server is there.
#include "core/db/session_database.h"
#include "features/orders/order_changes.h"
#include "features/staff/actor.h"
#include <QTimer>
#include <map>

class OrdersRepository : public QObject, public std::enable_shared_from_this<OrdersRepository> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<OrdersRepository> build(Providers &providers);
    OrdersRepository(std::shared_ptr<SessionDatabase> database, Clock clock) : m_database(std::move(database)), m_clock(std::move(clock)) {}

    Task<> putBoard(QString restaurantId, QString kind, QString docId, JsonObject data);
    Task<> deleteBoard(QString restaurantId, QString kind, QString docId);
    Task<> changeFloor(QString restaurantId, JsonObject patch);
    Task<> tableCommand(QString restaurantId, QString tableId, JsonObject command, Actor actor);

    Task<qint64> takeKot(QString restaurantId, qint64 day);   // for a KOT that belongs to no other transaction

    // A burst of changes costs one sync, that long after the last of them.
    void syncSoon(const QString &restaurantId, int milliseconds = 1000);
    void close() { m_timers.clear(); }

signals:
    void syncDue(const QString &restaurantId);

private:
    Task<> queue(QString restaurantId, OrderChange change);

    std::shared_ptr<SessionDatabase> m_database;
    Clock m_clock;
    std::map<QString, QTimer> m_timers;      // by restaurant
};
