/*
 * Reads and writes stock items and answers what the screens ask about them: expiry, what to buy
 * and what the stock is worth. The entered fields, the quantity and the deleted flag lie side by
 * side in one flat row. toData writes only what people enter and toRow adds the rest to it, so an
 * edit can be sent without claiming a quantity.
 */
#include "features/data/inventory_item.h"
#include "core/money/money.h"
#include "features/data/changed_fields.h"
#include <cmath>

namespace {

std::optional<QDate> dateAt(const JsonObject &data, std::string_view key)
{
    // A missing text becomes an empty one, which gives an invalid date, so absent and unreadable
    // dates both end as no date.
    const QDate date = QDate::fromString(textAt(data, key).value_or(QString()), Qt::ISODate);
    return date.isValid() ? std::optional(date) : std::nullopt;
}

// What one unit is made of may be very little of something.
JsonArray recipeJson(const QList<StockLink> &recipe)
{
    JsonArray json;
    // Six decimals are kept, so a third of a unit is stored as 0.333333.
    for (const StockLink &link : recipe)
        json.push_back({jsonText(link.itemId), std::round(link.qty * 1'000'000) / 1'000'000});
    return json;
}

}

InventoryItem InventoryItem::fromData(const QString &id, const JsonObject &data, bool deleted, double qty)
{
    return {
        .id = id,
        .name = textAt(data, "n").value_or(QString()),
        .unit = textAt(data, "u").value_or(QStringLiteral("pcs")),
        .qty = qty,
        .cost = wholeAt(data, "c").value_or(0),
        .lowAt = numberAt(data, "lo").value_or(0),
        .expiry = dateAt(data, "ex"),
        .supplierId = textAt(data, "sp"),
        .image = textAt(data, "img"),
        .recipe = StockLink::listFrom(memberOf(data, "rc")),
        .deleted = deleted,
    };
}

InventoryItem InventoryItem::fromRow(const QString &id, const JsonObject &row)
{
    return fromData(id, row, flagAt(row, "del"), numberAt(row, "q").value_or(0));
}

JsonObject InventoryItem::toData() const
{
    JsonObject data{{"n", jsonText(name)}, {"u", jsonText(unit)}};
    putWhole(data, "c", cost);
    putNumber(data, "lo", round3(lowAt));
    if (expiry)
        data["ex"] = jsonText(expiry->toString(Qt::ISODate));
    putText(data, "sp", supplierId);
    putText(data, "img", image);
    if (!recipe.isEmpty())
        data["rc"] = recipeJson(recipe);
    return data;
}

JsonObject InventoryItem::toRow() const
{
    JsonObject row = toData();
    row["q"] = round3(qty);
    putFlag(row, "del", deleted);
    return row;
}

std::optional<qint64> InventoryItem::daysToExpiry(QDate today) const
{
    return expiry ? std::optional(today.daysTo(*expiry)) : std::nullopt;
}

bool InventoryItem::expiringSoon(QDate today) const
{
    const auto days = daysToExpiry(today);
    // Days past the expiry are negative and so count too. The seventh day from today is still
    // included.
    return days && *days <= 7;
}

double InventoryItem::suggestedBuy() const
{
    // With a low level of 5 and 2 left, it suggests 8, which brings the stock to 10. A quantity of
    // -1 gives 11, so the shortfall is made up as well.
    return isLow() ? round3(2 * lowAt - qty) : 0;
}

qint64 InventoryItem::value() const
{
    return priceFor(qty, cost);
}

InventoryItem withChanges(InventoryItem stored, const InventoryItem &before, const InventoryItem &after)
{
    // Quantity and deleted are not among these fields: an edit form that was open while stock
    // moved must not put the old quantity back.
    takeChanges(stored, before, after, &InventoryItem::name, &InventoryItem::unit, &InventoryItem::cost, &InventoryItem::lowAt,
                &InventoryItem::expiry, &InventoryItem::supplierId, &InventoryItem::image, &InventoryItem::recipe);
    return stored;
}
