/*
 * Checks deliveryReport, which gathers deliveries, rider handovers, bills, website orders and
 * accounts for a range of days into figures per rider and a total, and the workbook made from it.
 * Each test fills the fixture's input first and calls deliveryReport again after changing it,
 * since a finished report keeps its figures. A bill and its delivery share an id. Times are in
 * seconds here, money in paise.
 */
#include "features/reports/delivery_report.h"
#include "features/delivery/delivery_charge.h"
#include <gtest/gtest.h>

namespace {

const QDate day(2024, 3, 5);

qint64 at(int hour, int minute, int daysLater = 0)
{
    return QDateTime(day.addDays(daysLater), QTime(hour, minute)).toSecsSinceEpoch();
}

// riderFee is per delivery, riderFeeKm per kilometre. Ravi has an account of his own, RID, and om
// has none, which decides whose cash counts below.
struct DeliveryReportTest : testing::Test {
    DeliveryReportInput input{.range = {20240305, 20240305}, .now = QDateTime(day, QTime(22, 0)),
                              .settings = {.riderFee = 2500, .riderFeeKm = 400}};
    Actor ravi{"ravi", "Ravi"}, om{"om", "om"};

    void SetUp() override
    {
        for (const MoneyAccount &account : {MoneyAccount{.id = "RID", .kind = AccountKind::Rider, .user = "ravi"}, MoneyAccount{.id = "gpay", .kind = AccountKind::Upi},
                                            MoneyAccount{.id = "cash", .kind = AccountKind::Cash}})
            input.accounts.add(account);
    }
    // The id is the list's current length, so deliveries appended one by one get "0", then "1".
    // Both minutes count from twelve o'clock, and the ride lasts from the first to the second.
    Delivery delivered(const Actor &rider, double km, int from = 5, int until = 20)
    {
        return {.id = QString::number(input.deliveries.size()), .status = DeliveryStatus::Delivered, .rider = rider, .day = 20240305, .km = km,
                .times = {{"c", at(12, 5)}, {"p", at(12, from)}, {"d", at(12, until)}}};
    }
};

}

TEST_F(DeliveryReportTest, CountsWhatEachRiderBroughtAndCollected)
{
    input.deliveries = {delivered(ravi, 1.25, 10, 20), delivered(om, 1.25, 10, 21)};
    // Money in an account that isn't known counts as cash, hence 10000 + 100 in cash and 15100 in
    // all.
    input.deliveries[0].doorPay = Payments{{"RID", 10000}, {"gpay", 5000}, {"unknown", 100}};
    // The delivery called night has no day, so its time, 2:00 the next morning, places it on this
    // evening. The last one has neither day nor times and is left out, which keeps waiting at 1.
    input.deliveries << Delivery{.id = "w", .status = DeliveryStatus::Waiting, .rider = ravi, .day = 20240305}
                     << Delivery{.id = "f", .status = DeliveryStatus::Failed, .rider = ravi, .day = 20240305}
                     << Delivery{.id = "x", .status = DeliveryStatus::Cancelled, .rider = ravi, .day = 20240305, .fromWeb = true, .webOrderId = "W1"}
                     << Delivery{.id = "night", .status = DeliveryStatus::PickedUp, .rider = om, .times = {{"c", at(2, 0, 1)}}}
                     << Delivery{.id = "nobody knows when", .status = DeliveryStatus::Waiting};
    // The handover with handedAt 0 falls outside the range, so its 5 isn't counted.
    input.duties = {{"ravi", {.uid = "ravi", .name = "Ravi", .history = {{.handedAt = at(18, 0), .expected = 10000, .counted = 9000}, {.handedAt = 0, .counted = 5}}}},
                    {"idle", {.uid = "idle", .name = "Idle"}}};
    const DeliveryReport report = deliveryReport(input);
    ASSERT_EQ(report.riders.size(), 2) << "nobody who did nothing";
    const RiderFigures &first = report.riders[0], &second = report.riders[1];
    EXPECT_EQ(first.name + second.name, "omRavi") << "by name where they brought as much";
    EXPECT_EQ(std::tuple(second.delivered, second.failed, second.collected, second.cash), std::tuple(1, 1, 15100, 10100));
    EXPECT_EQ(std::tuple(second.handovers, second.expected, second.counted), std::tuple(1, 10000, 9000));
    EXPECT_EQ(first.out, 1) << "ordered after midnight, which is still that evening";
    EXPECT_EQ(std::tuple(first.km, second.km, report.total.km), std::tuple(1.3, 1.3, 2.5)) << "rounded only once";
    // Two fees of 2500, and 2.5 km at 400 make the 1000.
    EXPECT_EQ(report.total.pay, 2 * 2500 + 1000);
    EXPECT_EQ(report.total.rideMinutes, 11) << "10.5";
    EXPECT_EQ(report.waiting, 1);
}

