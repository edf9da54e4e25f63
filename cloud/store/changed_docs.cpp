/*
 * Reads and marks documents by the number of their last change. Writes take a new number from
 * nextSeq, and the readers return what lies beyond a number that the caller gives. Bills and
 * boards are told apart from the other kinds by one shared condition, so ordersSince and
 * newestOrderSeq speak of the same documents. docsJson turns the rows into what is sent.
 */
#include "cloud/store/changed_docs.h"
#include "cloud/store/restaurants.h"

namespace cloud {

namespace {

const Tables tables("CREATE INDEX IF NOT EXISTS docs_seq ON docs (restaurant_id, seq);");

// docsOf reads these columns by position, so their order here and there must stay the same.
#define CHANGED_DOCS "SELECT kind, doc_id, v, seq, day, data FROM docs WHERE restaurant_id = ?"
#define JOBS " AND " DOC_HAS_AT " AND kind = 'pj' AND " DOC_AT
// Names the kinds to leave out: a new kind counts as an order until it is added here.
#define OF_ORDERS " AND kind NOT IN ('menu', 'inv', 'acc', 'cus', 'sup', 'exp')"

template <class... V>
std::vector<DocRow> docsOf(Tx &tx, const QString &restaurantId, std::string_view sql, const V &...values)
{
    std::vector<DocRow> docs;
    const auto add = [&](SQLite::Statement &row) {
        docs.push_back({.restaurantId = restaurantId, .kind = textIn(row.getColumn(0)), .docId = textIn(row.getColumn(1)), .v = row.getColumn(2).getInt64(),
                        .seq = row.getColumn(3).getInt64(), .day = row.getColumn(4).getInt64(), .data = std::string(utf8In(row.getColumn(5)))});
    };
    tx.each(sql, add, restaurantId, values...);
    return docs;
}

}

void markChanged(Tx &tx, const QString &restaurantId, const QString &kind, const QString &docId)
{
    // Only the number changes; data and version stay. For a document that doesn't exist no row is
    // touched, though a number is used up.
    tx.run("UPDATE docs SET seq = ? WHERE restaurant_id = ? AND kind = ? AND doc_id = ?", nextSeq(tx, restaurantId), restaurantId, kind, docId);
}

std::vector<DocRow> docsSince(Tx &tx, const QString &restaurantId, const QString &kind, qint64 seq, int most)
{
    return docsOf(tx, restaurantId, CHANGED_DOCS " AND kind = ? AND seq > ? ORDER BY seq LIMIT ?", kind, seq, most);
}

qint64 newestSeq(Tx &tx, const QString &restaurantId)
{
    const auto read = [](SQLite::Statement &row) { return qint64(row.getColumn(0).getInt64()); };
    // The restaurant must exist, as value() throws when there is no row.
    return firstRow(tx, "SELECT seq FROM restaurants WHERE id = ?", read, restaurantId).value();
}

void storeBoardDoc(Tx &tx, const QString &restaurantId, const QString &kind, const QString &docId, const Json &data)
{
    putDoc(tx, restaurantId, kind, docId, writeJson(data, WholeNumbers::AsIntegers), {.seq = nextSeq(tx, restaurantId)});
}

std::vector<DocRow> ordersSince(Tx &tx, const QString &restaurantId, qint64 seq, int most)
{
    return docsOf(tx, restaurantId, CHANGED_DOCS " AND seq > ?" OF_ORDERS " ORDER BY seq LIMIT ?", seq, most);
}

std::vector<DocRow> allOrders(Tx &tx, const QString &restaurantId, qint64 firstJob, qint64 firstDay, int mostBills)
{
    std::vector<DocRow> docs = docsOf(tx, restaurantId, CHANGED_DOCS " AND kind NOT IN ('order', 'pj')" OF_ORDERS);
    std::ranges::move(docsOf(tx, restaurantId, CHANGED_DOCS JOBS " >= ?", firstJob), std::back_inserter(docs));
    // When there are more than mostBills, those with the lowest numbers come, so every bill left
    // out has a higher number than the last one given.
    std::ranges::move(docsOf(tx, restaurantId, CHANGED_DOCS " AND kind = 'order' AND day >= ? ORDER BY seq LIMIT ?", firstDay, mostBills), std::back_inserter(docs));
    return docs;
}

void dropJobs(Tx &tx, const QString &restaurantId, qint64 before)
{
    constexpr int atOnce = 50;
    // A job with a time of 0 is passed over, as the range begins at 1. With 50 at once, 120 old
    // jobs take at least three calls.
    for (const DocRow &job : docsOf(tx, restaurantId, CHANGED_DOCS JOBS " BETWEEN 1 AND ? LIMIT ?", before, atOnce))
        storeBoardDoc(tx, restaurantId, job.kind, job.docId, nullptr);
}

qint64 newestOrderSeq(Tx &tx, const QString &restaurantId)
{
    const auto read = [](SQLite::Statement &row) { return qint64(row.getColumn(0).getInt64()); };
    // A restaurant that has neither bills nor boards yet gets 0.
    return firstRow(tx, "SELECT seq FROM docs WHERE restaurant_id = ?" OF_ORDERS " ORDER BY seq DESC LIMIT 1", read, restaurantId).value_or(0);
}

JsonArray docsJson(const std::vector<DocRow> &docs)
{
    JsonArray list;
    for (const DocRow &doc : docs) {
        // Data that can't be parsed goes out as null, the same as a board's document that is gone.
        // Only bills carry their version.
        JsonObject entry{{"k", jsonText(doc.kind)}, {"id", jsonText(doc.docId)}, {"seq", doc.seq}, {"data", parseJson(doc.data).value_or(Json())}};
        if (doc.kind == DocKind::bill)
            entry["v"] = doc.v;
        list.push_back(std::move(entry));
    }
    return list;
}

}
