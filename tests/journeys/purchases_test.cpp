// What runs out is ordered, comes short, stays on order for the rest, and is paid in parts.
#include "core/db/session_database.h"
#include "features/auth/sync_controller.h"
#include "features/data/inventory_item.h"
#include "features/data/records.h"
#include "features/data/supplier.h"
#include "features/inventory/stock_commands.h"
#include "features/money/party_commands.h"
#include "features/purchases/supplier_money.h"
#include "features/settings/settings_changes.h"
#include "features/setup/restaurant_form.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// A demo restaurant in which two items are low. Tests prepare records through change, act through
// buyer, and then compare stock and balances with what the screen said. Money is in hundredths of
// a rupee, quantities are in the item's unit.
struct Purchases : testing::Test {
    // Runs the work in one transaction, waits for it and gives back its result. The helpers below
    // read through it as well.
    template <class Work>
    auto change(Work work) { return waitFor(demo.till().providers.get<SessionDatabase>()->transaction(work)); }
    Purchases()
    {
        // The clock stands still so that names such as "Ordered, 31 Dec" and due dates such as 7
        // Jan are the same on each run.
        demo.stopClock(QDateTime(QDate(2026, 12, 31), QTime(10, 0)));
        demo.signIn();
        change([this](Tx &tx) {              // only these two run out
            for (InventoryItem item : allRecords<InventoryItem>(tx, restaurant)) {
                item.lowAt = 0;
                saveItem(tx, restaurant, item);
            }
            // None in stock, ₹50 a kg and low at 5. An order then suggests 10 kg of each, twice
            // the limit, and many of the sums below rest on this.
            for (const char *name : {"Saffron", "Vanilla"})
                saveItem(tx, restaurant, {.id = name, .name = name, .unit = "kg", .cost = 5000, .lowAt = 5});
        });
    }
    double stockOf(const char *item) { return change([&](Tx &tx) { return recordWith<InventoryItem>(tx, restaurant, item)->qty; }); }
    // Above 0 the restaurant owes the supplier; below 0 the supplier holds an advance.
    qint64 owedTo(const QString &supplier) { return change([&](Tx &tx) { return recordWith<Supplier>(tx, restaurant, supplier)->balance; }); }
    QList<Purchase> purchases() { return change([this](Tx &tx) { return purchasesNow(tx, restaurant); }); }
    void put(const Purchase &purchase) { change([&](Tx &tx) { putPurchase(tx, restaurant, purchase); }); }
    void sync() { waitFor(demo.till().providers.get<SyncController>()->syncNow()); }
    // The text to wait for depends on what the test has put on order before.
    void openPurchases(const char *low = "2 items are low")
    {
        demo.till().open();
        buyer.click("Inventory");
        buyer.click("Purchases");
        buyer.sees(low);
    }
    void openPurchasesByTouch(QSize size)
    {
        demo.till().openTouch(size);
        buyer.tap("More");
        buyer.tap("Inventory");
        buyer.tap("Purchases");
        buyer.sees("2 items are low");
    }

    DemoTill demo;
    // Stands after demo, from which it is copied, as buyer does, which refers to demo's till.
    const QString restaurant = demo.demo.restaurantId;
    // 2 kg at ₹200 make the ₹400 that the tests of old bills pay.
    const QList<PurchaseLine> lines{{.itemId = "Saffron", .qty = 2, .unitCost = 20000, .name = "Saffron", .unit = "kg"}};
    Person buyer{demo.till(), "purchases"};
};

}

