/*
 * Takes bills through saving, paying, editing and cancelling, and compares the stored bill with
 * balances, stock, queued changes and the cash expected in the drawer. The steps of a test share
 * one transaction and the fixture's clock, now, so each sees what the one before has written. A
 * Bill in a variable is a copy that doesn't follow later changes, and many tests hand in an old
 * one on purpose, as an outdated screen would. Amounts are in paise, with a tea at 1500 and a
 * coffee at 2000. A customer's balance is above 0 when they owe and below 0 when they hold an
 * advance. Tests that compare queued() call it once beforehand, to drop what the preparation has
 * queued.
 */
#include "features/billing/billing_test.h"
#include "features/data/live_records.h"
#include "features/day/shifts.h"
#include "features/delivery/delivery_money.h"
#include "features/money/money_commands.h"
#include "features/orders/number_issuing.h"
#include "features/selling/held_carts.h"
#include "features/selling/kitchen_slips.h"
#include "features/selling/table_bills.h"
#include <numeric>

namespace {

struct BillCommands : BillingTest {
    // Offers the bill's exact total in cash, so that a refusal can't be about the amount.
    std::string settleProblem(const Bill &bill)
    {
        return refusalOf([&] { settleBill(tx, desk(), bill, {.payments = {{"cash", bill.total}}}); });
    }
    Bill edit(const Bill &bill, const BillContent &content) { return editBill(tx, desk(), menu, bill, content); }
    // An edit takes the whole content and not just the difference, so tests start from this copy
    // and change single fields. A test that changes the lines has to set payments that fit the new
    // total, too.
    static BillContent contentOf(const Bill &bill)
    {
        return {.lines = bill.lines, .adjusts = bill.adjusts, .type = bill.type, .note = bill.note, .customer = bill.customer,
                .payments = bill.payments, .cashReceived = bill.cashReceived, .tip = bill.tip, .platform = bill.platform};
    }
};

}

TEST_F(BillCommands, APaidBillIsStoredWithItsMoneyAndStock)
{
    // Two teas and a coffee make 5000, of which 3000 is paid and 2000 owed, hence the status
    // Credit. The payment of 0 is there to be dropped.
    const BillContent content{.lines = {tea(2), coffee()}, .note = "corner", .customer = BillCustomer{"asha", "Asha"},
                              .payments = {{"cash", 3000}, {"upi", 0}, {"credit", 2000}}, .cashReceived = 5000,
                              .tip = BillTip{.amount = 500, .account = "cash"}};
    const Bill bill = save(content, {.takesKot = true});
    EXPECT_EQ(bill.number, "INV-001");
    EXPECT_EQ(bill.status, BillStatus::Credit);
    EXPECT_EQ(bill.payments, (Payments{{"cash", 3000}, {"credit", 2000}}));
    EXPECT_EQ(bill.token, 1);
    EXPECT_EQ(bill.kotNos, QList<qint64>{1});
    EXPECT_EQ(bill.lines[0].kotNo, 0) << "nothing will be added to what the kitchen has";
    EXPECT_EQ(bill.billedBy, om);
    EXPECT_EQ(stored(bill).total, 5000);
    // The tip goes into its account along with the payment: 3000 + 500.
    EXPECT_EQ(account("cash").balance, 3500);
    EXPECT_EQ(customer("asha").balance, 2000);
    // A tea takes 0.1 of the milk and a coffee 0.15, so 100 becomes 99.65.
    EXPECT_DOUBLE_EQ(item("milk").qty, 99.65);
    // A bill for a table gets no token.
    EXPECT_EQ(save({.lines = {tea()}, .type = OrderType::DineIn, .payments = {{"cash", 1500}}}).token, std::nullopt);
}

TEST_F(BillCommands, WhatIsRefusedLeavesNothingBehind)
{
    queued();
    // Credit without a customer is refused. The attempt around it has to undo whatever was written
    // by then, numbers included.
    const auto failing = [&] { save({.lines = {tea()}, .payments = {{"credit", 1500}}}, {.takesKot = true}); };
    EXPECT_EQ(refusalOf([&] { tx.attempt(failing); }), "Pick the customer this goes on before using Credit.");
    EXPECT_EQ(queued(), "");
    EXPECT_EQ(docsOfKind(tx, rid, "order").size(), 0u);
    // Bill number, token and KOT are the first ones again, so the refused bill has used none up.
    const Bill next = save({.lines = {tea()}, .payments = {{"cash", 1500}}}, {.takesKot = true});
    EXPECT_EQ(std::tuple(next.number, next.token, next.kotNos), std::tuple(QString("INV-001"), 1, QList<qint64>{1}));
}

TEST_F(BillCommands, APrintedBillIsCompletedAsTheSameBill)
{
    // While nothing is paid, the tip keeps its amount but not its account. The line does keep its
    // KOT number, unlike on a bill paid at once, since more may be added to this one.
    const Bill printed = save({.lines = {tea()}, .tip = BillTip{.amount = 500, .account = "credit"}}, {.takesKot = true, .payLater = true});
    EXPECT_EQ(printed.status, BillStatus::Unpaid);
    EXPECT_EQ(printed.lines[0].kotNo, 1);
    EXPECT_EQ(printed.tip, (BillTip{.amount = 500}));
    now += 86'400'000;
    queued();
    const Bill paid = save({.lines = {printed.lines[0], coffee()}, .payments = {{"cash", 3500}}}, {.takesKot = true, .reuse = printed});
    // Id, number, token, day and time of creation stay those of the printed bill, though it is
    // paid a day later.
    EXPECT_EQ(std::tuple(paid.id, paid.number, paid.token, paid.businessDay, paid.createdAt),
              std::tuple(printed.id, printed.number, printed.token, printed.businessDay, printed.createdAt));
    // The coffee gets 2, although it is the first KOT of its day, because the bill has a 1
    // already.
    EXPECT_EQ(kotNosOf(paid.lines), (QList<qint64>{1, 2}));
    const std::string note = R"("nt":"Bill INV-001","ref":")" + paid.id.toStdString() + '"';
    // Money moves for both dishes, as none was taken before, but milk for the coffee alone: the
    // tea took its share when the bill was printed. The new content names no tip, so 3500 is all
    // that comes in.
    EXPECT_EQ(queued(), R"({"op":"txn","t":"sale","l":[["cash",3500]],)" + note + R"(,"fx":[["cash",3500]]})"
                  + "\n" + R"({"op":"move","t":"sale","lines":[["milk",0.15]],)" + note + '}');
}

