// The owner looks at the month on a phone: why a figure is what it is, and who is still owed their tips.
#include "core/business_day.h"
#include "core/money/money.h"
#include "features/auth/sync_controller.h"
#include "features/billing/tip_sharing.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/day/shifts.h"
#include "features/orders/many_bills.h"
#include "features/reports/sales_summary.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

// Plays an owner on a phone who opens yesterday's reports, and holds what the page says against
// figures summed straight from the bills in the cloud store. Both tests fill a month, sign in,
// open the touch screen and read yesterday's bills before the first tap. One pays a person's tips
// and follows that through two ranges of dates; the other lets a second till pay the same sum
// while the owner's sheet is open.
TEST(TouchReports, AFigureIsExplainedAndTipsArePaidOut)
{
    DemoTill demo;
    demo.liveMonth();
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "touch-reports");
    const int today = businessDay(QDateTime::currentDateTime(), 240);
    const QDate day = dayDate(today).addDays(-1);
    // Taking the day off as a QDate and joining the parts afterwards keeps the first of a month
    // right: the day before 20261201 is 20261130, not 20261200.
    const int yesterday = day.year() * 10000 + day.month() * 100 + day.day();
    const auto sold = demo.cloud.store.transaction([&](Tx &tx) { return billsOfDays(tx, demo.demo.restaurantId, yesterday, yesterday); });
    const SalesSummary sales = summarize(sold);
    const auto rupees = [](qint64 paise) { return formatPaise(paise, "₹"); };
    // Stops the test at a day without tips, before the front of the list of people is taken below.
    ASSERT_GT(sales.tips, 0);

    owner.tap("Reports");
    owner.tap("Yesterday");
    owner.sees("Net sales · yesterday, " + rupees(sales.netSales));
    owner.tap("GST collected, " + rupees(sales.gst));
    owner.sees("CGST");
    owner.sees("On " + rupees(sales.taxable) + " taxable value");
    owner.press("Back");
    owner.seesNo("CGST");

    const TipsSummary tips = summarizeTips(sold, {}, {});
    const TipsSummary::Person most = tips.people.front();
    owner.tap("Pay out " + most.name);
    owner.tap("Pay " + rupees(most.direct) + " to " + most.name);
    owner.sees("Paid " + rupees(most.direct) + " to " + most.name);
    // The whole sum was paid, so the person has nothing left to be offered for this day.
    owner.seesNo("Pay out " + most.name);
    owner.sees("Tips handed to staff for these dates");

    owner.tap("Last 7 days");                // with what was paid out just now
    owner.tap("Pay out " + most.name);
    owner.tap("Pay ₹…");
    owner.seesNo("Pay out " + most.name);
    // Paying for the longer range must not make the day that was settled before payable again.
    owner.tap("Yesterday");
    owner.sees("Tips handed to staff for these dates");
    owner.seesNo("Pay out " + most.name);
}

// The owner has the sheet open while the manager pays.
TEST(TouchReports, NobodyGetsTheirTipsTwice)
{
    DemoTill demo, other(&demo);
    demo.liveMonth();
    for (DemoTill *till : {&demo, &other})
        till->signIn();
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "touch-tips");
    const int yesterday = dayDate(businessDay(QDateTime::currentDateTime(), 240)).addDays(-1).toString("yyyyMMdd").toInt();
    const auto sold = demo.cloud.store.transaction([&](Tx &tx) { return billsOfDays(tx, demo.demo.restaurantId, yesterday, yesterday); });
    const TipsSummary::Person most = summarizeTips(sold, {}, {}).people.front();
    const QString sum = formatPaise(most.direct, "₹");
    owner.tap("Reports");
    owner.tap("Yesterday");
    owner.tap("Pay out " + most.name);
    owner.sees("Pay " + sum + " to " + most.name);

    const Expense payout{.category = "tips", .amount = most.direct, .accountId = "cash", .paidAt = QDateTime::currentMSecsSinceEpoch(), .day = yesterday,
                         .tipStaff = Actor{most.id, most.name}, .tipDays = std::pair(yesterday, yesterday)};
    const auto data = other.till().providers.get<RestaurantDataRepository>();
    waitFor(data->change(demo.demo.restaurantId, payOutTips, payout));
    // Waited for, so that the payout has left the other till before the owner taps.
    waitFor(data->sync(demo.demo.restaurantId));
    // The sheet still offers the old sum. This tap pays nothing and tells what is owed now; the
    // same tap after that notice is carried out.
    owner.tap("Pay " + sum + " to " + most.name);
    owner.sees(most.name + " is owed ₹0 now.");
    owner.tap("Pay " + sum + " to " + most.name);                    // ahead
    owner.sees("Paid " + sum + " to " + most.name);
}
