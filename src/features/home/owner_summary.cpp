/*
 * Works out an owner's sales figures from the bills in the database and plans reminders from them:
 * a summary of the day, and check-ins after some days away. ownerFigures() does the reading.
 * ownerReminders() and ownerPreview() then need nothing but its result, the preferences and the
 * times handed to them. The preferences are stored as JSON under a key of their own.
 */
#include "features/home/owner_summary.h"
#include "core/business_day.h"
#include "core/db/key_values.h"
#include "core/money/money.h"
#include "features/data/records.h"
#include "features/home/summary_texts.h"
#include "features/orders/bill_documents.h"
#include "features/orders/day_bills.h"
#include "features/orders/day_closes.h"
#include "features/orders/older_days.h"

namespace {

const QString key = QStringLiteral("notify.prefs");
constexpr int soon = 30;                     // minutes, in which figures don't grow old
constexpr std::array<int, checkIns> awayDays{2, 4, 7};

QDateTime timeOn(QDate date, int minutes)
{
    // Needs minutes from 0 to 1439: 1350 is 22:30, while 1440 would give an invalid time.
    return QDateTime(date, QTime(minutes / 60, minutes % 60));
}

// What is set before the day begins, or as it does, belongs to the night after it.
QDateTime summaryTime(const OwnerFigures &figures, int minutes)
{
    // With a day that starts at 240 (04:00), 120 means 02:00 on the next date and 1350 means 22:30
    // on the same one.
    return timeOn(dayDate(figures.day).addDays(minutes <= figures.dayStartMinutes ? 1 : 0), minutes);
}

PlannedReminder summaryAt(const QDateTime &time, const OwnerFigures &figures, const QDateTime &asOf = {})
{
    return {.id = dailySummary, .at = time.toMSecsSinceEpoch(), .title = summaryTitle(figures), .body = summaryBody(figures, asOf), .opens = "reports"};
}

}

NotifyPrefs NotifyPrefs::decode(const std::optional<QString> &stored)
{
    const JsonObject json = parseJsonObject(stored.value_or(QString()).toStdString());
    // A switch that is missing counts as on, so empty storage gives the defaults.
    const auto isOn = [&json](const char *name) { return numberAt(json, name).value_or(1) != 0; };
    NotifyPrefs prefs{.on = isOn("on"), .daily = isOn("d"), .reminders = isOn("r")};
    // A time outside the day is dropped and the default of 22:30 stays, which keeps timeOn()
    // within its range.
    if (const auto at = wholeAt(json, "at"); at && *at >= 0 && *at < 24 * 60)
        prefs.dailyAt = int(*at);
    return prefs;
}

QString NotifyPrefs::encode() const
{
    return QString::fromStdString(writeJson({{"on", int(on)}, {"d", int(daily)}, {"at", dailyAt}, {"r", int(reminders)}}));
}

NotifyPrefs notifyPrefs(Tx &tx)
{
    return NotifyPrefs::decode(getValue(tx, key));
}

void storeNotifyPrefs(Tx &tx, const NotifyPrefs &prefs)
{
    setValue(tx, key, prefs.encode());
}

std::string notifyPrefsTopic()
{
    return keyValueTopic(key);
}

OwnerFigures ownerFigures(Tx &tx, const Restaurant &restaurant)
{
    const int today = businessDay(tx.clock().now(), restaurant.dayStartMinutes()), weekAgo = shiftedDay(today, -7);
    OwnerFigures figures{.restaurant = restaurant.name, .symbol = currencySymbol(restaurant.currencyCode()), .day = today, .dayStartMinutes = restaurant.dayStartMinutes()};
    SalesCount week;
    // One counter serves both sums: today's summary is taken before the six earlier days are added
    // to it, so the order of these steps matters.
    const auto add = [&](const Bill &bill) {
        week.add(bill);
        // Bills carry seconds, lastSale milliseconds. The maximum makes the order of the bills
        // irrelevant.
        figures.lastSale = std::max(figures.lastSale, 1000 * bill.savedAt.value_or(bill.createdAt));
    };
    eachBillOfDay(tx, restaurant.id, today, add);
    figures.today = week.summary();
    for (int days = 1; days < 7; ++days)
        eachBillOfDay(tx, restaurant.id, shiftedDay(today, -days), add);
    figures.week = week.summary();
    // This day lies just before the seven of the week, so it is read separately. If it is not
    // complete here, lastWeek stays empty, as a partial sum would make a false comparison.
    if (missingDays(tx, restaurant.id, {weekAgo}, today).isEmpty()) {
        SalesSummary then;
        eachBillOfDay(tx, restaurant.id, weekAgo, [&then](const Bill &bill) { addBill(then, bill); });
        figures.lastWeek = then.netSales;
    }
    for (const InventoryItem &item : allRecords<InventoryItem>(tx, restaurant.id))
        figures.lowStock += !item.deleted && item.lowAt > 0 && item.qty <= item.lowAt;
    figures.isClosed = dayCloseNow(tx, restaurant.id, today).has_value();
    return figures;
}

QList<PlannedReminder> ownerReminders(const OwnerFigures &figures, const NotifyPrefs &prefs, const QDateTime &opened, const QDateTime &now)
{
    QList<PlannedReminder> plan;
    if (!prefs.on)
        return plan;
    // At 22:10 a summary for 22:30 is 20 minutes off and gets no time of its figures; at 18:00 it
    // is 270 minutes off, so 18:00 is handed on with it.
    if (const QDateTime time = summaryTime(figures, prefs.dailyAt); prefs.daily && figures.today.bills > 0 && time > now)
        plan << summaryAt(time, figures, now.secsTo(time) / 60 <= soon ? QDateTime() : now);
    if (!prefs.reminders)
        return plan;
    // Counts from the later of the last opening and the last sale, but from no later than now.
    // Without a sale lastSale is 0, so the opening decides.
    const QDate since = std::min(now, std::max(opened, QDateTime::fromMSecsSinceEpoch(figures.lastSale))).date();    // another till's clock may be years ahead
    for (size_t i = 0; i < awayDays.size(); ++i) {
        // Away since a Monday, they come at 11:00 on Wednesday, Friday and the next Monday. Those
        // already past are left out, and the others keep their ids, since these follow from i.
        const QDateTime time = timeOn(since.addDays(awayDays[i]), 11 * 60);
        if (time > now)
            plan << PlannedReminder{.id = firstCheckIn + int(i), .at = time.toMSecsSinceEpoch(), .title = checkInTitle(figures, int(i)),
                                    .body = checkInBody(figures, int(i), awayDays[i]), .opens = i == 0 ? "reports" : "home"};
    }
    return plan;
}

std::optional<PlannedReminder> ownerPreview(const OwnerFigures &figures, const NotifyPrefs &prefs, const QDateTime &now)
{
    // The preferences give only the time here: a preview comes even with reminders switched off,
    // and its time may have passed already.
    if (figures.today.bills > 0)
        return summaryAt(summaryTime(figures, prefs.dailyAt), figures);
    // Without sales today the first check-in stands in, provided that the week had a bill.
    if (figures.week.bills == 0)
        return std::nullopt;
    return PlannedReminder{.id = firstCheckIn, .at = now.toMSecsSinceEpoch(), .title = checkInTitle(figures, 0), .body = checkInBody(figures, 0, awayDays[0]), .opens = "reports"};
}
