/*
 * Checks that KnownBills turns stored rows into bills and keeps those that have not changed
 * between reads. The read helper hands it a fresh set of rows, and totals writes the result in
 * order, with "waits" for bills that are still pending.
 */
#include "features/orders/known_bills.h"
#include <gtest/gtest.h>

TEST(KnownBills, AreAsTheyAreStoredNow)
{
    const auto stored = [](const char *id, qint64 seq, qint64 total) {
        Bill bill{.id = id, .number = id, .seriesLetter = {}};
        bill.total = total;
        return DocRow{.restaurantId = {}, .kind = {}, .docId = id, .seq = seq, .data = writeJson(bill.toData())};
    };
    KnownBills known;
    const auto read = [&known](const std::vector<DocRow> &rows) {
        return known.in([&rows](const auto &use) {
            for (const DocRow &row : rows) {
                const std::string id = row.docId.toStdString();
                use({.docId = id, .v = 0, .seq = row.seq, .day = 0, .data = row.data, .deleted = false});
            }
        });
    };
    const auto totals = [](const BillList &bills) {
        QStringList texts;
        for (const Bill &bill : bills)
            texts << bill.id + ' ' + QString::number(bill.total) + (bill.pending ? " waits" : "");
        return texts.join(", ").toStdString();
    };
    // Seq 0 makes B wait, and the row that cannot be parsed is left out.
    EXPECT_EQ(totals(read({stored("A", 1, 100), stored("B", 0, 200), {.restaurantId = {}, .kind = {}, .docId = "C", .seq = 3, .data = "{broken"}})), "B 200 waits, A 100");
    const BillList before = read({stored("A", 1, 100), stored("B", 2, 200)});
    EXPECT_EQ(totals(before), "B 200, A 100") << "the server has it";
    // B keeps seq 2 but has new data, so comparing seq alone would show the old 200.
    const BillList after = read({stored("B", 2, 250), stored("A", 1, 100), stored("C", 3, 300)});
    EXPECT_EQ(totals(after), "C 300, B 250, A 100");
    // The same address proves that A was neither parsed nor copied again.
    EXPECT_EQ(&after[2], &before[1]) << "kept once";
    EXPECT_EQ(totals(read({stored("A", 1, 150)})), "A 150");
}