TEST_F(Purchases, LowStockIsOrderedAndComesShortByKeyboard)
{
    openPurchases();
    buyer.click("Order them");
    buyer.sees("Have 0 kg · low");
    buyer.click("Supplier");
    buyer.click("Mandai Vegetables · 9000000201");
    buyer.fill("Quantity of Saffron", "10");
    // fill leaves the focus in the quantity of saffron, and each Tab goes one field on: 10 kg at
    // ₹40 and 4 kg at ₹50 make ₹600.
    for (const char *next : {"40", "4", "50"}) {                 // its price; then how much vanilla, and at what price
        buyer.press("Tab");
        buyer.type(next);
    }
    buyer.sees("₹600");
    buyer.click("Save order");
    buyer.sees("Purchase order saved");
    buyer.seesNo("Order them");                                  // they are on their way
    buyer.click("Mandai Vegetables, Ordered, 31 Dec, ₹600");
    buyer.sees("Ordered · 31 Dec · not sent yet…");
    buyer.click("Send to supplier");
    buyer.sees("Ordered · 31 Dec · sent 31 Dec…");
    buyer.click("Receive");
    buyer.fill("Quantity of Saffron", "8");
    buyer.click("Back");                                         // nothing typed is lost by a wrong click
    buyer.sees("Discard what you typed?");
    buyer.press("Escape");
    // 8 kg at ₹40 and 4 kg at ₹50: the typed 8 has outlived the question. The 2 kg that are
    // missing make the ₹80 that stay on order.
    buyer.sees("₹520");
    buyer.click("Paid from");
    buyer.click("Not paid yet (pay later)");
    // The second click must not receive the goods again; stock and debt below would then be twice
    // as high.
    buyer.doubleClick("Receive into stock");
    buyer.sees("Received · 2 items added to stock · the rest stays on order");
    buyer.press("Escape");
    buyer.sees("Orders · 1");
    buyer.sees("Mandai Vegetables, Ordered, 31 Dec, ₹80");       // what didn't come
    EXPECT_EQ(stockOf("Saffron"), 8);
    EXPECT_EQ(stockOf("Vanilla"), 4);
    EXPECT_EQ(owedTo("SUPVEG"), 52000);
    // A sync must leave the balance as it is, not count the bill once more.
    sync();
    EXPECT_EQ(owedTo("SUPVEG"), 52000);
    // The delivery that came and the order for the rest.
    EXPECT_EQ(purchases().size(), 2);
}

