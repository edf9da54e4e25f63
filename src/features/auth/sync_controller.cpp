/*
 * Keeps this device and the server in step by cycles that run one at a time, and publishes the
 * outcome as one status. Whoever asks for a sync joins the shared `m_run`; `run` repeats `cycle`
 * while new settings or `m_goesAgain` call for it, then shows the result. Signals from the
 * repositories either ask for another cycle or bring a message, which waits in `m_news` while a
 * cycle runs. After an Offline outcome a timer leads to `tryLine`, which tries the orders first
 * and then a whole cycle.
 */
#include "features/auth/sync_controller.h"
#include "core/async/async.h"
#include "core/db/outbox.h"
#include "core/db/restaurants.h"
#include "core/db/session_database.h"
#include "core/db/unsent.h"
#include "features/account/stranded_sales.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/stock_commands.h"
#include "features/orders/orders_repository.h"
#include "features/auth/session_controller.h"
#include "features/settings/settings_repository.h"
#include "platform/connectivity.h"
#include <QTimer>

namespace {

// Rethrows the failure to sort it by type. A network failure or a timeout becomes Offline, for
// which `run` sets its timer; the rest becomes Failed, which gets no timer. The time of the last
// good cycle is kept either way.
SyncStatus afterFailure(const std::exception_ptr &failure, const std::optional<QDateTime> &lastSynced)
{
    try {
        std::rethrow_exception(failure);
    } catch (const NetworkException &e) {
        return {SyncPhase::Offline, lastSynced, e.message};
    } catch (const TimeoutAppException &e) {
        return {SyncPhase::Offline, lastSynced, e.message};
    } catch (...) {
        return {SyncPhase::Failed, lastSynced, messageOf(std::current_exception())};
    }
}

}

SyncController::SyncController(Providers &providers)
    : m_session(providers.session()), m_controller(providers.get<SessionController>()), m_settings(providers.get<SettingsRepository>()),
      m_accounts(providers.get<AccountRepository>()), m_database(providers.get<SessionDatabase>()), m_connectivity(providers.get<Connectivity>()), m_clock(*providers.get<Clock>())
{
    connect(m_settings.get(), &SettingsRepository::refused, this, &SyncController::tellRefusal);
    connect(m_connectivity.get(), &Connectivity::returned, this, &SyncController::goAgain);
}

std::shared_ptr<SyncController> SyncController::build(Providers &providers)
{
    const auto controller = std::make_shared<SyncController>(providers);
    const auto data = providers.get<RestaurantDataRepository>();
    const auto orders = providers.get<OrdersRepository>();
    connect(data.get(), &RestaurantDataRepository::refused, controller.get(), &SyncController::tellRefusal);
    connect(data.get(), &RestaurantDataRepository::freedOthers, controller.get(), &SyncController::goAgain);
    connect(orders.get(), &OrdersRepository::refused, controller.get(), &SyncController::tellRefusal);
    // The lambda holds a plain reference, so that the connection doesn't keep the controller
    // alive; as the context object, the controller ends the connection when it goes.
    connect(orders.get(), &OrdersRepository::billedTwice, controller.get(), [&controller = *controller](const QString &message) {
        controller.tell(SyncPhase::BilledTwice, message);
    });
    connect(orders.get(), &OrdersRepository::connected, controller.get(), &SyncController::catchUp);
    connect(orders.get(), &OrdersRepository::freedOthers, controller.get(), &SyncController::goAgain);
    connect(orders.get(), &OrdersRepository::purchasesCame, data.get(), &RestaurantDataRepository::syncAfterOthers);
    // The order matters beyond the cycle: `tryLine` takes the last store to be the orders.
    controller->addStep(data);
    controller->addStep(orders);
    return controller;
}

bool SyncController::syncedWithin() const
{
    // `lastSynced` can be read unchecked because Synced comes from a finished `cycle`, which sets
    // the time with it. Whole seconds are compared: 29 still counts, 30 doesn't.
    return m_status.phase == SyncPhase::Synced && m_status.lastSynced->secsTo(m_clock.now()) < 30;
}

void SyncController::tellRefusal(const QString &message)
{
    tell(SyncPhase::Failed, message);
    readAccountSoon();                       // the person's rights may be others by now
}

void SyncController::readAccountSoon()
{
    // Several refusals in a row share one reading through `m_reading`.
    if (m_controller->whoIsSignedIn())
        launch("Reading the account again", m_reading.join(&SyncController::readAccount, shared_from_this()));
}

Task<> SyncController::readAccount(std::shared_ptr<SyncController> self)
{
    const Account account = co_await self->m_accounts->fetch();
    // The session may have ended during the wait, so it is checked before the account is applied.
    self->m_session->check();
    self->m_controller->applySynced(account);
}

Task<> SyncController::syncNow()
{
    co_await m_run.join(&SyncController::run, shared_from_this());
}

void SyncController::tell(SyncPhase phase, const QString &message)
{
    // Shown at once, the message would be overwritten by the outcome of the running cycle. A
    // second message replaces one that still waits. Its time stays empty, since `run` takes that
    // from the outcome.
    if (m_run.isRunning())
        m_news = {phase, {}, message};
    else
        show({phase, m_status.lastSynced, message});
}

// The network may be back long before the server is. Or the server alone was away: what was saved meanwhile has failed to go,
// and nothing else sends it.
void SyncController::catchUp()
{
    const SignedIn *signedIn = m_controller->whoIsSignedIn();
    // After a failure a whole cycle is due, as settings and account may have been left out too.
    // Otherwise the stores alone are synced, for the restaurant of whoever is signed in.
    if (m_status.phase == SyncPhase::Offline || m_status.phase == SyncPhase::Failed)
        launch("Syncing", syncNow());
    else if (signedIn) {
        if (m_run.isRunning()) {             // it may wait for an answer that won't come any more
            launch("Sending settings", m_settings->flush());
            goAgain();
        }
        for (const auto &weak : m_stores)
            if (const auto store = weak.lock())
                launch("Syncing", store->sync(signedIn->restaurantId));
    }
}

