#pragma once
// Devices that print for others: whether this one does, all of them, and where this one sends its bills.
#include "features/menu/menu_models.h"
#include "features/printing/print_station_worker.h"
#include "features/printing/print_stations.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

class PrintStationsController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(bool isStation READ isStation NOTIFY changed FINAL)           // this device
    Q_PROPERTY(QString summary READ summary NOTIFY changed FINAL)            // whether it is one, and for what
    Q_PROPERTY(QString name MEMBER m_name NOTIFY changed FINAL)              // that other devices see, as typed
    Q_PROPERTY(bool bills READ printsBills NOTIFY changed FINAL)
    Q_PROPERTY(bool canBills READ canBills NOTIFY changed FINAL)             // it can be switched
    Q_PROPERTY(QString billsHelp READ billsHelp NOTIFY changed FINAL)
    Q_PROPERTY(int kots READ kots NOTIFY changed FINAL)                      // for which stations of the kitchen
    Q_PROPERTY(QVariant kotModes READ kotModes CONSTANT FINAL)               // value, text
    Q_PROPERTY(bool choosesKitchen READ choosesKitchen NOTIFY changed FINAL)
    Q_PROPERTY(QVariant kitchen READ kitchen NOTIFY changed FINAL)           // value, text
    Q_PROPERTY(QVariant chosen READ chosen NOTIFY changed FINAL)             // of them
    Q_PROPERTY(QString missing READ missing NOTIFY changed FINAL)            // what it takes and could not print
    Q_PROPERTY(QString status READ status NOTIFY changed FINAL)
    Q_PROPERTY(bool fails READ fails NOTIFY changed FINAL)
    Q_PROPERTY(QVariant stations READ stations NOTIFY changed FINAL)         // id, name, detail, removable
    Q_PROPERTY(QString note READ note NOTIFY changed FINAL)                  // on all of them
    Q_PROPERTY(QVariant targets READ targets NOTIFY changed FINAL)           // for this device's bills; none where there is nothing to choose
    Q_PROPERTY(QString target READ target NOTIFY changed FINAL)
public:
    explicit PrintStationsController(QObject *parent = nullptr);
    ~PrintStationsController() override;     // what was typed just before is kept

    bool isReady() const { return !m_deviceId.isEmpty() && m_stations.isReady(); }
    bool isStation() const { return own() != nullptr; }
    QString summary() const;
    bool printsBills() const { return own() && own()->bills; }
    bool canBills() const;
    QString billsHelp() const;
    int kots() const;
    QVariantList kotModes() const;
    bool choosesKitchen() const;
    QVariantList kitchen() const;
    QStringList chosen() const;
    QString missing() const;
    QString status() const { return m_worker ? stationStatusText(m_worker->status()) : QString(); }
    bool fails() const { return m_worker && m_worker->status().error; }
    QVariantList stations() const;
    QString note() const;
    QVariantList targets() const;
    QString target() const;

    Q_INVOKABLE void turn(bool on);
    Q_INVOKABLE void rename(const QString &name);
    Q_INVOKABLE void setBills(bool on);
    Q_INVOKABLE void setKots(int mode);
    Q_INVOKABLE void choose(const QString &stationId, bool isTaken);
    Q_INVOKABLE void remove(const QString &stationId);
    Q_INVOKABLE void sendTo(const QString &stationId);       // empty: to whoever takes them

protected:
    void start() override;

private:
    const PrintStation *own() const;
    PrintStationList others() const;
    QList<PrintStation> billStations() const;                // among the others
    void saveName();
    void save(std::optional<PrintStation> station);
    void change(const PrintStation &station);
    static Task<> read(QPointer<PrintStationsController> self);
    static Task<> store(QPointer<PrintStationsController> self, Task<> work);
    Task<QStringList> waitingAt(QString stationId) const;      // to be printed there
    static Task<> turnOff(QPointer<PrintStationsController> self);
    static Task<> removeOther(QPointer<PrintStationsController> self, PrintStation station);

    Shown<PrintStationList> m_stations;
    Shown<Printers> m_printers;
    Shown<Menu> m_menu;
    std::shared_ptr<PrintStationWorker> m_worker;
    QString m_deviceId, m_name, m_preferred;
    QTimer m_typed;                                          // runs out when the name is typed
};
