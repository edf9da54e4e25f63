/*
 * Checks how the kitchen's tickets are built from running tables and counter bills, how taps move
 * their dishes from stage to stage, and which tickets ring or count as late. The fixture keeps
 * tables, bills and stages as plain fields and builds the tickets from them at each call. Tests
 * that write to a device's database must read the changed tables or stages back into these fields
 * before they look again. KitchenArrivals remembers what it was shown from one check to the next,
 * so the order of the checks is part of those tests. Ticket times are in seconds, while the
 * device's clock counts milliseconds.
 */
#include "features/kitchen/kitchen_bills.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/kitchen/kitchen_status.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/tables/running_tables.h"
#include "support/device.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {

BillLine line(const QString &id, const QString &name, double qty = 1)
{
    return {.id = id, .dishId = name, .name = name, .qty = qty, .price = 10000};
}

// Nothing is cached between calls of tickets(): change a field, call it again, and the result
// follows. References into an earlier list don't.
struct KitchenTest : testing::Test {
    Restaurant restaurant{.id = "R", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};
    Menu menu = Menu::empty();
    Floor floor;
    TableStates tables;
    QList<Bill> bills;
    JsonObject stages;

    QList<KitchenTicket> tickets(qint64 now = 1000) { return kitchenTickets({restaurant, menu, floor, tables, bills, stages, {}, now}); }
    // Bills made here share their token, number, business day and line ids; only the id and the
    // time tell them apart. Code that mixes up the lines of two bills will thus show.
    Bill takeaway(const QString &id, qint64 at)
    {
        return {.id = id, .number = "SR-7", .seriesLetter = "A", .seriesNo = 7, .type = OrderType::Takeaway, .businessDay = 20260101, .createdAt = at,
                .token = 4, .lines = {line("a", "Tea", 2), line("b", "Naan")}};
    }
};

}

TEST_F(KitchenTest, TicketsComeFromTablesAndTheCounter)
{
    // What was added straight to the bill has nothing to cook, so KOT 3 gives no ticket. T2 has
    // joined T1 and gives none of its own either.
    const Kot sent{.no = 2, .at = 500, .lines = {line("x", "Dosa")}}, added{.no = 3, .at = 600, .lines = {line("y", "Cola")}, .addedToBill = true};
    tables = {{"T1", RunningTable{{.no = 400, .kots = {sent, added}}}}, {"T2", JoinedTable{"T1"}}};
    Bill cancelled = takeaway("gone", 700);
    cancelled.status = BillStatus::Voided;
    // The first bill is one second older than twelve hours and drops out, as does the cancelled
    // one. That leaves the bill of 450 before the KOT of 500, the oldest first.
    bills = {takeaway("late", 1000 - 12 * 3600 - 1), takeaway("new", 450), cancelled};
    const auto all = tickets();
    ASSERT_EQ(all.size(), 2);
    EXPECT_EQ(all[0].billId, "new");
    EXPECT_EQ(all[0].heading, "T004");
    EXPECT_EQ(all[1].kotNo, 2);
    // Once the bill has KOT numbers, the first of them becomes the heading and the token moves to
    // the line below.
    bills[1].kotNos = {12, 13};
    EXPECT_EQ(tickets()[0].heading, "KOT 12");
    EXPECT_EQ(tickets()[0].subheading, "Token T004");
    EXPECT_EQ(tickets()[0].kotNo, 12) << "a reprint carries the number that the kitchen knows";
    bills[1].platform = BillPlatform{.id = "S", .name = "Swiggy", .orderNo = "42", .accountId = "swiggy"};
    EXPECT_EQ(tickets()[0].subheading, "Swiggy #42 · Token T004") << "its rider asks for that number";
    std::get<RunningTable>(tables["T1"]).order.note = "Nut allergy";
    EXPECT_EQ(tickets()[1].orderNote, "Nut allergy");
}

