/*
 * Takes supplier orders through their life: ordering, receiving, paying, sending back, cancelling.
 * Receiving adds stock, books an expense, and charges either the supplier's dues or an account;
 * what came short can go onto a new order. Bill and expense stay in step whichever of them is
 * edited. Edits carry the copy that was on the screen along with the changed one, so that two
 * people's changes merge instead of overwriting each other.
 */
#include "features/purchases/purchase_commands.h"
#include "core/errors/errors.h"
#include "features/data/data_test.h"
#include "features/data/money_models.h"
#include "features/data/operations.h"
#include "features/inventory/stock_commands.h"
#include "features/money/expense_commands.h"
#include "features/money/party_commands.h"
#include "features/purchases/supplier_money.h"

namespace {

struct Purchases : DataTest {
    const Buyer asha{.restaurant = owner, .actor = {"U1", "Asha"}};
    Supplier farm{.id = "farm", .name = "Green Farms", .termsDays = 15};
    // Ten at 4000 and four at 5000: 40000 + 20000 = 60000, the amount from which many of the
    // expected dues and balances derive.
    const Purchase order{.key = "P1", .createdAt = 5, .supplierId = "farm", .supplierName = "Green Farms",
                         .lines = {{.itemId = "tomato", .qty = 10, .unitCost = 4000, .name = "Tomato", .unit = "kg"}, {.itemId = "milk", .qty = 4, .unitCost = 5000, .name = "Milk", .unit = "l"}}};

    void SetUp() override
    {
        // The items begin at cost 3000, unlike either price on the order, so a cost taken over
        // from a delivery shows.
        for (const char *id : {"tomato", "milk"})
            saveItem(tx, rid, {.id = id, .name = id, .unit = "kg", .cost = 3000});
        saveSupplier(tx, rid, farm);
        saveOrder(tx, rid, asha, {}, order, true);
    }
    Purchase stored(const QString &key = "P1") { return *purchaseNow(tx, rid, key); }
    qint64 owed() { return supplier("farm").balance; }
    double stock(const QString &id) { return item(id).qty; }
    // As it came: quantities in the order of the lines.
    Receipt delivery(QList<double> quantities, const QString &paidFrom = {}, std::optional<qint64> paidNow = {})
    {
        Receipt receipt{.purchase = stored(), .paidFrom = paidFrom, .paidNow = paidNow};
        receipt.purchase.billNo = "204";
        // What stood on the order moves to `ordered` before the quantity that came replaces it;
        // the difference is the shortage. {8, 4} gives tomato 8 of 10 and milk 4 of 4. There must
        // be no more quantities than lines.
        for (qsizetype i = 0; i < quantities.size(); ++i) {
            receipt.purchase.lines[i].ordered = receipt.purchase.lines[i].qty;
            receipt.purchase.lines[i].qty = quantities[i];
        }
        return receipt;
    }
    Received receive(const Receipt &receipt) { return receivePurchase(tx, rid, asha, receipt); }
};

}

TEST_F(Purchases, ADeliveryBringsStockDuesAndTheRestOfTheOrderOnce)
{
    const Received received = receive(delivery({8, 4}));
    EXPECT_EQ(receivedMessage(received), "Received · 2 items added to stock · the rest stays on order");
    EXPECT_EQ(stock("tomato"), 8);
    EXPECT_EQ(item("tomato").cost, 4000);
    EXPECT_EQ(item("tomato").supplierId, "farm");
    EXPECT_EQ(owed(), 52000);
    EXPECT_EQ(stored().paidFrom, "pay");
    EXPECT_EQ(stored().dueAt, dueDate(clock.milliseconds(), 15));

    EXPECT_EQ(refusalOf([&] { receive(delivery({10, 4})); }), "This order was received already.");
    EXPECT_EQ(owed(), 52000);
    const QList<Purchase> open = purchasesNow(tx, rid);
    const auto rest = std::ranges::find_if(open, &Purchase::isOpen);
    ASSERT_NE(rest, open.end());
    EXPECT_EQ(rest->poLabel(), "PO-1 rest");
    ASSERT_EQ(rest->lines.size(), 1);
    EXPECT_EQ(rest->lines[0], (PurchaseLine{.itemId = "tomato", .qty = 2, .unitCost = 4000, .name = "Tomato", .unit = "kg"}));

    Receipt last{.purchase = *rest};
    last.purchase.lines[0].ordered = 2;
    EXPECT_FALSE(receive(last).hasRest) << "what came short before isn't short again";
}