// KOTs begin at 1 each morning, and the kitchen knows the dishes of an order by them.
TEST_F(BillCommands, WhatIsAddedOnAnotherDayIsCookedAndNothingElse)
{
    const Bill printed = save({.lines = {tea()}}, {.takesKot = true, .payLater = true});
    // The printed bill took KOT 1 of this day, so the cart gets 2. The last part of the test
    // depends on that.
    const HeldCart held = sendHeldCart(tx, HeldPlace::of(restaurant), {.cart = {.lines = {tea()}}});
    now += 86'400'000;
    const Bill bill = save({.lines = {printed.lines[0], coffee()}}, {.takesKot = true, .payLater = true, .reuse = printed});
    const KitchenChanges news = kitchenChanges(printed.lines, {printed.lines[0], coffee()});
    // The slip must hold the coffee and not the tea, which works because the two have different
    // KOT numbers.
    EXPECT_EQ(updateSlips({}, news, bill.lines, bill.kotNos, {}).value(0).lines, QList{bill.lines[1]});

    now += 86'400'000;
    // Sends a tea to table T1 and tells whether its KOT got the expected number.
    const auto sent = [this](qint64 no) { return sendKot(tx, desk(), "T1", {tea()}).no == no; };
    EXPECT_TRUE(sent(1));
    HeldCart more = held;
    more.cart.lines << coffee();
    // The table's KOT was 1, so 2 would be next, but the cart has a 2 from the first day. The
    // coffee therefore gets 3.
    EXPECT_EQ(kotNosOf(sendHeldCart(tx, HeldPlace::of(restaurant), more).kitchen), (QList<qint64>{2, 3}));
    now += 86'400'000;
    EXPECT_TRUE(sent(2)) << "the table has a KOT #1";
}

// The screen shows it as it was printed, while somebody has added a coffee to it.
TEST_F(BillCommands, WhatSomebodyElseHasAddedIsNotPaidAway)
{
    const Bill printed = save({.lines = {tea()}}, {.payLater = true});
    const Bill corrected = edit(printed, {.lines = {tea(), coffee()}});
    // The old screen offers 1500 for a bill that has come to 3500 by now.
    EXPECT_EQ(refusalOf([&] { save({.lines = {tea()}, .payments = {{"cash", 1500}}}, {.reuse = printed}); }),
              "This bill was changed meanwhile, and has another total.");
    // Now just the note differs and the total is the same, and still the outdated copy is refused,
    // in other words.
    const Bill noted = edit(corrected, {.lines = corrected.lines, .note = "PO 7"});
    EXPECT_EQ(refusalOf([&] { save({.lines = corrected.lines, .payments = {{"cash", 3500}}}, {.reuse = corrected}); }), "This bill was changed meanwhile.");
    // With the latest copy the same payment goes through.
    EXPECT_EQ(save({.lines = noted.lines, .note = noted.note, .payments = {{"cash", 3500}}}, {.reuse = noted}).status, BillStatus::Paid);
}

// The screen still shows it unpaid, while another page or device has taken the money.
TEST_F(BillCommands, NoBillIsPaidTwice)
{
    const Bill printed = save({.lines = {tea()}}, {.payLater = true});
    const Bill paid = settleBill(tx, desk(), printed, {.payments = {{"cash", 1500}}, .cashReceived = 2000});
    EXPECT_EQ(paid.status, BillStatus::Paid);
    EXPECT_EQ(paid.cashReceived, 2000);
    // The copy still says unpaid. Settling, saving again and editing each have to go by the stored
    // bill instead.
    EXPECT_EQ(settleProblem(printed), "This bill is already settled.");
    EXPECT_EQ(refusalOf([&] { save({.lines = {tea()}, .payments = {{"cash", 1500}}}, {.reuse = printed}); }), "This bill is already settled.");
    EXPECT_EQ(refusalOf([&] { edit(printed, {.lines = {tea(2)}}); }), "This bill is already settled.");
    // This copy knows of no payment either, yet the 1500 has to leave the account.
    cancelBill(tx, desk(), printed, {}, "mistake");
    EXPECT_EQ(account("cash").balance, 0) << "what was paid goes back, though the screen didn't know of it";
    // Cancelling once more must not move money a second time, or the balance would be -1500.
    cancelBill(tx, desk(), paid, {}, "again");
    EXPECT_EQ(account("cash").balance, 0);
    EXPECT_EQ(refusalOf([&] { edit(paid, {.lines = {tea(2)}}); }), "A cancelled bill cannot be edited.");
}

