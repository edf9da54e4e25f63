#include "features/selling/guest_order_desk.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/errors/errors.h"
#include "features/auth/session_controller.h"
#include "features/money/business_day.h"
#include "features/orders/orders_repository.h"
#include "features/printing/print_actions.h"
#include "features/tables/floor.h"
#include "features/tables/running_tables.h"
#include <algorithm>

GuestOrderDesk::GuestOrderDesk(Providers &providers)
    : m_providers(providers), m_orders(providers.get<OrdersRepository>()), m_prints(providers.get<PrintActions>()),
      m_session(providers.get<SessionController>()), m_clock(*providers.get<Clock>())
{
}

Task<qint64> GuestOrderDesk::accept(Restaurant restaurant, QrOrder order)
{
    const auto self = shared_from_this();
    const qint64 day = businessDay(m_clock.now(), restaurant.dayStartMinutes());
    const qint64 kotNo = co_await m_orders->takeKot(restaurant.id, day);
    const auto refusal = co_await acceptQr(m_orders, restaurant.id, order, day, kotNo);
    if (!refusal)
        co_return kotNo;
    if (refusal->isSure)                     // another device may have taken it, and as KOT with this number
        throw ValidationException(refusal->message);
    m_unsure.push_back({restaurant, order, kotNo});
    if (auto &tables = m_tables[restaurant.id]; !tables) {
        tables = tablesProvider(m_providers, restaurant.id);
        connect(tables.get(), &LiveBase::changed, this, [this, id = restaurant.id] { printWhatCame(id); });
    }
    printWhatCame(restaurant.id);
    throw ValidationException(refusal->message);
}

Task<> GuestOrderDesk::reject(Restaurant restaurant, QrOrder order)
{
    const auto self = shared_from_this();
    if (const auto refusal = co_await rejectQr(m_orders, restaurant.id, order))
        throw ValidationException(refusal->message);
}

// A table shows a guest's KOT with the number that this till had taken, accepted by the person at it. The guests may have moved.
void GuestOrderDesk::printWhatCame(const QString &restaurantId)
{
    const TableStates tables = m_tables[restaurantId]->valueOr({});
    const auto hasCome = [&](const Unsure &unsure) {
        const auto isIts = [&](const Kot &kot) { return kot.no == unsure.kotNo && kot.fromQr && kot.by.id == m_session->actor().id; };
        const auto hasIt = [&](const TableState &table) {
            const auto *running = std::get_if<RunningTable>(&table);
            return running && std::ranges::any_of(running->order.kots, isIts);
        };
        return unsure.restaurant.id == restaurantId && std::ranges::any_of(tables, hasIt);
    };
    std::vector<Unsure> came;
    std::ranges::copy_if(m_unsure, std::back_inserter(came), hasCome);
    std::erase_if(m_unsure, hasCome);
    for (const Unsure &unsure : came)
        launch("Printing a guest's order", print(unsure.restaurant, unsure.order, unsure.kotNo, nullptr));
}

Task<> GuestOrderDesk::print(Restaurant restaurant, QrOrder order, qint64 kotNo, std::shared_ptr<PrintHost> host)
{
    const auto self = shared_from_this();
    const auto read = [clock = m_clock, id = restaurant.id](Tx &tx) { return floorNow(tx, clock, id); };
    const Floor floor = co_await m_providers.get<AppDatabase>()->read(read);
    KotSlip slip{.no = kotNo, .at = m_clock.seconds(), .type = OrderType::DineIn, .lines = order.lines, .by = m_session->actor().name,
                 .customer = order.name, .table = floor.nameOf(order.tableId)};
    for (BillLine &line : slip.lines)
        line.kotNo = kotNo;
    slip.note = "QR order · Ph " + order.phoneText() + (order.note ? " · " + *order.note : QString());
    co_await m_prints->printKot(restaurant, slip, host, order.tableId);
}

#include "moc_guest_order_desk.cpp"
