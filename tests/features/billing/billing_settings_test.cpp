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
        const NextInvoice next = nextInvoice({"A", {c.last, c.period}}, {.reset = c.reset}, c.time);
        EXPECT_EQ(next.invoice, (InvoiceNumber{invoiceText("INV-", "A", c.next), "A", c.next})) << c.what;
        EXPECT_EQ(std::pair(next.series.count.number, next.series.count.period), std::pair(c.next, c.nextPeriod)) << c.what;
    }
    EXPECT_EQ(financialYear(QDate(2025, 2, 15), 4), "2425");
    EXPECT_EQ(financialYear(QDate(2025, 12, 31), 1), "2525");
    EXPECT_EQ(financialYear(QDate(2099, 5, 1), 4), "9900");
}

// A clock that goes back, or far ahead and back, and another way of counting.
TEST(InvoiceNumbers, NoneComesTwice)
{
    struct Bill { InvoiceReset reset; QDateTime time; qint64 number; };
    const QDateTime may = at(2026, 5, 1), nextDay = at(2026, 5, 2), june = at(2026, 6, 1), past = at(2020, 1, 1), future = at(2031, 1, 1);
    struct { const char *what, *stored; std::vector<Bill> bills; } cases[] = {
        {"the clock goes back", R"({"l":"A","n":0})", {{Yearly, may, 1}, {Yearly, may, 2}, {Yearly, past, 3}, {Yearly, past, 4}, {Yearly, may, 5}, {Yearly, at(2027, 5, 1), 1}}},
        {"by a day", R"({"l":"A","n":0})", {{Daily, may, 1}, {Daily, may, 2}, {Daily, nextDay, 1}, {Daily, may, 3}, {Daily, nextDay, 2}}},
        {"it is far ahead", R"({"l":"A","n":0})", {{Daily, may, 1}, {Daily, may, 2}, {Daily, future, 1}, {Daily, may, 3}, {Daily, nextDay, 1}, {Daily, future, 2}}},
        {"it was far ahead yesterday", R"({"l":"A","n":0})", {{Daily, future, 1}, {Daily, may, 2}, {Daily, nextDay, 1}}},
        {"of a month", R"({"l":"A","n":0})", {{Monthly, may, 1}, {Monthly, may, 2}, {Monthly, june, 1}, {Monthly, may, 3}, {Monthly, june, 2}}},
        {"months become years", R"({"l":"A","n":0})", {{Monthly, may, 1}, {Monthly, may, 2}, {Monthly, june, 1}, {Yearly, june, 3}, {Monthly, june, 4}}},
        {"and then never end", R"({"l":"A","n":0})", {{Monthly, may, 1}, {Monthly, may, 2}, {Monthly, june, 1}, {Never, june, 3}, {Never, past, 4}, {Yearly, june, 5}}},
        {"after a number, then yearly", R"({"l":"A","n":57,"fy":"n"})", {{Count, may, 58}, {Yearly, may, 59}, {Yearly, june, 60}}},
        {"as earlier versions kept it", R"({"l":"A","n":57,"fy":"n"})", {{Yearly, may, 58}}},
        {"the same, set back", R"({"l":"A","n":2,"fy":"2627"})", {{Yearly, past, 3}, {Yearly, may, 4}}},
    };
    for (const auto &c : cases) {
        std::string stored = c.stored;
        QString numbers, expected;
        for (const Bill &bill : c.bills) {
            const NextInvoice next = nextInvoice(SeriesState::decode(stored).value(), {.reset = bill.reset}, bill.time);
            stored = next.series.encode();
            numbers += QString::number(next.invoice.number) + ' ';
            expected += QString::number(bill.number) + ' ';
        }
        EXPECT_EQ(numbers, expected) << c.what;
    }
}

TEST(InvoiceNumbers, AreKeptBetweenRuns)
{
    for (const SeriesState &state : {SeriesState{"B", {12, "2526", {{"2526", 12}, {"2425", 90}}}}, SeriesState{"A"}})
        EXPECT_EQ(SeriesState::decode(state.encode()), state);
    EXPECT_EQ(SeriesState::decode(R"({"l":"A","n":5.9})"), (SeriesState{"A", {5}}));
    for (const char *text : {"", "[]", "{}", R"({"l":1})", R"({"l":"A","n":"5"})", R"({"l":"A","fy":25})"})
        EXPECT_EQ(SeriesState::decode(text), std::nullopt) << text;
}
