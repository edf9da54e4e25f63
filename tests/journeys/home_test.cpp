// The first page of the day, and what reaches its people without it.
#include "cloud/store/changed_docs.h"
#include "core/db/docs.h"
#include "core/minutes.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/home/owner_summary.h"
#include "features/home/reminders.h"
#include "journeys/sales.h"

namespace {

// Checks the home page over an evening and the next morning, and the notices that reach the owner.
// Both fixtures stop the demo's clock, and their wait() moves it on and then sends the signal of a
// passed minute by hand, so hours go by in no time and what follows the clock is told once per
// wait. What comes from guests is written to the cloud or the local database rather than done on a
// page.
constexpr qint64 minute = 60'000, hour = 60 * minute;

struct FirstPage : Sales {
    FirstPage() { demo.stopClock(QDateTime(QDate::currentDate(), QTime(20, 0))); }
    void wait(qint64 milliseconds)           // until a full minute has passed
    {
        demo.later += milliseconds;
        emit get<Minutes>()->passed();
    }
    void sell(const char *dish)
    {
        cashier.click("Counter");
        add(dish);
        payExactly();
        seesNextBill();
    }
    void hearFromGuests(const char *kind, const char *id, JsonObject document)
    {
        // The time of the cloud's clock is added here, so callers give only what differs; the sync
        // after it brings the document to the till.
        document["at"] = demo.cloud.services.clock.seconds();
        demo.cloud.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, restaurantId, kind, id, document); });
        waitFor(get<SyncController>()->syncNow());
    }
};

// The same till in the hands of its owner.
struct OwnersNews : testing::Test {
    DemoTill demo;
    Person owner{demo.till(), "owner"};
    template <class T>
    std::shared_ptr<T> get() { return demo.till().providers.get<T>(); }

    void open(QTime time)
    {
        // The clock stands before the other steps, so the sign-in and the page already happen at
        // the chosen hour.
        demo.stopClock(QDateTime(QDate::currentDate(), time));
        demo.liveMonth();
        demo.signIn();
        demo.till().open();
        owner.sees("Today");
    }
    void wait(qint64 milliseconds)
    {
        demo.later += milliseconds;
        emit get<Minutes>()->passed();
    }
    bool isPlanned(int id)
    {
        return std::ranges::any_of(get<Reminders>()->planned(), [id](const PlannedReminder &reminder) { return reminder.id == id; });
    }
};

}

TEST_F(FirstPage, FollowsTheRestaurantAndTheClock)
{
    allow({"bill", "day"});
    cashier.click("Home");
    cashier.sees("No bills yet today");
    cashier.sees("No QR orders waiting");
    hearFromGuests("call", "TBT4", {});
    cashier.sees("Waiter called T4");
    // A waiter's call gives nothing to review; only the order that follows brings the button.
    cashier.seesNo("Review");
    hearFromGuests("qr", "Q1", {{"t", "TBT9"}, {"n", "Priya"}});
    cashier.sees("1 waiting");
    cashier.click("Review");
    cashier.press("Escape");
    sell("gobi");
    cashier.click("Home");
    cashier.seesNo("No bills yet today");
    cashier.click("Takeaway");
    cashier.sees("No open takeaway orders");
    cashier.click("Counter");
    add("gobi");
    cashier.click("Save for later");
    cashier.click("Home");
    cashier.click("Saved carts");
    cashier.sees("Saved carts · 1");
    cashier.press("Escape");
    paper.switchOff();
    wait(minute);
    cashier.sees("Printer problem Counter: not reachable. Check it is on and on the same Wi-Fi.");
    paper.switchOn();
    const QString evening = QLocale::c().toString(QDate::currentDate(), u"dddd, d MMMM");
    // From 20:01 to 2:01 the date changes, but the page keeps to the evening's day. Six hours
    // later, at 8:01, a new day has begun with no bills and no saved carts.
    wait(6 * hour);
    cashier.sees(evening);                   // to which the sales of 2 AM belong
    wait(6 * hour);                          // the till stays on overnight
    cashier.seesNo(evening);
    cashier.sees("No bills yet today");
    cashier.click("Saved carts");
    cashier.sees("No saved carts");
    cashier.press("Escape");
    sell("chai");
    cashier.click("Home");
    cashier.seesNo("No bills yet today");
    cashier.click("Close day");
    cashier.sees("Close day · " + QDate::currentDate().addDays(1).toString("dd/MM/yyyy"));
}

TEST_F(OwnersNews, HearsTheSummaryOnceAndInTime)
{
    open(QTime(21, 0));
    owner.until([this] { return isPlanned(dailySummary); }, "the summary is planned");
    const auto &shown = demo.desktop->shown;
    // It is 22:30 after this, and the summary has come. One more minute must not bring it again.
    wait(90 * minute);
    ASSERT_TRUE(shown.contains(dailySummary));
    EXPECT_TRUE(shown.at(dailySummary).startsWith("Spice Route today: ₹"));
    demo.desktop->shown.clear();
    wait(minute);
    EXPECT_TRUE(shown.empty()) << "it was told";

    // 23 * 60 is 23:00, still ahead at 22:31, so the summary is planned anew. Ten hours on it is
    // 8:31, too late to be told.
    waitFor(get<AppDatabase>()->transaction([](Tx &tx) { storeNotifyPrefs(tx, {.dailyAt = 23 * 60}); }));
    owner.until([this] { return isPlanned(dailySummary); }, "it is planned for later");
    wait(10 * hour);                         // the computer sleeps
    EXPECT_TRUE(shown.empty()) << "nobody wants to hear last night's news";
}

TEST_F(OwnersNews, LeavesNothingToTellToStrangers)
{
    open(QTime(21, 0));
    owner.until([this] { return isPlanned(dailySummary); }, "the summary is planned");
    // Held past the sign-out, so that silence can't come from the object being gone.
    const auto reminders = get<Reminders>();
    waitFor(get<SessionController>()->signOut());
    wait(90 * minute);
    EXPECT_TRUE(demo.desktop->shown.empty());
}

TEST_F(OwnersNews, HearsOfNewRatingsOnly)
{
    open(QTime(21, 0));
    // The age is how long ago the rating was given, in milliseconds. Thirty days are
    // 2,592,000,000, more than an int holds, hence qint64.
    const auto rate = [&](const char *id, int stars, qint64 age) {
        const JsonObject rating{{"r", stars}, {"n", "Ravi"}, {"tx", "Cold food"}, {"at", demo.cloud.services.clock.milliseconds() - age}};
        waitFor(get<AppDatabase>()->transaction([&, this](Tx &tx) { putDoc(tx, demo.demo.restaurantId, "gfb", id, writeJson(rating), {.seq = 1}); }));
    };
    rate("old", 1, 30 * 24 * hour);          // the first sync brings those of months
    rate("new", 2, minute);
    owner.sees("Low rating · ★★☆☆☆ Ravi: Cold food");
    // Checked after the newer rating has shown, so the older one had its chance to come first.
    owner.seesNo("Low rating · ★☆☆☆☆ Ravi: Cold food");
}

TEST_F(OwnersNews, AreAllowedByTheOwnerWhereTheSystemWantsThat)
{
    demo.desktop->isAllowed = false;
    open(QTime(21, 0));
    owner.sees("Know how today went, every night");
    waitFor(pause(450));                              // it doesn't take what was meant for the page
    owner.click("Allow notifications");
    owner.sees("You'll get tonight's summary");
}
