#pragma once
// Signing in a computer that has nothing typed: it shows a code that a signed-in phone scans, or gets a link from the
// web app. Either way it collects its session with a secret that works once.
#include "core/clock.h"
#include <QString>
#include <optional>
#include <vector>

namespace cloud {

class PcSignIns {
public:
    static constexpr qint64 lifetime = 300;   // seconds

    struct Waiting {
        QString code = {}, secret = {}, device = {};
        qint64 expiresAt = 0;
        QString personId = {};                // who approved it; empty until then
    };

    explicit PcSignIns(Clock clock) : m_clock(std::move(clock)) {}

    Waiting start(const QString &device);
    QString link(const QString &personId, qint64 seconds = lifetime);   // gives the secret, approved already
    bool approve(const QString &code, const QString &personId);         // false: no such code any more

    const Waiting *find(const QString &secret);                         // nothing: expired, or collected
    void collected(const QString &secret);
    const std::vector<Waiting> &all();

private:
    void forgetOld();

    Clock m_clock;
    std::vector<Waiting> m_waiting;
};

}
