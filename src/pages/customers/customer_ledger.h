/*
 * Ties a customer's id to the history of their entries and to the row model that a view reads.
 * Subclasses steer it through virtual methods that choose which entries count, how many show and
 * whether reading happens at all. The nested History asks the page for its id and since() each
 * time instead of keeping copies, so a new id holds for it at once.
 */
#pragma once
// What the pages of one customer share: the entries of their account, those that wait to be sent first, and the look at one of them.
#include "core/by_id.h"
#include "core/widgets/row_list.h"
#include "features/data/customer.h"
#include "pages/forms/restaurant_page.h"
#include "pages/widgets/ledger_history.h"

// CustomerController, for one, caps the rows at 5 and loads only for those who may collect.
class CustomerLedger : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Its pages are.")
    Q_PROPERTY(QString customerId READ customerId WRITE setCustomerId NOTIFY changed FINAL)
    Q_PROPERTY(QString name READ name NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *entries READ entries CONSTANT FINAL)
    Q_PROPERTY(PagedHistory *history READ history CONSTANT FINAL)
public:
    explicit CustomerLedger(QObject *parent = nullptr);
    QString customerId() const { return m_customerId; }
    void setCustomerId(const QString &id);
    QString name() const { return customer() ? customer()->name : QString(); }
    QAbstractItemModel *entries() { return &m_rows; }
    PagedHistory *history() { return &m_history; }
    Q_INVOKABLE void openEntry(const QString &id);           // billWanted() may follow

signals:
    void billWanted(const QString &billId);

protected:
    void start() override;
    void update() override;
    virtual std::optional<QDateTime> since() const { return {}; }
    virtual bool shows(const MoneyTxn &entry) const;
    // The default is the largest number there is, so the cut in update() leaves the list whole.
    virtual qsizetype most() const { return std::numeric_limits<qsizetype>::max(); }    // of the server's entries that show
    virtual bool mayLoad() const { return true; }

    void reload(bool syncFirst);
    void reloadAll() { m_history.readAll(); }
    // A running read or an error counts as not empty, so the text for an empty account doesn't
    // show too early or in place of the error.
    bool isEmpty() const { return m_rows.rows().empty() && !m_history.isLoading() && m_history.error().isEmpty(); }     // and nothing comes
    bool hasOlder() const { return m_history.hasOlder(); }
    QString countedSince() const { return m_history.countedSince(); }
    static QString noEntriesYet() { return QStringLiteral("No entries yet. Bills paid with Credit, payments and top-ups show here."); }
    const Customer *customer() const;                        // nothing when there is none, or no more
    QDate today() const;
    QString symbol() const;                                  // of the currency
    QList<MoneyTxn> pendingEntries() const { return shown(m_history.waiting()); }
    // Not cut to most(); only update() does that, so the count here can be larger than what shows.
    QList<MoneyTxn> sentEntries() const { return shown(m_history.sent()); }
    QSet<QString> justReversed() const { return m_history.justReversed(); }
    QSet<QString> reversedIds() const { return m_history.reversed(); }

    Shown<ById<Customer>> m_customers;

private:
    class History final : public LedgerHistory {
    public:
        explicit History(CustomerLedger *page) : LedgerHistory(&RestaurantDataRepository::customerTxns, page), m_page(page) {}

    protected:
        // The followed lists are asked for by restaurant, so entries of other customers have to be
        // told apart here.
        bool isOurs(const MoneyTxn &entry) const override { return entry.customer == m_page->m_customerId; }
        std::optional<QDateTime> since() const override { return m_page->since(); }

    private:
        // A plain pointer will do, since the page owns this History as a member and outlives it.
        CustomerLedger *m_page;
    };
    QList<MoneyTxn> shown(QList<MoneyTxn> entries) const;
    static Task<> look(QPointer<CustomerLedger> self, MoneyTxn entry);

    QString m_customerId;
    bool m_isStarted = false;
    Shown<ById<MoneyAccount>> m_accounts;
    Shown<QList<MoneyTxn>> m_pending, m_others;
    Shown<qint64> m_lastTold;
    History m_history{this};
    RowList<StatementRow> m_rows;
};
