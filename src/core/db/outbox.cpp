/*
 * Queues changes in the `outbox` table until the server has answered them. A row enters through
 * addToOutbox and leaves through removeFromOutbox, which first keeps a copy for peers in
 * `lan_items`, or is dropped when the change it goes with is refused. That tie lives in `doc_id`:
 * a row whose `doc_id` is the id of a queued row is held back until that one has left. Sending
 * goes by `created_at`, paging by `rowid`.
 */
#include "core/db/outbox.h"
#include "core/db/docs.h"
#include "core/db/unsent.h"
#include "core/json/json.h"

namespace {

#define OUTBOX_COLUMNS "SELECT id, restaurant_id, kind, doc_id, op, data, created_at, attempts FROM outbox"
// A held row becomes free without any update, as soon as the row that its `doc_id` names is
// deleted. Thanks to the alias, `outbox` means the outer row inside the subquery. The outer
// brackets let waitingOrderChanges put NOT before the whole.
#define CAN_GO "(doc_id = kind OR NOT EXISTS (SELECT 1 FROM outbox AS other WHERE other.id = outbox.doc_id))"

const QString refusedOp = QStringLiteral("refused");

// Columns are read by position, so each query passed here has to give the eight of OUTBOX_COLUMNS
// in their order.
template <class... V>
std::vector<OutboxRow> rowsOf(Tx &tx, std::string_view sql, const V &...values)
{
    std::vector<OutboxRow> rows;
    const auto add = [&](SQLite::Statement &s) {
        rows.push_back({.id = textIn(s.getColumn(0)), .restaurantId = textIn(s.getColumn(1)), .kind = textIn(s.getColumn(2)),
                        .docId = textIn(s.getColumn(3)), .op = textIn(s.getColumn(4)), .data = std::string(utf8In(s.getColumn(5))),
                        .createdAt = s.getColumn(6).getInt64(), .attempts = s.getColumn(7).getInt64()});
    };
    tx.each(sql, add, values...);
    return rows;
}

// Stays 0 when no row comes; SQLite reads NULL as 0 too, as from max() over an empty table.
qint64 numberOf(Tx &tx, std::string_view sql, const auto &...values)
{
    qint64 number = 0;
    tx.each(sql, [&](SQLite::Statement &s) { number = s.getColumn(0).getInt64(); }, values...);
    return number;
}

// A change of bills or boards begins with the kind of its document: who reads one board isn't told of each sale.
void touchBoard(Tx &tx, const QString &restaurantId, const QString &kind, std::string_view data)
{
    constexpr std::string_view start = R"({"k":")";
    // `{"k":"run",` loses the six characters of `start` and is cut at the next quote, which leaves
    // `run`.
    const bool isOfBoard = kind == u"order" && data.starts_with(start);
    data.remove_prefix(isOfBoard ? start.size() : 0);
    tx.touch(outboxTopic(restaurantId, isOfBoard ? fromJsonText(data.substr(0, data.find('"'))) : kind));
}

// Once the server has answered, only this device can tell the others of it, and they may not have heard yet. It is forgotten after a day.
void keepForPeers(Tx &tx, const QString &id)
{
    tx.run("INSERT OR IGNORE INTO lan_items (restaurant_id, store, id, dev, kind, doc_id, at, seen, data)"
           " SELECT restaurant_id, 'sent', id, '', kind, doc_id, created_at, created_at, data FROM outbox WHERE id = ?"
           " AND EXISTS (SELECT 1 FROM key_values WHERE key IN ('lan.pair.' || restaurant_id, 'lan.key.' || restaurant_id))", id);
}

}

OutboxRow addToOutbox(Tx &tx, OutboxRow row)
{
    // The row that came last has the highest time, and is found at once however long the queue is.
    const qint64 last = numberOf(tx, "SELECT created_at FROM outbox WHERE restaurant_id = ? ORDER BY rowid DESC LIMIT 1", row.restaurantId);
    // With 1000 as the last time, 990 becomes 1001 and 1005 stays, so a clock that was set back
    // can't break the order.
    if (row.createdAt <= last)
        row.createdAt = last + 1;
    tx.run("INSERT INTO outbox (id, restaurant_id, kind, doc_id, op, data, created_at) VALUES (?, ?, ?, ?, ?, ?, ?)",
           row.id, row.restaurantId, row.kind, row.docId, row.op, row.data, row.createdAt);
    touchBoard(tx, row.restaurantId, row.kind, row.data);
    row.attempts = 0;
    return row;
}

int setOutboxData(Tx &tx, const QString &id, const std::string &data)
{
    tx.touch("outbox");
    return tx.run("UPDATE outbox SET data = ? WHERE id = ?", data, id);
}

