#pragma once
// The sales of a set of bills, cut along one side each. Open and cancelled bills don't count.
#include "features/reports/sales_summary.h"

struct InventoryItem;
struct Menu;
template <class Record>
class ById;

struct CustomerSales {
    QString id, name, phone;                 // no id: only typed on the bill
    qint64 bills = 0, spent = 0;
    qint64 firstBill = 0, lastBill = 0;      // seconds since 1970
    bool operator==(const CustomerSales &) const = default;
};
QList<CustomerSales> salesByCustomer(const QList<Bill> &bills);   // who spent most comes first

struct StaffSales {
    QString name;
    qint64 bills = 0, netSales = 0;
    double itemsSold = 0;
    bool operator==(const StaffSales &) const = default;
};
QList<StaffSales> salesByStaff(const QList<Bill> &bills);         // who sold most comes first
QString billOwnerName(const Bill &bill);                          // whose sale it is

struct RateTotals {
    double rate = 0;
    qint64 bills = 0, taxable = 0, tax = 0;
    bool operator==(const RateTotals &) const = default;
};
QList<RateTotals> gstByRate(const QList<Bill> &bills);            // the lowest rate first

struct CategorySales {
    QString id, name;
    double qty = 0;
    qint64 amount = 0;
    bool operator==(const CategorySales &) const = default;
};
QList<CategorySales> salesByCategory(const QList<Bill> &bills, const Menu &menu);   // the largest amount first

struct DaySales {
    int day = 0;
    qint64 bills = 0, netSales = 0, discounts = 0;
    qint64 taxable = 0;                      // with what has no tax
    qint64 gst = 0, voidedBills = 0;
    bool operator==(const DaySales &) const = default;
};
QList<DaySales> salesByDay(const QList<Bill> &bills);             // days without bills are left out

// What dishes earn over the ingredients that they take, at today's costs.
struct DishMargin {
    QString name;
    double qty = 0;
    qint64 sales = 0, cost = 0;              // without tax

    qint64 profit() const { return sales - cost; }
    double percent() const { return sales > 0 ? double(profit()) * 100 / double(sales) : 0; }
    bool operator==(const DishMargin &) const = default;
};
struct DishMargins {
    QList<DishMargin> dishes = {};           // the largest profit first
    qint64 uncosted = 0;                     // sales of dishes without a recipe
    bool operator==(const DishMargins &) const = default;
};
DishMargins dishMargins(const QList<Bill> &bills, const Menu &menu, const ById<InventoryItem> &stock);
std::optional<qint64> unitCost(const QString &dishId, const QStringList &optionIds, const Menu &menu, const ById<InventoryItem> &stock);
