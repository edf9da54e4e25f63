#pragma once
// Stock that goes from one outlet to another. It leaves the source when it is sent and is in the destination's stock once that has
// received it. Whoever comes second with a step is refused: nothing is sent, received or given back twice.
#include "cloud/store/data_operations.h"
#include "features/outlets/transfer.h"

namespace cloud {

struct TransferPage {
    QList<Transfer> transfers;               // what changed last comes first
    bool more = false;
};
TransferPage transfersOf(Tx &tx, const QString &restaurantId, bool incoming, std::optional<qint64> before);
std::vector<Transfer> allTransfers(Tx &tx, const QString &restaurantId);             // of both kinds

// Each for a restaurant that is one of the two; `by` acts there.
Transfer transferWith(Tx &tx, const QString &restaurantId, const QString &id);
Transfer addTransfer(Tx &tx, const Sender &by, const JsonObject &wish);              // sent, or asked for. The same id is the same transfer
Transfer sendTransfer(Tx &tx, const Sender &by, const QString &id, const JsonObject &answer);
Transfer receiveTransfer(Tx &tx, const Sender &by, const QString &id, const JsonObject &arrival);
Transfer cancelTransfer(Tx &tx, const Sender &by, const QString &id, const JsonObject &why);

}
