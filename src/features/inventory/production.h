#pragma once
// One batch that the kitchen has made of other items: what went in leaves the stock, and what was made comes in.
#include "core/by_id.h"
#include "core/db/tx.h"
#include "features/data/inventory_item.h"

struct Batch {
    QString itemId;
    double qty = 0;
    QList<StockLink> inputs = {};                    // each item once
    QString note = {};
    bool keepsRecipe = false;                        // next time the inputs start from these
};
// Throws ValidationException when something is missing.
void recordBatch(Tx &tx, const QString &restaurantId, const Batch &batch);

// What a batch of this size takes by the item's recipe; without a size, that of one unit.
QList<StockLink> recipeFor(const InventoryItem &item, double qty, const ById<InventoryItem> &items);
qint64 batchCost(const QList<StockLink> &inputs, const ById<InventoryItem> &items);
