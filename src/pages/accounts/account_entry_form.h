#pragma once
// What is behind one entry of an account: how much, when and why, the bill that it is of, and where it can be changed.
#include "features/account/account.h"
#include "features/billing/bill_models.h"
#include "features/data/money_models.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class AccountEntryForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made for an entry.")
    Q_PROPERTY(QString title MEMBER m_title CONSTANT FINAL)
    Q_PROPERTY(QString icon READ icon CONSTANT FINAL)
    Q_PROPERTY(QString amount READ amount CONSTANT FINAL)            // "−₹500"
    Q_PROPERTY(bool came READ came CONSTANT FINAL)                   // into the account, and stays there
    Q_PROPERTY(bool reversed MEMBER m_isReversed CONSTANT FINAL)
    Q_PROPERTY(QString tag READ tag CONSTANT FINAL)
    Q_PROPERTY(QString when READ when CONSTANT FINAL)                // "Today, 3:07 pm"
    Q_PROPERTY(QVariantList facts READ facts NOTIFY changed FINAL)   // {text, value}
    Q_PROPERTY(QString hint READ hint CONSTANT FINAL)                // what a desktop says below them
    Q_PROPERTY(QString about READ about NOTIFY changed FINAL)        // what a phone says there: what the entry is and how it can change
    Q_PROPERTY(QVariant ways READ ways NOTIFY changed FINAL)         // on from here: {value, text, icon}, for go()
    Q_PROPERTY(bool canReverse READ canReverse CONSTANT FINAL)
public:
    enum class Answer { Bill, Customer, Expenses, Reverse };
    Q_ENUM(Answer)

    AccountEntryForm(const Restaurant &restaurant, MoneyTxn entry, const QString &accountId, ById<MoneyAccount> accounts, bool isReversed);
    QString icon() const;
    QString amount() const;
    bool came() const { return m_amount > 0 && !m_isReversed; }
    QString tag() const;
    QString when() const;
    QVariantList facts() const;
    QString hint() const;
    QString about() const;
    QVariantList ways() const;
    bool canReverse() const { return m_restaurant.canSeeAccounts() && m_entry.canReverse() && !m_isReversed; }
    Q_INVOKABLE void go(const QString &way);
    Q_INVOKABLE void reverse() { answer(Answer::Reverse); }

signals:
    void changed();

protected:
    void start() override;

private:
    void answer(Answer answer) { emit answered(QVariant::fromValue(answer)); }
    bool isOfBill() const;
    const std::optional<Bill> &bill() const;         // nothing when it isn't on this device
    QString billNumber() const;
    QString money(qint64 paise) const;

    const Restaurant m_restaurant;
    const MoneyTxn m_entry;
    const QString m_accountId;
    const ById<MoneyAccount> m_accounts;
    const QString m_title;
    const qint64 m_amount;
    const bool m_isReversed;
    std::shared_ptr<Live<std::optional<Bill>>> m_bill;
};
