#pragma once
// The PIN of this device and of this person, approvals by a manager, the log of sensitive acts, and signed-in devices.
#include "core/clock.h"
#include "core/running_clock.h"
#include "core/network/api_client.h"
#include "features/security/audit_log.h"
#include "features/security/pin_store.h"

class AppDatabase;

struct Approval {
    QString id, name;                        // the id travels with the change that it allows
};

struct SignedInDevice {
    QString id, device, platform;
    qint64 since = 0, used = 0;              // seconds
    bool current = false;

    static SignedInDevice fromJson(const JsonObject &json);
};

class SecurityRepository : public std::enable_shared_from_this<SecurityRepository> {
public:
    static std::shared_ptr<SecurityRepository> build(Providers &providers);
    SecurityRepository(std::shared_ptr<ApiClient> api, std::shared_ptr<AppDatabase> database, Clock clock, RunningClock running);

    Task<PinPolicy> policy();
    Task<> savePolicy(PinPolicy policy);
    Task<std::optional<int>> pinLength();

    // Wrong ones count wherever they are typed, also across restarts. A wait can't be cut short by setting the clock.
    Task<PinCheck> verifyPin(QString pin);
    Task<bool> matchesQuietly(QString pin);
    Task<PinCheck> recordWrongPin();
    Task<qint64> waitLeft();                 // milliseconds

    // On the server first, where it approves what others can't do alone. If that fails, the old one stays.
    Task<> setPin(QString restaurantId, QString pin);
    Task<> clearPin(QString restaurantId);

    Task<Approval> approve(QString restaurantId, QString act, QString pin);      // "void", "kot" or "cancel"
    Task<AuditPage> audit(QString restaurantId, qint64 before = 0);              // 0: the newest
    Task<std::vector<SignedInDevice>> sessions();
    Task<> signOutDevice(QString sessionId);

private:
    PinCheck noted(PinCheck check);

    std::shared_ptr<ApiClient> m_api;
    std::shared_ptr<AppDatabase> m_database;
    Clock m_clock;
    RunningClock m_running;
    std::optional<qint64> m_waitEnds;        // by the clock that nobody can set; nothing: not read yet
};
