/*
 * Checks that a coroutine which returns a member of its object copies it and doesn't move it away.
 */
#include "core/async/async.h"

namespace {

struct Drawer {
    std::string notes = "a text too long to be stored within the string itself";

    Task<std::string> read()
    {
        co_await pause(0);
        co_return notes;
    }
};

}

TEST(Task, ReturningAMemberLeavesItAsItWas)
{
    Drawer drawer;
    const std::string before = drawer.notes;
    EXPECT_EQ(waitFor(drawer.read()), before);
    EXPECT_EQ(drawer.notes, before);
}
