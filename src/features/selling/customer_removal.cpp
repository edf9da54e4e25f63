/*
 * Deletes a customer inside the caller's transaction once nothing of theirs is found open. The
 * checks go in turn through points, unposted bills, running tables, saved carts and deliveries,
 * and the first that matches supplies the wording of the error.
 */
#include "features/selling/customer_removal.h"
#include "core/db/docs.h"
#include "core/errors/errors.h"
#include "features/data/records.h"
#include "features/delivery/deliveries.h"
#include "features/loyalty/loyalty_board.h"
#include "features/money/party_commands.h"
#include "features/orders/bill_documents.h"
#include "features/selling/held_carts.h"
#include "features/tables/running_tables.h"
#include <algorithm>

// Gives a phrase that fits after "has", or an empty string when nothing is open. Only the first
// match is named, even if there are more.
static QString whatIsOpen(Tx &tx, const QString &restaurantId, const QString &customerId)
{
    // Points still to come count as well: 0 now and 1 to come give "1 point".
    if (const qint64 points = loyaltyNow(tx, restaurantId).value(customerId).points + pointsToCome(tx, restaurantId, customerId); points > 0)
        return QString::number(points) + (points == 1 ? " point" : " points");
    for (const DocRow &doc : unpostedBills(tx, restaurantId)) {
        const auto bill = storedBill(tx, restaurantId, doc.docId);
        if (bill && bill->status == BillStatus::Unpaid && bill->customer && bill->customer->id == customerId)
            return "an unpaid bill, " + bill->number;
    }
    const auto isFor = [&customerId](const std::optional<BillCustomer> &served) { return served && served->id == customerId; };
    for (const TableState &state : runningTables(tx, restaurantId))
        if (const auto *table = std::get_if<RunningTable>(&state); table && isFor(table->order.customer))
            return QStringLiteral("an order at a table");
    // heldCarts leaves out carts of an earlier business day that have nothing in the kitchen, so
    // those hold nobody back.
    if (std::ranges::any_of(heldCarts(tx, {.restaurantId = restaurantId}), isFor, [](const HeldCart &held) { return held.cart.customer; }))
        return QStringLiteral("a saved cart");
    const Deliveries deliveries = deliveriesNow(tx, restaurantId);
    const auto isTheirs = [&](const Delivery &delivery) { return delivery.customerId == customerId && isUnderWay(delivery.status); };
    return std::ranges::any_of(deliveries.all(), isTheirs) ? QStringLiteral("a delivery under way") : QString();
}

void removeCustomer(Tx &tx, const QString &restaurantId, const QString &customerId)
{
    const auto customer = recordWith<Customer>(tx, restaurantId, customerId);
    // Without a record there is no name to report, and the deletion goes ahead.
    if (const QString open = whatIsOpen(tx, restaurantId, customerId); customer && !open.isEmpty())
        throw ValidationException(customer->name + " has " + open + ", so they can only be archived.");
    deleteCustomer(tx, restaurantId, customerId);
}
