/*
 * Keeps a list of products and quantities and turns it into JSON and back. Everything read goes
 * through set, so its limits hold for a server's list, too.
 */
#include "features/shop/shop_goods.h"
#include <algorithm>

ShopGoods ShopGoods::fromJson(const JsonArray &list)
{
    ShopGoods goods;
    // A product that comes twice keeps its first place and its last quantity: a:2, b:1, a:3 gives
    // a:3, b:1. An entry with no quantity counts as 0, which takes the product out.
    for (const Json &each : list) {
        const JsonObject &item = membersOf(&each);
        if (const auto productId = textAt(item, "pid"))
            goods.set(*productId, wholeAt(item, "qty").value_or(0));
    }
    return goods;
}

JsonArray ShopGoods::toJson() const
{
    JsonArray list;
    for (const ShopItem &item : items)
        list.push_back({{"pid", jsonText(item.productId)}, {"qty", item.quantity}});
    return list;
}

qint64 ShopGoods::of(const QString &productId) const
{
    const auto item = std::ranges::find(items, productId, &ShopItem::productId);
    return item == items.end() ? 0 : item->quantity;
}

qint64 ShopGoods::count() const
{
    qint64 all = 0;
    for (const ShopItem &item : items)
        all += item.quantity;
    return all;
}

void ShopGoods::set(const QString &productId, qint64 quantity)
{
    // The cap comes first, so 250,000 is kept as 100,000, whether the product is new or known.
    quantity = std::min(quantity, most);
    const auto item = std::ranges::find(items, productId, &ShopItem::productId);
    if (quantity <= 0)
        items.removeIf([&](const ShopItem &each) { return each.productId == productId; });
    else if (item == items.end())
        items.append({productId, quantity});
    else
        item->quantity = quantity;
}
