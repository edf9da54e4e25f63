/*
 * Keeps changes that travel between devices in lan_items, until a fetched server copy includes
 * them or they are too old. add() takes them in, markOk() stamps `ok` and notes the id in
 * lan_done, and fetched() removes the stamped rows that the new copy covers. lan_done outlasts
 * those rows, so a change that is handed on late isn't laid over the copy again. tellPeers() and
 * answersIn() carry the server's answers as items of a store of their own. Mind the clocks: `seen`
 * and `ok` are by this device's, `since` and the fetched time by the server's.
 */
#include "core/db/lan_overlay.h"
#include "core/db/key_values.h"
#include <QUuid>

namespace {

constexpr qint64 hour = 3'600'000;
constexpr qint64 offeredFor = 24 * hour;
// Seven days: more than the three for which a store keeps items by default and the one for which
// it offers them, together.
constexpr qint64 doneLasts = 168 * hour;         // each device may hand a change on for another day

const QString notices = QStringLiteral("ok");

// wipeAllBut spares no key of this form, so after a change of account the time of the last fetch
// is unknown again.
QString fetchedKey(const QString &name, const QString &restaurantId) { return "lan.at." + name + '.' + restaurantId; }

// "+seen" below: the other conditions leave less to read, which SQLite can't know.
template <class... V>
std::vector<LanItem> itemsOf(Tx &tx, std::string_view sql, const V &...values)
{
    // The query must select id, dev and data as its first columns, in this order.
    std::vector<LanItem> items;
    const auto add = [&](SQLite::Statement &row) {
        items.push_back({.id = textIn(row.getColumn(0)), .dev = textIn(row.getColumn(1)), .data = parseJsonObject(utf8In(row.getColumn(2)))});
    };
    tx.each(sql, add, values...);
    return items;
}

// Also serves statements that change rows: what RETURNING gives is read like the rows of a SELECT.
template <class... V>
QStringList textsOf(Tx &tx, std::string_view sql, const V &...values)
{
    QStringList texts;
    tx.each(sql, [&](SQLite::Statement &row) { texts << textIn(row.getColumn(0)); }, values...);
    return texts;
}

// False when the restaurant's store already has the id; the row there stays as it was. `at`
// doesn't fall below the highest one of the same device in this store: after 500, a change stamped
// 400 is kept with 500, and the rowid decides between the two. A missing "k", "doc" or "at"
// becomes an empty text or 0, for these columns allow no null.
bool insert(Tx &tx, const QString &restaurantId, const QString &store, const LanItem &item, qint64 seen, std::optional<qint64> ok)
{
    // What one device did stays in its order, even if its clock was set back.
    return tx.run("INSERT OR IGNORE INTO lan_items (restaurant_id, store, id, dev, kind, doc_id, at, seen, ok, data) VALUES (?1, ?2, ?3, ?4, ?5, ?6,"
                  " max(?7, coalesce((SELECT max(at) FROM lan_items WHERE restaurant_id = ?1 AND store = ?2 AND dev = ?4), 0)), ?8, ?9, ?10)",
                  restaurantId, store, item.id, item.dev, textAt(item.data, "k").value_or(QString()), textAt(item.data, "doc").value_or(QString()),
                  wholeAt(item.data, "at").value_or(0), seen, ok, writeJson(item.data)) > 0;
}

}

std::vector<LanItem> LanOverlay::add(Tx &tx, const QString &restaurantId, const std::vector<LanItem> &items) const
{
    if (items.empty())
        return {};
    const qint64 now = tx.clock().milliseconds();
    tx.run("DELETE FROM lan_done WHERE at < ?", now - doneLasts);
    const std::optional<qint64> fetched = lastFetched(tx, restaurantId);
    std::vector<LanItem> added;
    for (const LanItem &item : items) {
        // `isDone`: the server has confirmed it. `isHere`: this device has its effect already, and
        // must not lay it over once more.
        bool isDone = false, isHere = false;
        const auto look = [&](SQLite::Statement &row) {
            isDone = true;
            // Without `since` the change counts as part of the copy. Otherwise the copy must be
            // recent enough: with since 700 and a last fetch at 650, the change is still taken in,
            // marked ok at once, and stays until a fetch at 700 or later.
            isHere = row.getColumn(0).isNull() || (fetched && row.getColumn(0).getInt64() <= *fetched);
        };
        tx.each("SELECT since FROM lan_done WHERE restaurant_id = ? AND store = ? AND id = ?", look, restaurantId, m_name, item.id);
        tx.each("SELECT 1 FROM outbox WHERE id = ?2 UNION ALL SELECT 1 FROM lan_items WHERE restaurant_id = ?1 AND store = 'sent' AND id = ?2",
                [&](SQLite::Statement &) { isHere = true; }, restaurantId, item.id);                          // the same was done here
        // insert() refuses an id that is already stored, so a change that comes twice, even within
        // `items`, is returned once.
        if (!isHere && insert(tx, restaurantId, m_name, item, now, isDone ? std::optional(now) : std::nullopt))
            added.push_back(item);
    }
    if (!added.empty())
        tx.touch(topic(restaurantId));
    return added;
}

