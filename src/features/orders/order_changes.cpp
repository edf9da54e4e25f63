/*
 * Writes changes of bills and boards as JSON rows into the outbox and reads back those that still
 * wait. queueOrderChange gives the rows their form, and the readers depend on it: the SQL for
 * bills matches the beginning of the text, while pendingOrderChanges parses the rows and merges
 * them with what peers sent. SharedTime settles the order of that merge.
 */
#include "features/orders/order_changes.h"
#include "core/db/restaurants.h"
#include "core/db/server_clock.h"
#include "features/account/account.h"
#include <QUuid>
#include <algorithm>

QString queueOrderChange(Tx &tx, const QString &restaurantId, OrderChange change)
{
    // The kind has to stay first: the GLOB patterns below match from the beginning of the text and
    // would miss a bill's change that has another member in front.
    JsonObject data{
        {"k", jsonText(change.kind)},
        {"op", jsonText(change.op)},
        {"doc", jsonText(change.docId)},
        {"at", change.at ? *change.at : stampNow(tx)},
    };
    // emplace leaves a member that is there already, so no detail replaces the ones set above. A
    // table command still carries its own op among the details, which is passed over here.
    for (auto &detail : change.details)
        data.emplace(detail.key(), std::move(detail.value()));
    const OutboxRow row{
        .id = QUuid::createUuid().toString(QUuid::WithoutBraces),
        .restaurantId = restaurantId,
        .kind = QStringLiteral("order"),
        .docId = change.docId,
        .op = change.op,
        .data = writeJson(data, WholeNumbers::AsIntegers),
        .createdAt = tx.clock().milliseconds(),
    };
    return addToOutbox(tx, row).id;
}

qint64 SharedTime::of(const JsonObject &change, const std::optional<QString> &device)
{
    // Times of one device never fall: 100, 90, 120 become 100, 100, 120. A change without a time
    // gets the latest one before it.
    qint64 &latest = m_latest[device];
    return latest = std::max(latest, wholeAt(change, "at").value_or(0));
}

std::vector<PendingOrderChange> pendingOrderChanges(Tx &tx, const QString &restaurantId, const QString &kind)
{
    std::multimap<qint64, PendingOrderChange> changes;   // those of one moment as they were added
    SharedTime time;
    const auto add = [&](const QString &id, JsonObject change, const std::optional<QString> &peer) {
        if (textAt(change, "k") != kind)
            return;
        const qint64 at = time.of(change, peer);
        changes.emplace(at, PendingOrderChange{std::move(change), peer.has_value(), id});
    };
    // Peers' changes go in before this device's own, so of two at the same moment its own applies
    // later.
    for (LanItem &item : peersHearOf(kind) ? ordersOverlay().items(tx, restaurantId, kind) : std::vector<LanItem>())
        add(item.id, std::move(item.data), item.dev);
    for (const OutboxRow &row : pendingOfBoard(tx, restaurantId, kind))
        add(row.id, parseJsonObject(row.data), {});
    std::vector<PendingOrderChange> inOrder;
    for (auto &[at, change] : changes)
        inOrder.push_back(std::move(change));
    return inOrder;
}

bool isOfBill(const OutboxRow &change)
{
    return textAt(parseJsonObject(change.data), "k") == DocKind::bill;
}

QSet<QString> billsWithPendingChanges(Tx &tx, const QString &restaurantId)
{
    QSet<QString> ids;
    // Each change begins with its kind: none of them has to be read.
    tx.each("SELECT doc_id FROM outbox WHERE restaurant_id = ? AND kind = 'order' AND data GLOB '{\"k\":\"order\",*'",
            [&](SQLite::Statement &row) { ids << textIn(row.getColumn(0)); }, restaurantId);
    return ids;
}

std::optional<qint64> lastPendingChange(Tx &tx, const QString &restaurantId, const QString &billId)
{
    std::optional<qint64> last;
    // An empty optional is less than any value: the first row sets it, and without rows it stays
    // empty.
    tx.each("SELECT json_extract(data, '$.at') FROM outbox WHERE restaurant_id = ? AND kind = 'order' AND doc_id = ? AND data GLOB '{\"k\":\"order\",*'",
            [&](SQLite::Statement &row) { last = std::max(last, std::optional<qint64>(row.getColumn(0).getInt64())); }, restaurantId, billId);
    return last;
}

QString lastChangeOf(Tx &tx, const QString &restaurantId, const QString &billId)
{
    QString id;
    // By rowid, not by time, for a clock set back could give the later change the earlier time.
    // The id stays empty if nothing waits.
    tx.each("SELECT id FROM outbox WHERE restaurant_id = ? AND kind = 'order' AND doc_id = ? AND data GLOB '{\"k\":\"order\",*' ORDER BY rowid DESC LIMIT 1",
            [&](SQLite::Statement &row) { id = textIn(row.getColumn(0)); }, restaurantId, billId);
    return id;
}

LanOverlay ordersOverlay()
{
    return LanOverlay(QStringLiteral("ovl"), 30);
}

bool mayBillHere(Tx &tx, const QString &restaurantId)
{
    const auto own = restaurantRow(tx, restaurantId);
    return !own || Restaurant::fromRow(*own).canBill();
}

QString queueTableCommand(Tx &tx, const QString &restaurantId, const QString &tableId, JsonObject command, const Actor &actor)
{
    const QString op = needText(command, "op");
    // Assigned, so it replaces what the command brought, while "was" below is added just where the
    // command has none.
    command["lby"] = actor.toJson();
    static const QStringList seated{"st", "rm", "kp", "note", "part"};
    if (seated.contains(op))
        command.emplace("was", JsonArray()); // its guests may be moved, or pay, before this is sent: that is asked for first
    return queueOrderChange(tx, restaurantId, {.kind = DocKind::tableOrder, .op = op, .docId = tableId, .details = std::move(command)});
}