// 10 kg are ordered, 8 come; once 3 are left, what is still on its way counts as if it had come. A payment by the wrong account is made anew.
TEST_F(Purchases, MoneyAndGoodsOfOneSupplierAddUp)
{
    // Replaces the fixture's two items: saffron now costs ₹500 a kg, and vanilla with a limit of 0
    // is no longer low. The supplier's rate of 100 stands for 1 %, as the ₹65 held back from ₹6500
    // show.
    change([this](Tx &tx) {
        for (const char *name : {"Saffron", "Vanilla"})
            saveItem(tx, restaurant, {.id = name, .name = name, .unit = "kg", .cost = 50000, .lowAt = name == std::string("Saffron") ? 5. : 0.});
        Supplier greens = *recordWith<Supplier>(tx, restaurant, "SUPVEG");
        greens.termsDays = 30;
        greens.tdsRate = 100;
        saveSupplier(tx, restaurant, greens);
    });
    waitFor(saveRestaurantSettings(demo.till().providers, restaurant, {{"tds.on", 1}}));
    // An account without a record counts as 0.
    const auto account = [this](const char *id) { return change([&](Tx &tx) { return recordWith<MoneyAccount>(tx, restaurant, id).value_or(MoneyAccount()).balance; }); };
    const qint64 cash = account("cash");
    // Takes rupees. paid is what has left the cash since the test began, and held is compared
    // without its sign.
    const auto expect = [&](double kg, qint64 owed, qint64 paid, qint64 held) {
        EXPECT_EQ(stockOf("Saffron"), kg);
        EXPECT_EQ(owedTo("SUPVEG"), owed * 100);
        EXPECT_EQ(cash - account("cash"), paid * 100);
        EXPECT_EQ(std::abs(account("tds")), held * 100);
    };
    // Waits until the form suggests the expected quantity. The field is looked up at each try, as
    // it may not be there yet.
    const auto order = [this](const char *kg) {
        buyer.click("Order it");
        buyer.until([&] { return buyer.find("Quantity of Saffron") && buyer.find("Quantity of Saffron")->property("text") == kg; }, kg);
        buyer.click("Supplier");
        buyer.click("Mandai Vegetables · 9000000201");
        buyer.click("Save order");
        buyer.seesNo("Order it");
    };
    // The form first offers to pay from cash, which the text in now confirms, together with the
    // sum. Then paying later is chosen, so the whole bill becomes a debt.
    const auto receive = [this](const char *order, const char *kg, const char *now) {
        buyer.click(order);
        buyer.click("Receive");
        buyer.fill("Quantity of Saffron", kg);
        buyer.sees(now);
        buyer.click("Paid from");
        buyer.click("Not paid yet (pay later)");
        buyer.sees("Not paid yet");
        buyer.click("Receive into stock");
        buyer.seesNo("Receive into stock");
        buyer.press("Escape");
    };
    openPurchases("1 item is low");
    order("10");
    receive("Mandai Vegetables, Ordered, 31 Dec, ₹5000", "8", "₹4000 paid from Cash");
    expect(8, 4000, 0, 0);
    // 8 kg in stock and 2 on their way are above the limit of 5, so nothing is to be ordered.
    EXPECT_FALSE(buyer.find("Order it"));
    // 3 kg in stock and 2 on their way reach the limit of 5, so saffron is low again. The order
    // suggests the 5 that are missing to 10.
    change([this](Tx &tx) { count(tx, restaurant, {{"Saffron", 3}}, "Sold"); });
    order("5");
    receive("Mandai Vegetables, Ordered, 31 Dec, ₹2500", "5", "₹2500 paid from Cash");
    // 3 kg and 5 more are in stock, and ₹4000 and ₹2500 are owed.
    expect(8, 6500, 0, 0);

    sync();
    demo.restart();
    demo.till().openTouch({360, 740});
    buyer.tap("More");
    buyer.tap("Inventory");
    buyer.tap("Purchases");
    buyer.tap("To pay · 1");
    buyer.tap("Mandai Vegetables");
    // The first payment is reversed, the second stays. Of ₹6500, 1 % or ₹65 is held back and ₹6435
    // leaves the cash, yet the whole debt is settled. The reversal has to bring back all of these,
    // or the second round would start from other figures.
    for (const bool isRight : {false, true}) {
        buyer.tap("Pay ₹6500");
        buyer.sees("₹6435");
        buyer.tap("Record payment");
        buyer.sees("Payment recorded");
        sync();
        expect(8, 0, 6435, 65);
        if (isRight)
            break;
        buyer.tap("Paid from Cash");
        buyer.sees("Paid from Cash · ₹6435. An opposite entry is added and the balance goes back. Its TDS of ₹65 goes back, too.");
        buyer.tap("Reverse");
        buyer.sees("Entry reversed");
        sync();
        expect(8, 6500, 0, 0);
    }
}

TEST_F(Purchases, ASecondClickTakesNoOtherItemOff)
{
    openPurchases();
    buyer.click("Order them");
    buyer.sees("Quantity of Vanilla");
    // Once saffron is gone, the row of vanilla can move under the mouse, where the second click
    // lands 300 ms later.
    buyer.doubleClick("Remove Saffron", 300);
    buyer.seesNo("Quantity of Saffron");
    // Gives a removal by that second click the time to show.
    QTest::qWait(100);
    EXPECT_TRUE(buyer.find("Quantity of Vanilla"));
}

