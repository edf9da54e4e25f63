#pragma once
// What runs in the background for the restaurant that somebody is signed in to: the live channel, printing for other
// devices, what others change, and the news that reach the person on whatever page they are.
#include "core/clock.h"
#include "core/async/task.h"
#include "core/providers.h"
#include <QPointer>
#include <QTimer>

class DesktopToasts;
class OrdersRepository;
class PrintStationWorker;
class SessionController;

class HomeRuntime : public QObject, public std::enable_shared_from_this<HomeRuntime> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<HomeRuntime> build(Providers &providers);
    explicit HomeRuntime(Providers &providers);

signals:
    // To be shown wherever the person is, until they have read it, or it is over: an empty message.
    void waits(const QString &what, const QString &message);

private:
    void serve();          // the active restaurant; again when it or its settings change
    void hearStation();
    void startOnce();
    void hearOthers();
    void readSite();
    void followClock();    // that was set
    static Task<> fetchSiteFor(std::shared_ptr<HomeRuntime> self, QString restaurantId);

    Providers &m_providers;
    std::shared_ptr<SessionController> m_session;
    std::shared_ptr<OrdersRepository> m_orders;
    std::shared_ptr<PrintStationWorker> m_station;
    std::shared_ptr<DesktopToasts> m_toasts;
    std::optional<QString> m_stationError;
    QString m_restaurantId;
    const Clock m_clock;
    QTimer m_pulse{this};
    qint64 m_siteDue = 0;                     // by the clock that nobody sets
};
