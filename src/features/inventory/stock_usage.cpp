/*
 * Works out what the lines of a bill take from the stock, and how that changes when the bill is
 * edited. Links of the dish and its chosen options are multiplied by the quantity of the line and
 * added up per item; an edit applies only the difference between two such sums to what was taken.
 */
#include "features/inventory/stock_usage.h"
#include "core/money/money.h"
#include "features/menu/menu_models.h"

QList<StockLink> stockLinksOf(const BillLine &line, const Menu &menu)
{
    const Dish *dish = menu.dishes.find(line.dishId);
    // A dish that is gone from the menu takes nothing.
    if (!dish)
        return {};
    QList<StockLink> links = dish->links;
    for (const VariantGroup &group : dish->groups) {
        for (const VariantOption &option : group.options) {
            if (line.optionIds.contains(option.id))
                links += option.links;
        }
    }
    return links;
}

StockUse stockUsage(const QList<BillLine> &lines, const Menu &menu)
{
    StockUse use;
    for (const BillLine &line : lines) {
        for (const StockLink &link : stockLinksOf(line, menu)) {
            if (!link.itemId.isEmpty())
                use[link.itemId] = round3(use.value(link.itemId) + link.qty * line.qty);
        }
    }
    use.removeIf([](const auto &entry) { return entry.value() == 0; });   // an option may save what the dish needs
    return use;
}

StockDiff stockDiff(const StockUse &before, const StockUse &after)
{
    StockUse change = after;
    // An item that is only in the earlier use starts from 0 here and ends below it, so it lands in
    // less.
    for (const auto &[item, qty] : before.asKeyValueRange())
        change[item] = round3(change.value(item) - qty);

    StockDiff diff;
    for (const auto &[item, qty] : change.asKeyValueRange()) {
        if (qty != 0)
            (qty > 0 ? diff.more : diff.less)[item] = std::abs(qty);
    }
    return diff;
}

StockUse usageAfterEdit(const StockUse &taken, const QList<BillLine> &before, const QList<BillLine> &after, const Menu &menu)
{
    // Both sides use the present menu, so a changed recipe cancels out for lines that stayed the
    // same.
    const StockDiff change = stockDiff(stockUsage(before, menu), stockUsage(after, menu));
    StockUse use = taken;
    for (const auto &[item, qty] : change.more.asKeyValueRange())
        use[item] = round3(use.value(item) + qty);
    for (const auto &[item, qty] : change.less.asKeyValueRange())
        use[item] = std::max(0.0, round3(use.value(item) - qty));
    use.removeIf([](const auto &entry) { return entry.value() == 0; });
    return use;
}
