/*
 * Words the stock for its pages: the tags and lines of an item, the form that changes its
 * quantity, the differences of a count and the history. Nothing here changes or stores anything;
 * each text is worked out from the item and what was typed. For the form, typed text first becomes
 * an optional quantity, and the error, the preview and the label of the button follow from that.
 * The date of today is passed in, so the same input gives the same text.
 */
#include "features/inventory/stock_texts.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "core/money/plain_number.h"
#include "features/menu/menu_models.h"
#include <QRegularExpression>
#include <QStringList>
#include <algorithm>
#include <cmath>

namespace {

const QString dot = QStringLiteral(" · ");

QString amountOf(double qty, const InventoryItem &item)
{
    return qtyText(qty) + ' ' + item.unit;
}

}

std::optional<StockTag> inventoryRowTag(const InventoryItem &item, QDate today)
{
    const auto days = item.daysToExpiry(today);
    // The first match wins, so an item shows its most pressing state only: an expired item that is
    // also low says "Expired", not "Buy".
    if (item.qty < 0)
        return StockTag{QStringLiteral("Negative")};
    if (days && *days < 0 && item.qty > 0)   // the date stays when the last of it was thrown away
        return StockTag{QStringLiteral("Expired")};
    if (item.isLow())
        return StockTag{"Buy " + amountOf(item.suggestedBuy(), item), StockTagTone::Warning};
    // Reads the days without asking whether there are any, so it relies on expiringSoon being
    // false for an item without an expiry date. Expired stock has already returned above.
    if (item.expiringSoon(today) && item.qty > 0)
        return StockTag{*days == 0 ? QStringLiteral("Today") : *days == 1 ? QStringLiteral("Tomorrow") : QStringLiteral("%1 d left").arg(*days)};
    return std::nullopt;
}

QString inventoryRowLine(const InventoryItem &item, const QString &symbol, QDate today)
{
    QStringList parts;
    if (item.cost > 0)
        parts << formatPaise(item.cost, symbol) + " / " + item.unit;
    // An expiry that is near takes the place of the alert level; the line never shows both.
    if (item.expiringSoon(today))
        parts << "Expires " + shortDate(*item.expiry);
    else if (item.lowAt > 0)
        parts << "Alert at " + amountOf(item.lowAt, item);
    return parts.join(dot);
}

QString stockLevelText(const InventoryItem &item)
{
    if (item.isLow())
        return "Low: buy " + amountOf(item.suggestedBuy(), item);
    return item.lowAt > 0 ? "Alert at " + amountOf(item.lowAt, item) : QString();
}

std::optional<StockTag> expiryTag(const InventoryItem &item, QDate today)
{
    const auto days = item.daysToExpiry(today);
    if (!days)
        return std::nullopt;
    // Days below 0 lie in the past: -3 gives "Expired 3 d ago". Unlike the tag of the row, this
    // doesn't ask whether anything is left.
    if (*days < 0)
        return StockTag{QStringLiteral("Expired %1 d ago").arg(-*days)};
    const QString date = "Expires " + shortDate(*item.expiry);
    // A near date keeps the default tone, Danger; one further off is plain information.
    return item.expiringSoon(today) ? StockTag{date + QStringLiteral(" · %1 d").arg(*days)} : StockTag{date, StockTagTone::Plain};
}

QString usedByText(const Dish &dish, const InventoryItem &item)
{
    const auto link = std::ranges::find(dish.links, item.id, &StockLink::itemId);
    return link == dish.links.end() ? dish.name : dish.name + dot + amountOf(link->qty, item);      // else one of its options uses it
}

// Very little of something counts, too: a gram of gravy has 0.00001 kg of salt.
QString recipeText(const StockLink &link, const ById<InventoryItem> &items)
{
    const InventoryItem *input = items.find(link.itemId);
    // Six decimals keep very small amounts: 0.00001 becomes 10, is rounded, and comes back as
    // 0.00001.
    const QString qty = numberText(std::round(link.qty * 1'000'000) / 1'000'000);
    return input ? input->name + dot + qty + ' ' + input->unit : QStringLiteral("Deleted item") + dot + qty;
}

QString itemInitials(const QString &name)
{
    static const QRegularExpression blanks(QStringLiteral("\\s+"));
    const QString trimmed = name.trimmed();
    // Only the first two words are looked at, and those that don't start with a letter then drop
    // out: "7 Up" leaves "Up" and gives "UP". Skipping empty parts matters, as front() needs a
    // character.
    QStringList words = trimmed.split(blanks, Qt::SkipEmptyParts).mid(0, 2);
    words.removeIf([](const QString &word) { return !word.front().isLetter(); });
    // When no word is left, the first character stands in, such as "7" for "7 11".
    if (words.isEmpty())
        return trimmed.isEmpty() ? QStringLiteral("?") : trimmed.left(1);
    return (words.size() == 1 ? words.first().left(2) : words.first().left(1) + words.last().left(1)).toUpper();
}

