/*
 * Checks how the floor document is read, patched and combined with changes that were not sent yet.
 * Floor::fromJson() leaves out broken entries, and Floor::patched() applies keys such as t.1 to a
 * document while it protects the QR codes of tables. floorNow() puts both together: the stored
 * document with the pending patches on top.
 */
#include "core/db/docs.h"
#include "features/orders/order_changes.h"
#include "features/tables/floor.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

JsonObject object(const char *json)
{
    return parseJson(json).value().as_object();
}

template <class Records>
QStringList namesOf(const Records &records)
{
    QStringList names;
    for (const auto &record : records)
        names << record.name;
    return names;
}

}

TEST(Floor, IsReadWithoutItsBrokenEntriesAndSorted)
{
    // Section D has a number for a name and table 5 is no object, so both are left out. Numbers
    // inside names are compared as numbers, which puts Hall 2 before Hall 10, and a given order
    // goes before the name.
    const Floor floor = Floor::fromJson(object(R"({"s":{"A":{"n":"Rooftop","o":1},"B":{"n":"Hall 10"},"C":{"n":"Hall 2"},"D":{"n":7}},
        "t":{"1":{"n":"T10","s":"B"},"2":{"n":"T2","s":"B","o":0.9,"c":4.0,"x":1},"3":{"n":"T1","s":"B","o":2},"4":{"n":"T1","s":"C"},"5":5}})"));
    EXPECT_EQ(namesOf(floor.sortedSections()), (QStringList{"Hall 2", "Hall 10", "Rooftop"}));
    // The order 0.9 is cut to 0, so T2 ties with T10 and the name decides. T1 has the order 2 and
    // comes last despite its name.
    EXPECT_EQ(namesOf(floor.tablesIn("B")), (QStringList{"T2", "T10", "T1"}));
    EXPECT_EQ(*floor.tables.find("2"), (DiningTable{.id = "2", .name = "T2", .sectionId = "B", .seats = 4, .outOfService = true}));
    // An id that is not on the floor is its own name, hence the 9 after T10.
    EXPECT_EQ(floor.nameOf("1") + floor.nameOf("9"), "T109");
    EXPECT_TRUE(Floor::fromJson({}).isEmpty());
}

TEST(Floor, ATableKeepsItsQrCodeUnlessANewOneIsAskedFor)
{
    const JsonObject document = object(R"({"s":{},"t":{"1":{"n":"T1","s":"B","q":"old"},"2":{"n":"T2","s":"B","q":"old"},"3":{"n":"T3","s":"B"}}})");
    // Table 1 keeps its old code although the patch brings another one. Only nq on table 2 drops
    // the code, and nq itself is not stored. A null removes a table and does nothing for the
    // unknown 9.
    const JsonObject patch = object(R"({"t.1":{"n":"Window","s":"B","q":"other"},"t.2":{"n":"T2","s":"B","nq":1},"t.3":null,"t.9":null,"s.B":{"n":"Hall"}})");
    EXPECT_EQ(Json(Floor::patched(document, patch)),
              Json(object(R"({"s":{"B":{"n":"Hall"}},"t":{"1":{"n":"Window","s":"B","q":"old"},"2":{"n":"T2","s":"B"}}})")));
    const DiningTable table{.id = "1", .name = "T1", .sectionId = "B", .qrKey = "old"};
    // The code is left out of what is sent, as patching keeps the stored one anyway.
    EXPECT_EQ(writeJson(table.withOutOfService(true)), R"({"n":"T1","s":"B","x":1})");
}

TEST(Floor, ShowsChangesAtOnce)
{
    OpenTx tx;
    EXPECT_TRUE(floorNow(tx, "R1").isEmpty());
    const auto add = [&](const char *patch) {
        queueOrderChange(tx, "R1", {.kind = "floor", .op = "patch", .docId = "floor", .details = {{"patch", object(patch)}}});
    };
    add(R"({"t.1":{"n":"T1","s":"B"}})");
    EXPECT_EQ(floorNow(tx, "R1").nameOf("1"), "T1");
    // The stored document now has both tables, but the removal queued next is applied on top of
    // it, so T1 is gone at once while the document itself still lists it.
    putDoc(tx, "R1", "floor", "floor", R"({"s":{},"t":{"1":{"n":"T1","s":"B"},"2":{"n":"T2","s":"B"}}})");
    add(R"({"t.1":null})");
    EXPECT_EQ(namesOf(floorNow(tx, "R1").tables.all()), QStringList{"T2"});
}