TEST_F(Purchases, APaymentOnDeliveryMayBeForAPart)
{
    struct Case { const char *from; std::optional<qint64> now; qint64 owed, against; };
    int number = 0;
    qint64 before = 0;
    // With no amount given the account pays the whole bill; 40000 leaves 20000 owed; 90000 is cut
    // to the bill's 60000; -1 pays nothing. An empty account leaves it all on the supplier's dues.
    for (const Case &one : {Case{"", {}, 60000, 0}, {"cash", {}, 0, 60000}, {"cash", 40000, 20000, 40000}, {"cash", 90000, 0, 60000}, {"cash", -1, 60000, 0}}) {
        Purchase next = order;
        next.key = "N" + QString::number(++number);
        const Received received = receive({.purchase = next, .paidFrom = one.from, .paidNow = one.now});
        // The supplier's balance grows from case to case, so the difference counts.
        EXPECT_EQ(owed() - before, one.owed) << number;
        EXPECT_EQ(received.purchase.paidAgainst, one.against) << number;
        EXPECT_EQ(received.purchase.paidAt.has_value(), one.against > 0) << number;
        before = owed();
    }
}

TEST_F(Purchases, WithoutASupplierItIsPaidAtOnce)
{
    Purchase market = order;
    market.key = "M1";
    market.supplierId = market.supplierName = std::nullopt;
    // There is nobody to owe it to and no account to pay it from, so it is refused before any
    // stock moves.
    EXPECT_EQ(refusalOf([&] { receive({.purchase = market}); }), "Choose the supplier to pay later, or the account it was paid from.");
    EXPECT_EQ(stock("milk"), 0);
    receive({.purchase = market, .paidFrom = "cash"});
    EXPECT_EQ(account("cash").balance, -60000);
    EXPECT_EQ(stock("milk"), 4);
    Purchase gift = market;
    gift.key = "M2";
    // Without unit costs the total is nothing, so neither supplier nor account is needed.
    for (PurchaseLine &line : gift.lines)
        line.unitCost.reset();
    receive({.purchase = gift});
    EXPECT_EQ(stock("milk"), 8);
    EXPECT_EQ(account("cash").balance, -60000);
}

TEST_F(Purchases, AnOldCopyOnAScreenChangesNothingThatIsOver)
{
    const Purchase shown = stored();
    Purchase edited = shown;
    edited.note = "Before 9";
    saveOrder(tx, rid, asha, shown, edited, false);
    markSent(tx, rid, "P1");
    edited.lines[0].qty = 20;
    // `shown` was taken before the order was marked as sent. The edit is measured against that
    // copy, so the mark, which this screen never saw, survives.
    EXPECT_TRUE(saveOrder(tx, rid, asha, shown, edited, false).sentAt) << "what others have changed stays";
    receive(delivery({20, 4}));
    EXPECT_EQ(refusalOf([&] { saveOrder(tx, rid, asha, shown, edited, false); }), "This order was received already.");
    EXPECT_EQ(refusalOf([&] { cancelOrder(tx, rid, asha, "P1"); }), "This order was received already.");
    EXPECT_FALSE(markSent(tx, rid, "P1"));
    EXPECT_TRUE(stored().isReceived());
}