std::vector<LanItem> LanOverlay::items(Tx &tx, const QString &restaurantId, const QString &kind) const
{
    // Rows past their time are left out here, whether or not forgetOld has deleted them yet.
    if (!kind.isEmpty())
        return itemsOf(tx, "SELECT id, dev, data FROM lan_items WHERE restaurant_id = ? AND store = ? AND kind = ? AND +seen >= ? ORDER BY rowid",
                       restaurantId, m_name, kind, oldestKept(tx));
    return itemsOf(tx, "SELECT id, dev, data FROM lan_items WHERE restaurant_id = ? AND store = ? AND +seen >= ? ORDER BY rowid", restaurantId, m_name, oldestKept(tx));
}

std::vector<LanItem> LanOverlay::itemsFrom(Tx &tx, const QString &restaurantId, const QString &device, const QString &afterId) const
{
    // Goes on after the row of `afterId`. If that id isn't stored, or was dropped meanwhile,
    // coalesce gives 0 and everything kept from the device is returned.
    return itemsOf(tx, "SELECT id, dev, data FROM lan_items WHERE restaurant_id = ?1 AND store = ?2 AND dev = ?3 AND +seen >= ?4"
                       " AND rowid > coalesce((SELECT rowid FROM lan_items WHERE restaurant_id = ?1 AND store = ?2 AND id = ?5), 0) ORDER BY rowid",
                   restaurantId, m_name, device, oldestKept(tx), afterId);
}

std::vector<LanItem> LanOverlay::itemsToOffer(Tx &tx, const QString &restaurantId) const
{
    // Goes by when this device first kept a change, not by when it was made, and includes those
    // that the server has confirmed.
    return itemsOf(tx, "SELECT id, dev, data FROM lan_items WHERE restaurant_id = ? AND store = ? AND +seen >= ? ORDER BY rowid",
                   restaurantId, m_name, tx.clock().milliseconds() - offeredFor);
}

void LanOverlay::drop(Tx &tx, const QString &restaurantId, const QStringList &ids) const
{
    int dropped = 0;
    for (const QString &id : ids)
        dropped += tx.run("DELETE FROM lan_items WHERE restaurant_id = ? AND store = ? AND id = ?", restaurantId, m_name, id);
    // Without a deleted row nobody needs to read again.
    if (dropped > 0)
        tx.touch(topic(restaurantId));
}

qint64 LanOverlay::count(Tx &tx, const QString &restaurantId) const
{
    qint64 count = 0;
    tx.each("SELECT count(*) FROM lan_items WHERE restaurant_id = ? AND store = ? AND seen >= ?", [&](SQLite::Statement &row) { count = row.getColumn(0).getInt64(); },
            restaurantId, m_name, oldestKept(tx));
    return count;
}

QStringList LanOverlay::forgetOld(Tx &tx, const QString &restaurantId) const
{
    QStringList kinds;
    const auto add = [&](SQLite::Statement &row) {
        // Only rows that were still unconfirmed are reported; confirmed ones go silently. No topic
        // is touched, but items() was leaving all of these out already.
        if (row.getColumn(1).isNull())
            kinds << textIn(row.getColumn(0));
    };
    tx.each("DELETE FROM lan_items WHERE restaurant_id = ? AND store = ? AND seen < ? RETURNING kind, ok", add, restaurantId, m_name, oldestKept(tx));
    kinds.removeDuplicates();
    return kinds;
}

