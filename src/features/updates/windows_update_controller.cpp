/*
 * Holds one WindowsUpdateState and takes it from a check through the download to the hand-over to
 * the installer. begin restores the last known requirement and starts the timer for later checks.
 * A finished install sets quit and emits quitWanted; after that takeOver starts the installer, or
 * stay withdraws. Changes go through set, which emits changed only if the state differs.
 */
#include "features/updates/windows_update_controller.h"
#include "core/async/async.h"
#include "core/db/key_values.h"
#include "core/db/unsent.h"
#include "core/errors/errors.h"
#include "features/account/stranded_sales.h"
#include "features/auth/session_controller.h"
#include "features/printing/print_station_worker.h"

using namespace std::chrono_literals;

static const QString failed = QStringLiteral("The update could not be downloaded. Try again later.");
static const QString minBuildKey = QStringLiteral("update.windowsMinBuild");

WindowsUpdateController::WindowsUpdateController(Providers &providers)
    : m_providers(providers), m_updater(providers.get<WindowsUpdater>()), m_database(providers.get<AppDatabase>())
{
    connect(&m_next, &QTimer::timeout, this, [this] {
        // Starting again with a new interval turns the first wait of 30 seconds into one of 6
        // hours.
        m_next.start(6h);
        launch("Looking for an update", check());
    });
}

void WindowsUpdateController::begin()
{
    launch("Reading which update is required", restore());
    m_next.start(30s);
}

void WindowsUpdateController::set(WindowsUpdateState state)
{
    if (state == m_state)
        return;
    m_state = std::move(state);
    emit changed();
}

Task<> WindowsUpdateController::restore()
{
    const auto self = shared_from_this();
    const auto stored = co_await m_database->read([](Tx &tx) { return getValue(tx, minBuildKey); });
    // Nothing stored reads as 0. A stored minimum equal to the own build requires nothing.
    if (stored.value_or(QString()).toLongLong() <= ownBuild)
        co_return;
    // Copied after the wait, so that what changed in the meantime isn't overwritten.
    WindowsUpdateState state = m_state;
    state.required = true;
    set(state);
}

Task<> WindowsUpdateController::check()
{
    const auto self = shared_from_this();
    std::optional<qint64> minBuild = co_await m_updater->minBuild();
    // An answer from the server is stored for restore; without one the stored minimum holds, or 0
    // if there is none. A lower minimum from the server therefore lifts the requirement again.
    minBuild = co_await m_database->transaction([minBuild](Tx &tx) -> std::optional<qint64> {
        if (minBuild)
            setValue(tx, minBuildKey, QString::number(*minBuild));
        return minBuild ? *minBuild : getValue(tx, minBuildKey).value_or(QString()).toLongLong();
    });
    const auto release = co_await m_updater->check();
    WindowsUpdateState state = m_state;
    state.required = minBuild > ownBuild;
    // No release can also mean that the server wasn't reached, so one found earlier stays.
    if (release)
        state.release = release;
    set(state);
}

void WindowsUpdateController::later()
{
    // The empty state drops the release and any problem, which must not happen to a required
    // update or during a download.
    if (!m_state.required && !m_state.isBusy())
        set({});
}

Task<QString> WindowsUpdateController::reasonToWait()
{
    const auto self = shared_from_this();
    // Stranded restaurants don't hold up the update: with changes in 3 restaurants and 2 of them
    // stranded it waits, with 2 and 2 it goes on.
    const auto somethingWillGo = [](Tx &tx) { return restaurantsWithChanges(tx).size() > strandedRestaurants(tx).size(); };
    if (co_await m_database->transaction(somethingWillGo))
        co_return "Some changes are not sent yet. Update once you are back online.";
    if (m_providers.get<SessionController>()->whoIsSignedIn() && m_providers.get<PrintStationWorker>()->status().waiting > 0)
        co_return "Print jobs are still waiting. Update once they have printed.";
    co_return {};
}

void WindowsUpdateController::fail(const QString &problem)
{
    WindowsUpdateState state = m_state;
    state.progress.reset();
    state.quit = false;
    state.problem = problem;
    set(state);
}

Task<> WindowsUpdateController::install()
{
    const auto self = shared_from_this();
    // Setting progress before the first wait makes the state busy, so a second call ends here.
    if (m_state.isBusy() || (!m_state.release && !m_state.required))
        co_return;
    WindowsUpdateState state = m_state;
    state.progress = 0;
    state.problem.clear();
    set(state);
    // A requirement can be known without a release, for instance right after restore, so the
    // server is asked now.
    const auto release = state.release ? state.release : co_await m_updater->check();
    if (!release)
        co_return fail("The update could not be reached. Check the internet and try again.");
    // A required update doesn't wait for unsent changes or print jobs.
    if (const QString reason = m_state.required ? QString() : co_await reasonToWait(); !reason.isEmpty())
        co_return fail(reason);
    QString problem;
    try {
        // Each call starts from the current state, so only the progress is replaced.
        const auto show = [this](double share) {
            WindowsUpdateState state = m_state;
            state.progress = share;
            set(state);
        };
        m_installer = co_await m_updater->download(*release, show);
    } catch (const ValidationException &wrong) {
        // This message is meant for people and is shown as it is; other failures are logged and
        // get a general text.
        problem = wrong.message;
    } catch (const std::exception &failure) {
        qWarning("No update: %s", failure.what());
        problem = failed;
    }
    if (!problem.isEmpty())
        co_return fail(problem);
    // With quit set the state remains busy, which blocks another install until stay or a failed
    // takeOver clears it.
    state = m_state;
    state.progress.reset();
    state.quit = true;
    set(state);
    emit quitWanted();
}

bool WindowsUpdateController::takeOver()
{
    if (!m_state.quit)
        return false;
    try {
        m_updater->install(m_installer);
        return true;
    } catch (const AppException &failure) {
        qWarning("No update: %s", failure.what());
        // Clears quit as well, so that install can be tried again.
        fail(failed);
        return false;
    }
}

void WindowsUpdateController::stay()
{
    WindowsUpdateState state = m_state;
    // The release stays in the state, so the update can still be installed later; that downloads
    // it anew.
    state.quit = false;
    set(state);
}

#include "moc_windows_update_controller.cpp"
