/*
 * Checks the pause a LiveReport takes between runs: time spent queued behind another report
 * mustn't lengthen it.
 */
#include "core/db/docs.h"
#include "features/reports/live_report.h"
#include "support/device.h"
#include "support/wait.h"
#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(LiveReport, RestsNoLongerForHavingWaitedForOthers)
{
    Device till{QUrl("http://127.0.0.1:1")};
    const auto runs = std::make_shared<std::atomic<int>>(0);
    const auto report = LiveReport<int>::of(till.get<AppDatabase>(), {docsTopic("R1", "order")}, [runs](Tx &) { return ++*runs; });
    const auto sell = [&](const char *id) { till.run([id](Tx &tx) { putDoc(tx, "R1", "order", id, "{}"); }); };
    ASSERT_TRUE(spinUntil([&] { return report->value() == 1; }));
    spinOnce();
    // Keeps the database's reports busy for 500 ms, so the run after A has to wait. The run after
    // B must still come within 2000 ms.
    auto other = till.get<AppDatabase>()->report([](Tx &) { std::this_thread::sleep_for(500ms); });
    sell("A");
    ASSERT_TRUE(spinUntil([&] { return report->value() == 2; }));
    sell("B");
    EXPECT_TRUE(spinUntil([&] { return report->value() == 3; }, 2000));
}
