/*
 * Lays out the floor as sections with their tables and carries out changes to both.
 * FloorController rebuilds two levels of rows on update(), where each section row points to a
 * table list kept in m_rows. Its actions check the right and the id or possible problem first,
 * then ask in a dialog, then send a command through OrdersRepository::change(). The two forms
 * cover adding many tables and editing one: update() opens a draft from the floor, check() ties a
 * problem to a field, and store() sends the command.
 */
#include "pages/tables/floor_controller.h"
#include "core/widgets/qml_type.h"
#include "features/orders/orders_repository.h"
#include "features/tables/floor_commands.h"
#include "features/tables/running_tables.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/shell/user_interface.h"
#include "pages/widgets/choices.h"

namespace {

// Empty text and text that is no whole number both give no value: " 4 " is 4, while "4x" is
// nothing.
std::optional<qint64> numberIn(const QString &text)
{
    bool isNumber = false;
    const qint64 number = text.trimmed().toLongLong(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

QVariantList sectionChoices(const Floor &floor)
{
    QVariantList choices;
    for (const FloorSection &section : floor.sortedSections())
        choices << QVariantMap{{"value", section.id}, {"text", section.name}};
    return choices;
}

// Adds a plain "s" unless the count is 1, so 0 gives "0 tables"; it suits only words with a
// regular plural.
QString countText(qint64 count, const char *what)
{
    return QStringLiteral("%1 %2%3").arg(QString::number(count), QLatin1String(what), count == 1 ? QString() : QStringLiteral("s"));
}

}

void FloorController::start()
{
    followRestaurant();
    follow(m_floor, floorProvider(providers(), m_restaurantId));
    follow(m_tables, tablesProvider(providers(), m_restaurantId));
}

// Runs for changes of the layout and of the running orders alike, because a table's busy mark
// comes from m_tables and the rest from m_floor.
void FloorController::update()
{
    std::vector<LaidSectionRow> sections;
    for (const FloorSection &section : m_floor->shownSections()) {
        std::vector<LaidTableRow> tables;
        for (const DiningTable &table : m_floor->tablesIn(section.id))
            tables.push_back({.id = table.id, .name = table.name, .seats = int(table.seats.value_or(0)), .busy = m_tables->contains(table.id)});
        // Creates the list when the section is first seen and finds the same one again later. The
        // section row keeps its address, which std::map leaves in place when other sections are
        // added.
        RowList<LaidTableRow> &rows = m_rows[section.id];
        // The count has to be read here, since the next line moves the tables away.
        sections.push_back({.id = section.id, .name = section.name, .count = int(tables.size()), .tables = &rows});
        rows.show(std::move(tables));
    }
    m_sections.show(std::move(sections));
    emit changed();
}

QString FloorController::subtitle() const
{
    return isEmpty() ? QString() : countText(m_floor->sections.size(), "section") + " · " + countText(m_floor->tables.size(), "table");
}

QString FloorController::countOf(const QString &sectionId) const
{
    return tableCountText(m_floor->tablesIn(sectionId).size());
}

void FloorController::addSection()
{
    if (!may("floor", "change tables"))
        return;
    // Looked at before the name is asked for, so no one types a name for a section that cannot be
    // added.
    if (const auto problem = addSectionProblem(*m_floor))
        showToast(this, *problem, ToastKind::Error);
    else
        launch(add(this));
}

// What is needed after the dialog is fetched before it, because self may be null by then. A given
// name is sent even if the page has closed; only the toast depends on the page.
Task<> FloorController::add(QPointer<FloorController> self)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const QString restaurantId = self->m_restaurantId;
    const auto name = co_await askText(self, {.title = "New section", .label = "Name", .action = "Add",
                                              .suggestions = {"AC", "Non-AC", "Rooftop", "Ground floor", "First floor", "Garden", "Family", "Bar", "Private dining"},
                                              .asTyped = !self->providers().get<UserInterface>()->isTouch()});
    if (!name)
        co_return;
    // The :: picks the command; the plain name would find the method of this class.
    co_await orders->change(restaurantId, ::addSection, *name);
    if (self)
        showToast(self, "Section " + *name + " added", ToastKind::Success);
}

void FloorController::renameSection(const QString &id)
{
    // An unknown id ends this before the right is even asked for.
    if (const FloorSection *section = m_floor->sections.find(id); section && may("floor", "change tables"))
        launch(rename(this, *section));
}

// Works on a copy of the section, as the one found in m_floor may be replaced while the dialog is
// open.
Task<> FloorController::rename(QPointer<FloorController> self, FloorSection section)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const QString restaurantId = self->m_restaurantId;
    const auto name = co_await askText(self, {.title = "Rename section", .label = "Name", .initial = section.name, .asTyped = !self->providers().get<UserInterface>()->isTouch()});
    if (!name)
        co_return;
    co_await orders->change(restaurantId, ::renameSection, section.id, *name);
    if (self)
        showToast(self, "Renamed", ToastKind::Success);
}

