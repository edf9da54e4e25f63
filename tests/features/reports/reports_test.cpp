/*
 * Checks the sales figures: summarize adds up a list of bills, the breakdowns cut one list by
 * customer, staff, tax rate, category, day and dish, and the period functions pick the days and
 * those to compare them with. Bills are built through computeTotals, so their totals agree with
 * their lines and adjustments. Amounts are in paise, and days are numbers such as 20260305.
 */
#include "features/reports/sales_report.h"
#include "features/data/inventory_item.h"
#include "features/menu/menu_models.h"
#include <QDateTime>
#include <gtest/gtest.h>

namespace {

BillLine line(const QString &name, qint64 price, double rate = 0, bool inclusive = false, double qty = 1)
{
    return {.id = name, .dishId = name, .name = name, .qty = qty, .price = price, .taxRate = rate, .taxInclusive = inclusive};
}

// Paid in full from "cash" until a test changes it, and made at 23:59 so that the sales land in
// the last hour of byHour.
Bill bill(const QList<BillLine> &lines, const QList<BillAdjust> &adjusts = {})
{
    const BillTotals totals = computeTotals(lines, adjusts);
    return {.id = {}, .number = {}, .seriesLetter = {}, .businessDay = 20260305, .createdAt = QDateTime(QDate(2026, 3, 5), QTime(23, 59)).toSecsSinceEpoch(),
            .lines = lines, .adjusts = adjusts, .payments = {{"cash", totals.total}}, .total = totals.total, .roundOff = totals.roundOff};
}

Bill with(Bill bill, BillStatus status)
{
    bill.status = status;
    return bill;
}

}

TEST(SalesSummary, AddsUpForEachKindOfBill)
{
    const BillAdjust tenPercent{.percent = true, .value = 10, .name = {}}, packing{.source = AdjustSource::Charge, .value = 500, .name = {}};
    // 12000 less 10 % is 10800; 500 for packing and 5 % on the dosa's remaining 9000 bring it to
    // 11750 before rounding.
    Bill onTop = bill({line("Dosa", 10000, 5), line("Water", 2000)}, {tenPercent, packing});
    onTop.tip = BillTip{.amount = 700, .account = "cash"};
    // The tax is inside the price: 10500 is 10000 plus 500. With 4500 paid, the other 6000 appear
    // under "credit".
    Bill credit = with(bill({line("Thali", 10500, 5, true)}), BillStatus::Credit);
    credit.payments = {{"cash", 4500}};
    Bill unpaid = with(bill({line("Dosa", 10000, 5)}), BillStatus::Unpaid);
    unpaid.payments = {};
    unpaid.tip = onTop.tip;
    const Bill open = with(bill({line("Idli", 999)}), BillStatus::Open), cancelled = with(bill({line("Idli", 5000)}), BillStatus::Voided);
    const SalesSummary sales = summarize({onTop, credit, unpaid, open, cancelled});

    EXPECT_EQ(std::tuple(sales.bills, sales.unpaidBills, sales.unpaidValue, sales.voidedBills, sales.voidedValue), std::tuple(3, 1, 10500, 1, 5000));
    EXPECT_EQ(sales.netSales, onTop.total + 10500 + 10500);
    // Only tax added on top enters this sum. The thali's 500 is already in its subtotal, so it
    // counts in gst (1450) but not in tax (950).
    EXPECT_EQ(sales.subtotal - sales.discounts + sales.charges + sales.tax + sales.roundOff, sales.netSales);
    EXPECT_EQ(std::tuple(sales.discounts, sales.charges), std::tuple(1200, 500));
    EXPECT_EQ(std::tuple(sales.taxable, sales.exempt), std::tuple(9000 + 10000 + 10000, 1800)) << "discounts lower each line alike, and tax inside a price is none of it";
    EXPECT_EQ(std::tuple(sales.gst, sales.tax), std::tuple(450 + 500 + 500, 450 + 500));
    EXPECT_EQ(sales.byAccount, (QMap<QString, qint64>{{"cash", onTop.total + 4500}, {"credit", 6000}}));
    // The unpaid bill carries a tip of 700 as well, which isn't counted.
    EXPECT_EQ(std::tuple(sales.tips, sales.cashTips), std::tuple(700, 700));
    EXPECT_EQ(sales.byHour[23], sales.netSales);
    EXPECT_EQ(sales.items, (QList<ItemSales>{{"Dosa", 2, 20000}, {"Thali", 1, 10500}, {"Water", 1, 2000}}));
    EXPECT_EQ(summarize({open}), SalesSummary());
}

