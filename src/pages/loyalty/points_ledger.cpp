/*
 * Loads one customer's points entries, keeps them in step with the live board and turns them into
 * rows. load() marks the entries as wanted and refreshes the history, whose fetch() goes through
 * page() to loadPoints(); the totals that come along land in m_totals. A change in the history
 * leads to update(), which builds the rows anew and asks for a refresh when the board's n for this
 * customer has moved.
 */
#include "pages/loyalty/points_ledger.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"

TILLORA_QML_TYPE("Tillora.Pages", PointsLedger)

PointsLedger::PointsLedger(QObject *parent) : RestaurantPage(parent)
{
    connect(&m_history, &PagedHistory::changed, this, &PointsLedger::update);
}

void PointsLedger::start()
{
    followRestaurant();
    followMinutes();
    follow(m_customers, customersProvider(providers(), m_restaurantId));
    follow(m_board, loyaltyProvider(providers(), m_restaurantId));
    if (loadsAtOnce())
        load();
}

void PointsLedger::setCustomerId(const QString &id)
{
    // The id is kept even when this returns early: without a restaurant nothing can be loaded yet,
    // and start() does it later.
    if (std::exchange(m_customerId, id) == id || m_restaurantId.isEmpty())
        return;
    *m_totals = {};
    // Without old figures the next update() takes the new customer's n as its starting point, not
    // as a change that needs a refresh.
    m_figures.reset();
    m_wanted = false;
    m_history.forget();
    if (loadsAtOnce())
        load();
}

void PointsLedger::load()
{
    if (m_customerId.isEmpty())
        return;
    m_wanted = true;
    m_history.refresh();
}

Task<QList<PointsEntry>> PointsLedger::History::fetch(std::optional<PointsEntry> last)
{
    return page(m_page->providers(), m_page->m_restaurantId, m_page->m_customerId, last, m_page->m_totals);
}

// Takes the ids and the shared totals by value, so they stay alive in the coroutine while it
// waits, whatever becomes of the page.
Task<QList<PointsEntry>> PointsLedger::page(Providers &providers, QString restaurantId, QString customerId, std::optional<PointsEntry> last,
                                            std::shared_ptr<CustomerLoyalty> totals)
{
    const PointsPage page = co_await loadPoints(providers, restaurantId, customerId, last);
    *totals = page.totals;
    co_return page.entries;
}

const Customer &PointsLedger::customer() const
{
    // Static because a reference to it is returned; the name of an unknown customer is then that
    // of an empty record.
    static const Customer nobody;
    const Customer *found = m_customers->find(m_customerId);
    return found ? *found : nobody;
}

// The server's answer knows customers of whom this device hasn't heard yet.
CustomerLoyalty PointsLedger::loyalty() const
{
    // The board wins as soon as it has anything: with n 0 here and 3 in the answer the answer
    // counts, with n 1 here the board does.
    const CustomerLoyalty here = m_board->value(m_customerId);
    return here.n == 0 && m_totals->n > 0 ? *m_totals : here;
}

QDate PointsLedger::today() const
{
    return providers().get<Clock>()->now().date();
}

QList<PointsEntry> PointsLedger::shownEntries() const
{
    QList<PointsEntry> all = m_history.entries();
    all.removeIf([this](const PointsEntry &entry) { return !shows(entry); });
    return all;
}

void PointsLedger::update()
{
    if (m_board.isReady()) {
        const qint64 figures = m_board->value(m_customerId).n;
        // The first time there is nothing to compare with, so no refresh. Later, n going from 4 to
        // 5 asks for one if the entries are wanted; the 5 is already kept by then, so the update()
        // that follows doesn't ask again.
        if (std::exchange(m_figures, figures).value_or(figures) != figures && m_wanted)
            m_history.refresh();
    }
    std::vector<PointsRow> rows;
    QString last;
    // Filtered first and cut afterwards, so most() limits the rows that are shown, not the entries
    // looked at.
    for (const PointsEntry &entry : shownEntries().mid(0, most())) {
        const QString day = dayLabel(QDateTime::fromMSecsSinceEpoch(entry.at).date(), today());
        // Only the first of neighbouring entries with the same day gets the heading: days A, A, B
        // give A, nothing, B. The icon is picked by the kind as an index, so the four names must
        // keep the order of PointsKind.
        rows.push_back({.id = entry.id, .heading = day == last ? QString() : day,
                        .entry = {{"title", entry.title()}, {"detail", entry.detail(today())}, {"amount", signedPoints(entry.points)},
                                  {"sign", entry.points > 0 ? -1 : 0}, {"reversed", false},
                                  {"icon", std::array{"starred", "gift", "adjust", "receipt"}[size_t(entry.kind)]}}});
        last = day;
    }
    m_rows.show(std::move(rows));
    RestaurantPage::update();
}

QString PointsLedger::whyEmpty() const
{
    // Says nothing before load(), while loading or after an error, since the list being empty then
    // proves nothing.
    if (!m_wanted || !m_rows.rows().empty() || m_history.isLoading() || !m_history.error().isEmpty())
        return {};
    if (!isFiltered())
        return QStringLiteral("No points yet. Bills for this customer earn points once they are paid or put on credit.");
    return m_history.hasOlder() ? QStringLiteral("Nothing like this in what is loaded so far.") : QStringLiteral("Nothing matches these filters.");
}

#include "moc_points_ledger.cpp"
