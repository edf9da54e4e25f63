// An evening at ten tables with three devices, whose lines break: every dish that was ordered is paid once, or taken off by somebody
// who may do that.
#include "cloud/store/audit.h"
#include "cloud/two_tills.h"
#include "features/selling/typed_kots.h"
#include "features/tables/floor_commands.h"
#include "features/tables/table_commands.h"
#include <random>

namespace {

// Drives three tills against one server while their lines break, and checks what guests still owe.
// In the long evening order() notes the dishes by the id of their line, work() picks a random
// deed, and at the end billed() and takenOff() have to account for all of them. The shorter tests
// play one fixed story each: cut a line, act on both sides, connect in a chosen order, agree, then
// look at the tables. Table commands go through change(), which gives them the table as that till
// sees it, even if others have changed it by then.
struct Evening : TwoTills {
    BillingTill terrace{server.url(), signIn(owner), asha};
    const std::vector<BillingTill *> tills{&counter, &tablet, &terrace};
    // The seed is fixed, so the evening makes the same choices as long as the calls that draw from
    // it stay in the same order.
    std::mt19937 random{20270101};
    int upTo(int most) { return int(random() % unsigned(most)); }

    std::map<QString, double> ordered;       // dishes, by the id of their line
    int cancelled = 0;                       // parts
    bool isLate = false;                     // the last guests pay, and nobody makes mistakes any more
    // Kept by till and table. Such a bill may be out of date by the time it is paid, and bill()
    // uses it once.
    std::map<std::pair<BillingTill *, QString>, SeenTable> open;         // bills on the screens, while others go on working
    QStringList log;                         // of what was done, for whoever has to find a fault
    QString nameOf(const BillingTill &till) const { return &till == &counter ? "counter" : &till == &tablet ? "tablet" : "terrace"; }

