#include "features/kitchen/kitchen_bills.h"
#include "core/db/app_database.h"
#include "core/db/docs.h"
#include "features/kitchen/kitchen_tickets.h"
#include "features/orders/known_bills.h"
#include "features/orders/many_bills.h"

std::shared_ptr<Live<QList<Bill>>> kitchenBillsProvider(Providers &providers, const QString &restaurantId)
{
    const auto query = [restaurantId, known = KnownBills()](Tx &tx) mutable {
        return known.of(docsPaidSince(tx, restaurantId, tx.clock().seconds() - counterTicketLasts));
    };
    const auto watch = [&] { return providers.get<AppDatabase>()->watch({docsTopic(restaurantId, DocKind::bill)}, query); };
    return providers.liveWhileUsed<QList<Bill>>("kitchenBills/" + restaurantId, watch);
}
