/*
 * Finds bills with seq 0 for which no change is queued or waiting in lan_items, and queues them
 * again at growing intervals. lostBills picks those that are due, and requeueBills takes such a
 * list, checks it against the present state and queues what still applies. Both go by a record for
 * each restaurant, kept among the key values, of how often and when each bill was queued again.
 */
#include "features/orders/lost_bills.h"
#include "core/db/key_values.h"
#include "features/orders/order_changes.h"
#include <algorithm>
#include <map>

namespace {

constexpr int mostRequeues = 5;
constexpr size_t mostRecorded = 500;

// The wait is 10 minutes after the first time, then 40, 160 and 640; after the fifth there is no
// further one. isDueAgain needs a count of at least 1, as it would otherwise shift by a negative
// number.
struct Requeued {
    qint64 count = 0, at = 0;                // how often, and when last, in milliseconds

    // Ten minutes after the first time, and four times as long after each further one.
    bool isDueAgain(qint64 now) const { return count < mostRequeues && now - at >= 600'000LL << 2 * (count - 1); }
};
using Record = std::map<QString, Requeued>;   // by bill id

QString recordKey(const QString &restaurantId) { return "orders.requeued." + restaurantId; }

Record readRecord(Tx &tx, const QString &restaurantId)
{
    Record record;
    const JsonObject json = parseJsonObject(getValue(tx, recordKey(restaurantId)).value_or(QString()).toStdString());
    // A record with another "v", or none, is read as empty, and its bills count as never queued
    // again.
    if (wholeAt(json, "v") != 2)
        return record;
    for (const auto &entry : groupAt(json, "b")) {
        const JsonArray &pair = elementsOf(&entry.value());
        // Entries of another shape are skipped. A count below 1 is raised to 1 for the shift in
        // isDueAgain.
        if (pair.size() == 2 && pair[0].is_int64() && pair[1].is_int64())
            record[fromJsonText(entry.key())] = {std::max<qint64>(pair[0].get_int64(), 1), pair[1].get_int64()};
    }
    return record;
}

void writeRecord(Tx &tx, const QString &restaurantId, const Record &record)
{
    std::vector<std::pair<QString, Requeued>> newest(record.begin(), record.end());
    // Newest first, so that the cut to 500 drops the entries that have waited longest.
    std::ranges::sort(newest, std::greater(), [](const auto &entry) { return entry.second.at; });
    newest.resize(std::min(newest.size(), mostRecorded));
    JsonObject bills;
    for (const auto &[id, requeued] : newest)
        bills[jsonText(id)] = {requeued.count, requeued.at};
    setValue(tx, recordKey(restaurantId), QString::fromStdString(writeJson(JsonObject{{"v", 2}, {"b", std::move(bills)}})));
}

// No change of these is on its way: from here, or from the device that made it. During a long failure they are few among many.
QStringList billsLeftBehind(Tx &tx, const QString &restaurantId)
{
    QStringList ids;
    tx.each("SELECT doc_id FROM docs WHERE restaurant_id = ?1 AND kind = 'order' AND seq = 0"
            " AND doc_id NOT IN (SELECT doc_id FROM outbox WHERE restaurant_id = ?1 AND kind = 'order')"
            " AND doc_id NOT IN (SELECT doc_id FROM lan_items WHERE restaurant_id = ?1 AND store = 'ovl')",
            [&](SQLite::Statement &row) { ids << textIn(row.getColumn(0)); }, restaurantId);
    return ids;
}

}

std::vector<DocRow> lostBills(Tx &tx, const QString &restaurantId)
{
    std::vector<DocRow> bills;
    if (!mayBillHere(tx, restaurantId)) {
        setValue(tx, recordKey(restaurantId), std::nullopt);       // for whoever may bill again, all begins anew
        return bills;                            // the server shows them none, or wouldn't take it
    }
    const Record record = readRecord(tx, restaurantId);
    // A bill without an entry is due at once.
    for (const QString &id : billsLeftBehind(tx, restaurantId))
        if (const auto earlier = record.find(id); earlier == record.end() || earlier->second.isDueAgain(tx.clock().milliseconds()))
            bills.push_back(*getDoc(tx, restaurantId, DocKind::bill, id));
    return bills;
}

void requeueBills(Tx &tx, const QString &restaurantId, const std::vector<DocRow> &lost)
{
    const QStringList left = billsLeftBehind(tx, restaurantId);
    Record record = readRecord(tx, restaurantId);
    for (const DocRow &each : lost) {
        // `lost` may have been read some time ago, so the bill is fetched again and its present
        // data is queued. One that is gone, or has a change on its way by now, is passed over.
        const auto bill = getDoc(tx, restaurantId, each.kind, each.docId);
        if (!bill || !left.contains(bill->docId))
            continue;
        JsonObject data = parseJsonObject(bill->data);
        // Such a bill is neither queued nor counted.
        if (textAt(data, "s") == u"v")
            continue;
        // These members are left out of the queued change only; `data` is a copy, and the stored
        // document keeps them.
        data.stable_erase("by");
        data.stable_erase("ed");
        data.stable_erase("lk");
        queueOrderChange(tx, restaurantId,
                         {.kind = bill->kind, .op = QStringLiteral("put"), .docId = bill->docId, .details = {{"data", std::move(data)}}});
        // A bill new to the record begins here with a count of 0, so the count written is at least
        // 1.
        Requeued &requeued = record[bill->docId];
        requeued = {requeued.count + 1, tx.clock().milliseconds()};
    }
    writeRecord(tx, restaurantId, record);
}
