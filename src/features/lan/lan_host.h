#pragma once
// The device that the others of a restaurant meet at: it passes on what each of them changes, and tells who comes late.
// It knows neither sockets nor timers: whoever has them tells it what arrives and that time passes.
#include "core/clock.h"
#include "features/lan/host_log.h"
#include "features/lan/join_desk.h"
#include "features/lan/lan_messages.h"
#include <functional>

class LanLine {                                  // to one device
public:
    virtual ~LanLine() = default;
    virtual void write(const QByteArray &line) = 0;
    void send(const JsonObject &message) { write(lanLine(message)); }
    virtual void end() = 0;                      // once everything has been sent; `lost` follows
    virtual QString address() const { return {}; }
    virtual void trust() {}                      // it has proven itself: its messages may be long
    virtual bool canEncrypt() const { return false; }           // and doesn't yet
    virtual bool isEncrypted() const { return false; }
    virtual void encrypt(const QString &, bool /*isHost*/) {}   // all that follows, for whoever has the key
};

struct LanKey {
    QString restaurantId, key;
    bool isOfTls = false;                        // the host has proven that it can encrypt: one that doesn't isn't it
};

struct LanPeer {
    QString name, address;
    bool operator==(const LanPeer &) const = default;
};

class LanHost {
public:
    // `changed`: who is connected, or asks to join.
    LanHost(LanKey key, QString device, Clock clock, std::function<void()> changed = [] {});

    void connected(LanLine &line);
    void heard(LanLine &line, const JsonObject &message);
    void lost(LanLine &line);
    void tick();                                 // about once a second

    std::vector<LanPeer> peers() const;
    const std::vector<JoinRequest> &joins() const { return m_desk.pending(); }
    void answerJoin(QString id, bool isAllowed);   // one that is allowed gets the key

private:
    struct Guest {
        LanLine *line;
        QString nonce;
        qint64 since, lastHeard, lastAsked;      // by the clock that nobody sets
        std::optional<LanPeer> peer = {};        // once it has proven that it has the key
        QString device = {};
        QString joinId = {};                     // while it asks for it
    };
    void encrypt(Guest &guest, const JsonObject &wish);
    void greet(Guest &guest, const JsonObject &hello);
    void letAsk(Guest &guest, const JsonObject &join);
    void take(Guest &from, const std::vector<LanItem> &items);
    void endRequest(const QString &id, const JsonObject &answer);
    void dismiss(LanLine &line, const JsonObject &lastWords = {});

    const LanKey m_key;
    const QString m_device;
    const Clock m_clock;
    const std::function<void()> m_changed;
    std::vector<Guest> m_guests;                 // as they came
    JoinDesk m_desk;
    HostLog m_notices, m_log;                    // what the server has answered, and all else
};
