#include "features/orders/many_bills.h"
#include "core/db/decode.h"

namespace {

#define BILLS "SELECT doc_id, seq, data FROM docs WHERE restaurant_id = ? AND kind = 'order' AND "

QList<Bill> billsIn(Tx &tx, const char *sql, const QString &restaurantId, qint64 from, qint64 to)
{
    const auto eachBill = [&](const auto &use) {
        const auto row = [&](SQLite::Statement &s) {
            use({.docId = utf8In(s.getColumn(0)), .v = 0, .seq = s.getColumn(1).getInt64(), .day = 0, .data = utf8In(s.getColumn(2)), .deleted = false});
        };
        tx.each(sql, row, restaurantId, from, to);
    };
    const auto reader = [] {
        return [reader = std::make_unique<JsonReader>()](const DocView &doc) { return Bill::fromStored(doc.id(), reader->readObject(doc.data), doc.seq); };
    };
    std::vector<Bill> bills = decodedDocs<Bill>(eachBill, reader);
    return {std::move_iterator(bills.begin()), std::move_iterator(bills.end())};
}

}

QList<Bill> billsOfDays(Tx &tx, const QString &restaurantId, int from, int to)
{
    return billsIn(tx, BILLS "day BETWEEN ? AND ?", restaurantId, from, to);
}

// The same words as in the index: only so does SQLite take it.
QList<Bill> billsPaidBetween(Tx &tx, const QString &restaurantId, qint64 from, qint64 to)
{
    return billsIn(tx, BILLS "iif(json_valid(data), coalesce(json_extract(data, '$.x'), json_extract(data, '$.c')), 0) BETWEEN ? AND ?", restaurantId, from, to);
}
