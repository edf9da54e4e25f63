/*
 * Checks what an owner is told about the day's sales and when. goodDay() supplies figures that the
 * text and timing tests alter, and planOf() flattens the planned reminders into one comparable
 * line. The later tests cover stored choices, figures read from bills in a transaction, and when
 * permission to notify may be asked for.
 */
#include "core/db/docs.h"
#include "features/home/notice_permission.h"
#include "features/home/owner_summary.h"
#include "features/home/summary_texts.h"
#include "features/orders/bill_documents.h"
#include "features/orders/older_days.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

QDateTime at(int day, int hour, int minute) { return {QDate(2026, 3, day), QTime(hour, minute)}; }      // 6 March is a Friday

// Amounts are in hundredths: 540000 over 12 bills is ₹450 each, and 12% more than 482143. The day
// starts at minute 240, which is 04:00. week copies today, so check-in texts show the same sums.
OwnerFigures goodDay()
{
    OwnerFigures figures{.restaurant = "Spice Route", .day = 20260306, .dayStartMinutes = 240, .lastWeek = 482143, .lowStock = 3};
    figures.today = {.bills = 12, .netSales = 540000, .items = {{"Masala dosa", 9, 81000}, {"Tea", 20, 40000}}, .unpaidBills = 2, .unpaidValue = 90000};
    figures.week = figures.today;
    return figures;
}

// Writes each reminder as id and local day/time, such as "1001 6/22:30". Without opened, the app
// counts as opened at now.
std::string planOf(const OwnerFigures &figures, const NotifyPrefs &prefs, const QDateTime &now, const QDateTime &opened = {})
{
    QStringList plan;
    for (const PlannedReminder &reminder : ownerReminders(figures, prefs, opened.isValid() ? opened : now, now))
        plan << QString::number(reminder.id) + QDateTime::fromMSecsSinceEpoch(reminder.at).toString(" d/hh:mm");
    return plan.join(", ").toStdString();
}

}

TEST(OwnerSummary, SaysHowTheDayWent)
{
    OwnerFigures figures = goodDay();
    EXPECT_EQ(summaryTitle(figures), "Spice Route today: ₹5,400");
    EXPECT_EQ(summaryBody(figures, at(6, 21, 50)), "12 bills · avg ₹450 · up 12% on last Fri. Best seller: Masala dosa (9). 2 bills unpaid (₹900). "
                                                   "3 items low on stock. Day not closed yet. As of 9:50 pm.");
    // Each optional sentence goes when its figure is missing: no items, nothing unpaid, no last
    // week, no low stock, a closed day, an invalid time. 44950 for one bill is 449.50, shown as
    // ₹450.
    figures.today = {.bills = 1, .netSales = 44950};
    std::tie(figures.lastWeek, figures.lowStock, figures.isClosed) = std::tuple(std::nullopt, 0, true);
    EXPECT_EQ(summaryBody(figures, {}), "1 bill · avg ₹450.");
    // 99949 is 999.49 and 99950 is 999.50, so rounding goes up from the half. The rupee sign also
    // brings grouping by lakhs.
    for (const auto &[paise, symbol, text] : {std::tuple(123456789, "₹", "₹12,34,568"), {123456789, "USD ", "USD 1,234,568"}, {-250000, "₹", "-₹2,500"}, {99949, "₹", "₹999"}, {99950, "₹", "₹1,000"}})
        EXPECT_EQ(wholeMoney(paise, symbol), text);
    for (const auto &[today, before, text] : {std::tuple(95, 100, " · down 5% on last Fri"), {100, 100, " · same as last Fri"}, {100, 0, ""}})
        EXPECT_EQ(changeText(today, before, QDate(2026, 3, 6)), text);
}

TEST(OwnerSummary, SpeaksToWhoHasBeenAway)
{
    OwnerFigures figures = goodDay();
    EXPECT_EQ(checkInBody(figures, 0, 2), "Last 7 days: ₹5,400 from 12 bills. Best seller: Masala dosa. Open Tillora to see today's sales.");
    EXPECT_EQ(checkInTitle(figures, 1), "2 bills still unpaid");
    EXPECT_EQ(checkInBody(figures, 1, 4), "₹900 is waiting to be collected at Spice Route. Open Tillora to follow up.");
    figures.week = {};
    EXPECT_EQ(checkInBody(figures, 0, 2), "You haven't opened Tillora for 2 days. Open it to sync and see today's sales.");
    EXPECT_EQ(checkInTitle(figures, 1), "Spice Route's sales are waiting");
}

