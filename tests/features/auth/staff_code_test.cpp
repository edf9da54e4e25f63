#include "features/auth/staff_code.h"
#include <gtest/gtest.h>

static const QUrl site("https://tillora.example");

TEST(StaffCode, ReadsWhatPeopleType)
{
    for (const auto &[typed, code] : {std::pair("abc-def", "ABCDEF"), {"0oIl", "0011"}, {"ABCDEFGH", "ABCDEF"}, {"ÄuBC", "BC"}})
        EXPECT_EQ(StaffCode::normalize(typed), code);
    EXPECT_EQ(StaffCode::display("ABCDEF") + StaffCode::display("ABC"), "ABC DEFABC");
}

TEST(StaffCode, IsFoundInQrCodesAndLinks)
{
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
    EXPECT_EQ(JoinLink::codeFromLink("ABCDEF", site), std::nullopt);
}
