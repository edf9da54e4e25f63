#pragma once
// What test prints show: a bill and a KOT of the restaurant's own dishes. `at` are seconds.
#include "features/billing/bill_models.h"
#include "features/printing/kot_ticket.h"
#include <QSet>

// Of these kitchen stations alone, if any is given and makes something.
KotSlip sampleKot(const Menu &menu, const QString &sender, qint64 at, const std::optional<QSet<QString>> &stations = {});
Bill sampleBill(const Restaurant &restaurant, const Menu &menu, const QString &accountId, const QString &sender, qint64 at);
