/*
 * Turns changes of the layout into patches that are queued for the floor plan. A command reads the
 * present state in the caller's transaction, makes its checks, which throw before anything is
 * queued, and then queues one patch with a key for each section or table it touches. The functions
 * that return a problem hold checks without throwing, so a caller can ask them beforehand; the
 * commands ask them again, as the floor may have changed since. An entry in a patch replaces the
 * stored one, so edits start from a copy of the present entry.
 */
#include "features/tables/floor_commands.h"
#include "core/errors/errors.h"
#include "core/ids.h"
#include "features/orders/order_changes.h"
#include "features/tables/guest_orders.h"
#include "features/tables/running_tables.h"
#include <algorithm>

namespace {

constexpr qint64 mostAtOnce = 50, mostTables = 200, mostSections = 20, mostSeats = 99;

QString patch(Tx &tx, const QString &restaurantId, JsonObject changes)
{
    // All patches name the same document, "floor"; which sections and tables they touch stands
    // only in the keys of the changes.
    return queueOrderChange(tx, restaurantId, {.kind = DocKind::floorPlan, .op = QStringLiteral("patch"), .docId = QStringLiteral("floor"), .details = {{"patch", std::move(changes)}}});
}

bool isTaken(const Floor &floor, const QString &name, const QString &except = {})
{
    // The table with the id in except is passed over, so an edit can keep its name or change only
    // its case, from t1 to T1.
    return std::ranges::any_of(floor.tables, [&](const DiningTable &table) { return table.id != except && table.name.compare(name, Qt::CaseInsensitive) == 0; });
}

// One that somebody deleted meanwhile must not come back by an edit.
template <class Record>
const Record &there(const Record *record)
{
    // The reference that is returned points into the caller's floor, which must therefore outlive
    // it.
    if (!record)
        throw ValidationException(QStringLiteral("It was deleted on another device."));
    return *record;
}

std::string keyOf(char kind, const QString &id)
{
    // The brackets matter: kind + '.' alone would add two characters as numbers. 't' and "ab" give
    // "t.ab", the form that Floor::patched() takes apart.
    return kind + ('.' + id.toStdString());
}

void refuse(const std::optional<QString> &problem)
{
    if (problem)
        throw ValidationException(*problem);
}

}

QStringList bulkTableNames(const QString &prefix, const QString &from, const QString &count)
{
    // The count stops at 51, one above the limit, so "5000" makes only 51 names and
    // addTablesProblem() still refuses them. Text that is no number reads as 0: such a count gives
    // no names, and such a start begins at 0.
    const qint64 first = from.trimmed().toLongLong(), wanted = std::min(count.trimmed().toLongLong(), mostAtOnce + 1);
    QStringList names;
    for (qint64 i = 0; i < wanted; ++i)
        names << prefix.trimmed() + QString::number(first + i);
    return names;
}

qint64 nextTableNumber(const Floor &floor, const QString &prefix)
{
    // With the prefix T, the tables T2, T10 and Terrace give 11: "errace" is no number and reads
    // as 0. When no name fits, the answer is 1.
    qint64 last = 0;
    for (const DiningTable &table : floor.tables)
        if (table.name.startsWith(prefix))
            last = std::max(last, table.name.sliced(prefix.size()).trimmed().toLongLong());
    return last + 1;
}

QString bulkPreview(const QStringList &names)
{
    if (names.isEmpty())
        return QStringLiteral(" ");          // keeps its line
    // Up to four names are written out; of more, the first two and the last are shown.
    return "Adds " + (names.size() < 5 ? names.join(QStringLiteral(", ")) : names[0] + ", " + names[1] + QStringLiteral(" … ") + names.last());
}

QString tableCountText(qint64 count)
{
    return count == 0 ? QStringLiteral("No tables") : count == 1 ? QStringLiteral("1 table") : QStringLiteral("%1 tables").arg(count);
}

std::optional<QString> addTablesProblem(const Floor &floor, const NewTables &tables)
{
    if (tables.names.isEmpty() || tables.names.size() > mostAtOnce)
        return QStringLiteral("Add 1 to 50 tables at a time.");
    // The new ones count too: 195 tables and 6 more make 201 and are refused.
    if (floor.tables.size() + tables.names.size() > mostTables)
        return QStringLiteral("A floor has at most 200 tables.");
    const auto taken = std::ranges::find_if(tables.names, [&floor](const QString &name) { return isTaken(floor, name); });
    if (taken != tables.names.end())
        return *taken + " already exists.";
    if (tables.seats && (*tables.seats < 1 || *tables.seats > mostSeats))
        return QStringLiteral("Seats must be 1 to 99.");
    return std::nullopt;
}

QString addTables(Tx &tx, const QString &restaurantId, const NewTables &tables)
{
    const Floor floor = floorNow(tx, restaurantId);
    refuse(addTablesProblem(floor, tables));
    there(floor.sections.find(tables.sectionId));
    JsonObject changes;
    for (const QString &name : tables.names) {
        // The new tables aren't in floor yet, so their ids are looked for in changes as well. Two
        // tables with one id would share a key, and the second would overwrite the first.
        const QString id = ShortIds::createUnused([&](const QString &id) { return floor.tables.contains(id) || changes.contains(keyOf('t', id)); });
        changes[keyOf('t', id)] = DiningTable{.id = id, .name = name, .sectionId = tables.sectionId, .seats = tables.seats}.toJson();
    }
    // One patch holds all the new tables, so they are queued together or not at all.
    return patch(tx, restaurantId, std::move(changes));
}

