// Bills of every kind that two devices change, of which one shows them as they were before: in a dialog that is open, or offline.
#include "cloud/two_tills.h"
#include "features/delivery/deliveries.h"
#include "features/delivery/delivery_money.h"
#include "features/kitchen/kitchen_tickets.h"
#include "features/loyalty/loyalty_board.h"
#include "features/money/money_commands.h"

namespace {

enum Act { Settle, Edit, Cancel };
const char *const names[] = {"settle", "edit", "cancel"};

struct ChangedBills : TwoTills {
    struct Changed {
        std::string name;
        Bill bill;                           // as the counter shows it
        Act first, second;                   // on the tablet, then at the counter
    };
    std::vector<Changed> all;
    const BillCustomer guest{"asha", "Asha"};
    const Payment paidAhead{"upi", 1000};

    void SetUp() override
    {
        TwoTills::SetUp();
        for (BillingTill *till : {&counter, &tablet})
            till->restaurant.settings = {{"ly", {{"on", 1}}}};
        for (const bool isPaid : {false, true})
            for (const Act first : {Settle, Edit, Cancel})
                for (const Act second : {Settle, Edit, Cancel})
                    if (!isPaid || (first != Settle && second != Settle))
                        for (const char *kind : {"counter", "table", "delivery", "prepaid", "app"})
                            all.push_back({std::string(kind) + (isPaid ? ", paid: " : ": ") + names[first] + ", " + names[second], sell(kind, isPaid), first, second});
        expectAgreement();
    }
    Bill sell(const std::string &kind, bool isPaid)
    {
        BillContent content{.lines = {tea(2)}, .type = OrderType::Takeaway, .customer = guest, .payments = {{"cash", 3000}}};
        if (kind == "table") {
            const QString table = 'T' + QString::number(all.size());
            counter.sendKot(table, content.lines);
            const SeenTable seen = counter.seen(table).value();
            content.lines = seen.order.unbilledLines();
            return waitFor(counter.billing->billTable(counter.restaurant, counter.menu, seen, content, asha, !isPaid));
        }
        SaveOptions options{.takesKot = true, .payLater = !isPaid};
        if (kind != "counter")
            content.type = OrderType::Delivery;
        if (kind == "delivery" || kind == "prepaid")
            options.delivery = [](const Bill &bill) { return Delivery{.id = bill.id, .total = bill.total, .due = bill.total}; };
        if (kind == "app")
            content.platform = BillPlatform{.id = "eats", .name = "Eats", .orderNo = "7"};
        const Bill bill = counter.save(content, options);
        if (kind == "prepaid" && !isPaid)
            waitFor(counter.billing->deliveryPrepaid(counter.restaurant, bill, paidAhead, asha));
        return bill;
    }
    // Gives what the person is told when it can't be done.
    std::string act(BillingTill &till, const Bill &shown, Act act, double qty)
    {
        try {
            if (act == Settle) {
                const qint64 left = till.device.run([&](Tx &tx) { return leftToPay(shown, paidAlready(tx, cafeId, shown)); });
                waitFor(till.billing->settle(till.restaurant, shown, {.payments = {{"cash", left}}}, asha));
            } else if (act == Cancel) {
                waitFor(till.billing->cancel(till.restaurant, shown, {}, asha, "mistake"));
            } else {
                BillContent content{.lines = shown.lines, .type = shown.type, .customer = shown.customer, .platform = shown.platform};
                content.lines[0].qty = qty;
                content.payments = {{"upi", totalOf(content.lines)}};
                waitFor(till.billing->edit(till.restaurant, till.menu, shown, content, asha));
            }
        } catch (const ValidationException &refusal) {
            return refusal.what();
        }
        return "";
    }
    // Points, the kitchen, tables and riders follow from the bills. (Money and stock are checked wherever tills agree.)
    void expectAllFollows(BillingTill &till)
    {
        till.device.run([&](Tx &tx) {
            const TableStates tables = runningTables(tx, cafeId);
            const Deliveries deliveries = deliveriesNow(tx, cafeId);
            QList<Bill> bills;
            qint64 points = 0;
            for (const Changed &each : all) {
                const Bill bill = storedBill(tx, cafeId, each.bill.id).value();
                bills << bill;
                if (const Delivery *delivery = deliveries.find(bill.id))
                    EXPECT_EQ(std::pair(delivery->status, delivery->due), bill.status == BillStatus::Voided ? std::pair(DeliveryStatus::Cancelled, 0LL)
                              : std::pair(DeliveryStatus::Waiting, bill.isSettled() ? 0LL : bill.total - delivery->prepaid)) << each.name;
                if (bill.tableId && bill.isSettled())
                    EXPECT_FALSE(tables.contains(*bill.tableId)) << each.name;
                if (bill.tableId && bill.status == BillStatus::Unpaid)
                    EXPECT_EQ(std::get<RunningTable>(tables.value(*bill.tableId)).order.printed->total, bill.total) << each.name;
            }
            for (const Bill &bill : storedBills(tx, cafeId))       // also those that a till has made for what was paid or added too late
                points += bill.isSettled() ? bill.loyalty->earned : 0;
            EXPECT_EQ(loyaltyNow(tx, cafeId).value("asha").points, points);
            const QList<KitchenTicket> tickets = kitchenTickets({till.restaurant, till.menu, Floor(), tables, bills, JsonObject(), {}, tx.clock().seconds()});
            for (const Changed &each : all) {
                const Bill &bill = bills[&each - all.data()];
                const auto isOf = [&bill](const KitchenTicket &ticket) { return bill.tableId ? ticket.tableId == *bill.tableId : ticket.billId == bill.id; };
                EXPECT_EQ(std::ranges::count_if(tickets, isOf), bill.tableId ? tables.contains(*bill.tableId) : bill.status != BillStatus::Voided) << each.name;
            }
        });
    }
};

}