TEST_F(Purchases, NoMoreGoesBackThanIsHere)
{
    receive(delivery({10, 4}));
    sendStockBack(tx, rid, asha, "P1", {{"tomato", 7}});
    // Ten came and seven went back, leaving three. The refused attempt takes none of them, as the
    // stock shows.
    EXPECT_EQ(refusalOf([&] { sendStockBack(tx, rid, asha, "P1", {{"tomato", 7}}); }), "Only 3 kg of Tomato is left to send back.");
    EXPECT_EQ(stock("tomato"), 3);
    cancelSupplierBill(tx, rid, asha, "P1", {{"tomato", 3}});
    EXPECT_EQ(refusalOf([&] { cancelSupplierBill(tx, rid, asha, "P1", {{"milk", 4}}); }), "This bill was cancelled.");
    EXPECT_EQ(stock("milk"), 4) << "it was kept";
    EXPECT_EQ(owed(), 0);
}

TEST_F(Purchases, ABillsAmountChangesWhatIsOwed)
{
    Receipt receipt = delivery({10, 4});
    receipt.purchase.tax = 5000;
    receive(receipt);
    changeBillAmount(tx, rid, asha, "P1", 58000);
    EXPECT_EQ(owed(), 58000);
    EXPECT_EQ(refusalOf([&] { changeBillAmount(tx, rid, asha, "P1", 4000); }), "The GST cannot be more than the bill.");
}

TEST_F(Purchases, ABillFollowsItsExpense)
{
    Receipt receipt = delivery({10, 4});
    receipt.purchase.tax = 5000;
    receive(receipt);
    Buyer office = asha;                             // who has no right to the stock
    office.restaurant.role = "captain";
    office.restaurant.perms = QStringList{"expenses"};
    const auto expense = [&] { return *expenseWith(tx, rid, *stored().expenseId); };
    // `field` is a pointer to a member of Expense, so one helper edits amount, note or account. It
    // reads the expense afresh, as an earlier change may have altered it.
    const auto change = [&](auto field, auto value) {
        const Expense shown = expense();
        Expense edited = shown;
        edited.*field = value;
        changeExpense(tx, rid, office, shown, edited);
    };
    change(&Expense::amount, 58000);
    change(&Expense::note, "By tempo");
    EXPECT_EQ(owed(), 58000);
    EXPECT_EQ(stored().total(), 58000);
    EXPECT_EQ(refusalOf([&] { change(&Expense::amount, 4000); }), "The GST cannot be more than the bill.");
    // Runs the other way, from bill to expense; the note typed on the expense must survive.
    changeBillAmount(tx, rid, asha, "P1", 57000);
    EXPECT_EQ(expense().note, "By tempo");
    EXPECT_EQ(owed(), 57000);

    recordSupplierMoney(tx, rid, asha, {.supplier = farm, .amount = 7000, .billKey = "P1"});
    EXPECT_NE(refusalOf([&] { change(&Expense::accountId, "cash"); }), "") << "it would be paid twice";
    // Undoes the 7000. The entry is written out by hand with the payment's own lines, not their
    // opposite. After that nothing is paid against the bill, and its account can change.
    reverseSupplierEntry(tx, rid, asha, {.id = "T1", .type = TxnType::Transfer, .lines = {{"cash", -7000}, {"pay", 7000}}, .ref = "P1", .supplierId = "farm"});
    change(&Expense::accountId, "cash");
    EXPECT_EQ(owed(), 0);
    EXPECT_EQ(account("cash").balance, -57000);
    EXPECT_FALSE(stored().onSupplierDues());
    EXPECT_EQ(stored().paidFrom, "cash");
    EXPECT_EQ(stored().paidAt, expense().paidAt);

    const Expense shown = expense();
    EXPECT_TRUE(withdrawExpense(tx, rid, office, shown, {}));
    // A second withdrawal from the same old copy does nothing, so the money comes back once:
    // -57000 to 0.
    EXPECT_FALSE(withdrawExpense(tx, rid, office, shown, {}));
    EXPECT_EQ(stored().status, PurchaseStatus::Cancelled);
    EXPECT_EQ(account("cash").balance, 0);
    EXPECT_EQ(stock("milk"), 4) << "it was kept";
}

