/*
 * Keeps the changes that devices of a restaurant tell each other about directly, until the
 * server's answer on them is known. takeDataItems first handles the answers that came along, then
 * stores new items and applies their effects to the local records. While an item waits, its "ok"
 * is null; answers or a page of history settle it. Since effects add up, a record that may hold
 * one twice is read from the server again. AwaitedChanges tells which operations depend on waiting
 * ones, and the last functions deal with items that have waited for long.
 */
#include "features/data/peer_data.h"
#include "core/db/docs.h"
#include "core/network/paths.h"
#include "features/data/data_seqs.h"
#include "features/data/data_sync.h"
#include "features/data/money_effects.h"
#include "features/data/operations.h"
#include "features/data/pending_txn.h"
#include "features/data/stock_effects.h"
#include "features/menu/menu_patch.h"
#include <algorithm>

// Five minutes for a change to be settled in the usual way, and ten between two searches for the
// same entry in the history.
static constexpr qint64 sentWithin = 300'000, lookedForEvery = 600'000;   // milliseconds

static QString kindOf(const LanItem &item)
{
    return textAt(item.data, "k").value_or(QString());
}

static bool isData(const LanItem &item)
{
    // A menu patch with a problem is passed over here, whereas changeMenuBy throws: what another
    // device sent must not stop the rest.
    const bool isOurs = std::ranges::any_of(dataKinds, [kind = kindOf(item)](const char *ours) { return kind == QLatin1String(ours); });
    return isOurs && (kindOf(item) != u"menu" || !menuPatchProblem(groupAt(item.data, "patch")));
}

static void apply(Tx &tx, const QString &restaurantId, const LanItem &item)
{
    JsonObject operation = item.data;
    // The id travels beside the data, but applying an expense finds its record by the "id" in the
    // operation.
    operation["id"] = jsonText(item.id);
    if (kindOf(item) == u"menu")
        applyToMenu(tx, restaurantId, groupAt(operation, "patch"));
    else if (kindOf(item) == u"stock")
        applyStock(tx, restaurantId, operation);
    else
        applyMoney(tx, restaurantId, operation);
}

// New stock items that the server didn't want: its list won't say so.
static void forgetNewItems(Tx &tx, const QString &restaurantId, const QStringList &refused)
{
    // The query reads the operation from lan_items, so this has to run before the refused items
    // are dropped. It takes records with seq 0 alone, which leaves an item that the server knows
    // in place. The ids are gathered first so that docs isn't changed while it is being read.
    QStringList fresh;
    for (const QString &id : refused)
        tx.each("SELECT doc_id FROM docs WHERE restaurant_id = ?1 AND kind = 'inv' AND seq = 0 AND doc_id ="
                " (SELECT json_extract(data, '$.item') FROM lan_items WHERE restaurant_id = ?1 AND store = 'data' AND id = ?2 AND json_extract(data, '$.op') = 'item')",
                [&fresh](SQLite::Statement &row) { fresh << textIn(row.getColumn(0)); }, restaurantId, id);
    for (const QString &id : fresh)
        deleteDoc(tx, restaurantId, "inv", id);
}

// Ledgers that show them as not sent yet read the server's again.
static QStringList markTaken(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const QStringList &ids, std::optional<qint64> since = {})
{
    const QStringList kinds = overlay.markOk(tx, restaurantId, ids, since);
    if (!kinds.isEmpty())
        tx.touch(overlay.topic(restaurantId));
    return kinds;
}

// The server has these. If it had them when this device last asked, they are in that copy, too.
static bool confirm(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const LanAnswers &answers)
{
    const QStringList taken = markTaken(tx, overlay, restaurantId, answers.taken, answers.serverTime);
    const auto fetched = overlay.lastFetched(tx, restaurantId);
    // An item was applied here when it arrived. If the last fetch was at 1000 and the server's
    // answer is of 900, the fetched copy held it as well, and it may count twice. An answer of
    // 1100 is later than the copy, so nothing is reloaded for it. Without a server time it can't
    // be told, and the taken kinds are reloaded. If nothing was ever fetched, there is no copy to
    // doubt.
    QStringList unsure = fetched && (!answers.serverTime || *answers.serverTime <= *fetched) ? taken : QStringList();
    unsure.removeAll(QStringLiteral("menu"));                    // whose patches set values, as often as one likes
    unsure += overlay.markOk(tx, restaurantId, answers.refused); // and those were never true
    forgetNewItems(tx, restaurantId, answers.refused);
    overlay.drop(tx, restaurantId, answers.refused);
    for (const QString &kind : unsure)
        reloadRecords(tx, restaurantId, kind);
    return !unsure.isEmpty();
}

