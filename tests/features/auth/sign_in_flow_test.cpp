/*
 * Follows a code from sending through resending to checking, for SMS, WhatsApp and email. Sending
 * yields a CodeTarget, and resend() and verify() take nothing else to find the right service.
 * Three targets are open at once on one flow, so a mix-up between them would show in the order of
 * the recorded requests.
 */
#include "core/countries/countries.h"
#include "features/auth/sign_in_flow.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include <gtest/gtest.h>

TEST(SignInFlow, TheChannelAloneDecidesWhoSendsAndChecksACode)
{
    ScriptedServer server;
    Device till(server.url());
    // No restaurants and onboarding still to do: verify() has to return such an account too.
    const JsonObject account{{"user", {{"id", "asha"}}}, {"needsOnboarding", true}, {"restaurants", JsonArray()}};
    const JsonObject tokens{{"accessToken", "access"}, {"refreshToken", "refresh"}, {"accessExpiresAt", till.now / 1000 + 3600}};
    for (const char *path : {"/v1/auth/email/start", "/v1/auth/whatsapp/start"})
        server.on(path, jsonReply(JsonObject()));
    for (const char *path : {"/v1/auth/email/verify", "/v1/auth/whatsapp/verify", "/v1/auth/phone"})
        server.on(path, jsonReply({{"tokens", tokens}, {"account", account}}));
    // The path doubles as the message. The id of an SMS request is therefore "/sms/send", and a
    // later request that carries it shows which reply it came from.
    for (const char *path : {"/sms/send", "/sms/retry", "/sms/verify"})
        server.on(path, jsonReply({{"type", "success"}, {"message", path}}));

    const SignInFlow flow(till.providers);
    const Country &india = *countryByCode("IN");
    // A braced list is evaluated from left to right, so the three codes are sent while this array
    // is built, before the loop resends the first.
    const struct { CodeTarget target; const char *shown; QByteArrayList calls; } ways[] = {
        {waitFor(flow.sendPhoneCode(india, "9876543210")), "+91 98765 43210", {"/sms/send", "/sms/retry", "/sms/verify", "/v1/auth/phone"}},
        {waitFor(flow.sendPhoneCode(india, "9876543210", OtpChannel::Whatsapp)), "+91 98765 43210",
         {"/v1/auth/whatsapp/start", "/v1/auth/whatsapp/start", "/v1/auth/whatsapp/verify"}},
        {waitFor(flow.sendEmailCode("a@b.in")), "a@b.in", {"/v1/auth/email/start", "/v1/auth/email/start", "/v1/auth/email/verify"}},
    };
    // The expected order is the first call of each way, then the remaining calls way by way.
    QByteArrayList expected;
    for (const auto &way : ways)
        expected << way.calls.first();
    for (const auto &[target, shown, calls] : ways) {
        EXPECT_EQ(target.shown, shown);
        waitFor(flow.resend(target));
        EXPECT_EQ(waitFor(flow.verify(target, "123456")).user.id, "asha");
        expected << calls.mid(1);
    }
    QByteArrayList called;
    for (const ScriptedServer::Request &request : server.requests())
        called << request.path;
    EXPECT_EQ(called, expected);

    // Finds the first request to a path, so it suits paths that were called above.
    const auto bodyOf = [&](const char *path) { return std::ranges::find(server.requests(), QByteArray(path), &ScriptedServer::Request::path)->json(); };
    // The country code 91 and the ten digits are sent together, without plus sign or spaces.
    EXPECT_EQ(bodyOf("/sms/send").at("identifier"), "919876543210");
    EXPECT_EQ(bodyOf("/sms/retry").at("reqId"), "/sms/send");
    EXPECT_EQ(bodyOf("/sms/verify").at("reqId"), "/sms/send");   // that of the first code, also after a new one
}