QString itemNameError(const ById<InventoryItem> &items, const QString &name, const QString &ownId)
{
    if (name.isEmpty())
        return QStringLiteral("Give the item a name");
    // The item's own id is passed over so that it can keep its name or change only its case. Names
    // of deleted items are free again.
    const bool isTaken = std::ranges::any_of(items, [&](const InventoryItem &item) {
        return !item.deleted && item.id != ownId && item.name.compare(name, Qt::CaseInsensitive) == 0;
    });
    return isTaken ? "There is already an item called " + name : QString();
}

QStringList madeOf(const ById<InventoryItem> &items, const QString &itemId)
{
    QStringList names;
    // Counts the links only to see whether there are any, so a recipe that lists the item twice is
    // named once.
    for (const InventoryItem &item : items)
        if (!item.deleted && std::ranges::count(item.recipe, itemId, &StockLink::itemId) > 0)
            names << item.name;
    return names;
}

QString itemDeleteMessage(const Menu &menu, const InventoryItem &item, const ById<InventoryItem> &items)
{
    // Names three users at most, but counts them all: four dishes give "4 dishes use it (A, B,
    // C…)." and then what follows from it. The texts go in with one call of arg, so a "%1" inside
    // a name isn't taken for a place to fill. The space at the end parts it from the next
    // sentence.
    const auto users = [](const QStringList &names, const char *one, const char *several, const char *what) {
        return names.isEmpty() ? QString() : QStringLiteral("%1 %2 it (%3%4). %5 ")
            .arg(names.size()).arg(QLatin1String(names.size() == 1 ? one : several), names.mid(0, 3).join(QStringLiteral(", ")),
                                   names.size() > 3 ? QStringLiteral("…") : QString(), QLatin1String(what));
    };
    QStringList dishes;
    for (const Dish &dish : menu.dishesUsing(item.id))
        dishes << dish.name;
    return users(dishes, "dish uses", "dishes use", "Their orders will stop taking this stock.")
        + users(madeOf(items, item.id), "prep recipe uses", "prep recipes use", "Production will leave it out.") + QStringLiteral("Its history is kept.");
}

QString stockActionLabel(StockAction action)
{
    return action == StockAction::StockIn ? QStringLiteral("Stock in") : action == StockAction::Waste ? QStringLiteral("Wastage") : QStringLiteral("Count");
}

QString stockActionTitle(StockAction action, const InventoryItem &item)
{
    if (action == StockAction::Waste)
        return QStringLiteral("Wastage · ") + item.name;
    return (action == StockAction::Count ? "Count " : "Add ") + item.name.toLower();
}

QString stockActionHelp(StockAction action, const InventoryItem &item)
{
    if (action == StockAction::Count)
        return QStringLiteral("Enter what you physically counted. Stock becomes this number; sales on other devices are taken into account.");
    const QString suggested = action == StockAction::StockIn && item.suggestedBuy() > 0 ? QStringLiteral(" · suggested buy ") + amountOf(item.suggestedBuy(), item) : QString();
    return "In stock " + amountOf(item.qty, item) + suggested;
}

QString stockStartQty(StockAction action, const InventoryItem &item)
{
    // A count starts from the stock on record, so saving it untouched makes no difference. Wastage
    // starts empty, as nothing can be suggested for it.
    if (action == StockAction::Count)
        return qtyText(item.qty);
    return action == StockAction::StockIn && item.suggestedBuy() > 0 ? qtyText(item.suggestedBuy()) : QString();
}

QList<double> stockQuickQtys(const InventoryItem &item)
{
    QList<double> quick;
    // The suggested quantity comes first and isn't repeated: 7.5 gives 7.5, 1 and 5, while 5 gives
    // 5, 1 and 10. Without a suggestion it is 1, 5 and 10.
    for (const double qty : {item.suggestedBuy(), 1.0, 5.0, 10.0})
        if (qty > 0 && !quick.contains(qty) && quick.size() < 3)
            quick << qty;
    return quick;
}

std::optional<double> typedQty(const QString &text)
{
    bool isNumber = false;
    const double qty = plainNumber(text).trimmed().toDouble(&isNumber);
    return isNumber && std::isfinite(qty) ? std::optional(qty) : std::nullopt;
}

