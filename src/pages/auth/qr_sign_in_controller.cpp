#include "pages/auth/qr_sign_in_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/app_links.h"
#include "features/auth/pc_link.h"
#include "features/auth/sign_in_rules.h"
#include "pages/dialogs/dialogs.h"
#include "pages/auth/welcome.h"

namespace {

constexpr int pollInterval = 2000, retryAfter = 15000;   // milliseconds
constexpr int mostCodes = 4;

}

QrSignInController::QrSignInController(QObject *parent) : PageController(parent)
{
    m_ticks.setInterval(pollInterval);
    connect(&m_ticks, &QTimer::timeout, this, &QrSignInController::tick);
}

void QrSignInController::start()
{
    m_links = providers().get<AppLinks>();
    connect(m_links.get(), &AppLinks::signInChanged, this, &QrSignInController::takeLink);
    showCode();
    m_ticks.start();
    QMetaObject::invokeMethod(this, &QrSignInController::takeLink, Qt::QueuedConnection);   // once its page can show a question
}

QString QrSignInController::code() const
{
    return m_request ? PcLink::qrPayload(m_request->code) : QString();
}

void QrSignInController::showCode()
{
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
    self->m_retryAt = self->providers().get<Clock>()->milliseconds() + retryAfter;
    self->m_issued += request ? 1 : 0;
    emit self->changed();
}

void QrSignInController::tick()
{
    if (!m_active || m_isAsking || m_busy || m_stopped)
        return;
    const Clock clock = *providers().get<Clock>();
    if (m_request && m_request->expired(clock))
        renew();
    else if (m_request)
        launch(poll(this));
    else if (clock.milliseconds() >= m_retryAt)
        launch(fetch(this));
}

void QrSignInController::renew()
{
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
    self->m_isAsking = false;
    if (expired)
        self->renew();
    else if (account)
        co_await finish(self, *account);
}

Task<> QrSignInController::finish(Self self, Account account)
{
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

void QrSignInController::takeLink()
{
    if (m_busy)
        return;
    const bool agreed = m_links->isAgreed();
    if (const auto secret = m_links->take())
        launch(follow(this, *secret, agreed));
}

Task<> QrSignInController::follow(Self self, QString secret, bool agreed)
{
    self->setBusy(true);
    std::exception_ptr problem;
    try {
        if (const auto account = co_await collect(self, secret, agreed))
            co_return co_await welcome(self.data(), *account, &SignInRules::welcomeAfterSignIn);
    } catch (...) {
        problem = std::current_exception();
    }
    if (self)
        self->setBusy(false);
    if (problem)
        std::rethrow_exception(problem);
}

// Nothing when the link is too old or the person says no.
Task<std::optional<Account>> QrSignInController::collect(Self self, QString secret, bool agreed)
{
    const SignInFlow flow(self->providers());
    QString tooLate = "That sign-in link has expired or was already used. In the web app, click Open in the Windows app again.";
    std::optional<Account> account;
    try {
        const PcLinkAccount owner = co_await flow.peekPcLink(secret);
        const Confirmation question{
            .title = "Sign in as " + owner.label() + "?",
            .message = "The Tillora web app on this PC asked to open this account here. This PC gets its own session, listed under "
                       "Signed-in devices. Only continue if you clicked Open in the Windows app just now.",
            .confirmLabel = "Sign in"};
        if (!agreed && !co_await askToConfirm(self, question))
            co_return std::nullopt;
        tooLate = "That sign-in link has expired. In the web app, click Open in the Windows app again.";
        account = co_await flow.collectPcLink(secret);
    } catch (const PcLoginExpired &) {
    }
    if (self && !account)
        showToast(self, tooLate, ToastKind::Warning);
    co_return account;
}

void QrSignInController::setBusy(bool busy)
{
    m_busy = busy;
    emit changed();
    if (!busy)
        takeLink();   // one may have come meanwhile
}

TILLORA_QML_TYPE("Tillora.Pages", QrSignInController)
#include "moc_qr_sign_in_controller.cpp"
