#pragma once
// A restaurant's documents in the order in which they changed. Each device asks for those after the last that it has.
#include "cloud/store/store.h"
#include "core/db/docs.h"

namespace cloud {

void markChanged(Tx &tx, const QString &restaurantId, const QString &kind, const QString &docId);   // the newest from now on
std::vector<DocRow> docsSince(Tx &tx, const QString &restaurantId, const QString &kind, qint64 seq, int most);
qint64 newestSeq(Tx &tx, const QString &restaurantId);

}
