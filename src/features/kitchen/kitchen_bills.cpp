/*
 * Gives the live list of a restaurant's bills paid within the last counterTicketLasts seconds,
 * under one provider key for each restaurant.
 */
#include "features/kitchen/kitchen_bills.h"
#include "core/db/app_database.h"
#include "core/db/docs.h"
#include "features/kitchen/kitchen_tickets.h"
#include "features/orders/known_bills.h"
#include "features/orders/many_bills.h"

std::shared_ptr<Live<BillList>> kitchenBillsProvider(Providers &providers, const QString &restaurantId)
{
    const auto query = [restaurantId, known = providers.get<KnownBills>()](Tx &tx) {
        // The clock is read inside the query, so each run counts the window back from its own
        // moment.
        return known->in([&](const auto &use) { eachDocPaidSince(tx, restaurantId, tx.clock().seconds() - counterTicketLasts, use); });
    };
    const auto watch = [&] { return providers.get<AppDatabase>()->watch({docsTopic(restaurantId, DocKind::bill)}, query); };
    return providers.liveWhileUsed<BillList>("kitchenBills/" + restaurantId, watch);
}
