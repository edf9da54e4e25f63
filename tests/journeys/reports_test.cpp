// How today went, and the close of the day: from the figures to the drawer, the slip and the cloud account.
#include "core/db/docs.h"
#include "core/money/money.h"
#include "features/auth/sync_controller.h"
#include "features/billing/cart.h"
#include "features/orders/day_closes.h"
#include "features/reports/sales_summary.h"
#include "journeys/sales.h"
#include "support/printer/printed_slip.h"

namespace {

struct Reports : Sales {
    void sell(const char *dish)
    {
        cashier.click("Counter");
        add(dish);
        payExactly();
        seesNextBill();
    }
};

}

TEST_F(Reports, TheDayIsWatchedAndClosed)
{
    allow({"bill", "day", "reports"});
    sell("gobi");
    cashier.click("Reports");
    cashier.sees("Net sales · today");
    cashier.sees("1 bill");
    sell("chai");
    cashier.click("Reports");
    cashier.sees("2 bills");
    const QList<Bill> sold = bills();
    const SalesSummary sales = summarize(sold);
    cashier.sees(formatPaise(sales.netSales, "₹"));

    cashier.click("Close day");
    cashier.sees("Expected in drawer");
    cashier.fill("Opening cash (float)", "1000");
    cashier.fill("Counted cash", "1000");
    cashier.sees(formatPaise(sales.netSales, "₹") + " short");
    const auto printed = paper.jobs().size();
    cashier.click("Close day and print");
    cashier.sees("Day closed");
    cashier.until([&] { return paper.jobs().size() > printed && !paper.isBusy(); }, "the Z report is on paper");
    EXPECT_TRUE(printedSlip(paper.jobs().back(), 80).text.contains("DAY CLOSE (Z REPORT)"));
    cashier.sees("Net sales · today");

    waitFor(get<SyncController>()->syncNow());
    const QString day = QString::number(sold.front().businessDay);
    const auto stored = demo.cloud.store.transaction([&](Tx &tx) { return getDoc(tx, restaurantId, "day", day); });
    ASSERT_TRUE(stored);
    const JsonObject close = parseJsonObject(stored->data);
    EXPECT_EQ(wholeAt(close, "net"), sales.netSales);
    EXPECT_EQ(wholeAt(groupAt(close, "cash"), "exp"), 100000 + sales.netSales);
    cashier.click("Close day");
    cashier.sees("Already closed by Farah Shaikh with 2 bills. Closing again replaces it.");
}
