#pragma once
// What the pages of the stock say of an item, of what is done with it, and of its history.
#include "core/by_id.h"
#include "features/data/inventory_item.h"
#include "features/data/stock_move.h"
#include <QDateTime>

struct Dish;
struct Menu;

enum class StockTagTone { Plain, Warning, Danger };
struct StockTag {
    QString text;
    StockTagTone tone = StockTagTone::Danger;
    bool operator==(const StockTag &) const = default;
};
std::optional<StockTag> inventoryRowTag(const InventoryItem &item, QDate today);                // "Buy 7.5 l"
QString inventoryRowLine(const InventoryItem &item, const QString &symbol, QDate today);        // "₹60 / l · Alert at 5 l"
QString stockLevelText(const InventoryItem &item);           // "Low: buy 7.5 l", "Alert at 5 l"; empty without a low level
std::optional<StockTag> expiryTag(const InventoryItem &item, QDate today);                     // "Expires 3 Jan · 2 d"
QString usedByText(const Dish &dish, const InventoryItem &item);                               // "Paneer tikka · 0.2 kg"
QString recipeText(const StockLink &link, const ById<InventoryItem> &items);                   // "Tomato · 0.8 kg", of what is made
QString itemInitials(const QString &name);                   // "PT" of "Paneer tikka"
QString itemNameError(const ById<InventoryItem> &items, const QString &name, const QString &ownId);
QStringList madeOf(const ById<InventoryItem> &items, const QString &itemId);     // whose prep recipes hold it
QString itemDeleteMessage(const Menu &menu, const InventoryItem &item, const ById<InventoryItem> &items = {});

enum class StockAction { StockIn, Waste, Count };
QString stockActionLabel(StockAction action);
QString stockActionTitle(StockAction action, const InventoryItem &item);
QString stockActionHelp(StockAction action, const InventoryItem &item);
QString stockStartQty(StockAction action, const InventoryItem &item);
QList<double> stockQuickQtys(const InventoryItem &item);
std::optional<double> typedQty(const QString &text);         // nothing when it is no quantity
QString stockQtyError(StockAction action, const QString &text);
QString stockPreview(StockAction action, const InventoryItem &item, std::optional<double> qty, qint64 unitCost, const QString &symbol);
QString stockSaveLabel(StockAction action, const InventoryItem &item, std::optional<double> qty);
QString stockSavedMessage(StockAction action);

// Of a count, which several items may have.
qint64 countValueDiff(const InventoryItem &item, double counted);
QString countRowDiff(const InventoryItem &item, double counted, const QString &symbol);         // "-2 kg · ₹120", "Matches"

struct MoveText {
    QString title, detail, qty;
    bool adds = false;
    bool operator==(const MoveText &) const = default;
};
MoveText moveText(const StockMove &move, const InventoryItem &item, QDate today);
QString stockWhen(const QDateTime &time, QDate today);       // "Today, 7:05 pm"
