/*
 * Plans up to two reminders for this device, from the restaurant's settings and the state of its
 * till. Each is given a time worked out from minutes after midnight, where the difficulty is
 * picking the right date around midnight.
 */
#include "features/day/day_reminders.h"
#include "core/business_day.h"

namespace {

QDateTime timeOn(QDate date, int minutes)
{
    return QDateTime(date, QTime(0, 0).addSecs(60 * minutes));
}

// The night before the next day begins still belongs to this one, up to that very moment.
QDateTime reminderOf(int day, int minutes, int dayStartMinutes)
{
    // With a day that starts at 240 (4 am), a reminder at 60 or at 240 falls on the next date, and
    // one at 1380 (11 pm) on the day's own.
    return timeOn(dayDate(day).addDays(minutes <= dayStartMinutes ? 1 : 0), minutes);
}

QDateTime endOf(const Shift &shift, int minutes)
{
    const QDateTime start = QDateTime::fromMSecsSinceEpoch(shift.startedAt), end = timeOn(start.date(), minutes);
    // A shift begun at 18:00 that ends at 120 minutes ends at 02:00 on the next date.
    return end > start ? end : timeOn(start.date().addDays(1), minutes);
}

}

QList<PlannedReminder> dayReminders(const Restaurant &restaurant, const TillState &till, bool isClosed)
{
    const DaySettings settings = DaySettings::of(restaurant);
    QList<PlannedReminder> plan;
    const auto add = [&](PlannedReminder reminder, const QDateTime &time) {
        reminder.at = time.toMSecsSinceEpoch();
        plan << reminder;
    };
    if (settings.remindAt && !isClosed && restaurant.can("day"))
        add({.id = dayNotClosed, .title = restaurant.name + ": the day is not closed",
             .body = QStringLiteral("Close the day to count the cash and print the Z report (Reports → Close day)."), .opens = "reports"},
            reminderOf(till.today, *settings.remindAt, restaurant.dayStartMinutes()));
    // Nobody is found when no shift is open, shifts are switched off or the biller is no longer in
    // the settings.
    const Biller *biller = till.shift && settings.shiftsOn ? settings.biller(till.shift->billerKey) : nullptr;
    if (biller && biller->to)
        add({.id = shiftEnds, .title = QStringLiteral("Time to change shift"),
             .body = QStringLiteral("%1’s shift ends at %2. Tap %1 on the Counter, then Change shift.").arg(biller->name, minutesText(*biller->to)), .opens = "home"},
            endOf(*till.shift, *biller->to));
    return plan;
}
