#pragma once
// A restaurant's menu, stock, money accounts, customers, suppliers and expenses on this device, and their exchange with the
// server. The live values are in live_records.h.
#include "core/async/shared_work.h"
#include "core/async/when_quiet.h"
#include "core/db/lan_overlay.h"
#include "core/db/session_database.h"
#include "core/json/json.h"
#include "core/synced_store.h"
#include <QDeadlineTimer>
#include <map>

class ApiClient;
struct DataExchange;
struct DataOutcome;
struct MoneyTxn;
struct StockMove;

class RestaurantDataRepository : public QObject, public SyncedStore, public std::enable_shared_from_this<RestaurantDataRepository> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<RestaurantDataRepository> build(Providers &providers);
    RestaurantDataRepository(std::shared_ptr<ApiClient> api, std::shared_ptr<SessionDatabase> database, Clock clock);

    // Runs one of the commands beside this file in a transaction of its own, and sends it soon:
    //   co_await data->change(restaurantId, collectFromCustomer, customerId, accountId, paise, note);
    template <class Command, class... Arguments>
    auto change(QString restaurantId, Command command, Arguments... arguments)
        -> Task<std::invoke_result_t<Command, Tx &, const QString &, const Arguments &...>>;

    Task<> sync(QString restaurantId) override;   // sends what was queued before the call
    void syncSoon(const QString &restaurantId);
    void syncAfterOthers(const QString &restaurantId);   // they may still be sending what goes with what came
    // Dishes that came before the menu which has them: whoever has just made them sends it a moment later. Each is asked for once.
    Task<> fetchDishes(QString restaurantId, QStringList dishIds);
    static constexpr int newDishWithin = 5000;           // milliseconds
    Task<> applyLan(QString restaurantId, std::vector<LanItem> items);   // from other devices
    void close() { m_soon.clear(); }

    // Pages of the server's history, the newest first. The next page begins after the last entry of the one before.
    struct PageEnd {
        qint64 at;
        QString id;
    };
    Task<QList<MoneyTxn>> txns(QString restaurantId, QString accountId, std::optional<PageEnd> after = {});
    Task<QList<MoneyTxn>> customerTxns(QString restaurantId, QString customerId, std::optional<PageEnd> after = {});
    Task<QList<MoneyTxn>> supplierTxns(QString restaurantId, QString supplierId, std::optional<PageEnd> after = {});
    Task<QList<StockMove>> moves(QString restaurantId, QString itemId, std::optional<PageEnd> after = {});
    Task<QList<JsonArray>> stockSummary(QString restaurantId, qint64 from, qint64 to);   // milliseconds

    // A picture of a dish, a category, the guest website or a delivery. Gives the key that Env::photo shows it by.
    Task<QString> uploadImage(QString restaurantId, QByteArray bytes, QByteArray contentType);

    // Expenses of older months are on this device once they have been loaded. A month is 202405.
    Task<bool> hasExpenseMonth(QString restaurantId, int month);
    Task<> loadExpenseMonth(QString restaurantId, int month);

signals:
    void refused(const QString &message);    // the server took back what the person was told is saved
    void freedOthers();                      // changes of orders that waited for its answers can be sent

private:
    using Reply = std::shared_ptr<const JsonObject>;
    static Task<> exchangeAll(std::shared_ptr<RestaurantDataRepository> self, QString restaurantId);
    static Task<> readHistory(std::shared_ptr<RestaurantDataRepository> self, QString restaurantId);
    Task<DataOutcome> store(QString restaurantId, DataExchange exchange, Reply reply);
    Task<QList<MoneyTxn>> ledgerPage(QString restaurantId, QString ofWhom, std::optional<PageEnd> after);

    std::shared_ptr<ApiClient> m_api;
    std::shared_ptr<SessionDatabase> m_database;
    Clock m_clock;
    LanOverlay m_overlay;
    std::map<QString, SharedWork<>> m_syncs;
    WhenQuiet m_soon;
    std::map<QString, QDeadlineTimer> m_newDishes;
};

template <class Command, class... Arguments>
auto RestaurantDataRepository::change(QString restaurantId, Command command, Arguments... arguments)
    -> Task<std::invoke_result_t<Command, Tx &, const QString &, const Arguments &...>>
{
    const auto self = shared_from_this();
    const auto run = [=](Tx &tx) { return command(tx, restaurantId, arguments...); };
    if constexpr (std::is_void_v<std::invoke_result_t<decltype(run), Tx &>>) {
        co_await m_database->transaction(run);
        syncSoon(restaurantId);
    } else {
        auto result = co_await m_database->transaction(run);
        syncSoon(restaurantId);
        co_return result;
    }
}
