#pragma once
// Prints on this device what others send it, for as long as it is one of the restaurant's print stations. Works in the
// background: what goes wrong stands in its status.
#include "core/clock.h"
#include "core/env.h"
#include "features/desktop/duties.h"
#include "features/printing/print_service.h"
#include "features/printing/print_stations.h"
#include "features/printing/printed_kots.h"
#include <QTimer>

class OrdersRepository;
class RestaurantDataRepository;
class SessionController;
class SessionDatabase;

struct StationStatus {
    bool active = false;                     // this device is a print station
    int waiting = 0;                         // jobs that are still to be printed
    std::optional<QString> error = {};       // the last problem
    bool operator==(const StationStatus &) const = default;
};
QString stationStatusText(const StationStatus &status);

// Those still to be printed, the oldest first. After two hours nobody waits for one any more.
QList<PrintJob> openJobs(Tx &tx, const QString &restaurantId, const std::optional<QString> &stationId = {});   // none: this device
void rememberJob(Tx &tx, const QString &restaurantId, const QString &jobId);   // as printed, whatever the board says

class PrintStationWorker : public QObject, public std::enable_shared_from_this<PrintStationWorker> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<PrintStationWorker> build(Providers &providers);
    explicit PrintStationWorker(Providers &providers);

    void attach(const Restaurant &restaurant);   // the one that is worked in; again when its settings change
    const StationStatus &status() const { return m_status; }
    void close();

signals:
    void changed();

private:
    struct Outcome {
        bool printed = true;                 // all of it
        std::optional<QString> problem = {};
        std::optional<KotPrint> missing = {};   // some of a KOT has printed, and this has not
    };
    std::optional<PrintStation> station() const;
    void follow();
    void followJobs();
    void followPrinted();
    void show();
    Task<> announce();
    Task<> work();
    Task<> printAll(Restaurant restaurant);
    struct Pass {
        std::optional<QString> problem = {}; // the last one
        QList<PrintJob> left = {};
    };
    Task<Pass> printOpen(Restaurant restaurant);
    bool isWorkingIn(const Restaurant &restaurant) const;
    Task<Outcome> print(Restaurant restaurant, PrintJob job);
    Task<> learnDishes(QString restaurantId, QList<BillLine> lines);
    Task<> tellPrinted(QString restaurantId, PrintJob job, std::optional<KotPrint> missing);
    Task<> tellTables(QString restaurantId, QList<PrintedKot> kots);

    std::shared_ptr<SessionDatabase> m_database;
    std::shared_ptr<OrdersRepository> m_orders;
    std::shared_ptr<RestaurantDataRepository> m_data;
    std::shared_ptr<PrintStations> m_stations;
    std::shared_ptr<PrintService> m_service;
    std::shared_ptr<SessionController> m_session;
    std::shared_ptr<Duties> m_duties;
    Env m_env;
    Clock m_clock;

    std::optional<Restaurant> m_restaurant;
    std::shared_ptr<Live<std::optional<PrintStation>>> m_station;   // this device's own
    std::shared_ptr<Live<QList<PrintJob>>> m_jobs;
    std::shared_ptr<Live<QList<PrintedKot>>> m_printed;
    QList<PrintedKot> m_told;
    StationStatus m_status;
    std::optional<QString> m_error;
    QSet<QString> m_failed;                  // printers, in the last pass: each holds up its own slips only
    bool m_isWorking = false, m_hasMore = false;
    QTimer m_retry, m_heartbeat;
};
