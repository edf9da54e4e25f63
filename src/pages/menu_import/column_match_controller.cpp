/*
 * Lets a person correct the guess of which table column holds which field. start unpacks the given
 * table and turns its guessed map round, from field to column into column to field. choose changes
 * that map, and columns, missing and readLabel are worked out from it and the table when asked.
 * chosen turns the map back for the caller.
 */
#include "pages/menu_import/column_match_controller.h"
#include "core/widgets/qml_type.h"
#include <algorithm>

void ColumnMatchController::start()
{
    m_table = m_given.value<ImportTable>();
    // Rows may differ in length, so the widest one sets the number of columns; shorter rows give
    // empty cells through value().
    for (const QStringList &row : m_table.rows)
        m_width = std::max(m_width, row.size());
    // A guessed column beyond the widest row is left out, as there would be nothing to show for
    // it.
    for (const auto [field, column] : m_table.columns.columns.asKeyValueRange())
        if (column < m_width)
            m_fields[column] = field;
    m_hasHeader = m_table.columns.hasHeader;
    emit changed();
}

QString ColumnMatchController::intro() const
{
    return "We couldn't tell which column is which in " + m_table.what + ". Pick the ones you have; leave the rest on Skip.";
}

QVariantList ColumnMatchController::columns() const
{
    QVariantList all;
    for (qsizetype column = 0; column < m_width; ++column) {
        const QString heading = m_hasHeader ? m_table.rows.value(0).value(column).trimmed() : QString();
        QStringList sample;
        // Takes the first three cells with text, so that blanks at the top of a column don't use
        // up the sample.
        for (qsizetype row = firstRow(); row < m_table.rows.size() && sample.size() < 3; ++row)
            if (const QString cell = m_table.rows[row].value(column).trimmed(); !cell.isEmpty())
                sample << cell;
        // Without a heading, column 0 is called "Column 1".
        all << QVariantMap{{"title", heading.isEmpty() ? "Column " + QString::number(column + 1) : heading},
                           {"sample", sample.join(QStringLiteral(", "))},
                           {"field", m_fields.contains(column) ? int(m_fields[column]) : -1}};
    }
    return all;
}

QVariantList ColumnMatchController::fields() const
{
    QVariantList all{QVariantMap{{"value", -1}, {"text", "Skip"}}};
    for (int field = 0; field < importFieldCount; ++field)
        all << QVariantMap{{"value", field}, {"text", importFieldLabel(ImportField(field))}};
    return all;
}

QString ColumnMatchController::missing() const
{
    const ColumnMap map = chosen();
    QStringList labels;
    if (!map.columns.contains(ImportField::Name))
        labels << importFieldLabel(ImportField::Name);
    // A column of sizes will do in place of one for the price.
    if (!map.columns.contains(ImportField::Price) && !map.columns.contains(ImportField::Sizes))
        labels << importFieldLabel(ImportField::Price);
    return labels.isEmpty() ? QString() : "Pick which column is the " + labels.join(QStringLiteral(" and the ")) + '.';
}

QString ColumnMatchController::readLabel() const
{
    const auto isFilled = [](const QStringList &row) { return std::ranges::any_of(row, [](const QString &cell) { return !cell.trimmed().isEmpty(); }); };
    // std::min keeps the start inside the table: with a header expected but no rows, begin() + 1
    // would lie past the end.
    const auto count = std::count_if(m_table.rows.begin() + std::min(firstRow(), m_table.rows.size()), m_table.rows.end(), isFilled);
    return "Read " + QString::number(count) + (count == 1 ? " row" : " rows");
}

void ColumnMatchController::choose(int column, int field)
{
    // Giving a field to column 2 takes it away from column 0. Skip comes as −1, which matches no
    // field here, and then clears only its own column.
    m_fields.removeIf([field](const auto &entry) { return int(entry.value()) == field; });     // one column each
    if (field < 0)
        m_fields.remove(column);
    else
        m_fields[column] = ImportField(field);
    emit changed();
}

ColumnMap ColumnMatchController::chosen() const
{
    ColumnMap map{.columns = {}, .hasHeader = m_hasHeader};
    // No entry overwrites another, since start and choose leave each field on one column at most.
    for (const auto [column, field] : m_fields.asKeyValueRange())
        map.columns[field] = column;
    return map;
}

TILLORA_QML_TYPE("Tillora.Pages", ColumnMatchController)
#include "moc_column_match_controller.cpp"