LanOverlay dataOverlay()
{
    return LanOverlay(QStringLiteral("data"));
}

QList<MoneyTxn> peerTxnsNow(Tx &tx, const QString &restaurantId)
{
    const LanOverlay overlay = dataOverlay();
    const QStringList taken = overlay.okIds(tx, restaurantId);
    const QSet<QString> booked(taken.begin(), taken.end());
    QList<MoneyTxn> txns;
    // What is marked as taken is left out, because the server's ledger shows it. Operations that
    // pendingTxn makes no entry of are passed over, too.
    for (const LanItem &item : overlay.items(tx, restaurantId, QStringLiteral("money")))
        if (auto txn = booked.contains(item.id) ? std::nullopt : pendingTxn(item.id, item.data))
            txns << *std::move(txn);
    return txns;
}

LanItem dataItem(const OutboxRow &change, const QString &device)
{
    JsonObject data = parseJsonObject(change.data);
    // The kind goes into the data, where kindOf looks for it on the device that receives it.
    data["k"] = jsonText(change.kind);
    data.stable_erase("was");                                    // for this device alone
    return {.id = change.id, .dev = device, .data = std::move(data)};
}

bool takeDataItems(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const std::vector<LanItem> &items)
{
    bool isUnsure = false;
    // With |= confirm runs for every item, even after one was unsure; a short-circuiting || would
    // skip the answers of the others.
    for (const LanItem &item : items)
        isUnsure |= confirm(tx, overlay, restaurantId, answersIn(item));
    std::vector<LanItem> ours;
    std::ranges::copy_if(items, std::back_inserter(ours), isData);
    // Applying an operation twice would change a balance twice, so this goes through what add
    // gives back and not through all of ours.
    for (const LanItem &item : overlay.add(tx, restaurantId, ours))
        tx.attempt([&] { apply(tx, restaurantId, item); });
    return isUnsure || overlay.mayBeTwice(tx, restaurantId);
}

// The records that an operation replaces, and the entries that it undoes.
static QStringList recordsIn(const JsonObject &operation)
{
    QStringList ids;
    for (const char *key : {"item", "acc", "cus", "sup", "exp", "txn"})
        if (const auto id = textAt(operation, key))
            ids << *id;
    // A menu patch names what it replaces by its keys, other operations by the fields above.
    for (const auto &entry : groupAt(operation, "patch"))
        ids << fromJsonText(entry.key());
    return ids;
}

AwaitedChanges::AwaitedChanges(Tx &tx, const LanOverlay &overlay, const QString &restaurantId)
{
    std::vector<std::pair<QString, JsonObject>> operations;
    // IS NOT treats null as a value: rows without "until" or "t" stay in, where != would lose
    // them. Sales are left out. The operations are gathered before the loop below runs further
    // queries for each.
    tx.each("SELECT id, data FROM lan_items WHERE restaurant_id = ? AND store = 'data' AND ok IS NULL AND until IS NOT 0 AND seen >= ? AND json_extract(data, '$.t') IS NOT 'sale'",
            [&](SQLite::Statement &row) { operations.emplace_back(textIn(row.getColumn(0)), parseJsonObject(utf8In(row.getColumn(1)))); }, restaurantId, overlay.oldestKept(tx));
    for (const auto &[id, operation] : operations) {
        add(id, operation);
        // A record with seq 0 is one that the server hasn't confirmed, so what uses it has to wait
        // for the operation that makes it.
        for (const QString &record : recordsIn(operation))
            tx.each("SELECT 1 FROM docs WHERE restaurant_id = ? AND kind IN ('inv', 'acc', 'cus', 'sup') AND doc_id = ? AND seq = 0",
                    [&](SQLite::Statement &) { add(m_new, record, wholeAt(operation, "at").value_or(0)); }, restaurantId, record);
    }
    // Bills that wait count as new, too, for operations that name them in "ref".
    tx.each("SELECT doc_id, at FROM lan_items WHERE restaurant_id = ? AND store = 'ovl' AND kind IN ('order', 'dlv') AND ok IS NULL AND until IS NOT 0 AND seen >= ?",
            [this](SQLite::Statement &row) { add(m_new, textIn(row.getColumn(0)), row.getColumn(1).getInt64()); }, restaurantId, overlay.oldestKept(tx));
}