TEST_F(Purchases, AFormChoosesTheSupplierWhoWasJustAdded)
{
    openPurchases();
    buyer.click("Supplier bill");
    buyer.click("Add supplier");
    buyer.sees("New supplier");
    buyer.type("Konkan Fish");
    buyer.press("Return");
    buyer.seesNo("New supplier");
    buyer.until([&] { return buyer.find("Supplier") && buyer.find("Supplier")->property("displayText") == "Konkan Fish"; }, "the form has chosen them");
    // Tried with no items first: the form has to refuse and stay open with its supplier.
    buyer.click("Receive into stock");
    buyer.sees("Add at least one item with a quantity.");
    buyer.click("Add item");
    buyer.fill("Search", "saff");
    buyer.press("Return");
    buyer.type("3");                         // its quantity is next
    // 3 kg at ₹50. This is paid from cash at once, so the bill counts as paid in full below.
    buyer.sees("₹150");
    buyer.click("Receive into stock");
    buyer.sees("Received · 1 item added to stock · ₹150 paid from Cash");
    ASSERT_EQ(purchases().size(), 1);
    EXPECT_EQ(purchases()[0].supplierName, "Konkan Fish");
    EXPECT_EQ(purchases()[0].paidAgainst, 15000);
}

TEST_F(Purchases, ByTouchADeliveryIsPaidInPartsAndAPaymentIsReversed)
{
    openPurchasesByTouch({360, 740});
    buyer.tap("Order them");
    buyer.tap("Supplier");
    buyer.tap("Shivaji Dairy");
    buyer.tap("Save order");
    buyer.sees("PO-1 saved");
    buyer.tap("Shivaji Dairy");
    buyer.tap("Receive");
    buyer.fill("Saffron", "8");
    buyer.sees("Ordered 10 kg: 2 short");
    buyer.sees("PO-1 stays open for what did not come.");
    // 8 kg of saffron and 10 kg of vanilla at ₹50 make ₹900. A second tap must not receive them
    // again.
    buyer.doubleTap("Receive into stock");
    buyer.sees("To pay");
    buyer.sees("₹900");                      // at 7 days' terms it is paid later
    EXPECT_EQ(stockOf("Saffron"), 8);
    EXPECT_EQ(owedTo("SUPDRY"), 90000);

    buyer.tap("Pay ₹900");
    buyer.fill("Amount", "400");
    buyer.sees("After this you owe");
    buyer.sees("₹500");
    // Paid once in spite of two taps: ₹900 less ₹400 leaves ₹500. The bill is due 7 days after 31
    // Dec.
    buyer.doubleTap("Record payment");
    buyer.sees("Payment recorded");
    buyer.sees("of ₹900 · due 7 Jan");
    EXPECT_EQ(owedTo("SUPDRY"), 50000);

    sync();
    buyer.tap("Shivaji Dairy");
    buyer.sees("Net 7");
    buyer.tap("Paid from Cash");
    buyer.tap("Reverse");
    buyer.sees("Entry reversed");
    buyer.sees("Pay ₹900");
    // The reversed ₹400 are owed again, and the bill below has nothing paid against it.
    EXPECT_EQ(owedTo("SUPDRY"), 90000);
    EXPECT_EQ(purchases()[1].paidAgainst, 0);
}

TEST_F(Purchases, ByTouchGoodsGoBackWithADebitNote)
{
    openPurchasesByTouch({390, 844});
    buyer.tap("Supplier bill");
    buyer.tap("Add 2 low-stock");
    buyer.tap("Receive into stock");
    // 10 kg of each at ₹50. The bill that follows brings 4 kg more for ₹200, so 14 kg of saffron
    // are in stock.
    buyer.sees("Received · 2 items added to stock · ₹1000 paid from Cash");      // at once, to nobody in particular
    buyer.tap("Supplier bill");
    buyer.tap("Supplier");
    buyer.tap("Shivaji Dairy");
    buyer.tap("Add item");
    buyer.fill("Search", "saff");
    buyer.tap("Saffron");
    buyer.fill("Saffron", "4");
    buyer.tap("Receive into stock");
    buyer.tap("Bills");
    buyer.tap("Shivaji Dairy");
    buyer.tap("More");
    buyer.tap("Debit note (return or discount)");
    buyer.type("50");
    buyer.tap("Save debit note");
    buyer.sees("Did goods go back?");
    // Refused although 14 kg are in stock: no more can go back than the 4 kg this bill brought.
    buyer.fill("Saffron", "5");
    buyer.tap("Take stock out");
    buyer.sees("Only 4 kg of Saffron is left to send back.");
    // The comma is read as a decimal point, so 1.5 kg go back and 12.5 stay.
    buyer.fill("Saffron", "1,5");
    buyer.tap("Take stock out");
    buyer.sees("1 item taken out of stock");
    buyer.sees("1.5 kg sent back");
    // ₹200 less the note of ₹50. The goods sent back don't lower the debt a second time.
    EXPECT_EQ(owedTo("SUPDRY"), 15000);
    EXPECT_EQ(stockOf("Saffron"), 12.5);

    sync();
    buyer.tap("More");
    buyer.tap("Cancel bill");
    buyer.tap("Keep it in stock");
    buyer.tap("Cancel bill, keep stock");
    buyer.sees("Bill cancelled · stock kept");
    EXPECT_EQ(owedTo("SUPDRY"), 0) << "its debit note went with it";
}

