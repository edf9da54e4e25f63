/*
 * Takes an e-mail address, has a code sent to it and opens VerifyPage with the target that came
 * back. Edits clear the last error; submit validates again and either shows the new error or
 * launches sendCode.
 */
#include "pages/auth/contact_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/sign_in_flow.h"
#include "features/auth/sign_in_rules.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/support.h"
#include "pages/shell/navigation.h"

void ContactController::edit(const QString &text)
{
    m_address = text;
    m_error.clear();
    emit changed();
}

void ContactController::send()
{
    // Blank text ends here silently, whereas submit puts it through validation.
    if (ready())
        submit();
}

void ContactController::submit()
{
    m_error = SignInRules::validateEmail(m_address).value_or(QString());
    emit changed();
    if (m_error.isEmpty())
        launch(sendCode(this, SignInRules::normalizeEmail(m_address)));
}

Task<> ContactController::sendCode(QPointer<ContactController> self, QString address)
{
    const SignInFlow flow(self->providers());
    const CodeTarget target = co_await whileBusy(self, "Sending code…", flow.sendEmailCode(address));
    // The page may have closed during the wait, so self is tested before it is used again.
    if (self)
        self->providers().get<Navigation>()->push("VerifyPage", {{"target", QVariant::fromValue(target)}, {"linking", self->m_linking}});
}

void ContactController::contactSupport()
{
    showSupport(providers(), m_linking ? "Link: email" : "Sign-in: email");
}

TILLORA_QML_TYPE("Tillora.Pages", ContactController)
#include "moc_contact_controller.cpp"
