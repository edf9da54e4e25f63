#pragma once
// Which right a change needs that a till sends. What a sale takes along of stock and money needs only the right to bill.
#include "core/json/json.h"
#include "features/account/account.h"

namespace cloud {

// Refuses it with a sentence for the person. `kind`: "menu", "stock", "money", or that of a board. `isOfDelivery`: it belongs to a
// purchase that has come, and whoever may receive that may also book what it brings and costs. `isDoorPay`: a rider took it
// from the customer.
void needRightFor(const Restaurant &sender, const QString &kind, const JsonObject &change, bool isOfDelivery = false, bool isDoorPay = false);

// An edit gives money back in another way than it came in. The bill names what is left of that, and this the account that paid it.
bool isBesideBill(const JsonObject &entry);

}
