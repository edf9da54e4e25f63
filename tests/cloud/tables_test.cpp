// An evening at ten tables with three devices, whose lines break: every dish that was ordered is paid once, or taken off by somebody
// who may do that.
#include "cloud/store/audit.h"
#include "cloud/two_tills.h"
#include "features/tables/table_commands.h"
#include <random>

namespace {

struct Evening : TwoTills {
    BillingTill terrace{server.url(), signIn(owner), asha};
    const std::vector<BillingTill *> tills{&counter, &tablet, &terrace};
    std::mt19937 random{20270101};
    int upTo(int most) { return int(random() % unsigned(most)); }

    double ordered = 0;                      // dishes
    int cancelled = 0;                       // parts
    bool isLate = false;                     // the last guests pay, and nobody makes mistakes any more
    std::map<std::pair<BillingTill *, QString>, SeenTable> open;         // bills on the screens, while others go on working

    void order(BillingTill &till, const QString &table)
    {
        const int teas = 1 + upTo(3), coffees = 1 + upTo(2);
        till.sendKot(table, {tea(teas), coffee(coffees)});
        ordered += teas + coffees;
    }
    void change(BillingTill &till, const QString &table, JsonObject operation)
    {
        const std::optional<SeenTable> seen = till.seen(table);
        if (seen)
            waitFor(till.orders->change(cafeId, changeTable, Guests{table, seen->order.no, seen->order.by.id}, operation, till.actor));
    }
    // Else somebody has taken off what others had billed: it isn't due when that bill is cancelled.
    static bool isAllThere(const RunOrder &order, const PartBill &part)
    {
        QHash<QString, double> missing = part.qty;
        for (const Kot &kot : order.kots)
            for (const BillLine &line : kot.lines)
                missing[line.id] -= line.qty;
        return std::ranges::all_of(missing, [](double qty) { return qty <= 0; });
    }
    void cancel(BillingTill &till, const QString &billId)
    {
        waitFor(till.billing->cancel(till.restaurant, till.bill(billId).value(), {}, till.actor, "wrong guest"));
        ++cancelled;
        till.trySync();
    }
    // Two devices that are cut off from each other could both bill one table. So whoever bills has the line, and tells at once.
    void bill(BillingTill &till, const QString &table)
    {
        till.wire.set(Wire::Whole);
        if (!till.trySync())
            return;
        if (const auto now = till.seen(table); now && !isLate && !now->order.printed && upTo(2) == 0)      // the wrong guest has paid
            for (const PartBill &part : now->order.parts)
                if (isAllThere(now->order, part))
                    return cancel(till, part.billId);
        const auto shown = open.extract({&till, table});
        const std::optional<SeenTable> seen = shown ? std::optional(shown.mapped()) : till.seen(table);
        const QList<BillLine> lines = seen ? seen->order.unbilledLines() : QList<BillLine>();
        if (lines.isEmpty() && seen && !seen->order.parts.isEmpty())     // the rest was taken off
            change(till, table, {{"op", "close"}});
        if (lines.isEmpty())
            return;
        const auto &printed = seen->order.printed;
        if (printed && !seen->order.kotsAfterPrint()) {
            const auto bill = till.bill(printed->billId);
            waitFor(till.billing->settle(till.restaurant, *bill, {.payments = {{"cash", bill->total}}}, till.actor));
        } else if (upTo(3) == 0 && !printed) {
            waitFor(till.billing->partBill(till.restaurant, till.menu, *seen, paid({lines.first()}), till.actor));
        } else {
            const bool payLater = upTo(2) == 0;
            waitFor(till.billing->billTable(till.restaurant, till.menu, *seen, payLater ? BillContent{.lines = lines} : paid(lines), till.actor, payLater));
        }
        till.trySync();
    }
    void work(BillingTill &till)
    {
        const QString table = "T" + QString::number(1 + upTo(10)), other = "T" + QString::number(1 + upTo(10));
        switch (upTo(12)) {
        case 0: return change(till, table, {{"op", "move"}, {"to", jsonText(other)}});
        case 1: return change(till, table, {{"op", "merge"}, {"with", {jsonText(other)}}});
        case 2:
            if (const auto seen = till.seen(table); seen && !seen->order.joined.isEmpty())
                change(till, table, {{"op", "unmerge"}, {"t", jsonText(seen->order.joined.first())}});
            return;
        case 3:
            if (const auto seen = till.seen(table); seen && !seen->order.unbilledLines().isEmpty()) {
                JsonArray items;
                items.push_back({jsonText(seen->order.unbilledLines().first().id), 1});
                change(till, table, {{"op", "rm"}, {"items", std::move(items)}});
            }
            return;
        case 4: return upTo(4) ? void() : change(till, table, {{"op", "cancel"}});
        case 5:
            if (const auto seen = till.seen(table))
                open.insert_or_assign({&till, table}, *seen);
            return;
        case 6:
        case 7: return bill(till, table);
        default: return order(till, table);
        }
    }
    double takenOff()
    {
        double dishes = 0;
        const JsonObject page = server.store.transaction([](Tx &tx) { return cloud::auditPage(tx, cafeId, 0, 100'000); });
        for (const Json &row : elementsOf(page.if_contains("rows")))
            if (needText(row.as_object(), "act").startsWith("table."))
                for (const Json &item : elementsOf(groupAt(row.as_object(), "d").if_contains("ls")))
                    dishes += numberOf(elementsOf(&item)[1]).value_or(0);
        return dishes;
    }
    double billed()
    {
        double dishes = 0;
        for (const DocRow &row : counter.device.run([](Tx &tx) { return docsOfKind(tx, cafeId, "order"); })) {
            const Bill bill = Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq).value();
            for (const BillLine &line : bill.status == BillStatus::Voided ? QList<BillLine>() : bill.lines)
                dishes += line.qty;
        }
        return dishes;
    }
};

}

TEST_F(Evening, EveryDishIsPaidOnceOrTakenOff)
{
    int refused = 0;
    for (BillingTill *till : tills)
        till->orders->startLive(cafeId);
    for (int step = 0; step < 1000; ++step) {
        pass(500 + upTo(20'000));
        terrace.device.now = counter.device.now.load();
        BillingTill &till = *tills[size_t(upTo(3))];
        try {
            work(till);
        } catch (const ValidationException &) {
            ++refused;
        }
        if (upTo(8) == 0)
            till.wire.set(std::array{Wire::Whole, Wire::Whole, Wire::Cut, Wire::LosesReplies}[size_t(upTo(4))]);
        if (upTo(6) == 0)
            till.trySync();
    }
    for (BillingTill *till : tills)
        till->wire.set(Wire::Whole);
    expectAgreement({&terrace});
    open.clear();
    isLate = true;
    for (int round = 0; round < 12; ++round)
        for (int table = 1; table <= 10; ++table)
            bill(counter, "T" + QString::number(table));
    expectAgreement({&terrace});
    EXPECT_TRUE(counter.device.run([&](Tx &tx) { return runningTables(tx, Clock(), cafeId); }).isEmpty());
    EXPECT_EQ(billed() + takenOff(), ordered);
    EXPECT_GT(ordered, 500);
    EXPECT_GT(refused, 5);
    EXPECT_GT(cancelled, 3);
}

// Two tills that can't hear each other give out one KOT number. Their guests sit together later.
TEST_F(Evening, KotsWithOneNumberAreEachPaidOnce)
{
    ASSERT_EQ(tablet.sendKot("T2", {coffee()}), 1);
    pass(5000);
    ASSERT_EQ(counter.sendKot("T1", {tea()}), 1);
    expectAgreement();
    counter.sendKot("T1", {coffee(2)});
    const SeenTable guests = counter.seen("T1").value();
    waitFor(counter.billing->partBill(counter.restaurant, counter.menu, guests, paid(guests.order.unbilledLines().first(1)), asha));
    change(counter, "T1", {{"op", "move"}, {"to", "T3"}});
    expectAgreement();
    const SeenTable open = counter.seen("T3").value();
    change(tablet, "T3", {{"op", "merge"}, {"with", {"T2"}}});
    ASSERT_TRUE(tablet.trySync());
    waitFor(counter.billing->billTable(counter.restaurant, counter.menu, open, paid(open.order.unbilledLines()), asha, false));
    expectAgreement();
    const QList<BillLine> left = counter.seen("T3").value().order.unbilledLines();
    ASSERT_EQ(left.size(), 1);
    EXPECT_EQ(left.first().name, "Coffee");
    EXPECT_EQ(left.first().qty, 1);
}

// One till is cut off and takes money, another leads the guests to other tables meanwhile.
TEST_F(Evening, WhatWasBilledOfflineFollowsGuestsWhoWereMoved)
{
    for (const char *table : {"T1", "T2", "T3", "T4"})
        counter.sendKot(table, {tea(2), coffee()});
    expectAgreement();
    const auto billAll = [&](const QString &table, bool payLater) {
        const SeenTable seen = counter.seen(table).value();
        const QList<BillLine> lines = seen.order.unbilledLines();
        return waitFor(counter.billing->billTable(counter.restaurant, counter.menu, seen, payLater ? BillContent{.lines = lines} : paid(lines), asha, payLater));
    };
    const auto payTea = [&](const QString &table) {
        const SeenTable seen = counter.seen(table).value();
        waitFor(counter.billing->partBill(counter.restaurant, counter.menu, seen, paid(seen.order.unbilledLines().first(1)), asha));
    };
    counter.wire.set(Wire::Cut);
    payTea("T1");
    billAll("T2", false);
    const Bill printed = billAll("T3", true);
    payTea("T4");
    for (int other = 0; other < 300; ++other)                            // so that the tables come with a later reply
        waitFor(tablet.orders->putBoard(cafeId, "bk", QString::number(other), {{"n", "Guest"}}));
    change(tablet, "T1", {{"op", "move"}, {"to", "T5"}});
    change(tablet, "T2", {{"op", "move"}, {"to", "T6"}});
    change(tablet, "T3", {{"op", "move"}, {"to", "T7"}});
    tablet.sendKot("T8", {coffee(3)});
    change(tablet, "T8", {{"op", "merge"}, {"with", {"T4"}}});
    while (tablet.device.run(&pendingChangeCount) > 0)
        ASSERT_TRUE(tablet.trySync());
    counter.wire.set(Wire::Whole);
    expectAgreement();
    const auto due = [&](const QString &table) {
        const auto seen = tablet.seen(table);
        double dishes = 0;
        for (const BillLine &line : seen ? seen->order.unbilledLines() : QList<BillLine>())
            dishes += line.qty;
        return dishes;
    };
    EXPECT_EQ(due("T5"), 1);
    EXPECT_FALSE(tablet.seen("T6")) << "all was paid";
    ASSERT_TRUE(tablet.seen("T7")->order.printed);
    EXPECT_EQ(tablet.seen("T7")->order.printed->billId, printed.id);
    EXPECT_EQ(due("T8"), 4);
    EXPECT_EQ(counter.refused, QStringList());
}
