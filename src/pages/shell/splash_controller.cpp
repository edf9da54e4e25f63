#include "pages/shell/splash_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "pages/shell/navigation.h"
#include <QPointer>

void SplashController::begin(int brandMoment)
{
    show({});
    launch(decide(this, providers().get<SessionController>(), brandMoment));
}

Task<> SplashController::decide(QPointer<SplashController> self, std::shared_ptr<SessionController> session, int brandMoment)
{
    co_await session->start();
    if (!self)
        co_return;
    if (!session->state()) {
        self->show(session->error().value_or(UnknownAppException().message));
        co_return;
    }
    co_await pause(brandMoment);
    if (self)
        self->providers().get<Navigation>()->goHome();
}

void SplashController::show(const QString &problem)
{
    m_problem = problem;
    emit problemChanged();
}

TILLORA_QML_TYPE("Tillora.Pages", SplashController)
#include "moc_splash_controller.cpp"
