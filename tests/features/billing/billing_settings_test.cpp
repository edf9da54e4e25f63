#include "features/billing/billing_settings.h"
#include <gtest/gtest.h>

namespace {

BillingSettings settings(const char *json)
{
    return BillingSettings::of({.id = "R1", .name = "Madras Diner", .country = "IN", .role = "owner", .settings = parseJsonObject(json)});
}

QDateTime at(int year, int month, int day, int hour = 12, int minute = 0)
{
    return QDateTime(QDate(year, month, day), QTime(hour, minute));
}

using enum OrderType;
using enum InvoiceReset;

}

TEST(BillingSettings, HaveDefaults)
{
    BillingSettings expected;
    expected.notePresets = {"Less spicy", "Extra spicy", "No onion", "No garlic", "Jain", "Extra cheese", "Parcel"};
    expected.heroOrderTypes = {Billing, DineIn, Takeaway, Delivery};
    for (const char *json : {"{}", R"({"kot":{"st":1},"tok":{"cp":9,"px":5},"bl":{"sum":true,"sv":"x","ro":"x","np":5,"hm":"x"}})",
                             R"({"inv":{"fym":13,"rn":5}})", R"({"kot":5,"tok":{"cp":2.5},"inv":{"fym":0}})"})
        EXPECT_EQ(settings(json), expected) << json;
}

TEST(BillingSettings, AreRead)
{
    const BillingSettings expected{
        .splitKotByStation = false, .tokenPrefix = "", .tokenCopies = 3, .splitTokenByStation = false, .itemSummary = true,
        .onSave = OnSave::PrintBoth, .notePresets = {"Less oil", "No salt"}, .rounding = Rounding::Down, .shareHeldCarts = true,
        .whatsAppBill = true, .calculateChange = false, .heroOrderTypes = {Billing, Takeaway}, .heroReadyRow = false,
        .numberFormat = {.dayStartMinutes = 300, .fyStartMonth = 1, .prefix = "M", .reset = Count, .resetAfter = 99}};
    EXPECT_EQ(settings(R"({"kot":{"st":0},"tok":{"px":"","cp":3,"st":0},"bl":{"sum":1,"sv":"bk","np":" Less oil | |No salt","ro":"dn","shc":1,
        "wa":1,"cc":0,"hm":["takeaway","billing","t"],"rr":0},"inv":{"fym":1,"px":"M","rst":"n","rn":99},"bd":{"st":300}})"), expected);
    EXPECT_EQ(settings(R"({"bl":{"np":""}})").notePresets, QStringList());
}

TEST(InvoiceNumbers, FitTheirSixteenCharacters)
{
    struct { const char *prefix, *letter; qint64 number; const char *text; } cases[] = {
        {"INV-", "A", 1, "INV-001"},
        {"INV-", "B", 12, "INV-B/012"},
        {"INV-", "A", 12345, "INV-12345"},
        {"ABCDEFGHIJKLMNOPQRST", "A", 1, "ABCDEFGHIJKLM001"},
        {"INV-", "LONGSERIES", 123456, "LONGSERIES/123456"},
    };
    for (const auto &c : cases)
        EXPECT_EQ(invoiceText(c.prefix, c.letter, c.number), c.text);
    EXPECT_EQ(tokenText("T", 7) + tokenText("", 1200), "T0071200");
}

TEST(InvoiceNumbers, BeginAnewWithTheirPeriod)
{
    const std::optional<QString> none;
    struct {
        const char *what;
        InvoiceReset reset;
        QDateTime time;
        qint64 last;
        std::optional<QString> period;
        qint64 next;
        std::optional<QString> nextPeriod;
    } cases[] = {
        {"same year", Yearly, at(2025, 3, 30), 57, "2425", 58, "2425"},
        {"new year", Yearly, at(2025, 4, 2), 57, "2425", 1, "2526"},
        {"the year begins at midnight", Yearly, at(2025, 4, 1, 1, 30), 57, "2425", 1, "2526"},
        {"the month with the business day", Monthly, at(2025, 5, 1, 1, 30), 57, "m202504", 58, "m202504"},
        {"new month", Monthly, at(2025, 5, 1, 4, 0), 57, "m202504", 1, "m202505"},
        {"same day", Daily, at(2025, 4, 2, 3, 59), 57, "d20250401", 58, "d20250401"},
        {"new day", Daily, at(2025, 4, 2, 4, 0), 57, "d20250401", 1, "d20250402"},
        {"a series from the server goes on", Yearly, at(2025, 4, 2), 57, none, 58, "2526"},
        {"never", Never, at(2025, 4, 2), 57, "2425", 58, "2425"},
        {"up to the highest", Count, at(2025, 4, 2), 9998, "n", 9999, "n"},
        {"after the highest", Count, at(2025, 4, 2), 9999, "n", 1, "n"},
    };
    for (const auto &c : cases) {
        const NextInvoice next = nextInvoice({"A", c.last, c.period}, {.reset = c.reset}, c.time);
        EXPECT_EQ(next.invoice, (InvoiceNumber{invoiceText("INV-", "A", c.next), "A", c.next})) << c.what;
        EXPECT_EQ(next.series, (SeriesState{"A", c.next, c.nextPeriod})) << c.what;
    }
    EXPECT_EQ(financialYear(QDate(2025, 2, 15), 4), "2425");
    EXPECT_EQ(financialYear(QDate(2025, 12, 31), 1), "2525");
    EXPECT_EQ(financialYear(QDate(2099, 5, 1), 4), "9900");
}

TEST(InvoiceNumbers, AreKeptBetweenRuns)
{
    for (const SeriesState &state : {SeriesState{"B", 12, "2526"}, SeriesState{"A", 0, {}}})
        EXPECT_EQ(SeriesState::decode(state.encode()), state);
    EXPECT_EQ(SeriesState::decode(R"({"l":"A","n":5.9})"), (SeriesState{"A", 5, {}}));
    for (const char *text : {"", "[]", "{}", R"({"l":1})", R"({"l":"A","n":"5"})", R"({"l":"A","fy":25})"})
        EXPECT_EQ(SeriesState::decode(text), std::nullopt) << text;
}
