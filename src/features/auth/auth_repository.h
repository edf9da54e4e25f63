#pragma once
// Signing in and out: one-time codes, staff codes, and the link from a phone to this computer.
#include "core/async/question.h"
#include "core/network/api_client.h"
#include "core/providers.h"
#include "features/account/account_repository.h"
#include "features/auth/sms_code_service.h"

class UnsentChanges;

struct PcLoginRequest {
    QString code, secret;
    qint64 expiresAt = 0;   // milliseconds on the device's clock
    bool expired(const Clock &clock) const { return clock.milliseconds() >= expiresAt; }
};

struct PcLinkAccount {
    std::optional<QString> name = {}, login = {};
    QString label() const;
};

// This sign-in code or link can no longer be used.
class PcLoginExpired : public std::exception {
public:
    const char *what() const noexcept override { return "the sign-in code can no longer be used"; }
};

class AuthRepository : public std::enable_shared_from_this<AuthRepository> {
public:
    explicit AuthRepository(Providers &providers);
    static std::shared_ptr<AuthRepository> build(Providers &providers);

    // Each sign-in gives the account as it was stored. If someone else's changes or saved carts are only here, the person is
    // asked first whether to give them up; anything but true ends the sign-in with SessionOver and changes nothing.
    using AskBeforeLoss = std::function<void(std::unique_ptr<Question> question, const UnsentChanges &unsent)>;
    void askBeforeLoss(AskBeforeLoss ask) { m_askBeforeLoss = std::move(ask); }

    Task<> sendEmailOtp(QString email);
    Task<Account> verifyEmailOtp(QString code, QString email);
    Task<> sendWhatsappOtp(QString phone);
    Task<Account> verifyWhatsappOtp(QString code, QString phone);
    Task<QString> sendPhoneOtp(QString identifier);   // gives the id of the request
    Task<> resendPhoneOtp(QString requestId);
    Task<Account> verifyPhoneOtp(QString code, QString phone, QString requestId);
    Task<Account> signInWithStaffCode(QString code);

    Task<PcLoginRequest> startPcLogin();
    Task<std::optional<Account>> pollPcLogin(QString secret);   // nothing while it waits; throws PcLoginExpired
    Task<PcLinkAccount> peekPcLink(QString secret);

    // Further ways to sign in to the same account.
    Task<Account> linkEmail(QString code, QString email);
    Task<Account> linkWhatsapp(QString code, QString phone);
    Task<Account> linkPhoneSms(QString code, QString phone, QString requestId);
    Task<Account> linkGoogle();

    Task<> signOut();   // tells the server if it answers, and forgets the tokens in any case

private:
    Task<JsonObject> post(QString path, JsonObject body);   // as nobody
    Task<Account> signIn(QString path, JsonObject body);
    Task<Account> complete(JsonObject reply);
    Task<std::optional<Account>> save(std::shared_ptr<AccountRepository> accounts, Account account);
    Task<QString> proof(QString code, QString requestId);
    Task<Account> link(QString path, JsonObject body);
    Task<> leave(AuthTokens tokens);

    Providers &m_providers;   // the account's repository is another one in each session
    std::shared_ptr<ApiClient> m_api;
    std::shared_ptr<TokenStore> m_tokens;
    std::shared_ptr<SmsCodeService> m_sms;
    Clock m_clock;
    AskBeforeLoss m_askBeforeLoss;
    std::pair<QString, QString> m_proven;   // a code and its request
    QString m_proof;
    std::pair<QString, QString> m_joining;  // a staff code, and by what the server knows who has used it if its answer got lost
};
