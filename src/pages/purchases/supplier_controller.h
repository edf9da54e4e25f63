#pragma once
// The account of one supplier: what they are owed and since when, how it came to that, and what can be done about it.
#include "core/widgets/row_list.h"
#include "features/purchases/supplier_money.h"
#include "pages/forms/restaurant_page.h"
#include "pages/widgets/ledger_history.h"
#include <QtQml/qqmlregistration.h>

class SupplierController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString supplierId MEMBER m_supplierId NOTIFY changed FINAL)
    Q_PROPERTY(bool known READ isKnown NOTIFY changed FINAL)                 // whether there is such a supplier
    Q_PROPERTY(bool gone READ isGone NOTIFY changed FINAL)                   // there is none
    Q_PROPERTY(QString name READ name NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap balance READ balance NOTIFY changed FINAL)        // {text, value, detail, late, paid}
    Q_PROPERTY(QVariant ages READ ages NOTIFY changed FINAL)                 // of what is owed: {text, value, late}; empty: nothing is
    Q_PROPERTY(QVariant ways READ ways NOTIFY changed FINAL)                 // to go on: {value, text, icon}, for act()
    Q_PROPERTY(QVariant actions READ actions NOTIFY changed FINAL)           // that are rarer
    Q_PROPERTY(QVariant openBills READ openBills NOTIFY changed FINAL)       // {purchaseKey, text, detail, amount, late}; without a key it doesn't open
    Q_PROPERTY(QVariant bills READ bills NOTIFY changed FINAL)               // the last ones, in the same way
    Q_PROPERTY(int billCount READ billCount NOTIFY changed FINAL)            // of all
    Q_PROPERTY(QString details READ details NOTIFY changed FINAL)            // a line for each
    Q_PROPERTY(bool canEdit READ canEdit NOTIFY changed FINAL)
    Q_PROPERTY(bool seesMoney READ seesMoney NOTIFY changed FINAL)           // the statement, and can pay
    Q_PROPERTY(QString payLabel READ payLabel NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *entries READ entries CONSTANT FINAL)
    Q_PROPERTY(PagedHistory *history READ history CONSTANT FINAL)
    Q_PROPERTY(QString whyEmpty READ whyEmpty NOTIFY changed FINAL)
public:
    explicit SupplierController(QObject *parent = nullptr);
    bool isKnown() const { return supplier().has_value(); }
    bool isGone() const { return m_suppliers.isReady() && restaurant() && !supplier(); }
    QString name() const;
    QVariantMap balance() const;
    QVariantList ages() const;
    QVariantList ways() const;
    QVariantList actions() const;
    QVariantList openBills() const;
    QVariantList bills() const;
    int billCount() const { return int(received().size()); }
    QString details() const;
    bool canEdit() const { return can("stock"); }
    bool seesMoney() const { return can("expenses"); }
    QString payLabel() const;
    QAbstractItemModel *entries() { return &m_rows; }
    PagedHistory *history() { return &m_history; }
    QString whyEmpty() const;

    Q_INVOKABLE void act(const QString &action);             // also "pay"
    Q_INVOKABLE void openEntry(const QString &id);
    Q_INVOKABLE void refresh() { m_history.readAll(); }

signals:
    void orderWanted();                                      // a new one, from them

protected:
    void start() override;
    void update() override;

private:
    class History final : public LedgerHistory {
    public:
        explicit History(SupplierController *page) : LedgerHistory(&RestaurantDataRepository::supplierTxns, page), m_page(page) {}

    protected:
        bool isOurs(const MoneyTxn &entry) const override { return entry.supplierId == m_page->m_supplierId; }

    private:
        SupplierController *m_page;
    };
    std::optional<Supplier> supplier() const;
    SupplierDues dues() const;
    QList<Purchase> received() const;
    QString phone() const;                                   // its digits, when there are enough of them
    QVariantMap billRow(const Purchase &bill, const QString &detail, qint64 amount, bool late) const;
    void reload(bool syncFirst);
    static Task<> moveMoney(QPointer<SupplierController> self, SupplierMoneyMode mode);
    static Task<> look(QPointer<SupplierController> self, MoneyTxn entry);

    QString m_supplierId;
    bool m_hasRead = false;
    Shown<ById<Supplier>> m_suppliers;
    Shown<QList<Purchase>> m_purchases;
    Shown<ById<MoneyAccount>> m_accounts;
    Shown<QList<MoneyTxn>> m_pending, m_others;
    Shown<qint64> m_lastTold;
    History m_history{this};
    RowList<StatementRow> m_rows;
};
