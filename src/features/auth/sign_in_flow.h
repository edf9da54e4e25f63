#pragma once
// What every page that signs somebody in talks to. It sends codes and checks them, and in the end hands the account to
// the session. A page makes one when it needs it.
#include "features/auth/auth_repository.h"
#include "features/auth/session_controller.h"

struct Country;

enum class OtpChannel { Whatsapp, Sms };

// Where a one-time code went.
struct CodeTarget {
    std::optional<QString> email = {}, phone = {};   // a phone's digits begin with the country's code
    std::optional<QString> resendReqId = {};         // of the SMS service, which sends and checks by it
    std::optional<OtpChannel> channel = {};          // nothing: by e-mail
    QString shown = {};                              // "+91 98765 43210"
};
Q_DECLARE_METATYPE(CodeTarget)

class SignInFlow {
public:
    explicit SignInFlow(Providers &providers);

    Task<CodeTarget> sendPhoneCode(Country country, QString digits, OtpChannel channel = OtpChannel::Sms) const;
    Task<CodeTarget> sendPhoneCodeTo(QString phone, OtpChannel channel, QString shown, std::optional<QString> resendReqId = {}) const;
    Task<CodeTarget> sendEmailCode(QString email) const;
    Task<> resend(CodeTarget target) const;

    // Each gives the account to call signedIn() with.
    Task<Account> verify(CodeTarget target, QString code) const;
    Task<Account> joinWithStaffCode(QString code) const;
    Task<std::optional<Account>> pollPcLogin(PcLoginRequest request) const;   // nothing while nobody has scanned it
    Task<std::optional<Account>> collectPcLink(QString secret) const;
    Task<SessionState> signedIn(Account account) const;

    Task<PcLoginRequest> startPcLogin() const;
    Task<PcLinkAccount> peekPcLink(QString secret) const;                     // whose account a sign-in link opens

    // A further way to sign in for whoever is signed in.
    Task<Account> link(CodeTarget target, QString code) const;
    Task<Account> linkGoogle() const;
    static constexpr bool googleAvailable = false;

private:
    std::shared_ptr<AuthRepository> m_auth;
    std::shared_ptr<SessionController> m_session;
};
