/*
 * Runs the reminders on a test device whose clock moves only when a test sets it. A test sets the
 * time, emits the minute signal by hand and then reads what the played desktop was shown. Sales
 * and settings reach the plan through the event loop, so tests wait for the plan or let the loop
 * run before they go on.
 */
#include "core/minutes.h"
#include "features/auth/session_controller.h"
#include "features/home/owner_summary.h"
#include "features/home/reminders.h"
#include "features/orders/bill_documents.h"
#include "features/orders/day_closes.h"
#include "support/device.h"
#include "support/screens/played_desktop.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {


// A till whose owner is told at 22:30 how the day went. It begins at 21:00.
struct Evening : testing::Test {
    Device till{QUrl("http://127.0.0.1:1")};
    std::shared_ptr<PlayedDesktop> desktop = std::make_shared<PlayedDesktop>();
    std::shared_ptr<Reminders> reminders;
    Account account{.user = {.id = "U1"}, .restaurants = {{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}},
                                                          {.id = "R2", .name = "Bar", .country = "IN", .role = "owner", .settings = {}}}};

    // The clock is set first because the bill takes its creation time from it, and the desktop is
    // put in place before Reminders is fetched. A test starts only once the summary is planned.
    void SetUp() override
    {
        setClock(21, 0);
        till.providers.use<Notifications>(desktop);
        sell("R1", 50000);
        waitFor(till.get<SessionController>()->signedIn(account));
        reminders = till.get<Reminders>();
        ASSERT_TRUE(isPlanned());
    }
    void setClock(int hour, int minute) { till.now = QDateTime(QDate(2026, 3, 6), QTime(hour, minute)).toMSecsSinceEpoch(); }
    // The total doubles as the bill's id, so two sales in one restaurant need different totals to
    // be two bills.
    void sell(const char *restaurantId, qint64 total)
    {
        const Bill bill{.id = QString::number(total), .number = "1", .seriesLetter = "A", .businessDay = 20260306, .createdAt = till.now / 1000, .payments = {{"cash", total}}, .total = total};
        till.run([&](Tx &tx) { storeBill(tx, restaurantId, bill.id, bill.toData(), 1); });
    }
    void minutePasses() { emit till.get<Minutes>()->passed(); }
    bool isPlanned(const QString &title = "Cafe today: ₹500")
    {
        return spinUntil([&] { return std::ranges::any_of(reminders->planned(), [&](const PlannedReminder &r) { return r.id == dailySummary && r.title == title; }); }, 3000);
    }
    // Empties the desktop's record as it reads. The title has a colon of its own, so the text is
    // cut at the second one.
    std::string told()                       // since it was last asked
    {
        const auto shown = std::exchange(desktop->shown, {});
        return shown.contains(dailySummary) ? shown.at(dailySummary).section(':', 0, 1).toStdString() : "";
    }
};

}

TEST_F(Evening, TellsOnceThoughTheClockIsSetBack)
{
    setClock(22, 30);
    minutePasses();
    EXPECT_EQ(told(), "Cafe today: ₹500");
    // The clock goes back before 22:30 and a new sale changes the figures, yet the second 22:30
    // must stay silent for the same day.
    setClock(22, 10);
    minutePasses();
    sell("R1", 20000);
    spinUntil([] { return false; }, 200);
    setClock(22, 30);
    minutePasses();
    EXPECT_EQ(told(), "");
}

TEST_F(Evening, ComesInTimeAfterTheClockWasWrong)
{
    minutePasses();
    // 23:45 is 75 minutes late, so nothing is told. This must not count as told, or the real 22:30
    // below would stay silent.
    setClock(23, 45);
    minutePasses();
    EXPECT_EQ(told(), "");
    setClock(21, 1);
    minutePasses();
    ASSERT_TRUE(isPlanned());
    setClock(22, 30);
    minutePasses();
    EXPECT_EQ(told(), "Cafe today: ₹500");
}

TEST_F(Evening, ComesThoughASettingChangesAtThatMoment)
{
    setClock(22, 29);
    account.restaurants[0].settings["x"] = 1;
    // Nothing waits between this change and 22:30, so the summary has to survive a plan that may
    // still be in the making.
    till.get<SessionController>()->applySynced(account);
    setClock(22, 30);
    minutePasses();
    EXPECT_EQ(told(), "Cafe today: ₹500");
}

TEST_F(Evening, TakesBackWhatHasBeenDone)
{
    account.restaurants[0].settings = parseJsonObject(R"({"dy":{"cl":1,"rm":1380}})");       // 23:00
    till.get<SessionController>()->applySynced(account);
    ASSERT_TRUE(spinUntil([&] { return std::ranges::count(reminders->planned(), dayNotClosed, &PlannedReminder::id) == 1; }));
    setClock(23, 0);
    minutePasses();
    // Another sale leaves the message standing; closing the day is what takes it back.
    sell("R1", 20000);
    spinUntil([] { return false; }, 200);
    ASSERT_TRUE(desktop->shown.contains(dayNotClosed));
    till.run([&](Tx &tx) { return closeDay(tx, "R1", 20260306, {}); });
    EXPECT_TRUE(spinUntil([&] { return !desktop->shown.contains(dayNotClosed); }, 3000));
}

TEST_F(Evening, IsOfTheRestaurantThatIsWorkedIn)
{
    sell("R2", 90000);
    waitFor(till.get<SessionController>()->switchRestaurant("R2"));
    setClock(22, 29);
    minutePasses();
    EXPECT_EQ(told(), "");
    ASSERT_TRUE(isPlanned("Bar today: ₹900"));
    setClock(22, 30);
    minutePasses();
    EXPECT_EQ(told(), "Bar today: ₹900");
    // It is still 22:30 here, but switching back must not bring the Cafe's summary as well.
    waitFor(till.get<SessionController>()->switchRestaurant("R1"));
    spinUntil([] { return false; }, 200);
    minutePasses();
    EXPECT_EQ(told(), "");
}
