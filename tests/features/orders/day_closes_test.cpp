/*
 * Checks that closing a day again replaces what was said before and that a watching provider sees
 * it. Texts and sums left out go back to empty or 0, while "by" is kept from the stored document.
 */
#include "features/orders/day_closes.h"
#include "core/db/docs.h"
#include "support/device.h"
#include "support/wait.h"
#include <gtest/gtest.h>

TEST(DayCloses, WhatIsSaidAnewHolds)
{
    Device till{QUrl()};
    const auto close = dayCloseProvider(till.providers, "R1", 20260501);
    ASSERT_TRUE(spinUntil([&] { return close->isReady(); }));
    EXPECT_EQ(close->value(), std::nullopt);
    till.run([](Tx &tx) {
        putDoc(tx, "R1", "day", "20260501", R"({"nt":"a","by":["U1","Om"]})");
        // Another day's close, which must not show up in the one being watched.
        closeDay(tx, "R1", 20260502, {{"nt", "tomorrow"}});
        closeDay(tx, "R1", 20260501, {{"nt", "b"}, {"net", 100}});
    });
    const JsonObject expected{{"nt", "b"}, {"by", {"U1", "Om"}}, {"net", 100}, {"tip", 0}, {"at", till.now.load()}};   // another till may have told of tips
    EXPECT_TRUE(spinUntil([&] { return close->value() == expected; }));
    const auto again = [](Tx &tx) {
        closeDay(tx, "R1", 20260501, {{"tip", 50}});
        // The tip of 50 from the line above is not repeated here, so it ends as 0.
        closeDay(tx, "R1", 20260501, {{"net", 7}});
        return dayCloseNow(tx, "R1", 20260501);
    };
    EXPECT_EQ(till.run(again), (JsonObject{{"nt", ""}, {"by", {"U1", "Om"}}, {"net", 7}, {"tip", 0}, {"at", till.now.load()}})) << "what is no longer said is taken back";
}