TEST_F(ChangedBills, ADialogThatIsOpenGoesOnFromWhatIsTrueByNow)
{
    struct Outcome {
        BillStatus status;
        double qty;
        const char *told = "";
    };
    const auto outcomeOf = [](const Changed &each) -> Outcome {
        const bool wasPaid = each.bill.isSettled();
        if (each.first == Cancel)
            return {BillStatus::Voided, 2, each.second == Settle ? "This bill was cancelled on another device." : each.second == Edit ? "A cancelled bill cannot be edited." : ""};
        if (each.second == Cancel)
            return {BillStatus::Voided, each.first == Edit ? 3.0 : 2.0};
        if (each.first == Settle)
            return {BillStatus::Paid, 2, "This bill is already settled."};
        if (each.second == Settle)
            return {BillStatus::Unpaid, 3, "This bill was changed meanwhile, and has another total. Take the payment again."};
        return {wasPaid ? BillStatus::Paid : BillStatus::Unpaid, 4};
    };
    pass(1000);
    for (const Changed &each : all)
        EXPECT_EQ(act(tablet, each.bill, each.first, 3), "") << each.name;
    expectAgreement();
    pass(1000);
    for (const Changed &each : all) {
        const Outcome outcome = outcomeOf(each);
        EXPECT_EQ(act(counter, each.bill, each.second, 4), outcome.told) << each.name;
        const Bill bill = counter.bill(each.bill.id).value();
        EXPECT_EQ(std::pair(bill.status, bill.lines[0].qty), std::pair(outcome.status, outcome.qty)) << each.name;
    }
    expectAgreement();
    expectAllFollows(tablet);
    EXPECT_EQ(counter.refused + tablet.refused, QStringList());
}

TEST_F(ChangedBills, WhatWasDoneOfflineIsSettledWithTheOthers)
{
    counter.wire.set(Wire::Cut);
    pass(1000);
    for (const Changed &each : all)
        EXPECT_EQ(act(tablet, each.bill, each.first, 3), "") << each.name;
    tablet.trySync();
    pass(1000);
    for (const Changed &each : all)
        EXPECT_EQ(act(counter, each.bill, each.second, 4), "") << each.name;
    counter.wire.set(Wire::Whole);
    expectAgreement();
    for (const Changed &each : all) {
        const bool isCancelled = each.first == Cancel || (each.second == Cancel && each.bill.isSettled());       // else without knowing of the payment, or of more tea
        const bool isPaid = each.bill.isSettled() || each.first == Settle || each.second == Settle;
        EXPECT_EQ(counter.bill(each.bill.id)->status, isCancelled ? BillStatus::Voided : isPaid ? BillStatus::Paid : BillStatus::Unpaid) << each.name;
    }
    expectAllFollows(counter);
}

// Both cancel one bill, and the money goes back once. The till that was offline had no right to by the time the server hears of it.
TEST_F(TwoTills, ARefundThatAnotherTillHasMadeOutlastsARefusedCancellation)
{
    const QString person = addStaff(cafeId, "cashier", QStringList{"bill", "bill.cancel"});
    BillingTill till(server.url(), signIn(person), {person, "Om"});
    till.trySync();
    const Bill bill = counter.save(paid({tea(2)}));
    expectAgreement({&till});
    till.wire.set(Wire::Cut);
    waitFor(till.billing->cancel(till.restaurant, bill, {}, till.actor, "mistake"));
    waitFor(counter.billing->cancel(counter.restaurant, bill, {}, asha, "mistake"));
    expectAgreement();
    server.store.transaction([&](Tx &tx) { cloud::addStaff(tx, cafeId, person, "cashier", QStringList{"bill"}); });
    till.wire.set(Wire::Whole);
    expectAgreement({&till});
    EXPECT_EQ(till.refused, QStringList("You need a manager’s approval to cancel a bill."));
    EXPECT_EQ(till.bill(bill.id)->voidedBy, asha);
    EXPECT_EQ(till.balance("cash"), 0);
}

