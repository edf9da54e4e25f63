/*
 * Plays a table through its life on a till: KOTs are sent, a bill is printed, split, edited,
 * cancelled or paid, and the table becomes free again. The fixture sends orders and bills them by
 * way of a snapshot of the table, as a screen would hold it, so a test can act on an old snapshot
 * while another device has moved on. What is still due, what the kitchen is to cook and which
 * customer the table has must then agree with the bills. Most checks compare totals, with a tea at
 * 1500 and a coffee at 2000 paise.
 */
#include "features/selling/table_bills.h"
#include "core/db/server_clock.h"
#include "features/billing/billing_test.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/money/money_commands.h"
#include "features/orders/boards.h"
#include "features/orders/bill_documents.h"
#include "features/printing/print_jobs.h"
#include "features/selling/kitchen_slips.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_commands.h"
#include "features/tables/table_progress.h"

namespace {

struct TableBills : BillingTest {
    // As the screen of a table shows it now.
    SeenTable seen(const QString &id = "T1")
    {
        // A snapshot: commands that come later don't change it, so a test that keeps one plays a
        // till whose screen is out of date.
        const auto table = runningTables(tx, rid).value(id);
        return {.id = id, .name = "Table 1", .order = std::get<RunningTable>(table).order};
    }
    bool isFree(const QString &id = "T1") { return !runningTables(tx, rid).contains(id); }
    qint64 order(const QList<BillLine> &lines, const KotOptions &options = {})
    {
        // Every KOT comes a second after the one before, so no two of them have the same time.
        now += 1000;
        return sendKot(tx, desk(), "T1", lines, options).no;
    }
    // With true at the end the bill is only printed and stays unpaid. It takes the table's own
    // customer, so printing again doesn't lose who sits there.
    Bill print(const SeenTable &table) { return billTable(tx, desk(), menu, table, {.lines = table.order.unbilledLines(), .customer = table.order.customer}, true); }
    Bill pay(const SeenTable &table, const QList<BillLine> &lines)
    {
        // The cash is worked out from the same lines, so these bills are paid in full and leave
        // nothing owed.
        return billTable(tx, desk(), menu, table, {.lines = lines, .payments = {{"cash", totalOf(lines)}}}, false);
    }
    Bill payPart(const SeenTable &table, const QList<BillLine> &lines)
    {
        return partBill(tx, desk(), menu, table, {.lines = lines, .payments = {{"cash", totalOf(lines)}}});
    }
    void takeOneOff(const SeenTable &table, qsizetype place)
    {
        // The place counts among the lines still to be billed. The line is cancelled under its own
        // KOT number, as that is how cancelItems is given its lines.
        BillLine line = table.order.unbilledLines()[place];
        line.qty = 1;
        cancelItems(tx, rid, table, {{line.kotNo, {line}}}, {}, om);
    }
    JsonObject lastCommand() { return parseJsonObject(pendingChangesOf(tx, rid, {"order"}).back().data); }
};

}

TEST_F(TableBills, KotsAndSavedItemsGetIdsOfTheirOwn)
{
    EXPECT_EQ(order({tea(2)}, {.direct = true, .takeaway = true, .note = " hot "}), 1);
    EXPECT_EQ(lastCommand().at("fl"), 1);
    EXPECT_EQ(lastCommand().at("nt"), "hot");
    EXPECT_EQ(order({tea()}), 2);
    const QList<Kot> kots = seen().order.kots;
    EXPECT_EQ(kots[0].lines[0].kotNo, 1);
    EXPECT_EQ(kots[0].lines[0].id.size(), 6);
    // Both teas come from the same helper with the same line id. At the table they need ids of
    // their own, or a command for one would hit the other.
    EXPECT_NE(kots[0].lines[0].id, kots[1].lines[0].id);

    holdItems(tx, desk(), "T1", {coffee(1, "L2", 7)}, "");
    const HeldItems held = seen().order.held.value(0);
    EXPECT_EQ(held.lines.value(0).kotNo, 7);
    // Passing the id of the saved items takes them off the list as they are sent; otherwise they
    // would be at the table twice.
    order(held.lines, {.fromHeld = held.hid});
    EXPECT_EQ(seen().order.held.size(), 0);
    EXPECT_EQ(refusalOf([&] { order({}); }), "Add at least one item.");
}

