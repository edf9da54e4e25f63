#include "cloud/store/changed_docs.h"
#include "cloud/store/restaurants.h"

namespace cloud {

void markChanged(Tx &tx, const QString &restaurantId, const QString &kind, const QString &docId)
{
    tx.run("UPDATE docs SET seq = ? WHERE restaurant_id = ? AND kind = ? AND doc_id = ?", nextSeq(tx, restaurantId), restaurantId, kind, docId);
}

std::vector<DocRow> docsSince(Tx &tx, const QString &restaurantId, const QString &kind, qint64 seq, int most)
{
    std::vector<DocRow> docs;
    const auto add = [&](SQLite::Statement &row) {
        docs.push_back({.restaurantId = restaurantId, .kind = kind, .docId = textIn(row.getColumn(0)), .v = row.getColumn(1).getInt64(),
                        .seq = row.getColumn(2).getInt64(), .day = row.getColumn(3).getInt64(), .data = row.getColumn(4).getString()});
    };
    tx.each("SELECT doc_id, v, seq, day, data FROM docs WHERE restaurant_id = ? AND kind = ? AND seq > ? ORDER BY seq LIMIT ?", add,
            restaurantId, kind, seq, most);
    return docs;
}

qint64 newestSeq(Tx &tx, const QString &restaurantId)
{
    const auto read = [](SQLite::Statement &row) { return qint64(row.getColumn(0).getInt64()); };
    return firstRow(tx, "SELECT seq FROM restaurants WHERE id = ?", read, restaurantId).value();
}

}