// A captain sees no accounts and collects from nobody, but corrects a bill and gives cash back for a dish that was paid by UPI. Money that no
// bill explains they don't move.
TEST_F(TwoTills, WhoeverMayEditABillGivesBackInAnyWay)
{
    const QString person = addStaff(cafeId, "captain", QStringList{"bill", "bill.edit"});
    BillingTill till(server.url(), signIn(person), {person, "Om"});
    const Bill bill = counter.save(paid({tea(3)}, "upi"));
    expectAgreement({&till});
    waitFor(till.billing->edit(till.restaurant, till.menu, bill, {.lines = {tea(2)}, .payments = {{"upi", 4500}, {"cash", -1500}}}, till.actor));
    expectAgreement({&till});
    EXPECT_TRUE(till.refused.isEmpty()) << till.refused.join("; ").toStdString();
    EXPECT_EQ(std::pair(counter.balance("upi"), counter.balance("cash")), std::pair(4500LL, -1500LL));

    till.device.run([&](Tx &tx) { recordTxn(tx, cafeId, TxnType::Transfer, {{"cash", -90000}, {"upi", 90000}}, {.note = "Edited", .ref = bill.id}); });
    expectAgreement({&till});
    EXPECT_EQ(till.refused, QStringList("The bill does not say that this money goes back."));
    EXPECT_EQ(counter.balance("cash"), -1500);
}

// Two people correct one bill that was paid by UPI, and give cash back. The bill tells of one of them, and so do the books; what is given back
// later comes on top.
TEST_F(TwoTills, WhatAnOvertakenEditGaveBackIsNotInTheBooks)
{
    const Bill bill = counter.save(paid({tea(4)}, "upi"));
    const auto edit = [&](BillingTill &till, double teas, qint64 back) {
        till.wire.set(Wire::Cut);            // else a slow machine hears of the other edit first
        const qint64 before = till.bill(bill.id)->total;
        waitFor(till.billing->edit(till.restaurant, till.menu, till.bill(bill.id).value(), {.lines = {tea(teas)}, .payments = {{"upi", before}, {"cash", -back}}}, asha));
    };
    const auto tell = [](BillingTill &till) {
        till.wire.set(Wire::Whole);
        ASSERT_TRUE(spinUntil([&] { return till.trySync() && till.trySync(); }));       // the money follows the bill
    };
    const auto expect = [&](qint64 upi, qint64 cash) {
        tell(counter);
        tell(tablet);
        expectAgreement();
        EXPECT_EQ(std::pair(counter.balance("upi"), counter.balance("cash")), std::pair(upi, cash));
    };
    expect(6000, 0);
    edit(counter, 2, 3000);
    edit(tablet, 3, 1500);
    expect(6000, -1500);                     // the tablet told of it last
    edit(counter, 2, 1500);
    expect(6000, -3000);
    edit(counter, 1, 1500);
    edit(tablet, 1, 1500);                   // the same on both
    expect(6000, -4500);
    edit(counter, 0.6, 600);
    tell(counter);
    counter.wire.set(Wire::Cut);
    edit(tablet, 0.8, 300);
    tell(tablet);
    edit(counter, 0.4, 300);                 // goes on from its first one, which the bill tells of again
    expect(6000, -5400);
    waitFor(tablet.billing->cancel(tablet.restaurant, bill, {}, asha, "mistake"));
    expect(5400, -5400);

    BillContent content = paid({tea(2)}, "upi");             // into her wallet, or in cash
    content.customer = BillCustomer{"asha", "Asha"};
    const Bill hers = counter.save(content);
    expect(8400, -5400);
    content.lines = {tea(1)};
    content.payments = {{"upi", 3000}, {"credit", -1500}};
    waitFor(counter.billing->edit(counter.restaurant, counter.menu, hers, content, asha));
    content.payments[1].account = "cash";
    waitFor(tablet.billing->edit(tablet.restaurant, tablet.menu, hers, content, asha));
    expect(8400, -6900);
    EXPECT_EQ(counter.device.run([](Tx &tx) { return recordWith<Customer>(tx, cafeId, "asha")->balance; }), 0);
}

