/*
 * Gives tests of commands a restaurant whose data they can change through tx. A test runs a
 * command, then reads the records it left or takes the queued operations as text, one to a line.
 * Reading empties the queue, so a call right after the setup leaves only later operations to
 * compare.
 */
#pragma once
// A restaurant's data in memory, and what its commands queue for the server.
#include "core/clock.h"
#include "core/db/outbox.h"
#include "core/errors/errors.h"
#include "features/account/account.h"
#include "features/data/records.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

struct DataTest : ::testing::Test {
    // Asks for now at each reading, so a test moves the time by setting it.
    Clock clock{[this] { return now; }};
    OpenTx open{clock};
    Tx &tx = open;
    qint64 now = 1000;
    const QString rid = "R1";
    const Restaurant owner{.id = rid, .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};

    // What has been queued since the last call, without the times.
    std::string queued()
    {
        std::string all;
        for (const OutboxRow &row : pendingChangesOf(tx, rid, {"menu", "stock", "money"})) {
            JsonObject operation = parseJsonObject(row.data);
            EXPECT_TRUE(operation.erase("at"));
            operation.stable_erase("was");   // never sent
            all += (all.empty() ? "" : "\n") + writeJson(operation);
            removeFromOutbox(tx, {row.id});
        }
        return all;
    }
    // An empty text means that nothing was refused. Other exceptions pass through and fail the
    // test.
    template <class F>
    static std::string refusalOf(F command)
    {
        try {
            command();
        } catch (const ValidationException &refusal) {
            return refusal.what();
        }
        return {};
    }
    // A missing record reads as a default one, so a balance of 0 does not prove that the account
    // exists.
    MoneyAccount account(const QString &id) { return recordWith<MoneyAccount>(tx, rid, id).value_or(MoneyAccount{}); }
    Customer customer(const QString &id) { return recordWith<Customer>(tx, rid, id).value_or(Customer{}); }
    Supplier supplier(const QString &id) { return recordWith<Supplier>(tx, rid, id).value_or(Supplier{}); }
    InventoryItem item(const QString &id) { return recordWith<InventoryItem>(tx, rid, id).value_or(InventoryItem{}); }
};
