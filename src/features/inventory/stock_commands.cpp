/*
 * Builds the stock operations as JSON and hands them to queueStock() in the caller's transaction.
 * Moves such as deliveries, returns, waste and bills share moveOf() and pass through queueMove(),
 * which drops a move without lines. Items, production and counts have shapes of their own and go
 * to queueStock() directly. The checks for deleted items read the same transaction that the
 * operation is queued in.
 */
#include "features/inventory/stock_commands.h"
#include "core/db/server_clock.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include "features/money/money_commands.h"

namespace {

JsonArray lineOf(const QString &itemId, double qty)
{
    return {jsonText(itemId), round3(qty)};
}

JsonArray linesOf(const QList<StockLine> &lines)
{
    JsonArray list;
    for (const StockLine &line : lines) {
        // Judged after rounding: 0.0004 would be written as 0, so the line is left out.
        if (round3(line.qty) <= 0)
            continue;
        // The reference holds only until the list grows again, so the cost is added within the
        // same round.
        JsonArray &written = list.emplace_back(lineOf(line.itemId, line.qty)).get_array();
        if (line.unitCost.value_or(0) > 0)               // a gift leaves the item's cost as it is
            written.push_back(*line.unitCost);
    }
    return list;
}

QList<StockLine> linesIn(const StockUse &use)
{
    QList<StockLine> lines;
    for (const auto &[itemId, qty] : use.asKeyValueRange())
        lines.append({.itemId = itemId, .qty = qty});
    return lines;
}

void putNote(JsonObject &operation, const QString &note)
{
    if (!note.isEmpty())
        operation["nt"] = jsonText(note);
}

JsonObject moveOf(MoveType type, const QList<StockLine> &lines, const QString &note)
{
    JsonObject operation{{"op", "move"}, {"t", jsonText(moveTypeCode(type))}, {"lines", linesOf(lines)}};
    putNote(operation, note);
    return operation;
}

void needItem(Tx &tx, const QString &restaurantId, const QString &itemId)
{
    if (isDeletedItem(tx, restaurantId, itemId))
        throw ValidationException(QStringLiteral("This item was deleted."));
}

// `move` must have "lines", which moveOf() always writes. They can be empty when the quantities
// round to nothing or a bill's items are all deleted.
void queueMove(Tx &tx, const QString &restaurantId, const JsonObject &move, const std::optional<QString> &id = {},
               const std::optional<QString> &goesWith = {})
{
    if (!move.at("lines").get_array().empty())
        queueStock(tx, restaurantId, {move}, id, goesWith);
}

}

// A stored item is sent with its former data under "was". A new one has none; its opening quantity
// follows as a second operation in the same call, after the item that it belongs to.
void saveItem(Tx &tx, const QString &restaurantId, const InventoryItem &item, double openingQty)
{
    std::vector<JsonObject> operations{{{"op", "item"}, {"item", jsonText(item.id)}, {"data", item.toData()}}};
    if (const auto stored = recordWith<InventoryItem>(tx, restaurantId, item.id))
        operations.front()["was"] = stored->toData();    // others may change something else of it before this is sent
    else if (openingQty > 0)
        operations.push_back(moveOf(MoveType::Open, {{item.id, openingQty}}, {}));
    queueStock(tx, restaurantId, operations);
}

void editItem(Tx &tx, const QString &restaurantId, const std::optional<InventoryItem> &before, const InventoryItem &after, double openingQty)
{
    const auto stored = recordWith<InventoryItem>(tx, restaurantId, after.id);
    // If either is missing there is nothing to compare, and the item is saved whole.
    if (!stored || !before)
        return saveItem(tx, restaurantId, after, openingQty);
    needItem(tx, restaurantId, after.id);
    // The edits are laid over what is stored now, not over what the form was opened with. If the
    // result equals the stored item, nothing is queued.
    if (const InventoryItem changed = withChanges(*stored, *before, after); changed != *stored)
        saveItem(tx, restaurantId, changed);
}

void deleteItem(Tx &tx, const QString &restaurantId, const QString &itemId)
{
    queueStock(tx, restaurantId, {{{"op", "del"}, {"item", jsonText(itemId)}}});
}

bool isDeletedItem(Tx &tx, const QString &restaurantId, const QString &itemId)
{
    const auto item = recordWith<InventoryItem>(tx, restaurantId, itemId);
    // An item that isn't stored here counts as not deleted, so needItem() lets it pass.
    return item && item->deleted;
}

