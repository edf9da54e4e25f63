#pragma once
// A restaurant to try the program with: Spice Route in Pune, with its menu, tables, stock, money, customers and staff.
#include "cloud/store/store.h"
#include "core/json/json.h"
#include "features/customers/customer.h"
#include "features/inventory/inventory_item.h"
#include "features/inventory/supplier.h"
#include "features/money/money_models.h"

namespace cloud {

inline const QString demoPhone = QStringLiteral("919876543210");   // with which the owner signs in

struct Demo {
    QString restaurantId, ownerId, managerId, cashierId, captainId;
};
Demo addDemo(Tx &tx);

// What it consists of, as tills store it.
JsonObject demoSettings();                  // a patch
JsonObject demoMenu();
JsonObject demoFloor();
std::vector<InventoryItem> demoStock();
std::vector<Customer> demoCustomers();
std::vector<MoneyAccount> demoAccounts();   // beside those that each restaurant has
std::vector<Supplier> demoSuppliers();

}
