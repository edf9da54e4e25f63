#pragma once
// Some systems show no notifications until people allow them. Tillora then says first what they would get, and not too often: a system
// that has asked twice doesn't ask again, and only its settings help.
#include "core/async/task.h"
#include "core/db/tx.h"
#include <memory>
#include <optional>

class AppDatabase;
class Clock;
class Notifications;
class Providers;

struct AskedForNotices {
    int explained = 0;                       // how often Tillora said what they are good for
    std::optional<qint64> lastExplained = {};        // milliseconds
    int bySystem = 0;

    static AskedForNotices decode(const std::optional<QString> &stored);
    QString encode() const;
    bool isUpToSettings() const { return bySystem >= 2; }
    bool mayExplainUnasked(qint64 now) const;
    bool operator==(const AskedForNotices &) const = default;
};

class NoticePermission : public std::enable_shared_from_this<NoticePermission> {
public:
    static std::shared_ptr<NoticePermission> build(Providers &providers);
    explicit NoticePermission(Providers &providers);

    bool isGiven() const;
    Task<bool> mayExplainUnasked();          // to an owner who wants to hear of the day
    Task<AskedForNotices> beginToExplain();  // counts it, and gives what was before
    Task<bool> ask();                        // the system, or leads to its settings; whether it is given then
    Task<> askIfNeeded();                    // for what somebody has just switched on

private:
    Task<AskedForNotices> asked();

    const std::shared_ptr<AppDatabase> m_database;
    const std::shared_ptr<Notifications> m_system;
    const std::shared_ptr<Clock> m_clock;
};
