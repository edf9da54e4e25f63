/*
 * Keeps the latest code for each address in memory, where send() overwrites the whole entry, so
 * that tries, expiry and used mark start afresh, and check() judges typed digits against it.
 */
#include "cloud/codes/one_time_codes.h"
#include <QRandomGenerator>

namespace cloud {

constexpr qint64 lifetime = 600;   // seconds
constexpr int maxWrongTries = 5;

void OneTimeCodes::send(const QString &to)
{
    // bounded() leaves out its upper limit, so this runs from 100000 to 999999 and has six digits
    // without padding.
    m_codes[to] = {.digits = QString::number(QRandomGenerator::system()->bounded(100000, 1000000)), .expiresAt = m_clock.seconds() + lifetime};
    m_say(QStringLiteral("Code for %1: %2").arg(to, m_codes[to].digits));
}

void OneTimeCodes::sendAgain(const QString &to)
{
    // at() throws if nothing was ever sent to this address.
    const Code &code = m_codes.at(to);
    if (code.used || code.wrongTries >= maxWrongTries || m_clock.seconds() >= code.expiresAt)
        send(to);
    else
        m_say(QStringLiteral("Code for %1 once more: %2").arg(to, code.digits));
}

std::optional<QString> OneTimeCodes::lastSent(const QString &to) const
{
    const auto code = m_codes.find(to);
    return code == m_codes.end() ? std::nullopt : std::optional(code->second.digits);
}

OneTimeCodes::Answer OneTimeCodes::check(const QString &to, const QString &typed)
{
    const auto code = m_codes.find(to);
    if (code == m_codes.end() || m_clock.seconds() >= code->second.expiresAt)
        return Answer::Expired;
    if (code->second.wrongTries >= maxWrongTries)
        return Answer::TooManyTries;
    // The fifth wrong answer still gets Wrong; after it even the right digits get TooManyTries.
    if (typed != code->second.digits) {
        ++code->second.wrongTries;
        return Answer::Wrong;
    }
    // exchange() hands back the old mark, so only the first right answer finds false.
    return std::exchange(code->second.used, true) ? Answer::Used : Answer::Right;
}

}
