#pragma once
// What a test print shows before there is any order: a bill and a KOT of the restaurant's own dishes.
#include "features/billing/bill_models.h"
#include "features/menu/menu_models.h"
#include "features/printing/kot_ticket.h"

// With dishes of these stations where there are any; nothing: of all.
KotSlip sampleKot(const Menu &menu, const QString &by, qint64 now, const std::optional<QStringList> &stationIds = {});
Bill sampleBill(const Restaurant &restaurant, const Menu &menu, const QString &accountId, const QString &by, qint64 now);
