#pragma once
// A long history, the newest entry first, that the server gives page by page: a customer's statement or points, an account's ledger.
// A page's controller has one:
//
//     class Ledger : public HistoryOf<MoneyTxn> {
//         Task<QList<MoneyTxn>> fetch(std::optional<MoneyTxn> last) override;   // the newest, or those after the last one that is there
//         std::optional<QDateTime> since() const override;                      // as far back as the page shows entries
//     };
//
// It follows changed(), calls refresh() once it knows whose history it is, and fillBack() when another period is chosen.
#include "core/async/async.h"
#include <QDateTime>
#include <QObject>
#include <QPointer>
#include <QSet>
#include <QtQml/qqmlregistration.h>

class PagedHistory : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("A page's controller has one.")
    Q_PROPERTY(bool loading READ isLoading NOTIFY changed FINAL)
    Q_PROPERTY(QString error READ error NOTIFY changed FINAL)             // why the last page isn't there
    Q_PROPERTY(bool hasOlder READ hasOlder NOTIFY changed FINAL)          // there may be entries before those that are there
    Q_PROPERTY(QString countedSince READ countedSince NOTIFY changed FINAL)   // "Since 12 Dec 2026": older ones are missing in its sums
public:
    using QObject::QObject;
    bool isLoading() const { return m_loading; }
    QString error() const { return m_error; }
    bool hasOlder() const { return m_mayHaveOlder && count() > 0; }
    QString countedSince() const;

    Q_INVOKABLE void refresh();              // from the newest on. A load that runs may have begun too early: another one follows it
    void catchUp();                          // the same, but older entries stay, and with them the place of whoever reads there
    Q_INVOKABLE void loadOlder();
    Q_INVOKABLE void reached();              // somebody scrolls near the end
    Q_INVOKABLE void retry();                // the load that failed
    void fillBack();                         // older pages, until the period is covered
    void forget();                           // it now is of somebody else: whatever still comes is ignored

signals:
    void changed();

protected:
    virtual qsizetype fullPage() const { return 30; }         // so many entries mean that there may be more
    virtual qsizetype count() const = 0;
    virtual QDateTime oldest() const = 0;    // of the entries that are there
    virtual std::optional<QDateTime> since() const { return {}; }
    virtual void drop() = 0;
    virtual void load(bool fresh) = 0;

    int begin();                             // gives the number of the load
    bool isCurrent(int load) const { return load == m_load; }
    void end(const QString &error);

    bool m_mayHaveOlder = true, m_dropsOlder = false;         // with the next page of the newest

private:
    void start(bool fresh);
    bool isWhole() const;                    // as far back as it shows

    bool m_loading = false, m_again = false, m_isFresh = true;
    int m_load = 0;
    QString m_error;
};

template <class Entry>
class HistoryOf : public PagedHistory {
public:
    using PagedHistory::PagedHistory;
    const QList<Entry> &entries() const { return m_entries; }

protected:
    virtual Task<QList<Entry>> fetch(std::optional<Entry> last) = 0;     // its coroutine must not need this object after a wait

    qsizetype count() const final { return m_entries.size(); }
    QDateTime oldest() const final { return QDateTime::fromMSecsSinceEpoch(m_entries.last().at); }
    void drop() final { m_entries.clear(); }
    void load(bool fresh) final { ::launch("A history", run(this, fresh)); }

private:
    static Task<> run(QPointer<HistoryOf> self, bool fresh)
    {
        const int load = self->begin();
        const std::optional<Entry> last = fresh || self->m_entries.isEmpty() ? std::nullopt : std::optional(self->m_entries.last());
        QList<Entry> page;
        QString error;
        try {
            page = co_await self->fetch(last);
        } catch (...) {
            error = messageOf(std::current_exception());
        }
        if (!self || !self->isCurrent(load))
            co_return;
        if (error.isEmpty())
            self->take(std::move(page), !last);
        self->end(error);
    }

    // Several entries may have one time; a page that begins at it brings known ones again.
    void take(QList<Entry> page, bool isFirst)
    {
        const bool isFull = page.size() >= fullPage();
        const QList<Entry> older = isFirst && isFull && !m_dropsOlder ? after(page.last()) : QList<Entry>();
        if (isFirst) {
            m_entries.clear();
            m_dropsOlder = false;
        }
        QSet<QString> known;
        for (const Entry &entry : m_entries)
            known << entry.id;
        page.removeIf([&](const Entry &entry) { return known.contains(entry.id); });
        if (older.isEmpty())
            m_mayHaveOlder = isFull && !page.isEmpty();
        m_entries += page + older;
    }

    QList<Entry> after(const Entry &last) const              // none, unless it is there
    {
        const auto found = std::ranges::find(m_entries, last.id, &Entry::id);
        return found == m_entries.end() ? QList<Entry>() : QList<Entry>(found + 1, m_entries.end());
    }

    QList<Entry> m_entries;
};
