#include "features/kitchen/kitchen_status.h"
#include "features/orders/boards.h"

namespace {

const QString kind = QStringLiteral("kds");

}

void carryKitchenStatus(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &heldCartId, const Bill &bill)
{
    const Board board = boardNow(tx, clock, restaurantId, kind);
    const JsonObject &stages = groupAt(groupAt(board, heldCartId.toStdString()), "ks");
    if (stages.empty())
        return;
    const JsonObject status{{"at", bill.createdAt * 1000}, {"ks", stages}};
    queueOrderChange(tx, clock, restaurantId, {.kind = kind, .op = QStringLiteral("put"), .docId = bill.id, .details = {{"data", status}}});
}
