#include "pages/auth/sign_in_controller.h"
#include "core/device_region.h"
#include "core/widgets/qml_type.h"
#include "features/auth/sign_in_flow.h"
#include "features/auth/sign_in_rules.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/support.h"
#include "pages/shell/navigation.h"

namespace {

const Country &india()
{
    return *countryByCode("IN");
}

}

void SignInController::start()
{
    m_session = providers().get<SessionController>();
    m_byPhone = providers().get<DeviceRegion>()->isIndia();
    connect(m_session.get(), &SessionController::changed, this, &SignInController::changed);
    emit changed();
}

QString SignInController::whySignedOut() const
{
    return m_session ? m_session->error().value_or(QString()) : QString();
}

void SignInController::usePhone()
{
    m_byPhone = true;
    emit changed();
    emit phoneWanted();
}

void SignInController::edit(const QString &text)
{
    m_phone = SignInRules::typedPhone(text, india());
    m_error.clear();
    emit changed();   // also when nothing has: the field then drops what doesn't belong in it
}

void SignInController::sendCode()
{
    m_error = SignInRules::validatePhone(m_phone).value_or(QString());
    emit changed();
    if (m_error.isEmpty())
        launch(send(this));
    else
        emit phoneWanted();
}

Task<> SignInController::send(QPointer<SignInController> self)
{
    const SignInFlow flow(self->providers());
    const CodeTarget target = co_await whileBusy(self, "Sending code…", flow.sendPhoneCode(india(), self->m_phone));
    if (self)
        self->providers().get<Navigation>()->push("VerifyPage", {{"target", QVariant::fromValue(target)}});
}

void SignInController::explainIndiaOnly()
{
    showToast(this, "We support +91 (India) numbers only for now. Outside India? Scan the QR with your phone, or sign in with email.");
}

void SignInController::contactSupport()
{
    showSupport(this, providers(), "Sign-in: welcome");
}

TILLORA_QML_TYPE("Tillora.Pages", SignInController)
#include "moc_sign_in_controller.cpp"
