/*
 * Ties request ids to phones and leaves the digits to OneTimeCodes: send() gives an id, verify()
 * trades it and the right digits for a proof, and phoneProvenBy() trades the proof for the phone.
 */
#include "cloud/codes/sms_service.h"
#include "cloud/store/secrets.h"

namespace cloud {

SmsService::Answer SmsService::send(const QString &phone)
{
    const QString requestId = newSecret();
    m_requests[requestId] = phone;
    m_codes.send(phone);
    return {true, requestId};
}

SmsService::Answer SmsService::retry(const QString &requestId)
{
    const auto request = m_requests.find(requestId);
    if (request == m_requests.end())
        return {false, "otp expired"};
    // Codes belong to the phone, so the request id stays the same even if new digits are made.
    m_codes.sendAgain(request->second);
    return {true, requestId};
}

SmsService::Answer SmsService::verify(const QString &requestId, const QString &code)
{
    const auto request = m_requests.find(requestId);
    // An unknown id never reaches check(); it is answered like an expired code.
    switch (request == m_requests.end() ? OneTimeCodes::Answer::Expired : m_codes.check(request->second, code)) {
    case OneTimeCodes::Answer::Wrong: return {false, "otp not match"};
    case OneTimeCodes::Answer::Expired: return {false, "otp expired"};
    case OneTimeCodes::Answer::Used: return {false, "otp already verified"};
    case OneTimeCodes::Answer::TooManyTries: return {false, "max limit reached for this otp verification"};
    case OneTimeCodes::Answer::Right: break;
    }
    const QString proof = newSecret();
    m_proofs[proof] = request->second;
    return {true, proof};
}

std::optional<QString> SmsService::phoneProvenBy(const QString &proof)
{
    // extract() takes the entry out of the map, so a second call with this proof finds nothing.
    const auto found = m_proofs.extract(proof);
    return found ? std::optional(found.mapped()) : std::nullopt;
}

}