TEST_F(TableBills, ATableIsPrintedAgainAsTheSameBillAndThenPaid)
{
    order({tea(2)});
    const Bill printed = print(seen());
    EXPECT_EQ(printed.status, BillStatus::Unpaid);
    EXPECT_EQ(printed.token, std::nullopt);
    EXPECT_EQ(printed.servedBy, om);
    order({coffee()});
    const Bill again = print(seen());
    // Printing again keeps the id and the number and only brings the content up to date: 2 × 1500
    // for the teas plus 2000 for the coffee.
    EXPECT_EQ(std::pair(again.id, again.number), std::pair(printed.id, printed.number));
    EXPECT_EQ(again.total, 5000);
    EXPECT_EQ(again.kotNos, (QList<qint64>{1, 2}));
    EXPECT_DOUBLE_EQ(item("milk").qty, 99.65);

    // Taken before the third KOT and before the payment, so it still shows the printed bill as
    // open. That is why paying from it is refused below, while a fresh look at the table goes
    // through.
    const SeenTable table = seen();
    order({tea()});   // while the guests pay
    settleBill(tx, desk(), again, {.payments = {{"upi", 5000}}});
    EXPECT_EQ(seen().order.kotNos(), QList<qint64>{3}) << "what came after the bill is still to be billed";
    EXPECT_EQ(refusalOf([&] { pay(table, table.order.unbilledLines()); }),
              "A bill was printed or split for this table on another device. Open the bill again.");
    pay(seen(), seen().order.unbilledLines());
    EXPECT_TRUE(isFree());
}

TEST_F(TableBills, GuestsWhoMovedAfterTheirBillWasPrintedFreeTheirNewTable)
{
    order({tea()});
    const Bill printed = print(seen());
    // The bill was printed at T1 and still names it when the guests move. Editing and paying go by
    // the order and not by that old name, so it is T2 that becomes free.
    queueTableCommand(tx, rid, "T1", {{"op", "move"}, {"to", "T2"}, {"ro", seen().order.no}}, om);
    ASSERT_TRUE(isFree("T1") && !isFree("T2"));
    const Bill edited = editBill(tx, desk(), menu, printed, {.lines = printed.lines + QList{coffee()}, .type = OrderType::DineIn}, true);
    EXPECT_EQ(edited.tableId, "T2") << "where the coffee is brought";
    settleBill(tx, desk(), edited, {.payments = {{"cash", 3500}}});
    EXPECT_TRUE(isFree("T2"));
}

// The kitchen has its part of the KOT; the bar's printer is off, and will print the new table.
TEST_F(TableBills, GuestsWhoMoveAreToldToWhoeverHasAPartOfTheirKot)
{
    const qint64 no = order({tea(), coffee()});
    // The stored job carries only the tea, although its KOT has a coffee as well. The slip about
    // the move has to be limited to what this job contained.
    const JsonObject job{{"t", "k"}, {"to", "kitchen"}, {"at", stampNow(tx)}, {"s", "d"}, {"p", kotJobPayload({.no = no, .lines = {tea()}}, "T1")}};
    putDoc(tx, rid, "pj", "J1", writeJson(job), {.seq = 1});
    const QList<KotSlip> slips = movedSlips(tx, rid, {.at = clock.seconds(), .table = "T1"}, seen().order, "T1", "T9");
    ASSERT_EQ(slips.size(), 1);
    EXPECT_EQ(slips[0].lines.size(), 1);
    EXPECT_EQ(slips[0].lines[0].name, "Tea");
}