// Both go one by one: the statement is prepared once, and a queue of any length fits.
int removeFromOutbox(Tx &tx, const QStringList &ids)
{
    int removed = 0;
    const auto tell = [&](SQLite::Statement &row) {
        touchBoard(tx, textIn(row.getColumn(0)), textIn(row.getColumn(1)), utf8In(row.getColumn(2)));
        ++removed;
    };
    for (const QString &id : ids) {
        // The copy is read from the queue, so it has to be made before the row is deleted.
        keepForPeers(tx, id);
        // The deleted row itself tells which topic to touch, so an id that isn't queued is neither
        // told nor counted. Of the twenty characters touchBoard needs six for the start, which
        // leaves fourteen for the board and its closing quote.
        tx.each("DELETE FROM outbox WHERE id = ? RETURNING restaurant_id, kind, substr(data, 1, 20)", tell, id);
    }
    return removed;
}

int countAttempt(Tx &tx, const QStringList &ids)
{
    int counted = 0;
    for (const QString &id : ids)
        counted += tx.run("UPDATE outbox SET attempts = attempts + 1 WHERE id = ?", id);
    if (counted > 0)
        tx.touch("outbox");
    return counted;
}

std::vector<OutboxRow> pendingChanges(Tx &tx, const std::optional<QString> &restaurantId)
{
    if (restaurantId)
        return pendingChangesOf(tx, *restaurantId, {QStringLiteral("settings")});
    return rowsOf(tx, OUTBOX_COLUMNS " WHERE kind = 'settings' ORDER BY created_at");
}

std::vector<OutboxRow> pendingChangesOf(Tx &tx, const QString &restaurantId, const QStringList &kinds, const std::string &text)
{
    // instr finds an empty text at position 1, so without a `text` every row passes.
    std::vector<OutboxRow> rows = rowsOf(tx, OUTBOX_COLUMNS " WHERE restaurant_id = ? AND instr(data, ?) > 0 ORDER BY created_at", restaurantId, text);
    std::erase_if(rows, [&](const OutboxRow &row) { return !kinds.contains(row.kind); });
    return rows;
}

std::vector<OutboxRow> pendingOfBoard(Tx &tx, const QString &restaurantId, const QString &board)
{
    // The range stands for a prefix, on the same expression as the index outbox_boards. For `run`
    // it goes from `{"k":"run"` to the same with `~` added; `{"k":"run","` lies between, as a
    // comma sorts before `~`. The closing quote keeps out boards whose names only begin with
    // `run`.
    return rowsOf(tx, OUTBOX_COLUMNS " WHERE restaurant_id = ?1 AND " OUTBOX_BOARD " >= ?2 AND " OUTBOX_BOARD " < ?2 || '~' AND kind = 'order' ORDER BY created_at",
                  restaurantId, R"({"k":)" + writeJson(jsonText(board)));
}

std::vector<OutboxRow> changesAfter(Tx &tx, const QString &restaurantId, const QString &id, int most)
{
    // A caller gets the next page by giving the id of the last row it has. Rows that are held back
    // are included, those marked as refused aren't.
    return rowsOf(tx, OUTBOX_COLUMNS " WHERE restaurant_id = ? AND op <> ? AND rowid > coalesce((SELECT rowid FROM outbox WHERE id = ?), 0) ORDER BY rowid LIMIT ?",
                  restaurantId, refusedOp, id, most);
}

std::vector<OutboxRow> answeredAfter(Tx &tx, const QString &restaurantId, const QString &id, int most)
{
    // The constants fill the places of `op` and `attempts`, so that rowsOf can read these rows
    // too.
    return rowsOf(tx, "SELECT id, restaurant_id, kind, doc_id, '', data, at, 0 FROM lan_items WHERE restaurant_id = ?1 AND store = 'sent'"
                      " AND rowid > coalesce((SELECT rowid FROM lan_items WHERE restaurant_id = ?1 AND store = 'sent' AND id = ?2), 0) ORDER BY rowid LIMIT ?3",
                  restaurantId, id, most);
}

std::vector<OutboxRow> oldestChangesOf(Tx &tx, const QString &restaurantId, const QString &kind, int most)
{
    return rowsOf(tx, OUTBOX_COLUMNS " WHERE restaurant_id = ? AND kind = ? AND " CAN_GO " ORDER BY created_at LIMIT ?", restaurantId, kind, most);
}

qint64 lastOutboxRow(Tx &tx)
{
    return numberOf(tx, "SELECT max(rowid) FROM outbox");
}

void letGoWith(Tx &tx, const QString &changeId, qint64 after)
{
    // Overwrites `doc_id` whatever the restaurant or kind: if lastOutboxRow gave 7, rows 8 and 9
    // now wait for `changeId`. That change has to be queued before lastOutboxRow is asked, else it
    // would wait for itself and never be free.
    tx.run("UPDATE outbox SET doc_id = ? WHERE rowid > ?", changeId, after);
}