TEST_F(Purchases, APaymentReversedInItsAccountIsOwedOnTheBillAgain)
{
    const Supplier dairy = change([this](Tx &tx) { return recordWith<Supplier>(tx, restaurant, "SUPDRY").value(); });
    const Buyer owner{.restaurant = {.id = restaurant, .name = "Spice Route", .country = "IN", .role = "owner", .settings = {}}, .actor = {"owner", "Owner"}};
    change([&](Tx &tx) {
        const Purchase bill{.key = "P1", .createdAt = Clock().milliseconds(), .supplierId = dairy.id, .supplierName = dairy.name, .lines = {{.itemId = "Saffron", .qty = 2, .unitCost = 5000, .name = "Saffron", .unit = "kg"}}};
        // The bill has to be there before the payment, which names it by its key. Of the ₹100
        // owed, ₹1 is held back as TDS and ₹99 leaves the cash, hence the +₹99 of the opposite
        // entry. The reversal makes the full ₹100 owed again.
        receivePurchase(tx, restaurant, owner, {.purchase = bill});
        recordSupplierMoney(tx, restaurant, owner, {.supplier = dairy, .amount = 10000, .tds = 100, .billKey = "P1"});
    });
    sync();
    demo.till().open();
    buyer.click("Accounts");
    buyer.click("Cash, …");
    buyer.click("Transfer to Supplier dues…");
    buyer.click("Reverse this entry");
    buyer.sees("An opposite entry of +₹99 is added. Nothing is deleted. Its TDS of ₹1 goes back, too.");
    buyer.click("Reverse");
    buyer.sees("Entry reversed");
    EXPECT_EQ(owedTo("SUPDRY"), 10000);
    EXPECT_EQ(purchases()[0].paidAgainst, 0);
}

TEST_F(Purchases, ByTouchABillIsCorrectedAndCancelled)
{
    openPurchasesByTouch({390, 844});
    buyer.tap("Supplier bill");
    buyer.tap("Supplier");
    buyer.tap("+ New supplier");
    buyer.fill("Name", "Taaza Sabzi");
    buyer.tap("Add supplier");
    buyer.tap("Add 2 low-stock");
    // Typed over the sum of the lines, which would be ₹1000. Here the comma groups thousands,
    // unlike the one in "1,5" kg.
    buyer.fill("Bill amount", "12,500.50");
    buyer.fill("GST in this bill", "500");
    buyer.fill("Paid now", "15000");
    buyer.tap("Receive into stock");
    buyer.sees("At most the bill, ₹12500.50");
    // ₹12500.50 less this leaves ₹10000 to pay.
    buyer.fill("Paid now", "2500.50");
    buyer.tap("Receive into stock");
    buyer.sees("Received · 2 items added to stock · ₹2500.50 paid from Cash");
    buyer.tap("Bills");
    buyer.tap("Taaza Sabzi");
    buyer.sees("Pay ₹10000");
    buyer.tap("More");
    buyer.tap("Change amount");
    // Less than the ₹500 of GST in the bill, so it is refused. The ₹3000.50 typed next leave ₹500
    // to pay after the ₹2500.50 already paid.
    buyer.fill("Bill amount", "400");
    buyer.tap("Save");
    buyer.sees("The GST cannot be more than the bill.");
    buyer.fill("Bill amount", "3000.50");
    buyer.tap("Save");
    buyer.sees("Pay ₹500");
    buyer.tap("More");
    buyer.tap("Cancel bill");
    buyer.tap("Cancel bill, take stock out");
    buyer.sees("Bill cancelled · 2 items taken out of stock. The ₹2500.50 paid for it is an advance with the supplier now.");
    buyer.seesNo("Taaza Sabzi");
    EXPECT_EQ(stockOf("Saffron"), 0);
    EXPECT_EQ(owedTo(*purchases()[0].supplierId), -250050) << "what was paid is theirs to give back";
}

