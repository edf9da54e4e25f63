/*
 * Checks the initials made from names.
 */
#include "core/initials.h"
#include <gtest/gtest.h>

TEST(Initials, AreTheFirstLettersOfTwoWords)
{
    // The emoji and 𝒶 take two UTF-16 units each, so cutting after one QChar would break them.
    const struct { const char *name, *initials; } cases[] = {
        {"  ravi   kumar  singh ", "RK"}, {"Anita", "A"}, {"", "?"}, {"   ", "?"}, {"पनीर घर", "पघ"}, {"🍛 house", "🍛H"}, {"𝒶", "𝒶"},
    };
    for (const auto &[name, initials] : cases)
        EXPECT_EQ(initialsOf(QString::fromUtf8(name)), QString::fromUtf8(initials)) << name;
}
