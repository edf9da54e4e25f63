#pragma once
// Commands on bills and tables for the screens: each runs whole in one transaction and is sent soon after. What can't be
// done ends with a ValidationException and its sentence, and changes nothing.
#include "core/async/task.h"
#include "core/providers.h"
#include "features/selling/bill_commands.h"
#include "features/selling/table_bills.h"
#include "features/tables/table_commands.h"

class OrdersRepository;
class RestaurantDataRepository;
class SessionDatabase;
struct TypedKot;

class BillingService : public std::enable_shared_from_this<BillingService> {
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<BillingService> build(Providers &providers);
    BillingService(std::shared_ptr<SessionDatabase> database, std::shared_ptr<OrdersRepository> orders,
                   std::shared_ptr<RestaurantDataRepository> data, Clock clock);

    Task<Bill> save(Restaurant restaurant, Menu menu, BillContent content, Actor actor, SaveOptions options = {});
    Task<Bill> settle(Restaurant restaurant, Bill bill, Settlement settlement, Actor actor);
    Task<Bill> edit(Restaurant restaurant, Menu menu, Bill bill, BillContent content, Actor actor, bool tellsKitchen = false, DeliveryOfBill delivery = {});
    Task<Payments> cancel(Restaurant restaurant, Bill bill, std::optional<QString> approval, Actor actor, QString reason);
    Task<> deliveryPrepaid(Restaurant restaurant, Bill bill, Payment payment, Actor actor);

    Task<Bill> billTable(Restaurant restaurant, Menu menu, SeenTable table, BillContent content, Actor actor, bool payLater,
                         std::optional<Bill> shown = {}, std::optional<QString> approval = {});
    Task<Bill> partBill(Restaurant restaurant, Menu menu, SeenTable table, BillContent content, Actor actor);
    Task<qint64> sendKot(Restaurant restaurant, QString tableId, QList<BillLine> lines, Actor actor, KotOptions options = {});
    Task<> hold(Restaurant restaurant, TypedKot kot, Actor actor, QString typedId = {});     // under which this device has kept it

private:
    std::shared_ptr<const Desk> deskFor(Restaurant restaurant, Actor actor) const;   // shared: the settings in it are long
    void syncSoon(const QString &restaurantId) const;

    std::shared_ptr<SessionDatabase> m_database;
    std::shared_ptr<OrdersRepository> m_orders;
    std::shared_ptr<RestaurantDataRepository> m_data;
    Clock m_clock;
};
