#pragma once
// What was ordered, what came, what is still to be paid, and from whom the restaurant buys. The desktop pays single bills of before
// suppliers had accounts; phones and tablets also pay what is owed on these accounts.
#include "core/widgets/row_list.h"
#include "features/data/inventory_item.h"
#include "features/purchases/suppliers.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

struct MoneyAccount;

struct PurchaseRow {
    Q_GADGET
    Q_PROPERTY(QString purchaseKey MEMBER id FINAL)
    Q_PROPERTY(QString title MEMBER title FINAL)
    Q_PROPERTY(QString initials READ initials FINAL)
    Q_PROPERTY(QString state MEMBER state FINAL)             // "Ordered"
    Q_PROPERTY(QString summary MEMBER summary FINAL)         // "Paneer 7.6 kg · Yoghurt 10 kg"
    Q_PROPERTY(QString date MEMBER date FINAL)
    Q_PROPERTY(QString bill MEMBER bill FINAL)               // its number
    Q_PROPERTY(QString total MEMBER total FINAL)
    Q_PROPERTY(QString items MEMBER items FINAL)             // "4 items"
    Q_PROPERTY(QString detail MEMBER detail FINAL)           // "PO-18 · 30 Dec · Bill MW/1043 · ₹6020 left"
    Q_PROPERTY(QString tag MEMBER tag FINAL)                 // "Overdue", "To pay", "Short"
    Q_PROPERTY(bool toPay MEMBER toPay FINAL)                // a bill of before suppliers had accounts
    Q_PROPERTY(bool owed MEMBER owed FINAL)                  // its tag is about money
public:
    QString id, title, state, summary, date, bill, total, items, detail, tag;
    bool toPay = false, owed = false;
    QString initials() const;
    const QString &key() const { return id; }
    bool operator==(const PurchaseRow &) const = default;
};

struct SupplierDuesRow {
    Q_GADGET
    Q_PROPERTY(QString supplierId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString initials READ initials FINAL)
    Q_PROPERTY(QString phone MEMBER phone FINAL)
    Q_PROPERTY(QString contact MEMBER contact FINAL)         // "98190 55231 · GSTIN 27ABCPK7788M1ZQ"
    Q_PROPERTY(QString terms MEMBER terms FINAL)             // "98190 55231 · Net 15 · 2 open bills"
    Q_PROPERTY(QString amount MEMBER amount FINAL)           // empty: nothing is owed
    Q_PROPERTY(QString under MEMBER under FINAL)             // "to pay", "advance"
    Q_PROPERTY(bool late MEMBER late FINAL)                  // a part of it is overdue
    Q_PROPERTY(bool ahead MEMBER ahead FINAL)                // they hold an advance
public:
    QString id, name, phone, contact, terms, amount, under;
    bool late = false, ahead = false;
    QString initials() const;
    const QString &key() const { return id; }
    bool operator==(const SupplierDuesRow &) const = default;
};

class PurchasesController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString view MEMBER m_view WRITE setView NOTIFY changed FINAL)        // "orders", "toPay", "received" or "suppliers"
    Q_PROPERTY(QAbstractItemModel *purchases READ purchases CONSTANT FINAL)          // of the view
    Q_PROPERTY(QAbstractItemModel *suppliers READ suppliers CONSTANT FINAL)          // all; in "toPay" those who are owed money, the latest first
    Q_PROPERTY(int orderCount MEMBER m_orderCount NOTIFY changed FINAL)
    Q_PROPERTY(int oldBillCount MEMBER m_oldBillCount NOTIFY changed FINAL)          // to be paid one by one
    Q_PROPERTY(int owedCount MEMBER m_owedCount NOTIFY changed FINAL)                // suppliers
    Q_PROPERTY(int supplierCount READ supplierCount NOTIFY changed FINAL)
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY changed FINAL)                       // no purchase in this view
    Q_PROPERTY(QString emptyTitle READ emptyTitle NOTIFY changed FINAL)
    Q_PROPERTY(QString whyEmpty READ whyEmpty NOTIFY changed FINAL)
    Q_PROPERTY(QString whyNobody READ whyNobody NOTIFY changed FINAL)                // no supplier is there
    Q_PROPERTY(QString oldBills READ oldBills NOTIFY changed FINAL)                  // what they come to
    Q_PROPERTY(QString owed READ owed NOTIFY changed FINAL)                          // to all suppliers; empty: nothing
    Q_PROPERTY(QString overdue READ overdue NOTIFY changed FINAL)                    // "₹6020 overdue"
    Q_PROPERTY(QString tdsDue READ tdsDue NOTIFY changed FINAL)                      // to be deposited; empty: nothing
    Q_PROPERTY(bool canDeposit READ canDeposit NOTIFY changed FINAL)
    Q_PROPERTY(bool canSetTds READ canSetTds NOTIFY changed FINAL)
    Q_PROPERTY(int lowCount READ lowCount NOTIFY changed FINAL)
    Q_PROPERTY(QString lowTitle READ lowTitle NOTIFY changed FINAL)                  // "4 items are low"; those on order are left out
    Q_PROPERTY(QString lowNames READ lowNames NOTIFY changed FINAL)
    Q_PROPERTY(QString orderLow READ orderLow NOTIFY changed FINAL)                  // "Order them"
public:
    using RestaurantPage::RestaurantPage;
    void setView(const QString &view);
    QAbstractItemModel *purchases() { return &m_purchaseRows; }
    QAbstractItemModel *suppliers() { return &m_supplierRows; }
    int supplierCount() const { return int(m_suppliers.size()); }
    bool isEmpty() const { return m_purchaseRows.rows().empty(); }
    QString emptyTitle() const;
    QString whyEmpty() const;
    QString whyNobody() const;
    QString oldBills() const { return money(m_oldBills); }
    QString owed() const { return m_owed > 0 ? money(m_owed) : QString(); }
    QString overdue() const { return m_overdue > 0 ? money(m_overdue) + " overdue" : QString(); }
    QString tdsDue() const;
    bool canDeposit() const { return can("accounts"); }
    bool canSetTds() const { return can("settings"); }
    int lowCount() const { return int(m_low.size()); }
    QString lowTitle() const;
    QString lowNames() const;
    QString orderLow() const { return m_low.size() == 1 ? QStringLiteral("Order it") : QStringLiteral("Order them"); }
    Q_INVOKABLE void reached();                              // somebody scrolls near the end: older purchases are shown, too
    Q_INVOKABLE void call(const QString &phone);

protected:
    void start() override;
    void update() override;

private:
    static constexpr size_t atOnce = 60;
    bool isInView(const Purchase &purchase) const;
    PurchaseRow rowOf(const Purchase &purchase, qint64 left, qint64 now) const;
    SupplierDuesRow rowOf(const SupplierWithDues &of, qint64 now) const;

    QString m_view = QStringLiteral("orders");
    Shown<QList<Purchase>> m_purchases;
    Shown<ById<Supplier>> m_storedSuppliers;
    Shown<ById<InventoryItem>> m_items;
    Shown<ById<MoneyAccount>> m_accounts;
    QList<SupplierWithDues> m_suppliers;
    QList<InventoryItem> m_low;
    bool m_isLowOrdered = false;             // something else is low, and on order already
    int m_orderCount = 0, m_oldBillCount = 0, m_owedCount = 0;
    qint64 m_oldBills = 0, m_owed = 0, m_overdue = 0;
    size_t m_most = atOnce;
    RowList<PurchaseRow> m_purchaseRows;
    RowList<SupplierDuesRow> m_supplierRows;
};
