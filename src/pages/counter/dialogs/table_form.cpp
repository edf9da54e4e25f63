#include "pages/counter/dialogs/table_form.h"
#include "core/widgets/qml_type.h"
#include "pages/counter/dialogs/counter_dialogs.h"

Task<std::optional<QString>> askTable(const QObject *page, QString restaurantId)
{
    co_return co_await askForm<QString>(page, "TableDialog", new TableForm(restaurantId));
}

void TableForm::start()
{
    m_floor = floorProvider(providers(), m_restaurantId);
    m_tables = tablesProvider(providers(), m_restaurantId);
    connect(m_floor.get(), &LiveBase::changed, this, &TableForm::floorChanged);
    connect(m_floor.get(), &LiveBase::changed, this, &TableForm::busyChanged);
    connect(m_tables.get(), &LiveBase::changed, this, &TableForm::busyChanged);
}

const Floor &TableForm::floor() const
{
    static const Floor none;
    return m_floor->valueOr(none);
}

QVariantList TableForm::sections() const
{
    QVariantList sections;
    for (const FloorSection &section : floor().sortedSections()) {
        QVariantList tables;
        for (const DiningTable &table : floor().tablesIn(section.id))
            tables << QVariantMap{{"id", table.id}, {"name", table.name}, {"free", table.seats ? QString::number(*table.seats) + " seats" : "Free"}};
        if (!tables.isEmpty())
            sections << QVariantMap{{"name", section.name}, {"tables", tables}};
    }
    return sections;
}

QVariantMap TableForm::busy() const
{
    static const TableStates allFree;
    const TableStates &states = m_tables->valueOr(allFree);
    QVariantMap busy;
    for (auto state = states.begin(); state != states.end(); ++state) {
        const auto *joined = std::get_if<JoinedTable>(&*state);
        busy[state.key()] = QVariantMap{{"text", joined ? "With " + floor().nameOf(joined->to) : "Running"}, {"joined", joined != nullptr}};
    }
    return busy;
}

TILLORA_QML_TYPE("Tillora.Pages", TableForm)
#include "moc_table_form.cpp"
