/*
 * Gives the sign-in pages one path for e-mail, WhatsApp and SMS. Sending a code returns a
 * CodeTarget, which the page keeps and hands back to resend, verify or link; its channel decides
 * which call of the repository is made. Signing in takes two steps, since the account from verify
 * changes nothing in the session until it goes to signedIn. Linking passes its account to the
 * session by itself.
 */
#include "features/auth/sign_in_flow.h"
#include "features/auth/sign_in_rules.h"

SignInFlow::SignInFlow(Providers &providers) : m_auth(providers.get<AuthRepository>()), m_session(providers.get<SessionController>()) {}

Task<CodeTarget> SignInFlow::sendPhoneCode(Country country, QString digits, OtpChannel channel) const
{
    // With dial 91 and digits 9876543210 the page shows +91 98765 43210, while the code goes to
    // 919876543210.
    const QString shown = "+" + country.dial + " " + SignInRules::phoneShown(digits, country);
    co_return co_await sendPhoneCodeTo(country.dial + digits, channel, shown);
}

// Only SMS works with a request id. With one, the same request is sent again and the id stays;
// without one, a new request begins and its id goes into the target. WhatsApp drops any id.
Task<CodeTarget> SignInFlow::sendPhoneCodeTo(QString phone, OtpChannel channel, QString shown, std::optional<QString> resendReqId) const
{
    CodeTarget target{.phone = phone, .resendReqId = resendReqId, .channel = channel, .shown = shown};
    if (channel == OtpChannel::Whatsapp) {
        target.resendReqId.reset();
        co_await m_auth->sendWhatsappOtp(phone);
    } else if (resendReqId) {
        co_await m_auth->resendPhoneOtp(*resendReqId);
    } else {
        target.resendReqId = co_await m_auth->sendPhoneOtp(phone);
    }
    co_return target;
}

Task<CodeTarget> SignInFlow::sendEmailCode(QString email) const
{
    co_await m_auth->sendEmailOtp(email);
    co_return CodeTarget{.email = email, .shown = email};
}

Task<> SignInFlow::resend(CodeTarget target) const
{
    // The new target is not handed on, so the page goes on with its own; an SMS id it holds stays
    // the same through a resend.
    if (target.channel)
        co_await sendPhoneCodeTo(target.phone.value(), *target.channel, target.shown, target.resendReqId);
    else
        co_await m_auth->sendEmailOtp(target.email.value());
}

Task<Account> SignInFlow::verify(CodeTarget target, QString code) const
{
    // The target has to come from one of the send methods: value() throws if the address, the
    // number or the SMS request id is missing.
    if (!target.channel)
        co_return co_await m_auth->verifyEmailOtp(code, target.email.value());
    if (*target.channel == OtpChannel::Whatsapp)
        co_return co_await m_auth->verifyWhatsappOtp(code, target.phone.value());
    co_return co_await m_auth->verifyPhoneOtp(code, target.phone.value(), target.resendReqId.value());
}

Task<Account> SignInFlow::joinWithStaffCode(QString code) const
{
    co_return co_await m_auth->signInWithStaffCode(code);
}

Task<std::optional<Account>> SignInFlow::pollPcLogin(PcLoginRequest request) const
{
    co_return co_await m_auth->pollPcLogin(request.secret);
}

Task<std::optional<Account>> SignInFlow::collectPcLink(QString secret) const
{
    co_return co_await m_auth->pollPcLogin(secret);
}

Task<SessionState> SignInFlow::signedIn(Account account) const
{
    co_return co_await m_session->signedIn(account);
}

Task<PcLoginRequest> SignInFlow::startPcLogin() const
{
    co_return co_await m_auth->startPcLogin();
}

Task<PcLinkAccount> SignInFlow::peekPcLink(QString secret) const
{
    co_return co_await m_auth->peekPcLink(secret);
}

Task<Account> SignInFlow::link(CodeTarget target, QString code) const
{
    const auto session = m_session;   // this one may be gone when the answer comes
    // Takes all it needs as parameters, which live in the coroutine's own frame, so nothing in it
    // reaches back to the flow after a wait.
    const auto linked = [](std::shared_ptr<AuthRepository> auth, CodeTarget to, QString code) -> Task<Account> {
        if (!to.channel)
            co_return co_await auth->linkEmail(code, to.email.value());
        if (*to.channel == OtpChannel::Whatsapp)
            co_return co_await auth->linkWhatsapp(code, to.phone.value());
        co_return co_await auth->linkPhoneSms(code, to.phone.value(), to.resendReqId.value());
    };
    const Account account = co_await linked(m_auth, target, code);
    // applySynced rather than signedIn: the person keeps the restaurant they are in, and an answer
    // that comes after signing out is ignored.
    session->applySynced(account);
    co_return account;
}

Task<Account> SignInFlow::linkGoogle() const
{
    // Copied for the same reason as in link: after the wait no member of the flow may be touched.
    const auto session = m_session;
    const Account account = co_await m_auth->linkGoogle();
    session->applySynced(account);
    co_return account;
}
