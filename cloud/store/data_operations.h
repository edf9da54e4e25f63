#pragma once
// Changes of a restaurant's menu, stock and money that tills send. They may arrive twice, and after others made later.
#include "cloud/store/store.h"
#include "core/json/json.h"

namespace cloud {

// Who sends, and the time here.
struct Sender {
    QString restaurantId, personName;
    qint64 now;
    bool mayGive = true;                     // money and dues, whatever a bill says
    bool mayMove = true;                     // money between accounts, likewise
};

// `kind` is "menu", "stock" or "money". Throws an ApiException that says why it can't be; nothing is changed then.
void takeOperation(Tx &tx, const Sender &sender, const QString &kind, JsonObject operation);
bool isOperationKnown(Tx &tx, const QString &restaurantId, const QString &id);

}
