#include "features/tables/table_commands.h"
#include "core/db/docs.h"
#include "features/data/data_test.h"
#include "features/tables/running_tables.h"

namespace {

struct TableCommands : DataTest {
    void SetUp() override
    {
        putDoc(tx, rid, "floor", "floor", R"({"t":{"A":{"n":"T1"},"B":{"n":"T2"},"C":{"n":"T3"},"D":{"n":"T4"},"E":{"n":"T5"}}})");
        const auto guests = [&](const char *table, const char *more) {
            const QString order = QStringLiteral(R"({"o":5,"by":["%1",""],"k":[[1,5,["",""],[["%1","D","Tea",2,1500,0,0,1]]]]%2})").arg(table, more);
            putDoc(tx, rid, "run", table, order.toStdString());
        };
        guests("A", "");
        guests("B", R"(,"pr":["B1","INV-1",3000,9])");
        guests("C", "");
    }
    // What came of it: the sentence to show, or else what was sent.
    std::string run(const Guests &guests, const JsonObject &operation)
    {
        try {
            const QString id = changeTable(tx, clock, rid, guests, operation, {"U1", "Asha"});
            if (id.isEmpty())
                return "nothing";
            const JsonObject sent = parseJsonObject(pendingChangesOf(tx, rid, {"order"}).back().data);
            return needText(sent, "op").toStdString() + " at " + needText(sent, "doc").toStdString();
        } catch (const ValidationException &refusal) {
            return refusal.what();
        }
    }
};

}

TEST_F(TableCommands, FollowTheGuestsAndSayWhenTheyNoLongerFit)
{
    const Guests a{"A", 5, "A"}, b{"B", 5, "B"}, gone{"A", 4, "A"};
    const std::string left = "This table was billed, cancelled or moved on another device. Open it again from Tables.";
    const struct {
        Guests guests;
        JsonObject operation;
        std::string outcome;
    } cases[] = {
        {a, {{"op", "move"}, {"to", "C"}}, "T3 is no longer free."},
        {a, {{"op", "merge"}, {"with", {"C", "B"}}}, "T2 was billed, split or merged on another device. It can't be merged any more."},
        {b, parseJsonObject(R"({"op":"rm","items":[["B",1]]})"), left},
        {gone, {{"op", "st"}, {"ids", {"A"}}, {"s", 1}}, left},
        {a, {{"op", "st"}, {"ids", {"A"}}, {"s", 0}}, "nothing"},
        {a, {{"op", "move"}, {"to", "D"}}, "move at A"},
        {a, parseJsonObject(R"({"op":"rm","items":[["A",1]]})"), "rm at D"},                     // seen at A, they sit at D by now
        {a, {{"op", "unmerge"}, {"t", "C"}}, left},
        {a, {{"op", "merge"}, {"with", {"C"}}}, "merge at D"},
        {a, {{"op", "cancel"}}, "cancel at D"},
    };
    for (const auto &[guests, operation, outcome] : cases)
        EXPECT_EQ(run(guests, operation), outcome) << writeJson(operation);
    EXPECT_EQ(runningTables(tx, clock, rid).keys(), QStringList{"B"});
}

TEST_F(TableCommands, WhatIsPaidOrGoneIsNotTakenOff)
{
    putDoc(tx, rid, "run", "E", R"({"o":5,"by":["E",""],"k":[[1,5,["",""],[["L","D","Tea",3,1500,0,0,1]]]],"bl":[["P1","INV-2",[["L",2]]]]})");
    const Guests e{"E", 5, "E"};
    EXPECT_EQ(run(e, parseJsonObject(R"({"op":"rm","items":[["L",2]]})")), "Some of these items were billed or cancelled on another device. Pick them again.");
    EXPECT_EQ(run(e, parseJsonObject(R"({"op":"rm","items":[["L",1]]})")), "rm at E");
}
