#include "core/async/async.h"
#include "features/billing/bill_models.h"
#include "features/data/live_records.h"
#include "features/orders/orders_repository.h"
#include "features/session/sync_controller.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

namespace {

class Counter : public testing::Test {
protected:
    Counter()
    {
        demo.signIn();
        demo.till().open();
        demo.till().window().resize(1440, 900);
        cashier.sees("Click dishes to add them to the bill");
    }

    QList<Bill> billsAt(DemoTill &till) const
    {
        const auto read = [id = demo.demo.restaurantId](Tx &tx) {
            QList<Bill> bills;
            for (const DocRow &row : docsOfKind(tx, id, "order"))
                bills << Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq).value();
            return bills;
        };
        return waitFor(till.till().providers.get<AppDatabase>()->read(read));
    }
    QList<Bill> bills() { return billsAt(demo); }

    DemoTill demo;
    Person cashier{demo.till(), "cashier"};
};

// "2 Masala Chai, 1 Veg Pulao: 305 in cash"
std::string told(const Bill &bill)
{
    QStringList lines, payments;
    for (const BillLine &line : bill.lines)
        lines << QStringLiteral("%1 %2").arg(line.qty).arg(line.name);
    for (const Payment &payment : bill.payments)
        payments << QStringLiteral("%1 in %2").arg(payment.amount / 100.0).arg(payment.account);
    return (lines.join(", ") + ": " + payments.join(", ")).toStdString();
}

}

TEST_F(Counter, SellsForCashByMouse)
{
    cashier.click("Drinks · 8");
    cashier.click("Masala Chai, ₹40");
    cashier.click("Masala Chai, ₹40");
    cashier.click("Rice and biryani · 7");
    cashier.click("Veg Pulao, ₹210");
    cashier.click("Save");
    cashier.sees("Payment");
    cashier.click("₹500");
    cashier.click("Save bill");
    cashier.sees("Click dishes to add them to the bill");

    ASSERT_EQ(bills().size(), 1);
    EXPECT_EQ(told(bills().first()), "2 Masala Chai, 1 Veg Pulao: 305 in cash");
    EXPECT_EQ(bills().first().cashReceived, 50000);
}

TEST_F(Counter, SellsForCashByKeyboardAlone)
{
    cashier.press("F2");
    cashier.type("chai");
    cashier.press("Return");
    cashier.sees("Items · 1");
    cashier.type("pulao");
    cashier.press("Return");
    cashier.sees("Items · 2");
    cashier.press("Return");             // the search is empty again: Enter saves
    cashier.sees("Payment");
    cashier.type("300");
    cashier.press("Return");
    cashier.sees("Click dishes to add them to the bill");

    ASSERT_EQ(bills().size(), 1);
    EXPECT_EQ(told(bills().first()), "1 Masala Chai, 1 Veg Pulao: 263 in cash");
    EXPECT_EQ(bills().first().cashReceived, 30000);
}

TEST_F(Counter, AHeldKeySavesNothing)
{
    cashier.press("F2");
    cashier.type("chai");
    cashier.hold(Qt::Key_Return);        // adds it; the repeated key must not pay
    cashier.click("One more");           // there is no dialog over it
    cashier.hold(Qt::Key_Return);        // asks for the payment, and must not answer
    cashier.sees("Payment");
    EXPECT_TRUE(bills().isEmpty());
}