void FloorController::deleteSection(const QString &id)
{
    const FloorSection *section = m_floor->sections.find(id);
    if (!section || !may("floor", "change tables"))
        return;
    // A section that cannot be deleted is refused at once, without the question in remove().
    if (const auto problem = deleteSectionProblem(*m_floor, id))
        showToast(this, *problem, ToastKind::Error);
    else
        launch(remove(this, *section));
}

Task<> FloorController::remove(QPointer<FloorController> self, FloorSection section)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const QString restaurantId = self->m_restaurantId;
    if (!co_await askToConfirm(self, {.title = "Delete " + section.name + "?", .message = "The section has no tables.", .confirmLabel = "Delete", .danger = true}))
        co_return;
    co_await orders->change(restaurantId, ::deleteSection, section.id);
    if (self)
        showToast(self, "Section deleted", ToastKind::Success);
}

// Fills the draft a single time, as soon as the floor has arrived and has a section. Later changes
// of the floor then leave alone what has been typed.
void NewTablesForm::update()
{
    if (!m_isFilled && m_floor.isReady() && !m_floor->sections.isEmpty()) {
        m_isFilled = true;
        const bool isThere = m_floor->sections.contains(m_sectionId);
        NewTablesDraft draft;
        // A section id that is empty or not on the floor falls back to the first in sorted order,
        // which exists because the list was found not to be empty.
        draft.sectionId = isThere ? m_sectionId : m_floor->sortedSections().first().id;
        draft.from = QString::number(nextTableNumber(*m_floor, draft.prefix));
        open(draft);
    }
    FormOf::update();
}

// The first number follows the prefix: a new prefix replaces whatever stood in "from" with the
// next number for it. That has to come after FormOf::write(), which puts the new prefix into the
// draft.
bool NewTablesForm::write(const QString &field, const QVariant &value)
{
    if (!FormOf::write(field, value))
        return false;
    if (field == u"prefix")
        m_draft.from = QString::number(nextTableNumber(*m_floor, m_draft.prefix.trimmed()));
    return true;
}

// The preview, the button's count, the check and the saved tables all use this one expansion, so
// they cannot disagree about the names.
QStringList NewTablesForm::names() const
{
    return bulkTableNames(m_draft.prefix, m_draft.from, m_draft.count);
}

QVariantList NewTablesForm::sections() const
{
    return sectionChoices(*m_floor);
}

QString NewTablesForm::preview() const
{
    return bulkPreview(names());
}

QString NewTablesForm::saveLabel() const
{
    const auto count = names().size();
    return count > 0 ? QStringLiteral("Add %1 table%2").arg(count).arg(count == 1 ? "" : "s") : QStringLiteral("Add tables");
}

