/*
 * Checks optional reads from JSON objects and arrays: absent or null gives nothing, while a value
 * of the wrong kind throws.
 */
#include "core/json/json.h"
#include <gtest/gtest.h>

TEST(Json, WhatMayBeLeftOutIsStillOfItsKind)
{
    const JsonObject object = parseJsonObject(R"({"text": "a", "number": 2.9, "null": null})");
    EXPECT_EQ(maybeText(object, "text"), "a");
    EXPECT_EQ(maybeNumber(object, "number"), 2.9);
    // Whole numbers are cut, not rounded: 2.9 gives 2.
    EXPECT_EQ(maybeWhole(object, "number"), 2);
    EXPECT_EQ(maybeText(object, "null"), std::nullopt);
    EXPECT_EQ(maybeText(object, "absent"), std::nullopt);
    EXPECT_THROW(maybeText(object, "number"), JsonProblem);

    const JsonArray list{"a", 2};
    EXPECT_EQ(maybeText(list, 0), "a");
    // Index 2 is past the end and counts as absent.
    EXPECT_EQ(maybeWhole(list, 2), std::nullopt);
    EXPECT_THROW(maybeWhole(list, 0), JsonProblem);
}
