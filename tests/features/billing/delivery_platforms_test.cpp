/*
 * Checks how delivery apps are read from a restaurant's settings, copied onto a bill with their
 * terms, and used to mark up menu prices. Each app is stored as a string that itself holds JSON,
 * and onBill gives the bill its own copy of the terms.
 */
#include "features/billing/delivery_platforms.h"
#include <gtest/gtest.h>

TEST(DeliveryPlatforms, AreReadFromTheSettings)
{
    const Restaurant restaurant{.id = "R1", .name = "Annapurna", .country = "IN", .role = "owner", .settings = parseJsonObject(R"({"pf": {
        "z": "{\"n\":\"zest\"}", "b": "{\"n\":\"Zomato\",\"x\":0}", "a": "{\"n\":\"Swiggy\",\"c\":22,\"pg\":1.84,\"s\":-10,\"off\":1}",
        "bad1": "{\"n\":", "bad2": "{\"c\":22}", "bad3": 5, "bad4": {"n": "Zomato"}}})")};
    // Entries that are broken, nameless or not strings are skipped without losing the rest. The
    // sort number comes first, then the name regardless of case, which puts "zest" before
    // "Zomato". Hidden apps stay in the list with their flag set.
    const std::vector<DeliveryPlatform> platforms = platformsOf(restaurant);
    EXPECT_EQ(platforms, (std::vector<DeliveryPlatform>{
        {.id = "a", .name = "Swiggy", .terms = {.commission = 22, .gateway = 1.84}, .sort = -10, .hidden = true},
        {.id = "z", .name = "zest"},
        {.id = "b", .name = "Zomato", .terms = {.platformPaysGst = false}},
    }));
    EXPECT_EQ(platforms.at(0).toJsonString(), R"({"n":"Swiggy","c":22,"pg":1.84,"s":-10,"off":1})");
    EXPECT_EQ(platforms.at(2).toJsonString(), R"({"n":"Zomato","x":0})");
}

TEST(DeliveryPlatforms, EachBillKeepsItsTerms)
{
    const DeliveryPlatform platform{.id = "p1", .name = "Zomato", .terms = {.commission = 22.5, .fixed = 500, .feeGst = 0, .tds = 1, .markup = 10},
                                    .accountId = "acc"};
    const BillPlatform onBill = platform.onBill().withOrderNo(" 4471 ");
    EXPECT_EQ(onBill.label(), "Zomato #4471");
    // The rate g is written although it is 0, as leaving it out would bring back the default on
    // reading. The second object has a name but no "i", and that is enough for fromJson to refuse
    // it.
    const Json json = onBill.toJson(), nameless{{"n", "Zomato"}};
    EXPECT_EQ(writeJson(json), R"({"i":"p1","n":"Zomato","o":"4471","c":22.5,"f":500,"g":0,"td":1,"mk":10,"a":"acc"})");
    EXPECT_EQ(BillPlatform::fromJson(&json), onBill);
    EXPECT_EQ(BillPlatform::fromJson(&nameless), std::nullopt);
}

TEST(DeliveryPlatforms, MarkUpMenuPrices)
{
    const BillPlatform plain{.id = "a", .name = "A"}, tenth{.id = "b", .name = "B", .terms = {.markup = 10}},
        odd{.id = "c", .name = "C", .terms = {.markup = 12.5}};
    EXPECT_EQ(plain.markUp(999), 999);
    EXPECT_EQ(tenth.markUp(999), 1099);   // 1098.9
    EXPECT_EQ(odd.markUp(100), 113);      // 112.5

    // The price goes back to the menu price and then up again: 1100 with 10% is 1000, and 12.5%
    // makes it 1125. No app counts as no markup.
    struct { qint64 price; std::optional<BillPlatform> from, to; qint64 result; } cases[] = {
        {1100, tenth, {}, 1000}, {1000, {}, tenth, 1100}, {1234, {}, {}, 1234}, {1234, plain, {}, 1234}, {1100, tenth, odd, 1125},
    };
    for (const auto &c : cases)
        EXPECT_EQ(BillPlatform::reprice(c.price, c.from, c.to), c.result);
}