void letGoWithAnother(Tx &tx, const QString &changeId, const QString &otherId)
{
    tx.run("UPDATE outbox SET doc_id = ? WHERE doc_id = ?", otherId, changeId);
}

QStringList refuseWhatGoesWith(Tx &tx, const QString &changeId)
{
    QStringList gone;
    tx.each("DELETE FROM outbox WHERE kind = 'order' AND doc_id = ? RETURNING id", [&](SQLite::Statement &row) { gone << textIn(row.getColumn(0)); }, changeId);
    if (!gone.isEmpty())                     // they only showed while they were queued
        tx.touch("outbox");
    // What isn't an order stays queued under this mark, for refusedWithOthers to find.
    tx.run("UPDATE outbox SET op = ? WHERE doc_id = ?", refusedOp, changeId);
    return gone;
}

std::vector<OutboxRow> refusedWithOthers(Tx &tx, const QString &restaurantId)
{
    return rowsOf(tx, OUTBOX_COLUMNS " WHERE restaurant_id = ? AND op = ?", restaurantId, refusedOp);
}

bool hasChangesOfData(Tx &tx, const QString &restaurantId)
{
    return numberOf(tx, "SELECT EXISTS (SELECT 1 FROM outbox WHERE restaurant_id = ? AND kind IN ('stock', 'money'))", restaurantId) > 0;
}

bool hasFreedChanges(Tx &tx, const QString &restaurantId)
{
    // With `doc_id <> kind` only the second half of CAN_GO can hold: the row names something else,
    // and no queued row has that id.
    return numberOf(tx, "SELECT EXISTS (SELECT 1 FROM outbox WHERE restaurant_id = ? AND kind <> 'order' AND doc_id <> kind AND " CAN_GO ")", restaurantId) > 0;
}

std::vector<OutboxRow> waitingOrderChanges(Tx &tx, const QString &restaurantId)
{
    return rowsOf(tx, OUTBOX_COLUMNS " WHERE restaurant_id = ? AND kind = 'order' AND NOT " CAN_GO " ORDER BY created_at", restaurantId);
}

qint64 pendingChangeCount(Tx &tx)
{
    return numberOf(tx, "SELECT count(*) FROM outbox");
}

qint64 pendingCountOf(Tx &tx, const QString &restaurantId, const QString &kind)
{
    return numberOf(tx, "SELECT count(*) FROM outbox WHERE restaurant_id = ? AND kind = ? AND " CAN_GO, restaurantId, kind);
}

qint64 unsyncedCount(Tx &tx, const QString &restaurantId)
{
    // Bills with `seq` 0 are added only if no queued row names them. With a change of bill A and
    // one of money queued, and A and B both at 0, that gives 2 + 1 = 3.
    return numberOf(tx,
        "SELECT (SELECT count(*) FROM outbox WHERE restaurant_id = ?1) + (SELECT count(*) FROM docs WHERE restaurant_id = ?1"
        " AND kind = 'order' AND seq = 0 AND doc_id NOT IN (SELECT doc_id FROM outbox WHERE restaurant_id = ?1))",
        restaurantId);
}

qint64 changesElsewhere(Tx &tx, const QString &restaurantId)
{
    return numberOf(tx, "SELECT count(*) FROM outbox WHERE restaurant_id <> ?", restaurantId);
}

QStringList restaurantsWithChanges(Tx &tx)
{
    QStringList ids;
    tx.each("SELECT DISTINCT restaurant_id FROM outbox", [&](SQLite::Statement &row) { ids << textIn(row.getColumn(0)); });
    return ids;
}

qint64 unsentExceptOf(Tx &tx, const QStringList &restaurants)
{
    // The list travels as one JSON array that json_each unfolds, so the SQL is the same for any
    // length. An empty list leaves nobody out.
    return numberOf(tx,
        "SELECT (SELECT count(*) FROM outbox WHERE restaurant_id NOT IN (SELECT value FROM json_each(?1))) + (SELECT count(*) FROM docs WHERE kind = 'order'"
        " AND seq = 0 AND restaurant_id NOT IN (SELECT value FROM json_each(?1)) AND doc_id NOT IN (SELECT doc_id FROM outbox))",
        writeJson(jsonTexts(restaurants)));
}

Topics unsyncedCountTopics(const QString &restaurantId)
{
    return {outboxTopic(restaurantId), docsTopic(restaurantId, QStringLiteral("order"))};
}

std::string outboxTopic(const QString &restaurantId, const QString &kind)
{
    return "outbox/" + restaurantId.toStdString() + (kind.isEmpty() ? std::string() : '/' + kind.toStdString());
}