TEST_F(TableBills, ATableFollowsWhatIsDoneWithItsPrintedBill)
{
    order({tea()});
    const Bill printed = print(seen());
    order({coffee()});
    editBill(tx, desk(), menu, printed, {.lines = {tea(3)}, .type = OrderType::DineIn});
    EXPECT_EQ(seen().order.printed->total, 4500);
    // The edited bill counts with its new 3 × 1500 = 4500, and the coffee sent after it adds 2000.
    EXPECT_EQ(seen().order.currentTotal({}), 6500) << "with what came after the bill";
    const SeenTable table = seen();
    // The bill that the person saw is passed along with 1500, but it stands at 4500 by now, so the
    // payment must not go through.
    EXPECT_EQ(refusalOf([&] { billTable(tx, desk(), menu, table, {.lines = printed.lines, .payments = {{"cash", 1500}}}, false, printed); }),
              "This bill was changed meanwhile, and has another total.");
    cancelBill(tx, desk(), printed, {}, "wrong table");
    ASSERT_FALSE(isFree()) << "the guests still sit there";
    // The cancelled bill gives back the one tea that was ordered, not the three it was edited to:
    // 1500 + 2000 = 3500. Its number isn't used again.
    const Bill next = pay(seen(), seen().order.unbilledLines());
    EXPECT_EQ(std::pair(next.number, next.total), std::pair(QString("INV-002"), 3500LL));
    EXPECT_TRUE(isFree());
}

// "Udhar" would go to the person on the bill.
TEST_F(TableBills, ABillForSomebodyElseIsMadeAgainBeforeItIsPaid)
{
    const BillCustomer aarav{.id = "C1", .name = "Aarav"}, abhijit{.id = "C2", .name = "Abhijit"};
    const auto setCustomer = [&](const BillCustomer &customer) {
        // The order's number goes along, so the note is meant for the guests who sit there now.
        queueTableCommand(tx, rid, "T1", {{"op", "note"}, {"cu", customer.toJson()}, {"ro", seen().order.no}}, om);
    };
    order({tea()});
    setCustomer(aarav);
    EXPECT_EQ(print(seen()).customer, aarav);
    EXPECT_TRUE(seen().order.canSettle());
    setCustomer(abhijit);
    // Settling needs the same customer on the table and on the printed bill. Changing either one
    // alone closes that way until the bill is made again.
    EXPECT_FALSE(seen().order.canSettle());
    EXPECT_EQ(print(seen()).customer, abhijit);
    EXPECT_TRUE(seen().order.canSettle());

    // The customer also passes from the bill to the table, not only the other way, and so the two
    // agree at once.
    billTable(tx, desk(), menu, seen(), {.lines = seen().order.unbilledLines(), .customer = aarav}, true);
    EXPECT_EQ(seen().order.customer, aarav) << "who was chosen on the bill is the table's";
    EXPECT_TRUE(seen().order.canSettle());

    queueTableCommand(tx, rid, "T1", {{"op", "note"}, {"cu", Json()}, {"ro", seen().order.no}}, om);
    EXPECT_FALSE(seen().order.canSettle()) << "the bill is still Aarav's";
    const Bill anew = print(seen());
    EXPECT_FALSE(anew.customer);
    EXPECT_TRUE(seen().order.canSettle());

    editBill(tx, desk(), menu, anew, {.lines = anew.lines, .type = anew.type, .customer = abhijit});
    EXPECT_EQ(seen().order.customer, abhijit) << "who was put on the printed bill is the table's, too";
    const Bill without = billTable(tx, desk(), menu, seen(), {.lines = seen().order.unbilledLines()}, true);
    EXPECT_FALSE(without.customer) << "taken off while billing";
    EXPECT_FALSE(seen().order.customer);
}

TEST_F(TableBills, ATableWhoseBillWasCancelledIsRunning)
{
    order({tea()});
    const Bill printed = print(seen());
    const DiningTable table{.id = "T1", .name = "T1", .sectionId = {}};
    // Goes by the filter of the tables screen, which has to move the table from billed back to
    // running once its bill is cancelled.
    const auto isBilled = [&] { return passes(table, runningTables(tx, rid), TableFilter::Billed, true); };
    EXPECT_TRUE(isBilled());
    cancelBill(tx, desk(), printed, {}, "wrong dish");
    EXPECT_FALSE(isBilled());
    EXPECT_TRUE(passes(table, runningTables(tx, rid), TableFilter::Running, true));
}