TEST_F(KitchenTest, QuickTapsNeverUndoEachOther)
{
    Device device{QUrl("http://127.0.0.1:9")};
    bills = {takeaway("B", 900)};
    const KitchenTicket seen = tickets().first();             // both taps come before the screen has the first one
    // Each tap sends just its own lines and the stage it saw them in. If it wrote the stages of
    // the whole ticket as seen, the second tap would put "a" back to queued.
    device.run([&](Tx &tx) {
        moveKitchenLines(tx, "R", seen, {"a"}, LineStatus::Queued, LineStatus::Cooking, {});
        moveKitchenLines(tx, "R", seen, {"b"}, LineStatus::Queued, LineStatus::Cooking, {});
        stages = boardNow(tx, "R", "kds");
    });
    EXPECT_EQ(tickets().first().linesAt(LineStatus::Cooking).size(), 2);
    device.run([&](Tx &tx) {
        // "a" is cooking by now, so a move that expects it to be queued changes nothing and
        // returns false. Marking the ticket ready names no stage to start from, and so takes both
        // lines along from where they are.
        EXPECT_FALSE(moveKitchenLines(tx, "R", seen, {"a"}, LineStatus::Queued, LineStatus::Ready, {})) << "it is no longer new";
        markTicketReady(tx, "R", seen, {});
        stages = boardNow(tx, "R", "kds");
    });
    EXPECT_TRUE(tickets().first().isReady());
}

TEST_F(KitchenTest, ATapFollowsGuestsWhoHaveJustMoved)
{
    Device device{QUrl("http://127.0.0.1:9")};
    // The command is queued and the tables are read back in one transaction, so tickets() sees its
    // effect at once.
    const auto change = [&](const QString &table, JsonObject operation) {
        device.run([&](Tx &tx) {
            queueTableCommand(tx, "R", table, std::move(operation), {});
            tables = runningTables(tx, "R");
        });
    };
    change("T1", {{"op", "kot"}, {"no", 1}, {"dy", 20260101}, {"items", jsonList(QList{line("a", "Tea")})}});
    const KitchenTicket seen = tickets().first();
    // This passes the ticket as it was first seen at T1, however far the guests have gone since.
    // The move must find the order and not the table.
    const auto cook = [&](LineStatus from, LineStatus to) {
        device.run([&](Tx &tx) {
            moveKitchenLines(tx, "R", seen, {"a"}, from, to, {});
            tables = runningTables(tx, "R");
        });
    };
    change("T1", {{"op", "move"}, {"to", "T5"}, {"ro", seen.order}});
    ASSERT_EQ(tickets().first().tableId, "T5");
    cook(LineStatus::Queued, LineStatus::Ready);
    EXPECT_TRUE(tickets().first().isReady());
    // One second later on the device's clock, which counts milliseconds.
    device.now += 1000;
    change("T6", {{"op", "kot"}, {"no", 2}, {"dy", 20260101}, {"items", jsonList(QList{line("b", "Naan")})}});
    // The order has now gone from T1 to T5 and on into the order of T6, while the tap still comes
    // from T1's ticket.
    change("T6", {{"op", "merge"}, {"with", {"T5"}}});
    cook(LineStatus::Ready, LineStatus::Queued);
    EXPECT_FALSE(tickets().first().isReady()) << "taken back while they join others";
}

// The cook takes a dish back while somebody chooses what goes out.
TEST_F(KitchenTest, OnlyWhatIsReadyIsServed)
{
    Device device{QUrl("http://127.0.0.1:9")};
    bills = {takeaway("B", 900)};
    // Runs a command on the ticket as it stands now, with the extra arguments between the ticket
    // and the actor. The actor is passed explicitly, because a function handed over as a value
    // loses its default arguments.
    const auto change = [&](auto command, auto... arguments) {
        device.run([&](Tx &tx) {
            command(tx, "R", tickets().first(), arguments..., Actor());
            stages = boardNow(tx, "R", "kds");
        });
    };
    change(markTicketReady);
    change(moveKitchenLines, QStringList{"a"}, LineStatus::Ready, LineStatus::Cooking);
    // Both lines are asked for, but "a" is back at cooking and must stay there. Just "b" is ready
    // and goes out.
    change(advanceKitchenLines, QStringList{"a", "b"}, LineStatus::Served);
    EXPECT_EQ(tickets().first().stageOf("a"), LineStatus::Cooking);
    EXPECT_EQ(tickets().first().stageOf("b"), LineStatus::Served);
}

