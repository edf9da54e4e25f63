/*
 * Keeps the e-mail address being typed and asks for a sign-in code to be sent to it. An edit drops
 * the last error, sending checks the address first, and the answer to the request opens the page
 * where the code is entered.
 */
#include "windows/pages/auth/contact_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/sign_in_flow.h"
#include "features/auth/sign_in_rules.h"
#include "windows/dialogs/dialogs.h"
#include "windows/dialogs/support.h"
#include "windows/shell/navigation.h"

void ContactController::edit(const QString &text)
{
    m_address = text;
    m_error.clear();
    emit changed();
}

void ContactController::send()
{
    if (!ready())
        return;
    // No complaint becomes an empty string, which both clears an old message and lets the sending
    // go on.
    m_error = SignInRules::validateEmail(m_address).value_or(QString());
    emit changed();
    if (m_error.isEmpty())
        launch(sendCode(this, SignInRules::normalizeEmail(m_address)));
}

Task<> ContactController::sendCode(QPointer<ContactController> self, QString address)
{
    const SignInFlow flow(self->providers());
    const CodeTarget target = co_await winBusy(self, "Sending code…", flow.sendEmailCode(address));
    // The controller may be gone by the time the code is sent; the pointer is then null and no
    // page opens.
    if (self)
        self->providers().get<Navigation>()->push("WinVerifyPage", {{"target", QVariant::fromValue(target)}});
}

void ContactController::contactSupport()
{
    showSupport(this, providers(), "Sign-in: email");
}

TILLORA_QML_TYPE("Tillora.Windows", ContactController)
#include "moc_contact_controller.cpp"
