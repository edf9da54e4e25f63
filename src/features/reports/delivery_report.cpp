/*
 * Works out how a restaurant's own deliveries went over a range of days, and lays the result out
 * as spreadsheet sheets. deliveryReportNow loads the records in one transaction and passes them to
 * deliveryReport, which needs no database. That gathers unrounded Sums for each rider from
 * deliveries, door payments and cash handovers, then turns them into RiderFigures; sales and
 * charges come from the bills instead. A delivery and its bill share one id, which links the two
 * sources. deliveryReportSheets puts the finished report into a summary and a table of riders.
 */
#include "features/reports/delivery_report.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "features/account/account.h"
#include "features/billing/billing_settings.h"
#include "features/data/records.h"
#include "features/delivery/delivery_charge.h"
#include "features/delivery/deliveries.h"
#include "features/delivery/delivery_money.h"
#include "features/orders/many_bills.h"
#include <QRegularExpression>
#include <algorithm>
#include <cmath>

namespace {

// What is rounded only once everything is added.
struct Sums {
    QString id = {}, name = {};
    int delivered = 0, failed = 0, out = 0, handovers = 0;
    // Sums of seconds stand beside the number of deliveries that gave them, because some lack a
    // time and an average must leave those out.
    qint64 rideSeconds = 0, rides = 0, totalSeconds = 0, totals = 0;
    double km = 0;
    qint64 collected = 0, cash = 0, expected = 0, counted = 0;

