/*
 * Checks how the lines of an order are counted by how far the kitchen is, and which tables each
 * filter lets through. Both work on orders built in memory.
 */
#include "features/tables/table_progress.h"
#include <gtest/gtest.h>

static BillLine line(const QString &id, double qty, std::optional<QString> unit = {})
{
    return {.id = id, .dishId = id, .name = id, .qty = qty, .price = 1000, .unit = unit};
}

TEST(TableProgress, CountsWhatIsStillToBeServed)
{
    RunOrder order{.kots = {{.no = 1, .lines = {line("a", 2), line("b", 1)}}, {.no = 2, .lines = {line("c", 0.5, "kg"), line("d", 3)}}, {.no = 3, .lines = {line("e", 1)}, .addedToBill = true}},
                   .held = {{.hid = "h", .lines = {line("f", 2)}}}, .statuses = {{"a", LineStatus::Ready}, {"b", LineStatus::Served}, {"c", LineStatus::Cooking}}};
    // c is 0.5 kg and counts as one item, not as half of one. d has no status and so is new.
    EXPECT_EQ(Progress::of(order).text(), "3 new · 1 cooking · 2 ready");
    // b is served, and e counts as served because its KOT was added to the bill.
    EXPECT_EQ(Progress::of(order).served, 2);
    EXPECT_EQ(heldCount(order), 2);
    // 2 + 1 + 1 + 3 + 1; the two held items are left out.
    EXPECT_EQ(itemsOn(order), 8);
    order.parts = {{.billId = "B", .billNo = "1", .qty = {{"a", 2}, {"c", 0.5}, {"d", 3}}}};
    EXPECT_EQ(Progress::of(order).text(), "All served");
}

TEST(TableProgress, FiltersFollowTheMainTable)
{
    const TableStates tables{{"A", RunningTable{{.no = 1, .printed = PrintedBill{}}}}, {"B", JoinedTable{"A"}}, {"C", RunningTable{{.no = 2}}}};
    const auto kept = [&](TableFilter filter, bool countsClosed) {
        QString names;
        for (const QString &id : {"A", "B", "C", "D", "X"})
            if (passes({.id = id, .name = id, .sectionId = {}, .outOfService = id == "X"}, tables, filter, countsClosed))
                names += id;
        return names;
    };
    EXPECT_EQ(kept(TableFilter::All, false), "ABCDX");
    EXPECT_EQ(kept(TableFilter::Free, false), "D");
    EXPECT_EQ(kept(TableFilter::Free, true), "DX");
    EXPECT_EQ(kept(TableFilter::Running, false), "C");
    // B has no bill of its own but is joined to A, which has.
    EXPECT_EQ(kept(TableFilter::Billed, false), "AB");
}
