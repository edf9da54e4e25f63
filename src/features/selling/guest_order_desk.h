#pragma once
// Takes the orders that guests send from their tables. The server decides each at once; the KOT of one that it has accepted reaches
// the kitchen whatever became of the page on which somebody pressed Accept, and of the server's answer.
#include "core/providers.h"
#include "features/account/account.h"
#include "features/printing/print_host.h"
#include "features/tables/guest_orders.h"
#include "features/tables/run_order.h"

class OrdersRepository;
class PrintActions;
class SessionController;

class GuestOrderDesk : public QObject, public std::enable_shared_from_this<GuestOrderDesk> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<GuestOrderDesk> build(Providers &providers) { return std::make_shared<GuestOrderDesk>(providers); }
    explicit GuestOrderDesk(Providers &providers);

    // Throw ValidationException with what the person has to know when the order stays as it was.
    Task<qint64> accept(Restaurant restaurant, QrOrder order);   // gives the number of its KOT
    Task<> reject(Restaurant restaurant, QrOrder order);
    // Its KOT, with the table as the floor calls it.
    Task<> print(Restaurant restaurant, QrOrder order, qint64 kotNo, std::shared_ptr<PrintHost> host);

private:
    // Accepted perhaps: the server gave no answer.
    struct Unsure {
        Restaurant restaurant;
        QrOrder order;
        qint64 kotNo;
    };
    void printWhatCame(const QString &restaurantId);

    Providers &m_providers;
    std::shared_ptr<OrdersRepository> m_orders;
    std::shared_ptr<PrintActions> m_prints;
    std::shared_ptr<SessionController> m_session;
    Clock m_clock;
    std::vector<Unsure> m_unsure;
    QHash<QString, std::shared_ptr<Live<TableStates>>> m_tables;     // followed for those, by restaurant
};
