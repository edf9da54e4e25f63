// Orders and deliveries on two tills that don't always hear of each other: stock, money and purchases hold together in the end.
#include "cloud/kept_books.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/data_operations.h"
#include "cloud/two_tills.h"
#include "core/async/async.h"
#include "core/money/money.h"
#include "features/auth/sync_controller.h"
#include "features/inventory/production.h"
#include "features/money/expense_commands.h"
#include "features/money/money_commands.h"
#include "features/purchases/supplier_money.h"
#include <random>

namespace {

// Two tills and a server, with the purchase commands of this domain on top. A typical test lets
// both tills agree through expectBooks, cuts a wire, lets each till act on its own, joins them in
// a chosen order, and then asks for stock, money and bills. The order of joining matters: what
// reaches the server first stands, and the later till finds its refusals in its refused list.
struct Purchasing : TwoTills {
    // The id and name are the same as in order(), so a bill made there is owed to this supplier.
    const Supplier farm{.id = "farm", .name = "Green Farms", .termsDays = 15};

    void SetUp() override
    {
        // The base comes first, because the lines below already work through the counter it sets
        // up.
        TwoTills::SetUp();
        // Each starts with 20 kg, which is the base of the stock figures further down. Milk is on
        // every order but is not made an item here, so the tests look at tomato only.
        for (const char *id : {"tomato", "gravy"})
            waitFor(counter.data->change(cafeId, saveItem, InventoryItem{.id = id, .name = id, .unit = "kg", .cost = 3000}, 20));
        waitFor(counter.data->change(cafeId, saveSupplier, farm, 0));
        // Both tills must know the items and the supplier before a test cuts a wire, or an offline
        // till would have nothing to work with.
        expectBooks();
    }
    // Role and rights are taken from the till's own copy of the restaurant. The server judges by
    // what it has itself, so a command can pass here and still be refused at the next sync.
    static Buyer buyer(BillingTill &till) { return {till.restaurant, till.actor}; }
    template <class Command, class... Arguments>
    static auto act(BillingTill &till, Command command, Arguments... arguments)
    {
        // Waiting brings out what the command throws: a ValidationException if it makes no sense
        // for what this till knows. A refusal by the server does not show here, but later in
        // till.refused.
        return waitFor(changePurchasesBy(till.orders, till.data, cafeId, command, buyer(till), arguments...));
    }
    // The amounts in the tests come from here: 10 kg of tomato at 4000 and 5 l of milk at 6000
    // make 40000 + 30000 = 70000 paise. With 8 kg it is 62000.
    static Purchase order(const QString &key, double kilos)
    {
        return {.key = key, .createdAt = 1'800'000'000'000, .supplierId = "farm", .supplierName = "Green Farms",
                .lines = {{.itemId = "tomato", .qty = kilos, .unitCost = 4000, .name = "Tomato", .unit = "kg"}, {.itemId = "milk", .qty = 5, .unitCost = 6000, .name = "Milk", .unit = "l"}}};
    }
    // As it came, of the first item.
    static Receipt delivery(Purchase order, double kilos, const QString &paidFrom = {})
    {
        // What was ordered has to be kept before the quantity is overwritten. Of 10 ordered and 8
        // come, the difference of 2 becomes the rest of the order. The milk stays as it was, with
        // its full 5.
        order.lines[0].ordered = order.lines[0].qty;
        order.lines[0].qty = kilos;
        return {.purchase = order, .paidFrom = paidFrom};
    }
    static QList<Purchase> purchases(BillingTill &till)
    {
        // Read from the till's own store, so this is what that device believes at the moment,
        // offline or not.
        return till.device.run([&](Tx &tx) { return purchasesNow(tx, cafeId); });
    }
    static Purchase purchase(BillingTill &till, const QString &key)
    {
        // A purchase that this till does not have ends the test with an exception, so this also
        // checks that the purchase has arrived.
        return till.device.run([&](Tx &tx) { return purchaseNow(tx, cafeId, key); }).value();
    }
    template <class Record>
    static Record record(BillingTill &till, const QString &id) { return till.device.run([&](Tx &tx) { return recordWith<Record>(tx, cafeId, id); }).value(); }
    void part()
    {
        // Both are cut, so that neither can hear of the other through the server.
        for (BillingTill *till : {&counter, &tablet})
            till->wire.set(Wire::Cut);
    }
    void meet()
    {
        // The counter is joined and synced before the tablet. Where both changed the same thing,
        // the counter therefore reaches the server first, unless a test has synced the tablet
        // beforehand.
        for (BillingTill *till : {&counter, &tablet}) {
            till->wire.set(Wire::Whole);
            till->trySync();                         // or what had begun before
        }
        expectBooks();
    }
    // Being the same everywhere is not enough, as all could be wrong alike. So the server also
    // checks its records against its history, and an empty text means that it found no mistake.
    // Tests call this right after mending a wire and count on it to bring the tills up to date.
    // Further tills have to be named.
    void expectBooks(const std::vector<BillingTill *> &others = {})
    {
        expectSameEverywhere(others);
        EXPECT_EQ(server.store.transaction([](Tx &tx) { return mistakesInHistory(tx, cafeId); }), "");
    }
};

}