// Two devices were cut off from each other, and both have billed one saved cart.
TEST_F(KitchenTest, WhatWasBilledTwiceIsCookedOnce)
{
    Device device{QUrl("http://127.0.0.1:9")};
    // The later bill stands first in the list, so the result can't come from the order of the
    // list.
    bills = {takeaway("second", 910), takeaway("first", 900)};
    for (Bill &bill : bills)
        bill.heldCartId = "cart";
    // This dish is on one bill alone, and must still be cooked under that bill.
    bills[0].lines << line("c", "Cola");
    // Writes bill, line and stage for each dish on the tickets, such as "first a 0", so that one
    // comparison shows both duplicates and gaps.
    const auto told = [&] {
        QStringList dishes;
        for (const KitchenTicket &ticket : tickets())
            for (const BillLine &line : ticket.lines)
                dishes << ticket.billId + ' ' + line.id + ' ' + QString::number(int(ticket.stageOf(line.id)));
        return dishes.join(", ").toStdString();
    };
    // The shared dishes appear once, under the bill that was made first. The later bill keeps only
    // what it has in addition.
    EXPECT_EQ(told(), "first a 0, first b 0, second c 0");
    device.run([&](Tx &tx) {
        moveKitchenLines(tx, "R", tickets().first(), {"a"}, LineStatus::Queued, LineStatus::Served, {});
        // This is done in both directions, since either bill may be the one that is cancelled. The
        // stages reached on one must be known to the other before that happens.
        goOnWithOther(tx, "R", bills[0], bills[1]);
        goOnWithOther(tx, "R", bills[1], bills[0]);
        stages = boardNow(tx, "R", "kds");
    });
    // With the first bill gone, its dishes pass to the second. "a" was served already and must not
    // come back as a dish to cook.
    bills[1].status = BillStatus::Voided;
    EXPECT_EQ(told(), "second a " + std::to_string(int(LineStatus::Served)) + ", second b 0, second c 0");
}

TEST_F(KitchenTest, ANewDayTakesNothingFromTheKitchen)
{
    Device device{QUrl("http://127.0.0.1:9")};
    const qint64 now = device.now / 1000;
    device.run([&](Tx &tx) {
        // Fifteen minutes old, thirteen hours old, and a minute ahead of this device. A bill from
        // a device whose clock runs fast must not be hidden from the kitchen.
        for (const Bill &bill : {takeaway("last night", now - 900), takeaway("long ago", now - 13 * 3600), takeaway("fast clock", now + 60)})
            storeBill(tx, "R", bill.id, bill.toData(), 0);
    });
    const auto inHand = kitchenBillsProvider(device.providers, "R");
    // The provider gets its value later, through the event loop, so reading it before it is ready
    // would be too early.
    ASSERT_TRUE(spinUntil([&] { return inHand->isReady(); }));
    QStringList ids;
    for (const Bill &bill : inHand->value())
        ids << bill.id;
    // Sorted because the order in which the bills arrive isn't what is tested.
    ids.sort();
    EXPECT_EQ(ids, (QStringList{"fast clock", "last night"}));
}

TEST_F(KitchenTest, LastNightsDishesAreGoneInTheMorning)
{
    const qint64 midnight = QDateTime(QDate(2026, 1, 2), QTime(0, 0)).toSecsSinceEpoch();
    // Sold at 3:30 in the morning, but on the business day before. At 4:10 it is forty minutes old
    // and stays; by 8:00 it is gone, although it is well under twelve hours old.
    bills = {takeaway("supper", midnight + 3 * 3600 + 1800)};
    EXPECT_EQ(tickets(midnight + 4 * 3600 + 600).size(), 1) << "the new day has just begun";
    EXPECT_EQ(tickets(midnight + 8 * 3600).size(), 0);
    // The same bill at the same hour stays once it belongs to the new business day, so its age
    // alone didn't remove it.
    bills[0].businessDay = 20260102;
    EXPECT_EQ(tickets(midnight + 8 * 3600).size(), 1);
}

TEST_F(KitchenTest, TheFirstKotOfADayIsNotLastNights)
{
    // KOT numbers begin again with each day. Supper at 3:50 and breakfast at 4:10 both carry KOT
    // 1, and at 4:15 both must still have a ticket of their own.
    const qint64 dayBegins = QDateTime(QDate(2026, 1, 2), QTime(4, 0)).toSecsSinceEpoch();
    bills = {takeaway("supper", dayBegins - 600), takeaway("breakfast", dayBegins + 600)};
    bills[1].businessDay = 20260102;
    for (Bill &bill : bills)
        for (BillLine &line : bill.lines)
            line.kotNo = 1;
    EXPECT_EQ(tickets(dayBegins + 900).size(), 2);
}

