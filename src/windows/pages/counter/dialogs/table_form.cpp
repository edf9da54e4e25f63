/*
 * Lets a cashier pick a table from the live floor plan. The layout and the state of the tables
 * come as two separate values, so that a table that fills up renews the states without rebuilding
 * the sections.
 */
#include "windows/pages/counter/dialogs/table_form.h"
#include "core/widgets/qml_type.h"
#include "windows/pages/counter/dialogs/counter_dialogs.h"

Task<std::optional<QString>> askTable(const QObject *page, QString restaurantId)
{
    co_return co_await winAsk<QString>(page, "pages/counter/dialogs/TableDialog.qml", new TableForm(restaurantId));
}

void TableForm::start()
{
    m_floor = floorProvider(providers(), m_restaurantId);
    m_tables = tablesProvider(providers(), m_restaurantId);
    connect(m_floor.get(), &LiveBase::changed, this, &TableForm::floorChanged);
    // The states follow the floor too, because their texts hold seat counts and table names.
    connect(m_floor.get(), &LiveBase::changed, this, &TableForm::statesChanged);
    connect(m_tables.get(), &LiveBase::changed, this, &TableForm::statesChanged);
}

const Floor &TableForm::floor() const
{
    // A static, as the caller gets a reference to it while the floor has no value yet.
    static const Floor none;
    return m_floor->valueOr(none);
}

QVariantList TableForm::sections() const
{
    QVariantList sections;
    for (const FloorSection &section : floor().sortedSections()) {
        QVariantList tables;
        for (const DiningTable &table : floor().tablesIn(section.id))
            tables << QVariantMap{{"id", table.id}, {"name", table.name}};
        // A section without tables is left out, so no heading stands alone.
        if (!tables.isEmpty())
            sections << QVariantMap{{"name", section.name}, {"tables", tables}};
    }
    return sections;
}

QVariantMap TableForm::states() const
{
    static const TableStates allFree;
    const TableStates &now = m_tables->valueOr(allFree);
    QVariantMap states;
    for (const DiningTable &table : floor().tables) {
        const auto state = now.find(table.id);
        // No entry means a free table; an entry that is not a join counts as running.
        const auto *joined = state == now.end() ? nullptr : std::get_if<JoinedTable>(&*state);
        const bool running = state != now.end() && !joined;
        const QString free = table.seats ? QString::number(*table.seats) + " seats" : "Free";
        // A free table with 4 seats reads "4 seats", one without a seat count "Free", and one
        // joined to T2 "With T2".
        states[table.id] = QVariantMap{{"text", running ? "Running" : joined ? "With " + floor().nameOf(joined->to) : free},
                                       {"running", running},
                                       {"joined", joined != nullptr}};
    }
    return states;
}

TILLORA_QML_TYPE("Tillora.Windows", TableForm)
#include "moc_table_form.cpp"
