/*
 * Checks bill saving against a real SQLite file, from three sides. One test kills a child process
 * while it saves bills and compares the ids it printed with the database it leaves behind. Another
 * runs 600 pseudo-random commands on bills, many with outdated copies, and checks the books after
 * each step. The last launches ten saves together against a scripted server, and expects ten
 * different ticket numbers and a single sync request.
 */
#include "features/selling/billing_service.h"
#include "core/async/async.h"
#include "core/business_day.h"
#include "features/billing/billing_test.h"
#include "support/child.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include "support/wait.h"
#include <QDir>
#include <random>
#include <thread>

namespace {

const Restaurant cafe{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};
const Actor om{"U1", "Om"};

Task<Bill> saveTea(std::shared_ptr<BillingService> billing, double qty)
{
    const QList<BillLine> lines{tea(qty), coffee()};
    // The cash payment is worked out from the same lines, so the bill is paid in full whatever
    // quantity is asked for.
    const BillContent content{.lines = lines, .payments = {{"cash", computeTotals(lines, {}).total}}};
    co_return co_await billing->save(cafe, cafeMenu(), content, om, {.takesKot = true});
}

// Bills for ever, and says each bill on its standard output once it is saved.
const Child biller("biller", [](const QStringList &arguments) {
    // Runs in the child process. The only argument is the database path, so the child writes to
    // the very file the test has open.
    Providers providers;
    providers.use(std::make_shared<AppDatabase>(arguments.at(0)));
    providers.use<SecureStore>(std::make_shared<MemorySecureStore>());
    const auto billing = providers.get<BillingService>();
    for (int i = 1;; ++i) {
        // Waits until the save is done before the id is printed, so an id on the output stands for
        // a finished save. Quantities go round 2, 3, 4, 5, 1.
        const Bill bill = waitFor(saveTea(billing, i % 5 + 1));
        printf("%s\n", qPrintable(bill.id));
        // Output to a pipe is buffered, so without the flush ids would sit in the child and be
        // lost with it.
        fflush(stdout);
    }
    return 0;
});

}

TEST(BillingService, AKillAtAnyMomentCostsNoBillAndNoPaisa)
{
    const QTemporaryDir folder;
    const QString file = folder.filePath("tillora.sqlite");
    AppDatabase db(file);
    waitFor(db.transaction([](Tx &tx) { openCafe(tx, "R1"); }));
    QStringList reported;
    for (int round = 0; reported.size() < 300; ++round) {
        QProcess process;
        startChild(process, "biller", {file});
        // Waits for 1 to 13 new bills, a different number from round to round: round 0 asks for 1,
        // round 1 for 1 + 7919 % 13 = 3.
        const qsizetype enough = reported.size() + 1 + (round * 7919) % 13;   // then a moment more: it may die anywhere in a save
        const auto read = [&] {
            while (process.canReadLine())
                reported << QString::fromUtf8(process.readLine().trimmed());
        };
        // Also ends when the child exits or stays silent for ten seconds, so a stuck child can't
        // hang the round.
        while (reported.size() < enough && process.waitForReadyRead(10000))
            read();
        // Adds 0 to 4999 microseconds, again fixed by the round: none in round 0, 4729 in round 1.
        std::this_thread::sleep_for(std::chrono::microseconds((round * 104729) % 5000));
        process.kill();
        process.waitForFinished();
        // Collects ids that were still in the pipe at the kill. They were saved before they were
        // printed, so they count too. A line cut off before its newline is left out by
        // canReadLine.
        read();
        const auto look = [&](Tx &tx) {
            for (const QString &id : reported)
                ASSERT_TRUE(storedBill(tx, "R1", id)) << "a saved bill is gone after round " << round;
            ASSERT_EQ(mistakesInBooks(tx, "R1"), "") << "after round " << round;
            // The child has no part that syncs here, so each stored order must still have its
            // change waiting to be sent.
            ASSERT_EQ(pendingChangesOf(tx, "R1", {"order"}).size(), docsOfKind(tx, "R1", "order").size());
        };
        waitFor(db.transaction(look));
        // A failed ASSERT inside the lambda only leaves the lambda. This check is what stops the
        // test itself.
        ASSERT_FALSE(::testing::Test::HasFatalFailure());
    }
}