QStringList LanOverlay::markOk(Tx &tx, const QString &restaurantId, const QStringList &ids, std::optional<qint64> since) const
{
    const qint64 now = tx.clock().milliseconds();
    QStringList kinds;
    for (const QString &id : ids) {
        // Noted even if the change itself isn't here: when it arrives after its confirmation,
        // add() finds the note. For an id that is already noted, the first `since` stays.
        tx.run("INSERT OR IGNORE INTO lan_done (restaurant_id, store, id, at, since) VALUES (?, ?, ?, ?, ?)", restaurantId, m_name, id, now, since);
        // `ok IS NULL` keeps the first time of confirmation, and a repeated call reports no kinds
        // for the same ids.
        kinds += textsOf(tx, "UPDATE lan_items SET ok = ? WHERE restaurant_id = ? AND store = ? AND id = ? AND ok IS NULL RETURNING kind", now, restaurantId, m_name, id);
    }
    kinds.removeDuplicates();
    return kinds;
}

QStringList LanOverlay::okIds(Tx &tx, const QString &restaurantId) const
{
    return textsOf(tx, "SELECT id FROM lan_items WHERE restaurant_id = ? AND store = ? AND ok IS NOT NULL ORDER BY rowid", restaurantId, m_name);
}

void LanOverlay::fetched(Tx &tx, const QString &restaurantId, std::optional<qint64> serverTime) const
{
    // Without the server's time nobody can say what the copy includes, so the rows and the stored
    // time stay.
    if (!serverTime)
        return;
    setValue(tx, fetchedKey(m_name, restaurantId), QString::number(*serverTime));
    // A copy of time 700 removes confirmed changes with since 700, but not 701. Where `since` is
    // null the comparison isn't true, and the row stays until it is dropped or too old.
    const int dropped = tx.run("DELETE FROM lan_items WHERE restaurant_id = ?1 AND store = ?2 AND ok IS NOT NULL"
                               " AND (SELECT since FROM lan_done WHERE restaurant_id = ?1 AND store = ?2 AND id = lan_items.id) <= ?3",
                               restaurantId, m_name, *serverTime);
    if (dropped > 0)
        tx.touch(topic(restaurantId));
}

std::optional<qint64> LanOverlay::lastFetched(Tx &tx, const QString &restaurantId) const
{
    const auto stored = getValue(tx, fetchedKey(m_name, restaurantId));
    return stored ? std::optional(stored->toLongLong()) : std::nullopt;
}

std::string LanOverlay::lastFetchedTopic(const QString &restaurantId) const
{
    return keyValueTopic(fetchedKey(m_name, restaurantId));
}

// True while a confirmed change is still laid over a copy that is newer than the change. Made at
// 600, confirmed with since 700, and the copy fetched at 650: the server may have had it by then.
// Before the first fetch the limit is 0.
bool LanOverlay::mayBeTwice(Tx &tx, const QString &restaurantId) const
{
    bool isAny = false;
    tx.each("SELECT 1 FROM lan_items WHERE restaurant_id = ? AND store = ? AND at <= ? AND ok IS NOT NULL LIMIT 1", [&](SQLite::Statement &) { isAny = true; },
            restaurantId, m_name, lastFetched(tx, restaurantId).value_or(0));
    return isAny;
}

// `wanted` collects the documents of orders queued here and of unconfirmed changes that are due or
// were seen before `heardBy`. Then all unconfirmed changes to those documents come along, even
// ones not due: if the change of 20 is due and that of 10 to the same order is not, both are
// returned, 10 first. The marks 0 and -1 in `until` are below any present time and so count as
// due. A null `until` leaves the decision to `seen`.
std::vector<LanOverlay::Waiting> LanOverlay::oldest(Tx &tx, const QString &restaurantId, qint64 heardBy, int most) const
{
    std::vector<Waiting> waiting;
    const auto add = [&](SQLite::Statement &row) {
        const auto until = row.getColumn(4);
        waiting.push_back({.item = {.id = textIn(row.getColumn(0)), .dev = textIn(row.getColumn(1)), .data = parseJsonObject(utf8In(row.getColumn(2)))},
                           .seen = row.getColumn(3).getInt64(), .until = until.isNull() ? std::nullopt : std::optional<qint64>(until.getInt64())});
    };
    // Tables also build on other tables, and a purchase may be queued under the change that it goes with.
    tx.each("WITH wanted AS (SELECT doc_id FROM outbox WHERE restaurant_id = ?1 AND kind = 'order'"
            " UNION SELECT doc_id FROM lan_items WHERE restaurant_id = ?1 AND store = ?2 AND ok IS NULL AND (until <= ?4 OR seen < ?5))"
            " SELECT id, dev, data, seen, until FROM lan_items WHERE restaurant_id = ?1 AND store = ?2 AND ok IS NULL AND +seen >= ?3"
            " AND (kind IN ('run', 'po') OR doc_id IN wanted) ORDER BY at, rowid LIMIT ?6",
            add, restaurantId, m_name, oldestKept(tx), tx.clock().milliseconds(), heardBy, most);
    return waiting;
}