TEST(Breakdowns, CutTheSameSalesAlongEachSide)
{
    Menu menu;
    menu.categories.add({.id = "south", .name = "South"});
    // A plain dosa costs 0.25 × 8000 = 2000, and the cheese option adds 0.05 × 60000 = 3000.
    menu.dishes.add({.id = "Dosa", .name = "Masala dosa", .categoryId = "south", .links = {{"batter", 0.25}},
                     .groups = {{.id = "g", .name = {}, .options = {{.id = "cheese", .name = {}, .links = {{"cheese", 0.05}}}}}}});
    menu.dishes.add({.id = "Water", .name = "Water", .categoryId = "gone"});
    ById<InventoryItem> stock;
    stock.add({.id = "batter", .cost = 8000});
    stock.add({.id = "cheese", .cost = 60000});

    BillLine withCheese = line("Dosa", 10500, 5, true, 2);
    withCheese.optionIds = {"cheese"};
    Bill first = bill({withCheese, line("Water", 2000)}), second = bill({line("Dosa", 10000, 5)}), other = bill({line("Dosa", 10000, 5)});
    first.customer = BillCustomer{"C1", "Asha", "98"};
    second.customer = BillCustomer{"C1", " ", {}};
    other.customer = BillCustomer{"", "Walk In", {}};
    first.billedBy = second.billedBy = Actor{"U1", "Neha"};
    second.servedBy = Actor{"U2", "Om"};
    Bill later = other;
    // A customer without an id is matched by name, ignoring case and outer spaces, so this bill
    // joins the other "Walk In".
    later.customer->name = " walk in ";
    later.businessDay = 20260306;
    const Bill cancelled = with(later, BillStatus::Voided);
    const QList<Bill> bills{first, second, other, later, cancelled};

    const auto customers = salesByCustomer(bills);
    ASSERT_EQ(customers.size(), 2);
    EXPECT_EQ(std::tuple(customers[0].name, customers[0].phone, customers[0].bills, customers[0].spent), std::tuple("Asha", "98", 2, 23000 + 10500));
    EXPECT_EQ(std::tuple(customers[1].id, customers[1].bills), std::tuple("", 2));
    // servedBy goes before billedBy: the second bill counts for Om though Neha billed it.
    EXPECT_EQ(salesByStaff(bills), (QList<StaffSales>{{"Neha", 1, 23000, 3}, {"Unknown", 2, 21000, 2}, {"Om", 1, 10500, 1}}));
    // The first bill has lines at both rates and so counts once under each.
    EXPECT_EQ(gstByRate(bills), (QList<RateTotals>{{0, 1, 2000, 0}, {5, 4, 50000, 2500}}));
    EXPECT_EQ(salesByCategory(bills, menu), (QList<CategorySales>{{"south", "South", 5, 51000}, {"", "Other", 1, 2000}}));
    const auto days = salesByDay(bills);
    ASSERT_EQ(days.size(), 2);
    EXPECT_EQ(std::tuple(days[0].day, days[0].bills, days[1].netSales, days[1].voidedBills), std::tuple(20260305, 3, 10500, 1));
    // Sales are taken without tax: the two with cheese bring 20000 of their 21000, the other three
    // 10000 each. Water has no links to cost it by, so its 2000 is set apart.
    EXPECT_EQ(dishMargins(bills, menu, stock), (DishMargins{{{"Masala dosa", 5, 50000, 2 * 5000 + 3 * 2000}}, 2000}));
}

TEST(ReportPeriods, GoByTheCalendar)
{
    using enum ReportPeriod;
    // A month so far is compared with the same dates a month earlier, cut to that month's length:
    // 1 to 20 January with 1 to 20 December, but 31 days of March with the 29 of February. Weeks
    // start on Monday, so Sunday 3 March 2024 closes one.
    const struct {
        ReportPeriod period;
        int today;
        DayRange range, before;
    } cases[] = {
        {Today, 20260304, {20260304, 20260304}, {20260303, 20260303}},
        {Yesterday, 20260301, {20260228, 20260228}, {20260227, 20260227}},
        {Week, 20240303, {20240226, 20240303}, {20240219, 20240225}},
        {Month, 20260301, {20260301, 20260301}, {20260201, 20260201}},
        {Month, 20240331, {20240301, 20240331}, {20240201, 20240229}},
        {Month, 20260120, {20260101, 20260120}, {20251201, 20251220}},
        {LastMonth, 20260115, {20251201, 20251231}, {20251101, 20251130}},
    };
    for (const auto &c : cases) {
        EXPECT_EQ(reportRange(c.period, c.today), c.range) << c.today;
        EXPECT_EQ(previousRange(c.period, c.range), c.before) << c.today;
    }
    // 2 days of January, 29 of a leap February and 2 of March.
    EXPECT_EQ(daysIn({20240130, 20240302}).size(), 33);
    EXPECT_EQ(rangeDatesText({20260305, 20260305}), "05/03/2026");
    EXPECT_EQ(rangeDatesText({20251231, 20260101}), "31/12/2025 – 01/01/2026");
    // With nothing before there is no percentage to work out, hence "new", or no text if both are
    // 0. The larger change is rounded to whole percents, 12.6 to 13, the smaller keeps a decimal,
    // 4.26 as 4.3.
    for (const auto &[now, before, text] : {std::tuple(500, 0, "new"), {0, 0, ""}, {0, 500, "−100%"}, {1126, 1000, "+13%"}, {9574, 10000, "−4.3%"}, {5, 5, "+0.0%"}})
        EXPECT_EQ(changeText(now, before).toStdString(), text);
}
