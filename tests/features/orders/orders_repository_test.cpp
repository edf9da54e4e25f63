/*
 * One till with an empty server address and its tokens held writes boards, a table and the floor
 * through the orders repository. The providers for the same restaurant must show the results.
 */
#include "features/orders/orders_repository.h"
#include "features/orders/boards.h"
#include "features/tables/floor.h"
#include "features/tables/running_tables.h"
#include "support/device.h"
#include "support/wait.h"
#include <gtest/gtest.h>

TEST(OrdersRepository, ChangesOfBoardsAndTablesShowAtOnce)
{
    Device till{QUrl()};
    till.holdTokens();
    const auto orders = till.get<OrdersRepository>();
    const auto bookings = boardProvider(till.providers, "R1", "bk");
    const auto tables = tablesProvider(till.providers, "R1");
    const auto floor = floorProvider(till.providers, "R1");
    waitFor(orders->putBoard("R1", "bk", "1", {{"n", "Asha"}}));
    waitFor(orders->putBoard("R1", "bk", "2", {{"n", "Om"}}));
    waitFor(orders->deleteBoard("R1", "bk", "1"));
    waitFor(orders->tableCommand("R1", "T1", {{"op", "hold"}, {"hid", "H1"}, {"items", JsonArray()}}, {"U1", "Om"}));
    waitFor(orders->changeFloor("R1", {{"t.T1", {{"n", "Window"}}}}));
    // Two bookings were put and one deleted, so one is left. Polling allows the providers time to
    // refresh.
    EXPECT_TRUE(spinUntil([&] {
        return bookings->valueOr({}).size() == 1 && tables->valueOr({}).contains("T1") && floor->valueOr({}).nameOf("T1") == "Window";
    }));
    // Numbers for one day start at 1 and rise by one with each call.
    EXPECT_EQ(waitFor(orders->takeKot("R1", 20270115)), 1);
    EXPECT_EQ(waitFor(orders->takeKot("R1", 20270115)), 2);
}
