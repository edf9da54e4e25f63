#pragma once
// How a period of own delivery went: what each rider brought and collected, and what the restaurant made of it.
#include "core/sheets/write_xlsx.h"
#include "features/billing/bill_models.h"
#include "features/delivery/rider_accounts.h"
#include "features/delivery/web_orders.h"
#include "features/orders/rider.h"
#include "features/reports/report_period.h"

struct Restaurant;

struct RiderFigures {
    QString name;
    int delivered = 0, failed = 0, out = 0;
    std::optional<int> rideMinutes = {}, totalMinutes = {};  // on average: on the road, and from the order to the door
    double km = 0;                                           // to 0.1
    qint64 collected = 0, cash = 0;                          // at the door, and how much of it in cash
    int handovers = 0;
    qint64 expected = 0, counted = 0, pay = 0;               // of the handovers; what the rider earned
    bool operator==(const RiderFigures &) const = default;
};

struct DeliveryReport {
    QList<RiderFigures> riders = {};                         // who delivered most first
    RiderFigures total = {};
    int waiting = 0;                                         // for a rider
    int bills = 0, chargedBills = 0;
    qint64 sales = 0, charges = 0;
    int webReceived = 0, webAccepted = 0, webRejected = 0;
    bool olderDays = false;                                  // of which only the bills are known
    bool showsPay = false;
    bool operator==(const DeliveryReport &) const = default;
};

struct DeliveryReportInput {
    DayRange range = {};
    QDateTime now = {};
    int dayStartMinutes = 240;
    DeliverySettings settings = {};
    QList<Bill> bills = {};
    QList<Delivery> deliveries = {};
    RiderDuties duties = {};
    QList<WebDeliveryOrder> webOrders = {};
    ById<MoneyAccount> accounts = {};
};
DeliveryReport deliveryReport(const DeliveryReportInput &input);
DeliveryReport deliveryReportNow(Tx &tx, const Restaurant &restaurant, DayRange range);

QString deliveryMinutesText(std::optional<int> minutes);     // "12 min", "–"
QString olderDeliveryDaysText();
QList<XlsxSheet> deliveryReportSheets(const DeliveryReport &report, const QString &title, const QString &subtitle, const QString &footer);
QString deliveryReportFileName(const QString &restaurant, DayRange range);
