/*
 * Proves that somebody holds an address, then opens their session. Callers prove first and call
 * signedIn last; a failed proof throws, so whatever follows may rely on it.
 */
#include "cloud/calls/signed_in.h"
#include "cloud/calls/input.h"

namespace cloud {

JsonObject signedIn(Call &call, const QString &personId)
{
    const AuthTokens tokens = call.services.sessions.start(call.tx, personId, maybeText(call.body, "deviceName"));
    return {{"tokens", tokens.toJson()}, {"account", accountOf(call.tx, personId)}};
}

void checkCode(Call &call, const QString &to)
{
    // Returning is the only sign of success. A new Answer needs its own case here, as one without
    // would leave the switch and return like Right.
    switch (call.services.codes.check(to, needText(call.body, "code"))) {
    case OneTimeCodes::Answer::Right: return;
    case OneTimeCodes::Answer::Wrong: throw ApiException(400, "otp-wrong", "Incorrect OTP. Please try again.");
    case OneTimeCodes::Answer::Expired: throw ApiException(400, "otp-expired", "This OTP has expired. Tap Resend code to get a new one.");
    case OneTimeCodes::Answer::Used: throw ApiException(400, "otp-used", "This OTP was already used. Tap Resend code to get a new one.");
    case OneTimeCodes::Answer::TooManyTries: throw ApiException(400, "otp-tries", "Too many tries. Please wait a minute and request a new OTP.");
    }
}

QString provenPhone(Call &call)
{
    const QString phone = phoneIn(call.body, "phone");
    if (const auto proof = maybeText(call.body, "accessToken")) {
        // The proof must be for the very number in the body, or one phone's token would open
        // another's account.
        if (call.services.sms.phoneProvenBy(*proof) != phone)
            throw ApiException(400, "otp-expired", "This OTP has expired. Tap Resend code to get a new one.");
    } else {
        checkCode(call, phone);
    }
    return phone;
}

}
