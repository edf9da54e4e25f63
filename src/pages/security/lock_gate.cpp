/*
 * Passes on the state of the app lock, with the name and restaurant of whoever is signed in.
 * Nothing is stored but the lock itself: its changed signal is forwarded, and the view then reads
 * the values anew.
 */
#include "pages/security/lock_gate.h"
#include "core/initials.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/security/app_lock_controller.h"
#include "pages/shell/navigation.h"

void LockGate::start()
{
    m_lock = providers().get<AppLockController>();
    connect(m_lock.get(), &AppLockController::changed, this, &LockGate::changed);
    emit changed();
}

bool LockGate::isLocked() const
{
    return m_lock && m_lock->covers();
}

QString LockGate::name() const
{
    // An empty m_lock means that start has not run, and the providers are not asked before that.
    const SignedIn *now = m_lock ? providers().get<SessionController>()->whoIsSignedIn() : nullptr;
    return now ? now->account.user.fullName.value_or(QString()) : QString();
}

QString LockGate::initials() const
{
    return initialsOf(name());
}

QString LockGate::restaurant() const
{
    const SignedIn *now = m_lock ? providers().get<SessionController>()->whoIsSignedIn() : nullptr;
    return now ? now->activeRestaurant().name : QString();
}

void LockGate::unlock()
{
    // Needs start to have run, unlike the getters.
    m_lock->unlock();
}

void LockGate::signOut(const QObject *page)
{
    launch(askAndSignOut(page, providers(), SignOutWhy::ForgottenPin));
}

TILLORA_QML_TYPE("Tillora.Pages", LockGate)
#include "moc_lock_gate.cpp"
