// Devices that hear each other, of which only some have the internet. One goes on with what another did, or sends it for them, and in the
// end the account and all devices have the same, once.
#include "cloud/store/audit.h"
#include "cloud/two_tills.h"
#include "core/db/restaurants.h"
#include "features/data/menu_commands.h"
#include "features/day/shifts.h"
#include "features/delivery/delivery_money.h"
#include "features/delivery/rider_choice.h"
#include "features/inventory/stock_commands.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/lan/shared_changes.h"
#include "features/loyalty/bill_points.h"
#include "features/loyalty/loyalty_board.h"
#include "features/money/expense_commands.h"
#include "features/orders/boards.h"
#include "features/orders/day_closes.h"
#include "features/orders/peer_changes.h"
#include "features/purchases/purchase_commands.h"
#include "features/security/audit_log.h"
#include "features/selling/held_carts.h"

namespace {

// In milliseconds, like the clocks that pass() and wait() move.
constexpr qint64 minute = 60'000;

// The counter hosts the local network. Nobody has the internet at first.
struct Neighbours : TwoTills {
    // Kept by sender, not by listener: what a till has told one device, tell() does not repeat to
    // another. Clearing it makes them start over.
    std::map<BillingTill *, Offered> offered;

    void SetUp() override
    {
        TwoTills::SetUp();
        for (BillingTill *till : {&counter, &tablet}) {
            till->device.run([](Tx &tx) { setValue(tx, "lan.key." + cafeId, "secret"); });
            till->wire.set(Wire::Cut);
        }
        counter.orders->setHostsLan(true);
        pass(1000);
    }
    void tell(BillingTill &from, BillingTill &to)
    {
        // Asks until no news is left. It goes one way only, so an answer needs a tell() of its
        // own.
        for (std::vector<LanItem> items; !(items = from.news(offered[&from])).empty();)
            to.hear(items);
    }
    void meet()
    {
        // The counter speaks first, so the tablet has heard it before it tells its own news. What
        // the counter has to say to that waits for the next meet().
        tell(counter, tablet);
        tell(tablet, counter);
        pass(5000);
    }
    void goOnline(BillingTill &till)
    {
        // The wire stays whole afterwards, so a test that wants the till offline again must cut
        // it.
        till.wire.set(Wire::Whole);
        (void)till.trySync();                    // one that began before may still fail
        // A failed assertion leaves only this function. The test itself goes on, marked as failed.
        for (int i = 0; i < 4; ++i)
            ASSERT_TRUE(till.trySync());
    }
    void expectAllAgree()
    {
        // In the first round the tablet asks before the counter has sent its share, so it takes a
        // second one to fetch that from the account. Both tills are online at the end.
        for (int round = 0; round < 2; ++round) {
            goOnline(tablet);
            goOnline(counter);
            meet();
        }
        expectAgreement();
    }
    template <class F>
    auto at(BillingTill &till, F work)
    {
        // The desk is asked for at each call, so the work sees the till's present time and person.
        return till.device.run([&](Tx &tx) { return work(tx, till.desk()); });
    }
    template <class F>
    auto inAccount(F look)
    {
        return server.store.transaction([&](Tx &tx) { return look(tx); });
    }
};

// Serves only where a bill is stored, and is sure to mean the right one only while there is a
// single bill, as in the cases below.
Bill firstBill(Tx &tx) { return storedBills(tx, cafeId).first(); }
std::string billIn(Tx &tx, const Desk &)
{
    const Bill bill = firstBill(tx);
    // Two teas at 1500, paid in cash, read "p 3000 cash 3000". Where there is no cash account yet,
    // its balance counts as 0.
    return billStatusCode(bill.status).toStdString() + ' ' + std::to_string(bill.total) + " cash " + std::to_string(recordWith<MoneyAccount>(tx, cafeId, "cash").value_or(MoneyAccount()).balance);
}

// Work that begins on one device and is continued on another. The members are plain function
// pointers, so the lambdas in the table can capture nothing and have to find the bill or record in
// the device's own data.
struct Case {
    const char *name;
    void (*begin)(Tx &, const Desk &);           // at the counter
    void (*goOn)(Tx &, const Desk &);            // at the tablet, which has only heard of it
    std::string (*result)(Tx &, const Desk &);
    const char *expected;
};
// Without it gtest would print the bytes of the struct when a case fails.
void PrintTo(const Case &one, std::ostream *out) { *out << one.name; }

// A tea costs 1500, so five make 7500. The cancelled bill keeps its total of 3000 while the cash
// goes back to 0. Of 50 kg of rice 2.5 are wasted, and to_string gives 47.500000, which is cut to
// four characters.
const Case cases[] = {
    {"PaidBillCancelled", [](Tx &tx, const Desk &desk) { saveBill(tx, desk, cafeMenu(), paid({tea(2)})); },
     [](Tx &tx, const Desk &desk) { cancelBill(tx, desk, firstBill(tx), {}, "mistake"); }, billIn, "v 3000 cash 0"},
    {"PaidBillEdited", [](Tx &tx, const Desk &desk) { saveBill(tx, desk, cafeMenu(), paid({tea(2)})); },
     [](Tx &tx, const Desk &desk) { editBill(tx, desk, cafeMenu(), firstBill(tx), paid({tea(5)})); }, billIn, "p 7500 cash 7500"},
    {"PrintedBillPaid", [](Tx &tx, const Desk &desk) { saveBill(tx, desk, cafeMenu(), {.lines = {tea(2)}, .type = OrderType::Takeaway}, {.payLater = true}); },
     [](Tx &tx, const Desk &desk) { settleBill(tx, desk, firstBill(tx), {.payments = {{"cash", 3000}}}); }, billIn, "p 3000 cash 3000"},
    {"SavedCartBilled", [](Tx &tx, const Desk &) { queueOrderChange(tx, cafeId, {.kind = "hold", .op = "put", .docId = "cart", .details = {{"data", {{"at", 1}}}}}); },
     [](Tx &tx, const Desk &) { queueOrderChange(tx, cafeId, {.kind = "hold", .op = "del", .docId = "cart"}); },
     [](Tx &tx, const Desk &) { return std::to_string(boardNow(tx, cafeId, "hold").size()); }, "0"},
    {"ExpenseCancelled", [](Tx &tx, const Desk &desk) { addExpense(tx, cafeId, {.category = "gas", .amount = 40000, .accountId = "cash", .paidAt = desk.seconds * 1000, .day = 20270115}); },
     [](Tx &tx, const Desk &) { cancelExpense(tx, cafeId, expenseWith(tx, cafeId, docsOfKind(tx, cafeId, "exp").front().docId).value(), "Asha"); },
     [](Tx &tx, const Desk &) { return std::to_string(recordWith<MoneyAccount>(tx, cafeId, "cash")->balance); }, "0"},
    {"NewItemWasted", [](Tx &tx, const Desk &) { saveItem(tx, cafeId, {.id = "rice", .name = "Rice", .unit = "kg"}, 50); },
     [](Tx &tx, const Desk &) { waste(tx, cafeId, "rice", 2.5, WasteReason::Spoiled, ""); },
     [](Tx &tx, const Desk &) { return std::to_string(recordWith<InventoryItem>(tx, cafeId, "rice")->qty).substr(0, 4); }, "47.5"},
    {"NewDishCorrected", [](Tx &tx, const Desk &) { saveDish(tx, cafeId, {.id = "SOUP01", .name = "Soup", .categoryId = "drinks", .price = 9000}); },
     [](Tx &tx, const Desk &) { saveDish(tx, cafeId, {.id = "SOUP01", .name = "Soup", .categoryId = "drinks", .price = 12000}); },
     [](Tx &tx, const Desk &) { return std::to_string(Menu::fromJson(storedMenu(tx, cafeId)).dishes.find("SOUP01")->price); }, "12000"},
};

// Each has a device of their own, and is signed in there.
struct Staff : Neighbours {
    // Held by pointer, since hire() gives out references and offered has the addresses as keys:
    // both must stay valid when the vector grows.
    std::vector<std::unique_ptr<BillingTill>> devices;

