/*
 * Reads and writes rows of the docs table within the caller's transaction. Reads share one list of
 * columns and come in two ways: rowsOf copies rows into a list that outlasts the statement, while
 * the functions that take a callback lend it one row at a time. Writes touch the topic that
 * docsTopic spells, and AppDatabase refreshes the live queries on it after the commit.
 */
#include "core/db/docs.h"

namespace {

// rowFrom and viewOf read these columns by position, so a change of order must reach both. It ends
// inside the WHERE clause: callers append " AND ..." and bind the restaurant first.
#define DOC_COLUMNS "SELECT restaurant_id, kind, doc_id, v, seq, day, data, deleted FROM docs WHERE restaurant_id = ?"

DocRow rowFrom(SQLite::Statement &s)
{
    return {.restaurantId = textIn(s.getColumn(0)), .kind = textIn(s.getColumn(1)), .docId = textIn(s.getColumn(2)),
            .v = s.getColumn(3).getInt64(), .seq = s.getColumn(4).getInt64(), .day = s.getColumn(5).getInt64(),
            .data = std::string(utf8In(s.getColumn(6))), .deleted = s.getColumn(7).getInt() != 0};
}

DocView viewOf(SQLite::Statement &s)
{
    return {.docId = utf8In(s.getColumn(2)), .v = s.getColumn(3).getInt64(), .seq = s.getColumn(4).getInt64(), .day = s.getColumn(5).getInt64(),
            .data = utf8In(s.getColumn(6)), .deleted = s.getColumn(7).getInt() != 0};
}

template <class... V>
std::vector<DocRow> rowsOf(Tx &tx, const char *sql, const V &...values)
{
    std::vector<DocRow> rows;
    tx.each(sql, [&](SQLite::Statement &s) { rows.push_back(rowFrom(s)); }, values...);
    return rows;
}

}

void putDoc(Tx &tx, const QString &restaurantId, const QString &kind, const QString &docId, const std::string &data,
            const DocColumns &columns)
{
    // In the update a bare v, seq or day is the stored value. A row with v 7 and seq 12, written
    // with only seq 13, ends with v 7 and seq 13.
    tx.run("INSERT INTO docs (restaurant_id, kind, doc_id, data, v, seq, day, deleted)"
           " VALUES (?1, ?2, ?3, ?4, coalesce(?5, 0), coalesce(?6, 0), coalesce(?7, 0), coalesce(?8, 0))"
           " ON CONFLICT (restaurant_id, kind, doc_id) DO UPDATE SET data = ?4, v = coalesce(?5, v), seq = coalesce(?6, seq),"
           " day = coalesce(?7, day), deleted = coalesce(?8, deleted)",
           restaurantId, kind, docId, data, columns.v, columns.seq, columns.day, columns.deleted);
    tx.touch(docsTopic(restaurantId, kind));
}

std::optional<DocRow> getDoc(Tx &tx, const QString &restaurantId, const QString &kind, const QString &docId)
{
    const auto rows = rowsOf(tx, DOC_COLUMNS " AND kind = ? AND doc_id = ?", restaurantId, kind, docId);
    return rows.empty() ? std::nullopt : std::optional(rows.front());
}

int deleteDoc(Tx &tx, const QString &restaurantId, const QString &kind, const QString &docId)
{
    tx.touch(docsTopic(restaurantId, kind));
    return tx.run("DELETE FROM docs WHERE restaurant_id = ? AND kind = ? AND doc_id = ?", restaurantId, kind, docId);
}

std::vector<DocRow> docsOfKind(Tx &tx, const QString &restaurantId, const QString &kind)
{
    return rowsOf(tx, DOC_COLUMNS " AND kind = ?", restaurantId, kind);
}

void eachDocOfKind(Tx &tx, const QString &restaurantId, const QString &kind, const std::function<void(const DocView &)> &use)
{
    tx.each(DOC_COLUMNS " AND kind = ?", [&](SQLite::Statement &s) { use(viewOf(s)); }, restaurantId, kind);
}

std::vector<DocRow> docsFrom(Tx &tx, const QString &restaurantId, const QString &kind, qint64 milliseconds)
{
    // SQLite uses an index on an expression only where a query repeats that expression, hence the
    // shared macros. Kinds outside DOC_HAS_AT find nothing, and a document without a time counts
    // as 0.
    return rowsOf(tx, DOC_COLUMNS " AND " DOC_HAS_AT " AND kind = ? AND " DOC_AT " >= ?", restaurantId, kind, milliseconds);
}

// The kind is written out, not bound, because SQLite must see it in the statement to choose an
// index limited to bills.
#define OF_DAY DOC_COLUMNS " AND kind = 'order' AND day = ?"

std::vector<DocRow> docsOfDay(Tx &tx, const QString &restaurantId, qint64 day)
{
    return rowsOf(tx, OF_DAY, restaurantId, day);
}

void eachDocOfDay(Tx &tx, const QString &restaurantId, qint64 day, const std::function<void(const DocView &)> &use)
{
    tx.each(OF_DAY, [&](SQLite::Statement &s) { use(viewOf(s)); }, restaurantId, day);
}

bool hasDocsOfDay(Tx &tx, const QString &restaurantId, qint64 day)
{
    bool found = false;
    tx.each("SELECT 1 FROM docs WHERE restaurant_id = ? AND kind = 'order' AND day = ? LIMIT 1",
            [&](SQLite::Statement &) { found = true; }, restaurantId, day);
    return found;
}

std::vector<DocRow> unpostedBills(Tx &tx, const QString &restaurantId)
{
    // LIKE compares the raw JSON text, so a space after the colon would keep a document from
    // matching.
    return rowsOf(tx, DOC_COLUMNS " AND kind = 'order' AND (seq = 0 OR data LIKE '%\"s\":\"u\"%')", restaurantId);
}

std::string docsTopic(const QString &restaurantId, const QString &kind)
{
    return "docs/" + restaurantId.toStdString() + '/' + kind.toStdString();
}
