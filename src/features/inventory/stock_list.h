#pragma once
// The stock as its lists show it: without what was deleted, found, filtered and by name. What is given points into the list that was
// asked, so that thousands of items are gone through while somebody types.
#include "features/data/inventory_item.h"

enum class InventoryFilter { All, Low, Expiring };
bool inventoryFilterMatches(InventoryFilter filter, const InventoryItem &item, QDate today);

using StockPointers = std::vector<const InventoryItem *>;
StockPointers stockByName(const QList<InventoryItem> &items);
StockPointers filterStock(const StockPointers &items, const QString &search, InventoryFilter filter, QDate today);
qint64 stockValue(const StockPointers &items);       // of what is there: less than nothing is worth nothing
