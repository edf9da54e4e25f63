#pragma once
// What this device reminds of when nobody has done it by then: the close of the day, and the end of a biller's shift.
#include "features/day/shifts.h"

struct PlannedReminder {
    int id = 0;                              // the same for the same matter, so that a new plan takes the old one's place
    qint64 at = 0;                           // milliseconds
    QString title, body, opens;              // opens: the place of the program that a tap leads to
    bool operator==(const PlannedReminder &) const = default;
};
inline constexpr int dayNotClosed = 1201, shiftEnds = 1202;

QList<PlannedReminder> dayReminders(const Restaurant &restaurant, const TillState &till, bool isClosed);     // also those whose time has passed
