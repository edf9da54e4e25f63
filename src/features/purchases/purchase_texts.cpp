/*
 * Puts purchases into words, as one-line summaries and as the message that goes to a supplier, and
 * finds the items that should be ordered. The texts are built from the parts a purchase has, so an
 * absent bill number, name or date leaves no empty place between the separators. The suggestion of
 * what to order starts from the low items, adds what open orders will bring and asks again which
 * are low.
 */
#include "features/purchases/purchase_texts.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "features/data/inventory_item.h"
#include <QHash>
#include <QStringList>
#include <algorithm>

// An empty text counts as absent, so that no label such as "Bill" or "To:" stands there without
// its value.
static bool isNamed(const std::optional<QString> &text)
{
    return text && !text->isEmpty();
}

QString shortDate(qint64 time)
{
    return shortDate(QDateTime::fromMSecsSinceEpoch(time).date());
}

QString purchaseStatusLine(const Purchase &purchase, const ById<MoneyAccount> &accounts)
{
    QStringList parts{purchaseStatusLabel(purchase.status), shortDate(purchase.arrivedAt())};
    if (isNamed(purchase.billNo))
        parts << "Bill " + *purchase.billNo;
    if (purchase.isOpen()) {
        if (purchase.expectedAt)
            parts << "deliver by " + shortDate(*purchase.expectedAt);
        parts << (purchase.sentAt ? "sent " + shortDate(*purchase.sentAt) : QStringLiteral("not sent yet"));
    }
    // An empty account means that nothing has been paid yet. An account that isn't in the list is
    // shown by its id, so the line still says where the money came from.
    if (purchase.isReceived() && !purchase.onSupplierDues()) {
        const QString from = purchase.paidFrom.value_or(QString());
        const QList<MoneyAccount> known = accountList(accounts);
        const auto account = std::ranges::find(known, from, &MoneyAccount::id);
        parts << (from.isEmpty() ? QStringLiteral("not paid yet") : "paid from " + (account == known.end() ? from : account->name));
    }
    if (isNamed(purchase.byName))
        parts << "by " + *purchase.byName;
    return parts.join(QStringLiteral(" · "));
}

QString purchaseLinesText(const Purchase &purchase)
{
    QStringList lines;
    for (const PurchaseLine &line : purchase.lines)
        lines << line.name + ' ' + qtyText(line.qty) + ' ' + line.unit;
    return lines.join(QStringLiteral(" · "));
}

QString purchaseOrderText(const Purchase &purchase, const QString &restaurantName)
{
    const QString label = purchase.poLabel();
    QString text = QStringLiteral("Purchase order") + (label.isEmpty() ? QString() : ' ' + label) + " from " + restaurantName + '\n';
    if (isNamed(purchase.supplierName))
        text += "To: " + *purchase.supplierName + '\n';
    if (purchase.expectedAt)
        text += "Deliver by: " + QDateTime::fromMSecsSinceEpoch(*purchase.expectedAt).date().toString(QStringLiteral("d/M/yyyy")) + '\n';
    text += '\n';
    int place = 0;
    for (const PurchaseLine &line : purchase.lines)
        text += QString::number(++place) + ". " + line.name + QStringLiteral(" — ") + qtyText(line.qty) + ' ' + line.unit + '\n';
    if (const QString note = purchase.note.value_or(QString()).trimmed(); !note.isEmpty())
        text += '\n' + note;
    // Without a note the text ends in the line break of the last item, and without items in a
    // blank line too. Both are taken off.
    while (!text.isEmpty() && text.back().isSpace())
        text.chop(1);
    return text;
}

QList<InventoryItem> lowStockItems(const ById<InventoryItem> &items)
{
    QList<InventoryItem> low;
    std::ranges::copy_if(items, std::back_inserter(low), [](const InventoryItem &item) { return !item.deleted && item.isLow(); });
    // The id decides between items whose names are equal but for upper and lower case, so their
    // order doesn't change from call to call.
    std::ranges::sort(low, {}, [](const InventoryItem &item) { return std::pair(item.name.toLower(), item.id); });
    return low;
}

QList<InventoryItem> itemsToOrder(const ById<InventoryItem> &items, const QList<Purchase> &purchases, const QString &exceptKey)
{
    // Summed by item over the open orders: 3 kg on one and 4 kg on another count as 7. The order
    // with exceptKey is left out, as its own lines would otherwise cover the need they are there
    // for.
    QHash<QString, double> onOrder;
    for (const Purchase &purchase : purchases)
        if (purchase.isOpen() && purchase.key != exceptKey)
            for (const PurchaseLine &line : purchase.lines)
                onOrder[line.itemId] += line.qty;
    // These are copies, and they are returned with the raised quantity: an item with 2 in stock
    // and 3 on order comes back with 5, if that is still low. Don't take it for the stock.
    QList<InventoryItem> wanted = lowStockItems(items);
    for (InventoryItem &item : wanted)
        item.qty = round3(item.qty + onOrder.value(item.id));
    wanted.removeIf([](const InventoryItem &item) { return !item.isLow(); });
    return wanted;
}

QString firstNames(const QList<InventoryItem> &items)
{
    // first() must not be asked for more than the list has, hence the smaller of the two. The
    // ellipsis comes from the fifth item on.
    QStringList names;
    for (const InventoryItem &item : items.first(std::min<qsizetype>(4, items.size())))
        names << item.name;
    return names.join(QStringLiteral(", ")) + (items.size() > 4 ? QStringLiteral("…") : QString());
}
