/*
 * Checks which changes in a restaurant's documents become a message to the staff. Each test writes
 * documents as a sync would, lets the event loop run and compares the messages gathered in told.
 * What matters is the change from one state to the next, so the order in which documents arrive is
 * part of each case.
 */
#include "core/db/docs.h"
#include "features/billing/bill_models.h"
#include "features/auth/session_controller.h"
#include "features/home/restaurant_news.h"
#include "features/orders/order_changes.h"
#include "features/orders/server_docs.h"
#include "features/tables/run_order.h"
#include "support/device.h"
#include "support/screens/played_desktop.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {

constexpr qint64 hour = 3'600'000;
const int ready = lineStatusCode(LineStatus::Ready);

struct News : testing::Test {
    Device till{QUrl("http://127.0.0.1:1")};
    std::shared_ptr<RestaurantNews> news;
    QStringList told;

    void SetUp() override
    {
        till.providers.use<Notifications>(std::make_shared<PlayedDesktop>());
        const Account account{.user = {.id = "U1"}, .restaurants = {{.id = "R1", .name = "Cafe", .country = "IN", .role = "captain", .settings = {}}}};
        waitFor(till.get<SessionController>()->signedIn(account));
        news = till.get<RestaurantNews>();
        QObject::connect(news.get(), &RestaurantNews::told, [this](auto, const QString &message) { told << message; });
        rest();
    }
    // The condition is never true, so this just runs the event loop for 100 ms. Without it, a
    // check that nothing was told would pass too early.
    void rest() { spinUntil([] { return false; }, 100); }
    void arrives(const char *kind, const char *id, const JsonObject &document)
    {
        till.run([&](Tx &tx) { putDoc(tx, "R1", kind, id, writeJson(document), {.seq = 1}); });
        rest();
    }
    // Takes milliseconds and stores seconds. The first arg() fills both places marked %1, and the
    // second puts the status of line L1 into %2.
    JsonObject table(qint64 kotAt, int status) const
    {
        return parseJsonObject(QStringLiteral(R"({"o":%1,"k":[[7,%1,["U2","Ravi"],[["L1","D","Dosa",1,1500,0,0,1]]]],"ks":{"L1":%2}})").arg(kotAt / 1000).arg(status).toStdString());
    }
};

}

TEST_F(News, TellsOfAGuestsOrderOnce)
{
    const JsonObject order{{"t", "T4"}, {"at", till.now / 1000}};
    till.run([&](Tx &tx) {                   // the device's first sync brings what has waited before
        putDoc(tx, "R1", "qr", "Q0", writeJson(order), {.seq = 1});
        putDoc(tx, "R1", "floor", "floor", R"({"t":{"T4":{"n":"Window"}}})", {.seq = 1});
        // Set in the same transaction as Q0, so the waiting order and the first sync are seen
        // together and Q0 stays untold.
        setOrdersSeq(tx, "R1", 1);
    });
    rest();
    EXPECT_EQ(told, QStringList());
    arrives("qr", "Q1", order);
    ASSERT_EQ(told, QStringList("QR order · Window · tap the banner to accept"));
    const auto accept = [](Tx &tx) { return queueOrderChange(tx, "R1", {.kind = "qr", .op = "accept", .docId = "Q1"}); };
    const QString change = till.run(accept); // without a connection it then waits again, which whoever tried knows
    rest();
    // Dropping the queued accept makes Q1 wait again, which must not be told a second time.
    till.run([&](Tx &tx) { return removeFromOutbox(tx, {change}); });
    rest();
    EXPECT_EQ(told.size(), 1);
}

TEST_F(News, LeavesLastNightsDishesAlone)
{
    arrives("run", "T4", table(till.now, 0));
    // T5's dishes are ten hours old, so their turning ready is no news, while T4's fresh ones are
    // told.
    arrives("run", "T5", table(till.now - 10 * hour, 0));
    arrives("run", "T5", table(till.now - 10 * hour, ready));     // the computer slept, and hears of it in the morning
    EXPECT_EQ(told, QStringList());
    arrives("run", "T4", table(till.now, ready));
    EXPECT_EQ(told, QStringList("Ready to pick up · T4 · KOT 7: Dosa"));
}

TEST_F(News, TellsOfDishesWhoseGuestsHavePaid)
{
    const auto stands = [&](int status) {
        JsonObject left = table(till.now, status);
        // Unlike the times inside table(), this one is in milliseconds.
        left["at"] = till.now;
        return left;
    };
    // The steps follow a guest who pays before the food is ready: the bill is stored, the open
    // dishes move under its id, and the table's own document goes. None of this is news until the
    // dish turns ready.
    arrives("run", "T4", table(till.now, 0));
    arrives("order", "B1", Bill{.id = "B1", .number = "A-1", .seriesLetter = "A", .createdAt = till.now / 1000, .status = BillStatus::Paid, .tableLabel = "T4", .tableId = "T4"}.toData());
    arrives("kds", "B1", stands(0));
    till.run([](Tx &tx) { deleteDoc(tx, "R1", "run", "T4"); });
    rest();
    EXPECT_EQ(told, QStringList());
    arrives("kds", "B1", stands(ready));
    EXPECT_EQ(told, QStringList("Ready to pick up · T4 · Paid · KOT 7: Dosa"));
}
