/*
 * Works out what one stock operation makes of one item, without touching the database. The ids
 * that an operation concerns are gathered first; then the operation is applied once for each, and
 * only the lines that name that item count. An operation with an unknown name leaves an existing
 * item as it was.
 */
#include "features/data/stock_effects.h"
#include "core/money/money.h"
#include "features/data/stock_move.h"

namespace {

struct Line {
    double qty;
    std::optional<qint64> cost;   // of one, where stock comes in
};

// Nothing unless it is on this item: [item id, quantity, cost].
std::optional<Line> lineOn(const QString &itemId, const Json &value)
{
    const JsonArray &line = elementsOf(&value);
    if (line.size() < 2 || textOf(line[0]) != itemId || !line[1].is_number())
        return std::nullopt;
    return Line{.qty = *numberOf(line[1]), .cost = line.size() > 2 ? wholeOf(line[2]) : std::nullopt};
}

QList<Line> linesOn(const QString &itemId, const JsonObject &operation, std::string_view key)
{
    return readEach(elementsOf(memberOf(operation, key)), [&](const Json &value) { return lineOn(itemId, value); });
}

void move(InventoryItem &item, const JsonObject &operation)
{
    const auto type = moveTypeFromCode(textAt(operation, "t").value_or(QString()));
    if (!type)
        return;
    for (const Line &line : linesOn(item.id, operation, "lines")) {
        // Rounding after each line keeps the small errors of binary fractions, as in 0.1 + 0.2,
        // from adding up.
        item.qty = round3(item.qty + line.qty * moveTypeSign(*type));
        if (type != MoveType::StockIn && type != MoveType::TransferIn)
            continue;
        item.cost = line.cost.value_or(item.cost);
        if (const auto supplier = textAt(operation, "sp"))
            item.supplierId = supplier;
    }
}

// An item may be both made and used: 5 made and 1 used add 4.
void produce(InventoryItem &item, const JsonObject &operation)
{
    const Json *made = memberOf(operation, "out");
    if (const auto line = made ? lineOn(item.id, *made) : std::nullopt)
        item.qty += line->qty;
    for (const Line &line : linesOn(item.id, operation, "use"))
        item.qty -= line.qty;
    item.qty = round3(item.qty);
}

// A count replaces the quantity and doesn't add to it. Only the first line for the item is taken;
// without one the quantity stays.
void count(InventoryItem &item, const JsonObject &operation)
{
    if (const QList<Line> lines = linesOn(item.id, operation, "lines"); !lines.isEmpty())
        item.qty = lines.first().qty;
}

}

QStringList itemIdsOf(const JsonObject &operation)
{
    QStringList ids;
    const auto add = [&ids](const Json *id) {
        if (const auto text = id ? textOf(*id) : std::nullopt; text && !ids.contains(*text))
            ids << *text;
    };
    // An empty line has no element 0; `add` then gets null and skips it.
    const auto addFirstOf = [&add](const Json &line) { add(elementsOf(&line).if_contains(0)); };
    add(memberOf(operation, "item"));
    if (const Json *made = memberOf(operation, "out"))
        addFirstOf(*made);
    for (const char *key : {"lines", "use"})
        for (const Json &line : elementsOf(memberOf(operation, key)))
            addFirstOf(line);
    return ids;
}

std::optional<InventoryItem> applyStockOp(const QString &id, std::optional<InventoryItem> item, const JsonObject &operation)
{
    const QString name = textAt(operation, "op").value_or(QString());
    // Saving replaces the item's data but carries over its quantity and whether it is deleted. A
    // new item begins with 0.
    if (name == u"item" && textAt(operation, "item") == id)
        return InventoryItem::fromData(id, groupAt(operation, "data"), item && item->deleted, item ? item->qty : 0);
    if (!item)
        return std::nullopt;
    if (name == u"del" && textAt(operation, "item") == id)
        item->deleted = true;
    if (name == u"move")
        move(*item, operation);
    if (name == u"prod")
        produce(*item, operation);
    if (name == u"count")
        count(*item, operation);
    return item;
}
