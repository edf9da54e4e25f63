#pragma once
// Takes the orders that guests send from their tables. The server decides each at once; the KOT of one that it has accepted reaches
// the kitchen whatever became of the page on which somebody pressed Accept, of the server's answer, and of the program.
#include "core/providers.h"
#include "features/account/account.h"
#include "features/printing/kot_ticket.h"
#include "features/printing/print_host.h"
#include "features/tables/guest_orders.h"
#include "features/tables/run_order.h"

class OrdersRepository;
class PrintActions;
class SessionController;
class SessionDatabase;

class GuestOrderDesk : public QObject, public std::enable_shared_from_this<GuestOrderDesk> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<GuestOrderDesk> build(Providers &providers) { return std::make_shared<GuestOrderDesk>(providers); }
    explicit GuestOrderDesk(Providers &providers);

    // Both throw ValidationException with what the person has to know when the order stays as it was.
    Task<> accept(Restaurant restaurant, QrOrder order, std::shared_ptr<PrintHost> host);   // and prints its KOT
    Task<> reject(Restaurant restaurant, QrOrder order);

    // Once, when the restaurant is opened: sees to what was accepted before the program ended, and not printed.
    Task<> resume(Restaurant restaurant, std::shared_ptr<PrintHost> host);

private:
    // Accepted perhaps: there is no answer yet. It is kept on the disk for as long.
    struct Accepted {
        KotSlip slip;
        QString tableId, by;                 // by: the person's id
        JsonObject toJson() const;
        static std::optional<Accepted> fromJson(const Json &value);
    };
    struct Unsure {
        Restaurant restaurant;
        Accepted accepted;
        std::shared_ptr<PrintHost> host;
    };
    static QList<Accepted> kept(Tx &tx, const QString &restaurantId);
    static void keep(Tx &tx, const QString &restaurantId, const QList<Accepted> &all);
    Task<> forget(QString restaurantId, qint64 kotNo);
    Task<Unsure> seated(Unsure sure);
    Task<> print(Unsure sure);
    Task<> printAtTable(Unsure sure);
    void follow(Unsure unsure);
    void printWhatCame(const QString &restaurantId);

    Providers &m_providers;
    std::shared_ptr<SessionDatabase> m_database;
    std::shared_ptr<OrdersRepository> m_orders;
    std::shared_ptr<PrintActions> m_prints;
    std::shared_ptr<SessionController> m_session;
    Clock m_clock;
    QSet<QString> m_resumed;                 // restaurants
    std::vector<Unsure> m_unsure;
    QHash<QString, std::shared_ptr<Live<TableStates>>> m_tables;     // followed for those, by restaurant
};
