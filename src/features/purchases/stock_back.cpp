/*
 * Reads what somebody types for the lines of a bill into the quantities that go back. The first
 * quantity that can't be accepted ends the reading with a problem and without any lines.
 */
#include "features/purchases/stock_back.h"
#include "core/money/money.h"
#include <algorithm>

StockBackReading allBack(const QList<PurchaseLine> &lines)
{
    StockBackReading all;
    for (const PurchaseLine &line : lines)
        all.lines.append({.itemId = line.itemId, .qty = line.kept()});
    return all;
}

StockBackReading readStockBack(const QList<PurchaseLine> &lines, const QStringList &quantities)
{
    StockBackReading read;
    for (qsizetype i = 0; i < lines.size(); ++i) {
        const PurchaseLine &line = lines[i];
        const QString text = quantities[i].trimmed().replace(',', '.');
        bool isNumber = false;
        const double typed = text.toDouble(&isNumber), kept = line.kept();
        if (text.isEmpty())
            continue;
        if (!isNumber || !(typed >= 0))
            return {.problem = "Check the quantity for " + line.name + '.'};
        if (typed > kept + sameQuantity)
            return {.problem = "Only " + qtyText(kept) + ' ' + line.unit + " of " + line.name + " is left to send back."};
        // A quantity within the tolerance above what is left has passed, so it is cut to what is
        // left.
        if (const double back = round3(std::min(typed, kept)); back > 0)
            read.lines.append({.itemId = line.itemId, .qty = back});
    }
    return read;
}
