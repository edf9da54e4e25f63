#pragma once
// One sync cycle at a time, and its outcome for all to see.
#include "core/providers.h"
#include "core/clock.h"

enum class SyncPhase { Idle, Syncing, Synced, Failed, Offline };

struct SyncStatus {
    SyncPhase phase = SyncPhase::Idle;
    std::optional<QDateTime> lastSynced = {};
    std::optional<QString> error = {};
    bool operator==(const SyncStatus &) const = default;
};

class SyncController : public QObject, public std::enable_shared_from_this<SyncController> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<SyncController> build(Providers &providers);

    const SyncStatus &status() const;
    Task<> syncNow();            // never fails; callers during a cycle share it
    void markSynced();
    bool syncedWithin() const;   // the last 30 seconds

    // Stores that sync after settings and account, in the order given: restaurant data, then orders.
    using Step = std::function<Task<>(QString restaurantId)>;
    void addStep(Step step);

signals:
    void changed();
};
