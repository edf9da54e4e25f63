#include "features/orders/orders_repository.h"
#include "features/orders/number_issuing.h"
#include "features/tables/running_tables.h"

std::shared_ptr<OrdersRepository> OrdersRepository::build(Providers &providers)
{
    return std::make_shared<OrdersRepository>(providers.get<SessionDatabase>(), *providers.get<Clock>());
}

Task<> OrdersRepository::queue(QString restaurantId, OrderChange change)
{
    const auto self = shared_from_this();
    const auto store = [clock = m_clock, restaurantId, change](Tx &tx) { queueOrderChange(tx, clock, restaurantId, change); };
    co_await m_database->transaction(store);
    syncSoon(restaurantId, 0);
}

Task<> OrdersRepository::putBoard(QString restaurantId, QString kind, QString docId, JsonObject data)
{
    co_await queue(restaurantId, {.kind = kind, .op = QStringLiteral("put"), .docId = docId, .details = {{"data", data}}});
}

Task<> OrdersRepository::deleteBoard(QString restaurantId, QString kind, QString docId)
{
    co_await queue(restaurantId, {.kind = kind, .op = QStringLiteral("del"), .docId = docId});
}

Task<> OrdersRepository::changeFloor(QString restaurantId, JsonObject patch)
{
    const QString floor = QStringLiteral("floor");
    co_await queue(restaurantId, {.kind = floor, .op = QStringLiteral("patch"), .docId = floor, .details = {{"patch", patch}}});
}

Task<> OrdersRepository::tableCommand(QString restaurantId, QString tableId, JsonObject command, Actor actor)
{
    const auto self = shared_from_this();
    const auto store = [=, clock = m_clock](Tx &tx) { queueTableCommand(tx, clock, restaurantId, tableId, command, actor); };
    co_await m_database->transaction(store);
    syncSoon(restaurantId, 0);
}

Task<qint64> OrdersRepository::takeKot(QString restaurantId, qint64 day)
{
    const auto take = [clock = m_clock, restaurantId, day](Tx &tx) { return ::takeKot(tx, clock, restaurantId, day); };
    co_return co_await m_database->transaction(take);
}

void OrdersRepository::syncSoon(const QString &restaurantId, int milliseconds)
{
    QTimer &timer = m_timers[restaurantId];
    if (!timer.isSingleShot()) {
        timer.setSingleShot(true);
        connect(&timer, &QTimer::timeout, this, [this, restaurantId] { emit syncDue(restaurantId); });
    }
    timer.start(milliseconds);
}

#include "moc_orders_repository.cpp"
