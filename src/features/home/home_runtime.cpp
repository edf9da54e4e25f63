#include "features/home/home_runtime.h"
#include "core/async/async.h"
#include "core/db/server_clock.h"
#include "core/db/session_database.h"
#include "core/minutes.h"
#include "features/data/restaurant_data_repository.h"
#include "features/desktop/desktop_toasts.h"
#include "features/growth/install_source.h"
#include "features/lan/lan_controller.h"
#include "features/orders/orders_repository.h"
#include "features/orders/retimed_orders.h"
#include "features/printing/print_station_worker.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/staff/team.h"
#include "features/website/site_name.h"
#include <QGuiApplication>
#include <QWindow>

std::shared_ptr<HomeRuntime> HomeRuntime::build(Providers &providers)
{
    const auto made = std::make_shared<HomeRuntime>(providers);
    connect(made->m_session.get(), &SessionController::changed, made.get(), &HomeRuntime::serve);
    const auto tell = [runtime = made.get()](const QString &message) { emit runtime->waits(message, message); };   // it comes with the internet: the phone may be in a pocket
    connect(made->m_orders.get(), &OrdersRepository::refused, made.get(), [tell, session = made->m_session](const QString &message) {
        const SignedIn *signedIn = session->whoIsSignedIn();
        if (!signedIn || !signedIn->activeRestaurant().isRiderOnly())        // theirs stands on their page
            tell(message);
    });
    connect(made->m_orders.get(), &OrdersRepository::billedTwice, made.get(), tell);
    connect(providers.get<RestaurantDataRepository>().get(), &RestaurantDataRepository::refused, made.get(), tell);
    connect(providers.get<PrintStations>().get(), &PrintStations::asked, made.get(), &HomeRuntime::waits);
    connect(made->m_station.get(), &PrintStationWorker::changed, made.get(), &HomeRuntime::hearStation);
    connect(providers.get<Minutes>().get(), &Minutes::passed, made.get(), &HomeRuntime::readSite);
    connect(providers.get<Minutes>().get(), &Minutes::wasSet, made.get(), &HomeRuntime::followClock);
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, made.get(), [runtime = made.get()](Qt::ApplicationState state) {
        if (state == Qt::ApplicationActive)
            runtime->hearOthers();
    });
    made->m_pulse.callOnTimeout(made.get(), &HomeRuntime::hearOthers);
    made->m_pulse.start(std::chrono::minutes(1));        // not by the clock on the wall: all devices would ask in the same moment
    made->serve();
    return made;
}

HomeRuntime::HomeRuntime(Providers &providers)
    : m_providers(providers), m_session(providers.get<SessionController>()), m_orders(providers.get<OrdersRepository>()),
      m_station(providers.get<PrintStationWorker>()), m_toasts(providers.get<DesktopToasts>()), m_clock(*providers.get<Clock>())
{
}

void HomeRuntime::serve()
{
    const SignedIn *signedIn = m_session->whoIsSignedIn();
    if (!signedIn)
        return;
    const Restaurant &restaurant = signedIn->activeRestaurant();
    m_station->attach(restaurant);
    const QString toldOf = restaurant.isRiderOnly() ? QString() : restaurant.id;     // who only delivers hears of no other customers
    launch("Joining the local network", m_providers.get<LanController>()->startFor(toldOf, signedIn->account.user.fullName.value_or(QString())));
    if (std::exchange(m_restaurantId, restaurant.id) == restaurant.id)
        return;
    m_orders->startLive(restaurant.id);
    startOnce();
}

// The menu is here within a moment of signing in, or of choosing another restaurant. The rest may fail without anybody
// missing it: the printer connects with the next slip, the report goes next time.
void HomeRuntime::startOnce()
{
    const QString userId = m_session->whoIsSignedIn()->account.user.id;      // the first of these may find that the session has ended
    followClock();                                       // it may have been set while the program was closed
    launch("Fetching the restaurant's data", m_providers.get<RestaurantDataRepository>()->sync(m_restaurantId));
    teamProvider(m_providers, m_restaurantId);           // loads it: printing asks whether the kitchen has a screen
    const auto reconnect = [](std::shared_ptr<PrintService> printing, QString restaurantId) -> Task<> { co_await printing->reconnect(restaurantId); };
    launch("Connecting the printer", reconnect(m_providers.get<PrintService>(), m_restaurantId));
    launch("Reporting this installation",
           m_providers.get<InstallSource>()->sendIfNeeded(userId, m_providers.get<ApiClient>()));
    m_siteDue = 0;
    readSite();
}

// Orders come over the live channel. Menu, stock, money, settings, rights and staff have to be asked for, while somebody sees them or
// this device prints for others or hosts them. What was done here on top of another device's change, or waits for a device that is off, goes
// after a while, too: nothing else tells when.
void HomeRuntime::hearOthers()
{
    const bool isNeeded = m_providers.get<Duties>()->isBusy() || std::ranges::any_of(QGuiApplication::topLevelWindows(), &QWindow::isExposed);
    if (m_restaurantId.isEmpty() || !isNeeded)
        return;
    m_providers.get<RestaurantDataRepository>()->syncSoon(m_restaurantId);
    m_orders->syncSoon(m_restaurantId);
    m_providers.get<SyncController>()->readAccountSoon();
    teamProvider(m_providers, m_restaurantId);           // a kitchen display may be new, or gone
}

void HomeRuntime::followClock()
{
    if (m_restaurantId.isEmpty())
        return;
    const auto follow = [restaurantId = m_restaurantId](Tx &tx) {
        ::followClock(tx);
        retimeOrders(tx, restaurantId);
    };
    launch("Moving what was done to the right time", m_providers.get<SessionDatabase>()->transaction(follow));
}

// Bills print the address of the guests' website, whose name may have been changed elsewhere. It is asked for once a day.
void HomeRuntime::readSite()
{
    if (m_restaurantId.isEmpty() || m_clock.running() < m_siteDue)
        return;
    m_siteDue = m_clock.running() + 24 * 3'600'000;
    launch("Reading the website's name", fetchSiteFor(shared_from_this(), m_restaurantId));
}

Task<> HomeRuntime::fetchSiteFor(std::shared_ptr<HomeRuntime> self, QString restaurantId)
{
    try {
        co_await fetchSite(self->m_providers, restaurantId);
    } catch (...) {
        self->m_siteDue = self->m_clock.running() + 10 * 60'000;     // the internet may be back by then
        throw;
    }
}

// Each problem is told once, and again only after it has gone or changed.
void HomeRuntime::hearStation()
{
    const std::optional<QString> error = m_station->status().error;
    if (error == m_stationError)
        return;
    m_stationError = error;
    emit waits("station", error ? "Print station: " + *error : QString());
    if (error)
        m_toasts->show("Print station", *error);
}

#include "moc_home_runtime.cpp"