QStringList LanOverlay::nextToAsk(Tx &tx, const QString &restaurantId, int most) const
{
    // SQLite sorts null first, so what was not asked about yet has precedence, and the stamp below
    // sends the rest to the back. With a, b and c new and `most` 2, the first call gives a and b,
    // the next one c and a.
    const QStringList ids = textsOf(tx, "SELECT id FROM lan_items WHERE restaurant_id = ? AND store = ? ORDER BY asked, rowid LIMIT ?", restaurantId, m_name, most);
    for (const QString &id : ids)
        tx.run("UPDATE lan_items SET asked = ? WHERE restaurant_id = ? AND store = ? AND id = ?", tx.clock().milliseconds(), restaurantId, m_name, id);
    return ids;
}

void LanOverlay::notThere(Tx &tx, const QString &restaurantId, const QStringList &ids, qint64 until) const
{
    // The lowest value wins: after 500, a later 800 changes nothing. So `unwanted` and
    // `notByOthers`, being below real times, aren't replaced by one. 9e18 stands in for null,
    // since min() with a null would give null.
    for (const QString &id : ids)
        tx.run("UPDATE lan_items SET until = min(?, coalesce(until, 9e18)) WHERE restaurant_id = ? AND store = ? AND id = ?", until, restaurantId, m_name, id);
}

std::string LanOverlay::topic(const QString &restaurantId) const
{
    return "lan/" + restaurantId.toStdString() + '/' + m_name.toStdString();
}

LanOverlay lanNotices()
{
    return LanOverlay(notices);
}

void tellPeers(Tx &tx, const QString &restaurantId, const LanAnswers &answers)
{
    // A server time alone is not worth a notice: at least one change must have been taken or
    // refused.
    if ((answers.taken.isEmpty() && answers.refused.isEmpty()) || (!getValue(tx, "lan.pair." + restaurantId) && !getValue(tx, "lan.key." + restaurantId)))
        return;
    for (const QString &id : answers.taken)                                      // the outbox keeps them for a day from now
        tx.run("UPDATE lan_items SET seen = ? WHERE restaurant_id = ? AND store = 'sent' AND id = ?", tx.clock().milliseconds(), restaurantId, id);
    // Must come after the update above. This store is cleared after one day, and a change that
    // waited two days for its answer would otherwise go at the very moment it is taken.
    LanOverlay(QStringLiteral("sent"), 1).forgetOld(tx, restaurantId);
    // "ids" is written even when empty, "no" and "at" only when there is something to say.
    JsonObject notice{{"k", jsonText(notices)}, {"ids", jsonTexts(answers.taken)}};
    if (answers.serverTime)
        notice["at"] = *answers.serverTime;
    if (!answers.refused.isEmpty())
        notice["no"] = jsonTexts(answers.refused);
    lanNotices().add(tx, restaurantId, {{.id = QUuid::createUuid().toString(QUuid::WithoutBraces), .dev = installId(tx), .data = std::move(notice)}});
}

LanAnswers answersIn(const LanItem &notice)
{
    if (textAt(notice.data, "k") != notices)
        return {};
    const auto idsAt = [&](std::string_view key) {
        QStringList ids;
        // Elements that are not text are passed over, and the others still count.
        for (const Json &id : elementsOf(memberOf(notice.data, key)))
            if (const auto text = textOf(id))
                ids << *text;
        return ids;
    };
    return {.taken = idsAt("ids"), .refused = idsAt("no"), .serverTime = wholeAt(notice.data, "at")};
}

