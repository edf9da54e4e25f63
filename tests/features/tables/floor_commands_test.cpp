/*
 * Checks the commands that change the floor of sections and tables, and the helpers that name many
 * tables at once. Each command looks at the floor as it is when it runs and refuses with a text if
 * the change no longer fits. The steps of the second test build on each other, since all of them
 * work in the same transaction.
 */
#include "features/tables/floor_commands.h"
#include "core/db/docs.h"
#include "features/data/data_test.h"

namespace {

struct FloorCommands : DataTest {
    void SetUp() override
    {
        // Hall has no order and is read as 0. The run document below stands for an open order on
        // table B, which is what later keeps B from being deleted.
        putDoc(tx, rid, "floor", "floor", R"({"s":{"HALL":{"n":"Hall"},"ROOF":{"n":"Roof","o":1}},"t":{"A":{"n":"T1","s":"HALL","q":"key"},"B":{"n":"T9","s":"HALL"},"C":{"n":"Bar 3","s":"HALL"}}})");
        putDoc(tx, rid, "run", "B", R"({"o":5,"k":[]})");
    }
    Floor floor() { return floorNow(tx, rid); }
    // Tries to add the tables to ROOF and gives the text of the refusal, or an empty one if they
    // were added.
    std::string add(const QStringList &names, std::optional<qint64> seats = {})
    {
        return refusalOf([&] { addTables(tx, rid, {.names = names, .sectionId = "ROOF", .seats = seats}); });
    }
};

}

TEST_F(FloorCommands, NameManyTablesAtOnce)
{
    EXPECT_EQ(bulkTableNames(" T ", "5", "3"), (QStringList{"T5", "T6", "T7"}));
    EXPECT_EQ(bulkTableNames("T", "x", "").size(), 0);
    // The list stops one above the limit of 50, so a huge count does not make a huge list and
    // addTables still has a reason to refuse.
    EXPECT_EQ(bulkTableNames("T", "1", "999999999").size(), 51) << "enough to say that it is too many";
    // The next number follows the highest one in use, so T1 and T9 lead to 10 and the gap at 2 is
    // not filled. For "Bar" the blank before the number in "Bar 3" does not matter.
    EXPECT_EQ(nextTableNumber(floor(), "T"), 10);
    EXPECT_EQ(nextTableNumber(floor(), "Bar"), 4);
    EXPECT_EQ(nextTableNumber(floor(), "X"), 1);
    EXPECT_EQ(bulkPreview({"T1", "T2", "T3", "T4"}), "Adds T1, T2, T3, T4");
    // Up to four names are listed in full, and from five on only the first two and the last.
    EXPECT_EQ(bulkPreview({"T1", "T2", "T3", "T4", "T5"}), "Adds T1, T2 … T5");
}

TEST_F(FloorCommands, CheckTheFloorAsItIsByThen)
{
    EXPECT_EQ(add({}), "Add 1 to 50 tables at a time.");
    // Names clash without regard to case, and one clash stops the whole call: T10 was not added
    // either, or adding it again below would fail.
    EXPECT_EQ(add({"T10", "t9"}), "t9 already exists.");
    EXPECT_EQ(add({"T10"}, 0), "Seats must be 1 to 99.");
    EXPECT_EQ(add({"T10", "T11"}, 4), "");
    EXPECT_EQ(floor().tablesIn("ROOF").size(), 2);
    EXPECT_EQ(add({"T11"}), "T11 already exists.") << "somebody else was quicker";

    EXPECT_EQ(refusalOf([&] { editTable(tx, rid, {.id = "A", .name = "Bar 3"}); }), "Bar 3 already exists.");
    EXPECT_EQ(refusalOf([&] { editTable(tx, rid, {.id = "A", .name = "T1", .sectionId = "GONE"}); }), "It was deleted on another device.");
    // A table does not clash with its own name, so changing only the case is allowed. Seats of 100
    // are out of range and stored as none, where addTables refuses such a number. The QR key is
    // not part of the edit and has to survive it.
    editTable(tx, rid, {.id = "A", .name = " t1 ", .sectionId = "ROOF", .seats = 100});
    const DiningTable table = *floor().tables.find("A");
    EXPECT_EQ(std::tie(table.name, table.sectionId, table.seats, table.qrKey), std::tuple("t1", "ROOF", std::optional<qint64>(), std::optional<QString>("key")));

    EXPECT_EQ(refusalOf([&] { deleteTable(tx, rid, "B"); }), "Bill or move this table's order first.");
    putDoc(tx, rid, "qr", "Q1", R"({"t":"C","s":"w","at":)" + std::to_string(clock.seconds()) + "}");
    EXPECT_EQ(refusalOf([&] { deleteTable(tx, rid, "C"); }), "Accept or reject this table's QR order first.");
    // Takes the QR order away directly, so that nothing holds table C any more and the deletion
    // goes through.
    tx.run("DELETE FROM docs WHERE doc_id = 'Q1'");
    deleteTable(tx, rid, "C");
    EXPECT_EQ(refusalOf([&] { editTable(tx, rid, {.id = "C", .name = "Bar 4"}); }), "It was deleted on another device.");
    // T10, T11 and the moved t1 are in this section by now.
    EXPECT_EQ(refusalOf([&] { deleteSection(tx, rid, "ROOF"); }), "Move or delete its tables first.");
    renameSection(tx, rid, "ROOF", "Terrace");
    addSection(tx, rid, "Garden");
    QStringList names;
    for (const FloorSection &section : floor().sortedSections())
        names << section.name + QString::number(section.order);
    // The new section gets the order after the highest one, which was 1 for the renamed Terrace.
    EXPECT_EQ(names, (QStringList{"Hall0", "Terrace1", "Garden2"}));
}
