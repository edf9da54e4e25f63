/*
 * Sends, resends and checks SMS codes through an HTTP service. The three calls differ only in
 * path, fields and fallback text; ask does the rest and either returns the service's message or
 * throws an error worded for the person. A good HTTP status alone is not success, as the answer's
 * type must say so too.
 */
#include "features/auth/sms_code_service.h"
#include "core/providers.h"

// Picks the text by words in the service's message; the first match wins, so the order matters.
// "Invalid OTP, max attempts reached" speaks of too many tries, not of a wrong code, and a bad
// number is looked for before a bad OTP. The type is passed on unchanged.
OtpException friendlyOtpError(const QString &message, const QString &type, const QString &fallback)
{
    const QString said = message.toLower();
    const auto says = [&said](std::initializer_list<const char *> words) {
        // Parts of words count, so "expire" also finds "expired" and "expires".
        return std::ranges::any_of(words, [&said](const char *word) { return said.contains(QLatin1String(word)); });
    };
    if (says({"expire"}))
        return {"This OTP has expired. Tap Resend code to get a new one.", type};
    if (says({"already verified", "already used"}))
        return {"This OTP was already used. Tap Resend code to get a new one.", type};
    if (says({"limit", "max", "attempt", "too many"}))
        return {"Too many tries. Please wait a minute and request a new OTP.", type};
    if (says({"mobile", "number", "identifier"}) && says({"invalid", "not valid"}))
        return {"That mobile number doesn't look right. Please check it.", type};
    if (says({"otp"}) && says({"invalid", "incorrect", "match", "wrong", "not valid"}))
        return {"Incorrect OTP. Please try again.", type};
    return {fallback, type};
}

std::shared_ptr<SmsCodeService> SmsCodeService::build(Providers &providers)
{
    return std::make_shared<HttpSmsCodeService>(providers.get<HttpClient>(), *providers.get<Env>());
}

HttpSmsCodeService::HttpSmsCodeService(std::shared_ptr<HttpClient> http, Env env, std::chrono::milliseconds limit)
    : m_http(std::move(http)), m_env(std::move(env)), m_limit(limit)
{
}

Task<QString> HttpSmsCodeService::sendOtp(QString identifier)
{
    co_return co_await ask("/sms/send", {{"identifier", jsonText(identifier)}}, "Could not send the OTP. Please try again.");
}

Task<> HttpSmsCodeService::retryOtp(QString requestId)
{
    // The message is dropped: the caller goes on with the request id it has.
    co_await ask("/sms/retry", {{"reqId", jsonText(requestId)}}, "Could not resend the OTP. Please try again.");
}

Task<QString> HttpSmsCodeService::verifyOtp(QString code, QString requestId)
{
    co_return co_await ask("/sms/verify", {{"reqId", jsonText(requestId)}, {"otp", jsonText(code)}}, "Incorrect OTP. Please try again.");
}

Task<QString> HttpSmsCodeService::ask(QString path, JsonObject question, QString fallback)
{
    question["widgetId"] = jsonText(m_env.smsWidget);
    question["tokenAuth"] = jsonText(m_env.smsToken);
    // Each path begins with a slash, so the one at the end of the server's address is taken off:
    // /api/ and /sms/send give /api/sms/send.
    QNetworkRequest request(QUrl(m_env.smsServer.toString(QUrl::FullyEncoded | QUrl::StripTrailingSlash) + path));
    request.setRawHeader("Content-Type", "application/json");
    const NetworkException unreachable("Could not reach the SMS service. Check your connection and try again.");
    HttpClient::Reply reply;
    // Both errors are thrown anew, so that the person reads that the SMS service is the trouble.
    try {
        reply = co_await m_http->send("POST", request, QByteArray::fromStdString(writeJson(question)), m_limit);
    } catch (const TimeoutAppException &) {
        throw TimeoutAppException("The SMS service is taking too long. Please try again.");
    } catch (const NetworkException &) {
        throw unreachable;
    }
    // Read before the status is checked, because a refusal may explain itself in its message as
    // well.
    const JsonObject answer = parseJsonObject({reply.body.data(), size_t(reply.body.size())});
    const QString message = textAt(answer, "message").value_or(QString());
    // Whole-number division lets 200 to 299 through; 302 gives 3 and is refused.
    if (reply.status / 100 != 2)
        throw friendlyOtpError(message, "http-" + QString::number(reply.status), "The OTP service is not responding. Please try again.");
    if (reply.body.isEmpty())
        throw OtpException(fallback, "no-response");
    const std::optional<QString> type = textAt(answer, "type");
    if (!type)   // a page of the network in place of the service
        throw unreachable;
    // A refusal can come with status 200, and then only the type tells.
    if (*type != "success")
        throw friendlyOtpError(message, *type, fallback);
    // On success the message is no text for the person but the result that sendOtp and verifyOtp
    // return.
    co_return message;
}
