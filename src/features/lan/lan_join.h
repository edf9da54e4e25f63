#pragma once
// A device without the host's key asks to be let in. Like the host it knows neither sockets nor timers.
#include "features/lan/lan_host.h"

enum class JoinOutcome { Allowed, Refused, Failed, Unsupported };

struct JoinAnswer {
    JoinOutcome outcome;
    QString why = {}, key = {};                  // the key when it is allowed
};

class LanJoin {
public:
    struct Device {
        QString restaurantId, id, name, deviceName;
    };
    LanJoin(Device device, Clock clock, std::function<void(JoinAnswer)> done)   // `done` is called once
        : m_device(std::move(device)), m_clock(std::move(clock)), m_done(std::move(done)), m_since(m_clock.running()) {}

    void connected() { m_isReached = true; }
    void heard(LanLine &line, const JsonObject &message);
    void lost();
    void cancel() { end({JoinOutcome::Failed, QStringLiteral("Cancelled.")}); }
    void tick();

private:
    void end(JoinAnswer answer);

    const Device m_device;
    const Clock m_clock;
    std::function<void(JoinAnswer)> m_done;
    const qint64 m_since;
    bool m_isReached = false, m_isWaiting = false;             // for somebody at the host
};