TEST_F(KitchenTest, OnlyWhatIsNewRingsTheBell)
{
    KitchenArrivals arrivals;
    bills = {takeaway("B", 900)};
    // The first check only learns what is there. A screen that has just been opened doesn't ring
    // for old tickets.
    EXPECT_EQ(arrivals.check(tickets(), "all"), 0);
    bills << takeaway("C", 950);
    EXPECT_EQ(arrivals.check(tickets(), "all"), 1);
    bills << takeaway("D", 960);
    stages["D"] = JsonObject{{"ks", JsonObject{{"a", 1}, {"b", 1}}}};
    EXPECT_EQ(arrivals.check(tickets(), "all"), 0) << "it is ready when this screen hears of it";
    bills.removeLast();
    // A change of station drops what was remembered, so that going back to "all" is a first check
    // again, and is silent.
    EXPECT_EQ(arrivals.check({}, "tandoor"), 0);
    EXPECT_EQ(arrivals.check(tickets(), "all"), 0) << "another station begins anew";
    EXPECT_EQ(allDay(tickets()).first().name, "Tea");
    // At 2250 the two bills are 1350 and 1300 seconds old, and both count as late.
    EXPECT_EQ(kitchenStats(tickets(950 + 1300), 950 + 1300).late, 2);
}

