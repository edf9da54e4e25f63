// What is done with saved bills, from the list of orders to the ledger, the stock, the kitchen and the cloud account.
#include "cloud/store/approvals.h"
#include "core/db/outbox.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/billing/cart.h"
#include "features/data/live_records.h"
#include "features/loyalty/loyalty_board.h"
#include "features/orders/bill_documents.h"
#include "features/selling/billing_service.h"
#include "journeys/sales.h"
#include "support/books.h"
#include <QQuickItem>

namespace {

struct Orders : Sales {
    // Makes a line of a dish that must be on the menu. The dish's name serves as the line's id, so
    // a bill made here should have a dish on one line at most.
    BillLine line(const QString &name, double qty = 1)
    {
        BillLine line = lineForDish(*std::ranges::find(menu().dishes, name, &Dish::name), restaurant(), {.qty = qty});
        line.id = name;
        return line;
    }
    // Saves a bill past the screen, paid in full in cash unless it is to be paid later. The
    // content is a copy, so the caller's has no payments afterwards, and a test that edits the
    // bill takes them from the saved one.
    Bill save(BillContent content, SaveOptions options = {.takesKot = true})
    {
        if (!options.payLater)
            content.payments = {{"cash", computeTotals(content.lines, {}).total}};
        return waitFor(get<BillingService>()->save(restaurant(), menu(), content, get<SessionController>()->actor(), options));
    }
    Bill now(const Bill &bill) { return read([&](Tx &tx) { return storedBill(tx, restaurantId, bill.id).value(); }); }
    // A cash account that has no record yet counts as zero.
    qint64 cash() { return read([&](Tx &tx) { return recordWith<MoneyAccount>(tx, restaurantId, "cash").value_or(MoneyAccount()).balance; }); }
    // Puts the whole stock into one text, so that a single comparison covers all items and a
    // failure shows which one differs. Three decimals keep tiny rounding differences out of it.
    std::string stock()
    {
        QStringList all;
        const auto items = read([&](Tx &tx) { return allRecords<InventoryItem>(tx, restaurantId); });
        for (const InventoryItem &item : items)
            all << item.id + ' ' + QString::number(item.qty, 'f', 3);
        return all.join("; ").toStdString();
    }
    qint64 pointsOf(const QString &customer) { return read([&](Tx &tx) { return loyaltyNow(tx, restaurantId).value(customer).points; }); }
    // Syncs first, as bills that still wait to be sent would make the two sides differ. Then
    // nothing may be pending, the till and the cloud must hold the same, and the money must add
    // up.
    void expectBooksAgree()
    {
        waitFor(get<SyncController>()->syncNow());
        EXPECT_EQ(read(&pendingChangeCount), 0);
        EXPECT_EQ(read(&everythingIn), demo.cloud.store.transaction(&everythingIn));
        EXPECT_EQ(read([&](Tx &tx) { return mistakesInMoney(tx, restaurantId).join('\n'); }), "");
    }

private:
    const Menu &menu()
    {
        const auto menu = menuProvider(demo.till().providers, restaurantId);
        cashier.until([&] { return menu->isReady(); }, "the menu is there");
        // Kept in a member because a reference is returned, which has to outlast this call. The
        // next call overwrites it.
        m_menu = menu->value();
        return m_menu;
    }
    Menu m_menu;
};

}

TEST_F(Orders, ThePaymentOfAPrintedBillIsTakenWithItsTipWhileOthersAreSold)
{
    // ₹210 and 5% tax are ₹220.50, rounded to ₹221. The tip of ₹50 is kept apart from that total.
    const Bill printed = save({.lines = {line("Gobi 65")}, .tip = BillTip{.amount = 5000}}, {.takesKot = true, .payLater = true});
    cashier.click("Orders");
    cashier.click("Payment pending, 1");
    cashier.click("Take payment · ₹221");
    cashier.sees("Payment");
    // A new bill enters the list while the payment is open. The money must still go to SR-001.
    save({.lines = {line("Masala Chai")}}, {.takesKot = true, .payLater = true});
    cashier.sees("Payment pending, 2");
    cashier.type("300");
    cashier.press("Return");
    // ₹300 less ₹221 for the bill and ₹50 for the tip leaves ₹29.
    cashier.sees("SR-001 settled · Change ₹29");
    const Bill paid = now(printed);
    EXPECT_EQ(std::tuple(paid.status, paid.payments, paid.tip.value().amount, paid.tip->account), std::tuple(BillStatus::Paid, Payments{{"cash", 22100}}, 5000, QString("cash")));
    // The drawer gets both, 22100 and 5000 paise, though the payment on the bill is without the
    // tip.
    EXPECT_EQ(cash(), 27100);
    cashier.sees("Take payment · ₹42");          // the next that waits
    expectBooksAgree();
}

TEST_F(Orders, ABillOfNoonIsFoundByKeyboardOnALongDay)
{
    const auto hasKeys = [this](const char *row) {
        cashier.until([&] { const QQuickItem *bill = cashier.find(row); return bill && bill->property("visualFocus").toBool(); }, QStringLiteral("the keys are at ") + row);
    };
    save({.lines = {line("Gobi 65")}}, {.takesKot = true, .payLater = true});
    cashier.click("Orders");
    cashier.sees("Bill SR-001");
    // These are SR-002 to SR-031 and are paid, so the bill of noon is the oldest and the one that
    // is still pending.
    for (int i = 0; i < 30; ++i)
        save({.lines = {line("Masala Chai")}});
    cashier.sees("Bill SR-031");
    cashier.press("Ctrl+F");
    cashier.press("Tab");
    cashier.press("Tab");                        // past the filters
    hasKeys("Bill SR-031");
    // The newest bill is on top, so End leads to the first of the day.
    cashier.press("End");
    hasKeys("Bill SR-001");
    cashier.click("Paid, 30");
    cashier.sees("Bill SR-031");                 // from the top, though the row that was reached last is gone
    cashier.click("All, 31");
    cashier.press("Ctrl+F");
    cashier.type("SR-01");
    // "SR-01" fits SR-010 to SR-019. Down goes from the search to the newest of them, and once
    // more to SR-018.
    cashier.sees("All, 10");
    cashier.press("Down");
    hasKeys("Bill SR-019");
    cashier.press("Down");
    cashier.press("Return");
    cashier.sees("SR-018");
}

