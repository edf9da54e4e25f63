#pragma once
// What a bill that is handed to a guest tells besides the bill itself, as this device knows it now.
#include "core/env.h"
#include "features/orders/order_changes.h"
#include "features/printing/bill_ticket.h"

struct BillMoment {                          // in which it is printed
    bool reprint = false;
    bool online = true;                      // else the account doesn't know the bill yet, and its link leads nowhere
};
BillSlip billSlipOf(Tx &tx, const Env &env, const Restaurant &restaurant, const Bill &bill, const BillMoment &moment = {});

// The same in parts, for a bill that is shared. Nothing where there is nothing to tell.
std::optional<SlipLoyalty> receiptLoyalty(Tx &tx, const Restaurant &restaurant, const Bill &bill);
std::optional<SlipDelivery> receiptDelivery(Tx &tx, const Restaurant &restaurant, const Bill &bill);
