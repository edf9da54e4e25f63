#pragma once
// Thousands of bills at once, for reports: decoded on several threads. In no order.
#include "core/db/docs.h"
#include "features/billing/bill_models.h"

QList<Bill> billsOfDays(Tx &tx, const QString &restaurantId, int from, int to);                // both days belong to them
QList<qint64> totalsOfDays(Tx &tx, const QString &restaurantId, int from, int to);             // without open and cancelled ones
void eachDocPaidSince(Tx &tx, const QString &restaurantId, qint64 from, const std::function<void(const DocView &)> &use);
QList<Bill> billsPaidBetween(Tx &tx, const QString &restaurantId, qint64 from, qint64 to);     // or saved; seconds, both included
QList<Bill> billsChangedLater(Tx &tx, const QString &restaurantId, int from, int to);          // of these days, those edited or cancelled
