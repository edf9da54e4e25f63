#pragma once
// What the rest of the program calls to print. A slip comes out here or on a device that prints for this one; the person is
// asked what to do when it doesn't. `host` may be null: then everything prints all the same.
#include "features/printing/paper_job.h"
#include "features/printing/print_stations.h"

class Connectivity;
class OrdersRepository;
class SessionController;
class SessionDatabase;

class PrintActions : public std::enable_shared_from_this<PrintActions> {
public:
    static constexpr bool endsWithSession = true;
    using Host = std::shared_ptr<PrintHost>;
    enum Kind { FirstPrint, Reprint };

    static std::shared_ptr<PrintActions> build(Providers &providers);

    // Each tells whether all of it is on paper, or has left this device for those who print or read it elsewhere.
    Task<bool> printBill(Restaurant restaurant, Bill bill, Host host, Kind kind = FirstPrint);
    // `told`: to the person, such as "KOT #5 sent · T2", once that is so. Else they hear what to tell the kitchen.
    Task<bool> printKot(Restaurant restaurant, KotSlip kot, Host host, std::optional<QString> tableId = {}, Kind kind = FirstPrint, QString told = {});
    Task<> printKots(Restaurant restaurant, QList<KotSlip> kots, Host host, std::optional<QString> tableId = {}, QString told = {});   // one after another
    Task<bool> printOnBillPrinter(Restaurant restaurant, PrintService::Ticket ticket, QString what, Host host);   // "print the day close"

    Task<bool> printsKots(QString restaurantId);                         // here or elsewhere; else the person tells the kitchen what changes
    Task<> printTokens(Restaurant restaurant, Bill bill, Host host);     // if it has a token

    struct Services {
        std::shared_ptr<SessionDatabase> database;
        std::shared_ptr<PrintService> printing;
        std::shared_ptr<PrintStations> stations;
        std::shared_ptr<OrdersRepository> orders;
        std::shared_ptr<SessionController> session;
        std::shared_ptr<Connectivity> connectivity;
        Env env;
        Clock clock;
    };
    explicit PrintActions(Services services) : m_services(std::move(services)) {}

private:
    const Services m_services;
};