TEST_F(TableBills, ATableThatIsPaidElsewhereIsNotPaidAgain)
{
    order({tea()});
    const Bill printed = print(seen());
    order({coffee()});
    // Stores the bill as paid without touching the table, which so still looks unpaid here. The
    // payment is entered in the books separately, as settling the bill would have done.
    putBill(tx, rid, printed.settledWith({{"cash", 1500}}, now / 1000, {}, {}));   // on a device whose change of the table is still to come
    recordPayment(tx, rid, {{"cash", 1500}}, entryOf(printed, "Bill"));
    const SeenTable table = seen();
    EXPECT_EQ(refusalOf([&] { pay(table, table.order.unbilledLines()); }),
              "Bill INV-001 for this table is already paid. Settle the table to free it; anything sent after that bill stays on the table to bill.");
    // Only the coffee isn't on the paid bill, so it can be billed alone. After that everything at
    // the table is paid and it becomes free, and the old snapshot is refused with another reason.
    const Bill rest = pay(table, {table.order.unbilledLines().last()});
    EXPECT_EQ(rest.number, "INV-002");
    EXPECT_TRUE(isFree());
    EXPECT_EQ(refusalOf([&] { pay(table, table.order.unbilledLines()); }),
              "This table was billed, cancelled or moved on another device. Open it again from Tables.");
}

TEST_F(TableBills, TheLastPartBillFreesTheTable)
{
    order({tea(2), coffee()});
    holdItems(tx, desk(), "T1", {tea()}, "");
    QList<BillLine> lines = seen().order.unbilledLines();
    lines[0].qty = 1.5;
    EXPECT_TRUE(payPart(seen(), {lines[0]}).partBill);
    // 2 − 1.5 − 0.4996 leaves 0.0004 of a tea. Such a rest has to count as nothing, or the table
    // would stay open for it.
    lines[0].qty = 0.4996;   // what is left is less than can be ordered
    payPart(seen(), lines);
    ASSERT_FALSE(isFree()) << "items are saved for later";
    EXPECT_EQ(seen().order.unbilledLines().size(), 0);
    // The saved tea was the one thing that kept the table. Sent and then billed, it lets the last
    // part bill free it.
    order({tea()}, {.fromHeld = seen().order.held[0].hid});
    payPart(seen(), seen().order.unbilledLines());
    EXPECT_TRUE(isFree());
}

TEST_F(TableBills, TheDishesOfACancelledPartAreDueAgainAndPaidOnce)
{
    order({tea(3), coffee()});
    const QList<BillLine> lines = seen().order.unbilledLines();
    BillLine one = lines[0];
    one.qty = 1;
    const Bill part = payPart(seen(), {one});
    const SeenTable before = seen();
    EXPECT_EQ(before.order.unbilledLines()[0].qty, 2);
    cancelBill(tx, desk(), part, {}, "wrong guest");
    // The second cancel has to change nothing, or the tea would be due twice. The comparison below
    // is with the whole list of lines as it was before the split.
    cancelBill(tx, desk(), part, {}, "pressed twice");
    EXPECT_EQ(seen().order.unbilledLines(), lines);
    EXPECT_TRUE(seen().order.parts.isEmpty());
    // The old snapshot still shows one tea as paid. Paying from it would leave that tea out, so it
    // is refused.
    EXPECT_EQ(refusalOf([&] { pay(before, before.order.unbilledLines()); }),
              "A bill was printed or split for this table on another device. Open the bill again.");
    payPart(seen(), {one});
    pay(seen(), seen().order.unbilledLines());
    EXPECT_TRUE(isFree());
    EXPECT_EQ(mistakesInBooks(tx, rid), "");
}

TEST_F(TableBills, WhatAnEditTakesOffAPartIsDueAgain)
{
    order({tea(3), coffee()});
    QList<BillLine> lines = seen().order.unbilledLines();
    lines[0].qty = 2;
    const Bill part = payPart(seen(), lines);
    lines[0].qty = 1;
    // The part had two teas and the coffee and keeps one tea. Of the three teas ordered 3 − 1 = 2
    // are due again, and so is the coffee.
    editBill(tx, desk(), menu, part, {.lines = {lines[0]}, .payments = {{"cash", 1500}}});
    const QList<BillLine> due = seen().order.unbilledLines();
    ASSERT_EQ(due.size(), 2);
    EXPECT_EQ(std::pair(due[0].qty, due[1].qty), std::pair(2.0, 1.0));
    pay(seen(), due);
    EXPECT_TRUE(isFree());
}

