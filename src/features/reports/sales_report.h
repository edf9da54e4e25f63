#pragma once
// All that the pages of reports show of a period, from its bills as they are stored now.
#include "core/db/tx.h"
#include "features/billing/platform_fees.h"
#include "features/reports/breakdowns.h"
#include "features/reports/report_period.h"

struct ReportWish {
    QString restaurantId;
    ReportPeriod period = ReportPeriod::Today;
    int today = 0;
    bool withMargins = false;
    bool operator==(const ReportWish &) const = default;
};

// What other periods are compared with.
struct NetSales {
    qint64 bills = 0, amount = 0;

    qint64 average() const;
    bool operator==(const NetSales &) const = default;
};

struct SalesReport {
    ReportPeriod period = ReportPeriod::Today;
    DayRange range = {};
    QList<int> missing = {};                 // days whose bills aren't all on this device: the figures lack them
    QList<int> missingBefore = {};           // of the time that it is compared with
    SalesSummary sales = {};
    std::optional<NetSales> before = {};     // nothing as long as days of it are missing
    QList<DaySales> days = {};               // of a period longer than one
    QList<RateTotals> rates = {};
    QList<PlatformSummary> platforms = {};
    QList<StaffSales> staff = {};
    QList<CategorySales> categories = {};
    DishMargins margins = {};
    QList<Bill> tipped = {};                 // those with a tip that somebody gets, without their lines
};
SalesReport salesReport(Tx &tx, const ReportWish &wish);
std::optional<QList<Bill>> tippedBills(Tx &tx, const QString &restaurantId, DayRange range, int today);   // nothing while days of it are missing
