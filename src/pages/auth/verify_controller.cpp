#include "pages/auth/verify_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/sign_in_rules.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/support.h"
#include "pages/auth/welcome.h"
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
    const SignInFlow flow(self->providers());
    try {
        const Account account = co_await whileBusy(self, "Verifying…", flow.verify(self->m_target, self->m_code));
        co_await welcome(self.data(), account, [](const Account &owner, const SessionState &) { return SignInRules::verifiedMessage(owner); });
    } catch (const std::exception &problem) {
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

void VerifyController::resend()
{
    if (!m_busy && m_countdown == 0)
        launch(sendAgain(this));
}

Task<> VerifyController::sendAgain(QPointer<VerifyController> self)
{
    const SignInFlow flow(self->providers());
    co_await whileBusy(self, "Sending a new code…", flow.resend(self->m_target));
    if (!self)
        co_return;
    self->startCountdown();
    self->askAgain();
    showToast(self, "A new code is on its way", ToastKind::Success);
}

void VerifyController::startCountdown()
{
    m_countdown = secondsUntilNewCode;
    m_second.start();
    emit changed();
}

void VerifyController::countDown()
{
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
    if (byPhone())
        showSupport(this, providers(), "Sign-in: phone OTP", {{"Phone", m_target.shown}});
    else
        showSupport(this, providers(), "Sign-in: email OTP", {{"Email", m_target.shown}});
}

TILLORA_QML_TYPE("Tillora.Pages", VerifyController)
#include "moc_verify_controller.cpp"
