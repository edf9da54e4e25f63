#pragma once
// The restaurant's floor as it is now: who sits where, how far the kitchen is, and who waits for somebody.
#include "core/widgets/row_list.h"
#include "features/tables/bookings.h"
#include "features/tables/guest_orders.h"
#include "features/tables/table_progress.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>
#include <QVariant>

struct TableRow {
    Q_GADGET
    Q_PROPERTY(QVariantMap table MEMBER table FINAL)     // tableId, name, look, tone, amount, status, detail, short, since, joined, seats; ready, called …
public:
    QString id;
    QVariantMap table;
    const QString &key() const { return id; }
    bool operator==(const TableRow &) const = default;
};

struct FloorSectionRow {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString note MEMBER note FINAL)           // "14 tables · 8 running"
    Q_PROPERTY(QAbstractItemModel *tables MEMBER tables FINAL)
public:
    QString id, name, note;
    QAbstractItemModel *tables = nullptr;
    const QString &key() const { return id; }
    bool operator==(const FloorSectionRow &) const = default;
};

class TablesController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString subtitle READ subtitle NOTIFY changed FINAL)
    Q_PROPERTY(int filter READ filter WRITE setFilter NOTIFY changed FINAL)
    Q_PROPERTY(QVariant filters READ filters NOTIFY changed FINAL)           // {value, text, count}
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY changed FINAL)               // there are no tables at all
    Q_PROPERTY(bool canBill READ canBill NOTIFY changed FINAL)
    Q_PROPERTY(bool canManage READ canManage NOTIFY changed FINAL)
    Q_PROPERTY(int bookings READ bookings NOTIFY changed FINAL)              // that somebody should mind now
    Q_PROPERTY(int waitingOrders READ waitingOrders NOTIFY changed FINAL)    // sent by guests
    Q_PROPERTY(QString waiting READ waiting NOTIFY changed FINAL)            // them and who calls a waiter; empty: nobody
    Q_PROPERTY(QAbstractItemModel *sections READ sections CONSTANT FINAL)    // those with a table that passes the filter
public:
    enum Look { Free, Running, Billed, Closed };
    Q_ENUM(Look)
    using RestaurantPage::RestaurantPage;
    QString subtitle() const;
    int filter() const { return int(m_filter); }
    void setFilter(int filter);
    QVariantList filters() const;
    bool isEmpty() const { return m_shown.isEmpty(); }
    bool canBill() const { return m_isOpen && can("bill"); }
    bool canManage() const { return m_isOpen && can("floor"); }
    int bookings() const;
    int waitingOrders() const { return int(m_orders.size()); }
    QString waiting() const;
    QAbstractItemModel *sections() { return &m_sections; }

    Q_INVOKABLE void open(const QString &tableId);                           // an order begins there, or chosen() follows
    Q_INVOKABLE QVariantMap optionsOf(const QString &tableId) const;         // for who held it: title, detail, state, tone, open, service
    Q_INVOKABLE void setOutOfService(const QString &tableId, bool isOut);
    Q_INVOKABLE void review();                                               // the orders of guests

signals:
    void ordering(const QVariant &start);                                    // for the counter
    void chosen(const QString &tableId);                                     // one with guests

protected:
    void start() override;
    void update() override;

private:
    static Task<> changeService(QPointer<TablesController> self, DiningTable table, bool isOut);
    QVariantMap valuesOf(const DiningTable &table) const;
    bool isClosed(const DiningTable &table) const;
    void answerCall(const QString &tableId);

    bool m_isOpen = false, m_isTouch = false;
    TableFilter m_filter = TableFilter::All;
    Shown<Floor> m_floor;
    Shown<TableStates> m_tables;
    Shown<QList<QrOrder>> m_allOrders;
    Shown<WaiterCalls> m_calls;
    Shown<QList<Booking>> m_bookings;
    Floor m_shown;                                                           // with all who sit there
    QList<QrOrder> m_orders;
    QSet<QString> m_ordering;                                                // tables whose guests have sent one
    std::array<int, 4> m_counts{};
    std::map<QString, RowList<TableRow>> m_rows;                             // by section
    RowList<FloorSectionRow> m_sections;
};
