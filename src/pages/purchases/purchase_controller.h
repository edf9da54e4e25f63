#pragma once
// One order or supplier's bill: how it stands, what is in it, and what can be done about it.
#include "features/data/money_models.h"
#include "features/purchases/purchase_commands.h"
#include "features/purchases/supplier_money.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

class PurchaseController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString purchaseKey MEMBER m_key WRITE setKey NOTIFY changed FINAL)
    Q_PROPERTY(bool known READ isKnown NOTIFY changed FINAL)
    Q_PROPERTY(bool gone READ isGone NOTIFY changed FINAL)                   // there is none, or no more
    Q_PROPERTY(bool busy MEMBER m_isBusy NOTIFY changed FINAL)
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)                // "Metro Wholesale"
    Q_PROPERTY(QString label READ label NOTIFY changed FINAL)                // "PO-18 · Metro Wholesale"
    Q_PROPERTY(QString initials READ initials NOTIFY changed FINAL)
    Q_PROPERTY(QString status READ status NOTIFY changed FINAL)
    Q_PROPERTY(QVariant lines READ lines NOTIFY changed FINAL)               // {name, quantity, unit, amount, detail, short, back}
    Q_PROPERTY(QString total READ total NOTIFY changed FINAL)                // empty: no prices
    Q_PROPERTY(QString note READ note NOTIFY changed FINAL)
    Q_PROPERTY(bool isOpen READ isOpen NOTIFY changed FINAL)                 // an order that hasn't come
    Q_PROPERTY(bool mayOrder READ mayOrder NOTIFY changed FINAL)             // edit, receive and cancel it
    Q_PROPERTY(bool canPay READ canPay NOTIFY changed FINAL)                 // a bill of before suppliers had accounts
    // Of a bill on its supplier's account; else empty: {text, value, detail, late, paid, supplier}
    Q_PROPERTY(QVariantMap due READ due NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap next READ next NOTIFY changed FINAL)              // the main thing to do: {value, text, icon}, for act(); or empty
    Q_PROPERTY(QVariant actions READ actions NOTIFY changed FINAL)           // the others
public:
    using RestaurantPage::RestaurantPage;
    void setKey(const QString &key);
    bool isKnown() const { return purchase() != nullptr; }
    bool isGone() const { return m_purchases.isReady() && !purchase(); }
    QString title() const;
    QString label() const;
    QString initials() const;
    QString status() const;
    QVariantList lines() const;
    QString total() const;
    QString note() const { return purchase() ? purchase()->note.value_or(QString()) : QString(); }
    bool isOpen() const { return purchase() && purchase()->isOpen(); }
    bool mayOrder() const { return isOpen() && can("stock"); }
    bool canPay() const { return purchase() && purchase()->legacyUnpaid() && can("expenses"); }
    QVariantMap due() const;
    QVariantMap next() const;
    QVariantList actions() const;

    Q_INVOKABLE void send();                                 // the order, to its supplier
    Q_INVOKABLE void askToCancel();                          // the order
    Q_INVOKABLE void pay();                                  // a bill of before suppliers had accounts
    Q_INVOKABLE void act(const QString &action);

signals:
    void formWanted(const QVariantMap &form);                // of a PurchaseForm
    void supplierWanted(const QString &supplierId);
    void done();                                             // it is over: its page may close

protected:
    void start() override;

private:
    const Purchase *purchase() const;
    std::optional<Supplier> supplier() const;
    SupplierDues dues() const;
    qint64 left() const;                                     // to pay on a supplier's account
    Buyer buyer() const;

    static Task<> sendOrder(QPointer<PurchaseController> self);
    static Task<> cancel(QPointer<PurchaseController> self, bool asks);
    static Task<> payBill(QPointer<PurchaseController> self);
    static Task<> moveMoney(QPointer<PurchaseController> self, SupplierMoneyMode mode);
    static Task<> returnStock(QPointer<PurchaseController> self);
    static Task<> changeAmount(QPointer<PurchaseController> self);
    static Task<> cancelBill(QPointer<PurchaseController> self);

    QString m_key;
    bool m_isBusy = false;
    Shown<QList<Purchase>> m_purchases;
    Shown<ById<Supplier>> m_suppliers;
    Shown<ById<MoneyAccount>> m_accounts;
};
