#pragma once
// A device's end of the line to its host. Like the host it knows neither sockets nor timers.
#include "features/lan/lan_host.h"
#include <QSet>
#include <functional>

enum class LanLink { Off, Connecting, Connected, Refused };

class LanClient {
public:
    struct Owner {                                                     // what it needs of whoever holds it
        std::function<void()> call;                                    // the host; `connected` or `lost` follows
        std::function<void()> welcomed;                                // time to push all that the others may not know
        std::function<void(std::vector<LanItem>)> received;
        std::function<void()> changed = [] {};                         // its link
        std::function<void()> encrypted = [] {};                       // the host can do that: from now on only that is the host
    };
    LanClient(LanKey key, QString device, QString name, Clock clock, Owner owner)
        : m_key(std::move(key)), m_device(std::move(device)), m_name(std::move(name)), m_clock(std::move(clock)), m_owner(std::move(owner)) {}

    void connected(LanLine &line);
    void heard(const JsonObject &message);
    void lost();
    void tick();                                                       // about once a second; the first one calls the host

    LanLink link() const { return m_link; }
    const QString &whyNot() const { return m_whyNot; }                 // when the last call was refused; unless the host serves another restaurant for now, it was the last one
    int failedCalls() const { return m_failedCalls; }                  // in a row; whoever picks up and doesn't greet counts
    void push(const std::vector<LanItem> &items);                      // kept by nobody while it isn't connected

private:
    void become(LanLink link);

    LanKey m_key;
    const QString m_device, m_name;
    const Clock m_clock;
    const Owner m_owner;
    LanLine *m_line = nullptr;
    LanLink m_link = LanLink::Off;
    QString m_whyNot;
    bool m_isCalling = false;
    int m_failedCalls = 0;
    QSet<QString> m_acked;                                             // on this line
    qint64 m_since = 0, m_lastHeard = 0, m_lastAsked = 0, m_callAt = 0, m_pause = 1000;
};
