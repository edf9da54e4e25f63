/*
 * Records a batch made from other stock items, and works out what a batch needs and costs.
 * recordBatch() checks the batch, saves its inputs as the item's recipe if asked to, and leaves
 * the stock movement to produce(), all in the caller's transaction. recipeFor() goes the other
 * way, from the stored recipe to the inputs of a batch.
 */
#include "features/inventory/production.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/data/records.h"
#include "features/inventory/stock_commands.h"

void recordBatch(Tx &tx, const QString &restaurantId, const Batch &batch)
{
    auto item = recordWith<InventoryItem>(tx, restaurantId, batch.itemId);
    if (!item || item->deleted)
        throw ValidationException(QStringLiteral("This item was deleted."));
    if (batch.qty <= 0)
        throw ValidationException(QStringLiteral("Enter how much was made."));
    if (batch.inputs.isEmpty())
        throw ValidationException(QStringLiteral("Add at least one thing that went into it."));
    StockUse used;
    item->recipe.clear();
    // Recipes are kept per unit made: 3 of an input for a batch of 12 is stored as 0.25. The check
    // of batch.qty above keeps the division sound.
    for (const StockLink &input : batch.inputs) {
        used[input.itemId] = input.qty;
        item->recipe.append({input.itemId, input.qty / batch.qty});
    }
    if (batch.keepsRecipe)
        saveItem(tx, restaurantId, *item);
    produce(tx, restaurantId, batch.itemId, batch.qty, used, batch.note);
}

QList<StockLink> recipeFor(const InventoryItem &item, double qty, const ById<InventoryItem> &items)
{
    QList<StockLink> inputs;
    // Inputs that are deleted or unknown are left out, so the list can be shorter than the recipe.
    for (const StockLink &link : item.recipe)
        if (const InventoryItem *input = items.find(link.itemId); input && !input->deleted)
            inputs.append({link.itemId, link.qty * (qty > 0 ? qty : 1)});
    return inputs;
}

qint64 batchCost(const QList<StockLink> &inputs, const ById<InventoryItem> &items)
{
    qint64 cost = 0;
    // A deleted input still counts with its cost; one that isn't in `items` adds nothing.
    for (const StockLink &link : inputs)
        if (const InventoryItem *input = items.find(link.itemId))
            cost += priceFor(link.qty, input->cost);
    return cost;
}