void AwaitedChanges::add(Times &times, const QString &id, qint64 at)
{
    // Keeps the earliest time, whatever the order of arrival: 500 and then 300 leaves 300.
    times[id] = std::min(times.value(id, at), at);
}

void AwaitedChanges::add(const QString &id, const JsonObject &operation)
{
    // The operation's own id is among them, so that one which undoes or edits it through "txn" or
    // "exp" is found to depend on it.
    for (const QString &replaced : recordsIn(operation) + QStringList{id})
        add(m_replaced, replaced, wholeAt(operation, "at").value_or(0));
}

bool AwaitedChanges::concern(const JsonObject &operation) const
{
    if (m_replaced.isEmpty() && m_new.isEmpty())
        return false;
    const qint64 at = wholeAt(operation, "at").value_or(0);
    // An id that isn't waited for gets the operation's own time as the default, and at < at is
    // false. For an operation at 200, a change at 150 concerns it, and one at 200 or later
    // doesn't.
    const auto isAnyIn = [at](const Times &times, const QStringList &ids) { return std::ranges::any_of(ids, [&](const QString &id) { return times.value(id, at) < at; }); };
    QStringList used = itemIdsOf(operation) + accountIdsOf(operation) + customerIdsOf(operation) + supplierIdsOf(operation);
    if (const auto bill = textAt(operation, "ref"))
        used << *bill;
    // Replacing a record depends on earlier replacements of it, since their order decides what
    // remains. Adding to a balance doesn't, as sums come out the same in any order; it needs just
    // the record or bill to be there.
    return isAnyIn(m_replaced, recordsIn(operation)) || isAnyIn(m_new, used);
}

std::vector<OutboxRow> soldByOthers(Tx &tx, const QString &restaurantId, int most)
{
    std::vector<OutboxRow> sold;
    // Finds what others sold and the server hasn't answered for, last seen over five minutes ago.
    // Either it is a sale on an order that is stored here with v above 0, or it concerns a
    // customer with seq 0 and isn't an opening. If the bill has a waiting change at 100, a sale at
    // 150 is held back, while a change at 200 lets it through. Each line must be a pair with a
    // plus amount: ["a", 500] passes, ["a", -500] or 0 rules the operation out. Money has its
    // lines in "l", stock in "lines".
    tx.each("SELECT id, kind, data FROM lan_items AS item"
            " LEFT JOIN (SELECT doc_id AS bill, min(at) AS since FROM lan_items WHERE restaurant_id = ?1 AND store = 'ovl' AND ok IS NULL GROUP BY doc_id)"
            " ON bill = json_extract(data, '$.ref')"
            " WHERE restaurant_id = ?1 AND store = 'data' AND ok IS NULL AND until IS NULL AND seen < ?2"
            " AND (since IS NULL OR since > at)"             // else it belongs to a change of the bill that isn't there either
            " AND coalesce(json_extract(data, '$.nt'), '') NOT GLOB 'Edited *'"      // as does this: it may be as old as the bill
            " AND EXISTS (SELECT 1 FROM docs WHERE docs.restaurant_id = ?1 AND ("
            "docs.kind = 'order' AND docs.doc_id = json_extract(item.data, '$.ref') AND docs.v > 0 AND json_extract(item.data, '$.t') = 'sale'"
            " OR docs.kind = 'cus' AND docs.doc_id = json_extract(item.data, '$.cus') AND docs.seq = 0 AND json_extract(item.data, '$.open') IS NULL))"
            " AND NOT EXISTS (SELECT 1 FROM json_each(item.data, iif(item.kind = 'money', '$.l', '$.lines')) WHERE iif(type = 'array', json_extract(value, '$[1]'), 0) <= 0)"
            " ORDER BY item.rowid LIMIT ?3",
            [&](SQLite::Statement &row) {
                sold.push_back({.id = textIn(row.getColumn(0)), .restaurantId = restaurantId, .kind = textIn(row.getColumn(1)), .docId = {}, .op = {},
                                .data = std::string(utf8In(row.getColumn(2)))});
            }, restaurantId, tx.clock().milliseconds() - sentWithin, most);
    return sold;
}

