/*
 * Declares two dialog forms that QML can bind to but not create: C++ makes them with copies of the
 * restaurant and of what is known about the customer. What is typed, the error and the saving
 * state share one changed signal, so a single emit refreshes them together. QML calls save(),
 * which passes a checked number on to a private coroutine.
 */
#pragma once
// Points given or taken by hand, and money for a customer's wallet. Both forms stay until it is stored.
#include "features/account/account.h"
#include "features/data/customer.h"
#include "features/data/money_models.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// The points are typed without a sign and stay text until save() reads them. A new text clears the
// error; a new reason or direction leaves it.
class AdjustPointsForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made for a customer.")
    Q_PROPERTY(QString held READ held CONSTANT FINAL)                        // "Has 120 now."
    Q_PROPERTY(bool takes MEMBER m_takes NOTIFY changed FINAL)
    Q_PROPERTY(QString points MEMBER m_points WRITE setPoints NOTIFY changed FINAL)
    Q_PROPERTY(QString reason MEMBER m_reason NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)            // about the points
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)
public:
    AdjustPointsForm(const Restaurant &restaurant, QString customerId, qint64 held)
        : m_restaurant(restaurant), m_customerId(std::move(customerId)), m_held(held) {}
    // Constant because m_held is what the customer had when the form was made; it does not follow
    // later changes.
    QString held() const { return QStringLiteral("Has %1 now.").arg(m_held); }
    void setPoints(const QString &text);
    Q_INVOKABLE void save();

signals:
    void changed();

private:
    // Static, with a QPointer for the form: a member would go on using `this` after the wait, when
    // the form may be gone.
    static Task<> store(QPointer<AdjustPointsForm> form, qint64 points);

    const Restaurant m_restaurant;
    const QString m_customerId;
    const qint64 m_held;
    bool m_takes = false, m_saving = false;
    QString m_points, m_reason, m_error;
};

// The intro and the symbol come from the const copies alone and are constant; help and accounts
// depend on what is typed, chosen or loaded.
class TopUpForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made for a customer.")
    Q_PROPERTY(QString intro READ intro CONSTANT FINAL)                      // of somebody who owes something
    Q_PROPERTY(QString symbol READ symbol CONSTANT FINAL)
    Q_PROPERTY(QString amount MEMBER m_amount WRITE setAmount NOTIFY changed FINAL)
    Q_PROPERTY(QString help READ help NOTIFY changed FINAL)                  // what becomes of the amount
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
    Q_PROPERTY(QVariant accounts READ accounts NOTIFY changed FINAL)         // value, text
    Q_PROPERTY(QString accountId MEMBER m_accountId NOTIFY changed FINAL)
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)
public:
    TopUpForm(const Restaurant &restaurant, const Customer &customer) : m_restaurant(restaurant), m_customer(customer) {}
    QString intro() const;
    QString symbol() const;
    QString help() const;
    void setAmount(const QString &text);
    QVariantList accounts() const;
    Q_INVOKABLE void save();

signals:
    void changed();

protected:
    void start() override;

private:
    static Task<> store(QPointer<TopUpForm> form, qint64 amount);

    const Restaurant m_restaurant;
    const Customer m_customer;
    // Starts with an account, so that save() has one to pass on even if nothing was chosen.
    QString m_amount, m_error, m_accountId = QStringLiteral("cash");
    bool m_saving = false;
    // Null until start(), which accounts() allows for.
    std::shared_ptr<Live<ById<MoneyAccount>>> m_accounts;
};
