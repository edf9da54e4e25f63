/*
 * Covers a customer from stored JSON to what is shown of them: tidying, search, the sorted list,
 * the map link and how money operations change the record, with the day-of-year type at the end.
 * The cases work on plain values without a database.
 */
#include "features/customers/customer_list.h"
#include <gtest/gtest.h>

namespace {

Customer customer(std::string_view data) { return Customer::fromData("c1", parseJsonObject(data)); }

std::string tidied(std::string_view data) { return writeJson(customer(data).toData()); }

}

TEST(Customer, IsStoredTidied)
{
    // What breaks a rule is dropped, not stored: the limit of -500, the day 1300 and the ar of 2
    // vanish, while 312.9 is cut to 312. Text where a number belongs goes the same way. The name
    // is written even when it is empty.
    const std::pair<const char *, const char *> cases[] = {
        {R"({"n":" Asha Rao ","ph":" +91 (98765) 432-10","em":" Asha@Mail.IN ","ad":" 12 MG Road\nPune ","gs":" 27abcde1234f1z5 ","lim":50000,"nt":"x"})",
         R"({"n":"Asha Rao","ph":"+919876543210","em":"asha@mail.in","ad":"12 MG Road\nPune","gs":"27ABCDE1234F1Z5","lim":50000,"nt":"x"})"},
        {R"({"em":"  ","ph":"( ) ","lim":-500,"ar":2,"db":1300,"an":312.9})", R"({"n":"","an":312})"},
        {R"({"n":"A","loc":[12,77],"mu":"m","db":19900312,"ar":1})", R"({"n":"A","loc":[12.0,77.0],"mu":"m","db":19900312,"ar":1})"},
        {R"({"n":5,"loc":["12","77"],"db":"312","lim":"9"})", R"({"n":""})"},
    };
    for (const auto &[data, expected] : cases)
        EXPECT_EQ(tidied(data), expected);

    // A negative balance is money held for the customer, so -20050 reads as an advance of 20050.
    const Customer row = Customer::fromRow("c1", parseJsonObject(R"({"data":{"n":"A"},"bal":-20050,"n":3,"del":1})"));
    EXPECT_EQ(row, (Customer{.id = "c1", .name = "A", .balance = -20050, .entries = 3, .deleted = true}));
    EXPECT_EQ(row.advance(), 20050);
    EXPECT_EQ(writeJson(row.toRow()), R"({"data":{"n":"A"},"bal":-20050,"n":3,"del":1})");
    EXPECT_EQ(Customer::fromRow("c1", {}), Customer{.id = "c1"});
}

TEST(Customer, IsFoundByNameEmailOrThreeDigits)
{
    const Customer asha = customer(R"({"n":"Asha Rao","ph":"+919876543210","em":"asha@mail.in"})");
    // An empty query finds everyone. Signs and spaces in a number are ignored, so +91-987 is
    // looked up as 91987.
    for (const char *query : {"", " RAO ", "mail", "987", "+91-987", "0987", "098765 43210", "9876543210"})
        EXPECT_TRUE(CustomerQuery(query).finds(asha)) << query;
    // 98 and +9 have fewer than three digits. 765 does stand in her number, yet 0765 is not found,
    // while 0987 is, because 987 comes right after the country code.
    for (const char *query : {"98", "ravi", "123", "+9", "0765"})
        EXPECT_FALSE(CustomerQuery(query).finds(asha)) << query;
}

TEST(Customer, ListsAreByNameWithoutTheDeleted)
{
    const QList<Customer> list = customerList({{.id = "1", .name = "ravi"}, {.id = "2", .name = "Asha"}, {.id = "3", .name = "Bala", .deleted = true},
                                               {.id = "4", .name = "Meena", .archived = true}});
    QString ids;
    for (const Customer &each : list)
        ids += each.id;
    // Asha, Meena, ravi: the archived Meena stays in the list, and the deleted Bala is left out.
    EXPECT_EQ(ids, "241");
}