    // Expected and counted money needs no test, as it is added together with a handover.
    bool isEmpty() const { return delivered + failed + out + handovers == 0 && collected == 0; }
    void add(const Sums &more)
    {
        delivered += more.delivered, failed += more.failed, out += more.out, handovers += more.handovers;
        rideSeconds += more.rideSeconds, rides += more.rides, totalSeconds += more.totalSeconds, totals += more.totals;
        km += more.km, collected += more.collected, cash += more.cash, expected += more.expected, counted += more.counted;
    }
    void addTimes(const QMap<QString, qint64> &times)
    {
        const auto between = [&times](const char *from, qint64 &seconds, qint64 &count) {
            // A missing time, or one later than the delivery, is skipped; counting it as 0 would
            // pull the average down.
            if (!times.contains(from) || !times.contains("d") || times["d"] < times[from])
                return;
            seconds += times["d"] - times[from];
            ++count;
        };
        // With "p" at 1000 and "d" at 2500, 1500 seconds and one ride are added.
        between("p", rideSeconds, rides);
        between("c", totalSeconds, totals);
    }
    RiderFigures figures(const DeliverySettings &settings) const
    {
        const auto minutes = [](qint64 seconds, qint64 count) {
            // 2700 seconds over 2 rides give 1350 each, 22.5 minutes, shown as 23. Without rides
            // there is no average, which isn't the same as 0.
            return count > 0 ? std::optional(int(std::lround(double(seconds) / double(count) / 60))) : std::nullopt;
        };
        // The pay is worked from the rounded distance, so it can be checked against the km that
        // are shown: 10 deliveries at 2000 and 12.34 km at 500 give 20000 + 12.3 × 500 = 26150.
        const double shownKm = std::round(km * 10) / 10;
        return {.name = name, .delivered = delivered, .failed = failed, .out = out, .rideMinutes = minutes(rideSeconds, rides),
                .totalMinutes = minutes(totalSeconds, totals), .km = shownKm, .collected = collected, .cash = cash, .handovers = handovers,
                .expected = expected, .counted = counted,
                .pay = delivered * settings.riderFee.value_or(0) + priceFor(shownKm, settings.riderFeeKm.value_or(0))};
    }
};

class Riders {
public:
    // Finds or adds a rider. The reference points into the vector and may dangle after the next
    // call that adds one, so use it up before calling again.
    Sums &of(const QString &id, const QString &name)
    {
        const auto known = std::ranges::find(m_all, id, &Sums::id);
        Sums &sums = known == m_all.end() ? m_all.emplace_back(Sums{.id = id}) : *known;
        // The first name that isn't empty stays; later calls can fill in a missing one.
        if (sums.name.isEmpty())
            sums.name = name;
        return sums;
    }
    const std::vector<Sums> &all() const { return m_all; }

private:
    std::vector<Sums> m_all;
};

bool countsAsCash(const QString &accountId, const QString &riderId, const DeliveryReportInput &input, const RiderAccounts &ofRiders)
{
    // The rider's own account and the one on their duty count as cash whatever their kind.
    if (ofRiders.value(riderId).id == accountId || input.duties.value(riderId).account == accountId)
        return true;
    const MoneyAccount *account = input.accounts.find(accountId);
    // An account that isn't known is taken as cash; UPI, bank and card accounts are not.
    return !account || (account->kind != AccountKind::Upi && account->kind != AccountKind::Bank && account->kind != AccountKind::Card);
}

// The cash account tells who took it at the door, whoever has the delivery now.
void addCollected(Riders &riders, const Delivery &delivery, const Bill *bill, const DeliveryReportInput &input, const RiderAccounts &ofRiders)
{
    const Actor last = delivery.rider.value_or(Actor());
    // Either a cash account of their own or one set on their duty will do.
    const bool hasOwnCash = ofRiders.contains(last.id) || input.duties.value(last.id).account;
    for (const Payment &payment : takenByRider(delivery, bill, input.accounts, hasOwnCash)) {
        const MoneyAccount *account = input.accounts.find(payment.account);
        const QString owner = account && account->kind == AccountKind::Rider ? account->user.value_or(QString()) : QString();
        // If one rider took 500 into their account and the delivery then passed to another, the
        // 500 stays with the first. Their name isn't known here, so it is left empty for `of` to
        // fill from the duty or another delivery.
        Sums &rider = owner.isEmpty() ? riders.of(last.id, last.name) : riders.of(owner, {});
        rider.collected += payment.amount;
        rider.cash += countsAsCash(payment.account, rider.id, input, ofRiders) ? payment.amount : 0;
    }
}

bool isOwnDelivery(const Bill &bill, const DeliveryReportInput &input)
{
    // Bills of a delivery platform are left out, as are open and cancelled ones.
    const bool counts = bill.status != BillStatus::Voided && bill.status != BillStatus::Open && input.range.contains(bill.businessDay);
    return counts && bill.type == OrderType::Delivery && !bill.platform;
}

void addBills(DeliveryReport &report, const DeliveryReportInput &input)
{
    for (const Bill &bill : input.bills) {
        if (!isOwnDelivery(bill, input))
            continue;
        ++report.bills;
        report.sales += bill.total;
        const qint64 charge = deliveryChargeOn(bill.adjusts);
        report.charges += charge;
        report.chargedBills += charge > 0;
    }
}

double rupees(qint64 paise)
{
    return double(paise) / 100;
}

XlsxCell minutesCell(std::optional<int> minutes)
{
    // An empty cell shows that there was nothing to average; a 0 would read as instant.
    return minutes ? XlsxCell(qint64(*minutes)) : XlsxCell();
}

XlsxRow riderRow(const RiderFigures &rider, bool showsPay)
{
    // The order must match the columns in deliveryReportSheets, whose formats go by position as
    // well. Below 0 in the last of these cells means that less was counted than expected.
    XlsxRow row{rider.name, qint64(rider.delivered), qint64(rider.failed), minutesCell(rider.rideMinutes), minutesCell(rider.totalMinutes), rider.km,
                rupees(rider.collected), rupees(rider.cash), qint64(rider.handovers), rupees(rider.counted - rider.expected)};
    if (showsPay)
        row << rupees(rider.pay);
    return row;
}

}

