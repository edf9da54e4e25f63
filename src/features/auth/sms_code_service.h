#pragma once
// One-time codes by SMS. An outside service sends and checks them and vouches for the number to our server.
#include "core/env.h"
#include "core/errors/errors.h"
#include "core/json/json.h"
#include "core/network/http_client.h"

class SmsCodeService {
public:
    virtual ~SmsCodeService() = default;
    static std::shared_ptr<SmsCodeService> build(Providers &providers);

    virtual Task<QString> sendOtp(QString identifier) = 0;                  // gives the request's id
    virtual Task<> retryOtp(QString requestId) = 0;
    virtual Task<QString> verifyOtp(QString code, QString requestId) = 0;   // gives a token that proves the number
};

// The service refused. `type` is its own word for it, "http-" and a status, or "no-response".
class OtpException : public AppException {
public:
    OtpException(QString message, QString type) : AppException(std::move(message)), type(std::move(type)) {}
    QString type;
};

// In our words what the service says in its own; the fallback when we don't know it.
OtpException friendlyOtpError(const QString &message, const QString &type, const QString &fallback);

class HttpSmsCodeService : public SmsCodeService {
public:
    HttpSmsCodeService(std::shared_ptr<HttpClient> http, Env env, std::chrono::milliseconds limit = std::chrono::seconds(20));

    Task<QString> sendOtp(QString identifier) override;
    Task<> retryOtp(QString requestId) override;
    Task<QString> verifyOtp(QString code, QString requestId) override;

private:
    Task<QString> ask(QString path, JsonObject question, QString fallback);

    std::shared_ptr<HttpClient> m_http;
    Env m_env;
    std::chrono::milliseconds m_limit;
};
