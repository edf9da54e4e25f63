#pragma once
// Signing in and out: one-time codes, staff codes, and the link from a phone to this computer.
#include "core/providers.h"
#include "features/account/account_repository.h"
#include "features/auth/sms_code_service.h"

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
    static std::shared_ptr<AuthRepository> build(Providers &providers);

    Task<bool> hasSession();

    Task<> sendEmailOtp(QString email);
    Task<Account> verifyEmailOtp(QString code, QString email);
    Task<> sendWhatsappOtp(QString phone);
    Task<Account> verifyWhatsappOtp(QString code, QString phone);
    Task<QString> sendPhoneOtp(QString identifier);
    Task<> resendPhoneOtp(QString requestId);
    Task<Account> verifyPhoneOtp(QString code, QString phone, QString requestId);
    Task<Account> signInWithStaffCode(QString code);

    Task<PcLoginRequest> startPcLogin();
    Task<std::optional<Account>> pollPcLogin(QString secret);   // nothing while it waits; throws PcLoginExpired
    Task<PcLinkAccount> peekPcLink(QString secret);

    Task<Account> linkEmail(QString code, QString email);
    Task<Account> linkWhatsapp(QString code, QString phone);
    Task<Account> linkPhoneSms(QString code, QString phone, QString requestId);
    Task<Account> linkGoogle();

    Task<> signOut();   // tells the server if it answers, and forgets the tokens in any case
};
