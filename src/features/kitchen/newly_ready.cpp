/*
 * Compares two looks at the dishes of a restaurant to find those that became ready in between.
 * ordersInKitchen() takes one look: running tables, and paid ones whose dishes are still tracked.
 * A caller keeps one such list and hands it to newlyReady() with the next.
 */
#include "features/kitchen/newly_ready.h"
#include "features/kitchen/kitchen_tickets.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"

QList<OrderInKitchen> ordersInKitchen(Tx &tx, const QString &restaurantId)
{
    constexpr qint64 longest = 3 * 3'600'000;                // nobody waits for a dish that long
    QList<OrderInKitchen> orders;
    const TableStates tables = runningTables(tx, restaurantId);
    const Floor floor = floorNow(tx, restaurantId);
    for (const auto &[tableId, order] : runningOrders(tables))
        orders << OrderInKitchen{floor.nameOf(tableId), *order};
    for (const auto &document : boardFrom(tx, restaurantId, DocKind::kitchenStatus, tx.clock().milliseconds() - longest)) {
        // Documents without "k" hold no running order and are passed over.
        const auto order = membersOf(&document.value()).contains("k") ? RunOrder::fromJson(document.value()) : std::nullopt;
        // The key is JSON text and must be decoded to give the bill's id.
        const auto bill = order ? storedBill(tx, restaurantId, fromJsonText(document.key())) : std::nullopt;
        if (bill && bill->status != BillStatus::Voided)
            orders << OrderInKitchen{paidTableLabel(*bill, membersOf(&document.value())), *order};
    }
    return orders;
}

QList<ReadyDish> newlyReady(const QList<OrderInKitchen> &before, const QList<OrderInKitchen> &now, const QString &userId, bool all, qint64 oldest)
{
    // A line that `before` doesn't have is not reported, even if it is ready now.
    QSet<QString> waited;                                    // lines: their ids stay when guests move, join others or pay
    for (const auto &[table, order] : before)
        for (const Kot &kot : order.kots)
            for (const BillLine &line : kot.lines)
                if (order.statusOf(line.id) < LineStatus::Ready)
                    waited << line.id;
    QList<ReadyDish> ready;
    for (const auto &[table, order] : now)
        for (const Kot &kot : order.kots) {
            // An empty `userId` matches no KOT, so without `all` nothing is found for it.
            if (kot.addedToBill || kot.at < oldest || !(all || (!userId.isEmpty() && kot.by.id == userId)))
                continue;
            // A line that went from Cooking straight to Served between the looks is left out.
            for (const BillLine &line : kot.lines)
                if (order.statusOf(line.id) == LineStatus::Ready && waited.contains(line.id))
                    ready << ReadyDish{line.name, kot.no, table};
        }
    return ready;
}