void recordBill(Tx &tx, const QString &restaurantId, MoveType type, const StockUse &use, const BillEntry &bill)
{
    StockUse kept = use;
    // Deleted items are left out instead of throwing, so the bill's own transaction isn't stopped
    // by them.
    kept.removeIf([&](const auto &entry) { return isDeletedItem(tx, restaurantId, entry.key()); });   // dishes may still name it
    JsonObject move = moveOf(type, linesIn(kept), bill.note);
    move["ref"] = jsonText(bill.billId);
    if (bill.at)
        move["at"] = *bill.at;
    queueMove(tx, restaurantId, move, bill.id, bill.goesWith);
}

void stockIn(Tx &tx, const QString &restaurantId, const StockLine &line, const QString &note)
{
    needItem(tx, restaurantId, line.itemId);
    queueMove(tx, restaurantId, moveOf(MoveType::StockIn, {line}, note));
}

void stockInLines(Tx &tx, const QString &restaurantId, const QList<StockLine> &lines, const QString &note,
                  const std::optional<QString> &supplierId, const std::optional<QString> &id)
{
    // The note is cut to 120 characters here and in stockReturnLines(), and the supplier's id to
    // 64.
    JsonObject move = moveOf(MoveType::StockIn, lines, note.left(120));
    if (supplierId && !supplierId->isEmpty())
        move["sp"] = jsonText(supplierId->left(64));
    queueMove(tx, restaurantId, move, id);
}

void stockReturnLines(Tx &tx, const QString &restaurantId, const QList<StockLine> &lines, const QString &note, const QString &purchaseId)
{
    JsonObject move = moveOf(MoveType::Returned, lines, note.left(120));
    // Ties the return to its purchase, in the field that recordBill() uses for the bill.
    move["ref"] = jsonText(purchaseId);
    queueMove(tx, restaurantId, move);
}

void waste(Tx &tx, const QString &restaurantId, const QString &itemId, double qty, WasteReason reason, const QString &note)
{
    needItem(tx, restaurantId, itemId);
    JsonObject move = moveOf(MoveType::Waste, {{itemId, qty}}, note);
    move["rs"] = jsonText(wasteReasonCode(reason));
    queueMove(tx, restaurantId, move);
}

// The made quantity is written as a single line of its own and isn't filtered, while inputs that
// round to nothing drop out. Whether the item is deleted is for the caller to check, as
// recordBatch() does.
void produce(Tx &tx, const QString &restaurantId, const QString &itemId, double qty, const StockUse &used, const QString &note)
{
    JsonObject operation{{"op", "prod"}, {"out", lineOf(itemId, qty)}, {"use", linesOf(linesIn(used))}};
    putNote(operation, note.left(200));
    queueStock(tx, restaurantId, {std::move(operation)});
}

// Writes its lines without linesOf(), which would drop a count of 0, and an empty shelf is a
// result too.
static JsonObject countOf(Tx &tx, const QString &restaurantId, const StockUse &counted)
{
    JsonArray lines;
    for (const auto &[itemId, qty] : counted.asKeyValueRange())
        if (!isDeletedItem(tx, restaurantId, itemId))
            lines.push_back(lineOf(itemId, qty));   // also those of which nothing is left
    return {{"op", "count"}, {"lines", std::move(lines)}};
}

void count(Tx &tx, const QString &restaurantId, const StockUse &counted, const QString &note)
{
    // With a single item the user is told that it was deleted. Among several, countOf() passes
    // over it and the others are still counted.
    if (counted.size() == 1)
        needItem(tx, restaurantId, counted.firstKey());
    JsonObject operation = countOf(tx, restaurantId, counted);
    putNote(operation, note);
    queueStock(tx, restaurantId, {std::move(operation)});
}

// The keys are times of the running clock. The map is sorted by them, so the counts are queued in
// the order they were made, in one call.
void countInTurn(Tx &tx, const QString &restaurantId, const std::map<qint64, StockUse> &counted)
{
    std::vector<JsonObject> operations;
    for (const auto &[at, some] : counted) {
        JsonObject &operation = operations.emplace_back(countOf(tx, restaurantId, some));
        // stampNow() less the running clock is the distance between the two clocks. Something
        // counted at 5,000 when the running clock now shows 65,000 gets the present stamp less
        // 60,000.
        operation["at"] = at + stampNow(tx) - tx.clock().running();
    }
    queueStock(tx, restaurantId, operations);
}