TEST_F(BillCommands, AnEditMovesWhatChanged)
{
    const Bill bill = save({.lines = {tea(2)}, .customer = BillCustomer{"asha", "Asha"}, .payments = {{"credit", 3000}}});
    queued();
    // Content equal to the bill's own changes nothing: no edit is recorded and nothing is queued.
    EXPECT_EQ(edit(bill, contentOf(bill)), stored(bill));
    EXPECT_EQ(queued(), "");

    BillContent content = contentOf(bill);
    content.note = "less sugar";
    const Bill noted = edit(bill, content);
    EXPECT_EQ(noted.editCount, 1);
    EXPECT_EQ(stored(bill).edits.size(), 1);
    EXPECT_EQ(queued(), "") << "neither money nor stock moved";

    // Customer, lines and payments change in one edit. Asha's 3000 is taken off, Ravi owes 1500,
    // and the milk of one tea comes back: 99.8 becomes 99.9.
    saveCustomer(tx, rid, {.id = "ravi", .name = "Ravi"});
    content.customer = BillCustomer{"ravi", "Ravi"};
    content.lines = {tea()};
    content.payments = {{"credit", 1500}};
    edit(noted, content);
    EXPECT_EQ(customer("asha").balance, 0);
    EXPECT_EQ(customer("ravi").balance, 1500);
    EXPECT_DOUBLE_EQ(item("milk").qty, 99.9);
    EXPECT_EQ(stored(bill).edits.size(), 2);
}

TEST_F(BillCommands, OnlyWhatIsChangedOnABillMovesStock)
{
    // Stands in for the fixture's edit in this test, because the menu of the day has to vary. It
    // pays the exact total, so the stock is all that is left to look at.
    const auto edit = [&](const Menu &today, const Bill &bill, const QList<BillLine> &lines, const char *account = "cash") {
        return editBill(tx, desk(), today, bill, {.lines = lines, .payments = {{account, totalOf(lines)}}});
    };
    const auto milk = [&] { return recordWith<InventoryItem>(tx, rid, "milk")->qty; };
    Bill bill = paid({tea(4)});
    EXPECT_EQ(milk(), 99.6);
    // The menu is empty, so nothing tells what a tea is made of. As the quantity stays the same,
    // the recipe must not matter.
    bill = edit(Menu(), bill, {tea(4)}, "upi");
    EXPECT_EQ(milk(), 99.6) << "the dish is off the menu, and was eaten";

    Menu richer = menu;
    // A tea now takes 0.3 of the milk and not 0.1.
    richer.dishes.add({.id = "tea", .name = "Tea", .categoryId = "drinks", .price = 1500, .links = {{"milk", 0.3}}});
    bill = edit(richer, bill, {tea(4)});
    EXPECT_EQ(milk(), 99.6) << "by another recipe";
    // The four old teas stay as they were booked, and the fifth goes by today's recipe: 99.6 -
    // 0.3.
    bill = edit(richer, bill, {tea(5)});
    EXPECT_EQ(milk(), 99.3);
    // Four teas by today's recipe would bring back 1.2 and end at 100.5, but the bill has taken
    // 0.7 in all, so no more than that returns.
    bill = edit(richer, bill, {tea(1)});
    EXPECT_EQ(milk(), 100) << "never more than it took";
}

TEST_F(BillCommands, AnEditFromAnOldScreenWinsButTheBooksStayRight)
{
    const Bill bill = paid({tea(2)});
    BillContent content = contentOf(bill);
    content.lines = {tea(3)}, content.payments = {{"upi", 4500}};
    edit(bill, content);
    // The content equals the old copy it was opened from, so it counts as no change and the stored
    // 4500 stands.
    EXPECT_EQ(edit(bill, contentOf(bill)).total, 4500) << "saved without a change of its own";
    content.lines = {tea(1)}, content.payments = {{"cash", 1500}};
    // This one does differ and replaces the stored bill. The money is reckoned from what is
    // stored, 4500 by UPI. Reckoned from the old copy, cash would end at -1500 and UPI keep its
    // 4500.
    edit(bill, content);
    EXPECT_EQ(account("upi").balance, 0);
    EXPECT_EQ(account("cash").balance, 1500);
    // The save without a change isn't among the edits.
    EXPECT_EQ(stored(bill).edits.size(), 2);
}

// Ravi was paid at the door, and has brought most of it. What the guest gets back by then isn't all his.
TEST_F(BillCommands, CashThatARiderHasHandedOverGoesBackFromTheTill)
{
    saveAccount(tx, rid, {.id = "ravi", .kind = AccountKind::Rider, .name = "Cash with Ravi"});
    const auto cash = [&] { return std::pair(account("ravi").balance, account("cash").balance); };
    const Bill bill = save({.lines = {tea(4)}, .payments = {{"ravi", 6000}}});
    // Ravi keeps 1000 of the 6000, and the till has 5000.
    transfer(tx, rid, "ravi", "cash", 5000, "Cash from Ravi");
    BillContent less = contentOf(bill);
    less.lines = {tea(2)}, less.payments = {{"ravi", 3000}};
    const Bill edited = edit(bill, less);
    // Of the 3000 that goes back, 1000 comes from what Ravi still holds and 2000 from the till,
    // which leaves 3000 there.
    EXPECT_EQ(cash(), std::pair(0LL, 3000LL));
    // Ravi has nothing left by now, so the remaining 3000 comes wholly from the till.
    cancelBill(tx, desk(), edited, {}, "");
    EXPECT_EQ(cash(), std::pair(0LL, 0LL));
}

TEST_F(BillCommands, WhatWasGivenBackInCashStaysWithTheGuestOfACancelledBill)
{
    const Bill bill = save({.lines = {tea(4)}, .payments = {{"upi", 6000}}});
    BillContent less = contentOf(bill);
    // A payment below 0 is money given back: 6000 by UPI less 1500 in cash is the new total of
    // 4500.
    less.lines = {tea(3)}, less.payments = {{"upi", 6000}, {"cash", -1500}};
    const Bill edited = edit(bill, less);
    EXPECT_EQ(std::pair(account("upi").balance, account("cash").balance), std::pair(6000LL, -1500LL));
    cancelBill(tx, desk(), edited, {}, "");
    EXPECT_EQ(std::pair(account("upi").balance, account("cash").balance), std::pair(1500LL, -1500LL)) << "₹45 went back by UPI";

    // The same with the 1500 put on Asha's account. UPI stood at 1500, gets 6000 and returns 4500,
    // which makes 3000.
    BillContent toAdvance{.lines = {tea(3)}, .customer = BillCustomer{"asha", "Asha"}, .payments = {{"upi", 6000}, {"credit", -1500}}};
    const Bill other = edit(save({.lines = {tea(4)}, .customer = toAdvance.customer, .payments = {{"upi", 6000}}}), toAdvance);
    EXPECT_EQ(customer("asha").balance, -1500);
    cancelBill(tx, desk(), other, {}, "");
    EXPECT_EQ(std::pair(account("upi").balance, customer("asha").balance), std::pair(3000LL, -1500LL)) << "they keep their advance";
}

