// A year at a counter, with everything that happens to bills: each figure is the sum of the bills, and the ledger agrees.
#include "core/business_day.h"
#include "features/billing/billing_test.h"
#include "features/data/pending_txn.h"
#include "features/day/day_close.h"
#include "features/orders/many_bills.h"
#include "features/reports/report_detail.h"
#include <random>

namespace {

using Money = QMap<QString, qint64>;         // by account

// The generator has a fixed seed, so each run makes the same year and a failure can be repeated.
// The draws depend on one another: a draw added, dropped or moved in any method changes each bill
// that comes after it.
struct Year : BillingTest {
    std::mt19937 numbers{1947};
    QList<QString> bills;

    // Gives 0 to end - 1. The end must be above 0, and act keeps to that by saving a bill before
    // it picks one from the list.
    int below(int end) { return int(numbers() % unsigned(end)); }
    BillContent content()
    {
        BillContent content;
        // The limit is drawn anew on each pass. The first pass always runs, the second in three of
        // four cases, the third in half of those, and a fifth never, so a bill has one to four
        // lines.
        for (int i = 0; i <= below(4); ++i) {
            BillLine line = below(2) ? tea(1 + below(5), "L" + QString::number(i)) : coffee(0.25 * (1 + below(9)), "L" + QString::number(i));
            line.taxRate = std::array{0.0, 5.0, 18.0}[size_t(below(3))];
            line.taxInclusive = below(2);
            content.lines << line;
        }
        // One bill in three gets 5 to 19 percent off. The points below can also be 0, which tries
        // an adjustment that takes nothing.
        if (below(3) == 0)
            content.adjusts << BillAdjust{.percent = true, .value = double(5 + below(15)), .name = "Happy hour"};
        if (below(6) == 0)
            content.adjusts << BillAdjust{.source = AdjustSource::Points, .value = double(100 * below(20)), .name = {}};
        if (below(5) == 0)
            content.adjusts << BillAdjust{.source = AdjustSource::Charge, .value = 700, .name = "Packing"};
        content.type = below(2) ? OrderType::Takeaway : OrderType::Billing;
        // A bill needs a customer before credit can be used, and payments may draw credit for any
        // of them.
        content.customer = BillCustomer{"asha", "Asha"};
        return content;
    }
    Payments payments(qint64 total)
    {
        // The second part is what the division leaves, so the two add up to the paisa: 10000 by 3
        // gives 3333 and 6667. Divided by 1, the dcard part is 0, which is why the list goes
        // through nonZero.
        const qint64 first = total / (1 + below(3));
        return nonZero({{std::array{"cash", "upi", "credit"}[size_t(below(3))], first}, {"dcard", total - first}});
    }
    std::optional<BillTip> tip() { return below(4) ? std::nullopt : std::optional(BillTip{.amount = 500, .account = "cash"}); }
    // Saves one new bill, then picks any bill so far, perhaps the same one, and may settle, edit
    // or cancel it. Old bills are picked as readily as new ones, and that is what carries money
    // into other months.
    void act()
    {
        BillContent made = content();
        const qint64 total = computeTotals(made.lines, made.adjusts).total;
        if (below(5) == 0) {
            bills << save(made, {.payLater = true}).id;
        } else {
            made.payments = payments(total);
            made.tip = tip();
            bills << save(made).id;
        }
        // Read afresh, because an earlier round may have paid, edited or cancelled it.
        const Bill old = storedBill(tx, rid, bills[below(int(bills.size()))]).value();
        // An unpaid bill that isn't settled here can still reach the last branch and be cancelled.
        if (old.status == BillStatus::Unpaid && below(2)) {
            settleBill(tx, desk(), old, {.payments = payments(old.total), .tip = tip()});
        } else if (old.isSettled() && below(8) == 0) {
            BillContent after = content();
            // The payments are worked out from the new content, as an edit whose payments miss the
            // total is refused.
            after.payments = payments(computeTotals(after.lines, after.adjusts).total);
            after.tip = old.tip;
            editBill(tx, desk(), menu, old, after);
        } else if (old.status != BillStatus::Voided && below(12) == 0) {
            cancelBill(tx, desk(), old, {}, "Wrong");
        }
    }
};

// An account that comes to 0 is removed, so that a map where money came and went equals one that
// never had the account.
void add(Money &sum, const Money &more, int sign = 1)
{
    for (const auto &[account, paise] : more.asKeyValueRange())
        if ((sum[account] += sign * paise) == 0)
            sum.remove(account);
}

Money moneyIn(const SalesSummary &sales)
{
    Money money;
    add(money, sales.byAccount);
    // The ledger's cash lines hold the tips as well, so they have to be added before the two can
    // be compared.
    add(money, {{"cash", sales.cashTips}});
    return money;
}

}