QString stockQtyError(StockAction action, const QString &text)
{
    const auto qty = typedQty(text);
    // Zero is a valid result of a count, when the shelf is empty, but there is no sense in adding
    // or wasting nothing.
    return qty && (*qty > 0 || (*qty == 0 && action == StockAction::Count)) ? QString() : QStringLiteral("Enter a quantity");
}

QString stockPreview(StockAction action, const InventoryItem &item, std::optional<double> qty, qint64 unitCost, const QString &symbol)
{
    if (!qty || (*qty <= 0 && action != StockAction::Count))
        return {};
    // A count previews the difference, the other actions the stock that results: with 10 kg on
    // record, a count of 8 shows "-2 kg", while wasting 2 shows "8 kg".
    if (action == StockAction::Count) {
        const double more = round3(*qty - item.qty);
        return QLatin1String(more > 0 ? "+" : "") + amountOf(more, item);
    }
    const bool adds = action == StockAction::StockIn;
    // Stock that comes in is worth what was paid this time, wastage what the item costs on record.
    // Without a cost the worth is left out.
    const qint64 cost = adds ? unitCost : item.cost;
    const QString worth = cost < 1 ? QString() : dot + formatPaise(priceFor(*qty, cost), symbol) + QLatin1String(adds ? " spent" : " lost");
    return amountOf(round3(adds ? item.qty + *qty : item.qty - *qty), item) + worth;
}

QString stockSaveLabel(StockAction action, const InventoryItem &item, std::optional<double> qty)
{
    if (action == StockAction::Count)
        return QStringLiteral("Save count");
    // No quantity counts as 0 here, so the lines below are only reached with one to read.
    if (qty.value_or(0) <= 0)
        return QStringLiteral("Save");
    return action == StockAction::StockIn ? "Add " + amountOf(*qty, item) : "Record " + amountOf(*qty, item) + " wastage";
}

QString stockSavedMessage(StockAction action)
{
    return action == StockAction::Count ? QStringLiteral("Stock count saved") : action == StockAction::Waste ? QStringLiteral("Wastage recorded") : QStringLiteral("Stock added");
}

qint64 countValueDiff(const InventoryItem &item, double counted)
{
    // Below 0 when less was counted than is on record.
    return priceFor(round3(counted - item.qty), item.cost);
}

QString countRowDiff(const InventoryItem &item, double counted, const QString &symbol)
{
    const double more = round3(counted - item.qty);
    if (more == 0)
        return QStringLiteral("Matches");
    // Only a shortage shows its worth. The difference is turned positive for the price, as the
    // text already has its minus.
    const QString lost = more < 0 && item.cost >= 1 ? dot + formatPaise(priceFor(-more, item.cost), symbol) : QString();
    return QLatin1String(more > 0 ? "+" : "") + amountOf(more, item) + lost;
}

MoveText moveText(const StockMove &move, const InventoryItem &item, QDate today)
{
    const auto line = std::ranges::find(move.lines, item.id, &MoveLine::itemId);
    // A move may have lines for several items. Where none is for this one, a line of quantity 0
    // stands in, which shows no sign and doesn't count as adding.
    const MoveLine here = line == move.lines.end() ? MoveLine{.itemId = item.id, .unit = item.unit} : *line;
    QStringList detail{stockWhen(QDateTime::fromMSecsSinceEpoch(move.at), today)};
    for (const QString &text : {move.byName, move.note})
        if (!text.isEmpty())
            detail << text;
    if (here.counted)
        detail << "counted " + amountOf(*here.counted, item);
    // The sign is put in front by hand, with a true minus, so the number itself is written without
    // one below.
    const QString sign = here.qty > 0 ? QStringLiteral("+") : here.qty < 0 ? QStringLiteral("−") : QString();
    // The unit noted in the line goes before the item's present one, which may have changed since
    // the move.
    return {.title = moveTypeLabel(move.type) + (move.reason ? dot + wasteReasonLabel(*move.reason) : QString()), .detail = detail.join(dot),
            .qty = sign + qtyText(std::abs(here.qty)) + ' ' + (here.unit.isEmpty() ? item.unit : here.unit), .adds = here.qty > 0};
}

QString stockWhen(const QDateTime &time, QDate today)
{
    // Counts calendar days, not hours: 11 pm seen at 1 am is "Yesterday". A date in the future is
    // below 0 and is written out.
    const qint64 daysAgo = time.date().daysTo(today);
    const QString day = daysAgo == 0 ? QStringLiteral("Today") : daysAgo == 1 ? QStringLiteral("Yesterday") : shortDate(time.date());
    return day + ", " + QLocale::c().toString(time, QStringLiteral("h:mm ap"));
}
