#pragma once
// Plays the outside service that sends codes by SMS and then vouches for the number to the cloud account.
#include "cloud/codes/one_time_codes.h"

namespace cloud {

class SmsService {
public:
    struct Answer {
        bool isSuccess;
        QString message;   // the request's id, the proof, or what went wrong in the service's own words
    };

    explicit SmsService(OneTimeCodes &codes) : m_codes(codes) {}

    Answer send(const QString &phone);
    Answer retry(const QString &requestId);
    Answer verify(const QString &requestId, const QString &code);

    std::optional<QString> phoneProvenBy(const QString &proof);   // works once

private:
    OneTimeCodes &m_codes;
    std::map<QString, QString> m_requests, m_proofs;   // to their phones
};

}
