#pragma once
// One expense, new or known. That of a supplier's bill takes its purchase along.
#include "features/data/expense.h"
#include "features/data/money_models.h"
#include "features/purchases/purchase.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

struct ExpenseDraft {
    Q_GADGET
    Q_PROPERTY(QString amount MEMBER amount FINAL)
    Q_PROPERTY(QString category MEMBER category FINAL)
    Q_PROPERTY(QString accountId MEMBER accountId FINAL)
    Q_PROPERTY(int day MEMBER day FINAL)                     // on which it was paid: 20240531
    Q_PROPERTY(QString note MEMBER note FINAL)
public:
    QString amount, category, accountId = QStringLiteral("cash");
    int day = 0;
    QString note;
    bool operator==(const ExpenseDraft &) const = default;
};

class ExpenseForm : public FormOf<ExpenseDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString expenseId MEMBER m_expenseId FINAL)                   // empty: a new one
    Q_PROPERTY(QVariant categories READ categories NOTIFY changed FINAL)     // {value, text, icon}
    Q_PROPERTY(QVariant accounts READ accounts NOTIFY changed FINAL)         // {value, text}
    Q_PROPERTY(QString day READ day NOTIFY changed FINAL)                    // "Today"
    Q_PROPERTY(QString by READ by NOTIFY changed FINAL)                      // "Added by Ravi"
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)              // of the currency
public:
    using FormOf::FormOf;
    QVariantList categories() const;
    QVariantList accounts() const;
    QString day() const;
    QString by() const;
    QString symbol() const;
    Q_INVOKABLE void pickDay();

protected:
    void start() override;
    void update() override;
    bool maySave() override;
    Errors check() const override;
    Task<QVariant> store(ExpenseDraft draft) override;
    void stored(const QVariant &result) override;
    Confirmation removal() const override;
    Task<> erase() override;

private:
    static Task<> askDay(QPointer<ExpenseForm> self);
    QDate today() const;

    QString m_expenseId;
    std::optional<Expense> m_shown;          // as it was when its draft was filled
    Shown<QList<Expense>> m_expenses;
    Shown<QList<Purchase>> m_purchases;      // it may be what is owed for one of them
    Shown<ById<MoneyAccount>> m_accounts;
};
