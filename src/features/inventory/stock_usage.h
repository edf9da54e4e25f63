#pragma once
// What sold dishes take from the stock, by the stock links of the menu.
#include "features/billing/bill_line.h"
#include "features/menu/stock_link.h"
#include <QMap>

struct Menu;

using StockUse = QMap<QString, double>;   // stock item to quantity, never 0

QList<StockLink> stockLinksOf(const BillLine &line, const Menu &menu);   // the dish's and those of the chosen options
StockUse stockUsage(const QList<BillLine> &lines, const Menu &menu);

// What a bill takes more, and what it takes less, than before it was changed. Both are positive.
struct StockDiff {
    StockUse more, less;
    bool operator==(const StockDiff &) const = default;
};
StockDiff stockDiff(const StockUse &before, const StockUse &after);

// What a bill has taken once its lines are changed. Recipes may have changed since, or the dish is gone: only what is new on the bill takes
// more, only what left it comes back, and never more than was taken.
StockUse usageAfterEdit(const StockUse &taken, const QList<BillLine> &before, const QList<BillLine> &after, const Menu &menu);