// Guests pay while a dessert is still to be made, whatever their bill and however their table is freed: it stays with the kitchen until somebody
// has brought it.
TEST_F(TableBills, WhoPaysBeforeTheFoodIsCookedGetsIt)
{
    const auto inKitchen = [&] {
        QList<KitchenTicket> tickets = ticketsNow(tx, desk(), menu);
        // A ticket leaves this list only when all its lines are served, so one that is ready but
        // still has to be brought counts as being in the kitchen.
        tickets.removeIf([](const KitchenTicket &ticket) { return ticket.linesAt(LineStatus::Served).size() == ticket.lines.size(); });
        return tickets;
    };
    const auto cook = [&](const KitchenTicket &ticket) { markTicketReady(tx, rid, ticket, om); };
    enum Way { Paid, Settled, InParts, Closed, Cancelled };
    // The ways share one table and one kitchen. Each round therefore has to end with T1 free and
    // no ticket left, or the next one would count too many.
    for (const Way way : {Paid, Settled, InParts, Closed, Cancelled}) {
        order({tea()});
        cook(inKitchen().value(0));
        order({coffee(2)}, {.takeaway = true, .note = "no sugar"});
        const SeenTable table = seen();
        // The first line is the tea, which is ready, and the second the coffee, which isn't. The
        // ways that don't bill the table as a whole pay for the coffee first and then differ in
        // how the tea is dealt with.
        const QList<BillLine> lines = table.order.unbilledLines();
        if (way == Paid)
            pay(table, lines);
        else if (way == Settled)
            settleBill(tx, desk(), print(table), {.payments = {{"cash", totalOf(lines)}}});
        else
            payPart(table, {lines[1]});
        if (way == InParts)
            payPart(seen(), {lines[0]});
        else if (way == Closed) {            // somewhere else
            // The table is closed under another name than the one it was ordered at, and the
            // ticket must go by the new one.
            queueTableCommand(tx, rid, "T1", {{"op", "move"}, {"to", "T2"}, {"ro", seen().order.no}}, om);
            closeTable(tx, rid, {"T2", "Table 2", seen("T2").order}, om);
            ASSERT_TRUE(isFree("T2"));
        }
        else if (way == Cancelled)
            cancelTable(tx, rid, seen(), {}, om);
        ASSERT_TRUE(isFree());
        const QList<KitchenTicket> left = inKitchen();
        ASSERT_EQ(left.size(), 1) << way;
        EXPECT_EQ(left[0].label, way == Closed ? "Table 2 · Paid" : "Table 1 · Paid");
        EXPECT_EQ(left[0].lines.size(), 1) << "the tea is ready";
        EXPECT_EQ(std::pair(left[0].kotNo, left[0].note), std::pair(table.order.kots[1].no, table.order.kots[1].note));
        EXPECT_TRUE(left[0].takeaway);
        cook(left[0]);
        ASSERT_EQ(inKitchen().size(), 1) << "somebody has to bring it";
        EXPECT_TRUE(inKitchen()[0].isReady());
        // Being ready isn't enough for the ticket to go; it takes this step to Served, which also
        // empties the kitchen for the next round.
        advanceKitchenLines(tx, rid, left[0], {left[0].lines[0].id}, LineStatus::Served, om);
        EXPECT_EQ(inKitchen().size(), 0);
    }
}

