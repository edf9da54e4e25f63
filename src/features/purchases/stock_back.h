#pragma once
// What of a supplier's bill goes back to them, as somebody types it.
#include "features/purchases/purchase_commands.h"

struct StockBackReading {
    QList<StockBack> lines = {};
    QString problem = {};                    // what to correct first
};
StockBackReading allBack(const QList<PurchaseLine> &lines);
StockBackReading readStockBack(const QList<PurchaseLine> &lines, const QStringList &quantities);    // one for each line