// Both tills receive the same order offline, and only the delivery that the server hears of first
// may count, with its stock, its payment and its rest. The other has to vanish completely from the
// till that recorded it.
TEST_F(Purchasing, AnOrderThatTwoReceiveOfflineComesOnce)
{
    act(counter, saveOrder, std::optional<Purchase>(), order("P1", 10), true);
    expectBooks();
    for (BillingTill *till : {&counter, &tablet})
        till->wire.set(Wire::Cut);
    act(tablet, receivePurchase, delivery(purchase(tablet, "P1"), 8, "cash"));
    // The clock moves on, so that the two receipts don't bear the same time.
    pass(1000);
    act(counter, receivePurchase, delivery(purchase(counter, "P1"), 7));
    // Still its own view: 20 + 7. After the refusal this must become 20 + 8.
    EXPECT_EQ(record<InventoryItem>(counter, "tomato").qty, 27);
    // The tablet is joined and synced while the counter is still cut, which settles whose delivery
    // wins.
    tablet.wire.set(Wire::Whole);
    tablet.trySync();
    counter.wire.set(Wire::Whole);
    expectBooks();
    EXPECT_EQ(counter.refused, QStringList("This order was received on another device."));
    EXPECT_EQ(record<InventoryItem>(counter, "tomato").qty, 28);
    // Only the tablet's 8 kg were paid: 8 × 4000 + 5 × 6000 = 62000. As it was paid at the door,
    // nothing is owed to the supplier.
    EXPECT_EQ(record<MoneyAccount>(counter, "cash").balance, -62000);
    EXPECT_EQ(record<Supplier>(counter, "farm").balance, 0);
    const QList<Purchase> all = purchases(counter);
    // The counter had made a rest of 3 kg for its own delivery. Both rests have the same key,
    // derived from P1, so one remains, with the 2 kg that the tablet's delivery left open.
    ASSERT_EQ(all.size(), 2) << "one rest of the order";
    EXPECT_EQ(purchase(counter, deliveryEntryId("P1", "rest")).lines[0].qty, 2);
}

// The bill comes first. What it brought is told once the server has taken it, which lasts on a bad line.
TEST_F(Purchasing, WhatSomebodyElseReceivesIsInStockHereToo)
{
    const auto sync = counter.device.get<SyncController>();
    counter.orders->startLive(cafeId);
    act(tablet, receivePurchase, delivery(order("P1", 10), 8, "cash"));
    // With its data closed, the tablet can send the bill through its orders but not the stock and
    // money that belong to it. That is the gap this test needs.
    tablet.data->close();
    waitFor(tablet.orders->sync(cafeId));
    const auto bills = [this] { return purchases(counter).size(); };
    ASSERT_TRUE(spinUntil([&] { return bills() > 0; }));
    // The bill is there, and even after a while the stock has to stay at 20. The counter must not
    // work out the 8 kg from the bill, or they would count twice when the entry arrives.
    waitFor(pause(3000));
    EXPECT_EQ(record<InventoryItem>(counter, "tomato").qty, 20);
    // Now the rest of the tablet's work goes out, and the counter hears of it by itself, without a
    // sync being called for it here.
    tablet.trySync();
    EXPECT_TRUE(spinUntil([&] { return record<InventoryItem>(counter, "tomato").qty == 28; }));
    EXPECT_EQ(counter.balance("cash"), -62000);
}

// Each of the five orders gets one change on the offline tablet and a conflicting one on the
// counter, which syncs first. Goods that have come win over editing and cancelling, whichever till
// was first. A cancelled order or bill takes no later edit or payment.
TEST_F(Purchasing, WhatHasComeOrWasCancelledStaysSo)
{
    for (const char *key : {"edited", "dropped", "given up", "wanted", "paid"})
        act(counter, saveOrder, std::optional<Purchase>(), order(key, 10), true);
    // This one is a received bill before the tills part, so the conflict is between a payment and
    // the cancelling of the bill.
    act(counter, receivePurchase, Receipt{.purchase = order("paid", 10)});
    expectBooks();
    tablet.wire.set(Wire::Cut);
    Purchase more = purchase(tablet, "edited");
    more.lines[0].qty = 12;
    act(tablet, saveOrder, std::optional(purchase(tablet, "edited")), more, false);
    act(tablet, cancelOrder, QString("dropped"));
    act(tablet, receivePurchase, Receipt{.purchase = purchase(tablet, "given up")});
    more = purchase(tablet, "wanted");
    more.note = "Before 9";
    act(tablet, saveOrder, std::optional(purchase(tablet, "wanted")), more, false);
    act(tablet, recordSupplierMoney, SupplierMoney{.supplier = farm, .amount = 5000, .billKey = "paid"});

    // The counter does the opposite on every key: it receives what the tablet edits or cancels,
    // and cancels what the tablet receives, edits or pays.
    act(counter, receivePurchase, Receipt{.purchase = order("edited", 10)});
    act(counter, receivePurchase, Receipt{.purchase = order("dropped", 10)});
    act(counter, cancelOrder, QString("given up"));
    act(counter, cancelOrder, QString("wanted"));
    act(counter, cancelSupplierBill, QString("paid"), QList<StockBack>{{"tomato", 10}, {"milk", 5}});
    // The tablet's wire is still cut, so all that the counter did is on the server before the
    // tablet's changes get there.
    counter.trySync();
    tablet.wire.set(Wire::Whole);
    expectBooks();
    // Four refusals for five conflicts. The one for "given up" is absent on purpose: the tablet
    // received it, and that prevails over the cancelling although the cancelling reached the
    // server first.
    EXPECT_EQ(tablet.refused, (QStringList{"This order was received on another device.", "This order was received on another device.",
                                           "This order was cancelled on another device.", "This bill was cancelled on another device."}));
    for (const auto &[key, status] : {std::pair("edited", PurchaseStatus::Received), {"dropped", PurchaseStatus::Received}, {"given up", PurchaseStatus::Received},
                                      {"wanted", PurchaseStatus::Cancelled}, {"paid", PurchaseStatus::Cancelled}})
        EXPECT_EQ(purchase(tablet, key).status, status) << key;
    // 20 at first, and 10 each for "edited", "dropped" and "given up". The 10 of "paid" came and
    // went back again. The tablet's edit to 12 kg counts for nothing.
    EXPECT_EQ(record<InventoryItem>(tablet, "tomato").qty, 50);
    // Three received bills of 70000 are owed. The cancelled bill is off the account, and so are
    // the 5000 that were refused with it.
    EXPECT_EQ(record<Supplier>(tablet, "farm").balance, 3 * 70000);
}