// Whoever cancels a bill gives back what it says: not what they had made of it, when somebody else was quicker and that came to nothing.
TEST_F(TwoTills, ACancellationGivesBackNothingOfAnEditThatCameToNothing)
{
    const QString person = addStaff(cafeId, "cashier", QStringList{"bill", "bill.edit", "bill.cancel"});
    BillingTill till(server.url(), signIn(person), {person, "Om"});
    const auto edit = [](BillingTill &at, const Bill &bill, double teas, const char *account) {
        BillContent content = paid({tea(teas)}, account);
        content.customer = bill.customer;
        waitFor(at.billing->edit(at.restaurant, at.menu, bill, content, at.actor));
    };
    const auto cancel = [](BillingTill &at, const Bill &bill) { waitFor(at.billing->cancel(at.restaurant, bill, {}, at.actor, "mistake")); };
    for (const auto &[edits, cancels] : {std::pair(true, false), std::pair(false, true), std::pair(true, true)}) {
        SCOPED_TRACE(testing::Message() << "the counter edits: " << edits << ", cancels: " << cancels);
        BillContent content = paid({tea(7)}, "credit");
        content.customer = BillCustomer{"asha", "Asha"};
        const Bill bill = counter.save(content);
        expectAgreement({&till});
        till.wire.set(Wire::Cut);
        edit(till, bill, 1, "cash");
        cancel(till, bill);
        pass(1000);
        if (edits)
            edit(counter, bill, 2, "credit");
        if (cancels)
            cancel(counter, bill);
        waitFor(counter.orders->sync(cafeId));           // its money comes later
        till.wire.set(Wire::Whole);
        till.trySync();
        till.trySync();                                  // the money follows the bill
        expectAgreement({&till});
        EXPECT_EQ(till.refused, QStringList("Bill " + bill.number + (edits ? " was edited on another device. What was changed here is undone." : " was cancelled on another device.")));
        till.refused.clear();
        EXPECT_EQ(counter.device.run([](Tx &tx) { return recordWith<Customer>(tx, cafeId, "asha")->balance; }), 0);
        EXPECT_EQ(counter.balance("cash"), 0);
    }
}

// The rider has handed over what he was paid at the door. What goes back to the guest since comes from the till, whoever does what first.
TEST_F(TwoTills, WhatARiderHasHandedOverIsNeverTakenFromHimAgain)
{
    waitFor(counter.data->change(cafeId, saveAccount, MoneyAccount{.id = "ravi", .kind = AccountKind::Rider, .name = "Cash with Ravi"}, 0));
    const BillContent less{.lines = {tea(1)}, .payments = {{"ravi", 1500}}};
    for (const bool isCancelled : {false, true}) {
        const Bill bill = counter.save(paid({tea(2)}, "ravi"));
        waitFor(counter.data->change(cafeId, transfer, "ravi", "cash", 3000, "Handed over"));
        expectAgreement();
        const qint64 before = counter.balance("cash") - 3000;
        waitFor(counter.billing->edit(counter.restaurant, counter.menu, bill, less, asha));
        if (isCancelled)
            waitFor(tablet.billing->cancel(tablet.restaurant, bill, {}, asha, "mistake"));
        else
            waitFor(tablet.billing->edit(tablet.restaurant, tablet.menu, bill, less, asha));
        expectAgreement();
        EXPECT_EQ(std::pair(counter.balance("ravi"), counter.balance("cash") - before), std::pair(0LL, isCancelled ? 0LL : 1500LL)) << isCancelled;
    }
}

// What a cancellation gives back has the same ids each time, and that of the first try may still be here.
TEST_F(TwoTills, ARefusedCancellationCanBeTriedAgainAtOnce)
{
    const QString person = addStaff(cafeId, "cashier", QStringList{"bill"});
    BillingTill till(server.url(), signIn(person), {person, "Om"});
    const Bill bill = counter.save(paid({tea(2)}));
    expectAgreement({&till});
    const auto cancel = [&] { waitFor(till.billing->cancel(till.restaurant, bill, {}, till.actor, "mistake")); };
    cancel();
    waitFor(till.orders->sync(cafeId));
    EXPECT_EQ(till.refused, QStringList("You need a manager’s approval to cancel a bill."));
    server.store.transaction([&](Tx &tx) { cloud::addStaff(tx, cafeId, person, "manager"); });
    cancel();
    expectAgreement({&till});
    EXPECT_EQ(counter.bill(bill.id)->status, BillStatus::Voided);
}

// The counter cancels it as it was: on Asha's credit. By then it was paid in cash after all, and cancelled.
TEST_F(TwoTills, ABillCancelledTwiceIsTakenOffOnlyWhatItWasOn)
{
    BillContent content = paid({tea(2)}, "credit");
    content.customer = BillCustomer{"asha", "Asha"};
    const Bill bill = counter.save(content);
    expectAgreement();
    content.payments = {{"cash", bill.total}};
    waitFor(tablet.billing->edit(tablet.restaurant, tablet.menu, bill, content, asha));
    waitFor(tablet.billing->cancel(tablet.restaurant, bill, {}, asha, "mistake"));
    tablet.trySync();
    tablet.trySync();                        // the money follows the bill
    waitFor(counter.billing->cancel(counter.restaurant, bill, {}, asha, "mistake"));
    expectAgreement();
}
