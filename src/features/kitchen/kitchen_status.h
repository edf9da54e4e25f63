#pragma once
// How far the kitchen is with the lines of counter bills and saved carts. Tables keep that in their running orders.
#include "features/billing/bill_models.h"
#include "features/orders/order_changes.h"

// A saved cart has become a bill: what was cooked stays so.
void carryKitchenStatus(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &heldCartId, const Bill &bill);
