/*
 * Decides when the till is locked and which acts ask for the PIN. A lock begins in two places:
 * start(), when the stored policy asks for one and somebody is signed in, and onBack(), when the
 * window was away long enough. The policy is a copy in memory, which start() and reload() read
 * from the repository and save() changes before it writes. Changes to the lock or the policy emit
 * changed(), so that screens ask covers() and needsPin() again.
 */
#include "features/security/app_lock_controller.h"
#include "core/async/async.h"
#include "features/auth/session_controller.h"
#include "features/security/security_repository.h"
#include <QTimer>

std::shared_ptr<AppLockController> AppLockController::build(Providers &providers)
{
    return std::make_shared<AppLockController>(providers.get<SecurityRepository>(), providers.get<SessionController>(), *providers.get<RunningClock>());
}

AppLockController::AppLockController(std::shared_ptr<SecurityRepository> security, std::shared_ptr<SessionController> session, RunningClock clock)
    : m_security(std::move(security)), m_session(std::move(session)), m_clock(std::move(clock))
{
    connect(m_session.get(), &SessionController::changed, this, &AppLockController::followSession);
}

bool AppLockController::covers() const
{
    return m_locked && m_splashDone && m_session->whoIsSignedIn();
}

Task<> AppLockController::start()
{
    const auto self = shared_from_this();
    m_policy = co_await m_security->policy();
    m_locked = m_policy.isSet && m_policy.appLock && m_session->whoIsSignedIn();
    emit changed();
}

void AppLockController::splashDone()
{
    m_splashDone = true;
    emit changed();
}

Task<> AppLockController::reload()
{
    const auto self = shared_from_this();
    m_policy = co_await m_security->policy();
    emit changed();
}

Task<> AppLockController::save(PinPolicy policy)
{
    const auto self = shared_from_this();
    m_policy = policy;                       // the next switch builds on this one, however fast it comes
    emit changed();
    co_await m_security->savePolicy(policy);
}

void AppLockController::followSession()
{
    const bool isSignedIn = m_session->whoIsSignedIn();
    const bool hasLeft = m_session->state() && std::holds_alternative<SignedOut>(*m_session->state());
    if (hasLeft) {
        m_policy = {};
        m_typedAt.reset();
        m_locked = false;
        m_splashDone = true;                 // a session may end during the start: whoever signs in next is guarded, too
    } else if (isSignedIn && !m_isSignedIn && m_splashDone) {
        // This runs on the step from signed out to signed in, not on every change of the session.
        // It loads the policy without locking, so whoever has just signed in isn't asked for the
        // PIN at once. Before the splash is done, start() does the loading.
        launch("app lock", reload());
    }
    m_isSignedIn = isSignedIn;
    emit changed();
}

void AppLockController::onAway()
{
    // A window may be minimised and then hidden; the first moment stays, or the time away would
    // come out too short.
    if (!m_awaySince)
        m_awaySince = m_clock.milliseconds();
}

void AppLockController::onBack()
{
    // The mark is taken away even when nothing gets locked, so the next absence is measured from
    // its own beginning.
    const auto since = std::exchange(m_awaySince, {});
    if (!since || !m_policy.isSet || !m_policy.appLock || m_locked || m_holds > 0)
        return;
    // With OneMinute, 59,999 ms away leave the till open and 60,000 lock it; with Now the limit is
    // 0, so any return locks.
    if (m_clock.milliseconds() - *since < secondsOf(m_policy.lockAfter) * 1000LL)
        return;
    m_locked = true;
    emit changed();
}

void AppLockController::unlock()
{
    // Opening the lock counts as typing the PIN, so a page such as reports doesn't ask again
    // within the next minute.
    pinTyped();
    m_locked = false;
    emit changed();
}

void AppLockController::pinTyped()
{
    m_typedAt = m_clock.milliseconds();
}

bool AppLockController::wasTypedJustNow() const
{
    return m_typedAt && m_clock.milliseconds() - *m_typedAt < 60'000;
}

bool AppLockController::needsPin(PinAction action) const
{
    return m_policy.protects(action) && !(infoOf(action).recentSuffices && wasTypedJustNow());
}

bool AppLockController::needsAnyPin() const
{
    return m_policy.isSet && !wasTypedJustNow();
}

AppLockHold::~AppLockHold()
{
    // The controller is the timer's context: if it is destroyed within the three seconds, the call
    // is dropped and the bare pointer isn't used. Holds are counted, so overlapping ones keep the
    // till open until the last has run out.
    QTimer::singleShot(3000, m_lock.get(), [lock = m_lock.get()] { --lock->m_holds; });
}

#include "moc_app_lock_controller.cpp"
