// A till that starts without internet, by a date that somebody has set wrong. Its pages are of today as soon as it hears what day it is,
// and so is what it sold before.
#include "features/auth/sync_controller.h"
#include "features/orders/bill_documents.h"
#include "journeys/sales.h"

TEST_F(Sales, OfATillWithAWrongDateAreOfToday)
{
    constexpr qint64 day = 86'400'000;
    const QDate today = QDateTime::fromMSecsSinceEpoch(demo.cloud.services.clock.milliseconds()).addSecs(-4 * 3600).date();
    const auto heading = [&](int days) { return QLocale::c().toString(today.addDays(days), u"dddd, d MMMM"); };
    allow({"bill", "day"});
    for (const int wrong : {1, -30}) {
        waitFor(get<AppDatabase>()->transaction([](Tx &tx) { tx.run("UPDATE key_values SET value = replace(value, '\"]', ' before\"]') WHERE key GLOB 'clock.[hs]*'"); }));     // the computer was off
        demo.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
        demo.started = demo.cloud.services.clock.milliseconds();
        demo.wrong = wrong * day;
        demo.restart();
        open();
        cashier.click("Home");
        cashier.sees(heading(std::max(wrong, 0)));      // one that is behind has lost its date, and goes on from when the server was heard
        cashier.click("Counter");
        add("gobi");
        payExactly();
        seesNextBill();
        cashier.click("Home");
        demo.cloud.services.faults.clear();
        waitFor(get<SyncController>()->syncNow());
        cashier.sees(heading(0));
        cashier.click("Counter");
        add("gobi");
        payExactly();
        seesNextBill();
        cashier.click("Home");
        cashier.seesNo("No bills yet today");
    }
    EXPECT_EQ(read([&](Tx &tx) { return billsOfDay(tx, restaurantId, today.toString("yyyyMMdd").toInt()).size(); }), 4);
    waitFor(get<SyncController>()->syncNow());
    cashier.click("Close day");
    cashier.sees("Close day · " + today.toString("dd/MM/yyyy"));
    cashier.fill("Counted cash", "884");     // four times ₹221
    cashier.sees("Matches.");
}
