#pragma once
// What the forms for the money of a customer and of a supplier have in common: a sum, the account that it goes through, a note, and
// that it is stored once.
#include "core/by_id.h"
#include "core/db/live.h"
#include "features/account/account.h"
#include "features/data/money_models.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class PartyMoneyForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made for a customer or a supplier.")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(QString intro READ intro CONSTANT FINAL)
    Q_PROPERTY(QString symbol READ symbol CONSTANT FINAL)
    Q_PROPERTY(QString saveLabel READ saveLabel CONSTANT FINAL)
    Q_PROPERTY(QString amount READ amount WRITE setAmount NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)            // about the amount
    Q_PROPERTY(QString accountLabel READ accountLabel CONSTANT FINAL)        // empty: no money moves
    Q_PROPERTY(QVariantList accounts READ accounts NOTIFY changed FINAL)     // {value, text}
    Q_PROPERTY(QString accountId MEMBER m_accountId NOTIFY changed FINAL)
    Q_PROPERTY(QString note MEMBER m_note NOTIFY changed FINAL)
    Q_PROPERTY(bool unsaved READ isUnsaved NOTIFY changed FINAL)
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)
public:
    PartyMoneyForm(const Restaurant &restaurant, const QString &amount) : m_restaurant(restaurant), m_first(amount), m_amount(amount) {}
    virtual QString title() const = 0;
    virtual QString intro() const = 0;
    virtual QString saveLabel() const = 0;
    virtual QString accountLabel() const = 0;
    QString symbol() const;
    QString amount() const { return m_amount; }
    virtual void setAmount(const QString &text);
    QVariantList accounts() const;
    virtual bool isUnsaved() const { return m_amount != m_first || !m_note.isEmpty(); }
    Q_INVOKABLE void save();

signals:
    void changed();

protected:
    void start() override;
    virtual QList<MoneyAccount> offered(const ById<MoneyAccount> &accounts) const = 0;
    virtual QString complaint() const { return {}; }         // what can be said before it is stored
    virtual Task<> store() = 0;                              // its coroutine must not need this object after a wait
    virtual QString done() const = 0;                        // "Payment recorded"

    const Restaurant m_restaurant;
    const QString m_first;
    QString m_amount, m_error, m_note, m_accountId = QStringLiteral("cash");

private:
    static Task<> record(QPointer<PartyMoneyForm> form);

    bool m_saving = false;
    std::shared_ptr<Live<ById<MoneyAccount>>> m_accounts;
};
