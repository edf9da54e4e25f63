#pragma once
// The bills of a day, with what narrows them down, and the tables that still run.
#include "core/widgets/row_list.h"
#include "features/billing/bill_list.h"
#include "features/orders/day_bills.h"
#include "features/tables/floor.h"
#include "features/tables/run_order.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>
#include <set>

struct BillRow {
    Q_GADGET
    Q_PROPERTY(QString billId MEMBER billId FINAL)
    Q_PROPERTY(QString number MEMBER number FINAL)
    Q_PROPERTY(QString time MEMBER time FINAL)
    Q_PROPERTY(QString order MEMBER order FINAL)
    Q_PROPERTY(QString detail MEMBER detail FINAL)               // all of it in one short line
    Q_PROPERTY(QString status MEMBER status FINAL)
    Q_PROPERTY(QString total MEMBER total FINAL)
    Q_PROPERTY(int type MEMBER type FINAL)                       // an OrderType
    Q_PROPERTY(QString brand MEMBER brand FINAL)                 // the colour of the app that brought it
    Q_PROPERTY(int items MEMBER items FINAL)
    Q_PROPERTY(int tone MEMBER tone FINAL)
    Q_PROPERTY(bool unsent MEMBER unsent FINAL)
    Q_PROPERTY(bool cancelled MEMBER cancelled FINAL)
public:
    QString billId, number, time, order, detail, status, total, brand;
    int type = 0, items = 0, tone = 0;
    bool unsent = false, cancelled = false;
    const QString &key() const { return billId; }
    bool operator==(const BillRow &) const = default;
};

BillRow billRowOf(const Bill &bill, const QString &symbol, const QString &tokenPrefix);      // the currency's symbol

struct RunningRow {
    Q_GADGET
    Q_PROPERTY(QString tableId MEMBER tableId FINAL)
    Q_PROPERTY(QString initials MEMBER initials FINAL)
    Q_PROPERTY(QString title MEMBER title FINAL)
    Q_PROPERTY(QString detail MEMBER detail FINAL)
    Q_PROPERTY(QString due MEMBER due FINAL)
public:
    QString tableId, initials, title, detail, due;
    const QString &key() const { return tableId; }
    bool operator==(const RunningRow &) const = default;
};

class OrdersController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool running MEMBER m_running NOTIFY changed FINAL)             // the tables show, in place of the bills
    Q_PROPERTY(QString subtitle READ subtitle NOTIFY changed FINAL)
    Q_PROPERTY(QString runningLabel READ runningLabel NOTIFY changed FINAL)
    Q_PROPERTY(QString day READ day NOTIFY changed FINAL)                      // "Today · 84 bills · ₹312031"
    Q_PROPERTY(bool isToday READ isToday NOTIFY changed FINAL)
    Q_PROPERTY(bool loading READ isLoading NOTIFY changed FINAL)               // the cloud account is asked for the day
    Q_PROPERTY(QString search READ search WRITE setSearch NOTIFY changed FINAL)
    Q_PROPERTY(int filter READ filter WRITE setFilter NOTIFY changed FINAL)
    Q_PROPERTY(QVariant states READ states NOTIFY changed FINAL)               // filters: {value, text, count}; -1: nobody knows
    Q_PROPERTY(QVariant kinds READ kinds CONSTANT FINAL)
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY changed FINAL)
    Q_PROPERTY(QString emptyTitle READ emptyTitle NOTIFY changed FINAL)
    Q_PROPERTY(QString whyEmpty READ whyEmpty NOTIFY changed FINAL)
    Q_PROPERTY(QVariant examples READ examples NOTIFY changed FINAL)           // of what will stand in an empty list: {title, detail}
    Q_PROPERTY(QString shownBill MEMBER m_shownBill NOTIFY changed FINAL)      // beside the list; empty: none
    Q_PROPERTY(bool keepsBill READ keepsBill WRITE setKeepsBill NOTIFY changed FINAL)   // something is being done with that bill
    Q_PROPERTY(QAbstractItemModel *bills READ bills CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *tables READ tables CONSTANT FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QString subtitle() const;
    QString runningLabel() const;
    QString day() const;
    bool isToday() const { return m_day == m_today; }
    bool isLoading() const { return m_loading.contains(m_day); }
    QString search() const { return m_search; }
    void setSearch(const QString &text);
    int filter() const { return int(m_filter); }
    void setFilter(int filter);
    QVariantList states() const;
    QVariantList kinds() const;
    bool isEmpty() const { return m_bills.isReady() && m_rows.rows().empty() && !isLoading() && (*m_isWhole || m_failures.contains(m_day)); }
    QString emptyTitle() const { return *m_isWhole ? QStringLiteral("No bills") : QStringLiteral("This day could not be loaded."); }
    QString whyEmpty() const;
    QVariantList examples() const;
    bool keepsBill() const { return m_keepsBill; }
    void setKeepsBill(bool keeps);
    QAbstractItemModel *bills() { return &m_rows; }
    QAbstractItemModel *tables() { return &m_tableRows; }

    Q_INVOKABLE void go(int days);                                             // 0: to today
    Q_INVOKABLE void pickDay();
    Q_INVOKABLE void choose(const QString &billId);

protected:
    void start() override;
    void update() override;
    void fetch() override;

private:
    int todayNow() const;
    void openDay(int day);
    void followDay();
    void showBills();
    void showTables();
    void showChosen();
    QString sumText(int day) const;                                            // "84 bills", and below it what they come to
    static Task<> load(QPointer<OrdersController> page, int day);
    static Task<> askDay(QPointer<OrdersController> page);

    Shown<BillList> m_bills;
    Shown<bool> m_isWhole;                                                     // all bills of the day are here
    Shown<TableStates> m_tables;
    Shown<Floor> m_floor;
    Shown<QMap<int, BillSummary>> m_sums;                                      // of some days, while one is picked
    bool m_running = false, m_keepsBill = false;
    int m_today = 0, m_day = 0, m_followed = 0;
    std::set<int> m_loading;
    QMap<int, QString> m_failures;                                             // why a day could not be loaded
    QString m_search, m_chosen, m_shownBill;
    BillFilter m_filter = BillFilter::All;
    BillSummary m_summary;
    std::array<int, 4> m_counts{};
    std::vector<BillRow> m_all;                                                // of the day, in the order of its bills …
    BillList m_rowsOf;                                                         // … which are these
    QStringList m_look;                                                        // what else the rows follow from
    RowList<BillRow> m_rows;
    RowList<RunningRow> m_tableRows;
};
