/*
 * Entries are stored once per restaurant and id as JSON text, and a second table says which
 * documents each one belongs to. Writing fills both tables; reading by document goes through the
 * links to the entries, while reading by id or by time needs the entries alone. The time is copied
 * out of the JSON into a column of its own, so that SQL can filter and sort by it.
 */
#include "cloud/store/history.h"
#include <limits>

namespace cloud {

namespace {

const Tables tables(
    "CREATE TABLE IF NOT EXISTS history (restaurant_id TEXT NOT NULL, id TEXT NOT NULL, at INTEGER NOT NULL, entry TEXT NOT NULL,"
    " PRIMARY KEY (restaurant_id, id));"
    "CREATE INDEX IF NOT EXISTS history_at ON history (restaurant_id, at);"
    "CREATE TABLE IF NOT EXISTS history_docs (restaurant_id TEXT NOT NULL, doc TEXT NOT NULL, id TEXT NOT NULL,"
    " PRIMARY KEY (restaurant_id, doc, id)) WITHOUT ROWID;");

}

// An entry with a known id replaces the stored time and text. Its links are only added to: a
// document named the first time stays linked, even if `ofDocs` leaves it out now.
void addEntry(Tx &tx, const QString &restaurantId, const JsonObject &entry, const QStringList &ofDocs)
{
    const QString id = needText(entry, "id");
    tx.run("INSERT INTO history (restaurant_id, id, at, entry) VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE SET at = ?3, entry = ?4",
           restaurantId, id, needWhole(entry, "at"), writeJson(entry));
    for (const QString &doc : ofDocs)
        tx.run("INSERT OR IGNORE INTO history_docs (restaurant_id, doc, id) VALUES (?, ?, ?)", restaurantId, doc, id);
}

std::optional<JsonObject> entryWith(Tx &tx, const QString &restaurantId, const QString &id)
{
    return firstRow(tx, "SELECT entry FROM history WHERE restaurant_id = ? AND id = ?",
                    [](SQLite::Statement &row) { return parseJsonObject(utf8In(row.getColumn(0))); }, restaurantId, id);
}

JsonArray entriesOf(Tx &tx, const QString &restaurantId, const QString &doc, const std::optional<EntryPlace> &after, int most)
{
    // The first page starts at the highest possible time, so the time alone decides and the empty
    // id isn't compared. For a later page both count: after time 500 with id "b" comes 500 with
    // "a", then whatever is older.
    const EntryPlace start = after.value_or(EntryPlace{std::numeric_limits<qint64>::max(), {}});
    JsonArray entries;
    tx.each("SELECT h.entry FROM history_docs d JOIN history h USING (restaurant_id, id)"
            " WHERE restaurant_id = ? AND d.doc = ? AND (h.at, h.id) < (?, ?) ORDER BY h.at DESC, h.id DESC LIMIT ?",
            [&](SQLite::Statement &row) { entries.push_back(parseJsonObject(utf8In(row.getColumn(0)))); },
            restaurantId, doc, start.at, start.id, most);
    return entries;
}

// Few are newer than what a till tells, however many the document has.
std::vector<JsonObject> entriesAfter(Tx &tx, const QString &restaurantId, const QString &doc, qint64 at)
{
    std::vector<JsonObject> entries;
    // An entry of exactly `at` is left out. The id settles the order of those with the same time.
    tx.each("SELECT entry FROM history AS h WHERE restaurant_id = ?1 AND at > ?2"
            " AND EXISTS (SELECT 1 FROM history_docs WHERE restaurant_id = ?1 AND doc = ?3 AND id = h.id) ORDER BY at, id",
            [&](SQLite::Statement &row) { entries.push_back(parseJsonObject(utf8In(row.getColumn(0)))); }, restaurantId, at, doc);
    return entries;
}

QStringList docsBeside(Tx &tx, const QString &restaurantId, const QString &doc)
{
    QStringList docs;
    // The table is joined with itself over the shared entries, so a document that has an entry is
    // among its own results.
    tx.each("SELECT DISTINCT other.doc FROM history_docs d JOIN history_docs other USING (restaurant_id, id)"
            " WHERE restaurant_id = ? AND d.doc = ?", [&](SQLite::Statement &row) { docs << textIn(row.getColumn(0)); }, restaurantId, doc);
    return docs;
}

void eachEntry(Tx &tx, const QString &restaurantId, qint64 from, qint64 to, const std::function<void(const JsonObject &)> &use)
{
    // `from` is included and `to` is not, so adjoining periods share no entry. The rows come in no
    // promised order.
    tx.each("SELECT entry FROM history WHERE restaurant_id = ? AND at >= ? AND at < ?",
            [&](SQLite::Statement &row) { use(parseJsonObject(utf8In(row.getColumn(0)))); }, restaurantId, from, to);
}

}
