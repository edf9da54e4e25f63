#include "features/loyalty/loyalty_board.h"
#include "core/errors/errors.h"
#include "features/account/account.h"
#include "features/billing/bill_models.h"
#include "features/orders/boards.h"

namespace {

const QString kind = QStringLiteral("loy");

// What the bill uses beyond what the server has taken off for it.
qint64 stillToTake(const Bill &bill)
{
    if (bill.status == BillStatus::Voided || !bill.loyalty || !bill.customer)
        return 0;
    const bool isCounted = bill.counted && bill.counted->customerId == bill.customer->id;
    return std::max(0LL, bill.loyalty->used - (isCounted ? bill.counted->points.used : 0));
}

}

LoyaltyBoard loyaltyNow(Tx &tx, const Clock &clock, const QString &restaurantId)
{
    LoyaltyBoard board;
    for (const auto &document : storedBoard(tx, restaurantId, kind))
        board.insert(fromJsonText(document.key()), CustomerLoyalty::fromJson(document.value().get_object()));
    const auto add = [&board](const QString &customerId, qint64 points) {
        if (!customerId.isEmpty() && points != 0)
            board[customerId].points += points;
    };
    for (const PendingOrderChange &pending : pendingOrderChanges(tx, clock, restaurantId, kind))
        add(textAt(pending.change, "cu").value_or(QString()), wholeAt(pending.change, "pts").value_or(0));
    for (const DocRow &row : unpostedBills(tx, restaurantId)) {
        if (row.data.find("\"ly\":") == std::string::npos)   // most bills are without points, and needn't be read
            continue;
        const auto bill = Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq);
        if (const qint64 points = bill ? stillToTake(*bill) : 0)
            add(bill->customer->id, -points);
    }
    return board;
}

std::shared_ptr<Live<LoyaltyBoard>> loyaltyProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, kind, loyaltyNow, {docsTopic(restaurantId, QStringLiteral("order"))});
}

QString adjustPoints(Tx &tx, const Clock &clock, const QString &restaurantId, const Restaurant &restaurant, const QString &customerId, qint64 points,
                     const QString &note)
{
    if (!restaurant.canAdjustPoints())
        throw ValidationException(QStringLiteral("Only the owner or a manager can adjust points."));
    if (points == 0)
        throw ValidationException(QStringLiteral("Enter the points."));
    const qint64 held = points < 0 ? loyaltyNow(tx, clock, restaurantId).value(customerId).points : 0;
    if (points < 0 && held + points < 0)             // a balance below 0 is mended in steps
        throw ValidationException(QStringLiteral("The customer has only %1 points.").arg(held));
    JsonObject details{{"cu", jsonText(customerId)}, {"pts", points}};
    putTrimmed(details, "nt", note);
    return queueOrderChange(tx, clock, restaurantId, {.kind = kind, .op = QStringLiteral("adj"), .docId = customerId, .details = std::move(details)});
}