// One friend has a tea, the other two and a coffee. All have paid and wait, and then one of the bills changes.
TEST_F(TableBills, TheKitchenGoesOnWithWhatAFriendHasPaid)
{
    const auto change = [&](const Bill &bill) {
        QList<BillLine> less = bill.lines;
        less[0].qty = 1;
        editBill(tx, desk(), menu, bill, {.lines = less, .payments = {{"cash", totalOf(less)}}}, true);
    };
    const auto cancel = [&](const Bill &bill) { cancelBill(tx, desk(), bill, {}, "wrong"); };
    const struct {
        bool isFirst;
        std::function<void(const Bill &)> change;
        const char *left;
    } cases[]{{true, cancel, "2 Tea, 1 Coffee"}, {false, cancel, "1 Tea"}, {false, change, "2 Tea, 1 Coffee"}};
    // The first bill has one tea, the last two teas and the coffee. Cancelling the first leaves 2
    // and 1, cancelling the last leaves 1 tea, and lowering the last to one tea leaves 1 + 1 teas
    // and the coffee.
    for (const auto &[isFirst, change, left] : cases) {
        order({tea(3), coffee()});
        const SeenTable table = seen();
        QList<BillLine> lines = table.order.unbilledLines();
        lines[0].qty = 1;
        const Bill first = payPart(table, {lines[0]}), last = pay(seen(), seen().order.unbilledLines());
        change(isFirst ? first : last);
        QStringList dishes;
        // Only tickets of this round's order count, because those of the earlier rounds are still
        // in the kitchen.
        for (const KitchenTicket &ticket : ticketsNow(tx, desk(), menu))
            for (const BillLine &line : ticket.order == table.order.no ? ticket.linesAt(LineStatus::Queued) : QList<BillLine>())
                dishes << kitchenQty(line) + ' ' + line.name;
        EXPECT_EQ(dishes.join(", "), left);
    }
}

TEST_F(TableBills, WhatIsAddedOnABillIsCookedAndWhatIsTakenOffIsNot)
{
    order({tea(2), coffee()});
    const SeenTable table = seen();
    QList<BillLine> lines = table.order.unbilledLines();
    // The new line has no KOT yet. Printing sends it as KOT 2, and the coffee it replaces is
    // dropped from the order.
    lines[1] = tea(3, "A1");                 // in place of the coffee
    const Bill printed = billTable(tx, desk(), menu, table, {.lines = lines}, true);
    EXPECT_EQ(printed.kotNos, (QList<qint64>{1, 2}));
    cancelBill(tx, desk(), printed, {}, "wrong discount");
    // 2 + 3 teas at 1500 make 7500. The coffee doesn't come back with the cancelled bill, and the
    // added teas don't go with it.
    EXPECT_EQ(totalOf(seen().order.unbilledLines()), 7500) << "five teas are due again";

    const Bill paid = pay(seen(), seen().order.unbilledLines() + QList{coffee(1, "A2")});
    EXPECT_EQ(paid.kotNos, (QList<qint64>{1, 2, 3}));
    EXPECT_TRUE(isFree());
    // The table is free and can't hold these dishes any longer, so the kitchen's board has to have
    // them under the id of the bill.
    EXPECT_EQ(wholeAt(boardDocNow(tx, rid, "kds", paid.id), "o").has_value(), true) << "the kitchen makes them";
}

