/*
 * Takes an Indian mobile number, checks it, has a code sent to it and opens the page that verifies
 * the code. Both ways of sending pass the same check; one sends a text message at once, the other
 * asks for the channel first. The page also shows the session's error and looks up waiting sales
 * in the local database. The coroutines hold the page through a QPointer and test it after each
 * wait, as it may be gone by then.
 */
#include "pages/auth/sign_in_controller.h"
#include "core/db/app_database.h"
#include "core/device_region.h"
#include "core/widgets/qml_type.h"
#include "features/account/stranded_sales.h"
#include "features/auth/sign_in_rules.h"
#include "pages/auth/code_channel.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/support.h"
#include "pages/shell/navigation.h"

namespace {

// The result is dereferenced at once, so the country list must contain IN.
const Country &india()
{
    return *countryByCode("IN");
}

}

void SignInController::start()
{
    m_session = providers().get<SessionController>();
    m_byPhone = inIndia();
    connect(m_session.get(), &SessionController::changed, this, &SignInController::changed);
    emit changed();
    launch(lookForSales(this));
}

Task<> SignInController::lookForSales(QPointer<SignInController> self)
{
    const QString waiting = co_await self->providers().get<AppDatabase>()->transaction([](Tx &tx) { return strandedSales(tx, false); });
    if (!self)
        co_return;
    self->m_waiting = waiting;
    emit self->changed();
}

bool SignInController::inIndia() const
{
    return providers().get<DeviceRegion>()->isIndia();
}

// m_session is null until start() has run; the text is empty then.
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

// Renews the error before anything is sent; a wrong number also gets the focus back.
bool SignInController::phoneIsRight()
{
    m_error = SignInRules::validatePhone(m_phone).value_or(QString());
    emit changed();
    if (!m_error.isEmpty())
        emit phoneWanted();
    return m_error.isEmpty();
}

void SignInController::sendCode()
{
    if (phoneIsRight())
        launch(send(this, OtpChannel::Sms));
}

void SignInController::sendCodeByChoice()
{
    if (phoneIsRight())
        launch(choose(this));
}

// Sends nothing when the question about the channel brings no answer.
Task<> SignInController::choose(QPointer<SignInController> self)
{
    const auto channel = co_await askForChannel(self, "+91 " + SignInRules::phoneShown(self->m_phone, india()));
    if (channel && self)
        co_await send(self, *channel);
}

Task<> SignInController::send(QPointer<SignInController> self, OtpChannel channel)
{
    const SignInFlow flow(self->providers());
    const CodeTarget target = co_await whileBusy(self, sendingBy(channel), flow.sendPhoneCode(india(), self->m_phone, channel));
    // Reached only if sending didn't throw. The next page needs the returned target to check the
    // code.
    if (self)
        self->providers().get<Navigation>()->push("VerifyPage", {{"target", QVariant::fromValue(target)}});
}

void SignInController::explainIndiaOnly(const QString &otherWays)
{
    showToast(this, "We support +91 (India) numbers only for now. Outside India? " + otherWays);
}

void SignInController::contactSupport()
{
    showSupport(providers(), "Sign-in: welcome");
}

TILLORA_QML_TYPE("Tillora.Pages", SignInController)
#include "moc_sign_in_controller.cpp"
