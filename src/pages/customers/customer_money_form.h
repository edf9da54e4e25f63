#pragma once
// Money of one customer: dues collected, an advance taken or paid back, or a balance put right.
#include "features/customers/customer_money.h"
#include "pages/widgets/party_money_form.h"

class CustomerMoneyForm : public PartyMoneyForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made for a customer.")
    Q_PROPERTY(QVariant directions READ directions CONSTANT FINAL)           // of a correction: {value, text}; else empty
    Q_PROPERTY(bool adds MEMBER m_adds NOTIFY changed FINAL)
public:
    CustomerMoneyForm(const Restaurant &restaurant, const Customer &customer, CustomerMoneyMode mode);
    QString title() const override { return customerMoneyTitle(m_mode, m_customer); }
    QString intro() const override { return customerMoneyIntro(m_mode, m_customer, symbol()); }
    QString saveLabel() const override;
    QString accountLabel() const override;
    QVariantList directions() const;

protected:
    QList<MoneyAccount> offered(const ById<MoneyAccount> &accounts) const override;
    QString complaint() const override;
    Task<> store() override;
    QString done() const override;

private:
    const Customer m_customer;
    const CustomerMoneyMode m_mode;
    bool m_adds = false;
};