// The guests paid by UPI, and each dish that never came was given back from the drawer: one before noon, one later.
TEST_F(BillCommands, WhatWasGivenBackInCashIsMissingInTheDrawerOfThatShift)
{
    // The figures of a shift that began at the given time. expectedAfter takes the cash the drawer
    // held at its start.
    const auto shiftFrom = [&](qint64 from) {
        return shiftFigures(tx, rid, {.id = "s", .billerKey = {}, .billerName = {}, .device = {}, .deviceName = {}, .day = int(desk().today), .startedAt = from});
    };
    const qint64 morning = now, noon = now + 3'600'000;
    Bill bill = save({.lines = {tea(4)}, .payments = {{"upi", 6000}}});
    // Starts from the latest bill and stores the result in it, so the second call takes off
    // another tea. Each call has a minute of its own, which decides the shift it falls into.
    const auto giveBackOne = [&] {
        now += 60'000;
        BillContent less = contentOf(bill);
        less.lines[0].qty -= 1;
        less.payments << Payment{"cash", -1500};
        bill = edit(bill, less);
    };
    giveBackOne();
    // The drawer had 10000 and gave out 1500.
    EXPECT_EQ(shiftFrom(morning).expectedAfter(10000), 8500);
    now = noon;
    // What was given back before noon belongs to the earlier shift and must not be missing in this
    // one.
    EXPECT_EQ(shiftFrom(noon).expectedAfter(10000), 10000);
    giveBackOne();
    EXPECT_EQ(shiftFrom(noon).changedBills, -1500);
    EXPECT_EQ(shiftFrom(noon).expectedAfter(10000), 8500);
    cancelBill(tx, desk(), bill, {}, "");
    EXPECT_EQ(shiftFrom(noon).expectedAfter(10000), 8500) << "the rest goes back by UPI";
    // Two refunds of 1500 in cash. The cancelling has added none.
    EXPECT_EQ(account("cash").balance, -3000);
}

// Corrected later, with nothing due: that cash has lain in the drawer since the bill was paid, or never did.
TEST_F(BillCommands, NoCashMovesWhenAPaymentWasWrittenDownWrongly)
{
    using Moves = QMap<CashKind, qint64>;
    // Both views should agree, so they are returned together. The window ends at now + 1 to take
    // in what is booked at this very moment.
    const auto since = [&](qint64 from) {        // what the close of the day and a shift expect in the drawer
        const DayWindow window{QDateTime::fromMSecsSinceEpoch(from), QDateTime::fromMSecsSinceEpoch(now + 1)};
        const Shift shift{.id = "s", .billerKey = {}, .billerName = {}, .device = {}, .deviceName = {}, .day = int(desk().today), .startedAt = from};
        return std::pair(cashDay({}, pendingTxnsNow(tx, rid), window).byKind, shiftFigures(tx, rid, shift).expectedAfter(0));
    };
    // paidAgain makes the content as paid into the given account, and the edit then books it, a
    // minute after whatever came before.
    const auto correct = [&](const Bill &bill, const char *account) {
        now += 60'000;
        edit(bill, paidAgain(tx, rid, bill, contentOf(bill), account));
    };
    const BillTip tip{.amount = 500, .account = "upi"};
    const qint64 yesterday = now;
    const Bill inCash = save({.lines = {tea(4)}, .payments = {{"cash", 6000}}}), byUpi = save({.lines = {tea(2)}, .payments = {{"upi", 3000}}, .tip = tip});
    const Bill owed = save({.lines = {tea()}, .customer = BillCustomer{"asha", "Asha"}, .payments = {{"credit", 1500}}});
    correct(inCash, "upi");
    // The 6000 in cash was never there, so it vanishes from the day instead of showing up as a
    // refund.
    EXPECT_EQ(since(yesterday), std::pair(Moves(), 0LL)) << "nobody gave a refund";
    now += 86'400'000;
    const qint64 today = now;
    // The bill is from yesterday, and so is its cash: 3000 and the tip of 500, which moves along.
    // Today's drawer has to stay at 0.
    correct(byUpi, "cash");
    EXPECT_EQ(since(today), std::pair(Moves(), 0LL));
    EXPECT_EQ(since(yesterday), std::pair(Moves{{CashKind::Bills, 3500}}, 3500LL));
    // This is no correction but a debt paid off, so the cash counts from now on.
    correct(owed, "cash");
    EXPECT_EQ(since(today), std::pair(Moves{{CashKind::Bills, 1500}}, 1500LL)) << "she pays it now";
}

TEST_F(BillCommands, ARidersMoneyIsNotGivenBackTwice)
{
    saveAccount(tx, rid, {.id = "ravi", .kind = AccountKind::Rider, .name = "Cash with Ravi"});
    const auto cash = [&] { return std::pair(account("ravi").balance, account("cash").balance); };
    const Bill bill = save({.lines = {tea(4)}, .payments = {{"ravi", 6000}}});
    // Ravi has handed over the whole 6000, so his account is at 0 before the edit.
    transfer(tx, rid, "ravi", "cash", 6000, "Cash from Ravi");
    BillContent less = contentOf(bill);
    less.lines = {tea(3)}, less.payments = {{"ravi", 6000}, {"cash", -1500}};
    const Bill edited = edit(bill, less);
    // The refund is taken off the rider's payment on the bill, while the cash itself leaves the
    // till. Were it taken from both accounts, Ravi would be at -1500.
    EXPECT_EQ(edited.payments, (Payments{{"ravi", 4500}}));
    EXPECT_EQ(cash(), std::pair(0LL, 4500LL));
    cancelBill(tx, desk(), edited, {}, "");
    EXPECT_EQ(cash(), std::pair(0LL, 0LL));
}

