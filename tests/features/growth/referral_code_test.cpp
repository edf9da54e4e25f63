/*
 * Reads referral codes, join codes and agent codes out of text as people or an app store may
 * deliver it.
 */
#include "features/auth/staff_code.h"
#include "features/growth/referral_code.h"
#include <gtest/gtest.h>

TEST(ReferralCode, IsFoundInWhatTheAppStoreSays)
{
    // Dashes and spaces drop out, a letter o is read as zero, and escaped text is decoded first. A
    // code without "ref=" in front is not accepted.
    struct { const char *referrer; std::optional<QString> code; } cases[] = {
        {"utm_source=friend&ref=26ab-cd-ef-gh", "26ABCDEFGH"},
        {"ref=26abcdefgo", "26ABCDEFG0"},
        {" ref%3D26ABCDEFGH%26x%3D1 ", "26ABCDEFGH"},
        {"ref=26%20ABCDEFGH", "26ABCDEFGH"},
        {"ref=26ABCDEFGU", {}},
        {"ref=A6ABCDEFGH", {}},
        {"ref=26ABCDEFGHJ", {}},
        {"26ABCDEFGH", {}},
        {"", {}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(refCodeFrom(c.referrer), c.code) << c.referrer;
    EXPECT_EQ(JoinLink::codeFromReferrer("join%3Dab12cd"), "AB12CD");
    EXPECT_EQ(JoinLink::codeFromReferrer("ref=ab12cd"), std::nullopt);
}

TEST(ReferralCode, OfAnAgentHasSixDigits)
{
    // Here a letter O is not taken for a zero.
    for (const auto &[text, code] : {std::pair<const char *, std::optional<QString>>(" 123-456 ", "123456"), {"12345", {}}, {"1234567", {}}, {"12345O", {}}})
        EXPECT_EQ(agentCodeOf(text), code) << text;
}