void moveLanTimes(Tx &tx, qint64 from, qint64 to, qint64 ahead)
{
    // Both ends of the range are included. `until` moves along with `seen` only when it is a time:
    // 0 and -1 are marks and keep their value, and null stays null.
    tx.run("UPDATE lan_items SET seen = seen + ?3, until = iif(until > 0, until + ?3, until) WHERE seen BETWEEN ?1 AND ?2", from, to, ahead);
    tx.run("UPDATE lan_done SET at = at + ?3 WHERE at BETWEEN ?1 AND ?2", from, to, ahead);
}

void createLanTables(Tx &tx)
{
    // Run in this order, since an index needs its table. lan_items keeps its rowid because the
    // queries above use it as the order of arrival; lan_done is only looked up by its key or by
    // age and does without. The tables are made without IF NOT EXISTS, so this can succeed only
    // once per file.
    for (const char *sql :
         {"CREATE TABLE lan_items (restaurant_id TEXT NOT NULL, store TEXT NOT NULL, id TEXT NOT NULL, dev TEXT NOT NULL, kind TEXT NOT NULL,"
          " doc_id TEXT NOT NULL, at INTEGER NOT NULL, seen INTEGER NOT NULL, ok INTEGER, asked INTEGER, until INTEGER, data TEXT NOT NULL,"
          " PRIMARY KEY (restaurant_id, store, id))",
          "CREATE INDEX lan_items_kind ON lan_items (restaurant_id, store, kind)",
          "CREATE INDEX lan_items_at ON lan_items (restaurant_id, store, at)",
          "CREATE INDEX lan_items_dev ON lan_items (restaurant_id, store, dev, at)",
          "CREATE INDEX lan_items_seen ON lan_items (restaurant_id, store, seen)",
          "CREATE INDEX lan_items_kot ON lan_items (restaurant_id, " LAN_KOT_DAY ", " LAN_KOT_NUMBER ") WHERE " LAN_IS_KOT,
          "CREATE TABLE lan_done (restaurant_id TEXT NOT NULL, store TEXT NOT NULL, id TEXT NOT NULL, at INTEGER NOT NULL, since INTEGER,"
          " PRIMARY KEY (restaurant_id, store, id)) WITHOUT ROWID",
          "CREATE INDEX lan_done_at ON lan_done (at)",
          "CREATE INDEX IF NOT EXISTS outbox_docs ON outbox (doc_id)"})      // each bill that comes from others asks whether it has changed here
        tx.run(sql);

    // Read completely before the loop, which deletes the same rows.
    std::vector<std::pair<QString, Json>> texts;
    const auto read = [&](SQLite::Statement &row) { texts.emplace_back(textIn(row.getColumn(0)), parseJson(utf8In(row.getColumn(1))).value_or(Json())); };
    tx.each("SELECT key, value FROM key_values WHERE key GLOB 'lan.set.*' OR key GLOB 'lan.data.*' OR key GLOB 'lan.ovl.*' OR key GLOB 'lan.done.*'", read);
    for (const auto &[key, text] : texts) {
        // "lan.set.r7" gives store "set" and restaurant r7, and so does "lan.set.done.r7".
        // "lan.done.r7" has no store in it and is assigned to "ovl".
        const QStringList parts = key.split('.');                // "lan", the store, perhaps "done", the restaurant
        const bool isOfOrders = parts[1] == u"done";
        const QString store = isOfOrders ? QStringLiteral("ovl") : parts[1], restaurantId = parts.last();
        // An item without a "seen" is left behind: its age would be unknown.
        for (const Json &value : elementsOf(&text))
            if (const auto item = LanItem::fromJson(value); const auto seen = item ? wholeAt(membersOf(&value), "seen") : std::nullopt)
                insert(tx, restaurantId, store, *item, *seen, wholeAt(membersOf(&value), "ok"));
        // Here the member's name is the id and its value the time. `since` stays null, so add()
        // treats these changes as part of the copy.
        for (const auto &done : membersOf(&text))
            if (const auto at = wholeOf(done.value()))
                tx.run("INSERT OR IGNORE INTO lan_done (restaurant_id, store, id, at) VALUES (?, ?, ?, ?)", restaurantId, store, fromJsonText(done.key()), *at);
        tx.run("DELETE FROM key_values WHERE key = ?", key);
    }
}
