// How today went, and the close of the day: from the figures to the drawer, the slip and the cloud account.
#include "core/db/docs.h"
#include "core/money/money.h"
#include "cloud/http/faults.h"
#include "features/auth/sync_controller.h"
#include "features/billing/cart.h"
#include "core/business_day.h"
#include "features/orders/day_closes.h"
#include "features/orders/many_bills.h"
#include "features/orders/older_days.h"
#include "features/reports/report_period.h"
#include "features/reports/sales_summary.h"
#include "journeys/sales.h"
#include "support/printer/printed_slip.h"

namespace {

// Sells at the counter, then reads the report and closes the day as the cashier would. sell()
// returns once the counter is ready for the next bill, so a report opened afterwards has the sale.
// Expected figures are worked out from the bills themselves, and a close is followed from the
// screen to the printed slip and, after a sync, to the day's document in the cloud.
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
    // Sold after the report was first opened, so the count has to go from 1 bill to 2.
    sell("chai");
    cashier.click("Reports");
    cashier.sees("2 bills");
    const QList<Bill> sold = bills();
    const SalesSummary sales = summarize(sold);
    cashier.sees(formatPaise(sales.netSales, "₹"));

    cashier.click("Close day");
    cashier.sees("Expected in drawer");
    cashier.fill("Opening cash (float)", "1000");
    // Return moves on to the field for the counted cash, and the next line types there without
    // naming it.
    cashier.press("Return");
    cashier.type("1000");                    // what was counted
    // Expected is the ₹1,000 float plus the sales, and ₹1,000 was counted, so the whole of the
    // sales is missing.
    cashier.sees(formatPaise(sales.netSales, "₹") + " short");
    // Counted before the close, so that jobs already on paper are not taken for the Z report.
    const auto printed = paper.jobs().size();
    cashier.click("Close day and print");
    cashier.sees("Day closed");
    // Waits for the printer to finish as well, or the last job could be read half-written.
    cashier.until([&] { return paper.jobs().size() > printed && !paper.isBusy(); }, "the Z report is on paper");
    EXPECT_TRUE(printedSlip(paper.jobs().back(), 80).text.contains("DAY CLOSE (Z REPORT)"));
    cashier.sees("Net sales · today");

    // The close is looked for in the cloud, so it has to be sent up first.
    waitFor(get<SyncController>()->syncNow());
    // A day's document goes by its business day, taken from a bill and not from the calendar.
    const QString day = QString::number(sold.front().businessDay);
    const auto stored = demo.cloud.store.transaction([&](Tx &tx) { return getDoc(tx, restaurantId, "day", day); });
    ASSERT_TRUE(stored);
    const JsonObject close = parseJsonObject(stored->data);
    EXPECT_EQ(wholeAt(close, "net"), sales.netSales);
    // Stored in paise: 100,000 is the ₹1,000 float.
    EXPECT_EQ(wholeAt(groupAt(close, "cash"), "exp"), 100000 + sales.netSales);
    cashier.click("Close day");
    cashier.sees("Already closed by Farah Shaikh with 2 bills. Closing again replaces it.");
    cashier.fill("Counted cash", "1000");
    // Only the counted cash is filled in this time. The same shortfall comes out because the
    // ₹1,000 float is taken over from the first close; without it the drawer would be short by
    // ₹1,000 less.
    cashier.sees(formatPaise(sales.netSales, "₹") + " short");       // the opening cash is still known
}

TEST_F(Reports, KnowTheMenuAsItIsNow)
{
    allow({"bill", "day", "reports"});
    sell("gobi");
    cashier.click("Reports");
    cashier.sees("Starters");
    // The dish moves to another category after it was sold, while the report is open. The sale
    // must move with it, as the report groups by today's menu.
    changeDish("Gobi 65", [](Dish &dish) { dish.categoryId = "BREADS"; });
    cashier.sees("Breads");
    cashier.seesNo("Starters");
}

TEST_F(Reports, ADayIsClosedWithoutTheNetwork)
{
    allow({"bill", "day", "reports"});
    sell("gobi");
    waitFor(get<SyncController>()->syncNow());
    // Every path is cut, and stays cut until clear() is called.
    demo.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    cashier.click("Reports");
    cashier.click("Close day");
    cashier.sees("Offline");
    const QList<Bill> sold = bills();
    // The field takes rupees while the total is in paise. The division drops any odd paise, so the
    // sale has to be a whole number of rupees to match. No float was entered, so the drawer should
    // hold just this sale.
    cashier.fill("Counted cash", QString::number(sold.front().total / 100));
    cashier.sees("Matches.");
    const auto printed = paper.jobs().size();
    cashier.click("Close day and print");
    cashier.sees("Day closed");
    cashier.until([&] { return paper.jobs().size() > printed && !paper.isBusy(); }, "the Z report is on paper");
    // The slip itself says that it was made without the cloud's figures.
    EXPECT_TRUE(printedSlip(paper.jobs().back(), 80).text.contains("Offline: bills and expenses only"));

    // The network must be back before the sync, which then sends up the close that was made
    // offline.
    demo.cloud.services.faults.clear();
    waitFor(get<SyncController>()->syncNow());
    const auto stored = demo.cloud.store.transaction([&](Tx &tx) { return getDoc(tx, restaurantId, "day", QString::number(sold.front().businessDay)); });
    ASSERT_TRUE(stored);
    // The count was typed in rupees and is stored in paise, so it equals the bill's total again.
    EXPECT_EQ(wholeAt(groupAt(parseJsonObject(stored->data), "cash"), "cnt"), sold.front().total);
}

// The till has only the last days. The others come from the cloud account, or are missed by name.
TEST(OldReports, AMonthIsWholeOrSaysWhatItLacks)
{
    DemoTill demo;
    demo.liveMonth();
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "old-reports");
    owner.click("Reports");
    owner.sees("Net sales · today");
    const int today = businessDay(QDateTime::currentDateTime(), 240);
    const DayRange month = reportRange(ReportPeriod::Month, today);
    // The right answer comes straight from the cloud's store, which has the whole month, and not
    // from the till under test.
    const auto sold = demo.cloud.store.transaction([&](Tx &tx) { return summarize(billsOfDays(tx, demo.demo.restaurantId, month.from, month.to)); });
    // How many days the till lacks depends on the date the test runs: early in a month it may have
    // them all.
    const auto here = [&](Tx &tx) { return missingDays(tx, demo.demo.restaurantId, daysIn(month), today).size(); };
    const auto missing = waitFor(demo.till().providers.get<AppDatabase>()->read(here));

    demo.cloud.services.faults.add("/v1/restaurants/*/orders", {.cut = true}, cloud::Faults::always);
    owner.click("This month");
    // With nothing missing there is no notice and no Retry, and the full figure must show even
    // though the orders cannot be fetched.
    if (missing > 0) {
        // One missing day reads "1 older day", three read "3 older days".
        owner.sees(QStringLiteral("%1 older %2 could not be fetched (offline).").arg(missing).arg(missing == 1 ? "day" : "days"));
        // While days are missing, the page must not show the month's full sales.
        owner.seesNo(formatPaise(sold.netSales, "₹"));
        demo.cloud.services.faults.clear();
        owner.click("Retry");
    }
    // Both ways end here, with the whole month's figure on the page.
    owner.sees(formatPaise(sold.netSales, "₹"));
}
