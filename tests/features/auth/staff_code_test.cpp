/*
 * Checks how a staff code of six characters is found in typed text, copied messages, QR codes and
 * links. Typed text is read leniently: what can't be in a code is dropped and the rest is cut to
 * six. QR codes and links are read strictly and yield a whole code or nothing, and links must
 * belong to the given site.
 */
#include "features/auth/staff_code.h"
#include <gtest/gtest.h>

static const QUrl site("https://tillora.example");

TEST(StaffCode, ReadsWhatPeopleType)
{
    // Letters that look like digits become those digits, so 0oIl turns into 0011. The letter u and
    // letters such as Ä aren't used in codes and are dropped.
    for (const auto &[typed, code] : {std::pair("abc-def", "ABCDEF"), {"0oIl", "0011"}, {"ABCDEFGH", "ABCDEF"}, {"ÄuBC", "BC"}})
        EXPECT_EQ(StaffCode::normalize(typed), code);
    EXPECT_EQ(StaffCode::display("ABCDEF") + StaffCode::display("ABC"), "ABC DEFABC");
}

// All that the owner's devices copy for them, and what isn't such a message.
TEST(StaffCode, IsFoundInTheOwnersMessages)
{
    // The fourth message has a restaurant called 123 456, which looks like a code itself, so the
    // words around the real code have to guide the search. The last one ends in a full stop that
    // isn't part of the link.
    for (const char *message : {"Your Tillora join code for Spice Route: FXX 060 (works once, until 6:30 PM)",
                                "Join Spice Route on Tillora: https://tillora.example/j/FXX060\nTap the link to install the app and you are signed in. Or type the join code FXX 060 (works once, until 6:30 PM).",
                                "Tillora kitchen display for Spice Route: open https://tillora.example/j/FXX060 on the kitchen tablet, or type the join code FXX 060 in Tillora (works once, until 6:30 PM).",
                                "AYour Tillora join code for 123 456: fxx 060 (works once, until 18:30)", "It's https://tillora.example/j/fxx060."})
        EXPECT_EQ(StaffCode::fromText(message, site), "FXX060") << message;
    // Without a known message or link the text is read as if typed, from its start: the word
    // "code" gives C0DE, and AB fills the six places. A link to another site is treated likewise.
    EXPECT_EQ(StaffCode::fromText("code: abc-def", site), "C0DEAB");
    EXPECT_EQ(StaffCode::fromText("https://other.example/j/FXX060", site), StaffCode::normalize("https://other"));
}

TEST(StaffCode, IsFoundInQrCodesAndLinks)
{
    // Nothing is dropped or cut here, so ABCDEU and ABCDEFG are refused. In the address with an @,
    // the site's name is just a user name and the host is other.example. A www in front, plain
    // http and a slash at the end are accepted, but further path parts aren't.
    struct { const char *text; std::optional<QString> code; } cases[] = {
        {"tillora:join:abc-def", "ABCDEF"},
        {" abc def ", "ABCDEF"},
        {"ABCDEU", {}},
        {"ABCDEFG", {}},
        {"TILLORA:JOIN:ABCDEFG", {}},
        {"https://tillora.example/j/ABCDEF/?from=qr", "ABCDEF"},
        {"HTTP://www.Tillora.example/j/abcdef", "ABCDEF"},
        {"https://tillora.example/j/ABCDEF/x", {}},
        {"https://tillora.example/x/j/ABCDEF", {}},
        {"https://other.example/j/ABCDEF", {}},
        {"https://tillora.example@other.example/j/ABCDEF", {}},
        {"tillora://signin?s=0123456789abcdef0123456789abcdef", {}},
        {"", {}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(StaffCode::fromQr(c.text, site), c.code) << c.text;
    EXPECT_EQ(JoinLink::codeFromLink(JoinLink::forCode("ABCDEF", site), site), "ABCDEF");
    // A bare code is no link, although fromQr accepts one.
    EXPECT_EQ(JoinLink::codeFromLink("ABCDEF", site), std::nullopt);
}