    void order(BillingTill &till, const QString &table)
    {
        const int teas = 1 + upTo(3), coffees = 1 + upTo(2);
        const qint64 no = till.sendKot(table, {tea(teas), coffee(coffees)});
        // sendKot() gives only a number, so the ids of the new lines are read from the running
        // tables at once. Emplacing leaves known lines alone: if 3 teas were ordered and one was
        // taken off, the KOT has 2, but 3 have to be accounted for.
        for (const TableState &state : till.device.run([&](Tx &tx) { return runningTables(tx, cafeId); }))
            if (const auto *running = std::get_if<RunningTable>(&state))
                for (const Kot &kot : running->order.kots)
                    for (const BillLine &line : kot.lines)
                        ordered.emplace(line.id, line.qty);      // those that were there already have their first quantity
        log << QStringLiteral("%1 KOT #%2 for %3: %4 tea, %5 coffee").arg(nameOf(till)).arg(no).arg(table).arg(teas).arg(coffees);
    }
    template <class Command, class... Details>
    void change(BillingTill &till, const QString &table, Command command, Details... details)
    {
        // Nothing happens at a table where this till sees no guests.
        const std::optional<SeenTable> seen = till.seen(table);
        if (!seen)
            return;
        // All is captured by value, as the command runs in a transaction of the repository. The
        // data of the last waiting change is read in that same transaction, so that the log tells
        // what this command did.
        const auto run = [=, by = till.actor](Tx &tx, const QString &restaurantId) {
            command(tx, restaurantId, *seen, details..., by);
            const auto waiting = pendingChangesOf(tx, restaurantId, {"order"});
            return waiting.empty() ? std::string() : waiting.back().data;
        };
        log << nameOf(till) + ' ' + QString::fromStdString(waitFor(till.orders->change(cafeId, run)));
    }
    // Else somebody has taken off what others had billed: it isn't due when that bill is cancelled.
    static bool isAllThere(const RunOrder &order, const PartBill &part)
    {
        // Starts with what the part has billed and takes off what the KOTs still have. With 2 teas
        // billed and 1 on the KOT, 1 is missing. Lines that the part doesn't have go below zero
        // and don't matter.
        QHash<QString, double> missing = part.qty;
        for (const Kot &kot : order.kots)
            for (const BillLine &line : kot.lines)
                missing[line.id] -= line.qty;
        return std::ranges::all_of(missing, [](double qty) { return qty <= 0; });
    }
    void cancel(BillingTill &till, const QString &billId)
    {
        // The till has to have the bill, as its value is taken unchecked. It is synced right
        // after, since the dishes are due again and other tills should hear of it.
        log << nameOf(till) + " cancels " + till.bill(billId)->number;
        waitFor(till.billing->cancel(till.restaurant, till.bill(billId).value(), {}, till.actor, "wrong guest"));
        ++cancelled;
        till.trySync();
    }
    // Two devices that are cut off from each other could both bill one table. So whoever bills has the line, and tells at once.
    void bill(BillingTill &till, const QString &table)
    {
        till.wire.set(Wire::Whole);
        // If the till still can't sync, it leaves the table alone and doesn't risk a second bill.
        if (!till.trySync())
            return;
        // The first split bill whose dishes are all still there is cancelled, in place of billing.
        // In the last rounds this stops, or tables would become due again and not empty.
        if (const auto now = till.seen(table); now && !isLate && !now->order.printed)      // the wrong guest has paid
            for (const PartBill &part : now->order.parts)
                if (isAllThere(now->order, part))
                    return cancel(till, part.billId);
        // Extracting uses up the bill on the screen. It can be older than what the sync has just
        // brought, so the command may refuse it, which the test counts.
        const auto shown = open.extract({&till, table});
        const std::optional<SeenTable> seen = shown ? std::optional(shown.mapped()) : till.seen(table);
        const QList<BillLine> lines = seen ? seen->order.unbilledLines() : QList<BillLine>();
        // A printed bill that is paid, or an order of which split bills cover all that is left,
        // has nothing to bill and only needs closing.
        const bool isPaid = seen && seen->order.printed && seen->order.printed->isPaid();
        if (isPaid || (lines.isEmpty() && seen && !seen->order.parts.isEmpty()))     // or the rest was taken off
            return change(till, table, closeTable);
        if (lines.isEmpty())
            return;
        const auto &printed = seen->order.printed;
        // A printed bill that can be settled is paid by its own total, and no second one is made.
        // The table was seen for sure here, as there are lines.
        if (seen->order.canSettle()) {
            const auto bill = till.bill(printed->billId);
            waitFor(till.billing->settle(till.restaurant, *bill, {.payments = {{"cash", bill->total}}}, till.actor));
        } else if (upTo(3) == 0 && !printed) {
            // One time in three a guest pays the first line alone, with its whole quantity, but
            // not after the bill was printed. Otherwise the rest is printed or paid at once.
            waitFor(till.billing->partBill(till.restaurant, till.menu, *seen, paid({lines.first()}), till.actor));
        } else {
            const bool payLater = upTo(2) == 0;
            waitFor(till.billing->billTable(till.restaurant, till.menu, *seen, payLater ? BillContent{.lines = lines} : paid(lines), till.actor, payLater));
        }
        till.trySync();
    }
    void work(BillingTill &till)
    {
        // Both names may be the same table, and many are free, so some commands are refused or do
        // nothing.
        const QString table = "T" + QString::number(1 + upTo(10)), other = "T" + QString::number(1 + upTo(10));
        switch (upTo(12)) {
        case 0: return change(till, table, moveGuests, other);
        case 1: return change(till, table, mergeTables, QStringList{other});
        case 2:
            if (const auto seen = till.seen(table); seen && !seen->order.joined.isEmpty())
                change(till, table, unmergeTable, seen->order.joined.first());
            return;
        case 3:
            if (const auto seen = till.seen(table); seen && !seen->order.unbilledLines().isEmpty()) {
                BillLine one = seen->order.unbilledLines().first();
                // One piece is taken off, not the whole line: of 3 teas 2 stay due.
                one.qty = 1;
                change(till, table, cancelItems, QList{KotLines{one.kotNo, {one}}}, std::optional<QString>());
            }
            return;
        // Only one draw in four cancels the table. More would leave few dishes to bill.
        case 4: return upTo(4) ? void() : change(till, table, cancelTable, std::optional<QString>());
        case 5:
            // The table is kept as it is now, and a later bill() on this till works from it,
            // whatever happened in between.
            if (const auto seen = till.seen(table))
                open.insert_or_assign({&till, table}, *seen);
            return;
        case 6:
        case 7: return bill(till, table);
        default: return order(till, table);
        }
    }
    // Each bill with its dishes, what was taken off, and all that led to it.
    std::string evidence()
    {
        QStringList all = log;
        for (const DocRow &row : counter.device.run([](Tx &tx) { return docsOfKind(tx, cafeId, "order"); }))
            all << QString::fromStdString(row.data);
        const JsonObject page = server.store.transaction([](Tx &tx) { return cloud::auditPage(tx, cafeId, 0, 100'000); });
        for (const Json &row : elementsOf(page.if_contains("rows")))
            all << QString::fromStdString(writeJson(row));
        return all.join('\n').toStdString();
    }
    double takenOff()
    {
        double dishes = 0;
        const JsonObject page = server.store.transaction([](Tx &tx) { return cloud::auditPage(tx, cafeId, 0, 100'000); });
        // Only deeds at tables count, and the second value of each line in their list is its
        // quantity. Rows without such a list add nothing.
        for (const Json &row : elementsOf(page.if_contains("rows")))
            if (needText(row.as_object(), "act").startsWith("table."))
                for (const Json &item : elementsOf(groupAt(row.as_object(), "d").if_contains("ls")))
                    dishes += numberOf(elementsOf(&item)[1]).value_or(0);
        return dishes;
    }
    std::map<QString, double> billed()
    {
        std::map<QString, double> dishes;
        for (const DocRow &row : counter.device.run([](Tx &tx) { return docsOfKind(tx, cafeId, "order"); })) {
            const Bill bill = Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq).value();
            // A cancelled bill pays for nothing. Split and whole bills add up by line, so a dish
            // on two of them shows more than was ordered. The bills are read from the counter,
            // which has to agree with the others first.
            for (const BillLine &line : bill.status == BillStatus::Voided ? QList<BillLine>() : bill.lines)
                dishes[line.id] += line.qty;
        }
        return dishes;
    }
};

}

TEST_F(Evening, EveryDishIsPaidOnceOrTakenOff)
{
    int refused = 0;
    // The tills listen for changes while the evening goes on, besides the syncs that are made by
    // hand.
    for (BillingTill *till : tills)
        till->orders->startLive(cafeId);
    for (int step = 0; step < 1000; ++step) {
        pass(500 + upTo(20'000));
        // Passing time doesn't move the terrace's clock, so it is set to the counter's.
        terrace.device.now = counter.device.now.load();
        BillingTill &till = *tills[size_t(upTo(3))];
        try {
            work(till);
        } catch (const ValidationException &) {
            // A refusal is part of the evening: the till acted on an old view. Any other exception
            // fails the test.
            ++refused;
        }
        // Whole stands twice among the four, so half of the draws mend the line.
        if (upTo(8) == 0)
            till.wire.set(std::array{Wire::Whole, Wire::Whole, Wire::Cut, Wire::LosesReplies}[size_t(upTo(4))]);
        if (upTo(6) == 0)
            till.trySync();
    }
    for (BillingTill *till : tills)
        till->wire.set(Wire::Whole);
    expectAgreement({&terrace});
    // Bills from before would be refused now. From here on the counter works only with what all
    // have agreed on.
    open.clear();
    isLate = true;
    // Each call takes one step at a table, such as splitting off a line, printing, paying or
    // closing, so a table needs several rounds until it is empty.
    for (int round = 0; round < 12; ++round)
        for (int table = 1; table <= 10; ++table)
            bill(counter, "T" + QString::number(table));
    expectAgreement({&terrace});
    EXPECT_TRUE(counter.device.run([&](Tx &tx) { return runningTables(tx, cafeId); }).isEmpty());
    // One device may take off what another bills in the same second. It is paid then, and the log has it, too.
    std::map<QString, double> paid = billed();
    double unpaid = 0;
    for (const auto &[line, quantity] : ordered) {
        // Looking up a line that is on no bill gives 0, so its whole quantity is added to the
        // unpaid ones below.
        EXPECT_LE(paid[line], quantity) << qPrintable(line) << " is paid twice\n" << evidence();
        unpaid += quantity - paid[line];
    }
    EXPECT_LE(unpaid, takenOff()) << evidence();
    // These three make sure that the random choices led to enough orders, refusals and cancelled
    // split bills. Without them a quiet evening would pass and prove little.
    EXPECT_GT(ordered.size(), 400);
    EXPECT_GT(refused, 5);
    EXPECT_GT(cancelled, 3);
}

// One till takes a table or its section away while another, cut off from it, has guests or a new table there.
TEST_F(Evening, NobodyIsLostWithTheirTable)
{
    const auto names = [](BillingTill &till) {       // of those in no section
        const auto read = [](Tx &tx) { return withGuests(floorNow(tx, cafeId), runningTables(tx, cafeId)); };
        std::set<std::string> names;
        for (const DiningTable &table : till.device.run(read).tablesIn({}))
            names.insert(table.name.toStdString());
        return names;
    };
    // Both orders in which the server can hear of it: the deletion before the guests and the new
    // table, or after them.
    for (const bool isDeletedFirst : {true, false}) {
        waitFor(counter.orders->change(cafeId, addSection, QString("Hall")));
        // The section that was just added is the last one, and so is the table below.
        const QString section = counter.device.run([](Tx &tx) { return floorNow(tx, cafeId); }).sections.all().last().id;
        waitFor(counter.orders->change(cafeId, addTables, NewTables{.names = {"Old"}, .sectionId = section}));
        expectAgreement();
        const QString old = counter.device.run([](Tx &tx) { return floorNow(tx, cafeId); }).tables.all().last().id;
        for (BillingTill *till : {&counter, &tablet})
            till->wire.set(Wire::Cut);
        waitFor(tablet.orders->change(cafeId, deleteTable, old));
        waitFor(tablet.orders->change(cafeId, deleteSection, section));
        // The counter is cut off and still has the old table and its section, so it takes an order
        // there and adds a table to a section that the tablet has deleted.
        counter.sendKot(old, {tea()});
        waitFor(counter.orders->change(cafeId, addTables, NewTables{.names = {"New"}, .sectionId = section}));
        for (BillingTill *till : isDeletedFirst ? std::vector{&tablet, &counter} : std::vector{&counter, &tablet}) {
            till->wire.set(Wire::Whole);
            till->trySync();
        }
        expectAgreement();
        // Both end up in no section. The deleted table is kept by its guests, but its name is gone
        // with it, so it shows its id, while the new one still has its name.
        for (BillingTill *till : {&counter, &tablet})
            EXPECT_EQ(names(*till), std::set<std::string>({"New", old.toStdString()}));
        const QString added = counter.device.run([](Tx &tx) { return floorNow(tx, cafeId); }).tables.all().last().id;
        // Clears up, so that the second round starts without tables outside a section.
        waitFor(tablet.orders->change(cafeId, deleteTable, added));
        change(tablet, old, cancelTable, std::optional<QString>());
        expectAgreement();
        EXPECT_TRUE(names(counter).empty());
    }
}

// Two tills that can't hear each other give out one KOT number. Their guests sit together later.
TEST_F(Evening, KotsWithOneNumberAreEachPaidOnce)
{
    ASSERT_EQ(tablet.sendKot("T2", {coffee()}), 1);
    // The two orders start five seconds apart, though both have a KOT with number 1.
    pass(5000);
    ASSERT_EQ(counter.sendKot("T1", {tea()}), 1);
    expectAgreement();
    counter.sendKot("T1", {coffee(2)});
    const SeenTable guests = counter.seen("T1").value();
    // The first line is the tea on KOT 1, so two coffees on the second KOT stay due when the
    // guests move to T3.
    waitFor(counter.billing->partBill(counter.restaurant, counter.menu, guests, paid(guests.order.unbilledLines().first(1)), asha));
    change(counter, "T1", moveGuests, "T3");
    expectAgreement();
    // The counter keeps this view from before T2 joined, and bills from it after the tablet has
    // merged and synced.
    const SeenTable open = counter.seen("T3").value();
    change(tablet, "T3", mergeTables, QStringList{"T2"});
    ASSERT_TRUE(tablet.trySync());
    waitFor(counter.billing->billTable(counter.restaurant, counter.menu, open, paid(open.order.unbilledLines()), asha, false));
    expectAgreement();
    // What is left is the coffee from T2, whose KOT has the number of the paid tea's. If KOTs were
    // told apart by number alone, it could pass as paid.
    const QList<BillLine> left = counter.seen("T3").value().order.unbilledLines();
    ASSERT_EQ(left.size(), 1);
    EXPECT_EQ(left.first().name, "Coffee");
    EXPECT_EQ(left.first().qty, 1);
}

// One till is cut off and takes money, another leads the guests to other tables meanwhile.
TEST_F(Evening, WhatWasBilledOfflineFollowsGuestsWhoWereMoved)
{
    // Each table gets 2 teas and 1 coffee, so splitting off the teas leaves 1 dish and a full bill
    // leaves none.
    for (const char *table : {"T1", "T2", "T3", "T4"})
        counter.sendKot(table, {tea(2), coffee()});
    expectAgreement();
    const auto billAll = [&](const QString &table, bool payLater) {
        const SeenTable seen = counter.seen(table).value();
        const QList<BillLine> lines = seen.order.unbilledLines();
        return waitFor(counter.billing->billTable(counter.restaurant, counter.menu, seen, payLater ? BillContent{.lines = lines} : paid(lines), asha, payLater));
    };
    const auto payTea = [&](const QString &table) {
        // The first unbilled line is the 2 teas, and one guest pays them together.
        const SeenTable seen = counter.seen(table).value();
        waitFor(counter.billing->partBill(counter.restaurant, counter.menu, seen, paid(seen.order.unbilledLines().first(1)), asha));
    };
    counter.wire.set(Wire::Cut);
    // While cut off, the counter bills in each way: the teas of T1 and T4 as a split bill, T2 in
    // full, T3 only on paper.
    payTea("T1");
    billAll("T2", false);
    const Bill printed = billAll("T3", true);
    payTea("T4");
    for (int other = 0; other < 300; ++other)                            // so that the tables come with a later reply
        waitFor(tablet.orders->putBoard(cafeId, "bk", QString::number(other), {{"n", "Guest"}}));
    change(tablet, "T1", moveGuests, "T5");
    change(tablet, "T2", moveGuests, "T6");
    change(tablet, "T3", moveGuests, "T7");
    tablet.sendKot("T8", {coffee(3)});
    change(tablet, "T8", mergeTables, QStringList{"T4"});
    // One sync may leave changes waiting, so it is repeated until the tablet has sent all of them.
    // The counter's bills then arrive after the guests have moved.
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
    // 3 dishes less the 2 teas that were paid at T1.
    EXPECT_EQ(due("T5"), 1);
    EXPECT_FALSE(tablet.seen("T6")) << "all was paid";
    ASSERT_TRUE(tablet.seen("T7")->order.printed);
    // The printed bill has gone along to T7, so the guests can still pay the same one there.
    EXPECT_EQ(tablet.seen("T7")->order.printed->billId, printed.id);
    // 3 coffees of its own and the coffee left from T4, whose 2 teas were paid offline.
    EXPECT_EQ(due("T8"), 4);
    EXPECT_EQ(counter.refused, QStringList());
}

// One person is signed in at both tills, which can't hear each other: the two orders have one number, and so have their KOTs.
TEST_F(Evening, WhoCameInTheSameSecondStaysWhenOthersHavePaid)
{
    counter.wire.set(Wire::Cut);
    // No time passes between the two orders, so they start in the same second and get the same KOT
    // number.
    ASSERT_EQ(tablet.sendKot("T2", {coffee()}), counter.sendKot("T1", {tea()}));
    const SeenTable seen = counter.seen("T1").value();
    waitFor(counter.billing->billTable(counter.restaurant, counter.menu, seen, paid(seen.order.unbilledLines()), asha, false));
    // The tablet's order reaches the server first. The bill for T1 comes later, and must not end
    // the order at T2 that has the same number and person.
    ASSERT_TRUE(tablet.trySync());
    counter.wire.set(Wire::Whole);
    (void)counter.trySync();                     // one that began before still fails
    expectAgreement();
    EXPECT_FALSE(tablet.seen("T1"));
    EXPECT_TRUE(tablet.seen("T2"));
}

// One friend has paid a tea, the coffee was cancelled: nothing is left to bill. Meanwhile they order another one.
// Their bill was printed before the line broke. The next ones order at the smaller table.
TEST_F(Evening, NextGuestsDontSitWithThoseWhoHadTheirTableJoined)
{
    for (const QString table : {"T1", "T2"})
        counter.sendKot(table, {tea()});
    // T2 now belongs to T1. The tablet still believes so when the bill has been paid on the
    // counter, which is offline by then.
    change(counter, "T1", mergeTables, QStringList{"T2"});
    SeenTable seen = counter.seen("T1").value();
    const Bill bill = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, seen, {.lines = seen.order.unbilledLines()}, asha, true));
    expectAgreement();
    counter.wire.set(Wire::Cut);
    waitFor(counter.billing->settle(counter.restaurant, bill, {.payments = {{"cash", bill.total}}}, asha));
    pass(60'000);
    // For the counter T2 is free again and a new order starts there. The others have to see one
    // coffee at T2, and neither the old teas nor T1.
    counter.sendKot("T2", {coffee()});
    counter.wire.set(Wire::Whole);
    expectAgreement();
    EXPECT_FALSE(tablet.seen("T1"));
    EXPECT_EQ(tablet.seen("T2").value().order.itemCount(), 1);
}

TEST_F(Evening, WhoeverClosesATableHearsWhatIsStillDueThere)
{
    counter.sendKot("T1", {tea(), coffee()});
    const SeenTable guests = counter.seen("T1").value();
    const QList<BillLine> lines = guests.order.unbilledLines();
    waitFor(counter.billing->partBill(counter.restaurant, counter.menu, guests, paid({lines[0]}), asha));
    // The tea is paid and the coffee taken off, so as far as the counter knows the table can be
    // closed.
    change(counter, "T1", cancelItems, QList{KotLines{lines[1].kotNo, {lines[1]}}}, std::optional<QString>());
    expectAgreement();
    for (BillingTill *till : {&counter, &tablet})
        till->wire.set(Wire::Cut);
    tablet.sendKot("T1", {coffee()});
    change(counter, "T1", closeTable);
    // The tablet goes first, so the server has the new coffee when the closing arrives.
    for (BillingTill *till : {&tablet, &counter}) {
        till->wire.set(Wire::Whole);
        for (int i = 0; i < 3; ++i)          // one that began while the line was cut still fails
            (void)till->trySync();
    }
    expectAgreement();
    // The closing doesn't stand: the table is open again with the one coffee, and the counter is
    // told once why.
    EXPECT_EQ(counter.seen("T1").value().order.unbilledLines().size(), 1);
    EXPECT_EQ(counter.refused, QStringList("More was ordered at T1 meanwhile: 1 × Coffee is still due there."));
}

// The account still has what was taken off here while the line was down, and what was saved for later and is on a KOT by now.
TEST_F(Evening, NothingIsDueAtATableOfWhatWasDoneThereBeforeItsGuestsPaid)
{
    const auto takeOff = [&](const QString &table) {
        // The first line is the tea, so the coffee is left to be paid. The other two deeds need
        // something that was saved for later.
        const BillLine line = counter.seen(table)->order.unbilledLines().first();
        change(counter, table, cancelItems, QList{KotLines{line.kotNo, {line}}}, std::optional<QString>());
    };
    const auto dropIt = [&](const QString &table) { change(counter, table, dropSaved, counter.seen(table)->order.held[0].hid); };
    const auto sendIt = [&](const QString &table) {
        const HeldItems held = counter.seen(table)->order.held[0];
        // The KOT names the saved items it comes from, so that they aren't due a second time
        // beside it.
        waitFor(counter.billing->sendKot(counter.restaurant, table, held.lines, asha, {.fromHeld = held.hid}));
    };
    const std::map<QString, std::function<void(const QString &)>> cases{{"T1", takeOff}, {"T2", dropIt}, {"T3", sendIt}};
    for (const auto &[table, deed] : cases) {
        counter.sendKot(table, {tea(), coffee()});
        if (table != u"T1")
            waitFor(counter.billing->hold(counter.restaurant, {.tableId = table, .lines = {tea()}}, asha));
    }
    expectAgreement();
    counter.wire.set(Wire::Cut);
    for (const auto &[table, deed] : cases) {
        // The deed and the payment both happen while the line is down, so the account hears of
        // them together and late. After dropping, tea and coffee are paid, and after sending, the
        // saved tea as well.
        deed(table);
        const SeenTable guests = counter.seen(table).value();
        waitFor(counter.billing->billTable(counter.restaurant, counter.menu, guests, paid(guests.order.unbilledLines()), asha, false));
    }
    counter.wire.set(Wire::Whole);
    (void)counter.trySync();                     // one that began while the line was cut still fails
    expectAgreement();
    // None of the three may come back as a complaint that something is still due.
    EXPECT_EQ(counter.refused, QStringList());
    for (const auto &[table, deed] : cases)
        EXPECT_FALSE(counter.seen(table)) << table.toStdString();
}

// The tea that a friend has paid is due again: his bill was wrong. Whoever ends the order meanwhile, in whatever way, saw it paid.
TEST_F(Evening, WhoeverEndsAnOrderHearsThatOthersCancelledASplitBill)
{
    const auto split = [&](const QString &table) {
        const SeenTable guests = counter.seen(table).value();
        return waitFor(counter.billing->partBill(counter.restaurant, counter.menu, guests, paid(guests.order.unbilledLines().first(1)), asha));
    };
    const auto takeOff = [&](const QString &table) {
        const BillLine line = counter.seen(table)->order.unbilledLines().first();
        change(counter, table, cancelItems, QList{KotLines{line.kotNo, {line}}}, std::optional<QString>());
    };
    const auto billRest = [&](const QString &table, bool isPrinted) {
        std::optional<Bill> printed;
        // On paper first, the loop runs twice: it prints without payments, then pays. The second
        // time nothing may be unbilled, and the lines of the printed bill are used, which the
        // first round has set.
        for (const bool payLater : isPrinted ? std::vector{true, false} : std::vector{false}) {
            const SeenTable seen = counter.seen(table).value();
            BillContent content = paid(seen.order.unbilledLines().isEmpty() ? printed->lines : seen.order.unbilledLines());
            if (payLater)
                content.payments.clear();
            printed = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, seen, content, asha, payLater, printed));
        }
    };
    struct Case {
        const char *table;
        std::function<void(const QString &)> before, ends;       // the second while the counter is offline
        int due;                                                 // dishes, of three; none: the guests have left
    };
    // All start with a tea and 2 coffees, and the tea's bill is the wrong one. At T2 one coffee is
    // split off and the table cancelled. That doesn't stand, so the tea and the other coffee are
    // due, which makes 2. At T4 and T5 the rest was billed and the guests have left, so the tea is
    // due nowhere.
    const Case cases[]{
        {"T1", [&](const QString &table) { split(table); takeOff(table); }, [&](const QString &table) { change(counter, table, closeTable); }, 1},
        {"T2", split, [&](const QString &table) { change(counter, table, cancelTable, std::optional<QString>()); }, 2},
        {"T3", split, split, 1},
        {"T4", split, [&](const QString &table) { billRest(table, false); }, 0},
        {"T5", split, [&](const QString &table) { billRest(table, true); }, 0},
    };
    QStringList told;
    for (const auto &[table, before, ends, due] : cases) {
        counter.sendKot(table, {tea(), coffee(), coffee()});
        // The tea is the first line, so this is the bill that the tablet cancels later. A further
        // split takes a coffee.
        const Bill wrong = split(table);
        before(table);
        expectAgreement();
        counter.wire.set(Wire::Cut);
        ends(table);
        EXPECT_FALSE(counter.seen(table)) << table;
        // The tablet cancels and syncs while the counter is still cut off, so the counter's ending
        // comes to the server after it.
        waitFor(tablet.billing->cancel(tablet.restaurant, wrong, {}, asha, "wrong dish"));
        EXPECT_TRUE(tablet.trySync());
        counter.wire.set(Wire::Whole);
        (void)counter.trySync();                 // one that began while the line was cut still fails
        expectAgreement();
        // A table without guests counts as an empty order with 0 lines.
        EXPECT_EQ(counter.seen(table).value_or(SeenTable()).order.unbilledLines().size(), due) << table;
        told << QStringLiteral("A bill for %1 was cancelled on another device: 1 × Tea is %2.").arg(table, due ? "due there again" : "on no bill");
    }
    // One message for each table, in this order, and nothing else. It says whether the tea is due
    // at the table again or is on no bill.
    EXPECT_EQ(counter.refused, told);
    QStringList cooked;
    for (const KitchenTicket &ticket : counter.device.run([&](Tx &tx) { return ticketsNow(tx, counter.desk(), counter.menu); }))
        for (const BillLine &line : ticket.lines)
            cooked << line.id;
    // Orders that came back must not bring their dishes to the kitchen twice. Removing duplicates
    // gives the number of ids that stood there more than once.
    EXPECT_EQ(cooked.removeDuplicates(), 0) << "each dish is on one ticket";
}

TEST_F(Evening, ATableThatWasBilledTwiceIsSaidSo)
{
    const auto bill = [&](BillingTill &till, const QString &table) {
        const SeenTable seen = till.seen(table).value();
        return waitFor(till.billing->billTable(till.restaurant, till.menu, seen, paid(seen.order.unbilledLines()), asha, false));
    };
    for (const char *table : {"T1", "T2"})
        counter.sendKot(table, {tea(), coffee()});
    expectAgreement();
    counter.wire.set(Wire::Cut);
    tablet.wire.set(Wire::Cut);
    // Both tills bill T1 while neither hears of the other. T2 is billed only by the tablet and
    // must not be mentioned.
    const Bill ours = bill(counter, "T1"), theirs = bill(tablet, "T1");
    bill(tablet, "T2");
    counter.wire.set(Wire::Whole);
    tablet.wire.set(Wire::Whole);
    // The counter's bill arrives first, so the tablet, whose bill comes second, is the one that is
    // told.
    counter.trySync();
    expectAgreement();
    EXPECT_EQ(tablet.twice, QStringList("Table T1 has two bills, " + ours.number + " and " + theirs.number + ". Cancel one in Orders."));
    EXPECT_EQ(counter.refused + counter.twice + tablet.refused, QStringList());
}

// T1 has a tea, T2 a coffee. One till leads them together while another, cut off from it, bills the coffee. In whatever order the two
// are heard of, the guests pay both once.
TEST_F(Evening, GuestsWhoWereMergedPayOnce)
{
    // How the coffee is billed offline: paid at once, printed only, printed and then paid, or as a
    // split bill.
    enum Way { Paid, Printed, PrintedThenPaid, Part };
    const auto billCoffee = [&](const QString &table, Way way) {
        const SeenTable seen = counter.seen(table).value();
        const BillContent content = paid(seen.order.unbilledLines());
        if (way == Part)
            return waitFor(counter.billing->partBill(counter.restaurant, counter.menu, seen, content, asha));
        const Bill bill = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, seen, way == Paid ? content : BillContent{.lines = content.lines}, asha, way != Paid));
        return way == PrintedThenPaid ? waitFor(counter.billing->settle(counter.restaurant, bill, {.payments = content.payments}, asha)) : bill;
    };
    const auto payTheRest = [&](const QString &table) {
        const auto seen = tablet.seen(table);
        if (!seen)
            return;
        const auto printed = seen->order.printed ? tablet.bill(seen->order.printed->billId) : std::nullopt;
        // A printed bill is paid as it is. If all lines are billed, the table is closed. Otherwise
        // what is left is billed together with the lines that linesToBill() takes from the printed
        // one.
        if (seen->order.canSettle())
            waitFor(tablet.billing->settle(tablet.restaurant, *printed, {.payments = {{"cash", printed->total}}}, asha));
        else if (seen->order.unbilledLines().isEmpty())
            change(tablet, table, closeTable);
        else
            waitFor(tablet.billing->billTable(tablet.restaurant, tablet.menu, *seen, paid(linesToBill(seen->order, printed)), asha, false));
    };
    const auto allBills = [&] {
        std::vector<Bill> bills;
        for (const DocRow &row : tablet.device.run([](Tx &tx) { return docsOfKind(tx, cafeId, "order"); }))
            bills.push_back(Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq).value());
        return bills;
    };
    // Grows from round to round, as the bills of earlier rounds stay and are summed up again each
    // time.
    qint64 expected = 0;
    for (int each = 0; each < 32; ++each) {
        // The 32 rounds are the four ways times three yes-or-no choices, read from the bits. Round
        // 13 is 1 + 4 + 8: printed, merged into the coffee's table, the merge heard of first, and
        // not all billed.
        const Way way = Way(each % 4);
        const bool intoCoffee = each & 4, isMergeFirst = each & 8, areAllBilled = each & 16;     // the last: on paper, where they sit together
        if (way == Printed && intoCoffee && !isMergeFirst && areAllBilled)
            continue;                        // two bills on paper for one coffee: somebody has to cancel one
        const std::string what = QStringLiteral("way %1, into the coffee %2, merge first %3, all billed %4").arg(way).arg(intoCoffee).arg(isMergeFirst).arg(areAllBilled).toStdString();
        // Each round has two tables of its own, so nothing that an earlier one left can be merged
        // or billed here. Main is the one that takes in the other.
        const QString tea = "A" + QString::number(each), coffee = "B" + QString::number(each), main = intoCoffee ? coffee : tea;
        counter.sendKot(tea, {::tea()});
        pass(each % 3 * 1000);               // also within one second
        counter.sendKot(coffee, {::coffee()});
        expected += totalOf({::tea()}) + totalOf({::coffee()});
        expectAgreement();
        for (BillingTill *till : {&counter, &tablet})
            till->wire.set(Wire::Cut);
        // Neither till knows of the other's deed: the counter bills the coffee alone, while the
        // tablet leads both tables together and may print one bill for tea and coffee.
        billCoffee(coffee, way);
        change(tablet, main, mergeTables, QStringList{intoCoffee ? tea : coffee});
        if (areAllBilled) {
            const SeenTable seen = tablet.seen(main).value();
            waitFor(tablet.billing->billTable(tablet.restaurant, tablet.menu, seen, {.lines = seen.order.unbilledLines()}, asha, true));
        }
        // The server hears of the merge and of the coffee's bill in the order that this round asks
        // for.
        for (BillingTill *till : isMergeFirst ? std::vector{&tablet, &counter} : std::vector{&counter, &tablet}) {
            till->wire.set(Wire::Whole);
            till->trySync();
        }
        expectAgreement();
        // One of the two names usually has no guests by now, and is passed over. Both are tried,
        // since the coffee may have stayed at its own table.
        payTheRest(tea);
        payTheRest(coffee);
        expectAgreement();
        // A printed bill may have lost its table in the merge. It is still owed, so it is paid
        // here before the money is counted.
        for (const Bill &bill : allBills())  // that stayed in Orders
            if (bill.status == BillStatus::Unpaid)
                waitFor(tablet.billing->settle(tablet.restaurant, bill, {.payments = {{"cash", bill.total}}}, asha));
        expectAgreement();
        EXPECT_FALSE(tablet.seen(tea) || tablet.seen(coffee)) << what;
        qint64 taken = 0;
        for (const Bill &bill : allBills())
            for (const Payment &payment : bill.moneyIn())
                taken += payment.amount;
        // Too much means that a dish was paid twice, too little that one was lost when the tables
        // were joined.
        EXPECT_EQ(taken, expected) << what;
    }
}
