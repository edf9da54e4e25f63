#pragma once
// The points and visits that bills count for their customers, with a history that explains them.
#include "cloud/store/store.h"
#include "features/billing/bill_models.h"

namespace cloud {

// The bill as it was and as it is now; `v` is the version of its document.
void countPoints(Tx &tx, const QString &restaurantId, const std::optional<Bill> &before, const std::optional<Bill> &after, qint64 v);

QString pointsHistory(const QString &customerId);    // the name under which the history keeps them

}
