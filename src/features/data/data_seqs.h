#pragma once
// How much this device has of a restaurant's records on the server. Each kind is numbered by its changes: "inv", "acc",
// "cus", "sup" and "exp". The menu has a version.
#include "core/db/tx.h"

qint64 dataSeq(Tx &tx, const QString &restaurantId, const char *records);
void setDataSeq(Tx &tx, const QString &restaurantId, const char *records, qint64 seq);

// The next exchange brings the records whole that operations of this kind change: "menu", "stock" or "money".
void reloadRecords(Tx &tx, const QString &restaurantId, const QString &kind);
