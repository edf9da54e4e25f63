#pragma once
// Documents: every synced record of a restaurant is one row of JSON, told apart by kind and id.
#include "core/db/tx.h"
#include <functional>
#include <optional>
#include <vector>

struct DocRow {
    QString restaurantId, kind, docId;
    qint64 v = 0;          // the server's version
    qint64 seq = 0;        // the server's sequence number; 0: the server has not taken it yet
    qint64 day = 0;        // business day of a bill, yyyymmdd
    std::string data;      // the document as JSON
    bool deleted = false;  // a mark of the store that owns the kind; queries don't leave such rows out

    bool operator==(const DocRow &) const = default;
};

// What a write changes beside the data. Columns not given keep their stored values; in a new row they are 0.
struct DocColumns {
    std::optional<qint64> v = {}, seq = {}, day = {};
    std::optional<bool> deleted = {};
};

void putDoc(Tx &tx, const QString &restaurantId, const QString &kind, const QString &docId, const std::string &data,
            const DocColumns &columns = {});
std::optional<DocRow> getDoc(Tx &tx, const QString &restaurantId, const QString &kind, const QString &docId);
int deleteDoc(Tx &tx, const QString &restaurantId, const QString &kind, const QString &docId);
std::vector<DocRow> docsOfKind(Tx &tx, const QString &restaurantId, const QString &kind);

// The same without copies, for long lists: a view lasts until the next one.
struct DocView {
    std::string_view docId;
    qint64 v, seq, day;
    std::string_view data;
    bool deleted;

    QString id() const { return QString::fromUtf8(docId.data(), qsizetype(docId.size())); }
};
void eachDocOfKind(Tx &tx, const QString &restaurantId, const QString &kind, const std::function<void(const DocView &)> &use);

// Print jobs and the kitchen's stages of the counter's dishes are soon over, and kept for years: an index finds the latest.
#define DOC_HAS_AT "(kind = 'pj' OR kind = 'kds')"
#define DOC_AT "iif(json_valid(data), coalesce(json_extract(data, '$.at'), 0), 0)"
std::vector<DocRow> docsFrom(Tx &tx, const QString &restaurantId, const QString &kind, qint64 milliseconds);

// Bills: the documents of kind "order".
std::vector<DocRow> docsOfDay(Tx &tx, const QString &restaurantId, qint64 day);
void eachDocOfDay(Tx &tx, const QString &restaurantId, qint64 day, const std::function<void(const DocView &)> &use);
bool hasDocsOfDay(Tx &tx, const QString &restaurantId, qint64 day);
std::vector<DocRow> unpostedBills(Tx &tx, const QString &restaurantId);        // those, and every unpaid one

// What a live query on these documents names.
std::string docsTopic(const QString &restaurantId, const QString &kind);
