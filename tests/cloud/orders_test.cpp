// Tills of one restaurant and its cloud account end with the same bills, boards and books, whatever happens on the way.
#include "cloud/two_tills.h"
#include "features/selling/typed_kots.h"
#include "support/child.h"

// Both tills work on the same few tables and bills at random. The network comes and goes, replies get lost after the server
// has acted on them, and the live channel breaks.
TEST_F(TwoTills, TillsAgreeWhateverHappens)
{
    // The seed is fixed, so the generator hands out the same numbers on each run and a failing
    // sequence can be looked at again.
    std::mt19937 random(20260501);
    // Gives 0 up to most - 1, so upTo(3) is 0, 1 or 2; most has to be above zero.
    const auto upTo = [&random](int most) { return int(random() % unsigned(most)); };
    // The till is part of the key because both tills may hand out the same KOT number on one day;
    // only a repeat at the same till and day is an error.
    std::set<std::tuple<const BillingTill *, qint64, qint64>> kots;   // by till and day
    std::set<QString> saved;
    // Notes a bill for the search at the end. With takesKot the bill must carry at least one KOT
    // number, and the last one must be new for that till and day.
    const auto keep = [&](const BillingTill &till, const Bill &bill, bool takesKot = false) {
        saved.insert(bill.id);
        if (takesKot)
            EXPECT_TRUE(kots.insert({&till, bill.businessDay, bill.kotNos.last()}).second) << "KOT " << bill.kotNos.last() << " was there before";
    };
    // Does one randomly drawn thing at the given till. What the services refuse comes out as an
    // exception, which the loop below sorts out.
    const auto work = [&](BillingTill &till) {
        const QString table = "T" + QString::number(1 + upTo(3)), account = upTo(2) ? "cash" : "upi";
        const QList<BillLine> lines{tea(1 + upTo(3)), coffee(1 + upTo(2))};
        const Restaurant &restaurant = till.restaurant;
        // The table is read once, and the later calls get this state. A non-empty onTable implies
        // that seen holds a value, which is why the cases that test onTable dereference seen
        // without asking again.
        const std::optional<SeenTable> seen = till.seen(table);
        const QList<BillLine> onTable = seen ? seen->order.unbilledLines() : QList<BillLine>();
        BillingService &billing = *till.billing;
        // Adds a tip of 0, 100 or 200 on the same account as the payment, so bills without a tip
        // stay in the mix.
        const auto tipped = [&](BillContent content) {
            content.tip = billTip(100 * upTo(3), {}, account);
            return content;
        };
        switch (upTo(12)) {
        case 0: return keep(till, waitFor(billing.save(restaurant, till.menu, tipped(paid(lines, account)), till.actor, {.takesKot = true})), true);
        case 1: return keep(till, waitFor(billing.save(restaurant, till.menu, {.lines = lines}, till.actor, {.payLater = true})));
        // Two of the twelve numbers lead here, so that tables fill up often enough for the cases
        // that bill them.
        case 2:
        case 3: {
            const qint64 no = waitFor(billing.sendKot(restaurant, table, lines, till.actor));
            EXPECT_TRUE(kots.insert({&till, till.desk().today, no}).second) << "KOT " << no << " was there before";
            return;
        }
        case 4: return waitFor(billing.hold(restaurant, {.tableId = table, .lines = lines}, till.actor));
        case 5:
            if (!onTable.isEmpty())
                keep(till, waitFor(billing.billTable(restaurant, till.menu, *seen, {.lines = onTable}, till.actor, true)));
            return;
        case 6:
            if (!onTable.isEmpty())
                keep(till, waitFor(billing.billTable(restaurant, till.menu, *seen, tipped(paid(onTable, account)), till.actor, false)));
            return;
        case 7:
            // Only the first unbilled line is billed and paid; a table with several lines is
            // therefore left partly billed for later steps.
            if (!onTable.isEmpty())
                keep(till, waitFor(billing.partBill(restaurant, till.menu, *seen, paid({onTable.first()}, account), till.actor)));
            return;
        case 8:
            // The target comes from the same three tables, so it may be occupied or be the table
            // itself. The order number that this till saw goes along with the command.
            if (seen)
                waitFor(till.orders->tableCommand(cafeId, table, {{"op", "move"}, {"to", jsonText("T" + QString::number(1 + upTo(3)))}, {"ro", seen->order.no}}, till.actor));
            return;
        // Takes 9, 10 and 11, a quarter of all draws, and works on a bill that exists already.
        default:
            const auto bill = till.anyBill(random, 12);
            if (!bill)
                return;
            if (upTo(4) == 0)
                return (void)waitFor(billing.cancel(restaurant, *bill, {}, till.actor, "mistake"));
            // An unpaid bill is settled in full. A bill with another status goes on to the edit
            // below, which replaces its lines and payments.
            if (bill->status == BillStatus::Unpaid)
                return (void)waitFor(billing.settle(restaurant, *bill, {.payments = {{account, bill->total}}}, till.actor));
            const BillCustomer asha{"asha", "Asha"};
            // One edit in three moves the payment to credit. The customer is set on each edited
            // bill, so the credit has somebody to belong to.
            BillContent content = tipped(paid(lines, upTo(3) ? account : "credit"));
            content.customer = asha;
            waitFor(billing.edit(restaurant, till.menu, *bill, content, till.actor));
        }
    };
    for (BillingTill *till : {&counter, &tablet})
        till->orders->startLive(cafeId);
    int refusedHere = 0;
    for (int step = 0; step < 1000; ++step) {
        pass(500 + upTo(20'000));
        BillingTill &till = upTo(2) ? counter : tablet;
        try {
            // Only a ValidationException counts as a refusal. Another exception leaves the loop
            // and fails the test.
            work(till);
        } catch (const ValidationException &) {
            ++refusedHere;
        }
        // One step in eight draws a new state for this till's network, which then lasts until the
        // next draw. Whole stands twice among the four, so half of the draws mend the connection.
        if (upTo(8) == 0)
            till.wire.set(std::array{Wire::Whole, Wire::Whole, Wire::Cut, Wire::LosesReplies}[size_t(upTo(4))]);
        if (upTo(10) == 0)
            till.trySync();
    }
    // Both connections must work again before the comparison, or a till that was cut off last
    // could not catch up.
    for (BillingTill *till : {&counter, &tablet})
        till->wire.set(Wire::Whole);
    expectAgreement();
    // The ids come from both tills, but are looked up at the counter, so the tablet's bills must
    // have travelled there.
    for (const QString &id : saved)
        EXPECT_TRUE(counter.bill(id)) << "a bill is lost";
    // These lower bounds keep the test from passing on a run in which hardly anything was saved or
    // refused.
    EXPECT_GT(saved.size(), 200u);
    EXPECT_GT(refusedHere, 5);
    EXPECT_GT(counter.refused.size() + tablet.refused.size(), 20);
}

// Bills, serves tables and syncs for ever, and says on its standard output what it has saved.
static const Child waiter("waiter", [](const QStringList &arguments) {
    // The arguments arrive in the order in which the test below packs them: server address, access
    // token, path of the till's data.
    const AuthTokens tokens{arguments[1], "", 4'000'000'000};
    BillingTill till(QUrl(arguments[0]), tokens, {"U1", "Om"}, arguments[2]);
    till.trySync();
    till.orders->startLive(cafeId);
    // Output to a pipe is buffered in blocks; without the flush, lines would die with the process
    // and the test would never look for those bills. A line is said only after its save has
    // returned.
    const auto say = [](const QString &line) {
        printf("%s\n", qPrintable(line));
        fflush(stdout);
    };
    // There is no way out of the loop: the test ends it by killing the process. Every second round
    // syncs, and every fourth bills table T1 if it is seen, so a kill can meet local work that has
    // not been sent yet.
    for (int n = 1;; ++n) {
        till.device.now += 1000;
        say("bill " + till.save(paid({tea(n % 3 + 1)}, n % 2 ? "cash" : "upi")).id);
        say("kot " + QString::number(till.sendKot("T1", {coffee()})));
        if (const auto table = till.seen("T1"); table && n % 4 == 0)
            say("bill " + waitFor(till.billing->billTable(till.restaurant, till.menu, *table, paid(table->order.unbilledLines()), till.actor, false)).id);
        if (n % 2 == 0)
            till.trySync();
    }
    return 0;
});

TEST_F(TwoTills, AKillAtAnyMomentLosesNothingAndCountsNothingTwice)
{
    QTemporaryDir dir;
    QStringList arguments[2], bills;
    // Holds the till's index and the KOT number without a day, so a number may not come back in
    // any of a till's twelve lives.
    std::set<std::pair<size_t, QString>> kots;
    // Each till has its own sign-in and its own path, used again in each of its rounds: a new
    // process starts from what the killed one left behind.
    for (size_t i = 0; i < 2; ++i)
        arguments[i] = {server.url().toString(), signIn(owner).accessToken, dir.filePath(QString::number(i))};
    for (int round = 0; round < 24; ++round) {
        const size_t which = size_t(round % 2);
        QProcess process;
        startChild(process, "waiter", arguments[which]);
        int heard = 0;
        // Takes whole lines only, so a line that the kill cut short is not mistaken for an id.
        const auto listen = [&] {
            for (; process.canReadLine(); ++heard) {
                const QStringList said = QString::fromUtf8(process.readLine().trimmed()).split(' ');
                if (said[0] == "bill")
                    bills << said[1];
                else
                    EXPECT_TRUE(kots.insert({which, said[1]}).second) << "KOT " << said[1].toStdString() << " was there before";
            }
        };
        // Waits for at least one line in round 0 and seven in round 6, then starts over, so the
        // kills come after different amounts of work.
        ASSERT_TRUE(spinUntil([&] {
            listen();
            return heard > round % 7;
        }));
        // The remainders are 0, 59, 58 and so on down to 37 in round 23, so no two rounds wait
        // equally long.
        waitFor(pause(round * 7919 % 60));   // so that it dies anywhere in a save or a sync
        process.kill();
        process.waitForFinished();
        // What the child wrote before it died may still be in the pipe, and those bills count as
        // saved, too.
        listen();
    }
    BillingTill first(server.url(), signIn(owner), asha, arguments[0][2]), second(server.url(), signIn(owner), asha, arguments[1][2]);
    expectAgreement({&first, &second});
    // The fixture's counter saved none of these bills; it can know them only by way of the server.
    for (const QString &id : bills)
        EXPECT_TRUE(counter.bill(id)) << "a bill is lost";
    EXPECT_GT(bills.size(), 50);
}