    // Knows all, and has no internet from now on.
    BillingTill &hire(const char *role)
    {
        const QString id = addStaff(cafeId, role);
        BillingTill &till = *devices.emplace_back(std::make_unique<BillingTill>(server.url(), signIn(id), Actor{id, role}));
        till.device.run([&](Tx &tx) {
            setValue(tx, "lan.key." + cafeId, "secret");
            setValue(tx, "account.user", QString::fromStdString(writeJson(OwnerUser{.id = id, .fullName = QString(role)}.toJson())));
        });
        isNow(till, role);
        // The counter sends what it has first, so that the new device fetches it too. It stays
        // online afterwards, and tests that need it offline cut it themselves.
        goOnline(counter);
        // No time passes, but the new device gets the counter's clock before it syncs.
        wait(0);
        goOnline(till);
        till.wire.set(Wire::Cut);
        return till;
    }
    void isNow(BillingTill &till, const char *role)
    {
        // Changes only what the device believes. The role in the account is set apart from this,
        // on the server.
        till.device.run([&](Tx &tx) { replaceRestaurants(tx, {{.id = cafeId, .name = "Cafe", .country = "IN", .role = role, .settings = "{}"}}); });
    }
    void wait(qint64 milliseconds)
    {
        pass(milliseconds);
        // After pass() alone these devices would keep their old time, so a test that calls it
        // directly sets the clock by hand where it matters.
        for (const auto &till : devices)
            till->device.now = counter.device.now.load();
    }
    // After an hour the counter does it for them.
    void sendByCounter(BillingTill &till)
    {
        // The till itself stays offline, and what it does after this moment is not part of what
        // the counter sends.
        tell(till, counter);
        wait(60 * minute);
        goOnline(counter);
    }
};

// The flag says whether the counter, where the work began, is the first to go online.
struct GoingOn : Neighbours, ::testing::WithParamInterface<std::tuple<Case, bool>> {};

}

// Seven cases in two orders make 14 tests, with names such as PaidBillEditedMakerOnlineFirst.
// gtest needs them unique and without spaces or punctuation.
INSTANTIATE_TEST_SUITE_P(Neighbours, GoingOn, ::testing::Combine(::testing::ValuesIn(cases), ::testing::Bool()), [](const auto &info) {
    return std::get<0>(info.param).name + std::string(std::get<1>(info.param) ? "MakerOnlineFirst" : "OtherOnlineFirst");
});

TEST_P(GoingOn, HoldsWhoeverIsOnlineFirst)
{
    const auto &[one, isMakerFirst] = GetParam();
    at(counter, one.begin);
    meet();
    // The tablet finds the bill or record only because meet() has brought it: nothing has gone to
    // the server yet.
    at(tablet, one.goOn);
    meet();
    EXPECT_EQ(at(counter, one.result), one.expected) << "without the internet";
    // When the first till has synced, the other has still to ask the server. The result may not
    // change in between either, so it is checked after each step and not just at the end.
    for (BillingTill *till : {isMakerFirst ? &counter : &tablet, isMakerFirst ? &tablet : &counter}) {
        goOnline(*till);
        meet();
        EXPECT_EQ(at(*till, one.result), one.expected) << "once it has asked the server";
    }
    expectAllAgree();
    EXPECT_EQ(at(counter, one.result), one.expected);
    EXPECT_EQ(complaints(), "");
}