// Without the internet, and one was out of reach of the others. Else somebody would take what was paid for it out of the expenses.
TEST_F(Purchasing, WhatHasComeStaysSoAmongDevicesAlone)
{
    act(counter, saveOrder, std::optional<Purchase>(), order("P1", 10), true);
    expectBooks();
    part();
    act(counter, receivePurchase, Receipt{.purchase = purchase(counter, "P1"), .paidFrom = "cash"});
    // The cancelling is a minute newer than the receipt. If the newest change simply won, the
    // order would end up cancelled, though its goods are in stock and paid.
    pass(60'000);
    act(tablet, cancelOrder, QString("P1"));
    Offered told, toldBack;
    // The news goes both ways, straight from till to till, while both wires stay cut. The tablet
    // has to give up its cancelling, and the counter must not take it over.
    tablet.hear(counter.news(told));
    counter.hear(tablet.news(toldBack));
    for (BillingTill *till : {&counter, &tablet})
        EXPECT_EQ(purchase(*till, "P1").status, PurchaseStatus::Received);
}

// Payments and returns on one bill are added, not replaced, while the amount of the bill is a
// value of its own. None of it may be lost when both tills come back.
TEST_F(Purchasing, WhatTwoChangeOfOneBillOfflineAddsUp)
{
    act(counter, receivePurchase, Receipt{.purchase = order("P1", 10)});
    expectBooks();
    for (BillingTill *till : {&counter, &tablet}) {
        till->wire.set(Wire::Cut);
        act(*till, recordSupplierMoney, SupplierMoney{.supplier = farm, .amount = 10000, .billKey = "P1"});
        act(*till, sendStockBack, QString("P1"), QList<StockBack>{{"tomato", 2}});
    }
    act(counter, changeBillAmount, QString("P1"), 65000LL);
    counter.wire.set(Wire::Whole);
    counter.trySync();
    tablet.wire.set(Wire::Whole);
    expectBooks();
    const Purchase bill = purchase(tablet, "P1");
    // The new amount stands for the bill, and 2 × 10000 were paid against it, so 65000 - 20000 =
    // 45000 is still owed. Sending back 2 kg on each till raises what was returned to 4 and leaves
    // the amount alone.
    EXPECT_EQ(bill.amount, 65000);
    EXPECT_EQ(bill.paidAgainst, 20000);
    EXPECT_EQ(bill.lines[0].returned, 4);
    EXPECT_EQ(record<Supplier>(tablet, "farm").balance, 45000);
}

// Before the server has heard of either: the second one must not come before the order that it is of.
TEST_F(Purchasing, TheRestOfAnOrderIsReceivedRightAway)
{
    counter.wire.set(Wire::Cut);
    act(counter, receivePurchase, delivery(order("P1", 10), 8));
    // The key of the rest follows from the key of the order, so the till knows it without asking
    // the server.
    const QString rest = deliveryEntryId("P1", "rest");
    // Both receipts now wait on the counter, and the second is of an order that exists only
    // because of the first. They have to go out in that order, or the server would refuse the rest
    // as unknown.
    act(counter, receivePurchase, Receipt{.purchase = purchase(counter, rest)});
    counter.wire.set(Wire::Whole);
    counter.trySync();
    EXPECT_TRUE(purchase(counter, rest).isReceived());
    expectBooks();
    EXPECT_EQ(counter.refused, QStringList());
    // 20 + 8 + 2: both parts of the order, each counted once.
    EXPECT_EQ(record<InventoryItem>(tablet, "tomato").qty, 30);
}

// After a long time without the network the server's answer has several parts. The delivery comes with the last one.
TEST_F(Purchasing, WhatHasComeIsNeverOnOrderAgain)
{
    act(counter, saveOrder, std::optional<Purchase>(), order("P1", 10), true);
    expectBooks();
    part();
    act(counter, receivePurchase, Receipt{.purchase = purchase(counter, "P1")});
    // These documents have nothing to do with purchases. They only make the answer so long that it
    // comes in several parts, and the delivery is not in the first of them.
    server.store.transaction([](Tx &tx) {
        for (int i = 0; i < 600; ++i)
            cloud::storeBoardDoc(tx, cafeId, "gfb", QString::number(i), JsonObject{{"at", i}});
    });
    QStringList seen;
    const auto all = purchasesProvider(counter.device.providers, cafeId);
    // Every change of the list is written down, not just the end. An early part of the answer
    // could put the order back for a moment, and whoever looks then might receive it again.
    QObject::connect(all.get(), &LiveBase::changed, [&] { seen << (all->value().first().isReceived() ? "received" : "on order"); });
    meet();
    EXPECT_FALSE(seen.contains("on order")) << seen.join(' ').toStdString();
    EXPECT_EQ(record<InventoryItem>(tablet, "tomato").qty, 30);
}

// The cook may receive by what the till knows, but no longer by what the account says.
TEST_F(Purchasing, WhatIsOrderedWhileADeviceReceivesOfflineCanBeOrderedAgain)
{
    act(counter, saveOrder, std::optional<Purchase>(), order("P1", 10), true);
    expectBooks();
    const Purchase opened = purchase(tablet, "P1");
    tablet.wire.set(Wire::Cut);
    // All 10 kg of tomato have come but only 3 of the 5 l of milk, so the rest has one line, with
    // 2 l of milk.
    Receipt receipt = delivery(opened, 10);
    receipt.purchase.lines[1].ordered = 5;
    receipt.purchase.lines[1].qty = 3;
    act(tablet, receivePurchase, receipt);
    // The counter changes the order from the same state that the tablet received it from: 25 kg
    // instead of 10, and gravy in addition. Both changes must survive.
    Purchase more = opened;
    more.lines[0].qty = 25;
    more.lines << PurchaseLine{.itemId = "gravy", .qty = 2, .name = "Gravy", .unit = "kg"};
    act(counter, saveOrder, std::optional(opened), more, true);
    counter.trySync();
    meet();
    EXPECT_EQ(counter.refused + tablet.refused, QStringList());
    EXPECT_EQ(purchase(counter, deliveryEntryId("P1", "rest")).lines.size(), 1) << "the milk";
    QStringList missing;
    // What the order asks for beyond what came: 25 - 10 = 15 kg of tomato, and the 2 kg of gravy.
    // The milk is not missing, because it is on order already as the rest.
    for (const PurchaseLine &line : shortOf(purchase(counter, "P1"), purchases(counter)))
        missing << line.itemId + ' ' + QString::number(line.qty);
    EXPECT_EQ(missing, (QStringList{"tomato 15", "gravy 2"}));
}

// A receipt touches the order, its rest, the stock and the money. If the server refuses it, all of
// these must go together, on the server as on the tills.
TEST_F(Purchasing, AReceiptThatIsRefusedLeavesNothingBehind)
{
    const QString person = addStaff(cafeId, "captain", QStringList{"bill", "stock"});
    BillingTill cook(server.url(), signIn(person), {person, "Om"});
    act(counter, saveOrder, std::optional<Purchase>(), order("P1", 10), true);
    expectBooks({&cook});
    const std::string before = server.store.transaction(&everythingIn);
    // The right to the stock is taken away on the server only. The cook's till still believes in
    // it and lets the receipt through, so the refusal has to come from the server.
    server.store.transaction([&](Tx &tx) { cloud::addStaff(tx, cafeId, person, "captain", QStringList{"bill"}); });
    act(cook, receivePurchase, delivery(purchase(cook, "P1"), 8, "cash"));
    expectBooks({&cook});
    EXPECT_EQ(cook.refused, QStringList("You do not have permission for this change. Ask the owner."));
    // Compared is everything the server has, not only the order, so a rest or an expense left over
    // would show.
    EXPECT_EQ(server.store.transaction(&everythingIn), before);

    server.store.transaction([&](Tx &tx) { cloud::addStaff(tx, cafeId, person, "captain", QStringList{"stock"}); });
    act(cook, receivePurchase, delivery(purchase(cook, "P1"), 8, "cash"));
    expectBooks({&cook});
    EXPECT_EQ(cook.refused.size(), 1) << "who may receive may pay at the door";
    EXPECT_EQ(record<MoneyAccount>(counter, "cash").balance, -62000);

    act(cook, saveOrder, std::optional<Purchase>(), order("P2", 10), true);
    expectBooks({&cook});
    // An expense with the id of the bill for P2, though P2 is still on order. Paying at the door
    // goes with a delivery, so the right to the stock must not be enough for this one.
    waitFor(cook.data->change(cafeId, addExpense, Expense{.id = deliveryEntryId("P2", "bill"), .category = "raw", .amount = 70000, .accountId = "cash", .paidAt = now, .day = 20270115}));
    expectBooks({&cook});
    EXPECT_EQ(cook.refused.size(), 2) << "nothing has come";
}

// The bill and the money owed for it travel separately and can reach the server in different
// orders. In the end they must still tell the same amount.
TEST_F(Purchasing, WhatIsOwedForABillIsItsLastAmount)
{
    act(counter, receivePurchase, Receipt{.purchase = order("P1", 10)});
    expectBooks();
    act(counter, changeBillAmount, QString("P1"), qint64(50000));
    act(tablet, changeBillAmount, QString("P1"), qint64(40000));
    waitFor(counter.orders->sync(cafeId));           // its money follows after that of the tablet
    tablet.trySync();
    meet();
    // Compared with the bill itself, because the point is that both agree, whichever of the two
    // amounts has won.
    EXPECT_EQ(record<Supplier>(counter, "farm").balance, purchase(counter, "P1").total());
}

// It was paid at once, and two correct from where and how much.
TEST_F(Purchasing, WhatWasPaidForABillIsAsItWasCorrectedLast)
{
    Purchase atMarket = order("P1", 10);
    // Without a supplier nobody can be owed anything, so the whole 70000 is an expense from the
    // cash.
    atMarket.supplierId.reset();
    waitFor(counter.data->change(cafeId, saveAccount, MoneyAccount{.id = "upi", .name = "UPI"}, 0));
    act(counter, receivePurchase, Receipt{.purchase = atMarket, .paidFrom = "cash"});
    expectBooks();
    const Expense shown = counter.device.run([](Tx &tx) { return expenseWith(tx, cafeId, deliveryEntryId("P1", "bill")); }).value();
    // Both start from the same expense and change the account and the amount. Had the two been
    // mixed, it might be the account of one and the amount of the other.
    for (const auto &[till, account, amount] : {std::tuple(&counter, "upi", 60000), {&tablet, "dcard", 50000}}) {
        Expense edited = shown;
        std::tie(edited.accountId, edited.amount) = std::pair(account, amount);
        act(*till, changeExpense, shown, edited);
    }
    waitFor(counter.orders->sync(cafeId));           // its money follows after that of the tablet
    tablet.trySync();
    meet();
    EXPECT_EQ(record<MoneyAccount>(counter, "dcard").balance, -50000);
}

// The same two things done twice, once in turn and once with both tills offline: reversing a
// payment, and cancelling a bill with all its goods sent back.
TEST_F(Purchasing, WhatTwoSendBackOrReverseIsGoneOnce)
{
    act(counter, receivePurchase, Receipt{.purchase = order("P1", 10)});
    for (const qint64 paise : {30000, 20000})
        act(counter, recordSupplierMoney, SupplierMoney{.supplier = farm, .amount = paise, .billKey = "P1"});
    expectBooks();
    const QList<MoneyTxn> entries = waitFor(counter.data->supplierTxns(cafeId, "farm"));
    // The smaller of the two payments is picked by its amount, so 30000 has to stay paid against
    // the bill.
    const MoneyTxn shown = *std::ranges::find_if(entries, [](const MoneyTxn &entry) { return entry.amountFor("pay") == 20000; });
    for (BillingTill *till : {&tablet, &counter}) {
        act(*till, reverseSupplierEntry, shown);
        expectBooks();
        // Asked after each turn: the second reversal must not take another 20000 off.
        EXPECT_EQ(purchase(counter, "P1").paidAgainst, 30000);
    }
    // The list is emptied here, so that the check below sees only what the cancelling adds.
    EXPECT_EQ(std::exchange(counter.refused, {}), QStringList("This entry was reversed already, or can't be."));

    part();
    for (BillingTill *till : {&tablet, &counter})
        act(*till, cancelSupplierBill, QString("P1"), QList<StockBack>{{"tomato", 10}, {"milk", 5}});
    meet();
    EXPECT_EQ(counter.refused + tablet.refused, QStringList("Tomato of this bill was sent back on another device."));
    // 20 + 10 - 10. If both returns counted, it would be 10.
    EXPECT_EQ(record<InventoryItem>(counter, "tomato").qty, 20);
    // The bill is gone, but the 30000 paid for it stay with the supplier as an advance, hence
    // below zero.
    EXPECT_EQ(record<Supplier>(counter, "farm").balance, -30000);
}

// A payment also changes the purchase, in what was paid against it. Rights to the money must be
// enough for that, but not for touching the lines of the bill.
TEST_F(Purchasing, WhoPaysBillsNeedsNoRightToTheStock)
{
    const QStringList rights{"expenses", "accounts"};
    const QString person = addStaff(cafeId, "captain", rights);
    BillingTill office(server.url(), signIn(person), {person, "Om"});
    // The till gets the same role and rights that the server has, or its own commands would judge
    // by something else.
    office.restaurant.role = "captain";
    office.restaurant.perms = rights;
    act(counter, receivePurchase, Receipt{.purchase = order("P1", 10)});
    expectBooks({&office});
    pass(1000);
    // The office is a third till with a clock of its own, and it has to be as late as the counter,
    // so that its payment is newer than the bill.
    office.device.now = counter.device.now.load();
    act(office, recordSupplierMoney, SupplierMoney{.supplier = farm, .amount = 30000, .billKey = "P1"});
    expectBooks({&office});
    EXPECT_EQ(purchase(counter, "P1").paidAgainst, 30000);
    act(office, reverseSupplierEntry, waitFor(office.data->supplierTxns(cafeId, "farm")).first());
    expectBooks({&office});
    EXPECT_EQ(purchase(counter, "P1").paidAgainst, 0);

    Purchase edited = purchase(office, "P1");
    // Written directly and not by a command, so no check on the till stands in the way and the
    // server has to refuse it.
    edited.lines.clear();
    waitFor(office.orders->change(cafeId, putPurchase, edited));
    expectBooks({&office});
    EXPECT_EQ(office.refused, QStringList("You do not have permission for this change. Ask the owner."));
}

// Whoever records expenses corrects what a bill cost, too, and pays a supplier whom only the settings know.
TEST_F(Purchasing, ABillFollowsItsExpenseOnAllDevices)
{
    const QStringList rights{"expenses"};
    const QString person = addStaff(cafeId, "captain", rights);
    BillingTill office(server.url(), signIn(person), {person, "Om"});
    office.restaurant.role = "captain";
    office.restaurant.perms = rights;
    for (const char *key : {"P1", "P2"})
        act(counter, receivePurchase, Receipt{.purchase = order(key, 10)});
    expectBooks({&office});
    const auto expense = [](BillingTill &till, const QString &key) { return till.device.run([&](Tx &tx) { return expenseWith(tx, cafeId, deliveryEntryId(key, "bill")); }).value(); };

    counter.wire.set(Wire::Cut);
    act(counter, changeBillAmount, QString("P1"), qint64(60000));
    // The office has not heard of the new amount and still sees 70000. It changes only the
    // account, so its correction must not bring the old amount back.
    const Expense shown = expense(office, "P1");
    Expense paid = shown;
    paid.accountId = "cash";
    act(office, changeExpense, shown, paid);
    // Withdrawing the expense of a received bill cancels the bill, too, as is checked for P2
    // below.
    act(office, withdrawExpense, expense(office, "P2"), QList<StockBack>());
    office.trySync();
    counter.wire.set(Wire::Whole);
    expectBooks({&office});
    EXPECT_EQ(office.refused + counter.refused, QStringList());
    EXPECT_EQ(purchase(counter, "P1").paidFrom, "cash");
    EXPECT_EQ(purchase(counter, "P2").status, PurchaseStatus::Cancelled);
    EXPECT_EQ(expense(counter, "P1").amount, 60000);
    // The account from the office and the amount from the counter together: 60000 paid in cash,
    // nothing owed. P2 is withdrawn and adds nothing.
    EXPECT_EQ(record<MoneyAccount>(counter, "cash").balance, -60000);
    EXPECT_EQ(record<Supplier>(counter, "farm").balance, 0);

    // A bill put there as already received, with an empty paidFrom and no expense or debt of its
    // own. It counts as unpaid until payOldBill makes the payment.
    Purchase old = order("old", 10);
    old.status = PurchaseStatus::Received;
    old.paidFrom = "";
    waitFor(counter.orders->change(cafeId, putPurchase, old));
    expectBooks({&office});
    // Paying and withdrawing has to work more than once for the same bill. Each round takes 70000
    // from the cash, from -60000 to -130000, and puts them back.
    for (int times = 1; times <= 2; ++times) {       // from the wrong account, at first
        act(office, payOldBill, QString("old"), QString("cash"));
        expectBooks({&office});
        EXPECT_EQ(counter.balance("cash"), -130000);
        const Purchase paidNow = purchase(counter, "old");
        // The id of the payment is asked of the bill as it is now, since it is this payment that
        // has to be withdrawn.
        const Expense payment = office.device.run([&](Tx &tx) { return expenseWith(tx, cafeId, paidNow.latePayment()); }).value();
        act(office, withdrawExpense, payment, QList<StockBack>());
        expectBooks({&office});
        EXPECT_TRUE(purchase(counter, "old").legacyUnpaid());
        EXPECT_EQ(counter.balance("cash"), -60000);
    }
    EXPECT_EQ(office.refused, QStringList());

    const Supplier dairy{.id = "dairy", .name = "Shivaji Dairy", .phone = "9000000202"};
    // The supplier is in the settings only and has no record yet. Paying must be possible
    // nevertheless, and afterwards the record has a balance of -5000.
    server.store.transaction([&](Tx &tx) { cloud::changeSettings(tx, cafeId, {{.id = "old", .at = now, .patch = {{"sup.dairy", writeJson(dairy.toData())}}}}); });
    act(office, recordSupplierMoney, SupplierMoney{.supplier = dairy, .amount = 5000});
    expectBooks({&office});
    EXPECT_EQ(office.refused, QStringList());
    EXPECT_EQ(record<Supplier>(counter, "dairy").balance, -5000);
    // Being allowed to pay a supplier does not include renaming it.
    waitFor(office.data->change(cafeId, saveSupplier, Supplier{.id = "dairy", .name = "Mine"}, 0));
    expectBooks({&office});
    EXPECT_EQ(office.refused.size(), 1);
}

// The tablet says offline that the bill was paid from cash at once, while the counter pays it as a
// debt. If both counted, 140000 would have left the cash.
TEST_F(Purchasing, ABillThatIsPaidIsNotPaidAgainByACorrectionThatCameLate)
{
    act(counter, receivePurchase, Receipt{.purchase = order("P1", 10)});
    expectBooks();
    const Expense shown = tablet.device.run([&](Tx &tx) { return expenseWith(tx, cafeId, deliveryEntryId("P1", "bill")); }).value();
    Expense fromCash = shown;
    fromCash.accountId = "cash";
    tablet.wire.set(Wire::Cut);
    act(tablet, changeExpense, shown, fromCash);
    act(counter, recordSupplierMoney, SupplierMoney{.supplier = farm, .amount = 70000, .billKey = "P1"});
    // The payment has to be on the server before the correction, which is then refused and not
    // added.
    counter.trySync();
    meet();
    EXPECT_EQ(tablet.refused, QStringList("This bill was paid on another device. Please look at it again."));
    EXPECT_EQ(counter.balance("cash"), -70000);
    EXPECT_EQ(record<Supplier>(counter, "farm").balance, 0);
}

// A till can know a bill before it knows its money. Cancelling then would have nothing to take
// back, so it must be refused until the cost has come.
TEST_F(Purchasing, ABillIsCancelledOnceItsCostIsKnown)
{
    act(tablet, receivePurchase, Receipt{.purchase = order("P1", 10)});
    // Only the orders are sent, then the wire is cut: the counter learns of the bill, and its
    // money stays on the tablet.
    waitFor(tablet.orders->sync(cafeId));
    tablet.wire.set(Wire::Cut);
    counter.trySync();
    const auto cancel = [this] { act(counter, cancelSupplierBill, QString("P1"), QList<StockBack>()); };
    EXPECT_THROW(cancel(), ValidationException);
    meet();
    cancel();
    expectBooks();
    EXPECT_EQ(record<Supplier>(counter, "farm").balance, 0);
}

// A payment stays with the supplier. A debit note was about this bill.
TEST_F(Purchasing, ADebitNoteGoesWithItsBill)
{
    for (const char *key : {"P1", "P2"}) {
        act(tablet, receivePurchase, Receipt{.purchase = order(key, 10)});
        act(tablet, recordSupplierMoney, SupplierMoney{.supplier = farm, .mode = SupplierMoneyMode::DebitNote, .amount = 500, .billKey = key});
        act(tablet, recordSupplierMoney, SupplierMoney{.supplier = farm, .amount = 1000, .billKey = key});
    }
    expectBooks();
    // Two bills of 70000, each less a debit note of 500 and a payment of 1000, make 137000 owed.
    const qint64 owed = record<Supplier>(counter, "farm").balance, total = purchase(counter, "P1").total();
    const auto notesOn = [this](const char *key) { return waitFor(debitNotesOn(counter.data, counter.restaurant, purchase(counter, key))); };
    const DebitNotes notes = notesOn("P1");
    EXPECT_EQ(notes.entries.size(), 1);
    // The debit notes are looked up first and are taken back together with the bill. What the
    // command returns is what is left with the supplier, and the message depends on its sign.
    const qint64 left = act(counter, withdrawing(notes, QString("farm"), cancelSupplierBill), QString("P1"), QList<StockBack>());
    EXPECT_EQ(notes.told(left), ". The ₹10 paid for it counts towards what you still owe them.");
    EXPECT_EQ(notes.told(-1000), ". The ₹10 paid for it is an advance with the supplier now.");
    expectBooks();
    // 137000 - 70000 + 500 = 67500. The debit note no longer lowers the debt, but the 1000 paid
    // still do.
    EXPECT_EQ(record<Supplier>(counter, "farm").balance, owed - total + 500);

    counter.wire.set(Wire::Cut);
    // Offline the notes can't be looked up. The list is empty then, which does not mean that there
    // are none, so the message has to say that a note stays.
    EXPECT_TRUE(notesOn("P2").entries.isEmpty());
    EXPECT_EQ(notesOn("P2").told(0), ". A debit note for this bill stays: reverse it in the supplier's statement.");
    counter.wire.set(Wire::Whole);
}

// Whoever reverses a payment sees its statement, which says so without the internet, too.
TEST_F(Purchasing, WhatWasHeldBackFromAPaymentIsKnownWhereItsEntriesAre)
{
    act(tablet, receivePurchase, Receipt{.purchase = order("P1", 10)});
    act(tablet, recordSupplierMoney, SupplierMoney{.supplier = farm, .amount = 1000, .tds = 10, .billKey = "P1"});
    meet();
    const QList<MoneyTxn> statement = waitFor(counter.data->supplierTxns(cafeId, "farm", {}));
    const MoneyTxn payment = *std::ranges::find_if(statement, isSupplierPayment);
    counter.wire.set(Wire::Cut);
    // The wire is cut, so the entry can only be found in the statement that was loaded before.
    const EntryBeside tds = waitFor(tdsHeldWith(counter.data, cafeId, payment, statement));
    ASSERT_TRUE(tds.entry);
    EXPECT_EQ(tds.entry->amountFor("tds"), -10);
    // With no statement to look in and no network, the answer has to be "unknown". "Nothing was
    // held back" would be wrong here.
    EXPECT_TRUE(waitFor(tdsHeldWith(counter.data, cafeId, payment, {})).isUnknown);
    counter.wire.set(Wire::Whole);
}

// Both tills have paid it while they were offline, one by UPI. That one takes it back before it has heard of the other.
TEST_F(Purchasing, AWithdrawnPaymentGoesBackWhereTheAccountHasItFrom)
{
    Purchase old = order("old", 10);
    old.status = PurchaseStatus::Received;
    old.paidFrom = "";
    waitFor(counter.orders->change(cafeId, putPurchase, old));
    // A sale in each account first, so both have a balance of their own. The one by UPI is 1500,
    // which must be there again at the end.
    for (const char *account : {"cash", "upi"})
        (void)counter.save(paid({tea()}, account));
    expectBooks();
    part();
    act(tablet, payOldBill, old.key, QString("cash"));
    // The counter pays a second later, so the two payments have different times.
    pass(1000);
    const QString payment = act(counter, payOldBill, old.key, QString("upi")).latePayment();
    for (BillingTill *till : {&tablet, &counter})
        till->wire.set(Wire::Whole);
    // The tablet must have sent everything before the counter sends anything, so that its cash
    // payment is the first on the server.
    ASSERT_TRUE(spinUntil([this] { return tablet.trySync() && tablet.device.run(&pendingChangeCount) == 0; }));
    waitFor(counter.orders->sync(cafeId));
    // Orders can't be synced from here on, but money can. The withdrawal thus reaches the server
    // without the counter having heard what became of the bill.
    server.services.faults.add("/v1/restaurants/*/orders/sync", {.cut = true}, cloud::Faults::always);
    act(counter, withdrawExpense, counter.device.run([&](Tx &tx) { return expenseWith(tx, cafeId, payment).value(); }), QList<StockBack>());
    waitFor(counter.data->sync(cafeId));
    server.services.faults.clear();
    meet();
    // Only the sale is left. The withdrawal must undo what the counter took from UPI, and not add
    // the tablet's cash payment to this account.
    EXPECT_EQ(counter.balance("upi"), 1500);
}

// A count says how much there is at a time, not how much to add. When an earlier entry turns up
// later, the difference that the count made has to be worked out again.
TEST_F(Purchasing, AShelfHasWhatWasCountedAndWhatMovedSince)
{
    const auto throwAway = [](BillingTill &till) { waitFor(till.data->change(cafeId, waste, "tomato", 3.0, WasteReason::Spoiled, QString())); };
    const auto countAs = [](BillingTill &till, double kilos) { waitFor(till.data->change(cafeId, count, StockUse{{"tomato", kilos}}, QString())); };
    tablet.wire.set(Wire::Cut);
    pass(1000);
    throwAway(tablet);
    pass(1000);
    // The counter still has 20 in its books, so for now this count takes off 3. Once the tablet's
    // waste is known, 20 - 3 is 17 already and the count changes nothing.
    countAs(counter, 17);                            // without those of which the counter has not heard
    pass(1000);
    countAs(tablet, 16);
    pass(1000);
    throwAway(counter);
    counter.trySync();
    meet();
    // The last count said 16, and 3 were thrown away after it.
    EXPECT_EQ(record<InventoryItem>(counter, "tomato").qty, 13);
    QStringList history;
    for (const StockMove &move : waitFor(counter.data->moves(cafeId, "tomato")))
        history << moveTypeCode(move.type) + QString::number(move.lines.first().qty);
    // Newest first. The first count is kept with a difference of 0, and the second takes off 1,
    // from 17 to 16.
    EXPECT_EQ(history, (QStringList{"waste-3", "adj-1", "adj0", "waste-3", "open20"}));
}

// Random work on both tills, with wires that fail and mend, must end in books that agree. This
// finds the mixtures of commands that nobody has written a test for.
TEST_F(Purchasing, AThousandStepsEndWithWhatTheEntriesSay)
{
    // Without SEED in the environment each run draws the same numbers, so a failure can be
    // repeated. Another SEED gives another course of events.
    std::mt19937 random(20270101 + unsigned(qEnvironmentVariableIntValue("SEED")));
    const auto pick = [&random](int below) { return int(random() % unsigned(below)); };
    QMap<QString, int> done;
    const auto step = [&](BillingTill &till, int number) {
        const QList<Purchase> all = purchases(till);
        const QString name = QString::number(number);
        const int what = pick(17);
        QList<Purchase> fitting = all;
        // Numbers up to 6 work with orders that are still open, the others with received bills.
        // Otherwise most steps would be turned down at once.
        fitting.removeIf([what](const Purchase &purchase) { return what <= 6 ? !purchase.isOpen() : !purchase.isReceived(); });
        // One of the first eight at most, so that both tills often hit the same purchase and get
        // into conflict. If none fits, an order is used that no till has stored.
        const Purchase known = fitting.isEmpty() ? order("none", 1) : fitting[pick(std::min(int(fitting.size()), 8))];
        const QList<StockBack> back{{"tomato", double(pick(3))}};
        switch (what) {
        case 0: case 1: case 13: return (void)act(till, saveOrder, std::optional<Purchase>(), order(name, 1 + pick(20)), false);
        case 2: {
            Purchase edited = known;
            edited.lines[0].qty = 1 + pick(20);
            return (void)act(till, saveOrder, std::optional(known), edited, false);
        }
        case 3: return (void)act(till, cancelOrder, known.key);
        // From 0 to 19 kg come, so less than ordered, more than ordered and nothing at all are
        // tried, paid in cash or left owing.
        case 4: case 5: case 6: return (void)act(till, receivePurchase, delivery(known, pick(20), pick(2) ? "cash" : ""));
        case 7: return (void)act(till, recordSupplierMoney, SupplierMoney{.supplier = farm, .amount = 100 + pick(50000), .billKey = known.key});
        case 8: return (void)act(till, sendStockBack, known.key, back);
        case 9: return (void)act(till, recordSupplierMoney, SupplierMoney{.supplier = farm, .mode = SupplierMoneyMode::DebitNote, .amount = 100 + pick(5000), .billKey = known.key});
        // Two times in three the amount is changed, and that on the counter, whichever till's turn
        // it is. Otherwise the bill is cancelled on the till whose turn it is.
        case 10: return (void)(pick(3) ? act(counter, changeBillAmount, known.key, qint64(1000 + pick(90000))) : act(till, cancelSupplierBill, known.key, back));
        case 11: {
            const QList<MoneyTxn> entries = waitFor(till.data->supplierTxns(cafeId, "farm"));
            return entries.isEmpty() ? void() : (void)act(till, reverseSupplierEntry, entries[pick(int(entries.size()))]);
        }
        case 12:
            if (pick(2))
                return waitFor(till.data->change(cafeId, waste, "tomato", 0.1 * pick(30), WasteReason::Spoiled, name));
            return waitFor(till.data->change(cafeId, count, StockUse{{pick(2) ? "tomato" : "gravy", double(pick(50))}}, name));
        // Only 14 gets here, as the other numbers below 17 have cases of their own, two of them
        // further down.
        default:
            if (pick(2))
                return waitFor(till.data->change(cafeId, recordBatch, Batch{.itemId = "gravy", .qty = 1.0 + pick(5), .inputs = {{"tomato", 0.3 * (1 + pick(9))}, {"milk", 0.125}}}));
            return (void)till.save(paid({tea(1 + pick(5))}));
        // One of the four old bills is paid if it is unpaid, otherwise its payment is withdrawn if
        // this till has it. So they go back and forth throughout the run.
        case 16: {
            const Purchase old = purchase(till, "old " + QString::number(pick(4)));
            if (old.legacyUnpaid())
                return (void)act(till, payOldBill, old.key, QString(pick(2) ? "cash" : "upi"));
            if (const auto paid = till.device.run([&](Tx &tx) { return expenseWith(tx, cafeId, old.latePayment()); }))
                act(till, withdrawExpense, *paid, QList<StockBack>());
            return;
        }
        case 15: {
            const auto shown = till.device.run([&](Tx &tx) { return expenseWith(tx, cafeId, deliveryEntryId(known.key, "bill")); });
            if (!shown)
                return;
            // One time in four the expense is withdrawn, with or without goods sent back.
            // Otherwise it gets a new amount, and every other time it is also moved to the cash.
            if (pick(4) == 0)
                return (void)act(till, withdrawExpense, *shown, pick(2) ? back : QList<StockBack>());
            Expense edited = *shown;
            edited.amount = 1000 + pick(90000);
            if (pick(2))
                edited.accountId = "cash";
            return (void)act(till, changeExpense, *shown, edited);
        }
        }
    };
    // These are needed before the steps begin, because number 16 reads one of them without asking
    // whether it is there.
    for (int i = 0; i < 4; ++i) {
        Purchase old = order("old " + QString::number(i), 10);
        old.status = PurchaseStatus::Received;
        old.paidFrom = "";
        waitFor(counter.orders->change(cafeId, putPurchase, old));
    }
    expectBooks();
    for (int number = 0; number < 1000; ++number) {
        BillingTill &till = pick(2) ? counter : tablet;
        // Each step gets a second of its own, so that what happened later also has a later time.
        pass(1000);
        try {
            step(till, number);
            ++done["done"];
        } catch (const ValidationException &) {
            ++done["makes no sense"];
        } catch (const NetworkException &) {
            ++done["offline"];
        }
        // Drawn about every twelfth step. Whole is in the list twice, so half of the draws give a
        // working line.
        if (pick(12) == 0)
            till.wire.set(std::array{Wire::Whole, Wire::Cut, Wire::LosesReplies, Wire::Whole}[size_t(pick(4))]);
        if (pick(8) == 0)
            till.trySync();
    }
    // Guards the test itself: if most steps were turned down, agreeing books would prove little. A
    // step that found nothing to do counts as done, too.
    EXPECT_GT(done["done"], 700);
    meet();
}

// To the gram and to the paisa, though a sale may take a third of a kilo.
TEST_F(CloudTest, AfterAYearStockAndDuesAreTheSumOfTheirEntries)
{
    addOwner(cafeId, "919000000001");
    std::mt19937 random(365);
    StockUse left;
    qint64 owed = 0;
    // All in one transaction: 365 days with 30 sales, one expense and one payment each, which
    // makes 11680 operations.
    server.store.transaction([&](Tx &tx) {
        const QStringList items{"RICE", "MILK", "GHEE"};
        for (const QString &id : items)
            putRecord(tx, cafeId, InventoryItem{.id = id, .name = id, .unit = "kg"});
        putRecord(tx, cafeId, Supplier{.id = "farm", .name = "Green Farms"});
        int id = 0;
        const auto take = [&](const char *kind, JsonObject operation) {
            // Each operation gets the next id and a time one millisecond after the last, so none
            // looks like a repetition of another.
            operation.insert({{"id", std::to_string(++id)}, {"at", now + id}});
            cloud::takeOperation(tx, {cafeId, "Asha", now + id}, kind, operation);
        };
        for (int day = 0; day < 365; ++day) {
            for (int sale = 0; sale < 30; ++sale) {
                const QString item = items[int(random() % 3)];
                // Thirds on purpose, as they have no exact decimal form: a draw of 1000 / 3000
                // becomes 0.333. It is rounded before it is used, so the sale and the sum kept
                // here take the same number.
                const double qty = round3(double(1 + random() % 2000) / 3000);
                left[item] -= qty;
                JsonArray lines;
                lines.push_back(JsonArray{jsonText(item), qty});
                take("stock", {{"op", "move"}, {"t", "sale"}, {"lines", std::move(lines)}});
            }
            // Whole paise, and the division drops the remainder: of 100, 33 are paid and 67 stay
            // owed. The sum is kept from the difference, so nothing is lost.
            const qint64 amount = 1 + qint64(random() % 999'999), paid = amount / 3;
            owed += amount - paid;
            // First the whole amount is put on what is owed to the supplier, then the part that is
            // paid moves over from the cash.
            take("money", {{"op", "exp"}, {"c", "raw"}, {"a", amount}, {"ac", "pay"}, {"sp", "farm"}, {"day", 20270101}, {"pd", now}});
            take("money", {{"op", "txn"}, {"t", "xfer"}, {"sp", "farm"}, {"l", jsonList(std::vector<MoneyLine>{{"cash", -paid}, {"pay", paid}})}});
        }
        EXPECT_EQ(mistakesInHistory(tx, cafeId), "");
        for (const QString &item : items)
            EXPECT_EQ(recordWith<InventoryItem>(tx, cafeId, item)->qty, round3(left[item]));
        EXPECT_EQ(recordWith<Supplier>(tx, cafeId, "farm")->balance, owed);
    });
}