TEST_F(KitchenTest, WhoDoesNotSeeTheTicketsHearsTheSameNews)
{
    // One follows the finished tickets, the other gets only the bills it asks for. Both must ring
    // equally often, which lets a device without a kitchen screen skip building tickets from old
    // bills.
    KitchenArrivals seeing, selling;
    BillList sold;
    const auto news = [&](const QString &watched = "all") {
        const qsizetype all = seeing.check(tickets(), watched);
        // The bills must be picked before the check, which then learns from the tickets made of
        // them. The first number returned is what rings, the second how many bills had to be
        // looked at.
        const BillList some = selling.unheard(sold, watched);
        EXPECT_EQ(selling.check(kitchenTickets({restaurant, menu, floor, tables, some, stages, {}, 1000}), watched), all);
        return std::pair(all, some.size());
    };
    const auto sell = [&](const Bill &bill) {
        bills << bill;
        // The new list takes over the shared pointers of the old one, so bills sold earlier stay
        // the same objects.
        sold = BillList(sold.shared() + QList{std::make_shared<const Bill>(bill)});
    };
    using News = std::pair<qsizetype, qsizetype>;            // tickets that ring, bills that were looked at
    sell(takeaway("A", 900));
    EXPECT_EQ(news(), News(0, 1));
    sell(takeaway("B", 910));
    EXPECT_EQ(news(), News(1, 1));
    EXPECT_EQ(news(), News(0, 0));
    // A bill eaten at the table gives no ticket here, but it has to be looked at once to know
    // that.
    Bill eaten = takeaway("C", 920);
    eaten.type = OrderType::DineIn;
    sell(eaten);
    EXPECT_EQ(news(), News(0, 1));
    // The bill itself is unchanged and was looked at before. Its new stage entry must still bring
    // it up again, or this news would be missed.
    stages["C"] = JsonObject{{"at", 930'000}};
    EXPECT_EQ(news(), News(1, 1)) << "its guests take it along after all";
    EXPECT_EQ(news("tandoor"), News(0, 3));
    sell(takeaway("D", 940));
    EXPECT_EQ(news("tandoor"), News(1, 2));
    // Forgetting leads to a second look at the four bills, but not to a second ring.
    selling.beginDay();
    EXPECT_EQ(news("tandoor"), News(0, 4)) << "a new day";
}

TEST_F(KitchenTest, TheRiderShowsOnTheTicket)
{
    const Actor om{"U1", "Om"};
    // Times are in seconds, and "k" tells since when the food has been ready: 2000 − 1000 is 16
    // minutes and 40 seconds, cut to 16m. A wait of 100 hours is shown as 99h 00m at most. While
    // the status is still waiting, a rider already named isn't shown. Once picked up, the waiting
    // time goes away.
    struct { Delivery delivery; const char *text; } cases[] = {
        {{.status = DeliveryStatus::Waiting, .rider = om}, "Delivery · no rider yet"},
        {{.status = DeliveryStatus::Waiting, .times = {{"k", 1000}}}, "Delivery · no rider yet · ready 16m, not picked up"},
        {{.status = DeliveryStatus::Assigned, .rider = om, .times = {{"k", 2000 - 6000 * 60}}}, "Delivery · Om · ready 99h 00m, not picked up"},
        {{.status = DeliveryStatus::PickedUp, .rider = om, .times = {{"k", 1000}}}, "Delivery · Om · picked up"},
        {{.status = DeliveryStatus::Delivered, .rider = om}, "Delivery · Om"},
        {{.status = DeliveryStatus::Cancelled, .rider = om}, ""},
    };
    for (const auto &c : cases)
        EXPECT_EQ(kitchenDeliveryText(c.delivery, 2000), c.text);
}

TEST_F(KitchenTest, GuestsWhoMoveJoinOthersOrPayAreNotNews)
{
    // The lines keep their ids through all that follows, while table, order and bill change around
    // them.
    const Kot first{.no = 2, .at = 500, .lines = {line("x", "Dosa"), line("y", "Idli")}}, other{.no = 3, .at = 600, .lines = {line("z", "Naan")}};
    KitchenArrivals arrivals;
    tables = {{"T1", RunningTable{{.no = 400, .kots = {first}}}}, {"T2", RunningTable{{.no = 450, .kots = {other}}}}};
    EXPECT_EQ(arrivals.check(tickets(), "all"), 0);
    tables = {{"T5", RunningTable{{.no = 400, .kots = {first}}}}, {"T2", RunningTable{{.no = 450, .kots = {other}}}}};
    EXPECT_EQ(arrivals.check(tickets(), "all"), 0) << "moved";
    tables = {{"T5", RunningTable{{.no = 400, .kots = {first, other}, .joined = {"T2"}}}}, {"T2", JoinedTable{"T5"}}};
    EXPECT_EQ(arrivals.check(tickets(), "all"), 0) << "merged";
    RunOrder &order = std::get<RunningTable>(tables["T5"]).order;
    order.kots << Kot{.no = 4, .at = 700, .lines = {line("w", "Dosa")}};
    // A new KOT on the merged order does ring, so the silence before wasn't deafness.
    EXPECT_EQ(arrivals.check(tickets(), "all"), 1);
    Bill bill = takeaway("paid", 990);
    bill.tableId = "T5";
    bill.lines = first.lines;
    // Paying hands the stages of the order over to the bill. The order is a reference into the
    // tables, so this must be done before they are cleared.
    stages["paid"] = stillToCook(order, nullptr, bill);
    tables.clear();
    // For a moment the guests are in neither list. What was heard must outlast this gap, or the
    // bill would ring as new.
    EXPECT_EQ(arrivals.check(tickets(), "all"), 0);
    bills = {bill};                          // is read a moment after the tables
    EXPECT_EQ(tickets().size(), 1);
    EXPECT_EQ(arrivals.check(tickets(), "all"), 0) << "paid";
}

// Its waiter had no signal, and went to the kitchen.
TEST_F(KitchenTest, WhatComesLateMayHaveBeenTold)
{
    // One number serves as table, order and KOT, so a label such as "T3" says which ticket is
    // meant.
    const auto at = [this](qint64 order, qint64 sent) {
        const QString table = "T" + QString::number(order);
        tables[table] = RunningTable{{.no = order, .kots = {{.no = order, .at = sent, .lines = {line("line" + table, "Dosa")}}}}};
    };
    KitchenArrivals arrivals;
    // Lets the arrivals see the tickets at a given time, then names those marked late. The tickets
    // themselves are still built for the time 1000, so just the arrivals notice the time passing.
    const auto late = [&](qint64 since, qint64 now) {
        arrivals.check(tickets(), "all", {.since = since, .now = now, .atOnce = 5});
        QStringList labels;
        for (const KitchenTicket &ticket : tickets())
            if (arrivals.isLate(ticket))
                labels << ticket.label;
        return labels.join(' ').toStdString();
    };
    at(1, 400);
    EXPECT_EQ(late(0, 1000), "") << "it was there when this screen began";
    // Heard two seconds after it was sent, which is within the five that count as at once. T3
    // takes 25 seconds and is late.
    at(2, 1001);
    EXPECT_EQ(late(0, 1003), "");
    at(3, 1005);
    EXPECT_EQ(late(0, 1030), "T3");
    // Both move to other tables: T2 becomes T9 and stays on time, T3 becomes T8 and stays late.
    tables["T9"] = tables.take("T2");
    tables["T8"] = tables.take("T3");
    EXPECT_EQ(late(0, 1040), "T8") << "guests who move aren't late";
    bills = {takeaway("was a saved cart", 1050)};
    stages["was a saved cart"] = JsonObject{{"at", 600'000}, {"ks", {{"a", lineStatusCode(LineStatus::Cooking)}}}};
    EXPECT_EQ(late(0, 1050), "T8") << "what was added when it was billed";
    // Eleven seconds is more than five, but the KOT was sent before 1060, when this screen got its
    // connection back. The delay may be the screen's own, so nothing is marked.
    at(4, 1050);
    EXPECT_EQ(late(1060, 1061), "T8") << "this screen itself was cut off";
}
