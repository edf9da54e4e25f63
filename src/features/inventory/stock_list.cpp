/*
 * Sorts, filters and values the stock without copying its items. Deleted items drop out when the
 * list is put in order of name; filtering and adding up then work on the pointers that gives. They
 * point into the caller's list, which has to outlive them and stay unchanged meanwhile.
 */
#include "features/inventory/stock_list.h"
#include <algorithm>

bool inventoryFilterMatches(InventoryFilter filter, const InventoryItem &item, QDate today)
{
    switch (filter) {
    case InventoryFilter::All:      return true;
    case InventoryFilter::Low:      return item.isLow();
    case InventoryFilter::Expiring: return item.qty > 0 && item.expiringSoon(today);
    }
    Q_UNREACHABLE();
}

StockPointers stockByName(const QList<InventoryItem> &items)
{
    std::vector<std::tuple<QString, const InventoryItem *>> named;
    for (const InventoryItem &item : items)
        if (!item.deleted)
            named.emplace_back(item.name.toLower(), &item);
    // Pairs compare by lower-case name, then by address, so items of the same name stay in the
    // order of the list.
    std::ranges::sort(named);
    StockPointers sorted;
    for (const auto &[name, item] : named)
        sorted.push_back(item);
    return sorted;
}

StockPointers filterStock(const StockPointers &items, const QString &search, InventoryFilter filter, QDate today)
{
    const QString wanted = search.trimmed();
    StockPointers found;
    std::ranges::copy_if(items, std::back_inserter(found), [&](const InventoryItem *item) {
        return inventoryFilterMatches(filter, *item, today) && item->name.contains(wanted, Qt::CaseInsensitive);
    });
    return found;
}

qint64 stockValue(const StockPointers &items)
{
    qint64 value = 0;
    for (const InventoryItem *item : items)
        value += item->qty > 0 ? item->value() : 0;
    return value;
}