// The account has counted them, and hears of the correction last.
TEST_F(Neighbours, ThePointsOfACorrectedBillAreGoneOnceOnEachDevice)
{
    for (BillingTill *till : {&counter, &tablet})
        till->restaurant.settings = {{"ly", {{"on", 1}, {"mr", 1}}}};
    waitFor(counter.orders->change(cafeId, adjustPoints, counter.restaurant, "asha", 100, "gift"));
    BillContent content{.lines = {tea(10)}, .adjusts = {pointsAdjust(LoyaltySettings::of(counter.restaurant), 40)}, .customer = BillCustomer{"asha", "Asha"}};
    content.payments = {{"cash", computeTotals(content.lines, content.adjusts).total}};
    const Bill bill = counter.save(content);
    // All of it has reached the account here, and only then are both cut off. The correction
    // therefore travels by the local network alone.
    expectAllAgree();
    for (BillingTill *till : {&counter, &tablet})
        till->wire.set(Wire::Cut);
    content.lines[0].qty = 12;
    content.payments = {{"cash", computeTotals(content.lines, content.adjusts).total}};
    at(counter, [&](Tx &tx, const Desk &desk) { editBill(tx, desk, cafeMenu(), bill, content); });
    meet();
    // 100 given less 40 spent leaves 60, plus what the first bill earned. If the correction took
    // the 40 off once more, 20 would be left instead of the 60.
    for (BillingTill *till : {&counter, &tablet})
        EXPECT_EQ(at(*till, [](Tx &tx, const Desk &) { return loyaltyNow(tx, cafeId).value("asha").points; }), 60 + bill.loyalty->earned);
}

// Its battery dies before it has been online.
TEST_F(Neighbours, WhatALostPhoneHasSoldStaysInTheBooks)
{
    at(tablet, [](Tx &tx, const Desk &) { saveCustomer(tx, cafeId, {.id = "meena", .name = "Meena"}); });
    // On credit, so it brings no cash. Its customer was made on the phone too and has to travel
    // along.
    BillContent onCredit = paid({coffee(5)}, "credit");
    onCredit.customer = BillCustomer{.id = "meena", .name = "Meena"};
    (void)tablet.save(onCredit);
    const Bill sold = tablet.save(paid({tea(2)}));
    meet();
    EXPECT_EQ(counter.bill(sold.id).value().billedBy, tablet.actor) << "reports name who sold it, also without the internet";
    const std::string books = counter.device.run([](Tx &tx) { return mistakesInBooks(tx, cafeId); });
    pass(10 * minute);
    // Ten minutes after they met, the counter still keeps the phone's bills to itself. After 16 it
    // sends them in the phone's place.
    goOnline(counter);
    EXPECT_EQ(inAccount([](Tx &tx) { return docsOfKind(tx, cafeId, "order").size(); }), 0u) << "it may still send them in its own name";
    pass(6 * minute);
    goOnline(counter);
    for (const auto &mistakes : {books, counter.device.run([](Tx &tx) { return mistakesInBooks(tx, cafeId); }), inAccount([](Tx &tx) { return mistakesInBooks(tx, cafeId); })})
        EXPECT_EQ(mistakes, "");
    // Two teas at 1500. The five coffees were on credit and leave the cash alone.
    EXPECT_EQ(inAccount([](Tx &tx) { return recordWith<MoneyAccount>(tx, cafeId, "cash").value_or(MoneyAccount()).balance; }), 3000);
    EXPECT_EQ(inAccount([](Tx &tx) { return recordWith<Customer>(tx, cafeId, "meena").value_or(Customer()).name; }), "Meena");

    // The phone still has the same sales from its own side, and they must not count twice.
    expectAllAgree();                            // it is found again
    EXPECT_EQ(complaints(), "");
}

// The counter breaks, and with it the host. Whoever has gone on with its bills sends them first.
TEST_F(Neighbours, WhatWaitsForALostCounterGoesWithoutItInTheEnd)
{
    // One bill is still to be paid and one is paid, so the tablet can settle the first and cancel
    // the second. Neither has reached the account.
    const Bill printed = counter.save({.lines = {tea(2)}, .type = OrderType::Takeaway}, {.payLater = true}), sold = counter.save(paid({tea(1)}));
    meet();
    at(tablet, [&](Tx &tx, const Desk &desk) {
        settleBill(tx, desk, printed, {.payments = {{"cash", 3000}}});
        cancelBill(tx, desk, sold, {}, "mistake");
    });
    // The tablet's changes rest on bills that the account has never seen, so they wait while the
    // counter may still bring them.
    goOnline(tablet);
    EXPECT_EQ(inAccount([](Tx &tx) { return docsOfKind(tx, cafeId, "order").size(); }), 0u) << "it may come back";
    pass(31 * minute);
    goOnline(tablet);
    // Nothing is left waiting, and as the next lines show, the counter's two bills have gone out
    // along with the changes.
    EXPECT_EQ(tablet.device.run(&pendingChangeCount), 0);
    EXPECT_EQ(inAccount([&](Tx &tx) { return storedBill(tx, cafeId, printed.id)->status; }), BillStatus::Paid);
    EXPECT_EQ(inAccount([&](Tx &tx) { return storedBill(tx, cafeId, sold.id)->status; }), BillStatus::Voided);
    EXPECT_EQ(inAccount([](Tx &tx) { return mistakesInBooks(tx, cafeId); }), "");
    // The counter returns with its own copy of the two bills, which must not come in a second
    // time.
    expectAllAgree();
    EXPECT_EQ(complaints(), "");
}

