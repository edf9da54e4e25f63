// People in a hurry tap twice. The second tap is for the button they saw, or for nobody; and what they mean twice counts twice.
#include "cloud/store/changed_docs.h"
#include "cloud/store/data_operations.h"
#include "cloud/store/restaurants.h"
#include "core/async/async.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/json/json.h"
#include "features/auth/sync_controller.h"
#include "features/billing/bill_models.h"
#include "features/orders/bill_documents.h"
#include "features/printing/printer_store.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <QTest>
#include <QUuid>
#include <gtest/gtest.h>

namespace {

constexpr int hurried = 330, quick = 120;    // milliseconds between two taps

struct HurriedHands : testing::Test {
    HurriedHands()
    {
        demo.signIn();
        const cloud::SettingsChange change{.id = QUuid::createUuid().toString(), .at = QDateTime::currentMSecsSinceEpoch(), .patch = {{"bl.cc", 0}}};
        demo.cloud.store.transaction([&](Tx &tx) { cloud::changeSettings(tx, demo.demo.restaurantId, {change}); });
        waitFor(demo.till().providers.get<SyncController>()->syncNow());
    }
    size_t bills()
    {
        const auto today = [this](Tx &tx) { return billsOfDay(tx, demo.demo.restaurantId, businessDay(QDateTime::currentDateTime(), 240)).size(); };
        return size_t(waitFor(demo.till().providers.get<AppDatabase>()->read(today)));
    }

    DemoTill demo;
    Person cashier{demo.till(), "hurried-hands"};
};

}

TEST_F(HurriedHands, NobodyPaysWhatNobodySaw)
{
    demo.till().openTouch({390, 844});
    cashier.doubleTap("New bill", hurried);
    cashier.sees("Gobi 65, ₹210");
    QTest::qWait(100);
    EXPECT_FALSE(cashier.find("Cart, 1 item…")) << "nobody ordered it";
    cashier.tap("Gobi 65, ₹210");
    cashier.tap("Cart, 1 item, ₹221");
    cashier.doubleTap("Save", hurried, 4);
    cashier.sees("Payment");
    QTest::qWait(300);
    EXPECT_EQ(bills(), 0);
    cashier.doubleTap("Save bill", hurried);
    cashier.sees("Start a bill");
    EXPECT_EQ(bills(), 1);
}

TEST_F(HurriedHands, WhatComesByItselfIsReadFirst)
{
    waitFor(demo.till().providers.get<PrinterStore>()->save(demo.demo.restaurantId, {{.id = "P1", .name = "Counter", .role = PrinterRole::Bill, .address = "127.0.0.1:1"}}));
    demo.till().openTouch({390, 844});
    cashier.tap("New bill");
    cashier.tap("Gobi 65, ₹210");
    cashier.tap("Cart, 1 item, ₹221");
    cashier.tap("Print bill");
    cashier.sees("Could not print the bill");
    cashier.poke("Discount");                // lies beside it
    QTest::qWait(400);
    EXPECT_TRUE(cashier.find("Could not print the bill"));
    cashier.poke("Discount");
    cashier.seesNo("Could not print the bill");
}

TEST_F(HurriedHands, TheNextTicketGoesOnCooking)
{
    demo.cloud.store.transaction([&](Tx &tx) {
        for (const QString number : {"1", "2", "3"}) {
            const auto order = parseJson(QStringLiteral(R"({"o":%1,"by":["",""],"k":[[%1,%1,["",""],[["L1","D","Dish %1",1,4000,0,0,1]]]]})").arg(number).toStdString());
            cloud::storeBoardDoc(tx, demo.demo.restaurantId, "run", "TBT" + number, *order);
        }
    });
    demo.till().open();
    cashier.click("Kitchen display");
    cashier.sees("1 × Dish 3, change stage");
    cashier.doubleClick("Start cooking", hurried);
    cashier.seesNo("1 × Dish 1, change stage");
    QTest::qWait(100);
    EXPECT_TRUE(cashier.find("1 × Dish 2, change stage"));
}

TEST_F(HurriedHands, WhatIsMeantTwiceCountsTwice)
{
    demo.till().openTouch({390, 844});
    cashier.tap("New bill");
    cashier.doubleTap("Gobi 65, ₹210", quick);
    cashier.tap("Cart, 1 item, ₹441");
    cashier.doubleTap("One more", quick);
    cashier.doubleTap("One more", 0);
    cashier.sees("₹1260");
}
