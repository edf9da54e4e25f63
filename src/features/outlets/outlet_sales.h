#pragma once
// What each outlet took in a range of business days, as the server adds it up, and what all of them took together.
#include "features/reports/report_period.h"
#include "features/reports/sales_summary.h"

struct XlsxSheet;

struct OutletFigures {                       // of one outlet, or of several
    qint64 bills = 0, net = 0;
    qint64 cancelled = 0, cancelledAmount = 0;
    qint64 unpaid = 0, unpaidAmount = 0;
    qint64 expenses = 0;
    QList<std::pair<QString, qint64>> payments = {};     // by kind: "UPI"
    QList<std::pair<QString, qint64>> orderTypes = {};   // "Takeaway"
    std::array<qint64, 24> hours = {};
    QList<ItemSales> dishes = {};

    qint64 average() const;                  // of a bill
    void add(const OutletFigures &other);
    bool operator==(const OutletFigures &) const = default;
};

struct OutletSales {
    QString id, name = {};
    OutletFigures figures = {};
    QMap<int, qint64> days = {};             // what was taken on each
    qint64 sent = 0, received = 0, missing = 0, inTransit = 0;   // the value of stock that went between outlets
    std::optional<QString> error = {};       // why its figures couldn't be read
    QString symbol = {};                     // of its currency, where that isn't the one of the report: it is in no sum then

    static std::optional<OutletSales> fromJson(const Json &value);   // figures that make no sense are an error, too
    bool operator==(const OutletSales &) const = default;
};

// Of those with the report's currency. Dishes of the same name are one, the largest amount first.
OutletFigures chainTotals(const QList<OutletSales> &outlets);
QString outletsLeftOut(const QList<OutletSales> &outlets);   // "Spice Route Baner could not be read and is missing here."; empty: all are there

QString paymentKindOf(const QString &accountId, const Json *account);   // "Card payment"; `account`: a list, its kind comes second

QList<XlsxSheet> outletSheets(const QList<OutletSales> &outlets, DayRange range);
