#pragma once
// Money of one customer: dues collected, an advance taken or paid back, or a balance put right.
#include "features/account/account.h"
#include "features/customers/customer_money.h"
#include "features/data/money_models.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class CustomerMoneyForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made for a customer.")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(QString intro READ intro CONSTANT FINAL)
    Q_PROPERTY(QString symbol READ symbol CONSTANT FINAL)
    Q_PROPERTY(QString saveLabel READ saveLabel CONSTANT FINAL)
    Q_PROPERTY(QString amount MEMBER m_amount WRITE setAmount NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)            // about the amount
    Q_PROPERTY(QString note MEMBER m_note NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList directions READ directions CONSTANT FINAL)       // of a correction: {value, text}; else empty
    Q_PROPERTY(bool adds MEMBER m_adds NOTIFY changed FINAL)
    Q_PROPERTY(QString accountLabel READ accountLabel CONSTANT FINAL)        // empty: no money moves
    Q_PROPERTY(QVariantList accounts READ accounts NOTIFY changed FINAL)     // {value, text}
    Q_PROPERTY(QString accountId MEMBER m_accountId NOTIFY changed FINAL)
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)
public:
    CustomerMoneyForm(const Restaurant &restaurant, const Customer &customer, CustomerMoneyMode mode);
    QString title() const { return customerMoneyTitle(m_mode, m_customer); }
    QString intro() const { return customerMoneyIntro(m_mode, m_customer, symbol()); }
    QString symbol() const;
    QString saveLabel() const;
    void setAmount(const QString &text);
    QVariantList directions() const;
    QString accountLabel() const;
    QVariantList accounts() const;
    Q_INVOKABLE void save();

signals:
    void changed();

protected:
    void start() override;

private:
    static Task<> record(QPointer<CustomerMoneyForm> form, CustomerMoney money);

    const Restaurant m_restaurant;
    const Customer m_customer;
    const CustomerMoneyMode m_mode;
    QString m_amount, m_error, m_note, m_accountId = QStringLiteral("cash");
    bool m_adds = false, m_saving = false;
    std::shared_ptr<Live<ById<MoneyAccount>>> m_accounts;
};
