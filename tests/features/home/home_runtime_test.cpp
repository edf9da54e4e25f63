#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "features/auth/session_controller.h"
#include "features/home/home_runtime.h"
#include "features/printing/print_jobs.h"
#include "features/printing/print_stations.h"
#include "support/device.h"
#include "support/screens/played_desktop.h"
#include "support/wait.h"
#include <gtest/gtest.h>

// A print station may work for hours with its window hidden.
TEST(HomeRuntime, TellsOnTheDesktopOfAPrintStationThatFails)
{
    Device till{QUrl("http://127.0.0.1:1")};
    const auto desktop = std::make_shared<PlayedDesktop>();
    till.providers.use<Notifications>(desktop);
    till.holdTokens();
    const Account account{.user = {.id = "U1"}, .restaurants = {{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}}}};
    waitFor(till.get<SessionController>()->signedIn(account));
    const auto runtime = till.get<HomeRuntime>();
    const QString self = till.run(&installId);
    waitFor(till.get<PrintStations>()->registerStation("R1", {.id = self, .name = "Counter PC"}));
    const JsonObject job{{"t", "k"}, {"to", jsonText(self)}, {"at", till.now.load()}, {"fr", "Ravi"}, {"p", kotJobPayload({.no = 7, .lines = {{.id = "1", .dishId = "D", .name = "Tea"}}})}};
    till.run([&](Tx &tx) { putDoc(tx, "R1", "pj", "J1", writeJson(job), {.seq = 1}); });
    ASSERT_TRUE(spinUntil([&] { return !desktop->shown.empty(); }));
    EXPECT_TRUE(desktop->shown.begin()->second.startsWith("Print station: KOT #7 from Ravi")) << desktop->shown.begin()->second.toStdString();
}
