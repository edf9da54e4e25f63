#pragma once
// The cash drawer hangs on the bill printer. After a payment it opens as its printer is set up.
#include "features/billing/bill_models.h"
#include "features/data/money_models.h"
#include "features/hardware/customer_display.h"
#include "features/printing/print_host.h"
#include "features/printing/print_service.h"

bool drawerOpensFor(DrawerOpens rule, const Payments &payments, const ById<MoneyAccount> &accounts);

// Says nothing where there is no drawer. `host` may be null.
Task<> openDrawerAfterPayment(std::shared_ptr<PrintService> printing, QString restaurantId, Payments payments, ById<MoneyAccount> accounts,
                              std::shared_ptr<PrintHost> host);

qint64 paidThere(const Bill &bill);          // what guests are thanked for: not what they will pay later

// Once a paid bill is saved: the guest is thanked on their display, and the drawer opens.
Task<> afterPayment(std::shared_ptr<CustomerDisplay> display, std::shared_ptr<PrintService> printing, Restaurant restaurant, Bill bill,
                    ById<MoneyAccount> accounts, std::shared_ptr<PrintHost> host);
