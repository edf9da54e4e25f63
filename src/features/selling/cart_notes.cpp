/*
 * Words the short warnings and price labels that a cashier sees beside lines, dishes and the
 * customer. Stock notes compare what the whole cart still needs with what the inventory holds,
 * then give each line the most pressing finding among its own items. They only inform: nothing
 * here changes the cart or the stock.
 */
#include "features/selling/cart_notes.h"
#include "core/money/money.h"
#include <algorithm>

namespace {

// The first item that is gone says it all; else the last of which there is too little, else the first that runs low.
std::optional<CartNote> noteOn(const QList<StockLink> &links, const ById<InventoryItem> &items, const StockUse &needed)
{
    std::optional<CartNote> note;
    for (const StockLink &link : links) {
        const InventoryItem *item = items.find(link.itemId);
        // Items that the cart needs no more of are passed over, even when they have run out.
        if (!item || item->deleted || !needed.contains(item->id))
            continue;
        if (item->qty <= 0)
            return CartNote{item->name + " is out of stock", true};
        // `needed` is for the whole cart: with 5 left and two lines taking 3 each, both lines get
        // the note, though either alone would fit.
        if (item->qty < needed.value(item->id))
            note = {"Only " + qtyText(item->qty) + ' ' + item->unit + ' ' + item->name + " left", true};
        else if (!note && item->lowAt > 0 && item->qty <= item->lowAt)
            note = {item->name + " is running low", false};
    }
    return note;
}

bool isBlank(const std::optional<QString> &text)
{
    return !text || text->trimmed().isEmpty();
}

}

bool isOutOfStock(const BillLine &line, const Menu &menu)
{
    const Dish *dish = menu.dishes.find(line.dishId);
    // A dish that is no longer on the menu doesn't count as out of stock.
    return dish && !dish->active;
}

QString outOfStockText(const QList<BillLine> &lines, const Menu &menu)
{
    QStringList names;
    for (const BillLine &line : lines)
        if (isOutOfStock(line, menu))
            names << line.name;
    names.removeDuplicates();
    return names.isEmpty() ? QString() : "Out of stock: " + names.join(QStringLiteral(", "));
}

QHash<QString, CartNote> stockNotes(const QList<BillLine> &lines, const Menu &menu, const ById<InventoryItem> &items, const QList<BillLine> &billed)
{
    // With 2 portions billed and 3 in the cart, only the third still has to come from the stock.
    const StockUse needed = stockDiff(stockUsage(billed, menu), stockUsage(lines, menu)).more;
    QHash<QString, CartNote> notes;
    for (const BillLine &line : lines) {
        // A line that is covered by the billed ones gets no such note, though its dish was
        // switched off since.
        if (line.kotNo == 0 && isOutOfStock(line, menu) && !linesBeyond({line}, billed).isEmpty())
            notes.insert(line.id, {QStringLiteral("Out of stock"), true});
        else if (const auto note = line.kotNo != 0 ? std::nullopt : noteOn(stockLinksOf(line, menu), items, needed))
            notes.insert(line.id, *note);
    }
    return notes;
}

std::optional<CartNote> customerNote(const Cart &cart, const std::optional<Customer> &record, qint64 points, const QString &symbol)
{
    if (!cart.customer)
        return std::nullopt;
    const qint64 balance = record ? record->balance : 0;
    QStringList parts;
    if (balance > 0)
        parts << "Owes " + formatPaise(balance, symbol);
    if (balance < 0)
        parts << "Advance " + formatPaise(-balance, symbol);
    if (points > 0)
        parts << QString::number(points) + " points";
    // An address in the customer's record is enough, even if the bill has none. Only a debt or a
    // missing address makes the note a warning; an advance or points don't.
    const bool isLost = cart.type == OrderType::Delivery && isBlank(cart.customer->address) && (!record || isBlank(record->address));
    if (isLost)
        parts << QStringLiteral("No delivery address");
    return parts.isEmpty() ? std::nullopt : std::optional(CartNote{parts.join(QStringLiteral(" · ")), balance > 0 || isLost});
}

QString dishPriceLabel(const Dish &dish, const QString &symbol)
{
    if (!dish.active)
        return QStringLiteral("Out of stock");
    if (dish.priceAtBilling)
        return QStringLiteral("Open price");
    if (!dish.sizedByFirstGroup())
        return formatPaise(dish.price, symbol) + (dish.unit ? '/' + *dish.unit : QString());
    // Needs a first group with at least one option, as minmax has no answer for an empty list.
    const auto [lowest, highest] = std::ranges::minmax(dish.groups.first().options, {}, &VariantOption::price);
    // Option prices come on top of the dish's: 5000 with options of 3000 and 10000 gives "₹80 –
    // 150", with the symbol only once.
    const QString from = formatPaise(dish.price + lowest.price, symbol);
    return lowest.price == highest.price ? from : from + QStringLiteral(" – ") + paiseText(dish.price + highest.price);
}
