#include "core/clock.h"
#include <gtest/gtest.h>

TEST(Clock, IsNotTurnedBackByAnswersThatWaitedWhileTheComputerSlept)
{
    constexpr qint64 minute = 60'000, hour = 60 * minute, start = 1'800'000'000'000;
    qint64 running = hour;
    const Clock clock([&running] { return start + running - 24 * hour; }, [&running] { return running; });
    clock.heard(start + running, running);
    EXPECT_EQ(clock.milliseconds(), start + running);

    const qint64 lastNight = start + running;
    running += 8 * hour;
    for (int answer = 0; answer < 3; ++answer)
        clock.heard(lastNight, running);
    EXPECT_EQ(clock.milliseconds(), start + running);

    for (int answer = 0; answer < 3; ++answer, running += minute)
        clock.heard(start + running - 2 * hour, running);
    EXPECT_EQ(clock.milliseconds(), start + running - 2 * hour) << "the server's own clock was put right";
}
