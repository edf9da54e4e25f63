/*
 * Checks how a typed phone number becomes the digits of a chat link: separators go, a national
 * number gets its country's code, and one with a plus keeps its own.
 */
#include "core/chat_link.h"
#include <gtest/gtest.h>

TEST(ChatLink, ReachesTheNumberThatWasTyped)
{
    const std::pair<const char *, std::optional<QString>> cases[] = {
        {"98765 432-10", "919876543210"}, {"09876543210", "919876543210"}, {"+91 98765 43210", "919876543210"},
        {"+65 9123 4567", "6591234567"}, {"123456789", {}}, {"", {}},      // in Singapore, not a stranger in India
    };
    for (const auto &[phone, number] : cases)
        EXPECT_EQ(chatNumber(phone), number) << phone;
    // 0987654321 keeps its zero, since only nine digits would be left without it. 09876543210
    // above has eleven and loses it.
    const std::tuple<const char *, const char *, const char *> abroad[] = {
        {"AE", "050 123 4567", "971501234567"}, {"US", "917 555 0123", "19175550123"}, {"GB", "07911 123456", "447911123456"}, {"AE", "+91 98765 43210", "919876543210"},
        {"IN", "0987654321", "910987654321"}, {"AE", "00971501234567", "00971501234567"},
    };
    for (const auto &[country, phone, number] : abroad)
        EXPECT_EQ(chatNumber(phone, country), number) << phone;
    EXPECT_EQ(chatLink("6591234567", "").toString(), "https://wa.me/6591234567");
    EXPECT_EQ(chatLink("6591234567", "Hi & bye").toEncoded(), "https://wa.me/6591234567?text=Hi%20%26%20bye");
}
