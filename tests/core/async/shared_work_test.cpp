/*
 * Checks that those who join while the work is running share one run, with its result or its
 * exception, and that joining afterwards starts another.
 */
#include "core/async/async.h"
#include "core/async/shared_work.h"
#include <gtest/gtest.h>

TEST(SharedWork, RunsOnceForAllWhoAskAndAgainAfterwards)
{
    SharedWork<int> work;
    int started = 0;
    const auto slow = [](int *started) -> Task<int> {
        // Tells the runs apart: the second one throws, so third and fourth both get its exception.
        const int number = ++*started;
        co_await pause(1);
        if (number == 2)
            throw ValidationException("no");
        co_return number;
    };
    auto first = work.join(slow, &started), second = work.join(slow, &started);
    EXPECT_TRUE(work.isRunning());
    EXPECT_EQ(waitFor(std::move(first)), 1);
    EXPECT_EQ(waitFor(std::move(second)), 1);
    EXPECT_FALSE(work.isRunning());
    auto third = work.join(slow, &started), fourth = work.join(slow, &started);
    EXPECT_THROW(waitFor(std::move(third)), ValidationException);
    EXPECT_THROW(waitFor(std::move(fourth)), ValidationException);
    EXPECT_EQ(started, 2);
}
