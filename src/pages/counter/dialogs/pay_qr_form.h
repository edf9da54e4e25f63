#pragma once
#include "core/by_id.h"
#include "features/account/account.h"
#include "features/data/money_models.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// A QR code that pays the restaurant an amount by UPI, or the way to set that up.
class PayQrForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(bool loading READ isLoading NOTIFY changed FINAL)
    Q_PROPERTY(QString amount READ amount CONSTANT FINAL)
    Q_PROPERTY(QString payee READ payee CONSTANT FINAL)
    Q_PROPERTY(QString upiId READ upiId NOTIFY changed FINAL)                // empty: there is none yet
    Q_PROPERTY(QString link READ link NOTIFY changed FINAL)
    Q_PROPERTY(bool canSetUp READ canSetUp CONSTANT FINAL)
public:
    PayQrForm(Restaurant restaurant, qint64 paise) : m_restaurant(std::move(restaurant)), m_paise(paise) {}
    bool isLoading() const { return !m_accounts || !m_accounts->isReady(); }
    QString amount() const;
    QString payee() const { return m_restaurant.name; }
    QString upiId() const;
    QString link() const;
    bool canSetUp() const { return m_restaurant.canManageSettings(); }
    Q_INVOKABLE void setUp() { emit answered(true); }

signals:
    void changed();

protected:
    void start() override;

private:
    void followRestaurant();                 // its UPI account may be set up meanwhile

    Restaurant m_restaurant;
    const qint64 m_paise;
    std::shared_ptr<Live<ById<MoneyAccount>>> m_accounts;
};
