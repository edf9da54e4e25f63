#pragma once
// One customer, new or known. Only the name is needed. What the form answers with is {customerId, customer}.
#include "core/by_id.h"
#include "features/customers/customer_draft.h"
#include "features/loyalty/loyalty_board.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

class CustomerRecordForm : public FormOf<CustomerDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString customerId MEMBER m_customerId NOTIFY changed FINAL)  // empty: a new one
    Q_PROPERTY(QString firstText MEMBER m_firstText FINAL)                   // that a new one was searched by: their name or phone
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)              // of the currency
    Q_PROPERTY(QString birthday READ birthday NOTIFY changed FINAL)          // "12 Mar 1990"; empty: none
    Q_PROPERTY(QString anniversary READ anniversary NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap place READ place NOTIFY changed FINAL)            // what the typed location is: {state, text}, see CustomerController
    Q_PROPERTY(QVariant openings READ openings CONSTANT FINAL)               // {value, text}
    Q_PROPERTY(bool hasOpening READ hasOpening NOTIFY changed FINAL)
    Q_PROPERTY(bool canRemove READ canRemove NOTIFY changed FINAL)
public:
    using FormOf::FormOf;
    QString symbol() const;
    QString birthday() const { return labelOf(m_draft.birthday); }
    QString anniversary() const { return labelOf(m_draft.anniversary); }
    QVariantMap place() const;
    QVariantList openings() const;
    bool hasOpening() const { return m_customerId.isEmpty() && can("accounts"); }
    bool canRemove() const { return !m_customerId.isEmpty() && can("accounts"); }
    Q_INVOKABLE void pickDay(const QString &field);          // "birthday" or "anniversary"
    Q_INVOKABLE void pasteLink();
    Q_INVOKABLE void openMap();
    Q_INVOKABLE void pickPlace();

protected:
    void start() override;
    void update() override;
    Errors check() const override;
    Task<QVariant> store(CustomerDraft draft) override;
    void stored(const QVariant &result) override;
    bool mayRemove() override;
    Confirmation removal() const override;
    Task<> erase() override;

private:
    static QString labelOf(int code);
    static Task<> askDay(QPointer<CustomerRecordForm> self, QString field);
    static Task<> askMap(QPointer<CustomerRecordForm> self);
    static Task<QVariant> add(QPointer<CustomerRecordForm> self, QString restaurantId, Customer customer, qint64 opening);

    QString m_customerId, m_firstText;
    Shown<ById<Customer>> m_customers;
    std::shared_ptr<Live<LoyaltyBoard>> m_loyalty;
};
