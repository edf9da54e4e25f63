#include "core/minutes.h"
#include "support/wait.h"
#include <QElapsedTimer>
#include <gtest/gtest.h>

TEST(Minutes, PassWhenTheClockOnTheWallSaysSo)
{
    QElapsedTimer running;
    running.start();
    qint64 set = 1'800'000'000'000 - 80;     // a whole minute less 80 ms
    const Clock clock([&] { return set + running.elapsed(); });
    Minutes minutes(clock);
    QList<qint64> passed;
    QObject::connect(&minutes, &Minutes::passed, [&] {
        passed << clock.milliseconds();
        set += 59'900;                       // somebody sets the clock, or the computer has slept
    });
    ASSERT_TRUE(spinUntil([&] { return passed.size() == 2; }));
    EXPECT_GE(passed[0], 1'800'000'000'000);
    EXPECT_LT(passed[0], 1'800'000'030'000);
    EXPECT_GE(passed[1], 1'800'000'060'000);
}
