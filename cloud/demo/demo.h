#pragma once
// A restaurant to try the program with: Spice Route in Pune, with its menu, tables, stock, money, customers and staff.
#include "cloud/store/store.h"
#include "core/json/json.h"

struct Customer;
struct InventoryItem;
struct MoneyAccount;
struct Supplier;

namespace cloud {

inline const QString demoPhone = QStringLiteral("919876543210");   // with which the owner signs in
inline const QString demoRestaurantId = QStringLiteral("26SPCRTE01");
inline const QString demoPin = QStringLiteral("1379");             // with which the manager approves

struct Demo {
    QString restaurantId, ownerId, managerId = {}, cashierId = {}, captainId = {}, riderId = {};
};
Demo addDemo(Tx &tx);
Demo demoIn(Tx &tx);                        // that was added before

// The month before now, in which it has sold, spent and served; and a busy hour that isn’t over yet.
void addMonth(Tx &account, const Demo &demo);

// Two more restaurants of its owner: one in Goa, and a central kitchen. Later the weeks that they have sold, and stock that is under way
// between them.
void addOutlets(Tx &account, const Demo &demo);
void liveOutlets(Tx &account, const Demo &demo);
void earnByReferrals(Tx &tx, const QString &ownerId);   // of other owners, over the last months

// What it consists of, as tills store it.
JsonObject demoSettings();                  // a patch
JsonObject monthSettings();                 // what is set up besides by whoever sells for a month
JsonObject demoOffers();                   // … and one more
JsonObject demoMenu();
JsonObject demoFloor();
std::vector<InventoryItem> demoStock();
double demoReserve(const QString &itemId);   // of it, for days on which many come, or a delivery doesn't
std::vector<Customer> demoCustomers();
inline constexpr int demoRegulars = 40;     // of them, who come first there
std::vector<MoneyAccount> demoAccounts();   // beside those that each restaurant has
std::vector<Supplier> demoSuppliers();

// What can be bought in the shop, and what somebody has.
void addShopGoods(Tx &tx);
void addShopOrders(Tx &tx, const QString &personId);

}
