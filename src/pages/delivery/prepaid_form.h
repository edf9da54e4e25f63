#pragma once
// The money for a delivery by UPI, before the rider leaves: the customer scans or gets a link, and somebody here says that it came.
#include "features/account/account.h"
#include "features/billing/bill_models.h"
#include "features/data/money_models.h"
#include "features/delivery/deliveries.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

Task<> showPrepaid(const QObject *page, Restaurant restaurant, Bill bill);     // until it is closed, whatever happened in it

class PrepaidForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by showPrepaid().")
    Q_PROPERTY(QString amount READ amount NOTIFY changed FINAL)              // still to come, whoever records some of it meanwhile
    Q_PROPERTY(QString about READ about NOTIFY changed FINAL)                // "Bill SR-044 · Priya."
    Q_PROPERTY(QVariant accounts READ accounts NOTIFY changed FINAL)         // with a UPI ID: {value, text}
    Q_PROPERTY(QString account READ account WRITE pick NOTIFY changed FINAL)
    Q_PROPERTY(QString upiId READ upiId NOTIFY changed FINAL)
    Q_PROPERTY(QString link READ link NOTIFY changed FINAL)                  // that pays it; empty: none
    Q_PROPERTY(bool canConfirm READ canConfirm NOTIFY changed FINAL)
public:
    PrepaidForm(Restaurant restaurant, Bill bill) : m_restaurant(std::move(restaurant)), m_bill(std::move(bill)) {}
    QString amount() const;
    QString about() const;
    QVariantList accounts() const;
    QString account() const { return chosen().id; }
    void pick(const QString &accountId);
    QString upiId() const { return chosen().handle.value_or(QString()).trimmed(); }
    QString link() const;
    bool canConfirm() const { return !m_busy && !account().isEmpty() && due() > 0; }
    Q_INVOKABLE void send();
    Q_INVOKABLE void confirm();

signals:
    void changed();

protected:
    void start() override;

private:
    static Task<> record(QPointer<PrepaidForm> self, Payment payment);
    qint64 due() const;
    const Delivery *delivery() const;
    QList<MoneyAccount> usable() const;
    MoneyAccount chosen() const;

    const Restaurant m_restaurant;
    const Bill m_bill;
    std::shared_ptr<Live<ById<MoneyAccount>>> m_accounts;
    std::shared_ptr<Live<Deliveries>> m_deliveries;
    QString m_picked;
    bool m_busy = false;
};
