#pragma once
// Bills and boards as the server sends them, and how far this device has followed its changes.
#include "core/db/tx.h"
#include "core/json/json.h"

// All changes up to this number of the server's are here. 0: none is, and the next exchange brings everything anew.
qint64 ordersSeq(Tx &tx, const QString &restaurantId);
bool isOrdersKnown(Tx &tx, const QString &restaurantId);           // since somebody has signed in here, the server has told of bills and boards
std::string ordersSeqTopic(const QString &restaurantId);
void setOrdersSeq(Tx &tx, const QString &restaurantId, qint64 seq);

// A bill stays as it is here while a change of it waits for the server. Gives what was left out so.
JsonArray storeServerDocs(Tx &tx, const QString &restaurantId, const Json *docs);

// A reply to what was asked `since` moves ordersSeq on. Bills that it had to leave as they are may be so for days, and the server says them
// once: they are kept, and looked at again with each reply. `docs`: those, and the reply's own.
Json docsWithKept(Tx &tx, const QString &restaurantId, const JsonObject &reply, qint64 since);
void storeDocsReply(Tx &tx, const QString &restaurantId, const JsonObject &reply, const Json &docs, qint64 since);

// What other devices changed, sent unasked. False when something lies between it and what is here, or when tables, saved
// carts or points come while changes of those still wait for the server: it may know of them already, and they would count twice. An
// exchange brings both together.
bool storePush(Tx &tx, const QString &restaurantId, const JsonObject &push);
