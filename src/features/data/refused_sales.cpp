/*
 * Sets aside the operations of a refused bill, and brings them back when the bill goes out again.
 * Both functions share rows of lan_items under one store name, found by the bill's id in doc_id:
 * the first writes them, the second takes them out.
 */
#include "features/data/refused_sales.h"
#include "core/db/docs.h"
#include "core/db/lan_overlay.h"
#include "features/data/operations.h"

static const QString store = QStringLiteral("lost");

void keepForItsBill(Tx &tx, const OutboxRow &refused)
{
    LanOverlay(store, 30).forgetOld(tx, refused.restaurantId);
    const auto id = textAt(parseJsonObject(refused.data), "ref");
    const auto bill = id ? getDoc(tx, refused.restaurantId, "order", *id) : std::nullopt;
    if (bill && bill->v == 0)                    // else the server has it, and only this change of it came to nothing
        tx.run("INSERT OR REPLACE INTO lan_items (restaurant_id, store, id, dev, kind, doc_id, at, seen, data) VALUES (?, ?, ?, '', ?, ?, ?, ?, ?)",
               refused.restaurantId, store, refused.id, refused.kind, *id, refused.createdAt, tx.clock().milliseconds(), refused.data);
}

bool sendWithItsBill(Tx &tx, const QString &restaurantId, const QString &billId)
{
    std::vector<OutboxRow> kept;
    // Reading and deleting are one statement, so a second call for the bill finds nothing and
    // queues nothing twice.
    tx.each("DELETE FROM lan_items WHERE restaurant_id = ? AND store = ? AND doc_id = ? RETURNING id, kind, at, data", [&](SQLite::Statement &row) {
        kept.push_back({.id = textIn(row.getColumn(0)), .restaurantId = restaurantId, .kind = textIn(row.getColumn(1)), .docId = textIn(row.getColumn(1)), .op = "patch",
                        .data = std::string(utf8In(row.getColumn(3))), .createdAt = row.getColumn(2).getInt64()});
    }, restaurantId, store, billId);
    // RETURNING promises no order. Sorted by time, the operations are queued and applied as they
    // were made.
    std::ranges::sort(kept, {}, &OutboxRow::createdAt);
    for (const OutboxRow &row : kept) {
        addToOutbox(tx, row);
        // They were undone here when they were refused, so queueing alone would leave this
        // device's records without them.
        if (row.kind == u"stock")
            applyStock(tx, restaurantId, operationIn(row));
        else
            applyMoney(tx, restaurantId, operationIn(row));
    }
    return !kept.empty();
}
