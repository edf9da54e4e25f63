#pragma once
// Print stations: devices of the restaurant that print for the others, on the printers that they are connected to. Each tells
// so in a document on a board that all devices see, and a job for it is a document on another.
#include "core/async/task.h"
#include "core/providers.h"
#include "features/printing/print_jobs.h"
#include "features/printing/printer_config.h"
#include <QObject>
#include <map>
#include <set>

class OrdersRepository;
class SessionDatabase;

using StationIds = std::set<QString>;        // of the kitchen

struct PrintStation {
    QString id;                              // of the device
    QString name;
    bool bills = false;
    std::optional<StationIds> kitchen = {};  // whose KOTs it prints; nothing: all

    static std::optional<PrintStation> fromDoc(const QString &id, const Json &value);
    JsonObject toDoc(qint64 at) const;
    bool kots() const { return !kitchen || !kitchen->empty(); }
    bool prints() const { return bills || kots(); }
    bool names(const QString &kitchenStation) const { return kitchen && kitchen->contains(kitchenStation); }
    bool operator==(const PrintStation &) const = default;
};
using PrintStationList = QList<PrintStation>;

PrintStationList printStationsNow(Tx &tx, const QString &restaurantId);   // by name
std::shared_ptr<Live<PrintStationList>> printStationsProvider(Providers &providers, const QString &restaurantId);

// The device that this one hands its jobs to when several could take them.
std::optional<QString> preferredStation(Tx &tx, const QString &restaurantId);
void setPreferredStation(Tx &tx, const QString &restaurantId, const std::optional<QString> &stationId);

// Who could print what, as seen from one device.
struct PrintPlaces {
    Printers printers = {};                  // its own
    PrintStationList others = {};            // without itself
    std::optional<QString> preferred = {};

    static PrintPlaces of(Tx &tx, const QString &restaurantId);

    const PrintStation *billStation() const; // null: none
};

// Which stations of the kitchen each print station gets, and which print here. A printer of this device that names the kitchen's
// station comes first, then a print station that names it, then whoever takes the rest, here before elsewhere.
struct KotRoutes {
    struct Route {
        PrintStation to;
        StationIds kitchen = {};
        bool operator==(const Route &) const = default;
    };
    QList<Route> routes = {};                // in the order in which they were found
    StationIds here = {};
    bool operator==(const KotRoutes &) const = default;
};
// `taken`: who has got a KOT already that there is more to say of, by the kitchen's stations.
using KotTakers = std::map<QString, PrintStation>;
KotRoutes kotRoutes(const PrintPlaces &places, const QStringList &kitchenStations, const KotTakers &taken = {});

// Who could take over when it fails here. What nobody could take stays in `here`.
KotRoutes kotStationsFor(const PrintPlaces &places, const StationIds &kitchenStations);

class PrintStations : public QObject, public std::enable_shared_from_this<PrintStations> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<PrintStations> build(Providers &providers);
    PrintStations(std::shared_ptr<SessionDatabase> database, std::shared_ptr<OrdersRepository> orders)
        : m_database(std::move(database)), m_orders(std::move(orders)) {}

    // This device, whatever id the station has.
    Task<> registerStation(QString restaurantId, PrintStation station);
    Task<> unregisterStation(QString restaurantId);
    // Nobody works at this device for a while: others send it no slips until somebody does again. What it has still prints then.
    Task<> pauseStation(QString restaurantId);
    Task<> resumeStation(QString restaurantId);
    // Any device. What waits there is never printed, also when it prints again: by then the kitchen was told in another way.
    Task<> removeStation(QString restaurantId, QString stationId);

    // See print_jobs.h. Gives the job's id.
    Task<QString> send(QString restaurantId, PrintStation to, PrintJobType type, JsonObject payload, QString by);
    Task<> lookAfter(QString restaurantId, QString jobId);           // a while later: asks somebody unless it has printed
    // Somebody has to do something in place of what can't be sent, or of these jobs: once for each. What still prints then says that it is late.
    Task<> askInstead(QString restaurantId, QString message, QStringList jobs = {});

signals:
    void asked(const QString &about, const QString &message);        // stays to be read. Empty: it is over, as the slip has printed

private:
    std::shared_ptr<SessionDatabase> m_database;
    std::shared_ptr<OrdersRepository> m_orders;
    std::map<QString, std::shared_ptr<Live<bool>>> m_waiting;    // what somebody was asked to do, by the first of its jobs: whether any still waits
    QSet<QString> m_asked;                   // the jobs
};