TEST_F(Purchases, WhatAnExpensePaidForGoesOutOfStockWithIt)
{
    Receipt receipt{.purchase = {.key = "P2", .lines = order.lines}, .paidFrom = "cash"};
    receive(receipt);                                // from nobody in particular
    // Without a supplier the delivery is an expense paid at once, found by the id derived from the
    // order's key.
    const Expense shown = *expenseWith(tx, rid, deliveryEntryId("P2", "bill"));
    // Only what is named goes out of stock; milk isn't, and its 4 stay though the whole bill is
    // cancelled.
    EXPECT_TRUE(withdrawExpense(tx, rid, asha, shown, {{"tomato", 10}}));
    EXPECT_EQ(stored("P2").status, PurchaseStatus::Cancelled);
    EXPECT_EQ(account("cash").balance, 0);
    EXPECT_EQ(stock("tomato"), 0);
    EXPECT_EQ(stock("milk"), 4);
}

TEST_F(Purchases, WhatTwoWriteOnOneOrderBothStays)
{
    const PurchaseLine rice{.itemId = "rice", .qty = 5, .name = "Rice", .unit = "kg"};
    const Purchase opened = stored();
    Purchase added = opened, changed = opened;
    added.lines << rice;
    changed.lines[1].qty = 8;
    saveOrder(tx, rid, asha, opened, added, true);
    // Both edits start from `opened`. The second knows nothing of the rice, and a line missing
    // from both its copies must not be taken as deleted.
    saveOrder(tx, rid, asha, opened, changed, true);
    EXPECT_EQ(stored().lines, (QList{order.lines[0], changed.lines[1], rice}));

    changed = stored();
    changed.lines.removeFirst();
    // Here the copy on the screen has tomato and the edited one doesn't, which does mean deleted.
    saveOrder(tx, rid, asha, stored(), changed, true);
    EXPECT_EQ(stored().lines, changed.lines);

    // `keepsRest = false` drops only what came short of the opened order. Milk was raised from 4
    // to 8 and 4 came, so 4 are left, along with the rice.
    Receipt receipt{.purchase = opened, .keepsRest = false, .opened = opened};       // the rice and more milk came onto it meanwhile
    const Received received = receive(receipt);
    EXPECT_EQ(receivedMessage(received), "Received · 2 items added to stock · the rest stays on order");
    EXPECT_EQ(stored(deliveryEntryId("P1", "rest")).lines, (QList{order.lines[1], rice}));
}

TEST_F(Purchases, WhatOthersWantMoreOrLessOfWhileItIsReceivedIsOnOrderAsTheyWant)
{
    struct Case { QList<double> wanted, came; bool keepsRest; QString onOrder; };
    int number = 0;
    // Keeping the rest leaves wanted minus came: 15 - 7 = 8. Otherwise the shortage against the
    // opened order is given up, and only what was wanted beyond it is left: 15 - 10 = 5, or 15 -
    // 12 = 3 when more came than was ordered. Nothing goes below zero: in the last case 3 came of
    // a line that others had removed.
    for (const Case &one : {Case{{15, 4}, {10, 4}, true, "tomato 5"}, {{15, 4}, {7, 3}, true, "tomato 8 milk 1"}, {{15, 4}, {7, 3}, false, "tomato 5"},
                            {{15, 4}, {12, 4}, false, "tomato 3"}, {{7, 4}, {7, 4}, true, ""}, {{10, 0}, {9, 0}, true, "tomato 1"}, {{10, 0}, {10, 3}, true, ""}}) {
        Purchase opened = order;
        opened.key = "C" + QString::number(++number);
        saveOrder(tx, rid, asha, {}, opened, false);
        Purchase wanted = opened;
        Receipt receipt{.purchase = opened, .keepsRest = one.keepsRest, .opened = opened};
        for (const qsizetype i : {0, 1}) {
            wanted.lines[i].qty = one.wanted[i];
            receipt.purchase.lines[i].ordered = opened.lines[i].qty;
            receipt.purchase.lines[i].qty = one.came[i];
        }
        // A wanted quantity of 0 stands for a line that was taken off the order.
        wanted.lines.removeIf([](const PurchaseLine &line) { return line.qty == 0; });
        saveOrder(tx, rid, asha, opened, wanted, false);
        receive(receipt);
        QStringList onOrder;
        if (const auto rest = purchaseNow(tx, rid, deliveryEntryId(opened.key, "rest")))
            for (const PurchaseLine &line : rest->lines)
                onOrder << line.itemId + ' ' + QString::number(line.qty);
        EXPECT_EQ(onOrder.join(' '), one.onOrder) << number;
    }
}

