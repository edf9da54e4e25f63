/*
 * Gathers the six digits of a code and checks them once the last is there, to sign somebody in or,
 * when linking, to add the contact to their account. edit() and paste() store the digits and call
 * submit(), which launches check(). m_busy holds back input and new codes during a check, and
 * m_countdown holds back new codes until it reaches zero. Each new code restarts the countdown and
 * empties the digits through newCodeComes().
 */
#include "pages/auth/verify_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/sign_in_rules.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/support.h"
#include "pages/auth/code_channel.h"
#include "pages/auth/link_refusal.h"
#include "pages/auth/welcome.h"
#include "pages/shell/navigation.h"
#include <QClipboard>
#include <QGuiApplication>

namespace {

constexpr int digits = 6;
constexpr int secondsUntilNewCode = 40;

}

VerifyController::VerifyController(QObject *parent) : PageController(parent)
{
    m_second.setInterval(1000);
    connect(&m_second, &QTimer::timeout, this, &VerifyController::countDown);
}

void VerifyController::setTarget(const QVariant &target)
{
    m_target = target.value<CodeTarget>();
    emit changed();
}

void VerifyController::edit(const QString &text)
{
    const QString code = SignInRules::digitsOf(text).left(digits);
    // An unchanged code isn't submitted twice. After a wrong one askAgain() has emptied m_code, so
    // even the same six digits count as new.
    if (m_busy || code == m_code)
        return;
    m_code = code;
    emit changed();
    submit();
}

void VerifyController::paste()
{
    const QString text = QGuiApplication::clipboard()->text();
    if (m_busy)
        return;
    if (const auto problem = SignInRules::pasteProblem(text)) {
        showToast(this, *problem, ToastKind::Error);
        return;
    }
    // Relies on pasteProblem() having found nothing: the two must agree on what a pasted code is,
    // or an empty result is dereferenced.
    m_code = *pastedCode(text);
    emit changed();
    submit();
}

void VerifyController::submit()
{
    if (!m_busy && m_code.size() == digits)
        launch(check(this));
}

Task<> VerifyController::check(QPointer<VerifyController> self)
{
    self->m_busy = true;
    emit self->changed();
    try {
        if (self->m_linking)
            co_await link(self);
        else
            co_await signIn(self);
    } catch (const std::exception &problem) {
        // Only a wrong code is counted and emptied. After another failure the digits stay, and
        // submit() can send them again.
        if (self && SignInRules::isWrongCode(problem)) {
            ++self->m_refusals;
            self->askAgain();
        }
        if (self) {
            self->m_busy = false;
            emit self->changed();
        }
        throw;
    }
}

Task<> VerifyController::signIn(QPointer<VerifyController> self)
{
    const SignInFlow flow(self->providers());
    const Account account = co_await whileBusy(self, "Verifying…", flow.verify(self->m_target, self->m_code));
    co_await welcome(self.data(), account, [](const Account &owner, const SessionState &) { return SignInRules::verifiedMessage(owner); });
}

Task<> VerifyController::link(QPointer<VerifyController> self)
{
    const SignInFlow flow(self->providers());
    // C++ allows no co_await in a catch block, so the refusal is kept here and shown after it.
    std::optional<ApiException> refusal;
    try {
        co_await whileBusy(self, "Verifying…", flow.link(self->m_target, self->m_code));
    } catch (const ApiException &problem) {
        if (!isLinkRefusal(problem))
            throw;
        refusal = problem;
    }
    const bool wantsHelp = self && refusal && co_await showLinkRefused(self, *refusal);
    if (!self)
        co_return;
    // Fetched before pop(), so that nothing after it needs the page. Success pops two pages, a
    // refusal only this one.
    Providers &providers = self->providers();
    const auto navigation = providers.get<Navigation>();
    if (!refusal) {
        showToast(self, self->byPhone() ? "Mobile number added" : "Email added", ToastKind::Success);
        navigation->pop();                                                   // after this page the one that asked for the contact
    }
    navigation->pop();
    if (wantsHelp)
        showSupport(providers, "Sign-in methods");
}

void VerifyController::resend()
{
    if (!m_busy && m_countdown == 0)
        launch(sendAgain(this));
}

Task<> VerifyController::sendAgain(QPointer<VerifyController> self)
{
    const SignInFlow flow(self->providers());
    co_await whileBusy(self, "Sending a new code…", flow.resend(self->m_target));
    if (self)
        self->newCodeComes();
}

void VerifyController::resendByChoice()
{
    if (!byPhone())
        resend();
    else if (!m_busy && m_countdown == 0)
        launch(sendByChoice(this));
}

Task<> VerifyController::sendByChoice(QPointer<VerifyController> self)
{
    const auto channel = co_await askForChannel(self, self->m_target.shown);
    if (!channel || !self)
        co_return;
    const SignInFlow flow(self->providers());
    // Its phone is set, because resendByChoice() passes targets without one to resend().
    const CodeTarget before = self->m_target;
    // The earlier request's id is reused only from SMS to SMS; with WhatsApp on either side none
    // is passed.
    const bool staysSms = before.channel == OtpChannel::Sms && *channel == OtpChannel::Sms;
    const CodeTarget target = co_await whileBusy(self, sendingBy(*channel), flow.sendPhoneCodeTo(*before.phone, *channel, before.shown,
                                                                                               staysSms ? before.resendReqId : std::nullopt));
    if (!self)
        co_return;
    // Must come before newCodeComes(), whose toast reads the channel from it. The next check uses
    // the new target too.
    self->m_target = target;
    self->newCodeComes();
}

void VerifyController::newCodeComes()
{
    startCountdown();
    askAgain();
    showToast(this, byWhatsapp() ? "A new code is on its way on WhatsApp" : "A new code is on its way", ToastKind::Success);
}

void VerifyController::startCountdown()
{
    m_countdown = secondsUntilNewCode;
    m_second.start();
    emit changed();
}

void VerifyController::countDown()
{
    // After 40 ticks the count is 0 and the timer stops. One more would make it -1, and resend(),
    // which wants exactly 0, would refuse.
    if (--m_countdown == 0)
        m_second.stop();
    emit changed();
}

void VerifyController::askAgain()
{
    m_code.clear();
    emit changed();
    emit codeWanted();
}

void VerifyController::contactSupport()
{
    // WhatsApp is tested first, because its codes go to a phone too. Linking a mailbox gives
    // "Link: email OTP".
    const QString way = byWhatsapp() ? "WhatsApp OTP" : byPhone() ? "phone OTP" : "email OTP";
    showSupport(providers(), (m_linking ? "Link: " : "Sign-in: ") + way, {{byPhone() ? "Phone" : "Email", m_target.shown}});
}

TILLORA_QML_TYPE("Tillora.Pages", VerifyController)
#include "moc_verify_controller.cpp"
