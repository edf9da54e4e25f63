#pragma once
// What is said of purchases, to the people of the restaurant and to its suppliers.
#include "core/by_id.h"
#include "features/data/money_models.h"
#include "features/purchases/purchase.h"

struct InventoryItem;
struct Supplier;

QString shortDate(qint64 time);                      // "7 Mar", of milliseconds
QString purchaseStatusLine(const Purchase &purchase, const ById<MoneyAccount> &accounts);   // "Received · 7 Mar · Bill 204 · paid from Cash"
QString purchaseLinesText(const Purchase &purchase); // "Tomatoes 12.5 kg · Milk 4 l"
QString purchaseOrderText(const Purchase &purchase, const QString &restaurantName);         // the message that orders it

QList<InventoryItem> lowStockItems(const ById<InventoryItem> &items);
QList<InventoryItem> itemsToOrder(const ById<InventoryItem> &items, const QList<Purchase> &purchases, const QString &exceptKey = {});   // low even with what (other) open orders bring, which counts as if it had come
QString firstNames(const QList<InventoryItem> &items);                                      // of four: "Milk, Onion, Paneer, Rice…"
