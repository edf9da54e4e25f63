#pragma once
// What a set of bills comes to. Every report, the close of the day and the shifts show these same figures.
#include "features/billing/bill_math.h"
#include "features/billing/bill_models.h"
#include <QHash>
#include <array>

struct ItemSales {
    QString name;                            // with the chosen options: "Dosa (Half)"
    double qty = 0;
    qint64 amount = 0;                       // before discounts of the whole bill
    bool operator==(const ItemSales &) const = default;
};

struct SalesSummary {
    qint64 bills = 0;                        // neither open nor cancelled: these count
    qint64 netSales = 0;
    qint64 subtotal = 0, tax = 0;            // tax: what came on top of the prices
    qint64 discounts = 0, charges = 0, roundOff = 0;
    QMap<QString, qint64> byAccount = {};    // without tips
    std::array<qint64, 24> byHour = {};      // of the clock on the wall
    QMap<OrderType, qint64> byOrderType = {};
    QList<ItemSales> items = {};             // the largest amount first
    qint64 voidedBills = 0, voidedValue = 0;
    qint64 unpaidBills = 0, unpaidValue = 0;
    qint64 gst = 0;                          // on top of the prices and inside them
    qint64 taxable = 0, exempt = 0;
    qint64 tips = 0, cashTips = 0;
    qint64 cashBeside = 0;                   // what edits have moved in the drawer beside the payments; below 0: it went out

    qint64 average() const;                  // of a bill
    QList<Payment> payments() const;         // what came in on each account, the largest first
    qint64 cash() const;                     // what the bills have left in the drawer
    bool operator==(const SalesSummary &) const = default;
};
SalesSummary summarize(const QList<Bill> &bills);

// The same bill by bill: a busy week's are too many to have them all in memory.
class SalesCount {
public:
    void add(const Bill &bill);
    SalesSummary summary() const;

private:
    SalesSummary m_sales;
    QHash<std::pair<QString, QString>, ItemSales> m_items;   // by name and options
};
void addBill(SalesSummary &sales, const Bill &bill);   // all of it but its items

inline bool counts(const Bill &bill) { return bill.status != BillStatus::Open && bill.status != BillStatus::Voided; }

int hourOf(qint64 seconds);                  // on the wall; a hundred times as fast as QDateTime, for thousands of bills

struct GstPart {
    double rate = 0;                         // percent
    qint64 tax = 0, taxable = 0;
    bool operator==(const GstPart &) const = default;
};
std::vector<GstPart> gstParts(const Bill &bill, const BillTotals &totals);   // the lowest rate first
