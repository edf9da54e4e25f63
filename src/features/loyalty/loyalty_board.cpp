/*
 * Works out customers' points from what the server last sent plus what this device knows beyond
 * it. loyaltyNow starts from the stored board, adds the adjustments still queued and takes off
 * points used on bills that aren't posted yet. pointsToCome gives the rest of those bills' effect,
 * so that balance and points to come together make the full change. Adjustments by hand are
 * checked against this balance and then queued, not written to the board directly.
 */
#include "features/loyalty/loyalty_board.h"
#include "core/errors/errors.h"
#include "features/account/account.h"
#include "features/billing/bill_models.h"
#include "features/orders/boards.h"

namespace {

// Bills with points that the server doesn't have as they are now.
void eachUncounted(Tx &tx, const QString &restaurantId, const std::function<void(const Bill &)> &use)
{
    for (const DocRow &row : unpostedBills(tx, restaurantId)) {
        if (row.data.find("\"ly\":") == std::string::npos)   // most bills are without points, and needn't be read
            continue;
        if (const auto bill = Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq); bill && bill->loyalty && bill->customer)
            use(*bill);
    }
}

bool isCountedFor(const Bill &bill, const QString &customerId)
{
    return bill.counted && bill.counted->customerId == customerId;
}

// What the bill uses beyond what the server has taken off for it.
qint64 stillToTake(const Bill &bill)
{
    if (bill.status == BillStatus::Voided)
        return 0;
    // If a bill uses 120 points and 50 were counted for this customer, 70 are still to take.
    // Points counted for another customer don't lower it. When fewer are used than were counted,
    // the result is 0, and the difference shows up in pointsToCome().
    return std::max(0LL, bill.loyalty->used - (isCountedFor(bill, bill.customer->id) ? bill.counted->points.used : 0));
}

}

LoyaltyBoard loyaltyNow(Tx &tx, const QString &restaurantId)
{
    LoyaltyBoard board;
    for (const auto &document : storedBoard(tx, restaurantId, DocKind::points))
        board.insert(fromJsonText(document.key()), CustomerLoyalty::fromJson(document.value().get_object()));
    // Zero and an empty id are skipped, since board[] would create an entry for them.
    const auto add = [&board](const QString &customerId, qint64 points) {
        if (!customerId.isEmpty() && points != 0)
            board[customerId].points += points;
    };
    for (const PendingOrderChange &pending : pendingOrderChanges(tx, restaurantId, DocKind::points))
        add(textAt(pending.change, "cu").value_or(QString()), wholeAt(pending.change, "pts").value_or(0));
    eachUncounted(tx, restaurantId, [&add](const Bill &bill) { add(bill.customer->id, -stillToTake(bill)); });
    return board;
}

qint64 pointsToCome(Tx &tx, const QString &restaurantId, const QString &customerId)
{
    qint64 points = 0;
    eachUncounted(tx, restaurantId, [&](const Bill &bill) {
        // What loyaltyNow() has already taken is added back, so that it isn't subtracted twice. A
        // settled bill that earned 10 and used 120, with nothing counted yet, gives 10 - 120 + 120
        // = 10.
        if (bill.customer->id == customerId && bill.status != BillStatus::Voided)
            points += (bill.isSettled() ? bill.loyalty->earned : 0) - bill.loyalty->used + stillToTake(bill);
        // Stands apart from the test above because a voided bill, or one moved to another
        // customer, must still undo what was counted here. With 10 earned and 120 used, voiding
        // brings 110.
        if (isCountedFor(bill, customerId))
            points -= bill.counted->points.earned - bill.counted->points.used;
    });
    return points;
}

std::shared_ptr<Live<LoyaltyBoard>> loyaltyProvider(Providers &providers, const QString &restaurantId)
{
    // The bills' topic is named as well, because unposted bills change the balances.
    return liveBoard(providers, restaurantId, DocKind::points, loyaltyNow, {docsTopic(restaurantId, DocKind::bill)});
}

QString adjustPoints(Tx &tx, const QString &restaurantId, const Restaurant &restaurant, const QString &customerId, qint64 points, const QString &note)
{
    if (!restaurant.canAdjustPoints())
        throw ValidationException(QStringLiteral("Only the owner or a manager can adjust points."));
    if (points == 0)
        throw ValidationException(QStringLiteral("Enter the points."));
    // Includes queued adjustments and unposted bills, so several deductions in a row can't each
    // spend the same points.
    const qint64 held = loyaltyNow(tx, restaurantId).value(customerId).points;
    if (points < 0 && held + points < 0)             // a balance below 0 is mended in steps
        throw ValidationException(QStringLiteral("The customer has only %1 points.").arg(held));
    JsonObject details{{"cu", jsonText(customerId)}, {"pts", points}, {"was", held}};       // asks first whether the server has it: it would count twice
    putTrimmed(details, "nt", note);
    return queueOrderChange(tx, restaurantId, {.kind = DocKind::points, .op = QStringLiteral("adj"), .docId = customerId, .details = std::move(details)});
}
