/*
 * Checks the search for bills that are stored here but never reached the server, and their
 * queueing for another try. A bill counts as lost if no change of it is under way here or on
 * another device and its pause since the last try is over. Tries are remembered per restaurant,
 * and the user's role decides whether there is anything to look for. The fixture's clock moves by
 * changing now.
 */
#include "core/db/key_values.h"
#include "core/db/restaurants.h"
#include "features/orders/bill_documents.h"
#include "features/orders/lost_bills.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

struct LostBills : ::testing::Test {
    OpenTx open{Clock([this] { return now; })};
    Tx &tx = open;
    qint64 now = 1'800'000'000'000;

    void store(const QString &id, const char *more = "")
    {
        // "by" and "ed" are there to show that they are not sent when the bill is queued again.
        putDoc(tx, "R1", "order", id, std::string(R"({"f":1,"n":"1","by":["U1","Om"],"ed":[1,2])") + more + "}");
    }
    QStringList lost()
    {
        QStringList ids;
        for (const DocRow &bill : lostBills(tx, "R1"))
            ids << bill.docId;
        return ids;
    }
    // A sync after which the change is gone, and the bill still not there.
    void syncInVain()
    {
        requeueBills(tx, "R1", lostBills(tx, "R1"));
        // While the change is still in the outbox, the bill would count as under way and not as
        // lost.
        tx.run("DELETE FROM outbox");
    }
};

}

TEST_F(LostBills, AreQueuedAgainUnlessAChangeIsUnderWay)
{
    for (const char *id : {"lost", "queued", "peers", "there"})
        store(id);
    store("cancelled", R"(,"s":"v")");
    queueOrderChange(tx, "R1", {.kind = "order", .op = "put", .docId = "queued"});
    ordersOverlay().add(tx, "R1", {{.id = "1", .dev = "till 2", .data = {{"k", "order"}, {"doc", "peers"}}}});
    EXPECT_EQ(lost(), (QStringList{"lost", "there", "cancelled"}));

    const auto bills = lostBills(tx, "R1");
    // Comes between the search and the queueing, so requeueBills must look again and not rely on
    // the list it is given.
    putDoc(tx, "R1", "order", "there", "{}", {.seq = 9});   // the server had it
    requeueBills(tx, "R1", bills);
    const auto rows = pendingChangesOf(tx, "R1", {"order"});
    ASSERT_EQ(rows.size(), 2u) << "the first waited already, and a cancelled bill needs no server";
    EXPECT_EQ(rows[1].data, R"({"k":"order","op":"put","doc":"lost","at":1800000000000,"data":{"f":1,"n":"1"}})");
}

TEST_F(LostBills, AreNobodysWhoMayNotBill)
{
    store("of a colleague");
    replaceRestaurants(tx, {{.id = "R1", .name = "Cafe", .country = "IN", .role = "delivery", .settings = "{}"}});
    EXPECT_EQ(lost(), QStringList());
}

TEST_F(LostBills, AreTriedAnewOnceSomebodyMayBillAgain)
{
    const auto role = [&](const char *role) { replaceRestaurants(tx, {{.id = "R1", .name = "Cafe", .country = "IN", .role = role, .settings = "{}"}}); };
    role("cashier");
    store("refused");
    // Five tries a day apart use up what a bill is allowed, so time alone does not bring it back.
    for (int i = 0; i < 5; ++i) {
        syncInVain();
        now += 86'400'000;
    }
    EXPECT_EQ(lost(), QStringList());
    role("delivery");
    EXPECT_EQ(lost(), QStringList());
    // Passing through a role that may not bill has cleared the tries.
    role("cashier");
    EXPECT_EQ(lost(), QStringList("refused"));
}

TEST_F(LostBills, WaitLongerEachTimeAndFiveTimesAtMost)
{
    store("lost");
    // Each pause is four times the one before. One millisecond short of it the bill is held back,
    // and at its end it is lost again.
    for (const qint64 minutes : {10, 40, 160, 640}) {
        syncInVain();
        now += minutes * 60'000 - 1;
        EXPECT_EQ(lost(), QStringList()) << minutes;
        now += 1;
        EXPECT_EQ(lost(), QStringList{"lost"}) << minutes;
    }
    syncInVain();
    now += 30 * 86'400'000LL;
    EXPECT_EQ(lost(), QStringList());
    // A record that cannot be read counts as no tries at all, so the bill is tried again rather
    // than given up.
    setValue(tx, "orders.requeued.R1", "damaged");
    EXPECT_EQ(lost(), QStringList{"lost"});
}

TEST_F(LostBills, OnlyTheNewestAreRemembered)
{
    for (int i = 0; i < 600; ++i) {
        store(QString::number(i));
        ++now;
        syncInVain();
    }
    // The 600 tries lie within a second, far less than the first pause. That 100 bills come up
    // again means the tries of 500 are remembered.
    EXPECT_EQ(lost().size(), 100);
}
