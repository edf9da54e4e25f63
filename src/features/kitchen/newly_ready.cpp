#include "features/kitchen/newly_ready.h"

static const RunOrder *orderIn(const TableStates &tables, const QString &tableId)
{
    const auto found = tables.constFind(tableId);
    const auto *running = found == tables.constEnd() ? nullptr : std::get_if<RunningTable>(&*found);
    return running ? &running->order : nullptr;
}

QList<ReadyDish> newlyReady(const TableStates &before, const TableStates &now, const Floor &floor, const QString &userId, bool all, qint64 oldest)
{
    QList<ReadyDish> ready;
    for (const QString &tableId : now.keys()) {
        const RunOrder *order = orderIn(now, tableId), *earlier = orderIn(before, tableId);
        if (!order || !earlier || order->no != earlier->no)
            continue;
        for (const Kot &kot : order->kots) {
            if (kot.addedToBill || kot.at < oldest || !(all || (!userId.isEmpty() && kot.by.id == userId)))
                continue;
            for (const BillLine &line : kot.lines)
                if (order->statusOf(line.id) == LineStatus::Ready && earlier->statusOf(line.id) < LineStatus::Ready)
                    ready << ReadyDish{line.name, kot.no, floor.nameOf(tableId)};
        }
    }
    return ready;
}
