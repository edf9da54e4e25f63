#pragma once
// A restaurant's documents in the order in which they changed. Each device asks for those after the last that it has.
#include "cloud/store/store.h"
#include "core/db/docs.h"
#include "core/json/json.h"
#include "features/account/document_kinds.h"

namespace cloud {

void markChanged(Tx &tx, const QString &restaurantId, const QString &kind, const QString &docId);   // the newest from now on
std::vector<DocRow> docsSince(Tx &tx, const QString &restaurantId, const QString &kind, qint64 seq, int most);
qint64 newestSeq(Tx &tx, const QString &restaurantId);

// Bills and boards, which have a number of their own to follow. A board's document that is gone stays as null, so that
// every device hears of it.
void storeBoardDoc(Tx &tx, const QString &restaurantId, const QString &kind, const QString &docId, const Json &data);
std::vector<DocRow> ordersSince(Tx &tx, const QString &restaurantId, qint64 seq, int most);
// For a device that begins: print jobs and bills only from then on, and the bills last.
std::vector<DocRow> allOrders(Tx &tx, const QString &restaurantId, qint64 firstJob, qint64 firstDay, int mostBills);
void dropJobs(Tx &tx, const QString &restaurantId, qint64 before);   // print jobs; some at a time, as years of them may be there
qint64 newestOrderSeq(Tx &tx, const QString &restaurantId);
JsonArray docsJson(const std::vector<DocRow> &docs);   // as tills read them

}
