/*
 * Sets up a Till against a cloud server in the same process. Both constructors end in restart(),
 * which builds the program anew on the same database file and gives it the played devices. Signing
 * in takes two steps: enter() opens the session, and signIn() then also waits for a sync.
 */
#include "support/screens/demo_till.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/db/session_database.h"
#include "core/device_region.h"
#include "core/env.h"
#include "core/storage/secure_store.h"
#include "features/auth/auth_repository.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"

DemoTill::DemoTill() : DemoTill(nullptr) {}

// A second device shares the first one's account, and so its cloud and clock offset, but has its
// own keyring and folder.
DemoTill::DemoTill(const DemoTill *first)
    : m_account(first ? first->m_account : std::make_shared<Account>()), later(m_account->later), cloud(m_account->cloud),
      demo(first ? first->demo : cloud.store.transaction(&cloud::addDemo)), m_keyring(std::make_shared<MemorySecureStore>())
{
    restart();
}

DemoTill::~DemoTill() = default;

void DemoTill::restart()
{
    close();
    // The clock is copied from the cloud, so both follow the same stopped or shifted time. `wrong`
    // shifts this device's time of day but not the time since its computer started.
    const auto right = [clock = cloud.services.clock] { return clock.milliseconds(); };
    m_till.emplace(databaseFile(), Clock([=, this] { return right() + wrong; }, [=, this] { return right() - started; }));
    m_till->providers.use(std::make_shared<Env>(Env{.server = cloud.url(), .site = QUrl("https://tillora.example"),
                                                    .supportEmail = "help@tillora.example", .guestDomain = "guests.tillora.example", .smsServer = cloud.url()}));
    m_till->providers.use<Cameras>(cameras);
    m_till->providers.use<Notifications>(desktop);
    m_till->providers.use<PaymentPage>(payments);
    m_till->providers.use(m_keyring);
    m_till->providers.use(guestsDisplay);
}

void DemoTill::goAbroad()
{
    m_till->providers.use(std::make_shared<DeviceRegion>(DeviceRegion{.locale = "en_US", .secondsFromUtc = 0}));
}

void DemoTill::liveMonth()
{
    cloud.store.transaction([this](Tx &tx) { cloud::addMonth(tx, demo); });
}

void DemoTill::keepMonth(const QString &file)
{
    liveMonth();
    QFile::remove(file);
    cloud.store.copyTo(file);
}

void DemoTill::takeMonth(const QString &file)
{
    cloud.store.copyFrom(file);
    // The copied store brings its own data, so the demo's ids are read again from it.
    demo = cloud.store.transaction(&cloud::demoIn);
}

void DemoTill::openOutlets()
{
    cloud.store.transaction([this](Tx &tx) {
        cloud::addOutlets(tx, demo);
        cloud::liveOutlets(tx, demo);
    });
}

void DemoTill::signIn(const QString &personId)
{
    enter(personId);
    waitFor(m_till->providers.get<SyncController>()->syncNow());
}

void DemoTill::enter(const QString &personId)
{
    // The cloud links the secret to the person directly, so no browser is needed before the till
    // polls with it.
    const QString secret = cloud.services.pcSignIns.link(personId);
    const auto account = waitFor(m_till->providers.get<AuthRepository>()->pollPcLogin(secret));
    waitFor(m_till->providers.get<SessionController>()->signedIn(account.value()));
}
