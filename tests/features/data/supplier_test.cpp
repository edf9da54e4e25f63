/*
 * Checks how a supplier is cleaned up between reading and writing, and how a queued operation
 * changes the copy held on the device. A supplier may be there, be deleted or not be there yet,
 * and each gives another result for the same kind of operation.
 */
#include "features/data/supplier.h"
#include <gtest/gtest.h>

TEST(Supplier, IsStoredTidied)
{
    // The blank phone goes, the two tax numbers become capitals, 10.9 becomes 10, and the number
    // under nt is dropped without an error.
    const Supplier dairy = Supplier::fromRow("s1", parseJsonObject(
        R"({"data":{"n":" Dairy ","cp":" Ravi ","ph":" ","gs":" 27abcde1234f1z5 ","upi":"d@sbi","tm":30,"td":10.9,"pan":"abcde1234f","nt":5,"ar":1},"bal":-500,"n":3})"));
    EXPECT_EQ(dairy.balance, -500);
    EXPECT_EQ(writeJson(dairy.toRow()),
              R"({"data":{"n":"Dairy","cp":"Ravi","gs":"27ABCDE1234F1Z5","upi":"d@sbi","tm":30,"td":10,"pan":"ABCDE1234F","ar":1},"bal":-500,"n":3})");
}

TEST(Supplier, DuesChangeByMoneyOperationsOnly)
{
    const Supplier owed{.id = "s1", .name = "Dairy", .balance = 100, .entries = 1}, gone{.id = "s1", .deleted = true};
    // A txn adds its amount and one entry: 100 - 40 = 60. A deleted supplier stays as it was, and
    // an unknown one is made from the operation.
    const std::tuple<std::optional<Supplier>, const char *, std::optional<Supplier>> cases[] = {
        {owed, R"({"op":"txn","fxs":["s1",-40]})", Supplier{.id = "s1", .name = "Dairy", .balance = 60, .entries = 2}},
        {owed, R"({"op":"supd","sup":"s1"})", owed},
        {gone, R"({"op":"sup","sup":"s1","data":{"n":"Back"},"fxs":["s1",5]})", gone},
        {{}, R"({"op":"sup","sup":"s1","data":{"n":"Dairy"},"fxs":["s1",100]})", owed},
        {{}, R"({"op":"txn","fxs":["s1",5]})", Supplier{.id = "s1", .name = "s1", .balance = 5, .entries = 1}},
    };
    for (const auto &[before, operation, after] : cases)
        EXPECT_EQ(applyMoneyOpToSupplier("s1", before, parseJsonObject(operation)), after) << operation;
}
