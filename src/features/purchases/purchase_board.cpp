/*
 * Reads purchases from the board documents of a restaurant and queues changes to them for the
 * server. purchasesProvider keeps the list live by handing purchasesNow to liveBoard, while
 * putPurchase queues the whole document and not just the fields that changed. Buyer::need is the
 * check of rights for commands, and it throws instead of giving an answer.
 */
#include "features/purchases/purchase_board.h"
#include "core/errors/errors.h"
#include "features/orders/boards.h"
#include <algorithm>

std::shared_ptr<Live<QList<Purchase>>> purchasesProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, DocKind::purchase, &purchasesNow);
}

QList<Purchase> purchasesNow(Tx &tx, const QString &restaurantId)
{
    QList<Purchase> purchases;
    for (const auto &[key, data] : boardNow(tx, restaurantId, DocKind::purchase))
        if (data.is_object())
            purchases.append(Purchase::fromData(fromJsonText(key), data.get_object()));
    // The key decides between purchases made in the same millisecond, so that their order doesn't
    // change from one read to the next.
    std::ranges::sort(purchases, std::greater(), [](const Purchase &purchase) { return std::pair(purchase.createdAt, purchase.key); });
    return purchases;
}

std::optional<Purchase> purchaseNow(Tx &tx, const QString &restaurantId, const QString &key)
{
    const JsonObject data = boardDocNow(tx, restaurantId, DocKind::purchase, key);
    // An empty document means that there is no such purchase.
    return data.empty() ? std::nullopt : std::optional(Purchase::fromData(key, data));
}

QString putPurchase(Tx &tx, const QString &restaurantId, const Purchase &purchase)
{
    JsonObject details{{"data", purchase.toData()}};
    if (JsonObject before = boardDocNow(tx, restaurantId, DocKind::purchase, purchase.key); !before.empty())
        details["was"] = std::move(before);          // others may change something else of it before this is sent
    return queueOrderChange(tx, restaurantId, {.kind = DocKind::purchase, .op = QStringLiteral("put"), .docId = purchase.key, .details = std::move(details)});
}

void Buyer::need(const char *right, const char *action) const
{
    if (!restaurant.can(QLatin1String(right)))
        throw ValidationException(QStringLiteral("You do not have permission to %1. Ask the owner.").arg(QLatin1String(action)));
}