TEST_F(Purchases, AnOrderIsCancelledAndAnOldBillPaid)
{
    QList<PurchaseLine> enough = lines;
    // 6 kg on order lift saffron above its limit of 5, which the 2 kg of lines would not; vanilla
    // stays the one that is low.
    enough[0].qty = 6;
    put({.key = "order", .supplierName = "Anand Farm", .lines = enough});
    put({.key = "old", .status = PurchaseStatus::Received, .lines = lines, .billNo = "118", .paidFrom = ""});
    openPurchases("1 more item is low");     // saffron comes with the order
    buyer.click("Anand Farm…");
    buyer.click("Cancel order");
    buyer.sees("The order to Anand Farm is cancelled. Nothing is added to stock.");
    // Keeping leaves the order as it was, so it can be asked about again.
    buyer.click("Keep");
    buyer.click("Cancel order");
    // Waits for the question, so that the keys reach it and not the page beneath. Tab then leads
    // to the button that cancels.
    buyer.sees("Keep");
    buyer.press("Tab");
    buyer.press("Return");
    buyer.sees("Order cancelled");
    buyer.sees("No open purchase orders");
    buyer.click("To pay · 1");
    buyer.click("Bill 118…");
    buyer.click("Pay ₹400");
    buyer.click("Cash…");
    buyer.sees("Paid from Cash");
    buyer.press("Escape");
    buyer.sees("Nothing to pay");
}

TEST_F(Purchases, ByTouchWhatWasShortIsOrderedAgain)
{
    openPurchasesByTouch({360, 740});
    buyer.tap("Order them");
    buyer.tap("Supplier");
    buyer.tap("Shivaji Dairy");
    buyer.tap("Save order");
    buyer.sees("PO-1 saved");
    buyer.tap("Shivaji Dairy");
    buyer.tap("More");
    buyer.tap("Edit order");
    buyer.tap("Deliver by");
    buyer.tap("Tomorrow…");
    buyer.fill("Vanilla", "4");
    buyer.tap("Save order");
    // 10 kg of saffron and now 4 kg of vanilla at ₹50.
    buyer.sees("₹700");
    buyer.tap("Receive");
    buyer.fill("Vanilla", "0");
    // Turns off what is usual for a short delivery: no order stays open for the vanilla, and the
    // shortfall is kept on PO-1 itself.
    buyer.tap("Keep the rest on order");
    buyer.sees("The order closes with what came.");
    buyer.tap("Receive into stock");
    buyer.sees("Received · 1 item added to stock");
    buyer.tap("More");
    buyer.tap("Order what was short");
    buyer.tap("Save order");
    buyer.sees("PO-2 saved");
    // PO-1 keeps both lines, with 0 kg of vanilla, its delivery date and its shortfall. PO-2 has
    // one line for the 4 kg that didn't come, and no date of its own.
    for (const Purchase &purchase : purchases()) {
        const bool isAgain = purchase.number == 2;
        EXPECT_EQ(purchase.lines.size(), isAgain ? 1 : 2);
        EXPECT_EQ(purchase.lines.last().qty, isAgain ? 4 : 0);
        EXPECT_EQ(purchase.hasShortfall(), !isAgain) << "or it would be short for ever";
        EXPECT_EQ(purchase.expectedAt.has_value(), !isAgain);
    }
}

