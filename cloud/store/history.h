#pragma once
// What happened to a restaurant's money accounts, customers, suppliers and stock items, entry by entry.
#include "cloud/store/store.h"
#include "core/json/json.h"

namespace cloud {

// Documents are named by kind and id: "acc/cash". An entry has an "id" and a time, "at", in milliseconds.
void addEntry(Tx &tx, const QString &restaurantId, const JsonObject &entry, const QStringList &ofDocs);
std::optional<JsonObject> entryWith(Tx &tx, const QString &restaurantId, const QString &id);

// The newest first. What comes after an entry is older, or as old with a lower id.
struct EntryPlace {
    qint64 at;
    QString id;
};
JsonArray entriesOf(Tx &tx, const QString &restaurantId, const QString &doc, const std::optional<EntryPlace> &after, int most);

std::vector<JsonObject> entriesAfter(Tx &tx, const QString &restaurantId, const QString &doc, qint64 at);   // the oldest first

QStringList docsBeside(Tx &tx, const QString &restaurantId, const QString &doc);   // that have an entry in common with it

void eachEntry(Tx &tx, const QString &restaurantId, qint64 from, qint64 to, const std::function<void(const JsonObject &entry)> &use);

}
