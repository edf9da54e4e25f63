#include "features/kitchen/kitchen_status.h"
#include "features/orders/boards.h"

namespace {

const QString kind = QStringLiteral("kds");

}

void carryKitchenStatus(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &heldCartId, const Bill &bill)
{
    const JsonObject stages = groupAt(boardDocNow(tx, clock, restaurantId, kind, heldCartId), "ks");
    if (stages.empty())
        return;
    const JsonObject status{{"at", bill.createdAt * 1000}, {"ks", stages}};
    queueOrderChange(tx, clock, restaurantId, {.kind = kind, .op = QStringLiteral("put"), .docId = bill.id, .details = {{"data", status}}});
}