TEST(Customer, HasAPlaceOnTheMap)
{
    const QString search = "https://www.google.com/maps/search/?api=1&query=";
    // Coordinates win over the link, and the link over the address; the next two lines take them
    // away one by one.
    EXPECT_EQ(customer(R"({"loc":[12.9716,77],"mu":"https://m/x","ad":"Pune"})").mapsUrl(), search + "12.9716,77.0");
    EXPECT_EQ(customer(R"({"mu":"https://m/x","ad":"Pune"})").mapsUrl(), "https://m/x");
    // The line break in the address becomes a comma and a space, encoded as %2C+.
    EXPECT_EQ(customer(R"({"ad":"12 MG Road\nPune"})").mapsUrl(), search + "12+MG+Road%2C+Pune");
    EXPECT_EQ(customer("{}").mapsUrl(), std::nullopt);
    // Only an https link is opened. These customers have no address to fall back on, so they have
    // no map link at all.
    for (const char *dangerous : {"file:///etc/passwd", "tel:100", "http://m/x"})
        EXPECT_EQ(customer(R"({"mu":")" + std::string(dangerous) + "\"}").mapsUrl(), std::nullopt) << dangerous;
}

TEST(Customer, ChangesByMoneyOperationsOnly)
{
    const Customer owing{.id = "c1", .name = "Asha", .balance = 12000, .entries = 3}, fresh{.id = "c1", .name = "Asha"},
        gone{.id = "c1", .name = "Asha", .deleted = true};
    // Each row holds the record before, the operation and the record after. An fxc for c1 adds its
    // whole part to the balance and one to the entries: 12000 with 250.7 becomes 12250, and 3
    // entries become 4. A missing or textual amount changes nothing. Deletion is ignored while
    // there is a balance or entries, and a deleted customer comes back through a sale but not
    // through an edit.
    const std::tuple<std::optional<Customer>, const char *, std::optional<Customer>> cases[] = {
        {{}, R"({"op":"cus","cus":"c1","data":{"n":"Asha"}})", fresh},
        {{}, R"({"op":"cus","cus":"c1","data":{"n":"Asha"},"fxc":["c1",50000]})", Customer{.id = "c1", .name = "Asha", .balance = 50000, .entries = 1}},
        {owing, R"({"op":"cus","cus":"c1","data":{"n":"Asha R"}})", Customer{.id = "c1", .name = "Asha R", .balance = 12000, .entries = 3}},
        {owing, R"({"op":"cus","cus":"c2","data":{"n":"Ravi"}})", owing},
        {owing, R"({"op":"cusd","cus":"c1"})", owing},
        {fresh, R"({"op":"cusd","cus":"c1"})", gone},
        {gone, R"({"op":"cus","cus":"c1","data":{"n":"Back"},"fxc":["c1",5]})", gone},
        {gone, R"({"op":"txn","fxc":["c1",5]})", Customer{.id = "c1", .name = "Asha", .balance = 5, .entries = 1}},   // sold to by a till that hadn't heard
        {owing, R"({"op":"txn","fxc":["c1",250.7]})", Customer{.id = "c1", .name = "Asha", .balance = 12250, .entries = 4}},
        {owing, R"({"op":"txn","fxc":["c1","250"]})", owing},
        {owing, R"({"op":"txn","fxc":["c1"]})", owing},
        {owing, R"({"op":"txn","fxc":["c2",250]})", owing},
        {{}, R"({"op":"txn","fxc":["c1",250]})", Customer{.id = "c1", .name = "c1", .balance = 250, .entries = 1}},   // known to another till
        {{}, R"({"op":"cusd","cus":"c1"})", {}},
    };
    for (const auto &[before, operation, after] : cases)
        EXPECT_EQ(applyMoneyOpToCustomer("c1", before, parseJsonObject(operation)), after) << operation;
}

TEST(DayOfYear, ReadsItsCode)
{
    // The code is year, month and day written as one number, and 229 or 312 has no year.
    EXPECT_EQ(DayOfYear::fromCode(19900312), (DayOfYear{.month = 3, .day = 12, .year = 1990}));
    EXPECT_EQ(DayOfYear::fromCode(229)->code(), 229);
    // 1300 would be month 13, 332 day 32 and 300 day 0.
    for (const qint64 code : {1300LL, 0LL, 332LL, 300LL, -312LL, 1LL << 60})
        EXPECT_EQ(DayOfYear::fromCode(code), std::nullopt) << code;
    EXPECT_EQ(DayOfYear::fromCode(20010105)->label(), "5 Jan 2001");
    EXPECT_EQ(DayOfYear::fromCode(312)->label(), "12 Mar");
}

TEST(DayOfYear, CountsTheDaysUntilItComes)
{
    const DayOfYear leapDay{.month = 2, .day = 29}, newYear{.month = 1, .day = 1};
    // In a year without 29 February the leap day falls on 1 March, so on 2 March 2025 the next one
    // is 1 March 2026, 364 days away.
    struct { DayOfYear day; QDate today; int days; } cases[] = {
        {leapDay, {2025, 2, 28}, 1}, {leapDay, {2025, 3, 1}, 0}, {leapDay, {2025, 3, 2}, 364}, {leapDay, {2024, 2, 28}, 1},
        {leapDay, {2024, 3, 1}, 365}, {newYear, {2025, 12, 31}, 1}, {newYear, {2025, 1, 1}, 0},
    };
    for (const auto &c : cases)
        EXPECT_EQ(c.day.daysUntil(c.today), c.days) << c.today.toString().toStdString();
}
