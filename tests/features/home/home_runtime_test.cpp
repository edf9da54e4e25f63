/*
 * Runs the home screen's background work on a test device: printing for others, asking for the
 * website's name, regular syncing, and leaving the local network. The tests sign an account in and
 * then fetch HomeRuntime, whose work starts without further calls. Time is moved by changing the
 * device's clock and emitting the minute signal, or by shortening the runtime's own timer. Results
 * show up in a played desktop, in a scripted server's request counts, or in the state of other
 * services.
 */
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/minutes.h"
#include "features/auth/session_controller.h"
#include "features/desktop/duties.h"
#include "features/home/home_runtime.h"
#include "features/lan/lan_controller.h"
#include "features/printing/print_jobs.h"
#include "features/printing/print_stations.h"
#include "features/website/site_slug.h"
#include "support/device.h"
#include "support/screens/played_desktop.h"
#include "support/scripted_server.h"
#include "support/wait.h"
#include <QTimer>
#include <QWindow>
#include <gtest/gtest.h>

// A print station may work for hours with its window hidden.
TEST(HomeRuntime, TellsOnTheDesktopOfAPrintStationThatFails)
{
    Device till{QUrl("http://127.0.0.1:1")};
    const auto desktop = std::make_shared<PlayedDesktop>();
    // Has to replace the real notifications before the runtime is fetched, or the message would
    // not end up in this object.
    till.providers.use<Notifications>(desktop);
    till.holdTokens();
    const Account account{.user = {.id = "U1"}, .restaurants = {{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}}}};
    waitFor(till.get<SessionController>()->signedIn(account));
    const auto runtime = till.get<HomeRuntime>();
    const QString self = till.run(&installId);
    // Registered under this installation's own id, the same one the job is addressed to. That
    // makes this device the station that has to print it.
    waitFor(till.get<PrintStations>()->registerStation("R1", {.id = self, .name = "Counter PC"}));
    const JsonObject job{{"t", "k"}, {"to", jsonText(self)}, {"at", till.now.load()}, {"fr", "Ravi"}, {"p", kotJobPayload({.no = 7, .lines = {{.id = "1", .dishId = "D", .name = "Tea"}}})}};
    till.run([&](Tx &tx) {
        putDoc(tx, "R1", "menu", "menu", "{}");
        putDoc(tx, "R1", "pj", "J1", writeJson(job), {.seq = 1});
    });
    // No printer is set up here, so the job fails and the message appears.
    ASSERT_TRUE(spinUntil([&] { return !desktop->shown.empty(); }));
    EXPECT_TRUE(desktop->shown.begin()->second.startsWith("Print station: KOT #7 from Ravi")) << desktop->shown.begin()->second.toStdString();
}

// A name that was changed on another device would stay on this one's bills.
TEST(HomeRuntime, AsksForTheWebsitesNameAfterEachStartAndOnceADay)
{
    ScriptedServer cloud;
    Device till{cloud.url()};
    till.holdTokens();
    const auto name = siteSlugProvider(till.providers, "R1");
    const QByteArray site = "/v1/restaurants/R1/site";
    cloud.on(site, refusal(500, "server-error"));
    const Account account{.user = {.id = "U1"}, .restaurants = {{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}}}};
    waitFor(till.get<SessionController>()->signedIn(account));
    const auto runtime = till.get<HomeRuntime>();
    const auto minutes = till.get<Minutes>();
    // Moves the clock and announces a minute without waiting in real time. With 0 it announces one
    // at the current time.
    const auto wait = [&](qint64 passed) {
        till.now += passed * 60'000;
        emit minutes->passed();
    };
    ASSERT_TRUE(spinUntil([&] { return cloud.count(site) == 1; }));
    cloud.on(site, jsonReply({{"slug", "cafe"}}));
    // Each try of the condition lets another minute pass, so the retry comes after a few rounds
    // however long the pause after a failure is.
    ASSERT_TRUE(spinUntil([&] { wait(1); return name->valueOr({}) == "cafe"; })) << "it asks again soon after a failure";
    const auto asked = cloud.count(site);
    cloud.on(site, jsonReply({{"slug", "new-cafe"}}));
    // 23 hours are still less than a day, so the new name must not have been asked for.
    wait(23 * 60);
    EXPECT_EQ(cloud.count(site), asked);
    // This hour completes the 24. The clock moves before new tokens are made, and the minute is
    // announced after that, so the request goes out with valid ones.
    till.now += 3'600'000;
    till.holdTokens();                       // the first have expired by now
    wait(0);
    EXPECT_TRUE(spinUntil([&] { return name->valueOr({}) == "new-cafe"; }));
}