// The orders' own line may lie dead without a word, or outlast the trouble. What is asked on it finds out: it is opened anew, or answers.
Task<> SyncController::tryLine(std::shared_ptr<SyncController> self)
{
    const SignedIn *signedIn = self->m_controller->whoIsSignedIn();
    const auto orders = self->m_stores.empty() ? nullptr : self->m_stores.back().lock();
    // Two seconds have passed since the timer was set: another cycle may have succeeded or be
    // running, or the person may have signed out.
    if (self->m_status.phase != SyncPhase::Offline || !signedIn || !orders)
        co_return;
    co_await orders->sync(signedIn->restaurantId);
    // Asked again, because a line that opens during the wait can start a cycle through `catchUp`.
    // If this sync ends Offline too, `run` sets the timer anew.
    if (self->m_status.phase == SyncPhase::Offline)
        co_await self->syncNow();
}

void SyncController::goAgain()
{
    // The flag is set before joining. A cycle that runs already finds it at its end and goes round
    // again; if none runs, the new `run` clears it first, so it costs no second cycle.
    m_goesAgain = true;
    launch("Syncing", syncNow());
}

// What is saved, or connected, after a cycle has begun gets one more.
Task<> SyncController::run(std::shared_ptr<SyncController> self)
{
    const auto &state = self->m_controller->state();
    if (!state || *state == SessionState(SignedOut()))
        co_return;
    self->show({SyncPhase::Syncing, self->m_status.lastSynced});
    SyncStatus outcome;
    do {
        // Cleared before the cycle and not after it, or a `goAgain` that comes while it waits
        // would be lost.
        self->m_goesAgain = false;
        outcome = co_await self->cycle();
    } while (!self->m_session->isOver() && (self->m_settings->hasNewChanges() || self->m_goesAgain));
    // News gives way to a failed cycle and stays in `m_news` until a good one. A refusal during a
    // good cycle thus ends as Failed, with its own sentence but the new time.
    if (const auto news = outcome.phase == SyncPhase::Synced ? std::exchange(self->m_news, std::nullopt) : std::nullopt)
        outcome = {news->phase, outcome.lastSynced, news->error};
    // What a cycle reports after the end of its session no longer counts: the status goes back to
    // Idle, without a time, and carries the error of the session controller.
    if (self->m_session->isOver())
        outcome = {.error = self->m_controller->error()};
    self->show(outcome);
    // With the controller as its context the timer doesn't fire once that is gone, and the plain
    // reference doesn't keep it alive for those two seconds.
    if (outcome.phase == SyncPhase::Offline)
        QTimer::singleShot(2000, self.get(), [&controller = *self] { launch("Looking for a line", tryLine(controller.shared_from_this())); });
}

Task<SyncStatus> SyncController::cycle()
{
    const auto self = shared_from_this();
    try {
        // Settings go out before the account is fetched, because the account brings settings back
        // and would otherwise bring those from before the change.
        co_await m_settings->flush();
        m_controller->applySynced(co_await m_accounts->fetch());
        // A copy, since `addStep` during a wait could move the elements of `m_stores` under the
        // loop.
        const auto stores = m_stores;
        for (const auto &weak : stores)
            if (const auto store = weak.lock(); store && m_controller->whoIsSignedIn()) {
                co_await store->sync(m_controller->whoIsSignedIn()->restaurantId);
                m_session->check();
            }
        const QStringList waiting = co_await m_database->transaction(&restaurantsWithChanges);     // also where somebody worked before
        for (const QString &id : waiting)
            for (const auto &weak : stores) {
                // Looked up anew on each round: the account may have been replaced, or the person
                // signed out, while the last store was syncing.
                const SignedIn *now = m_controller->whoIsSignedIn();
                const auto store = weak.lock();
                // The current restaurant was synced above. One that is missing from the account is
                // passed over, and its changes stay unsent.
                if (!store || !now || now->restaurantId == id || !now->account.restaurantById(id))
                    continue;
                co_await store->sync(id);
                m_session->check();
            }
        co_return {SyncPhase::Synced, m_clock.now()};
    } catch (const SessionOver &) {
        co_return {};
    } catch (...) {
        co_return afterFailure(std::current_exception(), m_status.lastSynced);
    }
}

void SyncController::show(SyncStatus status)
{
    m_status = std::move(status);
    emit changed();
}

std::shared_ptr<Live<Unsynced>> unsyncedProvider(Providers &providers, const QString &restaurantId)
{
    const auto look = [restaurantId](Tx &tx) {
        // The count covers both: 3 changes here and 2 elsewhere give 5. The sentence on stranded
        // sales is looked up only when there are some elsewhere.
        const qint64 elsewhere = changesElsewhere(tx, restaurantId);
        return Unsynced{unsyncedCount(tx, restaurantId) + elsewhere, elsewhere > 0 ? strandedSales(tx) : QString()};
    };
    Topics topics = unsyncedCountTopics(restaurantId);
    // `look` also reads changes of other restaurants, so the topics of this one alone would miss
    // some updates.
    topics.insert({"outbox", restaurantsTopic});
    const auto watch = [&] { return providers.get<AppDatabase>()->watch(topics, look); };
    return providers.live<Unsynced>("unsynced/" + restaurantId, watch);
}

#include "moc_sync_controller.cpp"
