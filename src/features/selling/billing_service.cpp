/*
 * Runs a cashier's commands on bills, tables and kitchen orders against the session database. Each
 * command bundles the restaurant, the actor and the clock into a shared Desk, then hands one free
 * function from the bill and table commands to a single transaction. Once that has come back, the
 * repositories are asked to sync, and the result goes to the caller. An exception inside the
 * transaction leaves the coroutine at the co_await, so nothing after it runs.
 */
#include "features/selling/billing_service.h"
#include "core/db/app_database.h"
#include "core/db/session_database.h"
#include "features/data/restaurant_data_repository.h"
#include "features/menu/menu_models.h"
#include "features/orders/orders_repository.h"
#include "features/selling/typed_kots.h"

BillingService::BillingService(std::shared_ptr<SessionDatabase> database, std::shared_ptr<OrdersRepository> orders,
                               std::shared_ptr<RestaurantDataRepository> data, Clock clock)
    : m_database(std::move(database)), m_orders(std::move(orders)), m_data(std::move(data)), m_clock(std::move(clock))
{
}

std::shared_ptr<BillingService> BillingService::build(Providers &providers)
{
    // Ownership by a shared_ptr is required: each command calls shared_from_this, which throws on
    // an object that none owns. The Clock is copied out of its provider.
    return std::make_shared<BillingService>(providers.get<SessionDatabase>(), providers.get<OrdersRepository>(),
                                            providers.get<RestaurantDataRepository>(), *providers.get<Clock>());
}

std::shared_ptr<const Desk> BillingService::deskFor(Restaurant restaurant, Actor actor) const
{
    // Takes over both arguments, so a command that has moved them in must ask the desk for the
    // restaurant's id from then on.
    return std::make_shared<const Desk>(std::move(restaurant), std::move(actor), m_clock);
}

void BillingService::syncSoon(const QString &restaurantId) const
{
    m_orders->syncSoon(restaurantId);
    m_data->syncSoon(restaurantId);
}

Task<Bill> BillingService::save(Restaurant restaurant, Menu menu, BillContent content, Actor actor, SaveOptions options)
{
    // Holds the service while the coroutine is suspended; without it the last owner could let go
    // during the transaction, and m_orders and m_data would be gone when syncSoon needs them.
    const auto self = shared_from_this();
    const auto desk = deskFor(std::move(restaurant), std::move(actor));
    // Captures by value, so the work has its own menu, content and options, and shares only the
    // constant desk.
    const auto store = [=](Tx &tx) { return saveBill(tx, *desk, menu, content, options); };
    const Bill bill = co_await m_database->transaction(store);
    syncSoon(desk->restaurantId());
    co_return bill;
}

Task<Bill> BillingService::settle(Restaurant restaurant, Bill bill, Settlement settlement, Actor actor)
{
    const auto self = shared_from_this();
    const auto desk = deskFor(std::move(restaurant), std::move(actor));
    const auto store = [=](Tx &tx) { return settleBill(tx, *desk, bill, settlement); };
    const Bill settled = co_await m_database->transaction(store);
    syncSoon(desk->restaurantId());
    co_return settled;
}

Task<Bill> BillingService::edit(Restaurant restaurant, Menu menu, Bill bill, BillContent content, Actor actor, bool tellsKitchen, DeliveryOfBill delivery)
{
    const auto self = shared_from_this();
    const auto desk = deskFor(std::move(restaurant), std::move(actor));
    // The caller's bill goes in beside the new content, so editBill has both the old state and the
    // wanted one.
    const auto store = [=](Tx &tx) { return editBill(tx, *desk, menu, bill, content, tellsKitchen, delivery); };
    const Bill edited = co_await m_database->transaction(store);
    syncSoon(desk->restaurantId());
    co_return edited;
}

Task<Payments> BillingService::cancel(Restaurant restaurant, Bill bill, std::optional<QString> approval, Actor actor, QString reason)
{
    const auto self = shared_from_this();
    const auto desk = deskFor(std::move(restaurant), std::move(actor));
    const auto store = [=](Tx &tx) { return cancelBill(tx, *desk, bill, approval, reason); };
    const Payments back = co_await m_database->transaction(store);
    syncSoon(desk->restaurantId());
    co_return back;
}

Task<> BillingService::deliveryPrepaid(Restaurant restaurant, Bill bill, Payment payment, Actor actor)
{
    const auto self = shared_from_this();
    const auto desk = deskFor(std::move(restaurant), std::move(actor));
    // Returns nothing, unlike the other bill commands, so there is no result to carry past the
    // sync.
    const auto store = [=](Tx &tx) { recordPrepaid(tx, *desk, bill, payment); };
    co_await m_database->transaction(store);
    syncSoon(desk->restaurantId());
}

Task<Bill> BillingService::billTable(Restaurant restaurant, Menu menu, SeenTable table, BillContent content, Actor actor, bool payLater,
                                     std::optional<Bill> shown, std::optional<QString> approval)
{
    const auto self = shared_from_this();
    const auto desk = deskFor(std::move(restaurant), std::move(actor));
    // The leading :: is needed: inside the class the plain name finds this member, which hides the
    // free function.
    const auto store = [=](Tx &tx) { return ::billTable(tx, *desk, menu, table, content, payLater, shown, approval); };
    const Bill bill = co_await m_database->transaction(store);
    syncSoon(desk->restaurantId());
    co_return bill;
}

Task<Bill> BillingService::partBill(Restaurant restaurant, Menu menu, SeenTable table, BillContent content, Actor actor)
{
    const auto self = shared_from_this();
    const auto desk = deskFor(std::move(restaurant), std::move(actor));
    const auto store = [=](Tx &tx) { return ::partBill(tx, *desk, menu, table, content); };
    const Bill bill = co_await m_database->transaction(store);
    syncSoon(desk->restaurantId());
    co_return bill;
}

Task<qint64> BillingService::sendKot(Restaurant restaurant, QString tableId, QList<BillLine> lines, Actor actor, KotOptions options)
{
    const auto self = shared_from_this();
    const auto desk = deskFor(std::move(restaurant), std::move(actor));
    const auto store = [=](Tx &tx) { return ::sendKot(tx, *desk, tableId, lines, options); };
    const SentKot kot = co_await m_database->transaction(store);
    // A fresh KOT only asks the orders to sync and returns. One from a held order waits for
    // confirm, which needs the changeId and so can only follow the transaction.
    if (!options.fromHeld) {
        m_orders->syncSoon(desk->restaurantId(), 0);
    } else if (const auto refusal = co_await m_orders->confirm(desk->restaurantId(), kot.changeId)) {
        throw ValidationException(*refusal);   // another device was quicker
    }
    co_return kot.no;
}

Task<> BillingService::hold(Restaurant restaurant, TypedKot kot, Actor actor, QString typedId)
{
    const auto self = shared_from_this();
    const auto desk = deskFor(std::move(restaurant), std::move(actor));
    // Storing the held order and forgetting its typed copy share one transaction, so a failure in
    // either keeps the typed copy.
    const auto store = [=](Tx &tx) {
        ::hold(tx, *desk, kot);
        forgetTyped(tx, desk->restaurantId(), typedId);
    };
    co_await m_database->transaction(store);
    m_orders->syncSoon(desk->restaurantId(), 0);
}
