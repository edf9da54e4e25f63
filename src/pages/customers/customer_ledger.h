#pragma once
// What the pages of one customer share: the entries of their account, those that wait to be sent first, and the look at one of them.
#include "core/by_id.h"
#include "core/widgets/row_list.h"
#include "features/data/customer.h"
#include "features/data/money_models.h"
#include "pages/forms/restaurant_page.h"
#include "pages/widgets/paged_history.h"

class RestaurantDataRepository;

struct StatementRow {
    Q_GADGET
    Q_PROPERTY(QString entryId MEMBER id FINAL)
    Q_PROPERTY(QString heading MEMBER heading FINAL)         // "Today", "Not sent yet": above the first of them
    Q_PROPERTY(QVariantMap entry MEMBER entry FINAL)         // {title, detail, amount, sign, icon, reversed}; sign: 1 adds to the dues
public:
    QString id, heading;
    QVariantMap entry;
    const QString &key() const { return id; }
    bool operator==(const StatementRow &) const = default;
};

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
    virtual qsizetype most() const { return std::numeric_limits<qsizetype>::max(); }    // of the server's entries that show
    virtual bool mayLoad() const { return true; }

    void reload(bool syncFirst);
    bool isEmpty() const { return m_rows.rows().empty() && !m_history.isLoading() && m_history.error().isEmpty(); }     // and nothing comes
    bool hasOlder() const { return m_history.hasOlder(); }
    QString countedSince() const { return m_history.countedSince(); }
    static QString noEntriesYet() { return QStringLiteral("No entries yet. Bills paid with Credit, payments and top-ups show here."); }
    const Customer *customer() const;                        // nothing when there is none, or no more
    QDate today() const;
    QString symbol() const;                                  // of the currency
    QList<MoneyTxn> pendingEntries() const;                  // of this customer
    QList<MoneyTxn> sentEntries() const;
    bool noticeSent();                                       // whether some have just gone
    QSet<QString> justReversed() const;                      // the server doesn't know it yet, or has only heard
    QSet<QString> reversedIds() const;                       // with all others

    Shown<ById<Customer>> m_customers;

private:
    class History final : public HistoryOf<MoneyTxn> {
    public:
        explicit History(CustomerLedger *page) : HistoryOf(page), m_page(page) {}
        bool syncsFirst = false;

    protected:
        Task<QList<MoneyTxn>> fetch(std::optional<MoneyTxn> last) override;
        std::optional<QDateTime> since() const override { return m_page->since(); }

    private:
        CustomerLedger *m_page;
    };
    static Task<QList<MoneyTxn>> page(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, QString customerId,
                                      std::optional<MoneyTxn> last, bool syncFirst);
    static Task<> look(QPointer<CustomerLedger> self, MoneyTxn entry);

    QString m_customerId;
    bool m_isStarted = false;
    Shown<ById<MoneyAccount>> m_accounts;
    Shown<QList<MoneyTxn>> m_pending;
    QList<MoneyTxn> m_unsent, m_justSent;    // the latter until the server's entries are read again
    QSet<QString> m_reversed;                // while this page is open
    History m_history{this};
    RowList<StatementRow> m_rows;
};