// The kitchen is told by a slip, and its screen has to say the same.
TEST_F(TableBills, LessOnAPrintedBillIsLessToCook)
{
    const auto toCook = [&] {
        QStringList dishes;
        for (const KitchenTicket &ticket : ticketsNow(tx, desk(), menu))
            for (const BillLine &line : ticket.linesAt(LineStatus::Queued))
                dishes << kitchenQty(line) + ' ' + line.name;
        return dishes.join(", ").toStdString();
    };
    const auto printed = [&](double teas) {
        // Begins with the lines of the bill as they stand, so a call changes the number of teas
        // and nothing else.
        QList<BillLine> lines = linesToBill(seen().order, {});
        lines[0].qty = teas;
        return lines;
    };
    order({tea(5), coffee()});
    const Bill first = billTable(tx, desk(), menu, seen(), {.lines = printed(5)}, true);
    // Hands over the first bill as the one on the screen, so this is a correction of it from five
    // teas to three and not another bill.
    const Bill second = billTable(tx, desk(), menu, seen(), {.lines = printed(3)}, true, first);
    EXPECT_EQ(toCook(), "3 Tea, 1 Coffee");
    const Bill third = editBill(tx, desk(), menu, second, {.lines = {second.lines[0]}}, true);
    EXPECT_EQ(toCook(), "3 Tea");
    BillContent fewer{.lines = third.lines};
    fewer.lines[0].qty = 2;
    // The last argument decides whether the kitchen hears of the edit. Here it doesn't, so the
    // bill has two teas while the kitchen goes on with three.
    const Bill corrected = editBill(tx, desk(), menu, third, fewer, false);
    EXPECT_EQ(toCook(), "3 Tea") << "the kitchen wasn't told";
    cancelBill(tx, desk(), corrected, {}, "wrong discount");
    EXPECT_EQ(toCook(), "3 Tea") << "as the kitchen was told";
    // What is due after the cancel follows the kitchen and not the bill: 3 × 1500 = 4500, although
    // the cancelled bill had two teas.
    EXPECT_EQ(seen().order.currentTotal({}), 4500) << "and so they are due again";
    const Bill again = print(seen());
    EXPECT_EQ(toCook(), "3 Tea");
    cancelBill(tx, desk(), again, {}, "wrong customer");
    EXPECT_EQ(seen().order.currentTotal({}), 4500);
}

TEST_F(TableBills, WhatWasTakenOffACancelledBillStaysOff)
{
    const auto join = [&](const char *table, const char *other) { mergeTables(tx, rid, seen(table), {other}, om); };
    order({tea(5), coffee()});
    const Bill first = print(seen());
    QList<BillLine> lines = first.lines;
    lines[0].qty = 3;
    // Printing again with three teas takes two teas and the coffee off the table. Cancelling that
    // bill gives back just its own lines, 3 × 1500 = 4500.
    cancelBill(tx, desk(), billTable(tx, desk(), menu, seen(), {.lines = {lines[0]}}, true, first), {}, "wrong discount");
    EXPECT_EQ(totalOf(seen().order.unbilledLines()), 4500);
    now += 1000;
    sendKot(tx, desk(), "T2", {coffee()});
    // Joining has to carry over what was taken off as well. Otherwise the two teas and the coffee
    // would be due again at the new table: 4500 + 2000 is expected, and another 2000 after the
    // second join.
    join("T2", "T1");
    EXPECT_EQ(totalOf(seen("T2").order.unbilledLines()), 6500) << "three teas and the others' coffee";
    now += 1000;
    sendKot(tx, desk(), "T3", {coffee()});
    join("T3", "T2");
    EXPECT_EQ(totalOf(seen("T3").order.unbilledLines()), 8500);
    takeOneOff(seen("T3"), 0);
    EXPECT_EQ(totalOf(seen("T3").order.unbilledLines()), 7000) << "two teas";
    const QList<BillLine> left = seen("T3").order.unbilledLines();
    // Bills one coffee and leaves out the two teas and the other coffee. After the cancel 7000 −
    // 5000 = 2000 is due, so taking off still works after two joins.
    cancelBill(tx, desk(), billTable(tx, desk(), menu, seen("T3"), {.lines = {left[1]}}, true), {}, "wrong discount");
    EXPECT_EQ(totalOf(seen("T3").order.unbilledLines()), 2000);
}

TEST_F(TableBills, WhatWasTakenOffMeanwhileIsNotPaid)
{
    order({tea(2), coffee()});
    const SeenTable open = seen();           // its bill, on this till
    const QList<BillLine> lines = open.order.unbilledLines();
    // Takes off the only coffee after the snapshot was made, as another device would. Both the
    // whole bill and a part bill from that snapshot have to notice it.
    takeOneOff(open, 1);
    const std::string refusal = "Something was taken off this table on another device. Open the bill again.";
    EXPECT_EQ(refusalOf([&] { pay(open, lines); }), refusal);
    EXPECT_EQ(refusalOf([&] { payPart(open, {lines[1]}); }), refusal);
    EXPECT_EQ(pay(seen(), seen().order.unbilledLines()).total, 3000);
}

