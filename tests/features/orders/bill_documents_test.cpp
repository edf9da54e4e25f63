/*
 * Drives the storing, voiding and day listing of bills inside one open transaction whose clock
 * stands still. A test changes the fixture's bill, writes it with put or voidBill, and reads it
 * back. The change queued for the server is checked beside the stored document, because the two
 * hold different fields.
 */
#include "core/db/docs.h"
#include "features/orders/bill_documents.h"
#include "support/device.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

struct BillDocuments : ::testing::Test {
    // The 999 milliseconds show that seconds are cut, not rounded: a void is stored at 1800000000,
    // while its queued change keeps 1800000000999.
    OpenTx tx{Clock([] { return 1'800'000'000'999; })};
    Bill bill{.id = "B1", .number = "INV-001", .seriesLetter = "A", .seriesNo = 1, .businessDay = 20270115, .createdAt = 1'800'000'000, .total = 5000};

    void put(const Bill &changed) { putBill(tx, "R1", changed); }
    JsonObject lastChange() { return parseJsonObject(pendingChangesOf(tx, "R1", {"order"}).back().data); }
};

}

TEST_F(BillDocuments, KeepWhatTheServerAdded)
{
    put(bill);
    const Bill saved = storedBill(tx, "R1", "B1").value();
    EXPECT_TRUE(saved.pending);
    EXPECT_EQ(saved.total, 5000);

    JsonObject ofServer = billData(tx, "R1", "B1");
    ofServer["by"] = {"U1", "Asha"};
    ofServer["ed"] = {2, 1'800'000'100, "U2", "Om"};
    ofServer["ol"] = {{"pay1", 5000, "upi", "A1"}};
    // Plays the server's answer with seq 17, so that the edit below has something to set back to
    // 0.
    storeBill(tx, "R1", "B1", ofServer, 17, 3);
    bill.total = 6000;
    put(bill);
    const Bill edited = storedBill(tx, "R1", "B1").value();
    EXPECT_EQ(edited.total, 6000);
    EXPECT_EQ(edited.billedBy, (Actor{"U1", "Asha"}));
    EXPECT_EQ(edited.editCount, 2);
    EXPECT_EQ(edited.onlinePayments.size(), 1);
    EXPECT_EQ(edited.seq, 0);
    const JsonObject sent = lastChange().at("data").as_object();
    EXPECT_FALSE(sent.contains("by") || sent.contains("ed") || sent.contains("ol"));
}

TEST_F(BillDocuments, VoidSaysWhoWhenAndWhy)
{
    const QString reason(130, 'x');
    // Blanks around the reason are trimmed. The stored bill keeps all 130 characters, but the
    // queued change carries the first 120.
    voidBill(tx, "R1", bill, {.by = {"U1", "Asha"}, .reason = "  " + reason + ' ', .approval = "P1"});
    const Bill cancelled = storedBill(tx, "R1", "B1").value();
    EXPECT_EQ(cancelled.status, BillStatus::Voided);
    EXPECT_EQ(cancelled.voidedAt, 1'800'000'000);
    EXPECT_EQ(cancelled.voidedBy, (Actor{"U1", "Asha"}));
    EXPECT_EQ(cancelled.voidReason, reason);
    EXPECT_EQ(cancelled.total, 5000) << "a bill that was not stored yet";
    EXPECT_EQ(writeJson(lastChange()), R"({"k":"order","op":"void","doc":"B1","at":1800000000999,"lby":["U1","Asha"],"rs":")"
                  + std::string(120, 'x') + R"(","apv":"P1"})");

    voidBill(tx, "R1", bill, {.by = {"U1", "Asha"}});
    EXPECT_EQ(lastChange().size(), 6u) << "and what was known of the bill";
    EXPECT_EQ(billData(tx, "R1", "B1").at("vd").as_array().size(), 3u);
}

TEST_F(BillDocuments, ADayListsTheNewestFirstAndLeavesOutOnlyTheBroken)
{
    put(bill);
    bill.id = "B2", bill.seriesNo = 2;
    put(bill);
    // B3 leads by its later second despite its lower number; B2 and B1 share a second, and number
    // 2 comes before 1.
    bill.id = "B3", bill.seriesNo = 1, bill.createdAt += 1;
    put(bill);
    putDoc(tx, "R1", "order", "B4", R"({"f":1,"i":7})", {.day = 20270115});
    putDoc(tx, "R1", "order", "B5", "{", {.day = 20270115});
    QStringList ids;
    for (const Bill &each : billsOfDay(tx, "R1", 20270115))
        ids << each.id;
    EXPECT_EQ(ids, (QStringList{"B3", "B2", "B1"}));
    EXPECT_EQ(billsOfDay(tx, "R1", 20270116).size(), 0);
}

TEST_F(BillDocuments, AreReadAgainOnlyWhileAPageShowsThem)
{
    Device till{QUrl()};
    // The returned owner dies at the end of the statement, so a live weak pointer would mean that
    // something else still holds the provider.
    const std::weak_ptr bill = billProvider(till.providers, "R1", "B1");
    const std::weak_ptr day = billsOfDayProvider(till.providers, "R1", 20270115);
    EXPECT_TRUE(bill.expired() && day.expired());
}
