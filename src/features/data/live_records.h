#pragma once
// A restaurant's menu, stock, money, customers, suppliers and expenses as they are stored now, for the screens.
#include "core/by_id.h"
#include "core/providers.h"

struct Customer;
struct Expense;
struct InventoryItem;
struct Menu;
struct MoneyAccount;
struct MoneyTxn;
struct Supplier;

std::shared_ptr<Live<Menu>> menuProvider(Providers &providers, const QString &restaurantId);
std::shared_ptr<Live<ById<InventoryItem>>> inventoryProvider(Providers &providers, const QString &restaurantId);
std::shared_ptr<Live<ById<MoneyAccount>>> moneyAccountsProvider(Providers &providers, const QString &restaurantId);
std::shared_ptr<Live<ById<Customer>>> customersProvider(Providers &providers, const QString &restaurantId);
std::shared_ptr<Live<ById<Supplier>>> suppliersProvider(Providers &providers, const QString &restaurantId);
std::shared_ptr<Live<QList<Expense>>> expensesProvider(Providers &providers, const QString &restaurantId);

// Another number each time the server tells of a record: its ledger may then have entries of other devices.
std::shared_ptr<Live<qint64>> lastToldProvider(Providers &providers, const QString &restaurantId, const QString &kind, const QString &id);

// What the server's ledger doesn't show yet, the newest first.
std::shared_ptr<Live<QList<MoneyTxn>>> pendingTxnsProvider(Providers &providers, const QString &restaurantId);
std::shared_ptr<Live<QList<MoneyTxn>>> peerTxnsProvider(Providers &providers, const QString &restaurantId);   // others', told over the local network

// The same within a transaction.
QList<Expense> expensesNow(Tx &tx, const QString &restaurantId);
QList<MoneyTxn> pendingTxnsNow(Tx &tx, const QString &restaurantId);