TEST_F(Purchases, NothingComesIntoADeletedItem)
{
    deleteItem(tx, rid, "tomato");
    const Received received = receive(delivery({10, 4}));
    EXPECT_EQ(receivedMessage(received), "Received · 1 item added to stock");
    EXPECT_EQ(owed(), 60000) << "it has to be paid all the same";
    EXPECT_EQ(stock("tomato"), 0);
    EXPECT_EQ(refusalOf([&] { stockIn(tx, rid, {"tomato", 1}, {}); }), "This item was deleted.");
    EXPECT_EQ(refusalOf([&] { waste(tx, rid, "tomato", 1, WasteReason::Spoiled, {}); }), "This item was deleted.");
    EXPECT_EQ(refusalOf([&] { count(tx, rid, {{"tomato", 1}}, {}); }), "This item was deleted.");
    // A count of the deleted item alone is refused; among others it is skipped, and the milk is
    // still counted.
    count(tx, rid, {{"tomato", 1}, {"milk", 3}}, {});
    EXPECT_EQ(stock("tomato"), 0);
    EXPECT_EQ(stock("milk"), 3);
}

TEST_F(Purchases, AGiftLeavesTheCostAsItIs)
{
    Receipt receipt = delivery({10, 4});
    receipt.purchase.lines[0].unitCost = 0;
    receive(receipt);
    // A price of 0 isn't taken over as the cost, while milk moves from 3000 to 5000.
    EXPECT_EQ(item("tomato").cost, 3000);
    EXPECT_EQ(item("milk").cost, 5000);
}

TEST_F(Purchases, OfAnExpenseOnlyWhatWasTypedChanges)
{
    const QString id = addExpense(tx, rid, {.category = "rent", .amount = 500, .paidAt = 70, .day = 20260501});
    const Expense shown = *expenseWith(tx, rid, id);
    Expense one = shown, other = shown;
    one.amount = 700;
    other.category = "gas";
    changeExpense(tx, rid, asha, shown, one);
    // `other` still holds the old 500, but only its category differs from `shown`, so 700 stays.
    changeExpense(tx, rid, asha, shown, other);
    EXPECT_EQ(expenseWith(tx, rid, id)->amount, 700);
    EXPECT_EQ(account("cash").balance, -700);
}

