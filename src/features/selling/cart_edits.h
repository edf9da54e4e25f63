#pragma once
// Changes to an open bill that every billing screen offers: what is asked before something is taken off, and how it comes back.
#include "features/billing/cart.h"
#include "features/data/customer.h"
#include <functional>

class BillFlow;

BillCustomer billCustomerOf(const Customer &customer);   // as a bill keeps them
BillCustomer customerAsNow(const BillCustomer &customer, const Customer *record);      // as they were corrected since; without a record as the bill has them

struct RemovalQuestion {
    QString title, message;
    bool operator==(const RemovalQuestion &) const = default;
};
RemovalQuestion removeLineAsk(const BillLine &line);
RemovalQuestion removeAdjustAsk(const BillAdjust &adjust);

// Each gives what undoes it, for as long as the bill is open; nothing when there was nothing to take off.
using Undo = std::function<void()>;
Undo removeLine(const std::shared_ptr<BillFlow> &flow, const BillLine &line);
Undo removeAdjust(const std::shared_ptr<BillFlow> &flow, qsizetype place, const BillAdjust &adjust);

// Nothing happens when the order comes from another app by now.
void setPlatformOrderNo(BillFlow &flow, const BillPlatform &platform, const QString &orderNo);
