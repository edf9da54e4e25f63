#pragma once
// The entries of one customer, supplier or account as a page shows them, each once while it is sent or reversed: those that wait to be
// sent, those that have just gone, and the server's.
//
//     class Statement final : public LedgerHistory {
//         Statement(QObject *page) : LedgerHistory(&RestaurantDataRepository::supplierTxns, page) {}
//         bool isOurs(const MoneyTxn &entry) const override;
//     };
//
// The page calls notice() in its update(), before it shows the entries.
#include "features/data/money_models.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/widgets/paged_history.h"
#include <QVariantMap>
#include <functional>

struct StatementRow {
    Q_GADGET
    Q_PROPERTY(QString entryId MEMBER id FINAL)
    Q_PROPERTY(QString heading MEMBER heading FINAL)         // "Today", "Not sent yet": above the first of them
    Q_PROPERTY(QString sum MEMBER sum FINAL)                 // of all below that heading; may be empty
    Q_PROPERTY(QVariantMap entry MEMBER entry FINAL)         // {title, detail, amount, sign, icon, reversed}; sign: 1 adds to the dues
public:
    QString id, heading;
    QVariantMap entry;
    QString sum = {};
    const QString &key() const { return id; }
    bool operator==(const StatementRow &) const = default;
};

class LedgerHistory : public HistoryOf<MoneyTxn> {
public:
    using PageEnd = RestaurantDataRepository::PageEnd;
    using Pages = Task<QList<MoneyTxn>> (RestaurantDataRepository::*)(QString restaurantId, QString ofWhom, std::optional<PageEnd> after);
    LedgerHistory(Pages pages, QObject *page) : HistoryOf(page), m_pages(pages) {}

    // What is new. With `syncFirst` the server then has heard of all that was made here.
    void read(std::shared_ptr<RestaurantDataRepository> data, const QString &restaurantId, const QString &ofWhom, bool syncFirst);
    void readAll();                                          // … and what is there: somebody else may have reversed some of it
    void startAnew();                                        // it now is of somebody else

    // Those of everybody, as they are now, and when the server last told of the record (lastToldProvider). Gives whether some have gone to
    // the server, or others' may have: its entries are then to be read again. `others`: what they have told over the local network.
    bool notice(QList<MoneyTxn> pending, std::optional<qint64> lastTold = {}, const QList<MoneyTxn> &others = {});

    bool canReverse(const MoneyTxn &entry) const { return entry.canReverse() && !reversed().contains(entry.id); }
    // Once the person agrees, `command` adds the opposite of the entry. Whoever reads stays where they are.
    template <class Repository, class Command, class Who>
    static Task<> reverse(QPointer<LedgerHistory> self, MoneyTxn entry, QString message, std::shared_ptr<Repository> repository, Command command, Who who);

    QList<MoneyTxn> waiting() const;                         // to be sent
    QList<MoneyTxn> sent() const;
    std::optional<MoneyTxn> entryWith(const QString &id) const;
    QSet<QString> justReversed() const;                      // the server doesn't know it yet, or has only heard
    QSet<QString> reversed() const;                          // with all others

protected:
    virtual bool isOurs(const MoneyTxn &entry) const = 0;

private:
    static Task<bool> agrees(QPointer<LedgerHistory> self, QString message);
    void showReversed(const QString &id);
    Task<QList<MoneyTxn>> fetch(std::optional<MoneyTxn> last) final;
    static Task<QList<MoneyTxn>> page(std::shared_ptr<RestaurantDataRepository> data, Pages pages, QString restaurantId, QString ofWhom,
                                      std::optional<MoneyTxn> last, bool syncFirst);

    const Pages m_pages;
    std::shared_ptr<RestaurantDataRepository> m_data;
    QString m_restaurantId, m_ofWhom;
    bool m_syncsFirst = false;
    QList<MoneyTxn> m_pending, m_justSent;   // the latter until the server's entries are read again
    std::optional<qint64> m_lastTold;
    QSet<QString> m_reversed;                // while this page is open
};

template <class Repository, class Command, class Who>
Task<> LedgerHistory::reverse(QPointer<LedgerHistory> self, MoneyTxn entry, QString message, std::shared_ptr<Repository> repository, Command command, Who who)
{
    if (!co_await agrees(self, message) || !self)
        co_return;
    co_await repository->change(self->m_restaurantId, command, who, entry);
    if (self)
        self->showReversed(entry.id);
}

// The entries by day, after those that wait to be sent. `describe` gives the StatementRow::entry of each; its time is put before the detail.
std::vector<StatementRow> statementRows(const QList<MoneyTxn> &waiting, const QList<MoneyTxn> &sent, const QSet<QString> &reversed, QDate today,
                                        const std::function<QVariantMap(const MoneyTxn &)> &describe);