std::optional<QString> editTableProblem(const Floor &floor, const TableEdit &edit)
{
    // The length is measured after trimming, and editTable() stores the trimmed name too.
    const QString name = edit.name.trimmed();
    if (name.isEmpty() || name.size() > 20)
        return QStringLiteral("A table needs a name (up to 20 characters).");
    return isTaken(floor, name, edit.id) ? std::optional(name + " already exists.") : std::nullopt;
}

QString editTable(Tx &tx, const QString &restaurantId, const TableEdit &edit)
{
    const Floor floor = floorNow(tx, restaurantId);
    // A copy of the present entry, so that its order and whether it is out of service stay in the
    // entry that replaces it.
    DiningTable table = there(floor.tables.find(edit.id));
    refuse(editTableProblem(floor, edit));
    // Only a new section has to exist. A table whose section was deleted can thus still be renamed
    // where it is.
    if (edit.sectionId != table.sectionId)
        there(floor.sections.find(edit.sectionId));              // or the table would show nowhere
    table.name = edit.name.trimmed();
    table.sectionId = edit.sectionId;
    // Seats outside 1 to 99 are stored as none here, while addTablesProblem() refuses them.
    table.seats = edit.seats && *edit.seats >= 1 && *edit.seats <= mostSeats ? edit.seats : std::nullopt;
    table.qrKey.reset();                     // stays as it is
    return patch(tx, restaurantId, {{keyOf('t', table.id), table.toJson()}});
}

QString deleteTable(Tx &tx, const QString &restaurantId, const QString &id)
{
    // Joined tables have a state as well, so a table merged into another can't be deleted either.
    const TableStates tables = runningTables(tx, restaurantId);
    if (tables.contains(id))
        throw ValidationException(QStringLiteral("Bill or move this table's order first."));
    // What counts is where the guests sit now: if they ordered at T1 and were moved to T2, the
    // order holds T2 and not T1.
    const auto isThere = [&](const QrOrder &order) { return order.tableNow(tables) == id; };
    if (std::ranges::any_of(stillWaiting(waitingOrders(tx, restaurantId), tx.clock().seconds()), isThere))
        throw ValidationException(QStringLiteral("Accept or reject this table's QR order first."));
    // Whether the table still exists isn't checked, as Floor::patched() erases a missing entry
    // without effect.
    return patch(tx, restaurantId, {{keyOf('t', id), nullptr}});
}

QString setOutOfService(Tx &tx, const QString &restaurantId, const QString &id, bool isOut)
{
    const Floor floor = floorNow(tx, restaurantId);
    const DiningTable &table = there(floor.tables.find(id));
    // Only taking a table out of service is refused while it has an order; putting it back is
    // always possible.
    if (isOut && runningTables(tx, restaurantId).contains(id))
        throw ValidationException(QStringLiteral("Bill or move this table's order first."));
    return patch(tx, restaurantId, {{keyOf('t', id), table.withOutOfService(isOut)}});
}

std::optional<QString> addSectionProblem(const Floor &floor)
{
    return floor.sections.size() < mostSections ? std::nullopt : std::optional(QStringLiteral("A floor has at most 20 sections."));
}

std::optional<QString> deleteSectionProblem(const Floor &floor, const QString &id)
{
    // For a section that is already gone tablesIn() finds nothing, so deleting it twice is no
    // problem.
    return floor.tablesIn(id).isEmpty() ? std::nullopt : std::optional(QStringLiteral("Move or delete its tables first."));
}

QString addSection(Tx &tx, const QString &restaurantId, const QString &name)
{
    const Floor floor = floorNow(tx, restaurantId);
    refuse(addSectionProblem(floor));
    const QString id = ShortIds::createUnused([&floor](const QString &id) { return floor.sections.contains(id); });
    // The order is the number of sections so far: after sections with 0, 1 and 2 the new one gets
    // 3 and comes last. After a deletion the number can equal one in use, and then the names
    // decide.
    return patch(tx, restaurantId, {{keyOf('s', id), {{"n", jsonText(name)}, {"o", floor.sections.size()}}}});
}

QString renameSection(Tx &tx, const QString &restaurantId, const QString &id, const QString &name)
{
    const Floor floor = floorNow(tx, restaurantId);
    // The copy keeps the section's order, which the new entry would otherwise lose.
    FloorSection section = there(floor.sections.find(id));
    section.name = name;
    return patch(tx, restaurantId, {{keyOf('s', id), section.toJson()}});
}

QString deleteSection(Tx &tx, const QString &restaurantId, const QString &id)
{
    refuse(deleteSectionProblem(floorNow(tx, restaurantId), id));
    return patch(tx, restaurantId, {{keyOf('s', id), nullptr}});
}
