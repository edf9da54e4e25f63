/*
 * Merges entries that wait here, those that have just gone and the server's pages, so that an
 * entry stays visible once while it moves from one list to the next. read() says whose history it
 * is and loads the newest page; notice() compares the waiting entries with those of its last call
 * to find which have gone. sent() and reversed() derive what is shown from these lists, and
 * statementRows() lays it out under headings.
 */
#include "pages/widgets/ledger_history.h"
#include "core/business_day.h"
#include "core/errors/errors.h"
#include "pages/dialogs/dialogs.h"
#include <QLocale>
#include <algorithm>

void LedgerHistory::read(std::shared_ptr<RestaurantDataRepository> data, const QString &restaurantId, const QString &ofWhom, bool syncFirst)
{
    m_data = std::move(data);
    m_restaurantId = restaurantId;
    m_ofWhom = ofWhom;
    // A sync that was asked for and hasn't begun yet must survive a later call with false.
    m_syncsFirst |= syncFirst;
    catchUp();
}

void LedgerHistory::readAll()
{
    if (!m_data)                             // nobody here may see it
        return;
    m_syncsFirst = true;
    refresh();
}

void LedgerHistory::startAnew()
{
    // m_pending may stay, because it holds everybody's entries and waiting() picks ours anew on
    // each call.
    m_reversed.clear();
    m_justSent.clear();
    m_lastTold.reset();
    forget();
}

Task<bool> LedgerHistory::agrees(QPointer<LedgerHistory> self, QString message)
{
    co_return co_await askToConfirm(self->parent(), {.title = "Reverse this entry?", .message = message, .confirmLabel = "Reverse", .danger = true, .interrupts = true});
}

void LedgerHistory::showReversed(const QString &id)
{
    showToast(parent(), QStringLiteral("Entry reversed"), ToastKind::Success);
    // Remembered here so that canReverse() refuses a second reversal before any page from the
    // server shows the first.
    m_reversed << id;
    m_syncsFirst = true;
    catchUp();
    emit changed();
}

Task<QList<MoneyTxn>> LedgerHistory::fetch(std::optional<MoneyTxn> last)
{
    // The flag is cleared as the load takes it; one raised during the wait thus counts for the
    // next load. page() gets all it needs by value, since this object may be gone after a wait.
    co_return co_await page(m_data, m_pages, m_restaurantId, m_ofWhom, last, std::exchange(m_syncsFirst, false));
}

Task<QList<MoneyTxn>> LedgerHistory::page(std::shared_ptr<RestaurantDataRepository> data, Pages pages, QString restaurantId, QString ofWhom,
                                          std::optional<MoneyTxn> last, bool syncFirst)
{
    try {
        if (syncFirst)
            co_await data->sync(restaurantId);
    } catch (const AppException &) {         // what the server has can still be read
    }
    co_return co_await ((*data).*pages)(restaurantId, ofWhom, last ? std::optional(PageEnd{last->at, last->id}) : std::nullopt);
}

bool LedgerHistory::notice(QList<MoneyTxn> pending, std::optional<qint64> lastTold, const QList<MoneyTxn> &others)
{
    // An entry that the loaded pages already hold is left out, so it counts as gone below instead
    // of waiting on.
    std::ranges::copy_if(others, std::back_inserter(pending), [this](const MoneyTxn &other) { return std::ranges::find(entries(), other.id, &MoneyTxn::id) == entries().end(); });
    // While a load runs or after one failed, the pages may still lack these entries, and clearing
    // them would make them vanish from the list. It happens before the newly gone ones are added,
    // which therefore last beyond this call.
    if (!isLoading() && error().isEmpty())
        m_justSent.clear();
    QList<MoneyTxn> gone = std::exchange(m_pending, pending);
    // If A and B waited before and only B does now, A is left here, provided it is ours.
    gone.removeIf([&](const MoneyTxn &entry) { return !isOurs(entry) || std::ranges::find(pending, entry.id, &MoneyTxn::id) != pending.end(); });
    m_justSent += gone;
    // The first time told is stored but isn't a change, as there is nothing to compare it with. A
    // call without a time leaves the stored one alone.
    const auto before = lastTold ? std::exchange(m_lastTold, lastTold) : std::nullopt;
    return !gone.isEmpty() || (before && before != lastTold);
}

QList<MoneyTxn> LedgerHistory::waiting() const
{
    QList<MoneyTxn> all = m_pending;
    all.removeIf([this](const MoneyTxn &entry) { return !isOurs(entry); });
    return all;
}

QList<MoneyTxn> LedgerHistory::sent() const
{
    QSet<QString> there;                     // the server may have one that waits, though its answer was lost
    for (const MoneyTxn &entry : m_pending)
        there << entry.id;
    QList<MoneyTxn> all;
    for (const QList<MoneyTxn> &some : {m_justSent, entries()})
        for (const MoneyTxn &entry : some)
            if (!there.contains(entry.id)) {
                // An id is taken once, and the just-sent list comes first, so its copy wins over
                // the server's.
                there << entry.id;
                all << entry;
            }
    return all;
}

std::optional<MoneyTxn> LedgerHistory::entryWith(const QString &id) const
{
    for (const QList<MoneyTxn> &some : {m_pending, m_justSent, entries()})
        if (const auto found = std::ranges::find(some, id, &MoneyTxn::id); found != some.end())
            return *found;
    return std::nullopt;
}

QSet<QString> LedgerHistory::justReversed() const
{
    // A reversal names its original in `ref`, which marks that one as reversed before the server's
    // own entry has `reversedBy`.
    QSet<QString> ids = m_reversed;
    for (const QList<MoneyTxn> &some : {m_pending, m_justSent})
        for (const MoneyTxn &entry : some)
            if (entry.type == TxnType::Reversal && entry.ref)
                ids << *entry.ref;
    return ids;
}

QSet<QString> LedgerHistory::reversed() const
{
    QSet<QString> ids = justReversed();
    for (const MoneyTxn &entry : entries())
        if (entry.reversedBy)
            ids << entry.id;
    return ids;
}

std::vector<StatementRow> statementRows(const QList<MoneyTxn> &waiting, const QList<MoneyTxn> &sent, const QSet<QString> &reversed, QDate today,
                                        const std::function<QVariantMap(const MoneyTxn &)> &describe)
{
    std::vector<StatementRow> rows;
    QString last;
    const auto add = [&](const MoneyTxn &entry, const QString &heading) {
        QVariantMap shown = describe(entry);
        QStringList detail{QLocale::c().toString(QDateTime::fromMSecsSinceEpoch(entry.at), QStringLiteral("h:mm ap")), shown["detail"].toString()};
        // Without this, an entry with no detail would end in a bare separator after its time.
        detail.removeAll(QString());
        shown["detail"] = detail.join(QStringLiteral(" · "));
        shown["reversed"] = reversed.contains(entry.id);
        // A heading appears only where it changes: two entries of today and one of yesterday give
        // "Today", an empty heading, then "Yesterday". Entries of one day must therefore be
        // adjacent.
        rows.push_back({.id = entry.id, .heading = heading == last ? QString() : heading, .entry = shown});
        last = heading;
    };
    for (const MoneyTxn &entry : waiting)
        add(entry, QStringLiteral("Not sent yet"));
    for (const MoneyTxn &entry : sent)
        add(entry, dayLabel(QDateTime::fromMSecsSinceEpoch(entry.at).date(), today));
    return rows;
}

#include "moc_ledger_history.cpp"