DeliveryReport deliveryReport(const DeliveryReportInput &input)
{
    const RiderAccounts ofRiders = riderAccountsOf(input.accounts);
    const auto dayOf = [&input](qint64 seconds) { return businessDay(QDateTime::fromSecsSinceEpoch(seconds), input.dayStartMinutes); };
    Riders riders;
    // Riders on duty come first so that their names are known when money is booked by id alone.
    // Rows that stay empty are dropped further down.
    for (const RiderDuty &duty : input.duties)
        if (!duty.name.isEmpty())
            riders.of(duty.uid, duty.name);

    DeliveryReport report{.showsPay = input.settings.riderFee.value_or(0) > 0 || input.settings.riderFeeKm.value_or(0) > 0};
    // The pointers lead into input.bills, which stays unchanged for as long as they are used.
    QHash<QString, const Bill *> bills;
    for (const Bill &bill : input.bills)
        bills.insert(bill.id, &bill);
    QSet<QString> billedOrders;
    int fromWeb = 0;
    for (const Delivery &delivery : input.deliveries) {
        // Without a stored day, the time "c" gives it, by the hour at which the restaurant's day
        // starts. With neither, the delivery can't be placed and is skipped.
        const std::optional<qint64> day = delivery.day ? delivery.day : delivery.times.contains("c") ? std::optional<qint64>(dayOf(delivery.times["c"])) : std::nullopt;
        if (!day || !input.range.contains(*day))
            continue;
        // This comes before the check for cancelled deliveries, because money taken at the door
        // still has to be accounted for.
        if (delivery.doorPay)
            addCollected(riders, delivery, bills.value(delivery.id), input, ofRiders);
        if (delivery.status == DeliveryStatus::Cancelled)
            continue;
        fromWeb += delivery.fromWeb;
        // Remembered so that the loop over web orders doesn't count the same order again.
        if (delivery.fromWeb && delivery.webOrderId)
            billedOrders << *delivery.webOrderId;
        // Nobody is on the way with these, so they belong to the report and not to a rider.
        if (!delivery.rider || delivery.status == DeliveryStatus::Waiting) {
            ++report.waiting;
            continue;
        }
        Sums &rider = riders.of(delivery.rider->id, delivery.rider->name);
        const bool isDelivered = delivery.status == DeliveryStatus::Delivered, isFailed = delivery.status == DeliveryStatus::Failed;
        rider.delivered += isDelivered;
        rider.failed += isFailed;
        // Whatever has a rider but no outcome yet counts as out.
        rider.out += !isDelivered && !isFailed;
        // A failed trip was ridden too, so its distance counts, also towards the pay by km. Its
        // times don't.
        rider.km += isDelivered || isFailed ? delivery.km.value_or(0) : 0;
        if (isDelivered)
            rider.addTimes(delivery.times);
    }
    for (const RiderDuty &duty : input.duties) {
        for (const DutyHandover &handover : duty.history) {
            // Handovers go by the day on which the cash was handed over, which needn't be the day
            // of the deliveries. Without such a time they are left out.
            if (handover.handedAt < 1 || !input.range.contains(dayOf(handover.handedAt)))
                continue;
            Sums &rider = riders.of(duty.uid, duty.name);
            ++rider.handovers;
            rider.expected += handover.expected;
            rider.counted += handover.counted;
        }
    }

    Sums total{.name = QStringLiteral("Total")};
    for (const Sums &rider : riders.all()) {
        // The total adds up unrounded sums. Two riders with 1.04 km show 1.0 each, but the total
        // shows 2.1.
        total.add(rider);
        if (!rider.isEmpty())
            report.riders << rider.figures(input.settings);
    }
    report.total = total.figures(input.settings);
    // The minus puts most deliveries first; equal riders stand by name.
    std::ranges::sort(report.riders, {}, [](const RiderFigures &rider) { return std::pair(-rider.delivered, rider.name.toLower()); });
    addBills(report, input);

    // A web order that became a delivery was received and accepted. With 3 of those and 2 other
    // orders, one rejected and one undecided, 5 are received, 3 accepted and 1 rejected.
    report.webReceived = report.webAccepted = fromWeb;
    for (const WebDeliveryOrder &order : input.webOrders) {
        if (billedOrders.contains(order.id) || !input.range.contains(dayOf(order.createdAt)))
            continue;
        ++report.webReceived;
        report.webAccepted += order.state == WebOrderState::Accepted;
        report.webRejected += order.state == WebOrderState::Rejected;
    }
    const QDate yesterday = dayDate(businessDay(input.now, input.dayStartMinutes)).addDays(-1);
    const auto isBare = [&](const Bill &bill) {
        // A bill from before yesterday that has no delivery record shows that rider detail for its
        // day is gone, which the report then has to say.
        return isOwnDelivery(bill, input) && dayDate(int(bill.businessDay)) < yesterday && std::ranges::find(input.deliveries, bill.id, &Delivery::id) == input.deliveries.end();
    };
    report.olderDays = std::ranges::any_of(input.bills, isBare);
    return report;
}

