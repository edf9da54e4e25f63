#pragma once
// Six digits that prove who reads a phone or a mailbox. A code lasts ten minutes, and no longer than the program runs.
#include "core/clock.h"
#include <QString>
#include <map>
#include <optional>

namespace cloud {

using Say = std::function<void(const QString &line)>;   // to whoever runs the server: it can send no messages

class OneTimeCodes {
public:
    enum class Answer { Right, Wrong, Expired, Used, TooManyTries };

    OneTimeCodes(Clock clock, Say say) : m_clock(std::move(clock)), m_say(std::move(say)) {}

    // `to` is a phone number or an e-mail address. A new code replaces the last one.
    void send(const QString &to);
    void sendAgain(const QString &to);            // a new one if the last can't be used any more
    std::optional<QString> lastSent(const QString &to) const;
    Answer check(const QString &to, const QString &typed);

private:
    struct Code {
        QString digits;
        qint64 expiresAt = 0;
        int wrongTries = 0;
        bool used = false;
    };

    Clock m_clock;
    Say m_say;
    std::map<QString, Code> m_codes;
};

}
