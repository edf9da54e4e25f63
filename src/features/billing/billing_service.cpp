/*
 * Turns what a screen asks for into a lambda around one of the free command functions, such as
 * saveBill or settleBill, and passes it to run. There the command gets the transaction and a Desk
 * made of the restaurant, the actor and the clock, and the orders repository is asked to sync once
 * the transaction has ended well. The public methods decide only which command runs and, for
 * kitchen tickets and held items, that the sync has no delay.
 */
#include "features/billing/billing_service.h"

std::shared_ptr<BillingService> BillingService::build(Providers &providers)
{
    // It has to be owned by a shared_ptr from the start: run calls shared_from_this, which throws
    // for an object that has no such owner.
    return std::make_shared<BillingService>(providers.get<SessionDatabase>(), providers.get<OrdersRepository>(), *providers.get<Clock>());
}

template <class Command>
Task<std::invoke_result_t<Command &, Tx &, const Desk &>> BillingService::run(Restaurant restaurant, Actor actor, Command command, int syncDelay)
{
    // Held in the coroutine's frame, this keeps the service and its members alive while the
    // transaction is awaited, even if the last outside owner lets go meanwhile.
    const auto self = shared_from_this();
    const auto work = [command, desk = Desk{restaurant, actor, m_clock}](Tx &tx) { return command(tx, desk); };
    // A void result can't be kept in a variable, hence two branches: cancel, deliveryPrepaid and
    // hold take this one. In both, an exception from the transaction leaves before syncSoon, so a
    // failed command asks for no sync.
    if constexpr (std::is_void_v<decltype(command(std::declval<Tx &>(), std::declval<const Desk &>()))>) {
        co_await m_database->transaction(work);
        m_orders->syncSoon(restaurant.id, syncDelay);
    } else {
        auto result = co_await m_database->transaction(work);
        m_orders->syncSoon(restaurant.id, syncDelay);
        co_return result;
    }
}

Task<Bill> BillingService::save(Restaurant restaurant, Menu menu, BillContent content, Actor actor, SaveOptions options)
{
    const auto command = [=](Tx &tx, const Desk &desk) { return saveBill(tx, desk, menu, content, options); };
    co_return co_await run(restaurant, actor, command);
}

Task<Bill> BillingService::settle(Restaurant restaurant, Bill bill, Settlement settlement, Actor actor)
{
    const auto command = [=](Tx &tx, const Desk &desk) { return settleBill(tx, desk, bill, settlement); };
    co_return co_await run(restaurant, actor, command);
}

Task<Bill> BillingService::edit(Restaurant restaurant, Menu menu, Bill bill, BillContent content, Actor actor)
{
    const auto command = [=](Tx &tx, const Desk &desk) { return editBill(tx, desk, menu, bill, content); };
    co_return co_await run(restaurant, actor, command);
}

Task<> BillingService::cancel(Restaurant restaurant, Bill bill, std::optional<QString> approval, Actor actor, QString reason)
{
    const auto command = [=](Tx &tx, const Desk &desk) { cancelBill(tx, desk, bill, approval, reason); };
    co_await run(restaurant, actor, command);
}

Task<> BillingService::deliveryPrepaid(Restaurant restaurant, Bill bill, Payment payment, Actor actor)
{
    const auto command = [=](Tx &tx, const Desk &desk) { recordPrepaid(tx, desk, bill, payment); };
    co_await run(restaurant, actor, command);
}

Task<Bill> BillingService::billTable(Restaurant restaurant, Menu menu, SeenTable table, BillContent content, Actor actor, bool payLater)
{
    // Without the leading :: the name would find this method itself instead of the free function,
    // and the call wouldn't compile. The same goes for partBill and sendKot.
    const auto command = [=](Tx &tx, const Desk &desk) { return ::billTable(tx, desk, menu, table, content, payLater); };
    co_return co_await run(restaurant, actor, command);
}

Task<Bill> BillingService::partBill(Restaurant restaurant, Menu menu, SeenTable table, BillContent content, Actor actor)
{
    const auto command = [=](Tx &tx, const Desk &desk) { return ::partBill(tx, desk, menu, table, content); };
    co_return co_await run(restaurant, actor, command);
}

Task<qint64> BillingService::sendKot(Restaurant restaurant, QString tableId, QList<BillLine> lines, Actor actor, KotOptions options)
{
    const auto command = [=](Tx &tx, const Desk &desk) { return ::sendKot(tx, desk, tableId, lines, options); };
    // The last argument is the sync delay: 0 here and in hold, while the other commands name none.
    co_return co_await run(restaurant, actor, command, 0);
}

Task<> BillingService::hold(Restaurant restaurant, QString tableId, QList<BillLine> lines, Actor actor, QString note)
{
    const auto command = [=](Tx &tx, const Desk &desk) { holdItems(tx, desk, tableId, lines, note); };
    co_await run(restaurant, actor, command, 0);
}
