/*
 * Checks which time a Clock goes by: the device's, which may be wrong, the server's, or what
 * others say. The device's time and the running time are variables here, which the tests move by
 * hand.
 */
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
    // Three answers that name the same moment, eight hours late, don't count. The three below come
    // a minute apart and go on with the running time, so they are believed although they are two
    // hours behind.
    for (int answer = 0; answer < 3; ++answer)
        clock.heard(lastNight, running);
    EXPECT_EQ(clock.milliseconds(), start + running);

    for (int answer = 0; answer < 3; ++answer, running += minute)
        clock.heard(start + running - 2 * hour, running);
    EXPECT_EQ(clock.milliseconds(), start + running - 2 * hour) << "the server's own clock was put right";
}

TEST(Clock, GoesOnWhereADeviceHasLostItsDateUntilSomebodySetsIt)
{
    constexpr qint64 minute = 60'000, hour = 60 * minute, closed = 1'800'000'000'000, opened = closed + 9 * hour, in2020 = 1'577'836'800'000;
    qint64 running = 5 * minute, started = in2020;
    const Clock clock([&] { return started + running; }, [&] { return running; });
    clock.startedAfter(closed, closed + hour);
    EXPECT_EQ(clock.milliseconds(), closed + hour + running);
    clock.othersSay(opened + running);
    // An earlier time than the one already known changes nothing.
    clock.othersSay(closed);
    running += hour;
    EXPECT_EQ(clock.milliseconds(), opened + running);
    started = opened + 10 * minute;
    EXPECT_EQ(clock.milliseconds(), started + running) << "whatever others say";
    started = in2020;
    clock.heard(opened + 20 * minute + running, running);
    EXPECT_EQ(clock.milliseconds(), opened + 20 * minute + running);
}
