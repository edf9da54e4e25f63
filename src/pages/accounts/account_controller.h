#pragma once
// One account: what it holds, what happened since the day began, and its entries, those that wait to be sent first. A phone groups them
// by the restaurant's day and says what each came to; a desktop by the calendar's.
#include "core/widgets/row_list.h"
#include "features/money/account_ledger.h"
#include "pages/forms/restaurant_page.h"
#include "pages/widgets/ledger_history.h"
#include <QtQml/qqmlregistration.h>

struct AccountBooks {                            // what the server has of an account, whose ledger is read from there
    qint64 entries = 0, balance = 0;
    bool operator==(const AccountBooks &) const = default;
};

class AccountController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString accountId MEMBER m_accountId FINAL)
    Q_PROPERTY(bool known READ isKnown NOTIFY changed FINAL)                 // whether there is such an account
    Q_PROPERTY(bool gone READ isGone NOTIFY changed FINAL)                   // there is none
    Q_PROPERTY(QString name READ name NOTIFY changed FINAL)
    Q_PROPERTY(QString icon READ icon NOTIFY changed FINAL)
    Q_PROPERTY(QString detail READ detail NOTIFY changed FINAL)
    Q_PROPERTY(QString balanceTitle READ balanceTitle NOTIFY changed FINAL)
    Q_PROPERTY(QString balance READ balance NOTIFY changed FINAL)
    Q_PROPERTY(bool owes READ owes NOTIFY changed FINAL)                     // less than nothing is there
    Q_PROPERTY(bool lends READ lends NOTIFY changed FINAL)                   // it is what customers owe
    Q_PROPERTY(bool canEdit READ canEdit NOTIFY changed FINAL)
    Q_PROPERTY(bool canRecord READ canRecord NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap today MEMBER m_today NOTIFY changed FINAL)        // {summary, came, went, share, cameLines, wentLines}; empty: it isn't known as a whole
    Q_PROPERTY(QVariantList filters READ filters CONSTANT FINAL)             // {value, text}
    Q_PROPERTY(int filter READ filter WRITE setFilter NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *entries READ entries CONSTANT FINAL)
    Q_PROPERTY(PagedHistory *history READ history CONSTANT FINAL)
    Q_PROPERTY(QString whyEmpty READ whyEmpty NOTIFY changed FINAL)          // empty while there are entries, or some may come
    Q_PROPERTY(bool canUndo READ canUndo NOTIFY changed FINAL)               // some of the entries, perhaps
public:
    explicit AccountController(QObject *parent = nullptr);
    bool isKnown() const { return m_account.has_value(); }
    bool isGone() const { return m_accounts.isReady() && !m_account; }
    QString name() const { return m_account ? m_account->name : QString(); }
    QString icon() const;
    QString detail() const;
    QString balanceTitle() const;
    QString balance() const;
    bool owes() const { return m_account && m_account->balance < 0; }
    bool lends() const { return isOfKind(AccountKind::Credit); }
    bool canEdit() const { return m_account && !m_account->isSystem() && can("accounts.admin"); }
    bool canRecord() const { return m_account && !lends() && can("accounts"); }
    QVariantList filters() const;
    int filter() const { return int(m_filter); }
    void setFilter(int filter);
    QAbstractItemModel *entries() { return &m_rows; }
    PagedHistory *history() { return &m_history; }
    QString whyEmpty() const;
    bool canUndo() const { return !m_rows.rows().empty() && can("accounts"); }

    Q_INVOKABLE void refresh() { m_history.readAll(); }
    Q_INVOKABLE void openEntry(const QString &id);           // one of the signals may follow
    Q_INVOKABLE bool canReverse(const QString &id) const;
    Q_INVOKABLE void reverse(const QString &id);             // after a question

signals:
    void billWanted(const QString &billId);
    void customerWanted(const QString &customerId);
    void expenseWanted(const QString &expenseId);            // empty: all of them, as this one can't be changed by itself

protected:
    void start() override;
    void update() override;

private:
    class History final : public LedgerHistory {
    public:
        explicit History(AccountController *page) : LedgerHistory(&RestaurantDataRepository::txns, page), m_page(page) {}
        bool isWholeSince(const QDateTime &moment) const { return error().isEmpty() && (!m_mayHaveOlder || (count() > 0 && oldest() < moment)); }
        bool hasEntries() const { return count() > 0; }
        std::optional<QDateTime> oldestTime() const { return count() > 0 ? std::optional(oldest()) : std::nullopt; }

    protected:
        bool isOurs(const MoneyTxn &entry) const override { return entry.amountFor(m_page->m_accountId) != 0; }
        std::optional<QDateTime> since() const override;

    private:
        AccountController *m_page;
    };
    bool isOfKind(AccountKind kind) const { return m_account && m_account->kind == kind; }
    int dayOf(qint64 at) const;                              // the restaurant's
    QDateTime dayStart() const;
    void reload(bool syncFirst);
    void showToday();
    void showEntries();
    static Task<> look(QPointer<AccountController> self, MoneyTxn entry);
    static Task<> openExpense(QPointer<AccountController> self, QString id);
    Task<> undo(const MoneyTxn &entry);

    QString m_accountId;
    bool m_isTouch = false;
    LedgerFilter m_filter = LedgerFilter::All;
    std::optional<MoneyAccount> m_account;
    QVariantMap m_today;
    Shown<ById<MoneyAccount>> m_accounts;
    Shown<QList<MoneyTxn>> m_pending;
    Shown<AccountBooks> m_booked;
    std::optional<AccountBooks> m_read;      // so they were when the entries were read last
    History m_history{this};
    RowList<StatementRow> m_rows;
};
