/*
 * Checks how accounts and restaurants are read from JSON, kept as database rows, and asked for
 * rights and settings. Broken identity data makes reading fail with JsonProblem, while a missing
 * or odd setting falls back on its default. Most tests build a restaurant from a scrap of JSON
 * with restaurantFrom() or withSettings() and walk through a table of cases.
 */
#include "features/account/account.h"
#include "features/staff/perms.h"
#include <gtest/gtest.h>

namespace {

// `members` is pasted in just before the closing brace, so it must be empty or start with a comma.
Restaurant restaurantFrom(const char *members)
{
    return Restaurant::fromJson(parseJsonObject(std::string(R"({"id":"R1","name":"Madras Diner","country":"IN")") + members + '}'));
}

Restaurant withSettings(const char *settings) { return restaurantFrom("").withSettings(parseJsonObject(settings)); }

}

TEST(Account, ReadsWhatTheServerSends)
{
    // Odd values are mended, not refused: v 2.9 becomes 2, the rights lose the number, the null
    // and the second "bill", a blank agent name counts as none, and the text "true" does not pass
    // for the boolean. R2 shows the defaults: owner, version 1, no listed rights.
    const Account account = Account::fromJson(parseJsonObject(R"({"user":{"id":"u1","fullName":" Asha  Rao ","phone":null,"google":"true"},
        "restaurants":[{"id":"R1","name":"One","country":"IN","state":"29","role":"cashier","v":2.9,"perms":["bill",5,null,"menu","bill"],
                        "settings":{"cur":"INR"},"agent":{"name":"  ","phone":"919876543210"}},
                       {"id":"R2","name":"Two","country":"US"}]})"));
    EXPECT_EQ(account.user, (OwnerUser{.id = "u1", .fullName = " Asha  Rao "}));
    EXPECT_EQ(account.user.firstName(), "Asha");
    EXPECT_FALSE(account.needsOnboarding);
    EXPECT_EQ(account.restaurants, (std::vector<Restaurant>{
        {.id = "R1", .name = "One", .agent = SalesAgent{.phone = "919876543210"}, .country = "IN", .state = "29", .role = "cashier", .v = 2,
         .perms = QStringList{"bill", "menu"}, .settings = {{"cur", "INR"}}},
        {.id = "R2", .name = "Two", .country = "US", .role = "owner", .v = 1, .settings = {}}}));
    EXPECT_EQ(account.restaurantById("R2")->name, "Two");
    EXPECT_EQ(account.restaurantById("R3"), nullptr);
    EXPECT_EQ(writeJson(account.user.toJson()), R"({"id":"u1","fullName":" Asha  Rao ","phone":null,"email":null,"google":false})");
}

TEST(Account, RefusesWhatIsNoAccount)
{
    // In turn: no user, no user id, restaurants that are no list, an entry that is no object, no
    // country, a role that is no text, and settings that are no object.
    for (const char *json : {"{}", R"({"user":{}})", R"({"user":{"id":"u"},"restaurants":{}})", R"({"user":{"id":"u"},"restaurants":[1]})",
                             R"({"user":{"id":"u"},"restaurants":[{"id":"R","name":"n"}]})",
                             R"({"user":{"id":"u"},"restaurants":[{"id":"R","name":"n","country":"IN","role":5}]})",
                             R"({"user":{"id":"u"},"restaurants":[{"id":"R","name":"n","country":"IN","settings":"x"}]})"})
        EXPECT_THROW(Account::fromJson(parseJsonObject(json)), JsonProblem) << json;
}

TEST(Account, KeepsARestaurantOnThisDevice)
{
    // An empty list of rights must come back as empty and not as absent, since the two mean
    // different things for a manager.
    for (const char *members : {"", R"(,"role":"manager","perms":[],"state":"29","v":7,"settings":{"b":1,"a":{"c":[2.0]}})", R"(,"perms":["bill","x"])"}) {
        const Restaurant restaurant = restaurantFrom(members);
        EXPECT_EQ(Restaurant::fromRow(restaurant.toRow()), restaurant) << members;
    }
    const RestaurantRow damaged{.id = "R1", .name = "n", .country = "IN", .role = "cashier", .perms = "{", .v = 1, .settings = "[1]"};
    // Unreadable rights count as not listed, so the role decides again.
    EXPECT_EQ(Restaurant::fromRow(damaged).perms, std::nullopt);
    EXPECT_EQ(Restaurant::fromRow(damaged).settings, JsonObject());
}