DeliveryReport deliveryReportNow(Tx &tx, const Restaurant &restaurant, DayRange range)
{
    // Just the bills are loaded by range. Deliveries, handovers and web orders come whole, and
    // deliveryReport picks those of the range by their own days.
    return deliveryReport({
        .range = range,
        .now = tx.clock().now(),
        .dayStartMinutes = restaurant.dayStartMinutes(),
        .settings = DeliverySettings::of(restaurant),
        .bills = billsOfDays(tx, restaurant.id, range.from, range.to),
        .deliveries = deliveriesNow(tx, restaurant.id).all(),
        .duties = dutiesNow(tx, restaurant.id),
        .webOrders = webOrdersNow(tx, restaurant.id),
        .accounts = allRecords<MoneyAccount>(tx, restaurant.id),
    });
}

QString deliveryMinutesText(std::optional<int> minutes)
{
    return minutes ? QStringLiteral("%1 min").arg(*minutes) : QStringLiteral("–");
}

QString olderDeliveryDaysText()
{
    return QStringLiteral("Rider detail is kept for 2 days; older days show delivery bills and charges only.");
}

QList<XlsxSheet> deliveryReportSheets(const DeliveryReport &report, const QString &title, const QString &subtitle, const QString &footer)
{
    const RiderFigures &total = report.total;
    XlsxSheet summary{.name = "Summary", .columns = {"Figure", "Value"}, .title = title, .subtitle = subtitle, .footer = footer};
    const auto add = [&summary](const char *figure, XlsxCell value) { summary.add({QString::fromUtf8(figure), std::move(value)}); };
    add("Delivered", qint64(total.delivered));
    add("Not delivered", qint64(total.failed));
    add("Out now", qint64(total.out));
    add("Waiting for a rider", qint64(report.waiting));
    add("Avg picked up to delivered (min)", minutesCell(total.rideMinutes));
    add("Avg order to delivered (min)", minutesCell(total.totalMinutes));
    add("Approx. km", numberText(total.km));
    add("Collected at door", rupees(total.collected));
    add("Cash collected", rupees(total.cash));
    add("Short (-) / over at handovers", rupees(total.counted - total.expected));
    if (report.showsPay)
        add("Rider pay estimate", rupees(total.pay));
    add("Own-delivery bills", qint64(report.bills));
    add("Own-delivery sales", rupees(report.sales));
    add("Delivery charges", rupees(report.charges));
    add("Bills with a delivery charge", qint64(report.chargedBills));
    add("Website orders received", qint64(report.webReceived));
    add("Website orders accepted", qint64(report.webAccepted));
    add("Website orders rejected", qint64(report.webRejected));
    if (report.olderDays)
        add("Note", olderDeliveryDaysText());

    XlsxSheet riders{.name = "Riders",
                     .columns = {"Rider", "Delivered", "Not delivered", "Avg picked up to delivered (min)", "Avg order to delivered (min)", "Approx. km",
                                 "Collected at door", "Cash collected", "Cash handovers", "Short (-) / over"},
                     .title = title, .subtitle = subtitle,
                     .formats = {{3, XlsxFormat::Count}, {4, XlsxFormat::Count}, {5, XlsxFormat::General}},
                     .totals = riderRow(total, report.showsPay), .footer = footer};
    // This must follow the same flag as riderRow, or the cells and headings no longer line up.
    if (report.showsPay)
        riders.columns << QStringLiteral("Pay estimate");
    for (const RiderFigures &rider : report.riders)
        riders.add(riderRow(rider, report.showsPay));
    return {summary, riders};
}

QString deliveryReportFileName(const QString &restaurant, DayRange range)
{
    // Characters that Windows refuses in file names become spaces, and simplified() then closes
    // the gaps: "Tea/Coffee" turns into "Tea Coffee".
    static const QRegularExpression unsafe(QStringLiteral("[\\\\/:*?\"<>|]"));
    QString name = restaurant + " Own delivery " + QString::number(range.from) + (range.isDay() ? QString() : '-' + QString::number(range.to));
    return name.replace(unsafe, QStringLiteral(" ")).simplified() + ".xlsx";
}