TEST_F(BillCommands, TheWalletsPartAndTheTipStayWhenADishIsGivenBack)
{
    // Asha now holds an advance of 3000, from which the credit part of the bill is paid.
    // walletUsed records those 2000.
    adjustCustomer(tx, rid, "asha", -3000, "");
    const BillCustomer asha{"asha", "Asha"};
    const BillTip tip = *billTip(500, {{"U1", "Om"}}, "upi");
    const Bill bill = save({.lines = {tea(4)}, .customer = asha, .payments = {{"credit", 2000}, {"upi", 4000}}, .tip = tip});
    EXPECT_EQ(bill.walletUsed, 2000);
    BillContent less = contentOf(bill);
    less.lines = {tea(3)}, less.payments = {{"credit", 2000}, {"upi", 4000}, {"cash", -1500}};
    const Bill edited = edit(bill, less);
    // The 1500 given back lowers the UPI part and not the wallet's: 4000 becomes 2500.
    EXPECT_EQ(edited.payments, (Payments{{"credit", 2000}, {"upi", 2500}}));
    EXPECT_EQ(edited.walletUsed, 2000);
    EXPECT_EQ(edited.tip, tip);
    EXPECT_EQ(std::tuple(account("upi").balance, account("cash").balance, customer("asha").balance), std::tuple(4500LL, -1500LL, -1000LL));
    cancelBill(tx, desk(), edited, {}, "");
    // The cancelling returns 2500 and the tip of 500 by UPI, and 2000 to the wallet. The 1500
    // given out in cash stays where it is.
    EXPECT_EQ(std::tuple(account("upi").balance, account("cash").balance, customer("asha").balance), std::tuple(1500LL, -1500LL, -3000LL));
}

// What Asha owes or holds by now says nothing of how she paid then.
TEST_F(BillCommands, ANoteOnAnOldBillLeavesHowItWasPaid)
{
    restaurant.settings = {{"ly", {{"on", 1}}}};
    adjustCustomer(tx, rid, "asha", -6000, "");
    const BillCustomer asha{"asha", "Asha"};
    // The note grows each time, because an edit without a change would be passed over and prove
    // nothing.
    const auto noted = [&](const Bill &bill) {
        BillContent content = contentOf(bill);
        content.note = content.note.value_or("") + "PO";
        const Bill now = edit(bill, content);
        return std::tuple(now.walletUsed, now.loyalty, now.payments);
    };
    // This bill uses up the advance of 6000, so the next one, though paid alike, is owed in full.
    // That is why the first earns 3 points, one for each 2000, and the second none.
    const Bill fromWallet = save({.lines = {tea(4)}, .customer = asha, .payments = {{"credit", 6000}}});
    const Bill owed = save({.lines = {tea(4)}, .customer = asha, .payments = {{"credit", 6000}}});
    // Asha first owes far more, then holds 34000. Neither may change what the two bills say of
    // their payment.
    for (const qint64 change : {50000, -90000}) {
        adjustCustomer(tx, rid, "asha", change, "");
        EXPECT_EQ(noted(stored(fromWallet)), std::tuple(6000LL, std::optional(BillPoints{.earned = 3}), fromWallet.payments));
        EXPECT_EQ(noted(stored(owed)), std::tuple(0LL, std::optional(BillPoints()), owed.payments));
    }
    BillContent dearer = contentOf(owed);
    dearer.lines = {tea(6)}, dearer.payments = {{"credit", 9000}};
    // Just the 3000 that came on top is taken from her advance. The 6000 owed since then stays
    // owed.
    EXPECT_EQ(edit(stored(owed), dearer).walletUsed, 3000) << "she holds ₹340 by now";
}

// Somebody may have counted the milk since the bill was saved.
TEST_F(BillCommands, WhatIsAddedForTheKitchenLeavesTheShelfNow)
{
    const Bill bill = paid({tea()});
    queued();
    now += 3'600'000;
    BillContent content = contentOf(bill);
    content.lines.append(coffee());
    content.payments = {{"cash", 3500}};
    // The last argument makes the stock move carry the time of this edit, an hour after the
    // bill's.
    editBill(tx, desk(), menu, bill, content, true);
    const auto moves = pendingChangesOf(tx, rid, {"stock"});
    // Has to stop the test here if there is no move, because the next line reads the first one.
    ASSERT_EQ(moves.size(), 1u);
    EXPECT_EQ(wholeAt(parseJsonObject(moves.begin()->data), "at"), now);
}