TEST_F(Purchases, ByTouchAnOldBillIsPaid)
{
    put({.key = "old", .status = PurchaseStatus::Received, .lines = lines, .billNo = "118", .paidFrom = ""});
    openPurchasesByTouch({390, 844});
    buyer.tap("To pay · 1");
    buyer.sees("Older unpaid bills");
    // An old bill that names no supplier still counts as something to pay.
    buyer.seesNo("Nothing to pay");
    buyer.tap("Bill 118");
    buyer.tap("Pay ₹400");
    buyer.tap("Cash");
    buyer.sees("Paid from Cash");
    buyer.tap("Back");
    buyer.sees("Nothing to pay");
}

TEST_F(Purchases, ASupplierOfOlderSettingsIsSavedAmongTheOthersOrRemoved)
{
    change([this](Tx &tx) {
        // Older settings hold a supplier as JSON under "sup." and an id. The id stays: saving the
        // first in the dialog gives a record "old1".
        storeSettingsChange(tx, restaurant, {{"sup.old1", R"({"n":"Anand Farm","upi":"anand@okbank"})"}, {"sup.old2", R"({"n":"Bharat Gas"})"}});
    });
    openPurchases();
    buyer.click("Suppliers…");
    buyer.click("Anand Farm");
    // Brackets, spaces and hyphens are dropped: the list shows 9820044710.
    buyer.fill("Phone (WhatsApp)", "(98200) 44-710");
    buyer.press("Return");
    buyer.sees("Anand Farm, 9820044710");
    EXPECT_EQ(change([this](Tx &tx) { return recordWith<Supplier>(tx, restaurant, "old1"); })->upi, "anand@okbank") << "what the dialog doesn't show stays";
    buyer.click("Bharat Gas");
    buyer.click("Delete");
    // Waits for the question, as its button has the same name as the one just clicked.
    buyer.sees("Old purchases keep the supplier's name.");
    buyer.click("Delete");
    buyer.seesNo("Bharat Gas");
}

TEST_F(Purchases, ByTouchTaxIsHeldBackAndDeposited)
{
    // ₹10000 owed from before, without a bill.
    change([this](Tx &tx) { adjustSupplier(tx, restaurant, "SUPGRO", 1000000, "From before"); });
    openPurchasesByTouch({390, 844});
    buyer.tap("TDS on supplier payments");
    buyer.tap("Hold back TDS when paying suppliers");
    buyer.tap("Save");
    buyer.sees("TDS is on");
    buyer.tap("Suppliers…");
    buyer.tap("Patil Wholesale Grocers");
    buyer.tap("Edit supplier");
    // 1 % of ₹10000 is ₹100: the supplier gets ₹9900, and nothing is owed to them afterwards, as
    // the ₹100 are now owed as tax.
    buyer.fill("TDS on payments", "1");
    buyer.tap("Save");
    buyer.tap("Pay ₹10000");
    buyer.sees("TDS held back (1 %)");
    buyer.sees("₹9900");
    buyer.tap("Record payment");
    buyer.sees("Payment recorded");
    EXPECT_EQ(owedTo("SUPGRO"), 0);
    buyer.tap("Back");
    buyer.tap("To pay…");
    buyer.sees("TDS to deposit ₹100");
    buyer.tap("Deposit");
    // One rupee more than was held back, so it is refused; the exact amount then clears the
    // notice.
    buyer.fill("Amount", "101");
    buyer.tap("Record deposit");
    buyer.sees("At most ₹100");
    buyer.fill("Amount", "100");
    buyer.tap("Record deposit");
    buyer.sees("TDS deposit recorded");
    buyer.seesNo("TDS to deposit ₹100");
}
