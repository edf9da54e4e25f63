/*
 * Fetches a login request, offers its code for the QR image and polls until an account comes back,
 * with which finish welcomes the person. The timer drives this through tick, which does one thing
 * at a time: renew an expired code, poll a live one, or fetch again after an error. m_isAsking,
 * the busy flag of LinkSignIn and m_stopped hold tick back. showCode begins a new round.
 */
#include "pages/auth/qr_sign_in_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/pc_link.h"
#include "features/auth/sign_in_rules.h"
#include "pages/auth/welcome.h"

namespace {

constexpr int pollInterval = 2000, retryAfter = 15000;   // milliseconds
constexpr int mostCodes = 4;

}

QrSignInController::QrSignInController(QObject *parent) : LinkSignIn(parent)
{
    m_ticks.setInterval(pollInterval);
    connect(&m_ticks, &QTimer::timeout, this, &QrSignInController::tick);
}

void QrSignInController::start()
{
    LinkSignIn::start();
    showCode();
    m_ticks.start();
}

QString QrSignInController::code() const
{
    return m_request ? PcLink::qrPayload(m_request->code) : QString();
}

void QrSignInController::showCode()
{
    // The person asked for a code, so the count towards mostCodes begins again.
    m_issued = 0;
    launch(fetch(this));
}

Task<> QrSignInController::fetch(Self self)
{
    if (self->m_isAsking)
        co_return;
    const SignInFlow flow(self->providers());
    self->m_isAsking = true;
    self->m_request.reset();
    self->m_error.clear();
    self->m_stopped = false;
    emit self->changed();
    std::optional<PcLoginRequest> request;
    QString error;
    try {
        request = co_await flow.startPcLogin();
    } catch (const SessionOver &) {   // the program ends
        throw;
    } catch (...) {
        error = messageOf(std::current_exception());
    }
    if (!self)
        co_return;
    self->m_isAsking = false;
    self->m_request = request;
    self->m_error = error;
    // Matters only when no request came: a failure at 60000 lets tick fetch again from 75000.
    self->m_retryAt = self->providers().get<Clock>()->running() + retryAfter;
    self->m_issued += request ? 1 : 0;
    emit self->changed();
}

void QrSignInController::tick()
{
    if (!m_active || m_isAsking || isBusy() || m_stopped)
        return;
    const Clock clock = *providers().get<Clock>();
    if (m_request && m_request->expired(clock))
        renew();
    else if (m_request)
        launch(poll(this));
    else if (clock.running() >= m_retryAt)
        launch(fetch(this));
}

void QrSignInController::renew()
{
    // The first three codes are replaced when they expire; when the fourth does, m_issued is 4 and
    // polling rests until showCode.
    if (m_issued < mostCodes)
        return launch(fetch(this));
    m_stopped = true;
    m_request.reset();
    emit changed();
}

Task<> QrSignInController::poll(Self self)
{
    const SignInFlow flow(self->providers());
    self->m_isAsking = true;
    std::optional<Account> account;
    bool expired = false;
    try {
        account = co_await flow.pollPcLogin(*self->m_request);
    } catch (const PcLoginExpired &) {
        expired = true;
    } catch (const std::exception &) {   // the next tick tries again
    }
    if (!self)
        co_return;
    // Must be cleared before renew, because fetch returns at once while it is set.
    self->m_isAsking = false;
    if (expired)
        self->renew();
    else if (account)
        co_await finish(self, *account);
}

Task<> QrSignInController::finish(Self self, Account account)
{
    // Keeps tick from polling and takeLink from following a link while the welcome runs.
    self->setBusy(true);
    try {
        co_await welcome(self.data(), account, &SignInRules::welcomeAfterSignIn);
    } catch (...) {
        if (self) {
            self->setBusy(false);
            self->showCode();
        }
        throw;
    }
}

TILLORA_QML_TYPE("Tillora.Pages", QrSignInController)
#include "moc_qr_sign_in_controller.cpp"
