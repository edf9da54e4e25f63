/*
 * Checks what a board shows when documents from the server, changes heard from other devices and
 * changes queued here are laid over each other. The helpers store, queue and hear feed these three
 * sources, and boardNow or runningTables merges them. Broken documents and changes that make no
 * sense must leave the rest of the board as it was.
 */
#include "features/orders/boards.h"
#include "features/tables/running_tables.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

struct Boards : ::testing::Test {
    // The clock reads the field at each call, so a test moves time by assigning to now.
    OpenTx tx{Clock([this] { return now; })};
    qint64 now = 1'800'000'000'000;

    static JsonObject object(const char *json) { return parseJson(json).value().as_object(); }
    void store(const char *kind, const char *id, const char *json) { putDoc(tx, "R1", kind, id, json, {.seq = 1}); }
    void queue(const char *kind, const char *op, const char *id, const char *details = "{}")
    {
        queueOrderChange(tx, "R1", {.kind = kind, .op = op, .docId = id, .details = object(details)});
    }
    void hear(const char *id, const char *change)   // from another device
    {
        ordersOverlay().add(tx, "R1", {{.id = id, .dev = "till 2", .data = object(change)}});
    }
    std::string shown(const char *kind) { return writeJson(boardNow(tx, "R1", kind)); }
};

}

TEST_F(Boards, QueueEachChangeWithAllThatTheServerNeeds)
{
    queue("hold", "put", "H1", R"({"data":{"i":[]}})");
    now -= 3'600'000;   // the clock is set back
    queue("pj", "del", "P1");
    const auto rows = pendingChangesOf(tx, "R1", {"order"});
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].data, R"({"k":"hold","op":"put","doc":"H1","at":1800000000000,"data":{"i":[]}})");
    EXPECT_EQ(rows[1].data, R"({"k":"pj","op":"del","doc":"P1","at":1799996400000})");
    EXPECT_EQ(rows[1].op, "del");
    // The change itself tells the time of the clock, an hour earlier, but the row is placed 1
    // after the one before it. Otherwise the later change would sort first.
    EXPECT_EQ(rows[1].createdAt, rows[0].createdAt + 1);
}

TEST_F(Boards, ShowWhatTheServerHasNotAnsweredYet)
{
    store("bk", "A", R"({"n":"Asha"})");
    store("bk", "B", R"({"n":"Om"})");
    store("bk", "broken", "[1");
    hear("1", R"({"k":"bk","op":"put","doc":"C","data":{"n":"Ravi"}})");
    hear("2", R"({"k":"qr","op":"put","doc":"Q","data":{"n":"Ravi"}})");
    // The change queued here wins over the one heard for the same document, so C reads "Ravi K".
    queue("bk", "put", "C", R"({"data":{"n":"Ravi K"}})");
    // Data that is not an object is passed over, and B keeps its stored name.
    queue("bk", "put", "B", R"({"data":7})");
    queue("bk", "del", "A");
    queue("gfb", "mark", "F", R"({"s":1})");
    EXPECT_EQ(shown("bk"), R"({"B":{"n":"Om"},"C":{"n":"Ravi K"}})");
    EXPECT_EQ(shown("qr"), "{}") << "orders of guests come from the server alone";

    // A mark changes a document but does not create one. Once F is stored, the waiting mark sets s
    // to 1 and leaves t alone.
    EXPECT_EQ(shown("gfb"), "{}");
    store("gfb", "F", R"({"s":0,"t":"good"})");
    EXPECT_EQ(shown("gfb"), R"({"F":{"s":1,"t":"good"}})");
}

TEST_F(Boards, APrintedJobIsNotPrintedAgain)
{
    store("pj", "J", R"({"s":"d","pd":50,"pn":"Bar"})");
    store("pj", "K", R"({"s":"w"})");
    // A put that says "w" must not take back the "d" of a printed job: s, pd and pn stay, and only
    // c is added. K goes the other way and may become "d".
    queue("pj", "put", "J", R"({"data":{"s":"w","c":2}})");
    queue("pj", "put", "K", R"({"data":{"s":"d","pd":60}})");
    EXPECT_EQ(shown("pj"), R"({"J":{"s":"d","c":2,"pd":50,"pn":"Bar"},"K":{"s":"d","pd":60}})");
}

TEST_F(Boards, TablesShowTheKotsOfAllDevicesOnce)
{
    store("run", "T1", R"({"o":100,"by":["U1","Asha"],"k":[[1,100,["U1","Asha"],[["a","D1","Tea",1,1500,0,0,1]]]]})");
    store("run", "T2", R"({"to":"T1"})");
    // T2 points to T1, so its KOTs count there. Number 1 is in T1 already and is not added twice;
    // number 2 is new.
    hear("1", R"({"k":"run","op":"kot","doc":"T2","no":1,"at":100000,"items":[["a","D1","Tea",1,1500,0,0,1]]})");
    hear("2", R"({"k":"run","op":"kot","doc":"T2","no":2,"at":150000,"lby":["U2","Om"],"items":[["b","D1","Tea",2,1500,0,0,2]]})");
    store("run", "T5", R"({"o":120,"by":["U1","Asha"],"k":[[4,120,["U1","Asha"],[["m","D1","Tea",1,1500,0,0,4]]]]})");
    hear("3", R"({"k":"run","op":"kot","doc":"T4","no":4,"at":120000,"items":[["m","D1","Tea",1,1500,0,0,4]]})");
    // T5 as stored already holds KOT 4, so neither the KOT nor the move heard for T4 may bring
    // that table back.
    hear("4", R"({"k":"run","op":"move","doc":"T4","to":"T5","at":130000})");
    queueTableCommand(tx, "R1", "T3", object(R"({"op":"kot","no":3,"items":[["c","D1","Tea",3,1500,0,0,3]]})"), {"U1", "Asha"});

    const TableStates tables = runningTables(tx, "R1");
    EXPECT_EQ(tables.size(), 4);
    EXPECT_FALSE(tables.contains("T4")) << "its guests have moved, as the server knows";
    const auto order = [&](const char *table) { return std::get<RunningTable>(tables.value(table)).order; };
    EXPECT_EQ(order("T1").kotNos(), (QList<qint64>{1, 2}));
    EXPECT_EQ(order("T1").kots.last().by, (Actor{"U2", "Om"}));
    // No document exists for T3, so the queued KOT opens the order, numbered by the clock in
    // seconds and credited to whoever sent it.
    EXPECT_EQ(order("T3").no, now / 1000);
    EXPECT_EQ(order("T3").by, (Actor{"U1", "Asha"}));
}
