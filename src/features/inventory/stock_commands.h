#pragma once
// The restaurant's stock. Each command joins the caller's transaction. Quantities are kept to three decimals; the forms have
// checked what was typed.
#include "core/db/tx.h"
#include "features/data/stock_move.h"
#include "features/inventory/stock_usage.h"
#include <map>
#include <optional>

struct BillEntry;
struct InventoryItem;

// The opening quantity counts only for a new item.
void saveItem(Tx &tx, const QString &restaurantId, const InventoryItem &item, double openingQty = 0);
// Stores only what differs between the two: a delivery or somebody else may have changed the rest since it was opened. A new one has
// no `before`. Throws ValidationException when it was deleted meanwhile.
void editItem(Tx &tx, const QString &restaurantId, const std::optional<InventoryItem> &before, const InventoryItem &after, double openingQty = 0);
void deleteItem(Tx &tx, const QString &restaurantId, const QString &itemId);
bool isDeletedItem(Tx &tx, const QString &restaurantId, const QString &itemId);   // others may have done that meanwhile: nothing goes into it any more

// What a bill takes from the stock (Sale) or gives back to it (Voided). To be called with the bill's own transaction:
//   recordBill(tx, restaurantId, MoveType::Sale, bill.stockUse, {.billId = bill.id, .note = "Bill " + bill.number});
void recordBill(Tx &tx, const QString &restaurantId, MoveType type, const StockUse &use, const BillEntry &bill);

struct StockLine {
    QString itemId;
    double qty = 0;
    std::optional<qint64> unitCost = {};       // when it isn't the item's present one
};
// This, waste and count throw ValidationException when the item was deleted; a count of several leaves it out.
void stockIn(Tx &tx, const QString &restaurantId, const StockLine &line, const QString &note);
// Of a purchase. Lines without a quantity are left out.
void stockInLines(Tx &tx, const QString &restaurantId, const QList<StockLine> &lines, const QString &note,
                  const std::optional<QString> &supplierId, const std::optional<QString> &id = {});   // id: when it must never be made twice
void stockReturnLines(Tx &tx, const QString &restaurantId, const QList<StockLine> &lines, const QString &note, const QString &purchaseId);

void waste(Tx &tx, const QString &restaurantId, const QString &itemId, double qty, WasteReason reason, const QString &note);

// What the kitchen makes of other items: a gravy, a dough.
void produce(Tx &tx, const QString &restaurantId, const QString &itemId, double qty, const StockUse &used, const QString &note);
void count(Tx &tx, const QString &restaurantId, const StockUse &counted, const QString &note);
// A way along all shelves lasts, and the kitchen goes on: by when each was counted, by the clock that nobody sets.
void countInTurn(Tx &tx, const QString &restaurantId, const std::map<qint64, StockUse> &counted);