// Not while the window is hidden: that would cost a phone its battery, and nobody sees it.
TEST(HomeRuntime, AsksAgainAndAgainWhatOthersHaveChangedWhileSomebodySeesIt)
{
    ScriptedServer cloud;
    Device till{cloud.url()};
    till.holdTokens();
    const QByteArray data = "/v1/restaurants/R1/sync", orders = "/v1/restaurants/R1/orders/sync", account = "/v1/bootstrap";
    cloud.on(data, jsonReply(JsonObject()));
    cloud.on(orders, jsonReply(JsonObject()));
    // A refusal still counts as a request, but it brings no account that could replace the one
    // signed in above.
    cloud.on(account, refusal(500, "server-error"));
    waitFor(till.get<SessionController>()->signedIn({.user = {.id = "U1"}, .restaurants = {{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}}}}));
    const auto runtime = till.get<HomeRuntime>();
    ASSERT_TRUE(spinUntil([&] { return cloud.count(data) == 1; }));
    // The timer is found as a child of the runtime, so it must remain one for this to work.
    runtime->findChild<QTimer *>()->setInterval(20);             // a minute
    waitFor(pause(2500));
    // Many intervals have passed by now, yet there is just the sync from the start and no request
    // for the account.
    EXPECT_EQ(cloud.count(data) + cloud.count(account), 1);
    QWindow window;
    window.show();
    EXPECT_TRUE(spinUntil([&] { return cloud.count(account) >= 2; }));
    runtime->findChild<QTimer *>()->setInterval(3000);           // a sync waits until nobody has asked for a while
    EXPECT_TRUE(spinUntil([&] { return cloud.count(data) >= 3; }));
    EXPECT_TRUE(spinUntil([&] { return cloud.count(orders) >= 2; })) << "what waited for a device that is off is sent without it";

    window.hide();
    const int before = cloud.count(account);
    // The wait is longer than one interval of 3000, so the timer has fired with the window hidden
    // and still nothing was asked.
    EXPECT_FALSE(spinUntil([&] { return cloud.count(account) > before; }, 4000));
    // The window stays hidden; the printing duty alone is enough to start the requests again.
    till.get<Duties>()->set(Duty::Printing, true);
    EXPECT_TRUE(spinUntil([&] { return cloud.count(account) > before; })) << "others go by what it knows";
}

TEST(HomeRuntime, WhoOnlyDeliversLeavesTheLocalNetwork)
{
    Device phone{QUrl("http://127.0.0.1:1")};
    phone.holdTokens();
    // Signs the same person in again with another role, while the runtime keeps running.
    const auto workAs = [&phone](const QString &role) {
        waitFor(phone.get<SessionController>()->signedIn({.user = {.id = "U1"}, .restaurants = {{.id = "R1", .name = "Cafe", .country = "IN", .role = role, .settings = {}}}}));
    };
    workAs("captain");
    const auto runtime = phone.get<HomeRuntime>();
    const auto lan = phone.get<LanController>();
    // Nothing needs to answer at this address, as the test looks at whether the pairing is kept
    // and not at a connection.
    waitFor(lan->pair({.host = "127.0.0.1", .port = 1, .restaurantId = "R1", .key = "a key of the host"}));
    EXPECT_TRUE(lan->state().pairing);
    workAs("delivery");
    // Losing the pairing is not enough, the link has to be off as well.
    EXPECT_TRUE(spinUntil([&] { return !lan->state().pairing && lan->state().link == LanLink::Off; }));
    workAs("captain");
    // pair() is not called again, so the pairing must have been kept while the role was
    // "delivery".
    EXPECT_TRUE(spinUntil([&] { return lan->state().pairing.has_value(); }));
}
