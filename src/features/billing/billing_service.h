/*
 * Gives the screens one coroutine for each thing they can do to a bill or a table, all built on
 * the database, the orders repository and the clock that are held here. Arguments are taken by
 * value, because a coroutine may go on after its caller's variables are gone.
 */
#pragma once
// Commands on bills and tables for the screens: each runs whole in one transaction and is sent soon after. What can't be
// done ends with a ValidationException and its sentence, and changes nothing.
#include "core/db/session_database.h"
#include "features/billing/bill_commands.h"
#include "features/billing/table_bills.h"
#include "features/orders/orders_repository.h"

class BillingService : public std::enable_shared_from_this<BillingService> {
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<BillingService> build(Providers &providers);
    // Public because make_shared has to reach it, but build is the way to get one: an object on
    // the stack would fail at shared_from_this.
    BillingService(std::shared_ptr<SessionDatabase> database, std::shared_ptr<OrdersRepository> orders, Clock clock)
        : m_database(std::move(database)), m_orders(std::move(orders)), m_clock(std::move(clock)) {}

    Task<Bill> save(Restaurant restaurant, Actor actor, Menu menu, BillContent content, SaveOptions options = {});
    Task<Bill> settle(Restaurant restaurant, Actor actor, Bill bill, Settlement settlement);
    Task<Bill> edit(Restaurant restaurant, Actor actor, Menu menu, Bill bill, BillContent content);
    Task<> cancel(Restaurant restaurant, Actor actor, Bill bill, std::optional<QString> approval, QString reason);
    Task<> deliveryPrepaid(Restaurant restaurant, Actor actor, Bill bill, Payment payment);

    Task<Bill> billTable(Restaurant restaurant, Actor actor, Menu menu, SeenTable table, BillContent content, bool payLater);
    Task<Bill> partBill(Restaurant restaurant, Actor actor, Menu menu, SeenTable table, BillContent content);
    Task<qint64> sendKot(Restaurant restaurant, Actor actor, QString tableId, QList<BillLine> lines, KotOptions options = {});
    Task<> hold(Restaurant restaurant, Actor actor, QString tableId, QList<BillLine> lines, QString note);

private:
    // The task yields whatever the command returns: a Bill, a qint64 or nothing. The body is in
    // the .cpp file, so only code there can use this template.
    template <class Command>
    Task<std::invoke_result_t<Command &, Tx &, const Desk &>> run(Desk desk, Command command);

    std::shared_ptr<SessionDatabase> m_database;
    std::shared_ptr<OrdersRepository> m_orders;
    Clock m_clock;
};
