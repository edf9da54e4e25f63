#pragma once
// The bills of the counter whose dishes the kitchen may have in hand: also those of last night, when a new business day has begun.
#include "core/providers.h"
#include "features/billing/bill_list.h"

std::shared_ptr<Live<BillList>> kitchenBillsProvider(Providers &providers, const QString &restaurantId);
