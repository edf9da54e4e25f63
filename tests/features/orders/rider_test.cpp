/*
 * Checks how a rider's duty and position are read from JSON, and that a duty survives being
 * written and read again.
 */
#include "features/orders/rider.h"
#include <gtest/gtest.h>

TEST(Rider, DutiesKeepWhatTheyAreMadeOf)
{
    const RiderDuty duty{.uid = "U1", .onDuty = true, .name = "Om", .since = 5, .device = "D", .account = "cash-om", .phone = "+919876543210",
                         .history = {{.dutySince = 1, .handedAt = 2, .expected = 300, .counted = 299, .by = {"U2", "Asha"}}}};
    // The uid is not part of the written JSON, so the reader has to be given it.
    EXPECT_EQ(RiderDuty::fromJson("U1", duty.toPut()), duty);
    EXPECT_EQ(writeJson(RiderDuty{.uid = "U1", .phone = ""}.toPut()), R"({"on":0,"n":"","at":0})");
    const auto read = [](const char *text) { return RiderDuty::fromJson("U1", parseJson(text).value()); };
    // Only a number switches duty on, so true leaves it off. 5.5 is cut to 5, and history entries
    // with fewer than four values are dropped.
    EXPECT_EQ(read(R"({"on":true,"at":5.5,"lst":[[1,2,3],[1,2,3,4],"x"]})"),
              (RiderDuty{.uid = "U1", .since = 5, .history = {{.dutySince = 1, .handedAt = 2, .expected = 3, .counted = 4}}}));
    EXPECT_FALSE(read("[]"));
    EXPECT_FALSE(read(R"({"at":"now"})"));
}

TEST(Rider, PositionsNeedARiderAndAPlace)
{
    const auto read = [](const char *text) { return RiderPosition::fromJson(parseJson(text).value()); };
    // Coordinates are rounded to six decimals. Zero for both counts as no place.
    EXPECT_EQ(read(R"({"t":"pos","u":"U1","n":"Om","lat":18.5,"lng":73.8123456789,"at":9})"), (RiderPosition{"U1", "Om", {18.5, 73.812346}, 9}));
    for (const char *broken : {"5", R"({"u":"U1"})", R"({"u":"U1","lat":0,"lng":0})", R"({"u":"U1","lat":91,"lng":1})", R"({"lat":1,"lng":1})",
                               R"({"u":"U1","lat":1,"lng":1,"at":"x"})"})
        EXPECT_FALSE(read(broken)) << broken;
}
