#pragma once
// What the restaurant spent, one business month at a time. Older months are fetched when somebody goes back to them.
#include "core/widgets/row_list.h"
#include "features/data/expense.h"
#include "features/data/money_models.h"
#include "features/money/expense_categories.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

struct ExpenseRow {
    Q_GADGET
    Q_PROPERTY(QString expenseId MEMBER id FINAL)
    Q_PROPERTY(QString day MEMBER day FINAL)                 // "Today", "7 Mar": those of one day stand together
    Q_PROPERTY(QString category MEMBER category FINAL)
    Q_PROPERTY(QString iconName MEMBER icon FINAL)
    Q_PROPERTY(QString detail MEMBER detail FINAL)           // "9:05 am · Ravi · not synced"
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(QString account MEMBER account FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)
    Q_PROPERTY(QString mark MEMBER mark FINAL)               // "Cancelled", "Edited"
    Q_PROPERTY(bool cancelled MEMBER cancelled FINAL)
    Q_PROPERTY(bool ofSupplier MEMBER ofSupplier FINAL)      // a bill on what is owed to them
public:
    QString id, day, category, icon, detail, note, account, amount, mark;
    bool cancelled = false, ofSupplier = false;
    const QString &key() const { return id; }
    bool operator==(const ExpenseRow &) const = default;
};

struct ExpenseDay {
    Q_GADGET
    Q_PROPERTY(QString day MEMBER day FINAL)
    Q_PROPERTY(QString sum MEMBER sum FINAL)                 // without the cancelled ones
    Q_PROPERTY(QVariantList expenses MEMBER expenses FINAL)  // ExpenseRow
public:
    QString day, sum = {};
    QVariantList expenses = {};
    const QString &key() const { return day; }
    bool operator==(const ExpenseDay &) const = default;
};

class ExpensesController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT FINAL)
    Q_PROPERTY(QVariantMap sums READ sums NOTIFY changed FINAL)                      // by day
    Q_PROPERTY(QAbstractItemModel *days READ days CONSTANT FINAL)                    // the same rows, those of a day in one
    Q_PROPERTY(QString month READ month NOTIFY changed FINAL)                        // "May 2024"
    Q_PROPERTY(bool canGoForth READ canGoForth NOTIFY changed FINAL)
    Q_PROPERTY(QString total READ total NOTIFY changed FINAL)                        // of what is shown, without the cancelled ones
    Q_PROPERTY(QString count READ count NOTIFY changed FINAL)                        // "8 expenses"
    Q_PROPERTY(QVariantList filters MEMBER m_filters NOTIFY changed FINAL)           // {value, text}; none while there is nothing to choose
    Q_PROPERTY(QString filter MEMBER m_filter WRITE setFilter NOTIFY changed FINAL)  // a category; empty: all
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY changed FINAL)
    Q_PROPERTY(QString whyEmpty READ whyEmpty CONSTANT FINAL)
    Q_PROPERTY(bool loading MEMBER m_loading NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)                    // why the month could not be fetched
    Q_PROPERTY(bool canManage READ canManage NOTIFY changed FINAL)                   // the categories
public:
    using RestaurantPage::RestaurantPage;
    QAbstractItemModel *rows() { return &m_rows; }
    QVariantMap sums() const;
    QAbstractItemModel *days() { return &m_days; }
    QString month() const;
    bool canGoForth() const { return m_month < m_thisMonth; }
    QString total() const { return money(m_total); }
    QString count() const;
    void setFilter(const QString &category);
    bool isEmpty() const { return m_isHere && m_expenses.isReady() && m_rows.rows().empty(); }
    QString whyEmpty() const;
    bool canManage() const { return can("accounts.admin"); }
    Q_INVOKABLE bool mayAdd() const { return may("expenses", "record expenses"); }   // or says who can
    Q_INVOKABLE void move(int months);
    Q_INVOKABLE void goTo(int month);                        // in which something was just stored; 0: nothing was
    Q_INVOKABLE void retry() { show(m_month); }
    Q_INVOKABLE void tellOfBill();                           // where phones change that of a supplier

protected:
    void start() override;
    void update() override;

private:
    void show(int month);
    static Task<> load(QPointer<ExpensesController> self, int month);
    QString accountName(const QString &id) const;
    ExpenseRow rowOf(const Expense &expense, const QString &day, const QList<ExpenseCategory> &categories) const;

    Shown<QList<Expense>> m_expenses;
    Shown<ById<MoneyAccount>> m_accounts;
    int m_month = 0, m_thisMonth = 0;        // 202405
    int m_visit = 0;                         // of a month: answers for an earlier one come too late
    QString m_filter, m_error;
    bool m_isHere = true, m_loading = false; // the month is on this device, or could not be fetched; it is under way
    qint64 m_total = 0;
    int m_count = 0;
    QVariantList m_filters;
    RowList<ExpenseRow> m_rows;
    RowList<ExpenseDay> m_days;
};
