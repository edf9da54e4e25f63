/*
 * Starts the session, then the app lock, and only then leads to the first page. A failure at
 * either step leaves the splash open with its message, from where the whole sequence can be run
 * again.
 */
#include "pages/shell/splash_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/security/app_lock_controller.h"
#include "pages/auth/join_links.h"
#include "pages/shell/navigation.h"
#include <QPointer>

void SplashController::begin(int brandMoment)
{
    // Clears the message of an earlier try.
    show({});
    launch(decide(this, providers().get<SessionController>(), brandMoment));
}

// Static, with a guarded pointer, because the splash may be destroyed during any wait; it is
// checked before each use.
Task<> SplashController::decide(QPointer<SplashController> self, std::shared_ptr<SessionController> session, int brandMoment)
{
    const auto joinLinks = self->providers().get<JoinLinks>();     // hears those that arrive from now on
    co_await session->start();
    if (!self)
        co_return;
    if (!session->state()) {
        self->show(session->error().value_or(UnknownAppException().message));
        co_return;
    }
    const auto lock = self->providers().get<AppLockController>();
    QString problem;
    try {
        co_await lock->start();              // nothing shows before it is known whether the till is locked
    } catch (...) {
        problem = messageOf(std::current_exception());
    }
    if (self && !problem.isEmpty())
        self->show(problem);
    if (!self || !problem.isEmpty())
        co_return;
    co_await pause(brandMoment);
    if (!self)
        co_return;
    // From here on the splash may be gone, so what follows uses only the local pointers.
    self->providers().get<Navigation>()->goHome();
    lock->splashDone();
    co_await joinLinks->openFirst();
}

void SplashController::show(const QString &problem)
{
    m_problem = problem;
    emit problemChanged();
}

TILLORA_QML_TYPE("Tillora.Pages", SplashController)
#include "moc_splash_controller.cpp"
