/*
 * Counts the unbilled items of an order by kitchen stage and finds the order behind a table id. A
 * joined table has no order of its own, so orderAt follows it to the table that has one, and the
 * filter in passes builds on that. The order pointers handed out point into the TableStates that
 * was passed in, so they are good only while that map lives and stays unchanged.
 */
#include "features/tables/table_progress.h"
#include "core/enum_names.h"
#include <algorithm>
#include <cmath>

namespace {

// A whole quantity counts as that many items and a fractional one as a single item: 3 gives 3,
// while 1.5 and 0.25 give 1.
qint64 itemsIn(const BillLine &line)
{
    return line.qty == std::trunc(line.qty) ? qint64(line.qty) : 1;
}

}

Progress Progress::of(const RunOrder &order)
{
    QSet<qint64> atTheCounter;               // these never went to the kitchen
    for (const Kot &kot : order.kots)
        if (kot.addedToBill)
            atTheCounter << kot.no;
    Progress progress;
    for (const BillLine &line : order.unbilledLines()) {
        // The flag on the KOT wins over the status of the line, which isn't even asked for then.
        switch (atTheCounter.contains(line.kotNo) ? LineStatus::Served : order.statusOf(line.id)) {
        case LineStatus::Queued: progress.queued += itemsIn(line); break;
        case LineStatus::Cooking: progress.cooking += itemsIn(line); break;
        case LineStatus::Ready: progress.ready += itemsIn(line); break;
        case LineStatus::Served: progress.served += itemsIn(line); break;
        }
    }
    return progress;
}

QString Progress::text() const
{
    QStringList parts;
    // Served items never show up here, so an order without unbilled lines reads "All served" too.
    for (const auto &[count, stage] : {std::pair(queued, "new"), {cooking, "cooking"}, {ready, "ready"}})
        if (count > 0)
            parts << QStringLiteral("%1 %2").arg(count).arg(stage);
    return parts.isEmpty() ? QStringLiteral("All served") : parts.join(QStringLiteral(" · "));
}

qint64 heldCount(const RunOrder &order)
{
    qint64 count = 0;
    for (const HeldItems &held : order.held)
        for (const BillLine &line : held.lines)
            count += itemsIn(line);
    return count;
}

QString itemsText(qint64 count)
{
    return QStringLiteral("%1 item%2").arg(count).arg(count == 1 ? "" : "s");
}

double itemsOn(const RunOrder &order)
{
    double items = 0;
    // Unlike itemsIn this keeps fractions: lines of 1.5 and 2 make 3.5, and a line with a unit
    // adds 1 whatever its quantity.
    for (const BillLine &line : order.unbilledLines())
        items += line.unit ? 1 : line.qty;
    return items;
}

const RunOrder *orderAt(const QString &tableId, const TableStates &tables)
{
    auto state = tables.constFind(tableId);
    // This follows one step only: if the table joined to is itself a joined one, the result is
    // null, as for an unknown id.
    if (const auto *joined = state == tables.constEnd() ? nullptr : std::get_if<JoinedTable>(&*state))
        state = tables.constFind(joined->to);
    const auto *running = state == tables.constEnd() ? nullptr : std::get_if<RunningTable>(&*state);
    return running ? &running->order : nullptr;
}

std::vector<std::pair<QString, const RunOrder *>> runningOrders(const TableStates &tables)
{
    std::vector<std::pair<QString, const RunOrder *>> running;
    for (const auto &[tableId, state] : tables.asKeyValueRange())
        if (const auto *table = std::get_if<RunningTable>(&state))
            running.emplace_back(tableId, &table->order);
    // The table id breaks ties, so tables opened at the same moment don't swap places between
    // calls.
    std::ranges::sort(running, {}, [](const auto &table) { return std::pair(table.second->opened(), table.first); });
    return running;
}

QString tableFilterLabel(TableFilter filter)
{
    static constexpr EnumNames<TableFilter, 4> labels{{"All", "Free", "Running", "Bill printed"}};
    return labels[filter];
}

bool passes(const DiningTable &table, const TableStates &tables, TableFilter filter, bool countsClosed)
{
    const RunOrder *order = orderAt(table.id, tables);
    switch (filter) {
    case TableFilter::All: break;
    // A joined table has an entry in the map, so it isn't free even though it holds no order
    // itself.
    case TableFilter::Free: return !tables.contains(table.id) && (countsClosed || !table.outOfService);
    case TableFilter::Running: return order && !order->isBilled();
    case TableFilter::Billed: return order && order->isBilled();
    }
    return true;
}