// However a bill of ₹60 was paid, what happens to it later moves just what people hand over, or owe. Meena has nothing to do with it.
TEST_F(BillCommands, WhatHappensToAPaidBillMovesOnlyWhatIsHandedOver)
{
    restaurant.settings = {{"ly", {{"on", 1}}}};
    saveCustomer(tx, rid, {.id = "meena", .name = "Meena"});
    for (const auto &[id, kind] : {std::pair("ravi", AccountKind::Rider), {"app", AccountKind::Other}, {"link", AccountKind::Other}, {"bank", AccountKind::Bank}})
        saveAccount(tx, rid, {.id = id, .kind = kind, .name = id});
    // 20 points take 2000 off, so the way that uses them pays 4000.
    const BillAdjust points = pointsAdjust({.on = true}, 20);
    // wallet is the part of the credit that Asha's advance covers, and the rest of it she owes.
    // Two ways can therefore have equal payments, like "wallet" and "credit", and yet come out
    // differently later.
    const struct { const char *name; Payments paid; qint64 wallet; bool usesPoints; } ways[] = {
        {"cash", {{"cash", 6000}}, 0, false}, {"UPI", {{"upi", 6000}}, 0, false}, {"several", {{"cash", 2000}, {"upi", 4000}}, 0, false},
        {"in part", {{"upi", 2000}, {"credit", 4000}}, 0, false}, {"wallet", {{"credit", 6000}}, 6000, false}, {"wallet and UPI", {{"credit", 2000}, {"upi", 4000}}, 2000, false},
        {"points", {{"cash", 4000}}, 0, true}, {"credit", {{"credit", 6000}}, 0, false}, {"link", {{"link", 6000}}, 0, false}, {"rider", {{"ravi", 6000}}, 0, false},
        {"app", {{"app", 6000}}, 0, false},
    };
    using Change = QMap<QString, qint64>;        // of accounts and customers, without those that stay
    // The credit account is left out, since the balances of the customers stand for the same money
    // and it would count twice.
    const auto balances = [&] {
        Change now;
        for (const MoneyAccount &account : allRecords<MoneyAccount>(tx, rid))
            if (account.id != u"credit")
                now[account.id] = account.balance;
        for (const Customer &customer : allRecords<Customer>(tx, rid))
            now[customer.id] = customer.balance;
        return now;
    };
    const auto sumOf = [](const Change &now) { return std::accumulate(now.begin(), now.end(), qint64(0)); };
    const auto dayClose = [&] { return cashDay({}, pendingTxnsNow(tx, rid), {QDateTime::fromMSecsSinceEpoch(0), QDateTime::fromMSecsSinceEpoch(now + 1)}).total(); };
    for (const auto &way : ways) {
        // Saves a bill paid in the given way, lets something happen to it and returns what that
        // moved. The two checks on reports and day close count from before the save, but the
        // returned change from after it.
        const auto changeBy = [&](auto happens) {
            // Earlier rounds leave Asha with some balance. She has to hold exactly what this way
            // takes from the wallet: for 2000 her balance is brought to -2000.
            if (const qint64 missing = -way.wallet - customer("asha").balance)
                adjustCustomer(tx, rid, "asha", missing, "");
            BillContent content{.lines = {tea(4)}, .customer = BillCustomer{"asha", "Asha"}, .payments = way.paid};
            if (way.usesPoints)
                content.adjusts = {points};
            const Change atFirst = balances();
            const qint64 closed = dayClose();
            const Bill bill = save(content);
            EXPECT_EQ(bill.walletUsed, way.wallet) << way.name;
            const Change before = balances();
            happens(bill, content);
            Change changes = balances();
            EXPECT_EQ(sumOf(changes) - sumOf(atFirst), summarize({stored(bill)}).netSales) << way.name << ": reports show what came in or is owed";
            EXPECT_EQ(dayClose() - closed, changes["cash"] - atFirst["cash"]) << way.name << ": the close of the day expects what is in the drawer";
            for (const auto &[id, balance] : before.asKeyValueRange())
                if ((changes[id] -= balance) == 0)
                    changes.remove(id);
            return changes;
        };
        const auto edited = [&](BillContent content, const Bill &bill, const std::optional<QString> &account) { return edit(bill, paidAgain(tx, rid, bill, content, account)); };
        // Makes a step for changeBy that sets the number of teas and names the account for the
        // difference. Without an account, paidAgain has to find the place for it.
        const auto priced = [&](double qty, std::optional<QString> account) {
            return [=, &edited](const Bill &bill, BillContent content) {
                content.lines = {tea(qty)};
                const Bill now = edited(content, bill, account);
                // Points count what was really paid, so credit is taken off and the wallet's part
                // added again: 7500 paid in cash gives 3.
                EXPECT_EQ(now.loyalty->earned, (now.total - creditPart(now.payments) + now.walletUsed) / 2000) << way.name << " points follow what was paid";
            };
        };
        const qint64 owed = creditPart(way.paid) - way.wallet;
        EXPECT_EQ(changeBy(priced(5, "cash")), (Change{{"cash", 1500}})) << way.name << " dearer";
        const bool isAllFromWallet = way.wallet == 6000;         // no money came in that could go back
        // 1500 goes back. It comes off the debt if there is one, returns to the wallet if that
        // paid for everything, and else leaves the drawer, even where the payment was by UPI, link
        // or app.
        EXPECT_EQ(changeBy(priced(3, owed > 0 ? std::nullopt : std::optional<QString>("cash"))), owed > 0 || isAllFromWallet ? (Change{{"asha", -1500}}) : (Change{{"cash", -1500}})) << way.name << " cheaper";

        // Takes each payment from where it went, with credit standing for Asha, and puts the sum
        // into the bank. The same without the bank is what a cancelled bill has to give back.
        Change moved, back;
        for (const Payment &payment : way.paid) {
            moved[payment.account == u"credit" ? "asha" : payment.account] -= payment.amount;
            moved["bank"] += payment.amount;
        }
        back = moved;
        back.remove("bank");
        EXPECT_EQ(changeBy(priced(4, "bank")), moved) << way.name << " saved wrongly";

        const qint64 onCredit = creditPart(way.paid);
        const auto toMeena = [&](const Bill &bill, BillContent content) {
            content.customer = BillCustomer{"meena", "Meena"};
            content.payments = bill.payments;
            // Meena holds no advance, so nothing can come from her wallet. What was on credit
            // becomes her debt and leaves Asha's balance, while other payments stay where they
            // are.
            EXPECT_EQ(edit(bill, content).walletUsed, 0) << way.name;
        };
        EXPECT_EQ(changeBy(toMeena), onCredit ? (Change{{"asha", -onCredit}, {"meena", onCredit}}) : Change()) << way.name << " another customer";

        const auto cancelled = [&](const Bill &bill, const BillContent &) { cancelBill(tx, desk(), bill, {}, ""); };
        EXPECT_EQ(changeBy(cancelled), back) << way.name << " cancelled";
        // Ravi hands over all he has before the cancelling, so a bill he was paid for must be paid
        // back from the till and leave him at 0. The checks inside changeBy apply here as well.
        const auto afterHandover = [&](const Bill &bill, const BillContent &) {
            transfer(tx, rid, "ravi", "cash", account("ravi").balance, "Cash from Ravi");
            cancelBill(tx, desk(), bill, {}, "");
            EXPECT_EQ(account("ravi").balance, 0) << way.name;
        };
        changeBy(afterHandover);
    }
}

