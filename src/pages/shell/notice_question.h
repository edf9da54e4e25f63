#pragma once
// Says what this device's notifications are good for, before its system asks whether they may show.
#include "features/account/account.h"
#include "features/day/day_reminders.h"
#include <QPointer>

class Providers;

// `next`: what an owner would be told next. Whether they are allowed now.
Task<bool> askForNotices(QPointer<const QObject> page, Providers &providers, Restaurant restaurant, std::optional<PlannedReminder> next);

// The same, from time to time and by itself, for an owner who has nothing else in front of them.
void offerNotices(QObject *shell, Providers &providers);

QVariantMap noticePreview(const PlannedReminder &reminder);                  // from, title, body: as the system will show it