TEST(Account, GivesRightsByRoleUnlessTheyAreListed)
{
    // An owner may do anything, even with an empty list. For the others a list replaces the rights
    // of the role: a manager loses "menu" to an empty one, and a captain gains it by name but then
    // lacks "bill".
    struct { const char *members, *permission; bool can; } cases[] = {
        {"", "anything", true},
        {R"(,"perms":[])", "menu", true},
        {R"(,"role":"manager")", "menu", true},
        {R"(,"role":"manager","perms":[])", "menu", false},
        {R"(,"role":"captain","perms":["menu"])", "menu", true},
        {R"(,"role":"captain","perms":["menu"])", "bill", false},
        {R"(,"role":"captain","perms":["bill.discount"])", "bill.discount", true},
        {R"(,"role":"waiter")", "bill", false},
    };
    for (const auto &c : cases)
        EXPECT_EQ(restaurantFrom(c.members).can(c.permission), c.can) << c.members << ' ' << c.permission;
    EXPECT_TRUE(restaurantFrom(R"(,"role":"delivery")").isRiderOnly());
    EXPECT_FALSE(restaurantFrom("").isRiderOnly());
}

TEST(Account, ReadsSettingsWithTheirDefaults)
{
    const Restaurant plain = withSettings("{}");
    EXPECT_EQ(plain.currencyCode(), "INR");
    EXPECT_EQ(plain.invoicePrefix(), "INV-");
    EXPECT_EQ(withSettings(R"({"cur":"EUR"})").currencyCode(), "EUR");
    // An empty prefix is a choice and is kept. Only a missing one becomes INV-.
    EXPECT_EQ(withSettings(R"({"inv":{"px":""}})").invoicePrefix(), "");

    // Valid are 0 to 1439, the minutes of a day, with fractions cut off. Anything else gives 240,
    // which is 4:00.
    for (const auto &[settings, minutes] : {std::pair("{}", 240), {R"({"bd":{"st":0}})", 0}, {R"({"bd":{"st":1439.5}})", 1439}, {R"({"bd":{"st":1440}})", 240},
                                            {R"({"bd":{"st":-1}})", 240}, {R"({"bd":{"st":"300"}})", 240}, {R"({"bd":5})", 240}})
        EXPECT_EQ(withSettings(settings).dayStartMinutes(), minutes) << settings;

    // Takes whole numbers from 9 to 99999999. Unlike the start of the day, a number written with a
    // decimal point is refused, even 5000.0.
    for (const auto &[settings, after] : {std::pair("{}", 9999), {R"({"inv":{"rn":9}})", 9}, {R"({"inv":{"rn":8}})", 9999}, {R"({"inv":{"rn":99999999}})", 99999999},
                                          {R"({"inv":{"rn":100000000}})", 9999}, {R"({"inv":{"rn":5000.0}})", 9999}, {R"({"inv":"rn"})", 9999}})
        EXPECT_EQ(withSettings(settings).invoiceResetAfter(), after) << settings;

    for (const auto &[settings, reset] : {std::pair("{}", InvoiceReset::Never), {R"({"inv":{"rst":"m"}})", InvoiceReset::Monthly},
                                          {R"({"inv":{"rst":"x"}})", InvoiceReset::Never}, {R"({"inv":{"rst":1}})", InvoiceReset::Never}})
        EXPECT_EQ(withSettings(settings).invoiceReset(), reset) << settings;

    // The switch is the number 1, also as 1.0. The boolean true does not turn it on.
    for (const auto &[settings, on] : {std::pair("{}", false), {R"({"tx":{"on":1}})", true}, {R"({"tx":{"on":1.0}})", true}, {R"({"tx":{"on":true}})", false},
                                       {R"({"tx":1})", false}})
        EXPECT_EQ(withSettings(settings).taxEnabled(), on) << settings;
}

TEST(Account, ShortensNamesAndGroupsNumbers)
{
    // The first letters of at most two words. The pizza sign takes two UTF-16 units and must not
    // be cut in half.
    for (const auto &[name, initials] : {std::pair("  madras   \t diner café", "MD"), {"Udupi", "U"}, {"  ", "?"}, {"🍕 pizza", "🍕P"}}) {
        Restaurant restaurant = withSettings("{}");
        restaurant.name = name;
        EXPECT_EQ(restaurant.initials(), initials);
    }
    // Only 91 followed by ten digits is grouped. The last number has nine after it and stays
    // plain.
    for (const auto &[phone, shown] : {std::pair("919876543210", "+91 98765 43210"), {"14155550100", "+14155550100"}, {"91987654321", "+91987654321"}})
        EXPECT_EQ(phoneText(phone), shown);
}