// The counter's person may do all of it. But who did it at the tablet may not be allowed to, or be nobody of the restaurant.
TEST_F(Neighbours, NobodyLendsTheirRightsToAnotherDevice)
{
    // Worth 1500, 3000 and 4500, so the amounts below show which version of a bill the account
    // has.
    const Bill first = counter.save(paid({tea(1)})), second = counter.save(paid({tea(2)})), printed = counter.save({.lines = {tea(3)}, .type = OrderType::Takeaway}, {.payLater = true});
    goOnline(counter);
    meet();
    // The account has the three bills now. What follows at the tablet reaches the counter alone.
    counter.wire.set(Wire::Cut);
    at(tablet, [&](Tx &tx, const Desk &desk) {
        cancelBill(tx, desk, first, {}, "mistake");
        editBill(tx, desk, cafeMenu(), second, paid({tea(1)}));
        settleBill(tx, desk, printed, {.payments = {{"cash", 4500}}});
        sendKot(tx, desk, "T1", {tea(1)});
        queueOrderChange(tx, cafeId, {.kind = "loy", .op = "adj", .docId = "asha", .details = {{"pts", 5000}}});
        closeDay(tx, cafeId, 20270115, {{"n", 3}});
        saveItem(tx, cafeId, {.id = "milk", .name = "Fresh milk", .unit = "l"});
        saveDish(tx, cafeId, {.id = "TEA001", .name = "Tea", .categoryId = "drinks", .price = 100});
    });
    meet();
    (void)counter.save(paid({coffee(1)}));       // needs nothing of all that, though there is milk in it
    // Starts from the bill as the tablet left it, at 1500, and makes it four teas, 6000. The
    // account must not get this ahead of the tablet's own edit.
    const Bill again = at(counter, [&](Tx &tx, const Desk &desk) { return editBill(tx, desk, cafeMenu(), *storedBill(tx, cafeId, second.id), paid({tea(4)})); });
    pass(60 * minute);
    goOnline(counter);
    const auto known = [&](const Bill &bill) {
        return inAccount([&](Tx &tx) { const Bill now = storedBill(tx, cafeId, bill.id).value(); return billStatusCode(now.status).toStdString() + std::to_string(now.total); });
    };
    EXPECT_EQ(known(first), "p1500");
    EXPECT_EQ(known(second), "p3000") << "what was done to it at the counter builds on what waits";
    // Payment and KOT do go through by way of the counter, unlike the cancellation and the edit
    // above.
    EXPECT_EQ(known(printed), "p4500");
    EXPECT_TRUE(inAccount([](Tx &tx) { return getDoc(tx, cafeId, "run", "T1"); }));
    // Neither the points nor the closed day are passed on in the name of the counter's person.
    for (const char *kind : {"loy", "day"})
        EXPECT_EQ(inAccount([&](Tx &tx) { return docsOfKind(tx, cafeId, kind).size(); }), 0u) << kind;
    EXPECT_FALSE(Menu::fromJson(inAccount([](Tx &tx) { return storedMenu(tx, cafeId); })).dishes.find("TEA001"));
    EXPECT_EQ(inAccount([](Tx &tx) { return mistakesInBooks(tx, cafeId); }), "");
    EXPECT_EQ(at(counter, [&](Tx &tx, const Desk &) { return storedBill(tx, cafeId, first.id)->status; }), BillStatus::Voided) << "here it stays as people saw it";

    expectAllAgree();
    // Once the tablet has been online itself, its cancellation counts, and the counter's edit to
    // 6000, which had to wait for the tablet's, follows.
    EXPECT_EQ(known(first), "v1500");
    EXPECT_EQ(known(again), "p6000");
}

