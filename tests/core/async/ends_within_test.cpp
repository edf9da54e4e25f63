/*
 * Checks that endsWithin answers true for work that ends in time and false when the time is up
 * first, and passes on what the work throws.
 */
#include "core/async/async.h"
#include "support/wait.h"
#include <gtest/gtest.h>

TEST(EndsWithin, WaitsForWorkOrTheClock)
{
    int ended = 0;
    const auto work = [](int milliseconds, bool fails, int &ended) -> Task<> {
        if (milliseconds > 0)
            co_await pause(milliseconds);
        ++ended;
        if (fails)
            throw StorageException("full");
    };
    EXPECT_TRUE(waitFor(endsWithin(5000, work(0, false, ended))));
    EXPECT_TRUE(waitFor(endsWithin(5000, work(1, false, ended))));
    EXPECT_THROW(waitFor(endsWithin(5000, work(1, true, ended))), StorageException);
    EXPECT_FALSE(waitFor(endsWithin(1, work(50, true, ended))));
    // The fourth is still in its pause of 50 ms.
    EXPECT_EQ(ended, 3);
    EXPECT_TRUE(spinUntil([&] { return ended == 4; }));   // it went on
}
