/*
 * Gives the pages about one customer's points a common base: the chosen customer, the live board,
 * the paged history and the rows for QML. Derived pages shape it through virtual methods:
 * loadsAtOnce() decides whether entries come without a call to load(), shows(), since() and
 * isFiltered() narrow them, and most() limits the rows. Left alone, these load at once and show
 * everything.
 */
#pragma once
// What the pages that show somebody's points share: what they have now, and the entries that explain it.
#include "core/by_id.h"
#include "core/widgets/row_list.h"
#include "features/data/customer.h"
#include "features/loyalty/loyalty_board.h"
#include "features/loyalty/points_history.h"
#include "pages/forms/restaurant_page.h"
#include "pages/widgets/paged_history.h"

// The heading is part of what is compared, so a row counts as changed when it stops being the
// first of its day.
struct PointsRow {
    Q_GADGET
    Q_PROPERTY(QString heading MEMBER heading FINAL)         // the day, above the first entry of it
    Q_PROPERTY(QVariantMap entry MEMBER entry FINAL)         // {title, detail, amount, sign, icon, reversed}; sign: -1 for points that came
public:
    // The id serves key() and is not a property, so QML doesn't get it.
    QString id, heading;
    QVariantMap entry;
    const QString &key() const { return id; }
    bool operator==(const PointsRow &) const = default;
};

class PointsLedger : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Its pages are.")
    Q_PROPERTY(QString customerId READ customerId WRITE setCustomerId NOTIFY changed FINAL)
    Q_PROPERTY(QString name READ name NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *entries READ entries CONSTANT FINAL)
    Q_PROPERTY(PagedHistory *history READ history CONSTANT FINAL)
    Q_PROPERTY(QString whyEmpty READ whyEmpty NOTIFY changed FINAL)          // empty while there are entries, or some may come
public:
    explicit PointsLedger(QObject *parent = nullptr);
    QString customerId() const { return m_customerId; }
    void setCustomerId(const QString &id);
    QString name() const { return customer().name; }
    QAbstractItemModel *entries() { return &m_rows; }
    PagedHistory *history() { return &m_history; }
    QString whyEmpty() const;
    Q_INVOKABLE void load();

protected:
    void start() override;
    void update() override;
    // With false, neither start() nor a new customer loads entries; they wait for load().
    virtual bool loadsAtOnce() const { return true; }
    virtual bool shows(const PointsEntry &) const { return true; }
    virtual std::optional<QDateTime> since() const { return {}; }
    // Has to be true whenever shows() may hide something, or whyEmpty() says that there are no
    // points yet.
    virtual bool isFiltered() const { return false; }
    // Limits the rows update() makes; shownEntries() and loaded() are not cut.
    virtual qsizetype most() const { return std::numeric_limits<qsizetype>::max(); }

    const Customer &customer() const;
    CustomerLoyalty loyalty() const;
    QDate today() const;
    QList<PointsEntry> shownEntries() const;
    bool isWanted() const { return m_wanted; }
    QString countedSince() const { return m_history.countedSince(); }
    // Counts what is loaded before shows() has its say.
    qsizetype loaded() const { return m_history.entries().size(); }

private:
    // Connects the history to its page. The plain pointer holds because the history is a member of
    // that page and goes with it.
    struct History : HistoryOf<PointsEntry> {
        explicit History(PointsLedger *page) : HistoryOf(page), m_page(page) {}
        // Not a coroutine itself: it returns the task of page(), so this object isn't used during
        // the wait.
        [[clang::coro_wrapper]] Task<QList<PointsEntry>> fetch(std::optional<PointsEntry> last) override;
        std::optional<QDateTime> since() const override { return m_page->since(); }
        PointsLedger *m_page;
    };
    static Task<QList<PointsEntry>> page(Providers &providers, QString restaurantId, QString customerId, std::optional<PointsEntry> last,
                                         std::shared_ptr<CustomerLoyalty> totals);

    QString m_customerId;
    Shown<ById<Customer>> m_customers;
    Shown<LoyaltyBoard> m_board;
    std::optional<qint64> m_figures;         // which of the server's the entries belong to
    bool m_wanted = false;                   // the entries
    // Shared with page(), which can still write to it when the ledger is gone.
    std::shared_ptr<CustomerLoyalty> m_totals = std::make_shared<CustomerLoyalty>();     // that came with them
    History m_history{this};
    RowList<PointsRow> m_rows{this};
};
