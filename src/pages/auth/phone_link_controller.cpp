/*
 * Takes a phone number, kept as digits without the dialling code, and has a code sent to it for
 * linking. The shown form, the error and readiness come from SignInRules on each read, worked out
 * from m_digits and m_country, so edit and setCountry only store and emit. sendCode asks for the
 * channel, sends, and opens VerifyPage with linking set.
 */
#include "pages/auth/phone_link_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/sign_in_rules.h"
#include "pages/auth/code_channel.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/support.h"
#include "pages/shell/navigation.h"

void PhoneLinkController::setCountry(const QString &code)
{
    if (const Country *country = countryByCode(code))
        m_country = *country;
    // The new country may allow fewer digits than were typed before, so the surplus is cut off the
    // end.
    m_digits.truncate(SignInRules::maxDigits(m_country));
    emit changed();
}

QString PhoneLinkController::shown() const
{
    return SignInRules::phoneShown(m_digits, m_country);
}

QString PhoneLinkController::error() const
{
    return SignInRules::phoneTypingError(m_digits, m_country).value_or(QString());
}

bool PhoneLinkController::ready() const
{
    return SignInRules::phoneReady(m_digits, m_country);
}

void PhoneLinkController::edit(const QString &text)
{
    m_digits = SignInRules::digitsOf(text).left(SignInRules::maxDigits(m_country));
    emit changed();
}

void PhoneLinkController::send()
{
    if (ready())
        launch(sendCode(this));
}

Task<> PhoneLinkController::sendCode(QPointer<PhoneLinkController> self)
{
    const auto channel = co_await askForChannel(self, "+" + self->dial() + " " + self->shown());
    // Nothing is sent when the question was closed or the page has gone meanwhile.
    if (!channel || !self)
        co_return;
    const SignInFlow flow(self->providers());
    const CodeTarget target = co_await whileBusy(self, sendingBy(*channel), flow.sendPhoneCode(self->m_country, self->m_digits, *channel));
    if (self)
        self->providers().get<Navigation>()->push("VerifyPage", {{"target", QVariant::fromValue(target)}, {"linking", true}});
}

void PhoneLinkController::contactSupport()
{
    showSupport(providers(), "Link: phone number");
}

TILLORA_QML_TYPE("Tillora.Pages", PhoneLinkController)
#include "moc_phone_link_controller.cpp"