NewTablesForm::Errors NewTablesForm::check() const
{
    const auto problem = addTablesProblem(*m_floor, {.names = names(), .sectionId = m_draft.sectionId, .seats = numberIn(m_draft.seats)});
    // The field is chosen by how the message begins: one starting with "Seats" goes to the seats,
    // the rest to the count. Rewording those messages can move the error to another field.
    return problem ? Errors{{problem->startsWith("Seats") ? "seats" : "count", *problem}} : Errors();
}

// The names are fixed before the wait, so the toast counts exactly what was sent. The guarded
// pointer is needed because the form may be gone by then.
Task<QVariant> NewTablesForm::store(NewTablesDraft draft)
{
    const QPointer<NewTablesForm> here(this);
    const NewTables tables{.names = names(), .sectionId = draft.sectionId, .seats = numberIn(draft.seats)};
    const auto orders = providers().get<OrdersRepository>();
    co_await orders->change(m_restaurantId, addTables, tables);
    if (here)
        showToast(here, countText(tables.names.size(), "table") + " added", ToastKind::Success);
    co_return true;
}

void TableEditForm::start()
{
    follow(m_tables, tablesProvider(providers(), m_restaurantId));
    follow(m_floor, floorProvider(providers(), m_restaurantId));
}

// Opens the stored values on each update. If the table is no longer on the floor nothing is
// opened, and seats that were not set become empty text and not "0".
void TableEditForm::update()
{
    if (const DiningTable *table = m_floor->tables.find(m_tableId))
        open({.name = table->name, .seats = table->seats ? QString::number(*table->seats) : QString(), .sectionId = table->sectionId});
    FormOf::update();
}

// Reads the section from m_opened and not from the draft, so the line stays put while another
// section is being picked.
QString TableEditForm::subtitle() const
{
    const FloorSection *section = m_floor->sections.find(m_opened.sectionId);
    QStringList parts;
    if (section)
        parts << section->name;
    if (m_tables->contains(m_tableId))
        parts << "Has a running order";
    return parts.join(QStringLiteral(" · "));
}

QVariantList TableEditForm::sections() const
{
    // With one section that already holds the table there is nothing to choose, and the list is
    // empty. If the table's section is not on the floor, even a single one is offered, so the
    // table can be moved there.
    return m_floor->sections.size() > 1 || !m_floor->sections.contains(m_opened.sectionId) ? sectionChoices(*m_floor) : QVariantList();
}

TableEditForm::Errors TableEditForm::check() const
{
    const auto problem = editTableProblem(*m_floor, {.id = m_tableId, .name = m_draft.name, .sectionId = m_draft.sectionId});
    // Whatever the problem is, it is shown at the name.
    return problem ? Errors{{"name", *problem}} : Errors();
}

Task<QVariant> TableEditForm::store(TableDraft draft)
{
    const auto orders = providers().get<OrdersRepository>();
    const TableEdit edit{.id = m_tableId, .name = draft.name, .sectionId = draft.sectionId, .seats = numberIn(draft.seats)};
    co_await orders->change(m_restaurantId, editTable, edit);
    co_return edit.id;
}

// A table with a running order is refused with a toast; its guests would otherwise lose the table
// their order is on.
bool TableEditForm::mayRemove()
{
    const bool hasGuests = m_tables->contains(m_tableId);
    if (hasGuests)
        showToast(this, "Bill or move this table's order first.", ToastKind::Error);
    return !hasGuests;
}

Confirmation TableEditForm::removal() const
{
    // Names the table as it was opened, so a new name typed but not saved does not appear in the
    // question.
    return {.title = "Delete " + m_opened.name + "?", .message = "Printed QR codes for this table will stop working.", .confirmLabel = "Delete", .danger = true};
}

Task<> TableEditForm::erase()
{
    const auto orders = providers().get<OrdersRepository>();
    co_await orders->change(m_restaurantId, deleteTable, m_tableId);
}

TILLORA_QML_TYPE("Tillora.Pages", FloorController)
TILLORA_QML_TYPE("Tillora.Pages", NewTablesForm)
TILLORA_QML_TYPE("Tillora.Pages", TableEditForm)
#include "moc_floor_controller.cpp"