TEST(OwnerSummary, ComesAtItsTime)
{
    const OwnerFigures figures = goodDay();
    OwnerFigures quiet = figures;
    quiet.today = {};
    // Check-ins come at 11:00, 2, 4 and 7 days after the opening: from the 6th, that is the 8th,
    // 10th and 13th. The summary comes at 22:30 by default and is left out once that time has
    // passed. The rows hold figures by reference, so figures and quiet must outlive the table.
    const struct {
        const OwnerFigures &figures;
        NotifyPrefs prefs;
        QDateTime now;
        const char *plan;
    } cases[] = {
        {figures, {}, at(6, 21, 0), "1001 6/22:30, 1101 8/11:00, 1102 10/11:00, 1103 13/11:00"},
        {figures, {}, at(6, 22, 31), "1101 8/11:00, 1102 10/11:00, 1103 13/11:00"},
        {quiet, {.reminders = false}, at(6, 21, 0), ""},
        {figures, {.daily = false}, at(6, 21, 0), "1101 8/11:00, 1102 10/11:00, 1103 13/11:00"},
        {figures, {.on = false}, at(6, 21, 0), ""},
        {figures, {.dailyAt = 60, .reminders = false}, at(6, 21, 0), "1001 7/01:00"},       // the night belongs to the day before …
        {figures, {.dailyAt = 240, .reminders = false}, at(6, 21, 0), "1001 7/04:00"},      // … and so does its very end
    };
    for (const auto &[of, prefs, now, plan] : cases)
        EXPECT_EQ(planOf(of, prefs, now), plan) << prefs.encode().toStdString();
    // The check-in of the 8th is past, and the other two still count from the opening on the 6th.
    EXPECT_EQ(planOf(figures, {.daily = false}, at(9, 12, 0), at(6, 20, 0)), "1102 10/11:00, 1103 13/11:00") << "a new day alone doesn't put them off";
    // An opening later than now is replaced by now: the 9th plus 2, 4 and 7 days.
    EXPECT_EQ(planOf(figures, {.daily = false}, at(9, 12, 0), at(30, 20, 0)), "1101 11/11:00, 1102 13/11:00, 1103 16/11:00") << "nor does a clock that is ahead";

    // front() needs a plan that begins with the summary. 40 minutes before 22:30 the text names
    // the time of its figures; 20 minutes before, it doesn't.
    const auto bodyAt = [&](const QDateTime &now) { return ownerReminders(figures, {}, now, now).front().body; };
    EXPECT_TRUE(bodyAt(at(6, 21, 50)).endsWith("As of 9:50 pm."));
    EXPECT_FALSE(bodyAt(at(6, 22, 10)).contains("As of"));
    EXPECT_EQ(ownerPreview(quiet, {}, at(6, 12, 0))->id, firstCheckIn);
    quiet.week = {};
    EXPECT_EQ(ownerPreview(quiet, {}, at(6, 12, 0)), std::nullopt);
}

TEST(OwnerSummary, ChoicesAreReadAsTheyAreStored)
{
    const NotifyPrefs late{.daily = false, .dailyAt = 60};
    EXPECT_EQ(NotifyPrefs::decode(late.encode()), late);
    // 1440 is one past a day's last minute, 1439; unusable text gives the defaults.
    for (const char *broken : {"", "[]", "{", R"({"at":1440})", R"({"at":"x"})"})
        EXPECT_EQ(NotifyPrefs::decode(QString(broken)), NotifyPrefs()) << broken;
}

// One old bill that was settled late says nothing about its day.
TEST(OwnerSummary, ComparesOnlyWithADayThatIsWhole)
{
    const Clock clock([] { return at(6, 21, 0).toMSecsSinceEpoch(); });
    OpenTx tx{clock};
    const Restaurant restaurant{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};
    const auto sell = [&](const char *id, int day, qint64 total) {
        const Bill bill{.id = id, .number = id, .seriesLetter = "A", .businessDay = day, .createdAt = clock.seconds(), .payments = {{"cash", total}}, .total = total};
        storeBill(tx, "R1", id, bill.toData(), 1);
    };
    sell("today", 20260306, 273450);
    sell("last week", 20260227, 5000);
    // 27 February lies before the pulled range, so its bill of 5000 isn't compared with until the
    // day is marked whole below.
    pulledSince(tx, "R1", 20260301);
    const OwnerFigures few = ownerFigures(tx, restaurant);
    EXPECT_EQ(std::tuple(few.today.netSales, few.lastWeek, few.isClosed), std::tuple(273450, std::optional<qint64>(), false));
    dayIsWhole(tx, "R1", 20260227);
    EXPECT_EQ(ownerFigures(tx, restaurant).lastWeek, 5000);
}

// People who said no are left alone for some days, and for good after the third time.
TEST(NoticePermission, IsExplainedSeldom)
{
    constexpr qint64 day = 24 * 3600'000LL, now = 1'800'000'000'000;
    // The first row is exactly four days old and may ask; the second is a millisecond younger. A
    // count of three blocks asking even without a time, and unreadable text counts as never asked.
    const struct { const char *stored; bool may, upToSettings; } cases[] = {
        {R"({"n":1,"at":1799654400000,"sys":0})", true, false},              // 4 days ago
        {R"({"n":1,"at":1799654400001,"sys":1})", false, false},
        {R"({"n":3,"sys":0})", false, false},
        {R"({"n":1,"sys":2})", false, true},
        {"damaged", true, false},
    };
    // The JSON times are typed out, so this stops the build if now changes without them.
    static_assert(now - 4 * day == 1799654400000);
    for (const auto &[stored, may, upToSettings] : cases) {
        const AskedForNotices asked = AskedForNotices::decode(QString(stored));
        EXPECT_EQ(asked.mayExplainUnasked(now), may) << stored;
        EXPECT_EQ(asked.isUpToSettings(), upToSettings) << stored;
        EXPECT_EQ(AskedForNotices::decode(asked.encode()), asked) << stored;
    }
    EXPECT_EQ(AskedForNotices::decode({}), AskedForNotices());
}