TEST_F(Purchases, AnOlderBillWhosePaymentIsCancelledIsToBePaidAgain)
{
    Purchase old = order;
    old.key = "O1";
    old.status = PurchaseStatus::Received;
    old.paidFrom = "";
    // Written straight to the store, past `receive`, so the bill has neither dues nor an expense
    // and brings no stock.
    putPurchase(tx, rid, old);
    const auto bill = [&] { return *purchaseNow(tx, rid, "O1"); };
    QSet<QString> payments;
    for (int times = 1; times <= 3; ++times) {
        payOldBill(tx, rid, asha, "O1", "cash");
        EXPECT_EQ(refusalOf([&] { payOldBill(tx, rid, asha, "O1", "cash"); }), "This bill was paid already.");
        EXPECT_EQ(account("cash").balance, -60000);
        const Expense paid = *expenseWith(tx, rid, bill().latePayment());
        payments << paid.id;
        Expense corrected = paid;
        corrected.accountId = "upi";
        changeExpense(tx, rid, asha, paid, corrected);
        EXPECT_EQ(bill().paidFrom, "upi");
        // `paid` is the copy from before the account was corrected, yet withdrawing with it must
        // give the money back to upi, where it now counts, and not to cash.
        EXPECT_TRUE(withdrawExpense(tx, rid, asha, paid, {}));
        EXPECT_TRUE(bill().legacyUnpaid());
        EXPECT_EQ(std::pair(account("cash").balance, account("upi").balance), std::pair(0LL, 0LL));
    }
    EXPECT_EQ(payments.size(), 3) << "the server takes each once";
    EXPECT_EQ(owed(), 0);
}

TEST_F(Purchases, APaymentWithItsTaxIsOneActOnItsBill)
{
    receive(delivery({10, 4}));
    // Of the 50000 that count against the bill, 1000 is tax held back, so cash pays 49000 and dues
    // fall to 10000.
    recordSupplierMoney(tx, rid, asha, {.supplier = farm, .amount = 50000, .tds = 1000, .billKey = "P1"});
    EXPECT_EQ(owed(), 10000);
    EXPECT_EQ(account("cash").balance, -49000);
    EXPECT_EQ(account("tds").balance, -1000);
    EXPECT_EQ(stored().paidAgainst, 50000);
    EXPECT_EQ(refusalOf([&] { recordSupplierMoney(tx, rid, asha, {.supplier = farm, .amount = 500, .tds = 500}); }), "The TDS must be less than the amount");
    EXPECT_EQ(refusalOf([&] { recordSupplierMoney(tx, rid, asha, {.supplier = farm, .mode = SupplierMoneyMode::Refund, .amount = 500}); }), "At most the advance, ₹0");
    // A debit note lowers the dues, 10000 - 4000 = 6000, and counts against the bill like a
    // payment.
    recordSupplierMoney(tx, rid, asha, {.supplier = farm, .mode = SupplierMoneyMode::DebitNote, .amount = 4000, .billKey = "P1"});
    EXPECT_EQ(owed(), 6000);
    EXPECT_EQ(stored().paidAgainst, 54000);

    const MoneyTxn note{.id = "T1", .type = TxnType::MoneyIn, .lines = {{"pay", 4000}}, .ref = "P1", .supplierId = "farm"};
    reverseSupplierEntry(tx, rid, asha, note);
    EXPECT_EQ(owed(), 10000);
    EXPECT_EQ(stored().paidAgainst, 50000);
}

TEST_F(Purchases, EachNeedsItsRight)
{
    // Runs an act as a captain who has just the rights given; an empty answer means that it went
    // through.
    const auto refusal = [&](const QStringList &perms, auto act) {
        Buyer cook = asha;
        cook.restaurant.role = "captain";
        cook.restaurant.perms = perms;
        return refusalOf([&] { act(cook); });
    };
    const auto order = [&](const Buyer &who) { saveOrder(tx, rid, who, {}, {.key = "X"}, true); };
    const auto pay = [&](const Buyer &who) { recordSupplierMoney(tx, rid, who, {.supplier = farm, .amount = 100}); };
    EXPECT_EQ(refusal({"bill"}, order), "You do not have permission to order from suppliers. Ask the owner.");
    EXPECT_EQ(refusal({"stock"}, order), "");
    EXPECT_EQ(refusal({"stock"}, pay), "You do not have permission to pay suppliers. Ask the owner.");
    EXPECT_EQ(refusal({"expenses"}, pay), "");
}
