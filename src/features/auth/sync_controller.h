#pragma once
// One sync cycle at a time, and its outcome for all to see: unsent settings, the account, then each SyncedStore. What is saved
// meanwhile gets another cycle. Changes carry the time of `stampNow`, so that all devices agree which came last. Only an `error`
// object of the server refuses one; anything else on the way is a connection problem. A dish or customer goes as a whole record:
// before that, what was changed here is made anew on what others have changed in it. What bills a table follows guests who were
// moved meanwhile.
#include "core/async/shared_work.h"
#include "core/clock.h"
#include "core/providers.h"
#include "core/synced_store.h"

class AccountRepository;
class Connectivity;
class SessionController;
class SessionDatabase;
class SettingsRepository;

enum class SyncPhase { Idle, Syncing, Synced, Failed, Offline, BilledTwice };   // the last: all is sent, but one order has two bills

struct SyncStatus {
    SyncPhase phase = SyncPhase::Idle;
    std::optional<QDateTime> lastSynced = {};   // the last good cycle
    std::optional<QString> error = {};          // one sentence for the person
    bool operator==(const SyncStatus &) const = default;
};

class SyncController : public QObject, public std::enable_shared_from_this<SyncController> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<SyncController> build(Providers &providers);
    explicit SyncController(Providers &providers);

    const SyncStatus &status() const { return m_status; }
    bool syncedWithin() const;   // the last 30 seconds

    // Never fails. Callers during a cycle share it; what they have just saved is sent before it ends.
    Task<> syncNow();
    void tellRefusal(const QString &message);   // of a change that the person was told is saved
    void readAccountSoon();                     // alone, with the rights and settings in it

    // In the order in which they sync: restaurant data, then orders.
    void addStep(std::weak_ptr<SyncedStore> store) { m_stores.push_back(std::move(store)); }

signals:
    void changed();

private:
    static Task<> run(std::shared_ptr<SyncController> self);
    Task<SyncStatus> cycle();
    void tell(SyncPhase phase, const QString &message);
    static Task<> readAccount(std::shared_ptr<SyncController> self);
    void catchUp();
    static Task<> tryLine(std::shared_ptr<SyncController> self);
    void goAgain();                             // also after the cycle that runs
    void show(SyncStatus status);

    std::shared_ptr<SessionMark> m_session;
    std::shared_ptr<SessionController> m_controller;
    std::shared_ptr<SettingsRepository> m_settings;
    std::shared_ptr<AccountRepository> m_accounts;
    std::shared_ptr<SessionDatabase> m_database;
    std::shared_ptr<Connectivity> m_connectivity;
    Clock m_clock;
    std::vector<std::weak_ptr<SyncedStore>> m_stores;
    SyncStatus m_status;
    std::optional<SyncStatus> m_news;           // to be told after the cycle
    bool m_goesAgain = false;
    SharedWork<> m_run, m_reading;
};

// How many changes of this device the server hasn't got yet, those of other restaurants included.
struct Unsynced {
    qint64 count = 0;                        // of changes in all restaurants
    QString stranded = {};                   // that nobody who is signed in can send: a sentence on them
    bool operator==(const Unsynced &) const = default;
};
std::shared_ptr<Live<Unsynced>> unsyncedProvider(Providers &providers, const QString &restaurantId);