TEST_F(TableBills, TheLastPartBillLeavesWhatCameMeanwhile)
{
    order({tea()});
    // Made before the coffee is saved. The part bill covers all this snapshot knows of, but
    // whether the table is free is decided by what is there now.
    const SeenTable open = seen();
    holdItems(tx, desk(), "T1", {coffee()}, "");
    payPart(open, open.order.unbilledLines());
    ASSERT_FALSE(isFree());
    EXPECT_EQ(seen().order.held.size(), 1);
}

TEST_F(TableBills, WhatAColleagueSavedMeanwhileStaysAtTheTable)
{
    order({tea()});
    holdItems(tx, desk(), "T1", {coffee()}, "");         // who pays was told of these
    const SeenTable table = seen();
    holdItems(tx, desk(), "T1", {tea(3)}, "after the main course");
    // The snapshot knows of the saved coffee, which goes with the payment. The three teas were
    // saved after it was taken and have to stay, together with their note.
    pay(table, table.order.unbilledLines());
    const auto expectTheirs = [&] {
        const QList<HeldItems> held = seen().order.held;
        ASSERT_EQ(held.size(), 1);
        EXPECT_EQ(std::pair(held[0].lines[0].qty, held[0].note), std::pair(3.0, std::optional<QString>("after the main course")));
    };
    expectTheirs();

    order({tea()});                          // and where they have paid before, and somebody closes the table
    payPart(seen(), seen().order.unbilledLines());
    SeenTable closing = seen();
    // Makes the screen that closes the table one that hasn't heard of the saved teas, so closing
    // must not drop them.
    closing.order.held.clear();
    closeTable(tx, rid, closing, om);
    expectTheirs();
}

// While they pay their printed bill, a colleague sends more, or saves something for later.
TEST_F(TableBills, WhatGuestsStillOweIsSaidAndWhatTheyMayStillWantStays)
{
    for (const bool isMoreSent : {false, true}) {
        order({tea(2)});
        holdItems(tx, desk(), "T1", {tea()}, "");
        const Bill printed = print(seen());
        // Taken between the two saves, so it has the tea and not the coffee. Only what is passed
        // as dropped may go when the bill is paid.
        const QList<HeldItems> known = seen().order.held;
        holdItems(tx, desk(), "T1", {coffee()}, "");
        if (isMoreSent)
            order({coffee(3)});
        settleBill(tx, desk(), printed, {.payments = {{"cash", printed.total}}, .dropped = known});
        // Saved items alone aren't owed, so nothing is said of them. In the second round the three
        // coffees sent after the bill are: 3 × 2000 paise are ₹60, on KOT 3 because the numbers go
        // on from the first round.
        EXPECT_EQ(stillDueAt(tx, desk(), "T1"), isMoreSent ? "T1 still has KOT #3, ₹60" : "");
        EXPECT_EQ(seen().order.held.last().lines.value(0).name, "Coffee");
        if (!isMoreSent)
            EXPECT_EQ(seen().order.held.size(), 1) << "the person has agreed to drop the other";
        // Clears T1 for the next round, which would otherwise begin with the saved coffee.
        cancelTable(tx, rid, seen(), {}, om);
    }
}

TEST_F(TableBills, DiscountsNeedTheirRight)
{
    order({tea(2)});
    const BillAdjust discount{.percent = true, .value = 50, .name = "Friends"};
    const BillContent content{.lines = seen().order.unbilledLines(), .adjusts = {discount}};
    // Looks at the table anew for each try, so a refusal is about the right and not about an old
    // snapshot.
    const auto refused = [&] { return refusalOf([&] { billTable(tx, desk(), menu, seen(), content, true); }); };
    restaurant.role = "cashier";
    restaurant.perms = QStringList{"bill"};
    EXPECT_EQ(refused(), "You do not have permission to give a discount. Ask the owner.");
    restaurant.perms->append("bill.discount");
    EXPECT_EQ(refused(), "");
    // The right is gone again, but the discount is on the printed bill by now. Printing the same
    // content again gives nothing new, so it is allowed.
    restaurant.perms->removeLast();
    EXPECT_EQ(refused(), "") << "somebody else has given it";
}
