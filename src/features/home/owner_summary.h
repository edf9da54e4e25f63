#pragma once
// What the owner hears without asking: in the evening how the day went, and after some days away what waits for them. Written on
// this device from the bills that are on it.
#include "features/account/account.h"
#include "features/day/day_reminders.h"
#include "features/reports/sales_summary.h"

struct NotifyPrefs {                         // of this device, for all restaurants
    bool on = true, daily = true;
    int dailyAt = 22 * 60 + 30;              // minutes after midnight
    bool reminders = true;

    static NotifyPrefs decode(const std::optional<QString> &stored);
    QString encode() const;
    bool wantsAny() const { return on && (daily || reminders); }
    bool operator==(const NotifyPrefs &) const = default;
};
NotifyPrefs notifyPrefs(Tx &tx);
void storeNotifyPrefs(Tx &tx, const NotifyPrefs &prefs);
std::string notifyPrefsTopic();

struct OwnerFigures {
    QString restaurant, symbol = QStringLiteral("₹");
    int day = 0, dayStartMinutes = 0;        // today
    SalesSummary today = {}, week = {};      // the week ends today
    std::optional<qint64> lastWeek = {};     // sales of this weekday a week ago; nothing when its bills are not all here
    qint64 lowStock = 0;                     // items
    bool isClosed = false;
    qint64 lastSale = 0;                     // milliseconds
};
inline constexpr int ownerFiguresLast = 60'000;  // milliseconds; they are of the bills of eight days, which nobody reads after each sale
OwnerFigures ownerFigures(Tx &tx, const Restaurant &restaurant);

inline constexpr int dailySummary = 1001, firstCheckIn = 1101, checkIns = 3;   // the ids of reminders

// `opened`: when somebody last had the program in front of them.
QList<PlannedReminder> ownerReminders(const OwnerFigures &figures, const NotifyPrefs &prefs, const QDateTime &opened, const QDateTime &now);
// What they would be told next; nothing before there is something to tell.
std::optional<PlannedReminder> ownerPreview(const OwnerFigures &figures, const NotifyPrefs &prefs, const QDateTime &now);
