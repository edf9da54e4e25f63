#pragma once
// Whether this till is locked: from its start, and when it comes back after its window was hidden for a while. The screens lay
// the lock over everything while covers() says so.
#include "core/running_clock.h"
#include "core/providers.h"
#include "core/async/task.h"
#include "features/security/pin_policy.h"

class SecurityRepository;
class SessionController;

class AppLockController : public QObject, public std::enable_shared_from_this<AppLockController> {
    Q_OBJECT
public:
    static std::shared_ptr<AppLockController> build(Providers &providers);
    AppLockController(std::shared_ptr<SecurityRepository> security, std::shared_ptr<SessionController> session, RunningClock clock);

    const PinPolicy &policy() const { return m_policy; }
    bool covers() const;                     // somebody is signed in, the start is over, and the till is locked

    Task<> start();                          // before the first page shows: a fresh start is locked
    void splashDone();
    Task<> reload();                         // after the PIN or its settings have changed; neither locks nor opens
    Task<> save(PinPolicy policy);

    void onAway();                           // the window is hidden or minimised
    void onBack();
    void unlock();                           // with the right PIN
    void pinTyped();                         // anywhere else
    bool needsPin(PinAction action) const;
    bool needsAnyPin() const;                // before the PIN itself is changed

signals:
    void changed();

private:
    friend class AppLockHold;
    void followSession();
    bool wasTypedJustNow() const;

    std::shared_ptr<SecurityRepository> m_security;
    std::shared_ptr<SessionController> m_session;
    const RunningClock m_clock;
    PinPolicy m_policy;
    std::optional<qint64> m_awaySince, m_typedAt;      // by the clock that nobody can set
    bool m_locked = false, m_splashDone = false, m_isSignedIn = false;
    int m_holds = 0;
};

// While it is there, and for three seconds after, whoever comes back finds the till open: they were sent elsewhere, such as to pay.
class AppLockHold {
public:
    explicit AppLockHold(std::shared_ptr<AppLockController> lock) : m_lock(std::move(lock)) { ++m_lock->m_holds; }
    ~AppLockHold();
    AppLockHold(const AppLockHold &) = delete;

private:
    const std::shared_ptr<AppLockController> m_lock;
};
