#pragma once
// What stands behind one figure of a report: the bills that it is the sum of.
#include "core/db/tx.h"
#include "features/reports/breakdowns.h"
#include "features/reports/report_period.h"

enum class ReportMetric { Net, Bills, Average, Gst, Discount };
QString reportMetricLabel(ReportMetric metric);          // "Average bill"
std::optional<ReportMetric> reportMetricNamed(const QString &name);   // "average"

// A bill that counts, with what reports say of it.
struct BillFigures {
    QString id, number, order;               // order: its table, or else of what kind it is
    int day = 0;
    OrderType type = OrderType::Billing;
    BillStatus status = BillStatus::Paid;
    qint64 createdAt = 0;                    // seconds
    qint64 total = 0, gst = 0, discount = 0;
    double qty = 0;
    QList<std::pair<QString, qint64>> discounts = {};    // by what each is called
    qint64 byHand = 0;                       // of them, given by whoever made the bill
    QString owner, billedBy = {};            // whose sale it is, and who that was

    static BillFigures of(const Bill &bill);
    qint64 valueOf(ReportMetric metric) const;
    bool operator==(const BillFigures &) const = default;
};

struct ReportDetail {
    SalesSummary sales = {};
    QList<BillFigures> bills = {};
    QList<RateTotals> rates = {};
    QList<StaffSales> staff = {};

    bool hasSeveralDays() const;
    QList<BillFigures> behind(ReportMetric metric) const;   // the latest first, or those that make most of it
};
ReportDetail detailOf(const QList<Bill> &bills);
ReportDetail reportDetail(Tx &tx, const QString &restaurantId, DayRange range);