TEST_F(Year, AddsUpFromEverySide)
{
    restaurant.settings["ly"] = {{"on", 1}};
    for (int day = 0; day < 365; ++day)
        for (int i = 0; i < 4; ++i) {
            // Four steps of six hours make a day, and no two rounds share a time.
            now += 6 * 3'600'000;
            act();
        }

    // What each month's ledger says of each bill.
    std::map<qint64, std::map<QString, Money>> ledger;
    for (const OutboxRow &row : pendingChangesOf(tx, rid, {"money"})) {
        const JsonObject operation = parseJsonObject(row.data);
        const auto txn = pendingTxn(row.id, operation);
        if (!txn || !textAt(operation, "ref"))
            continue;
        // The month is that of the money's own time, not of the bill's day. A day such as 20270115
        // becomes 202701.
        const qint64 month = businessDay(QDateTime::fromMSecsSinceEpoch(txn->at), restaurant.dayStartMinutes()) / 100;
        for (const MoneyLine &line : txn->lines)
            add(ledger[month][*textAt(operation, "ref")], {{line.accountId, line.paise}});
    }

    // This moment is in January 2027, so the first month is 202701. It has to be the month in
    // which the fixture's clock begins, or the loop below ends at once.
    const int first = businessDay(QDateTime::fromMSecsSinceEpoch(1'800'000'000'000), restaurant.dayStartMinutes()) / 100;
    SalesSummary year;
    int months = 0, crossing = 0;
    // From December 89 is added: 202712 becomes 202801.
    for (int month = first; ledger.contains(month); month += month % 100 == 12 ? 89 : 1, ++months) {
        // Day 31 is just an upper bound, also for shorter months.
        const QList<Bill> ofMonth = billsOfDays(tx, rid, month * 100 + 1, month * 100 + 31);
        const SalesSummary sales = summarize(ofMonth);
        year.netSales += sales.netSales;
        EXPECT_EQ(sales.subtotal - sales.discounts + sales.charges + sales.tax + sales.roundOff, sales.netSales) << month;

        const ReportDetail detail = detailOf(ofMonth);
        for (const auto &[metric, figure] : {std::pair(ReportMetric::Net, sales.netSales), {ReportMetric::Gst, sales.gst}, {ReportMetric::Discount, sales.discounts}}) {
            qint64 listed = 0;
            for (const BillFigures &bill : detail.behind(metric))
                listed += bill.valueOf(metric);
            EXPECT_EQ(listed, figure) << month;
        }
        qint64 byRate = 0, byDay = 0, closes = 0;
        for (const RateTotals &rate : detail.rates)
            byRate += rate.tax;
        for (const DaySales &day : salesByDay(ofMonth)) {
            byDay += day.netSales;
            // The bills of the day are read once more here, so the day close is checked by a path
            // of its own.
            closes += *wholeAt(DayClose{.sales = summarize(billsOfDay(tx, rid, day.day))}.toJson(), "net");
        }
        EXPECT_EQ(std::tuple(byRate, byDay, closes), std::tuple(sales.gst, sales.netSales, sales.netSales)) << month;

        // Only bills that were paid or changed in another month make a difference to the ledger.
        Money difference, explained;
        for (const auto &[bill, money] : ledger[month])
            add(difference, money);
        add(difference, moneyIn(sales), -1);
        for (const QString &id : bills) {
            const Bill bill = storedBill(tx, rid, id).value();
            const bool isOfMonth = bill.businessDay / 100 == month;
            // A bill crosses when money of it lies in a month other than its own. One of 31
            // January edited on 2 February explains its February entry there, and in January its
            // entry less what the bill says now.
            const bool crosses = std::ranges::any_of(ledger, [&](const auto &other) { return other.first != bill.businessDay / 100 && other.second.contains(id); });
            if (!crosses)
                continue;
            // Counted in the bill's own month alone, so a bill that crosses several months counts
            // once.
            crossing += isOfMonth;
            // Looked up with find, as the index operator would leave an empty entry, and the check
            // for crossing would take that for money.
            if (const auto said = ledger[month].find(id); said != ledger[month].end())
                add(explained, said->second);
            if (isOfMonth)
                add(explained, moneyIn(summarize({bill})), -1);
        }
        EXPECT_EQ(difference, explained) << month;
    }
    EXPECT_GE(months, 12);
    EXPECT_GT(crossing, 20) << "the year has to try it";

    // And in the end each bill's money is where the reports say.
    Money accounts;
    for (const auto &[month, ofMonth] : ledger)
        for (const auto &[bill, money] : ofMonth)
            add(accounts, money);
    const QList<Bill> all = billsOfDays(tx, rid, 20200101, 20991231);
    EXPECT_EQ(accounts, moneyIn(summarize(all)));
    // Each bill here is Asha's, so what is on credit must be exactly her balance.
    EXPECT_EQ(customer("asha").balance, summarize(all).byAccount.value("credit"));
    // Also shows that the loop over the months has left out no bill.
    EXPECT_EQ(year.netSales, summarize(all).netSales);
}
