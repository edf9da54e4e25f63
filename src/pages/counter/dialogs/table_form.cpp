/*
 * Shows the tables of a restaurant with their states and lets one be picked, or several to merge.
 * start() subscribes to the floor, the table states and the guests' QR orders; a change in any of
 * them runs follow(), which renews m_shown, drops choices that no longer hold and emits the
 * signals. sections(), states() and freeCounts() are worked out from m_shown and the live states,
 * so they need start() to have run.
 */
#include "pages/counter/dialogs/table_form.h"
#include "core/widgets/qml_type.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/user_interface.h"
#include <algorithm>

Task<std::optional<QString>> askTable(const QObject *page, QString restaurantId, TableQuestion question)
{
    co_return co_await askForm<QString>(page, "TableDialog", new TableForm(restaurantId, std::move(question), false));
}

Task<std::optional<QStringList>> askTables(const QObject *page, QString restaurantId, TableQuestion question)
{
    co_return co_await askForm<QStringList>(page, "TableDialog", new TableForm(restaurantId, std::move(question), true));
}

void TableForm::start()
{
    m_isTouch = providers().get<UserInterface>()->isTouch();
    m_floor = floorProvider(providers(), m_restaurantId);
    m_tables = tablesProvider(providers(), m_restaurantId);
    m_guestOrders = qrOrdersProvider(providers(), m_restaurantId);
    // All three are set before the first is listened to, as follow() and the getters read them
    // together.
    for (const LiveBase *shown : std::initializer_list<const LiveBase *>{m_floor.get(), m_tables.get(), m_guestOrders.get()})
        connect(shown, &LiveBase::changed, this, &TableForm::follow);
    follow();
}

const TableStates &TableForm::tables() const
{
    // A table without an entry is free, so until the states are loaded none looks taken. Static,
    // because a reference is returned.
    static const TableStates allFree;
    return m_tables->valueOr(allFree);
}

QList<DiningTable> TableForm::tablesIn(const FloorSection &section) const
{
    QList<DiningTable> tables = m_shown.tablesIn(section.id);
    tables.removeIf([this](const DiningTable &table) { return m_question.exclude.contains(table.id); });
    return tables;
}

// At the desktop a table that is out of service is picked as any other.
bool TableForm::isClosed(const DiningTable &table) const
{
    return m_isTouch && table.outOfService;
}

// A closed table is refused first, even for PickTables::Any. A free one then suits whatever is
// asked. Of those in use, Mergeable takes only a running one with neither bill nor parts, so a
// joined table is refused.
bool TableForm::allows(const DiningTable &table) const
{
    const auto state = tables().constFind(table.id);
    if (isClosed(table))
        return false;
    if (state == tables().constEnd() || m_question.pick == PickTables::Any)
        return true;
    const auto *running = std::get_if<RunningTable>(&*state);
    return m_question.pick == PickTables::Mergeable && running && !running->order.hasBill() && running->order.parts.isEmpty();
}

// One that was billed or split meanwhile can't be merged any more.
void TableForm::follow()
{
    // The new floor must be in place before the choices are checked, as they are looked up in it.
    // The old one is kept to see whether anything changed.
    const Floor before = std::exchange(m_shown, withGuests(m_floor->valueOr({}), tables()));
    m_chosen.removeIf([this](const QString &id) {
        const DiningTable *table = m_shown.tables.find(id);
        return !table || !allows(*table);
    });
    // The states are announced every time, the floor only if it differs or there is a failure to
    // show.
    if (!(m_shown == before) || !failure().isEmpty())
        emit floorChanged();
    emit statesChanged();
}

QVariantList TableForm::sections() const
{
    QVariantList sections;
    for (const FloorSection &section : m_shown.shownSections()) {
        QVariantList shown;
        for (const DiningTable &table : tablesIn(section))
            shown << QVariantMap{{"id", table.id}, {"name", table.name}};
        // A section whose tables are all excluded is left out.
        if (!shown.isEmpty())
            sections << QVariantMap{{"id", section.id}, {"name", section.name}, {"tables", shown}};
    }
    return sections;
}

QVariantMap TableForm::states() const
{
    QSet<QString> ordering;                  // somebody sits there, too, and hasn't been answered yet
    for (const QrOrder &order : stillWaiting(m_guestOrders->valueOr({}), providers().get<Clock>()->seconds()))
        ordering << order.tableNow(tables());
    QVariantMap states;
    for (const DiningTable &table : m_shown.tables) {
        const auto state = tables().constFind(table.id);
        const auto *joined = state == tables().constEnd() ? nullptr : std::get_if<JoinedTable>(&*state);
        QString text = table.seats ? QString::number(*table.seats) + " seats" : "Free";
        Look look = Free;
        // The first that fits wins, so a chosen table that is also running reads Selected. A QR
        // order changes only the text and the look stays Free. Whether a table can be picked is
        // told apart from its look, by allows().
        if (m_chosen.contains(table.id))
            std::tie(text, look) = std::pair("Selected", Chosen);
        else if (joined)
            std::tie(text, look) = std::pair("With " + m_shown.nameOf(joined->to), Joined);
        else if (state != tables().constEnd())
            std::tie(text, look) = std::pair("Running", Running);
        else if (isClosed(table))
            std::tie(text, look) = std::pair("Out of service", Closed);
        else if (ordering.contains(table.id))
            text = "QR order";
        states[table.id] = QVariantMap{{"text", text}, {"look", look}, {"allowed", allows(table)}};
    }
    return states;
}

QVariantMap TableForm::freeCounts() const
{
    QVariantMap counts;
    for (const FloorSection &section : m_shown.shownSections()) {
        const QList<DiningTable> all = tablesIn(section);
        // Excluded tables count in neither number: of five in service, with one excluded and one
        // running, 3 of 4 are free. A table with a waiting QR order still counts as free.
        const auto free = std::ranges::count_if(all, [this](const DiningTable &table) { return !tables().contains(table.id) && !isClosed(table); });
        counts[section.id] = QStringLiteral("%1 of %2 free").arg(free).arg(all.size());
    }
    return counts;
}

QString TableForm::confirmLabel() const
{
    if (!m_several)
        return {};
    const auto count = m_chosen.size();
    return count == 0 ? QStringLiteral("Pick tables") : QStringLiteral("Merge %1 table%2").arg(count).arg(count == 1 ? "" : "s");
}

void TableForm::remind()
{
    showToast(this, QStringLiteral("Pick a table to continue"));
}

void TableForm::pick(const QString &tableId)
{
    // A single table is the whole answer. Where several are wanted, a second pick takes the table
    // off again, and follow() then drops what isn't allowed and announces the new states.
    if (!m_several)
        return emit answered(tableId);
    if (!m_chosen.removeOne(tableId))
        m_chosen << tableId;
    follow();
}

TILLORA_QML_TYPE("Tillora.Pages", TableForm)
#include "moc_table_form.cpp"