// If the operation changes nothing, it is marked as taken at once. Otherwise clearing "asked" lets
// historyToRead look for it on its next call, without the ten minutes between searches.
void mayBeThere(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const QString &id, bool changesNothing)
{
    if (changesNothing)
        markTaken(tx, overlay, restaurantId, {id});
    else
        tx.run("UPDATE lan_items SET asked = NULL WHERE restaurant_id = ? AND store = 'data' AND id = ?", restaurantId, id);
}

// The page that begins with it. Nothing for what only sets values: it has no entry.
static std::optional<QString> pageWith(const QString &id, const JsonObject &operation)
{
    // One millisecond is added so that the entry itself lies before the limit: for an entry at
    // 1000 the page is asked for before 1001.
    const auto page = [](const char *whose, const QString &of, qint64 at) { return whose + pathPart(of) + "&before=" + QString::number(at + 1); };
    if (const auto txn = pendingTxn(id, operation)) {
        // One ledger is enough to find the entry, so the customer's is preferred, then the
        // supplier's, then that of the first account.
        if (txn->customer)
            return page("/money/txns?cu=", *txn->customer, txn->at);
        return txn->supplierId ? page("/money/txns?sp=", *txn->supplierId, txn->at) : page("/money/txns?acc=", txn->lines.front().accountId, txn->at);
    }
    // An operation with "item" saves or changes the item's record and is no movement, so there is
    // no page to look for.
    const QStringList items = memberOf(operation, "item") ? QStringList() : itemIdsOf(operation);
    return items.isEmpty() ? std::nullopt : std::optional(page("/stock/moves?item=", items.first(), wholeAt(operation, "at").value_or(0)));
}

std::optional<QString> historyToRead(Tx &tx, const QString &restaurantId)
{
    const qint64 now = tx.clock().milliseconds();
    // Gathered first, because the loop updates the table that this query reads.
    std::vector<LanItem> waiting;
    tx.each("SELECT id, data FROM lan_items WHERE restaurant_id = ? AND store = 'data' AND kind IN ('money', 'stock') AND ok IS NULL AND seen < ?"
            " AND coalesce(asked, 0) < ? AND json_extract(data, '$.t') IS NOT 'sale' ORDER BY rowid",
            [&](SQLite::Statement &row) { waiting.push_back({.id = textIn(row.getColumn(0)), .dev = {}, .data = parseJsonObject(utf8In(row.getColumn(1)))}); },
            restaurantId, now - sentWithin, now - lookedForEvery);
    for (const LanItem &item : waiting) {
        // Noted even when there turns out to be no page, so that such an item isn't tried again at
        // each call. The loop ends at the first page; items after it keep their "asked" and get
        // their turn in later calls.
        tx.run("UPDATE lan_items SET asked = ? WHERE restaurant_id = ? AND store = 'data' AND id = ?", now, restaurantId, item.id);
        if (auto page = pageWith(item.id, item.data))
            return page;
    }
    return std::nullopt;
}

bool forgetInHistory(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const JsonObject &page)
{
    QStringList found;
    // A page has the entries of money or of stock; the key that it lacks finds nothing.
    for (const char *entries : {"txns", "moves"})
        tx.each("SELECT id FROM lan_items WHERE restaurant_id = ? AND store = 'data' AND ok IS NULL"
                " AND id IN (SELECT json_extract(value, '$.id') FROM json_each(?))",
                [&found](SQLite::Statement &row) { found << textIn(row.getColumn(0)); }, restaurantId, writeJson(elementsOf(memberOf(page, entries))));
    // An entry in the server's history is proof that it was taken. Marking comes before dropping,
    // as it reports the kinds whose records must be read again: they may hold the effect both from
    // the other device and from the server.
    const QStringList kinds = overlay.markOk(tx, restaurantId, found);
    overlay.drop(tx, restaurantId, found);
    for (const QString &kind : kinds)
        reloadRecords(tx, restaurantId, kind);
    return !kinds.isEmpty();
}