TEST_F(DeliveryReportTest, LeavesOutWhatTheCounterTook)
{
    input.deliveries = {delivered(ravi, 1), delivered(om, 1)};
    // Ravi has his own account, so money booked to "cash" went into the till without him; om has
    // none and is credited with his 10000.
    for (Delivery &delivery : input.deliveries)
        delivery.doorPay = Payments{{"cash", 10000}};
    const DeliveryReport report = deliveryReport(input);
    EXPECT_EQ(std::tuple(report.total.collected, report.total.cash), std::tuple(10000, 10000)) << "only who has no cash account takes it into the till";

    input.deliveries.clear();
    // Appending in turn gives the second delivery the id "1", which ties it to the bill below.
    for (int i = 0; i < 2; ++i) {
        input.deliveries << delivered(ravi, 1);
        input.deliveries[i].doorPay = Payments{{"gpay", 10000}};
    }
    // This delivery's door money drops out altogether. The other keeps its 10000 out of the bill's
    // 25000.
    input.deliveries[0].paidAtCounter = true;
    input.bills = {{.id = "1", .number = "A1", .seriesLetter = "A", .businessDay = 20240305, .status = BillStatus::Paid, .payments = {{"gpay", 25000}}, .total = 25000}};
    EXPECT_EQ(deliveryReport(input).total.collected, 10000) << "the rest was paid ahead";

    input.deliveries = {input.deliveries[1]};
    input.deliveries[0].doorPay = Payments{{"gpay", 5000}, {"RID", 10000}};
    input.bills[0].payments = {{"gpay", 15000}, {"RID", 10000}};
    EXPECT_EQ(deliveryReport(input).total.cash, 10000) << "however much was paid ahead";

    // The rider's own account follows the bill, 12000 instead of 10000, while gpay stays at the
    // 5000 paid at the door: 17000 in all.
    input.bills[0].payments = {{"gpay", 15000}, {"RID", 12000}};
    const DeliveryReport corrected = deliveryReport(input);
    EXPECT_EQ(std::tuple(corrected.total.collected, corrected.total.cash), std::tuple(17000, 12000)) << "the bill was corrected: Ravi has had more cash";
}

TEST_F(DeliveryReportTest, CountsBillsAndOrdersOfTheWebsiteOnce)
{
    const QList<BillAdjust> charge{deliveryChargeAdjust(3000)};
    const Bill sold{.id = "1", .number = "A1", .seriesLetter = "A", .type = OrderType::Delivery, .businessDay = 20240305, .status = BillStatus::Unpaid, .adjusts = charge, .total = 20000};
    // The voided bill and the platform's are left out. sold and free remain, 40000 together, and
    // only sold carries the charge.
    Bill cancelled = sold, byApp = sold, free = sold;
    cancelled.status = BillStatus::Voided;
    byApp.platform = BillPlatform{.id = "eats", .name = "Eats"};
    free.adjusts.clear();
    input.bills = {sold, cancelled, byApp, free};
    input.deliveries = {delivered(ravi, 1)};
    input.deliveries[0].fromWeb = true;
    input.deliveries[0].webOrderId = "W1";
    // W1 is known from here and from the delivery, yet counts once. The order called old came a
    // day before the range; W3 is received but neither accepted nor rejected.
    input.webOrders = {{.id = "W1", .createdAt = at(12, 0), .state = WebOrderState::Accepted}, {.id = "W2", .createdAt = at(13, 0), .state = WebOrderState::Rejected},
                       {.id = "W3", .createdAt = at(13, 0)}, {.id = "old", .createdAt = at(13, 0, -1)}};
    const DeliveryReport report = deliveryReport(input);
    EXPECT_EQ(std::tuple(report.bills, report.sales, report.charges, report.chargedBills), std::tuple(2, 40000, 3000, 1));
    EXPECT_EQ(std::tuple(report.webReceived, report.webAccepted, report.webRejected), std::tuple(3, 1, 1));
}

TEST_F(DeliveryReportTest, IsWrittenAsAWorkbook)
{
    input.range.from = 20240303;
    EXPECT_FALSE(deliveryReport(input).olderDays) << "nothing was delivered then";
    // A delivery bill without a delivery of the same id sets olderDays. The report made here keeps
    // that, which puts the note into the workbook even after the delivery is added.
    input.bills = {{.id = "1", .number = "A1", .seriesLetter = "A", .type = OrderType::Delivery, .businessDay = 20240303, .status = BillStatus::Paid, .total = 20000}};
    // Without fees nobody is paid, and the second sheet loses what belongs to pay.
    input.settings = {};
    const DeliveryReport report = deliveryReport(input);
    EXPECT_TRUE(report.olderDays);
    input.deliveries = {{.id = "1", .status = DeliveryStatus::Delivered, .rider = ravi, .day = 20240303}};
    EXPECT_FALSE(deliveryReport(input).olderDays) << "its detail is still here";
    const QList<XlsxSheet> sheets = deliveryReportSheets(report, "Cafe", "Own delivery", "");
    EXPECT_EQ(std::get<QString>(sheets[0].rows.last()[0]), "Note");
    EXPECT_EQ(sheets[1].columns.size(), 10) << "without what nobody is paid";
    EXPECT_EQ(sheets[1].totals->size(), 10);
    EXPECT_EQ(deliveryReportFileName("Tea / Toast", {20240305, 20240305}), "Tea Toast Own delivery 20240305.xlsx");
    EXPECT_EQ(deliveryReportFileName("Cafe", {20240301, 20240305}), "Cafe Own delivery 20240301-20240305.xlsx");
    // An absent time is not zero minutes, so it shows as a dash.
    EXPECT_EQ(deliveryMinutesText(0) + deliveryMinutesText({}), "0 min–");
}
