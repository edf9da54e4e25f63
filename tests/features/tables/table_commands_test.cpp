/*
 * Runs the table commands against a database with guests at three of five tables and looks at what
 * each leads to: a refusal in words, nothing, or an operation waiting to be sent. The commands of
 * a test share one transaction, so each finds the tables as the ones before it left them, and
 * their order matters.
 */
#include "features/tables/table_commands.h"
#include "core/db/docs.h"
#include "features/data/data_test.h"
#include "features/tables/running_tables.h"

namespace {

struct TableCommands : DataTest {
    void SetUp() override
    {
        putDoc(tx, rid, "floor", "floor", R"({"t":{"A":{"n":"T1"},"B":{"n":"T2"},"C":{"n":"T3"},"D":{"n":"T4"},"E":{"n":"T5"}}})");
        // The one line of an order has the id of the table it starts at, so it can still be told
        // apart after a move or a merge.
        const auto guests = [&](const char *table, const char *more) {
            const QString order = QStringLiteral(R"({"o":5,"by":["%1",""],"k":[[1,5,["",""],[["%1","D","Tea",2,1500,0,0,1]]]]%2})").arg(table, more);
            putDoc(tx, rid, "run", table, order.toStdString());
        };
        guests("A", "");
        guests("B", R"(,"pr":["B1","INV-1",3000,9])");
        guests("C", "");
    }
    // What came of it: the sentence to show, or else what was sent.
    template <class Command, class... Details>
    std::string run(const Guests &guests, Command command, Details... details)
    {
        try {
            // An empty id means that nothing was sent. It has to be caught before back(), which
            // would otherwise show the change of an earlier command or read from an empty list.
            const QString id = command(tx, rid, guests, details..., Actor{"U1", "Asha"});
            if (id.isEmpty())
                return "nothing";
            const JsonObject sent = parseJsonObject(pendingChangesOf(tx, rid, {"order"}).back().data);
            return needText(sent, "op").toStdString() + " at " + needText(sent, "doc").toStdString();
        } catch (const ValidationException &refusal) {
            return refusal.what();
        }
    }
    std::string takeOff(const Guests &guests, const QString &line, double qty)
    {
        return run(guests, cancelItems, QList{KotLines{1, {{.id = line, .dishId = "D", .name = "Tea", .qty = qty}}}}, std::nullopt);
    }
};

}

TEST_F(TableCommands, FollowTheGuestsAndSayWhenTheyNoLongerFit)
{
    // The 5 matches "o" in the stored orders; the 4 stands for guests who sat at A before.
    const Guests a{"A", 5, "A"}, b{"B", 5, "B"}, gone{"A", 4, "A"};
    const std::string left = "This table was billed, cancelled or moved on another device. Open it again from Tables.";
    const auto serve = [&](const Guests &guests, LineStatus to) { return run(guests, moveStages, QStringList{"A"}, std::nullopt, to); };
    EXPECT_EQ(run(a, moveGuests, "C"), "T3 is no longer free.");
    EXPECT_EQ(run(a, mergeTables, QStringList{"C", "B"}), "T2 was billed, split or merged on another device. It can't be merged any more.");
    EXPECT_EQ(takeOff(b, "B", 1), left);
    EXPECT_EQ(serve(gone, LineStatus::Served), left);
    // The line has no status yet and so is queued already.
    EXPECT_EQ(serve(a, LineStatus::Queued), "nothing");
    EXPECT_EQ(run(a, moveGuests, "D"), "move at A");
    EXPECT_EQ(takeOff(a, "A", 1), "rm at D") << "seen at A, they sit at D by now";
    EXPECT_EQ(run(a, unmergeTable, "C"), left);
    // The refused merge above left C as it was, so it can still be joined here. Cancelling then
    // frees D and C together.
    EXPECT_EQ(run(a, mergeTables, QStringList{"C"}), "merge at D");
    EXPECT_EQ(run(a, endOrder, JsonObject{{"op", "cancel"}}, WithEnding()), "cancel at D");
    EXPECT_EQ(runningTables(tx, rid).keys(), QStringList{"B"});
}

TEST_F(TableCommands, WhatIsPaidOrGoneIsNotTakenOff)
{
    putDoc(tx, rid, "run", "E", R"({"o":5,"by":["E",""],"k":[[1,5,["",""],[["L","D","Tea",3,1500,0,0,1]]]],"bl":[["P1","INV-2",[["L",2]]]]})");
    const Guests e{"E", 5, "E"};
    // Of 3 in the line the part bill has taken 2, so 1 can still be taken off but not 2.
    EXPECT_EQ(takeOff(e, "L", 2), "Some of these items were billed or cancelled on another device. Pick them again.");
    EXPECT_EQ(takeOff(e, "L", 1), "rm at E");
}