// Two devices that were cut off from each other have billed one saved cart. Its guests have paid on the other bill, and wait for their food.
TEST_F(Orders, OneOfTwoBillsOfAnOrderIsCancelledAndTheKitchenGoesOn)
{
    allow({"bill", "bill.cancel"});
    // Both bills name the same saved cart, which is how they are known to be one order.
    BillContent content{.lines = {line("Gobi 65")}, .heldCartId = "cart"};
    save(content);
    content.lines << line("Masala Chai");
    save(content);
    cashier.click("Orders");
    cashier.click("Cancel bill");
    cashier.sees("Cancel SR-002?");
    cashier.click("Wrong order");
    cashier.press("Return");
    cashier.click("Print slip");
    const QStringList slips = kotSlips(1);
    // The fried dish is on both bills and must still be cooked for the other one. The chai was on
    // the cancelled bill alone, so one slip for the drinks is expected.
    EXPECT_TRUE(slips.size() == 1 && slips[0].contains("CANCELLED") && slips[0].contains("DRINKS")) << qPrintable(slips.join('\n'));
}

TEST_F(Orders, ABillIsCancelledWithTheManagersPinAndTheKitchenHearsOfIt)
{
    change({{"ly.on", 1}});
    // Without "bill.cancel" the cashier needs the manager's PIN.
    allow({"bill"});
    demo.cloud.store.transaction([&](Tx &tx) { cloud::setPin(tx, demo.demo.managerId, "1379"); });
    const std::string stockBefore = stock();
    const Bill wrong = save({.lines = {line("Gobi 65", 2)}, .customer = BillCustomer{"CUS029", "Rahul Sharma", "9000000129"}});
    // The bill has to reach the cloud before its points are checked, so that the cancellation has
    // something to take back.
    waitFor(get<SyncController>()->syncNow());
    EXPECT_GT(pointsOf("CUS029"), 0);
    cashier.click("Orders");
    // The end of the customer's phone number is enough to find the bill.
    cashier.fill("Bill no., customer, phone", "00129");
    cashier.sees("Rahul Sharma");
    cashier.click("Cancel bill");
    cashier.sees("Cancel SR-001?");
    cashier.click("Wrong order");
    cashier.press("Return");
    cashier.sees("Manager approval");
    cashier.type("1379");
    cashier.press("Return");
    cashier.sees("Tell the kitchen?");
    // Two at ₹210 are ₹420, and 5% tax makes it ₹441.
    cashier.sees("SR-001 cancelled · Give back ₹441");
    cashier.click("Print slip");
    EXPECT_TRUE(kotSlips(1)[0].contains("CANCELLED")) << qPrintable(kotSlips(1)[0]);
    cashier.sees("Reason: Wrong order");
    cashier.seesNo("Edit bill");
    EXPECT_EQ(now(wrong).status, BillStatus::Voided);
    EXPECT_EQ(cash(), 0);
    EXPECT_EQ(stock(), stockBefore);
    expectBooksAgree();
    EXPECT_EQ(pointsOf("CUS029"), 0);
}

TEST_F(Orders, AnEditOfTheAppsOrderNumberIsNoEmptyOne)
{
    allow({"bill", "bill.edit"});
    BillContent content{.lines = {line("Gobi 65")}, .type = OrderType::Delivery, .platform = BillPlatform{.id = "eats", .name = "Eats", .orderNo = "7"}};
    const Bill before = save(content);
    // save() put the payments into its own copy. Without them here, the edit would change the
    // payment as well as the order number.
    content.payments = before.payments;
    content.platform->orderNo = "8";
    waitFor(get<BillingService>()->edit(restaurant(), Menu(), before, content, get<SessionController>()->actor()));
    cashier.click("Orders");
    cashier.click("See changes");
    // The lines are the same as before, so the change has to be listed under this general heading
    // or it would look like none.
    cashier.sees("Other changes");
}

TEST_F(Orders, ABillIsCorrectedAtTheCounterAndSaysSo)
{
    allow({"bill", "bill.edit"});
    const Bill before = save({.lines = {line("Gobi 65")}});
    cashier.click("Orders");
    cashier.click("Edit bill");
    cashier.sees("Items · 1");
    add("chai");
    cashier.click("Save changes");
    // Pays just the difference, as the first payment stays on the bill.
    cashier.click("Exact");
    cashier.press("Return");
    cashier.click("Not now");                    // the kitchen is not told
    cashier.sees("Bill SR-001 updated");
    cashier.sees("Paid · edited");
    cashier.click("See changes");
    cashier.sees("Edit 1");
    cashier.press("Return");
    cashier.seesNo("Edit 1");
    demo.till().window().resize(1000, 700);      // no room for two panes
    cashier.seesNo("See changes");
    cashier.click("Bill SR-001");
    cashier.sees("See changes");
    EXPECT_EQ(now(before).lines.size(), 2);
    // The first payment and the later one together must make the new total.
    EXPECT_EQ(cash(), now(before).total);
    expectBooksAgree();
}