TEST_F(BillCommands, EditingAndCancellingNeedTheRight)
{
    const Bill bill = paid({tea()});
    // The role changes after the bill is paid, so what is refused is the edit and the cancelling.
    restaurant.role = "captain";
    EXPECT_EQ(refusalOf([&] { edit(bill, {.lines = {tea(2)}}); }), "You do not have permission to edit a saved bill.");
    EXPECT_EQ(refusalOf([&] { cancelBill(tx, desk(), bill, {}, ""); }), "You need a manager’s approval to cancel a bill.");
    // The same call as the one before, but with an approval.
    cancelBill(tx, desk(), bill, "approval 7", "");
    EXPECT_EQ(stored(bill).status, BillStatus::Voided);
    EXPECT_EQ(account("cash").balance, 0);
}

TEST_F(BillCommands, ADeliveryGoesToTheDoorOfACorrectedCustomer)
{
    saveCustomer(tx, rid, {.id = "dev", .name = "Dev", .phone = "9000000002", .address = "Flat 2, Baner"});
    // The address moves to Dev's when it came from the customer's record, and stays when it came
    // with a web order.
    for (const auto &[webOrder, address] : {std::pair(std::optional<QString>(), "Flat 2, Baner"), {"W1", "Flat 104, Aundh"}}) {       // a guest has said where they are
        const auto toAsha = [webOrder = webOrder](const Bill &bill) {
            return Delivery::forBill(bill, {.customerId = "asha", .customerName = "Asha", .address = "Flat 104, Aundh", .landmark = "Temple", .pin = LatLng{18.5, 73.8}, .webOrderId = webOrder}, {}, 1);
        };
        const Bill bill = save({.lines = {tea(2)}, .type = OrderType::Delivery, .customer = BillCustomer{.id = "asha", .name = "Asha"}}, {.payLater = true, .delivery = toAsha});
        edit(bill, {.lines = {tea(2)}, .type = OrderType::Delivery, .customer = BillCustomer{.id = "dev", .name = "Dev"}});
        const Delivery now = *deliveriesNow(tx, rid).find(bill.id);
        EXPECT_EQ(std::pair(now.customerName, now.address), std::pair(std::optional<QString>("Dev"), std::optional<QString>(address)));
        // The pin belongs to the old address and has to go when that is replaced.
        EXPECT_EQ(now.pin.has_value(), webOrder.has_value()) << "it is the pin of that address";
    }
}

TEST_F(BillCommands, ADeliveryFollowsItsBill)
{
    // The delivery gets the id of its bill, by which it is found again below. At first the whole
    // total is due.
    const auto delivery = [](const Bill &bill) { return Delivery{.id = bill.id, .total = bill.total, .due = bill.total}; };
    const Bill bill = save({.lines = {tea(2)}, .type = OrderType::Delivery}, {.payLater = true, .delivery = delivery});
    recordPrepaid(tx, desk(), bill, {"upi", 1000});
    const auto money = [&] {
        const Delivery now = *deliveriesNow(tx, rid).find(bill.id);
        return std::tuple(now.total, now.prepaid, now.due);
    };
    const Bill larger = edit(bill, {.lines = {tea(4)}, .type = OrderType::Delivery});
    // The prepaid 1000 is kept and what is due follows the total: 6000 - 1000.
    EXPECT_EQ(money(), std::tuple(6000, 1000, 5000));
    deliveryStep(tx, rid, bill.id, DeliveryStatus::Failed, {});
    edit(larger, {.lines = {tea(3)}, .type = OrderType::Delivery});
    EXPECT_EQ(money(), std::tuple(4500, 1000, 3500)) << "the rider brings it once more, and takes what it costs now";
    // The copy is the first of three versions. The cancelling still closes the delivery and
    // returns the 1000 paid ahead.
    cancelBill(tx, desk(), bill, {}, "");
    EXPECT_EQ(deliveriesNow(tx, rid).find(bill.id)->status, DeliveryStatus::Cancelled) << "nobody drives out for it";
    EXPECT_EQ(refusalOf([&] { recordPrepaid(tx, desk(), bill, {"upi", 0}); }), "Enter the amount that came in.");
    EXPECT_EQ(account("upi").balance, 0) << "what was paid ahead goes back";
}