// The owner is signed in at the host, and each phone is somebody else's. One of them never comes back.
TEST_F(Staff, WhoeverSoldItIsNamedThoughTheHostSendsIt)
{
    const Bill printed = counter.save({.lines = {tea(2), coffee()}, .type = OrderType::Takeaway}, {.payLater = true});
    BillingTill *const vikram = &hire("cashier"), *const om = &hire("captain");
    counter.wire.set(Wire::Cut);
    const BillAdjust discount{.percent = true, .value = 10, .name = "Regular"};
    BillContent cheaper{.lines = {tea(2)}, .adjusts = {discount}};
    // 10% off 3000 leaves 2700, and the payment has to match that.
    cheaper.payments = {{"cash", computeTotals(cheaper.lines, cheaper.adjusts).total}};
    const Bill sold = vikram->save(cheaper), other = om->save(paid({coffee()}));
    vikram->sendKot("T1", {tea(1)});
    om->sendKot("T2", {tea(1)});
    waitFor(vikram->orders->change(cafeId, startDay, 20270115, qint64(100'000), QString(), vikram->actor));
    (void)om->save({.lines = {tea(2), coffee(1, "L3")}}, {.payLater = true, .reuse = printed});      // as dear, but not the same coffee: he sends that himself
    // With a KOT number the dish counts as sent to the kitchen, so taking it off leaves a line in
    // the log checked below.
    BillLine cooked = coffee(2);
    cooked.kotNo = 1;
    om->device.run([&](Tx &tx) { tellTakenOff(tx, {.restaurantId = cafeId}, {cooked}, {}); });           // of a saved cart: that as well
    for (BillingTill *phone : {vikram, om})
        tell(*phone, counter);
    pass(60 * minute);
    goOnline(counter);
    // pass() has not moved this phone's clock. The other phone gets no such line, as it never
    // syncs again.
    om->device.now = counter.device.now.load();
    om->wire.set(Wire::Whole);
    ASSERT_TRUE(om->trySync() && om->trySync());

    const auto billedBy = [&](const Bill &bill) { return inAccount([&](Tx &tx) { return storedBill(tx, cafeId, bill.id).value().billedBy; }); };
    EXPECT_EQ(billedBy(sold), vikram->actor);
    EXPECT_EQ(billedBy(other), om->actor);
    // The counter asks the account first, so the names below are more than what it heard from the
    // phones.
    ASSERT_TRUE(counter.trySync());
    for (const auto &[table, person] : {std::pair("T1", vikram->actor), {"T2", om->actor}}) {
        const RunOrder order = counter.seen(table).value().order;
        EXPECT_EQ(std::pair(order.by, order.kots.front().by), std::pair(person, person)) << table;
    }
    EXPECT_EQ(parseJsonObject(inAccount([](Tx &tx) { return docsOfKind(tx, cafeId, "dop").front().data; })).at("by").at(1), "cashier");
    QStringList log;
    const JsonObject page = inAccount([](Tx &tx) { return cloud::auditPage(tx, cafeId, 0, 100); });
    for (const Json &row : elementsOf(page.if_contains("rows"))) {
        const AuditRow act = AuditRow::fromJson(row.as_object()).value();
        log << (QStringList{act.name, act.title(), act.ref} + auditDetails(act, "₹")).join(" · ");
    }
    // The last act comes first. What the captain sent himself stands under his own name, while the
    // cashier's discount stands under the person at the counter, with a note of who gave it.
    EXPECT_EQ(log.join("\n").toStdString(), "captain · Table items cancelled · Counter · 2 × Coffee\ncaptain · Table items cancelled · INV-001 · 1 × Coffee\nAsha · Discount given · " + sold.number.toStdString() + " · 10% Regular · By cashier, whose device was offline");
}

// A correction counts from when the bill was paid, so its entries are older than itself.
TEST_F(Neighbours, TheMoneyOfACorrectionWaitsWithIt)
{
    // One correction changes how a bill was paid, 3000 from upi to cash. The other changes how
    // much, from 1500 to 4500.
    const Bill paidOtherwise = tablet.save(paid({tea(2)}, "upi")), larger = tablet.save(paid({tea(1)}));
    pass(minute);
    at(tablet, [&](Tx &tx, const Desk &desk) {
        editBill(tx, desk, cafeMenu(), paidOtherwise, paid({tea(2)}));
        editBill(tx, desk, cafeMenu(), larger, paid({tea(3)}));
    });
    meet();
    pass(60 * minute);
    goOnline(counter);
    const auto mistakes = [this] { return inAccount([](Tx &tx) { return mistakesInBooks(tx, cafeId); }); };
    // If the cash went ahead on its own, the account would have money for which its bill still
    // says upi, or 1500.
    EXPECT_EQ(mistakes(), "") << "the counter may not send the corrections, and the phone may never come back";
    expectAllAgree();
}

TEST_F(Neighbours, AnEditThatOthersHaveOvertakenChangesNothing)
{
    const Bill sold = counter.save(paid({tea(2)}, "upi"));
    expectAllAgree();
    const auto edit = [&](BillingTill &till, const BillContent &content) {
        // Each device edits the bill as it knows it, and that differs between the two while one is
        // cut off.
        at(till, [&](Tx &tx, const Desk &desk) { editBill(tx, desk, cafeMenu(), *storedBill(tx, cafeId, sold.id), content); });
        pass(5000);
    };
    tablet.wire.set(Wire::Cut);
    edit(tablet, paid({tea(3)}, "upi"));
    // Three teas by upi at the tablet and one in cash here are both made from the same version.
    // The counter's gets to the account first, so the tablet's is the one overtaken.
    edit(counter, paid({tea(1)}));
    goOnline(counter);
    tell(tablet, counter);
    EXPECT_EQ(counter.bill(sold.id)->total, 1500) << "the account has the counter's, and won't take the tablet's";
    edit(counter, paid({tea(4)}));               // gives back what was paid last
    expectAllAgree();
    // 1500 goes back and 6000 comes in. If the counter took the tablet's upi payment for the last
    // one, the 1500 would stay and make it 7500.
    EXPECT_EQ(counter.balance("cash"), 6000);
}

// The account takes the bill, and the counter's first edit. The second was made of the tablet's, which comes to nothing.
TEST_F(Neighbours, TheMoneyOfAnEditThatCameToNothingIsNotBookedWithWhatFollows)
{
    const Bill sold = counter.save(paid({tea(2)}));
    meet();
    const auto edit = [&](BillingTill &till, int teas) {
        at(till, [&](Tx &tx, const Desk &desk) { editBill(tx, desk, cafeMenu(), *storedBill(tx, cafeId, sold.id), paid({tea(teas)})); });
        pass(5000);
    };
    edit(counter, 3);
    // The tablet has not heard of the three teas, so its four start from the same bill as they do.
    // The nine below are built on these four, as the counter has heard of them by then.
    edit(tablet, 4);
    tell(tablet, counter);
    edit(counter, 9);
    waitFor(counter.billing->cancel(counter.restaurant, sold, {}, asha, "mistake"));
    for (BillingTill *till : {&tablet, &counter, &tablet, &counter}) {      // each waits for what the other has to say
        goOnline(*till);
        meet();
    }
    expectAllAgree();
    // Nothing may remain, neither 6000 from the tablet's four teas nor 13500 from the counter's
    // nine.
    EXPECT_EQ(counter.balance("cash"), 0);
    EXPECT_EQ(counter.refused.join("; ").toStdString(), "Bill INV-001 was edited on another device. What was changed here is undone.");
}

TEST_F(Neighbours, WhatBothAddToAPrintedBillIsPaid)
{
    const Bill printed = counter.save({.lines = {tea(2)}, .type = OrderType::Takeaway}, {.payLater = true});
    expectAllAgree();
    tablet.wire.set(Wire::Cut);
    const auto add = [&](BillingTill &till, const BillLine &more) {
        (void)till.save({.lines = {tea(2), more}}, {.payLater = true, .reuse = till.bill(printed.id)});
        pass(5000);
    };
    add(counter, coffee(3, "L8"));
    goOnline(counter);
    add(tablet, coffee(1, "L7"));
    tell(tablet, counter);
    const Bill shown = *counter.bill(printed.id);
    // Two teas make 3000 and three coffees 6000. The tablet's single coffee of 2000 is left out
    // here and appears below as the USD 20 still due.
    EXPECT_EQ(shown.total, 9000) << "the tablet will put its coffee on another bill";
    waitFor(counter.billing->settle(counter.restaurant, shown, {.payments = {{"cash", shown.total}}}, asha));
    expectAllAgree();
    EXPECT_EQ(complaints(), "Bill INV-001 was changed on another device. What was added here is on bill INV-B/001: USD 20 is due.");
}

TEST_F(Neighbours, AStockItemThatTheAccountRefusesGoesFromAllDevices)
{
    // A third device beside the fixture's two, so its clock, key and wire are set by hand here.
    BillingTill cook(server.url(), signIn(addStaff(cafeId, "captain", QStringList{"bill", "stock"})), {"cook", "Om"});
    cook.device.now = counter.device.now.load();
    ASSERT_TRUE(cook.trySync());
    cook.device.run([](Tx &tx) { setValue(tx, "lan.key." + cafeId, "secret"); });
    cook.wire.set(Wire::Cut);
    const auto add = [](Tx &tx, const Desk &) { saveItem(tx, cafeId, {.id = "saffron", .name = "Saffron", .unit = "g"}, 50); };
    at(cook, add);
    tell(cook, counter);
    const auto has = [this](BillingTill &till) { return at(till, [](Tx &tx, const Desk &) { return recordWith<InventoryItem>(tx, cafeId, "saffron").has_value(); }); };
    EXPECT_TRUE(has(counter));
    // The refusal is given to this device. The counter hears of it at the next tell(), before it
    // has asked the server itself.
    goOnline(cook);
    EXPECT_FALSE(has(cook));
    tell(cook, counter);
    goOnline(counter);
    EXPECT_FALSE(has(counter));
    EXPECT_TRUE(at(counter, [](Tx &tx, const Desk &) { return recordWith<InventoryItem>(tx, cafeId, "milk"); }));
}

TEST_F(Neighbours, WhatBothReceiveCountsOnce)
{
    const auto buyer = [](const Desk &desk) { return Buyer{desk.restaurant, desk.actor}; };
    at(counter, [&](Tx &tx, const Desk &desk) {
        saveSupplier(tx, cafeId, {.id = "farm", .name = "Green Farm"});
        // Five litres at 6000 make 30000. The key po1 is what lets two receipts be known as one
        // purchase.
        saveOrder(tx, cafeId, buyer(desk), {}, {.key = "po1", .createdAt = desk.seconds * 1000, .supplierId = "farm", .supplierName = "Green Farm",
                                                .lines = {{.itemId = "milk", .qty = 5, .unitCost = 6000, .name = "Milk", .unit = "l"}}}, true);
    });
    meet();
    for (BillingTill *till : {&counter, &tablet}) {
        // Each finds the purchase not yet received, since the two do not meet in between.
        at(*till, [&](Tx &tx, const Desk &desk) { receivePurchase(tx, cafeId, buyer(desk), {.purchase = purchaseNow(tx, cafeId, "po1").value(), .paidFrom = "pay"}); });
        pass(1);
    }
    meet();
    for (BillingTill *till : {&counter, &tablet}) {
        // 100 and five more. Counted twice it would be 110, and the supplier would be owed 60000.
        EXPECT_EQ(till->device.run([](Tx &tx) { return recordWith<InventoryItem>(tx, cafeId, "milk")->qty; }), 105);
        EXPECT_EQ(till->device.run([](Tx &tx) { return recordWith<Supplier>(tx, cafeId, "farm")->balance; }), 30000);
    }
    goOnline(counter);
    offered.clear();                             // the tablet joins anew, and tells what it has not sent yet
    meet();
    EXPECT_EQ(counter.device.run([](Tx &tx) { return recordWith<InventoryItem>(tx, cafeId, "milk")->qty; }), 105);
    goOnline(tablet);
    meet();
    expectSameEverywhere();
}

TEST_F(Neighbours, WhatBothDoAtOnceWaitsForNobody)
{
    for (BillingTill *till : {&counter, &tablet})                    // in the same millisecond
        at(*till, [](Tx &tx, const Desk &) { queueOrderChange(tx, cafeId, {.kind = "po", .op = "put", .docId = "po1", .details = {{"data", {{"at", 1}}}}}); });
    meet();
    for (BillingTill *till : {&counter, &tablet, &counter})
        goOnline(*till);
    // If each waited for the other's change to the same purchase, both would still have one
    // pending.
    EXPECT_EQ(counter.device.run(&pendingChangeCount) + tablet.device.run(&pendingChangeCount), 0);
}

// Neither the bill nor its money stay as only that device knew them.
TEST_F(Neighbours, WhatALostPhoneHasEditedIsForgottenWhole)
{
    const Bill sold = counter.save(paid({tea(2)}));
    goOnline(counter);
    meet();
    counter.wire.set(Wire::Cut);
    // Five teas instead of two, known to the tablet and soon to the counter. The account stays at
    // 3000.
    at(tablet, [&](Tx &tx, const Desk &desk) { editBill(tx, desk, cafeMenu(), *storedBill(tx, cafeId, sold.id), paid({tea(5)})); });
    meet();
    // The days add up: after one the counter still shows the edit, after four it is back at what
    // the account has, with bill and cash together.
    for (const auto &[days, expected] : {std::pair(1, "p 7500 cash 7500"), {3, "p 3000 cash 3000"}}) {
        pass(days * 24 * 60 * minute);
        goOnline(counter);
        EXPECT_EQ(at(counter, billIn), expected);
    }
}

// What is fetched anew begins eight days ago.
TEST_F(Neighbours, AnOldBillWhoseChangeWasRefusedIsAsBefore)
{
    const Bill sold = counter.save(paid({tea(2)}));
    goOnline(counter);
    meet();
    // By now the bill is older than those eight days, so fetching anew would not bring it back if
    // it were dropped.
    pass(20 * 24 * 60 * minute);
    at(tablet, [&](Tx &tx, const Desk &desk) { editBill(tx, desk, cafeMenu(), *storedBill(tx, cafeId, sold.id), paid({tea(5)})); });
    meet();
    const QString edit = tablet.device.run([](Tx &tx) { return pendingChangesOf(tx, cafeId, {"order"}).back().id; });
    // Built by hand, as the tablet never asks the server in this test. The id of its waiting edit
    // stands under "no".
    const LanItem refusal{.id = "answer", .dev = "tablet", .data = {{"k", "ok"}, {"ids", JsonArray()}, {"no", {jsonText(edit)}}}};
    counter.device.run([&](Tx &tx) { takeOrderItems(tx, cafeId, {refusal}); });
    EXPECT_TRUE(counter.bill(sold.id)) << "also until the server is asked";
    goOnline(counter);
    EXPECT_EQ(counter.bill(sold.id)->total, 3000);
}

// The phone has the internet and was away for a moment: the account had its order before the kitchen could hear of it.
TEST_F(Neighbours, WhatTheAccountHasIsToldToThoseWhoCannotAskIt)
{
    goOnline(tablet);
    tablet.wire.set(Wire::Cut);
    (void)tablet.save(paid({tea(2)}));
    pass(2 * 24 * 60 * minute);                  // it was alone
    (void)tablet.sendKot("T5", {tea(2)});
    // Bill and KOT go straight to the account before the counter has heard of either. From here on
    // they are no longer pending changes of the tablet, yet it has to tell them.
    goOnline(tablet);
    ASSERT_EQ(tablet.device.run(&pendingChangeCount), 0);
    meet();
    EXPECT_TRUE(counter.seen("T5"));
    EXPECT_EQ(counter.device.run([](Tx &tx) { return docsOfKind(tx, cafeId, "order").size(); }), 1u);
    EXPECT_EQ(counter.device.run([](Tx &tx) { return mistakesInBooks(tx, cafeId); }), "");
    expectAllAgree();
}

TEST_F(Neighbours, AWebsiteOrderWithTwoBillsIsTold)
{
    // The two do not meet, so neither can know that the other has billed the same website order.
    for (BillingTill *till : {&counter, &tablet})
        (void)till->save({.lines = {tea(2)}, .type = OrderType::Delivery, .webOrderId = "w1"}, {.payLater = true, .delivery = [](const Bill &bill) { return Delivery::forBill(bill, {.webOrderId = "w1"}, {}, bill.createdAt); }});
    goOnline(counter);
    goOnline(tablet);
    EXPECT_EQ(complaints(), "One website order has two bills, INV-001 and INV-B/001. Cancel one in Orders.");
}

// The account hears of the KOT first, and still has them where they sat before, or has never heard of them.
TEST_F(Neighbours, AKotIsForTheGuestsWhomAnotherDeviceHasSeated)
{
    // In the first round the tablet's KOT reaches the account before the move and the seating, in
    // the second after them.
    for (const bool isFirst : {true, false}) {
        const QString known = isFirst ? "T1" : "T3", moved = isFirst ? "T2" : "T4", fresh = isFirst ? "T5" : "T6";
        counter.sendKot(known, {tea()});
        expectAllAgree();
        for (BillingTill *till : {&counter, &tablet})
            till->wire.set(Wire::Cut);
        waitFor(counter.orders->tableCommand(cafeId, known, {{"op", "move"}, {"to", jsonText(moved)}, {"ro", counter.seen(known)->order.no}}, asha));
        counter.sendKot(fresh, {tea()});
        meet();
        for (const QString &table : {moved, fresh})
            tablet.sendKot(table, {coffee()});
        meet();
        goOnline(isFirst ? tablet : counter);
        expectAllAgree();
        // One tea and one coffee. A count of 1 would mean that the KOT had not joined the guests
        // already there.
        for (const QString &table : {moved, fresh})
            EXPECT_EQ(tablet.seen(table).value_or(SeenTable()).order.itemCount(), 2) << table.toStdString();
        EXPECT_FALSE(tablet.seen(known));
    }
    EXPECT_EQ(complaints(), "");
}

// Else whoever lost the right to bill could go on for days: with the internet off, beside a colleague who has it.
TEST_F(Staff, NobodyBillsByWayOfAColleagueWhatTheyMayNotThemselves)
{
    const auto inBooks = [&](const char *kind) { return inAccount([&](Tx &tx) { return docsOfKind(tx, cafeId, kind).size(); }); };
    // First somebody becomes kitchen staff, then in the second round somebody else is removed
    // altogether.
    for (const bool hasLeft : {false, true}) {
        BillingTill &till = hire("captain");
        const auto work = [&](int teas) {
            till.device.run([&](Tx &tx) {
                // Person and number of teas make up the id, so no cart in this test replaces
                // another.
                queueOrderChange(tx, cafeId, {.kind = "hold", .op = "put", .docId = till.actor.id + QString::number(teas), .details = {{"data", {{"at", 1}}}}});
                (void)startShift(tx, cafeId, 20270115, {"om", "Om", {}, {}}, 5000);
            });
            return till.save(paid({tea(teas)}));
        };
        // Counted anew in each round, since the second finds the carts and shifts of the first.
        const size_t carts = inBooks("hold"), shifts = inBooks("sft");
        const Bill allowed = work(1);
        wait(minute);
        // Just the account knows of this. The device is offline and goes on selling as before.
        server.store.transaction([&](Tx &tx) { hasLeft ? cloud::removeStaff(tx, cafeId, till.actor.id) : cloud::addStaff(tx, cafeId, till.actor.id, "kitchen"); });
        wait(minute);
        const Bill forbidden = work(2);
        sendByCounter(till);
        const auto known = inAccount([&](Tx &tx) { return storedBill(tx, cafeId, allowed.id); });
        ASSERT_TRUE(known) << "it was sold while they might, and the money is in the drawer";
        EXPECT_EQ(known->billedBy, till.actor);
        EXPECT_FALSE(inAccount([&](Tx &tx) { return storedBill(tx, cafeId, forbidden.id); }));
        // One cart and one shift more: what was done before the change of rights came through, and
        // what was done after it did not.
        EXPECT_EQ(std::pair(inBooks("hold"), inBooks("sft")), std::pair(carts + 1, shifts + 1));
        EXPECT_EQ(inAccount([](Tx &tx) { return mistakesInBooks(tx, cafeId); }), "");
        for (const int days : {4, 28}) {
            wait(days * 24 * 60 * minute);
            goOnline(counter);
            EXPECT_FALSE(counter.bill(forbidden.id)) << "nor is it the counter's own one day";
        }
        // With the bill, its 3000 in cash must be gone from the counter too.
        EXPECT_EQ(counter.balance("cash"), inAccount([](Tx &tx) { return recordWith<MoneyAccount>(tx, cafeId, "cash")->balance; }));
        if (hasLeft)
            continue;
        // The device gets its new role and then asks the server itself, so it is told that the
        // bill stays with it alone.
        isNow(till, "kitchen");
        goOnline(till);
        EXPECT_EQ(till.refused.filter("Bill ").join("; ").toStdString(), "Bill " + forbidden.number.toStdString() + " is on this device alone: You do not have permission for this change. Ask the owner.");
    }
    EXPECT_EQ(complaints(), "");
}

// Its account takes no KOT from a cook. What is done with the dishes waits for the captain's phone to bring it.
TEST_F(Staff, ADishIsCookedOnceThoughOnlyTheKitchenHasTheInternet)
{
    BillingTill &kitchen = hire("kitchen"), &phone = hire("captain");
    counter.wire.set(Wire::Cut);
    phone.sendKot("T1", {tea(1)});
    // Told to the kitchen only. The counter hears nothing of the KOT and so cannot bring it to the
    // account in the phone's place.
    tell(phone, kitchen);
    wait(minute);
    const auto tickets = [&](Tx &tx) { return ticketsNow(tx, kitchen.desk(), kitchen.menu); };
    kitchen.device.run([&](Tx &tx) { markTicketReady(tx, cafeId, tickets(tx).front(), kitchen.actor); });
    kitchen.wire.set(Wire::Whole);
    for (int i = 0; i < 4; ++i) {
        // Each sync has to succeed although the account has no such KOT. Four rounds of 31
        // minutes, 124 in all, must not make the kitchen forget what is cooked.
        ASSERT_TRUE(kitchen.trySync());
        wait(31 * minute);
    }
    EXPECT_TRUE(kitchen.device.run(tickets).front().isReady());
    // The order counts: the phone brings the KOT, the kitchen can then send that it is ready, and
    // the phone fetches this in its second turn.
    goOnline(phone);
    goOnline(kitchen);
    goOnline(phone);
    for (BillingTill *till : {&kitchen, &phone})
        EXPECT_TRUE(till->device.run(tickets).front().isReady());
}

// His phone has only the restaurant's Wi-Fi, and the counter has given his deliveries to another meanwhile.
TEST_F(Staff, WhatARiderDidIsHisThoughTheCounterSendsIt)
{
    BillingTill &ravi = hire("delivery"), &suresh = hire("delivery");
    const auto order = [&] {
        const auto delivery = [&](const Bill &bill) { return Delivery::forBill(bill, {.rider = ravi.actor}, {}, bill.createdAt); };
        return counter.save({.lines = {tea(2)}, .type = OrderType::Delivery}, {.payLater = true, .delivery = delivery});
    };
    const Bill brought = order(), given = order();
    goOnline(counter);
    goOnline(ravi);
    ravi.wire.set(Wire::Cut);
    ravi.device.run([&](Tx &tx) {
        deliveryStep(tx, cafeId, brought.id, DeliveryStatus::Delivered, {});
        deliveryStep(tx, cafeId, given.id, DeliveryStatus::PickedUp, {});
        queueDeliveryPrepaid(tx, cafeId, given.id, {"upi", given.total});
    });
    for (const Bill &bill : {brought, given})
        (void)waitFor(counter.orders->change(cafeId, giveDelivery, bill.id, std::optional(suresh.actor)));
    // The account knows of the new rider before the first one's steps arrive there.
    goOnline(counter);
    sendByCounter(ravi);
    goOnline(suresh);
    const Deliveries all = suresh.deliveries();
    // What is delivered stays with the rider who brought it, although it was given to another
    // meanwhile.
    EXPECT_EQ(std::pair(all.find(brought.id)->rider, all.find(brought.id)->status), std::pair(std::optional(ravi.actor), DeliveryStatus::Delivered));
    // A mere pick-up does not hold against the handover: the second rider has it, still to be
    // picked up.
    EXPECT_EQ(std::pair(all.find(given.id)->rider, all.find(given.id)->status), std::pair(std::optional(suresh.actor), DeliveryStatus::Assigned));
    // The first rider's upi payment is left out as well, so the full amount is still to come.
    EXPECT_EQ(stillToCome(*all.find(given.id)), given.total) << "nobody calls cash paid that they have in their pocket";
}
