#pragma once
// What a stock operation does to the items. Every device of a restaurant and its cloud account work it out here.
#include "features/data/inventory_item.h"
#include <QStringList>

QStringList itemIdsOf(const JsonObject &operation);   // whom it concerns, each once

// What the operation makes of this item. Nothing when there still is none: only an operation that saves an item makes one.
std::optional<InventoryItem> applyStockOp(const QString &id, std::optional<InventoryItem> item, const JsonObject &operation);