// The dialog says how much: its payments are what stays here.
TEST_F(BillCommands, WhatWasPaidAheadAndIsTooMuchForAnEditedBillGoesBack)
{
    const auto delivery = [](const Bill &bill) { return Delivery{.id = bill.id, .total = bill.total, .due = bill.total}; };
    const Bill bill = save({.lines = {tea(3)}, .type = OrderType::Delivery}, {.payLater = true, .delivery = delivery});
    recordPrepaid(tx, desk(), bill, {"upi", 4000});
    BillContent less{.lines = {tea(2)}, .type = OrderType::Delivery};
    // 4000 was paid ahead for what now costs 3000. Without payments in the content, the edit
    // doesn't decide by itself to give 1000 back.
    EXPECT_EQ(refusalOf([&] { edit(bill, less); }), "The payment does not add up to the bill total.") << "nobody was told to give ₹10 back";
    // Says that 3000 stays, so the other 1000 leaves the UPI account and the bill counts as paid.
    less.payments = {{"upi", 3000}};
    const Bill edited = edit(bill, less);
    EXPECT_EQ(std::pair(edited.status, edited.payments), std::pair(BillStatus::Paid, less.payments));
    EXPECT_EQ(account("upi").balance, 3000);
    EXPECT_EQ(stillToCome(*deliveriesNow(tx, rid).find(bill.id)), 0);
    cancelBill(tx, desk(), edited, {}, "");
    EXPECT_EQ(account("upi").balance, 0);
}

TEST_F(BillCommands, WhatWasPaidForADeliveryGoesBackWhenItCostsNothingAnyMore)
{
    const Bill bill = save({.lines = {tea(2)}, .type = OrderType::Delivery, .payments = {{"cash", 3000}}});
    BillContent free = contentOf(bill);
    // All of it is taken off, so the total is 0. The 3000 has to go back and the bill stays Paid,
    // not unpaid for want of a payment.
    free.adjusts = {{.source = AdjustSource::Discount, .percent = true, .value = 100, .name = "On the house"}};
    const Bill edited = edit(bill, paidAgain(tx, rid, bill, free, {}));
    EXPECT_EQ(std::tuple(edited.status, edited.total, account("cash").balance), std::tuple(BillStatus::Paid, 0LL, 0LL));
}

// Another till has made the bill smaller before it knew that ₹40 were paid.
TEST_F(BillCommands, WhatIsTooMuchAheadIsNotSettledAway)
{
    const auto delivery = [](const Bill &bill) { return Delivery{.id = bill.id, .total = bill.total, .due = bill.total}; };
    Bill bill = save({.lines = {tea(3)}, .type = OrderType::Delivery}, {.payLater = true, .delivery = delivery});
    recordPrepaid(tx, desk(), bill, {"upi", 4000});
    bill.lines = {tea(2)};
    bill.total = 3000;
    // Writes the smaller bill past editBill, which would have refused it, and so leaves 4000 paid
    // ahead on a total of 3000.
    putBill(tx, rid, bill);
    EXPECT_EQ(refusalOf([&] { settleBill(tx, desk(), bill, {}); }), "₹10 too much was paid ahead. Edit the bill and save it to give that back.");
    // An edit that names the 3000 to keep is the way out that the refusal speaks of.
    const Bill edited = edit(bill, {.lines = bill.lines, .type = OrderType::Delivery, .payments = {{"upi", 3000}}});
    EXPECT_EQ(std::pair(edited.status, account("upi").balance), std::pair(BillStatus::Paid, 3000LL));
}

// ₹10 came in before the rider left, and perhaps the rest at the door: nobody pays that again.
TEST_F(BillCommands, WhatWasPaidForADeliveryIsNotTakenAgain)
{
    const auto delivery = [](const Bill &bill) { return Delivery{.id = bill.id, .total = bill.total, .due = bill.total}; };
    for (const bool isPaidAtDoor : {false, true}) {
        // The balances are compared with those at the start of each round, not with 0.
        const qint64 inDrawer = account("cash").balance, online = account("upi").balance;
        const Bill bill = save({.lines = {tea(2)}, .type = OrderType::Delivery}, {.payLater = true, .delivery = delivery});
        recordPrepaid(tx, desk(), bill, {"upi", 1000});
        const Payments rest{{"cash", 2000}};
        // In the second round the rest is in the cash account before the bill is settled, so
        // settling must not book it again.
        if (isPaidAtDoor) {
            queueDeliveryPay(tx, rid, bill.id, rest, {});
            recordPayment(tx, rid, rest, {.billId = bill.id, .note = "door"});
        }
        // Offers the whole 3000, of which at least 1000 has already come in.
        EXPECT_EQ(refusalOf([&] { settleBill(tx, desk(), bill, {.payments = {{"cash", 3000}}}); }), "The payment does not add up to the bill total.");
        // Just what is still to come is offered, which is nothing if the door has paid. Both
        // rounds have to end with the same payments and balances.
        const Bill settled = settleBill(tx, desk(), bill, {.payments = isPaidAtDoor ? Payments() : rest});
        EXPECT_EQ(settled.payments, (Payments{{"upi", 1000}, {"cash", 2000}}));
        EXPECT_EQ(std::pair(account("cash").balance - inDrawer, account("upi").balance - online), std::pair(2000LL, 1000LL));
        cancelBill(tx, desk(), settled, {}, "");
        EXPECT_EQ(std::pair(account("cash").balance, account("upi").balance), std::pair(inDrawer, online));
    }
}

// They fetch it after all, and leave a tip where their first payment has come in, too. The account has all of it.
TEST_F(BillCommands, ATipOnWhatWasPaidAheadIsInItsAccount)
{
    const auto delivery = [](const Bill &bill) { return Delivery{.id = bill.id, .total = bill.total, .due = bill.total}; };
    const Bill ordered = save({.lines = {tea(2)}, .type = OrderType::Delivery}, {.payLater = true, .delivery = delivery});
    recordPrepaid(tx, desk(), ordered, {"upi", 1000});
    // The bill turns from a delivery into a takeaway, and the 1000 paid ahead must still count
    // towards its total.
    const Bill fetched = edit(ordered, {.lines = ordered.lines, .type = OrderType::Takeaway});
    settleBill(tx, desk(), fetched, {.payments = {{"upi", 2000}}, .tip = BillTip{.amount = 500, .account = "upi"}});
    // 1000 ahead, 2000 now and the tip of 500, all in one account.
    EXPECT_EQ(account("upi").balance, 3500);
}
