/*
 * Checks the frame around the pages: signing in and out, the look, the way between pages, and what
 * each role may open. Most journeys start a DemoTill, sign in, open the window and let a Person
 * act on what can be seen. The last two need no window and ask the functions behind the menu and
 * the sync label directly.
 */
#include "core/async/async.h"
#include "features/auth/app_links.h"
#include "features/auth/session_controller.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include "windows/shell/destinations.h"
#include "pages/shell/sync_entry.h"
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

bool isDark(Till &till) { return till.singleton("Tillora.Kit", "Theme").property("dark").toBool(); }

}

// The counter is opened without waiting for "Synced", so the menu must be there as soon as the
// sign-in is done.
TEST(Shell, HasTheMenuRightAfterSigningIn)
{
    DemoTill demo;
    demo.enter(demo.demo.ownerId);
    demo.till().open();
    Person owner(demo.till());
    owner.click("Counter");
    owner.sees("Gobi 65, ₹210");
}

TEST(Shell, KeepsItsLookOverARestart)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    {
        Person owner(demo.till());
        owner.sees("Spice Route");
        owner.goTo("appear");
        owner.click("Dark");
        owner.until([&] { return isDark(demo.till()); }, "the program is dark");
    }
    demo.restart();
    demo.till().open();
    Person owner(demo.till());
    owner.sees("Spice Route");
    // Read at once, with no waiting: the look must be in place by the time the restaurant's name
    // can be seen.
    EXPECT_TRUE(isDark(demo.till()));
}

TEST(Shell, SigningOutSaysWhatWouldBeLostAndLeadsBackToSigningIn)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till());
    owner.click("Settings");
    owner.click("Help and about");
    owner.click("Sign out");
    owner.sees("Sign out of Tillora?");
    // Escape only closes the question; the session goes on, and signing out can be asked for
    // again.
    owner.press("Escape");
    owner.seesNo("Sign out of Tillora?");
    owner.click("Sign out");
    owner.sees("You can sign back in any time with your mobile number or email.");
    // One Tab leads from where the question opens to the button that signs out. Another control
    // before it would change what Return does.
    owner.press("Tab");
    owner.press("Return");
    owner.sees("You have been signed out.");
    owner.sees("Sign in or create an account");
    owner.seesNo("Help and about");
}

TEST(Shell, SaysWhyTheServerSignedSomebodyOut)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till());
    owner.sees("Synced");
    // The fault is set after the first sync has succeeded, so it is met by the sync that the click
    // begins.
    demo.cloud.services.faults.add("/v1/bootstrap", {.status = 401, .code = "device-removed"});
    owner.click("Synced");
    owner.sees("Your session has ended. Please sign in again.");
}

TEST(Shell, SaysWhenASessionEndsWithTheProgram)
{
    DemoTill demo;   // has no keyring
    // Signs in by link, as the app would be called from outside. The session works for this run,
    // and the warning must not keep the owner from the restaurant.
    demo.till().providers.get<AppLinks>()->init({"--agreed", "tillora://signin?s=" + demo.cloud.services.pcSignIns.link(demo.demo.ownerId)});
    demo.till().open();
    Person owner(demo.till());
    owner.sees("This device can't remember your sign-in. You will be asked again the next time Tillora opens.");
    owner.sees("Spice Route");
}

TEST(Shell, APageThatWasLeftIsGone)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till());
    owner.click("Settings");
    owner.click("Help and about");
    QObject *stack = owner.find("Contact support");
    // Climbs from a text on the page to the stack view that holds the pages. The text must lie
    // inside one, for nothing else ends the climb.
    while (!stack->inherits("QQuickStackView"))
        stack = qobject_cast<QQuickItem *>(stack)->parentItem();
    QMetaObject::invokeMethod(stack, "open", Q_ARG(QString, "WinAppearancePage"), Q_ARG(QVariant, QVariantMap()));
    owner.sees("App theme");
    // A QPointer becomes null when its object is destroyed, so the last check proves that the page
    // was deleted and not merely hidden.
    const QPointer page(stack->property("currentItem").value<QQuickItem *>());
    owner.click("Back");
    owner.sees("Contact support");
    owner.until([&] { return !page; }, "the page is gone");
}

TEST(Shell, DrawsNothingWhileNothingHappens)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till());
    owner.sees("Synced");
    // Counts the frames of half a second. It is asked again until one such stretch has none, so an
    // animation that never ends fails the test.
    const auto isStill = [&] {
        int frames = 0;
        const auto count = QObject::connect(&demo.till().window(), &QQuickWindow::frameSwapped, [&] { ++frames; });
        waitFor(pause(500));
        // The connection must go before the function returns, because its lambda refers to the
        // local counter.
        QObject::disconnect(count);
        return frames == 0;
    };
    owner.until(isStill, "the window comes to rest");
}

TEST(Shell, ShowsAPersonOnlyWhereTheyMayGo)
{
    DemoTill demo;   // knows which pages there are
    const auto ids = [](const std::vector<Destination> &places) {
        QStringList all;
        for (const Destination &place : places)
            all << place.id;
        return all;
    };
    Restaurant restaurant{.id = "R1", .name = "Spice Route", .country = "IN", .role = "owner", .settings = {}};
    EXPECT_TRUE(ids(destinationsFor(restaurant)).contains("settings"));
    restaurant.role = "manager";
    // A manager who may only bill: the staff page and the restaurant's settings are out of reach,
    // but the look of the own device stays open to them.
    restaurant.perms = QStringList{"bill"};
    EXPECT_FALSE(ids(destinationsFor(restaurant)).contains("staff"));
    EXPECT_FALSE(ids(settingsEntriesFor(restaurant)).contains("restaurant"));
    EXPECT_TRUE(ids(settingsEntriesFor(restaurant)).contains("appearance"));
}

TEST(Shell, SaysWhatTheCloudHas)
{
    struct Case { SyncStatus status; bool online; qint64 unsynced; const char *label; };
    // The rows show what wins. Being offline hides the three waiting changes, and so do a running
    // and a failed sync; the number appears only when the till is online and its last sync went
    // well. The rows are used by index below, so new ones belong at the end.
    const Case cases[] = {
        {{.phase = SyncPhase::Synced}, true, 3, "3 to sync"},
        {{.phase = SyncPhase::Syncing}, true, 3, "Syncing"},
        {{.phase = SyncPhase::Synced}, true, 0, "Synced"},
        {{.phase = SyncPhase::Synced}, false, 3, "Offline"},
        {{.phase = SyncPhase::Idle}, true, 0, "Not synced"},
        {{.phase = SyncPhase::Failed, .error = "No."}, true, 3, "Sync failed"},
        {{.phase = SyncPhase::BilledTwice, .error = "T1 has two bills."}, true, 0, "Billed twice"},
    };
    for (const Case &c : cases)
        EXPECT_EQ(syncEntryFor(c.status, c.online, {c.unsynced}).label, c.label);
    EXPECT_EQ(syncEntryFor(cases[5].status, true, {}).hint, "No.");
    // The hint about waiting changes stays the same without a network, although the label turns to
    // "Offline".
    for (const bool isOnline : {true, false})
        EXPECT_EQ(syncEntryFor(cases[0].status, isOnline, {3, "Sales wait."}).hint, "Click to see what waits");
}
