/*
 * Feeds the dish tiles of an open bill from three sources that change apart from each other: the
 * dishes, the stock and the cart. Stock and cart are kept here, and a change in them signals just
 * the roles that hang on it, so a new quantity does not touch the photos. Tags are not stored but
 * worked out from dish and stock whenever data() is asked.
 */
#include "pages/counter/dish_tiles.h"
#include "core/money/money.h"
#include "features/selling/cart_notes.h"
#include "pages/widgets/tint.h"
#include <algorithm>

namespace {

// What a cashier should know before they sell it. Nothing: it can be made.
struct Notice {
    QString text, brief = text;              // the second one for a narrow tile
    Tint::Kind tone = Tint::Neutral;
};

// The first reason that applies hides the rest, so a dish priced at billing does not show its
// stock.
Notice noticeOn(const Dish &dish, const ById<InventoryItem> &stock)
{
    if (!dish.active)
        return {.text = QStringLiteral("Out of stock"), .tone = Tint::Danger};
    if (dish.priceAtBilling)
        return {.text = QStringLiteral("Price at billing"), .tone = Tint::Info};
    Notice low;
    for (const StockLink &link : dish.links) {
        const InventoryItem *item = stock.find(link.itemId);
        // An item that is missing or deleted is passed over and does not make the dish look out of
        // stock.
        if (!item || item->deleted)
            continue;
        if (item->qty <= 0)
            return {item->name + " is out of stock", "No " + item->name, Tint::Danger};
        const QString left = qtyText(item->qty) + ' ' + item->unit + " left";
        // Only the first low item is named, but the loop goes on, as a later one may have run out
        // and that outranks it. With 3 kg left and a lowAt of 5 this says "Only 3 kg left"; a
        // lowAt of 0 gives no warning.
        if (low.text.isEmpty() && item->lowAt > 0 && item->qty <= item->lowAt)
            low = {"Only " + left, left, Tint::Warning};
    }
    return low;
}

// "8904063200013 +1"
QString barcodesLine(const QStringList &codes)
{
    return codes.size() > 1 ? codes.first() + QStringLiteral(" +%1").arg(codes.size() - 1) : codes.value(0);
}

}

QVariant DishTiles::data(const QModelIndex &index, int role) const
{
    const Dish &dish = items()[index.row()];
    switch (role) {
    case Name: return dish.name;
    case Price: return dishPriceLabel(dish, m_symbol);
    case FoodMark: return dish.foodType ? foodTypeCode(*dish.foodType) : QString();
    case Photo: return dish.image ? m_env->photo(*dish.image) : QString();
    case Active: return dish.active;
    case Quantity: return m_quantities.value(dish.id);
    case Tag: return noticeOn(dish, m_stock).text;
    case BriefTag: return noticeOn(dish, m_stock).brief;
    case TagTone: return noticeOn(dish, m_stock).tone;
    case Barcodes: return barcodesLine(dish.barcodes);
    }
    return {};
}

QHash<int, QByteArray> DishTiles::roleNames() const
{
    return {{Name, "name"}, {Price, "price"}, {FoodMark, "foodMark"}, {Photo, "photo"},
            {Active, "active"}, {Quantity, "quantity"}, {Tag, "tag"}, {BriefTag, "briefTag"}, {TagTone, "tagTone"}, {Barcodes, "barcodes"}};
}

void DishTiles::show(QList<Dish> dishes)
{
    // An equal list is not filled in again.
    if (dishes != items())
        refill(std::move(dishes));
}

void DishTiles::showStock(const ById<InventoryItem> &items)
{
    m_stock = items;
    tellAll({Tag, BriefTag, TagTone});
}

void DishTiles::showCart(const QList<BillLine> &lines, const QString &currencySymbol)
{
    if (std::exchange(m_symbol, currencySymbol) != currencySymbol)
        tellAll({Price});
    QHash<QString, double> now;
    // A dish can stand on several lines, and its tile shows their sum. Rounding keeps 0.1 + 0.2 at
    // 0.3, so the comparison below sees no change where there is none.
    for (const BillLine &line : lines)
        now[line.dishId] = round3(now.value(line.dishId) + line.qty);
    const auto before = std::exchange(m_quantities, now);
    // A dish taken off the bill is missing from the new quantities and reads as 0 there, so its
    // row is told too.
    for (int row = 0; row < items().size(); ++row) {
        const QString &id = items()[row].id;
        if (now.value(id) != before.value(id))
            emit dataChanged(index(row), index(row), {Quantity});
    }
}
