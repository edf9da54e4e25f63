#include "pages/shell/splash_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "pages/auth/join_links.h"
#include "pages/shell/navigation.h"
#include <QPointer>

void SplashController::begin(int brandMoment)
{
    show({});
    launch(decide(this, providers().get<SessionController>(), brandMoment));
}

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
    co_await pause(brandMoment);
    if (!self)
        co_return;
    self->providers().get<Navigation>()->goHome();
    co_await joinLinks->openFirst();
}

void SplashController::show(const QString &problem)
{
    m_problem = problem;
    emit problemChanged();
}

TILLORA_QML_TYPE("Tillora.Pages", SplashController)
#include "moc_splash_controller.cpp"
