/*
 * Tests the client of the SMS service against a scripted server, first the bodies it sends and
 * then the words it finds for failures. The id that sendOtp returns has to be passed to retryOtp
 * and verifyOtp, and a successful check returns a proof. A failure that the service reports
 * becomes an OtpException with a type, and one of the connection an AppException with its text
 * alone.
 */
#include "core/async/async.h"
#include "features/auth/sms_code_service.h"
#include "support/scripted_server.h"

namespace {

struct SmsCodes : ::testing::Test {
    ScriptedServer server;
    std::shared_ptr<HttpClient> http = std::make_shared<HttpClient>();

    // Services made here share one HTTP client and differ in their time limit, which a test can
    // shorten to avoid a wait of twenty seconds.
    HttpSmsCodeService service(std::chrono::milliseconds limit = std::chrono::seconds(20))
    {
        return {http, {.smsServer = server.url(), .smsWidget = "widget", .smsToken = "token"}, limit};
    }
    // Turns the outcome into one text to compare. An OtpException puts its type in front and
    // another AppException doesn't, so the expected texts also settle which of the two was thrown.
    // A success starts with "none: " and can't pass for a failure.
    static std::string problemOf(Task<QString> request)
    {
        try {
            return "none: " + waitFor(std::move(request)).toStdString();
        } catch (const OtpException &e) {
            return e.type.toStdString() + ": " + e.what();
        } catch (const AppException &e) {
            return e.what();
        }
    }
};

}

TEST_F(SmsCodes, AreSentRepeatedAndChecked)
{
    server.on("/sms/send", jsonReply({{"type", "success"}, {"message", "request7"}}));
    server.on("/sms/retry", jsonReply({{"type", "success"}}));
    server.on("/sms/verify", jsonReply({{"type", "success"}, {"message", "proof"}}));
    HttpSmsCodeService codes = service();
    EXPECT_EQ(waitFor(codes.sendOtp("919876543210")), "request7");
    waitFor(codes.retryOtp("request7"));
    EXPECT_EQ(waitFor(codes.verifyOtp("123456", "request7")), "proof");
    // The widget and its token go into all three bodies. The bodies are compared as parsed JSON,
    // in the order in which the calls were made.
    const JsonObject questions[] = {
        {{"identifier", "919876543210"}, {"widgetId", "widget"}, {"tokenAuth", "token"}},
        {{"reqId", "request7"}, {"widgetId", "widget"}, {"tokenAuth", "token"}},
        {{"reqId", "request7"}, {"otp", "123456"}, {"widgetId", "widget"}, {"tokenAuth", "token"}},
    };
    for (size_t i = 0; i < std::size(questions); ++i)
        EXPECT_EQ(server.requests()[i].json(), questions[i]);
}

TEST_F(SmsCodes, TellWhatWentWrong)
{
    const std::string unreachable = "Could not reach the SMS service. Check your connection and try again.";
    // A bad status decides by itself, so the HTML body of the 503 is no obstacle. The message "?"
    // fits no rule and gets the general text. A reply with nothing in it becomes "no-response",
    // but a web page with a good status, as a hotel network may send, counts as not reaching the
    // service.
    const std::pair<ScriptedServer::Reply, std::string> cases[] = {
        {{.status = 503, .body = "<html>"}, "http-503: The OTP service is not responding. Please try again."},
        {jsonReply({{"message", "Max limit reached"}}, 429), "http-429: Too many tries. Please wait a minute and request a new OTP."},
        {jsonReply({{"type", "error"}, {"message", "?"}}), "error: Incorrect OTP. Please try again."},
        {{}, "no-response: Incorrect OTP. Please try again."},
        {{.body = "<html>Hotel Wi-Fi</html>"}, unreachable},
        {{.sent = ScriptedServer::Sent::LostAtOnce}, unreachable},
    };
    HttpSmsCodeService codes = service();
    for (const auto &[reply, expected] : cases) {
        server.on("/sms/verify", reply);
        EXPECT_EQ(problemOf(codes.verifyOtp("123456", "request7")), expected);
    }
    // From here on the server doesn't answer, so the limit of 50 milliseconds is what ends the
    // request.
    server.hold();
    HttpSmsCodeService hasty = service(std::chrono::milliseconds(50));
    EXPECT_EQ(problemOf(hasty.sendOtp("91")), "The SMS service is taking too long. Please try again.");
}

TEST(SmsCodeErrors, AreWordedByTheFirstRuleThatFits)
{
    // The order of the rules matters where a message fits two of them. The first one mentions both
    // expiry and too many attempts, and expiry wins. "invalid number for otp" is about the number
    // although it names the OTP. Capitals make no difference, and a message without a match gets
    // the fallback.
    const std::pair<const char *, const char *> cases[] = {
        {"OTP EXPIRED, max attempts", "This OTP has expired. Tap Resend code to get a new one."},
        {"otp already verified", "This OTP was already used. Tap Resend code to get a new one."},
        {"Too many requests", "Too many tries. Please wait a minute and request a new OTP."},
        {"invalid number for otp", "That mobile number doesn't look right. Please check it."},
        {"Mobile not valid", "That mobile number doesn't look right. Please check it."},
        {"OTP does not match", "Incorrect OTP. Please try again."},
        {"widget disabled", "fallback"},
    };
    for (const auto &[message, expected] : cases)
        EXPECT_EQ(friendlyOtpError(message, "error", "fallback").message.toStdString(), expected);
}