// Whatever screens do with bills, old as their copies may be, money and stock follow from the bills that are stored.
TEST_F(BillingTest, TheBooksAgreeAfterAnyCommandsFromOldScreens)
{
    // The fixed seed gives the same draws in each run, so a failure at step i can be repeated.
    std::mt19937 random(7);
    // Gives 0 to most - 1. Zero is not allowed, as it would divide by zero.
    const auto upTo = [&random](int most) { return int(random() % unsigned(most)); };
    const QStringList accounts{"cash", "upi", "credit"};
    QList<Bill> shown;
    const auto contentOf = [&](qint64 total) {
        // Either nothing or half, rounded down. The second payment takes the rest, so the sum
        // stays exact: 10001 splits into 5000 and 5001.
        const qint64 part = upTo(2) * total / 2;
        return BillContent{.customer = upTo(3) ? std::optional(BillCustomer{upTo(4) ? "asha" : "ravi", ""}) : std::nullopt,
                           .payments = {{accounts[upTo(3)], part}, {accounts[upTo(3)], total - part}},
                           .tip = BillTip{.amount = upTo(2) * 500, .account = accounts[upTo(2)]}};
    };
    const auto step = [&] {
        const QList<BillLine> lines{tea(1 + upTo(4)), coffee(1 + upTo(2))};
        BillContent content = contentOf(totalOf(lines));
        content.lines = lines;
        // Bills are only ever appended to shown, never refreshed, so a draw may well pick a copy
        // from before a later edit or cancel. The blank bill is a mere filler: with nothing shown
        // yet, the switch is forced to case 0, which doesn't use it.
        const Bill old = shown.isEmpty() ? Bill{.id = {}, .number = {}, .seriesLetter = {}} : shown[upTo(int(shown.size()))];
        switch (shown.isEmpty() ? 0 : upTo(6)) {
        case 0: return save(content);
        case 1: return save(content, {.takesKot = true, .payLater = true});
        case 2: return save(content, {.reuse = old});
        // The payments add up to the total on the old copy, which may differ from that of the
        // stored bill.
        case 3: return settleBill(tx, desk(), old, {.payments = contentOf(old.total).payments});
        case 4: return editBill(tx, desk(), menu, old, content);
        default: cancelBill(tx, desk(), old, {}, "mistake"); return stored(old);
        }
    };
    saveCustomer(tx, rid, {.id = "ravi", .name = "Ravi"});
    int refused = 0;
    for (int i = 0; i < 600; ++i) {
        now += upTo(1000);
        try {
            shown << tx.attempt(step);
        } catch (const ValidationException &) {
            ++refused;
        }
        // Runs after refused steps as well, so a refusal must not leave half a change behind.
        ASSERT_EQ(mistakesInBooks(tx, rid), "") << "after step " << i;
    }
    // Each step ends up either refused or shown. These floors make sure the draws really tried
    // both, as the test would prove little if nearly all went one way.
    EXPECT_GT(refused, 50);
    EXPECT_GT(shown.size(), 200);
}

TEST(BillingService, TwoAtOnceGetNumbersOfTheirOwnAndOneSync)
{
    ScriptedServer server;
    Device till{server.url()};
    till.holdTokens();
    till.run([](Tx &tx) { openCafe(tx, "R1"); });
    const auto billing = till.get<BillingService>();
    const auto bills = billsOfDayProvider(till.providers, "R1", businessDay(till.get<Clock>()->now(), cafe.dayStartMinutes()));
    // The service is passed as a parameter, which the coroutine keeps in its own frame. A capture
    // would die with the temporary lambda while the save is still running.
    for (int i = 0; i < 10; ++i)
        launch("bill", [](auto billing) -> Task<> { co_await saveTea(billing, 1); }(billing));
    ASSERT_TRUE(spinUntil([&] { return bills->valueOr({}).size() == 10 && server.count("/v1/restaurants/R1/orders/sync") > 0; }));
    // A set drops duplicates, so two bills sharing a number would leave fewer than ten.
    std::set<qint64> kots;
    for (const Bill &bill : bills->value())
        kots.insert(bill.kotNos.value(0));
    EXPECT_EQ(kots.size(), 10u);
    EXPECT_EQ(server.count("/v1/restaurants/R1/orders/sync"), 1);
}
