/*
 * Runs the report queries over the stored order documents of one restaurant. Each query is BILLS
 * with a condition added. The functions that give lists go through each, which has decodedDocs
 * turn rows into bills and make of each bill what the caller wants. eachDocPaidSince instead hands
 * the undecoded documents to its callback one by one.
 */
#include "features/orders/many_bills.h"
#include "core/db/decode.h"

namespace {

// Literals side by side become one, so a condition can be written straight after BILLS. viewOf
// reads these three columns by position: their order must change in both places.
#define BILLS "SELECT doc_id, seq, data FROM docs WHERE restaurant_id = ? AND kind = 'order' AND "
constexpr const char *ofDays = BILLS "day BETWEEN ? AND ?";

DocView viewOf(SQLite::Statement &s)
{
    return {.docId = utf8In(s.getColumn(0)), .v = 0, .seq = s.getColumn(1).getInt64(), .day = 0, .data = utf8In(s.getColumn(2)), .deleted = false};
}

// `take` makes of each bill what is wanted, on the thread that has read it.
template <template <class> class List, class Take>
auto each(Tx &tx, const char *sql, const QString &restaurantId, qint64 from, qint64 to, Take take)
{
    const auto eachBill = [&](const auto &use) {
        tx.each(sql, [&](SQLite::Statement &s) { use(viewOf(s)); }, restaurantId, from, to);
    };
    using Taken = typename std::invoke_result_t<Take, std::optional<Bill>>::value_type;
    // A factory rather than a reader: whoever calls it gets a JsonReader of its own, so threads
    // needn't share one.
    const auto reader = [take] {
        return [take, reader = std::make_unique<JsonReader>()](const DocView &doc) { return take(Bill::fromStored(doc.id(), reader->readObject(doc.data), doc.seq)); };
    };
    return decodedDocs<Taken, List<Taken>>(eachBill, reader);
}

QList<Bill> billsIn(Tx &tx, const char *sql, const QString &restaurantId, qint64 from, qint64 to)
{
    return each<QList>(tx, sql, restaurantId, from, to, [](std::optional<Bill> bill) { return bill; });
}

}

QList<Bill> billsOfDays(Tx &tx, const QString &restaurantId, int from, int to)
{
    return billsIn(tx, ofDays, restaurantId, from, to);
}

QList<qint64> totalsOfDays(Tx &tx, const QString &restaurantId, int from, int to)
{
    const auto total = [](const std::optional<Bill> &bill) {
        const bool counts = bill && bill->status != BillStatus::Open && bill->status != BillStatus::Voided;
        return counts ? std::optional(bill->total) : std::nullopt;
    };
    return each<QList>(tx, ofDays, restaurantId, from, to, total);
}

// The same words as in the index: only so does SQLite take it.
#define PAID_AT "iif(json_valid(data), coalesce(json_extract(data, '$.x'), json_extract(data, '$.c')), 0)"

QList<Bill> billsPaidBetween(Tx &tx, const QString &restaurantId, qint64 from, qint64 to)
{
    return billsIn(tx, BILLS PAID_AT " BETWEEN ? AND ?", restaurantId, from, to);
}

void eachDocPaidSince(Tx &tx, const QString &restaurantId, qint64 from, const std::function<void(const DocView &)> &use)
{
    tx.each(BILLS PAID_AT " >= ?", [&](SQLite::Statement &s) { use(viewOf(s)); }, restaurantId, from);
}

QList<Bill> billsChangedLater(Tx &tx, const QString &restaurantId, int from, int to)
{
    // Both keys are sought as plain text, quotes and colon included, without parsing. A space
    // before the colon in the stored JSON would hide a bill from this.
    return billsIn(tx, BILLS "day BETWEEN ? AND ? AND (instr(data, '\"eh\":') > 0 OR instr(data, '\"vd\":') > 0)", restaurantId, from, to);
}
