#pragma once
// What is behind one entry of a customer's statement: its effect, its bill, who wrote it down, and the ways to go on from it.
#include "features/account/account.h"
#include "features/billing/bill_models.h"
#include "features/data/money_models.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class StatementEntryForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made for an entry.")
    Q_PROPERTY(QString title MEMBER m_title CONSTANT FINAL)
    Q_PROPERTY(QString icon READ icon CONSTANT FINAL)
    Q_PROPERTY(QString when READ when CONSTANT FINAL)                // "Today, 3:07 pm"
    Q_PROPERTY(QString tag READ tag CONSTANT FINAL)
    Q_PROPERTY(int sign READ sign CONSTANT FINAL)                    // 1: they owe more, -1: less; 0 also when it is reversed
    Q_PROPERTY(QString amount READ amount CONSTANT FINAL)
    Q_PROPERTY(QString effect READ effect CONSTANT FINAL)
    Q_PROPERTY(bool reversed MEMBER m_isReversed CONSTANT FINAL)
    Q_PROPERTY(QVariantList bill READ bill NOTIFY changed FINAL)     // these: {label, value, bold, copied}; empty when it isn't here
    Q_PROPERTY(QVariantList facts READ facts CONSTANT FINAL)
    Q_PROPERTY(QString hint READ hint CONSTANT FINAL)
    Q_PROPERTY(bool canReverse READ canReverse CONSTANT FINAL)
public:
    enum class Answer { OpenBill, Reverse };
    Q_ENUM(Answer)

    StatementEntryForm(const Restaurant &restaurant, MoneyTxn entry, QList<MoneyAccount> accounts, const QString &customer, bool isReversed);
    QString icon() const;
    QString when() const;
    QString tag() const;
    int sign() const;
    QString amount() const;
    QString effect() const;
    QVariantList bill() const;
    QVariantList facts() const;
    QString hint() const;
    bool canReverse() const;
    Q_INVOKABLE void openBill() { emit answered(QVariant::fromValue(Answer::OpenBill)); }
    Q_INVOKABLE void reverse() { emit answered(QVariant::fromValue(Answer::Reverse)); }

signals:
    void changed();

protected:
    void start() override;

private:
    bool isOfBill() const { return m_entry.type == TxnType::Sale || m_entry.type == TxnType::Refund; }
    QString amountOn(const QString &accountId, qint64 paise) const;  // "Cash ₹500"

    const Restaurant m_restaurant;
    const MoneyTxn m_entry;
    const QList<MoneyAccount> m_accounts;
    const QString m_customer, m_title, m_symbol;
    const bool m_isReversed;
    std::shared_ptr<Live<std::optional<Bill>>> m_bill;
};
