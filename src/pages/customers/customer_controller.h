#pragma once
// One customer: how to reach them, where they stand and what can be done about it, and what happened last on their account.
#include "pages/customers/customer_ledger.h"

class CustomerController : public CustomerLedger {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool known READ isKnown NOTIFY changed FINAL)                 // whether there is such a customer
    Q_PROPERTY(bool gone READ isGone NOTIFY changed FINAL)                   // there is none
    Q_PROPERTY(QString initials READ initials NOTIFY changed FINAL)
    Q_PROPERTY(QString contact READ contact NOTIFY changed FINAL)            // "98450 12345 · ananya@example.in"
    Q_PROPERTY(QString phoneOrEmail READ phoneOrEmail NOTIFY changed FINAL)
    Q_PROPERTY(bool archived READ isArchived NOTIFY changed FINAL)
    Q_PROPERTY(QVariant contacts READ contacts NOTIFY changed FINAL)         // ways to reach them: {value, text, icon}, for reach()
    Q_PROPERTY(QVariantMap balance READ balance NOTIFY changed FINAL)        // {title, amount, hint, sign, used, left, limit, over}; sign: 1 owes
    Q_PROPERTY(QVariant actions READ actions NOTIFY changed FINAL)           // with their money: {value, text, icon}, for act()
    Q_PROPERTY(QVariant details READ details NOTIFY changed FINAL)           // {icon, label, value, soon}
    Q_PROPERTY(QVariantMap place READ place NOTIFY changed FINAL)            // of deliveries: {title, detail, state}; state: 2 pinned, 1 a link, 0 nothing
    Q_PROPERTY(bool seesStatement READ seesStatement NOTIFY changed FINAL)
    Q_PROPERTY(bool hasMore READ hasMore NOTIFY changed FINAL)               // entries than show here
    Q_PROPERTY(QString whyEmpty READ whyEmpty NOTIFY changed FINAL)
public:
    using CustomerLedger::CustomerLedger;
    bool isKnown() const { return customer() != nullptr; }
    bool isGone() const { return m_customers.isReady() && !customer(); }
    QString initials() const;
    QString contact() const;
    QString phoneOrEmail() const;
    bool isArchived() const { return customer() && customer()->archived; }
    QVariantList contacts() const;
    QVariantMap balance() const;
    QVariantList actions() const;
    QVariantList details() const;
    QVariantMap place() const;
    bool seesStatement() const { return can("collect"); }
    bool hasMore() const;
    QString whyEmpty() const { return isEmpty() ? noEntriesYet() : QString(); }

    Q_INVOKABLE void refresh();
    Q_INVOKABLE void reach(const QString &way);
    Q_INVOKABLE void act(int mode);
    Q_INVOKABLE void askWhere();                             // sends a link by which they share their location
    Q_INVOKABLE void pickPlace();                            // on the map

protected:
    qsizetype most() const override { return 5; }
    bool mayLoad() const override { return seesStatement(); }

private:
    static Task<> syncAll(QPointer<CustomerController> self);
    static Task<> moveMoney(QPointer<CustomerController> self, int mode);
    static Task<> pin(QPointer<CustomerController> self);
};
