#include "features/orders/sync_problems.h"
#include "core/db/docs.h"
#include "core/money/money.h"
#include "features/orders/bill_documents.h"
#include "features/orders/moved_guests.h"
#include "features/orders/order_changes.h"
#include "features/orders/server_docs.h"

namespace {

QString deliveryName(const JsonObject &delivery)
{
    const auto token = wholeAt(delivery, "tk");
    const JsonArray &customer = elementsOf(memberOf(delivery, "cu"));
    QStringList parts{token ? QStringLiteral("#%1").arg(*token) : textAt(delivery, "n").value_or(QString()), maybeText(customer, 1).value_or(QString())};
    parts.removeAll(QString());
    return parts.join(QStringLiteral(" · "));
}

QString tableName(Tx &tx, const QString &restaurantId, const QString &tableId)
{
    const auto floor = getDoc(tx, restaurantId, DocKind::floorPlan, "floor");
    const JsonObject names = floor ? parseJsonObject(floor->data) : JsonObject();
    return textAt(groupAt(groupAt(names, "t"), tableId.toStdString()), "n").value_or(tableId);
}

// Whoever reads of it later has done more meanwhile: of a bill, a delivery and a KOT, whose dishes are cooked, it is told which one that was.
QString subjectOf(Tx &tx, const OutboxRow &change)
{
    const JsonObject operation = parseJsonObject(change.data);
    if (const auto bill = isOfBill(change) ? getDoc(tx, change.restaurantId, DocKind::bill, change.docId) : std::nullopt; bill && bill->v == 0)
        if (const auto number = textAt(parseJsonObject(bill->data), "n"))
            return QStringLiteral("Bill %1 is on this device alone: ").arg(*number);
    if (const auto delivery = textAt(operation, "k") == DocKind::delivery ? getDoc(tx, change.restaurantId, DocKind::delivery, change.docId) : std::nullopt) {
        const QString name = deliveryName(parseJsonObject(delivery->data));
        return name.isEmpty() ? QString() : name + ": ";
    }
    if (textAt(operation, "k") != DocKind::tableOrder || textAt(operation, "op") != u"kot")
        return {};
    return QStringLiteral("KOT %1 of table %2 is not saved: ").arg(anyText(operation.if_contains("no")), tableName(tx, change.restaurantId, change.docId));
}

QString dishesIn(const QList<BillLine> &lines)
{
    QStringList dishes;
    for (const BillLine &line : lines)
        dishes << qtyText(line.qty) + line.unit.value_or(QString()) + QStringLiteral(" × ") + line.name;
    return dishes.join(QStringLiteral(", "));
}

}

OrdersRefusal refusalOf(Tx &tx, const OutboxRow &change, const QString &message)
{
    return {change.id, message, isOfBill(change), subjectOf(tx, change)};
}

OrdersRefusal giveUpOrderChange(Tx &tx, const OutboxRow &refused, const QString &message)
{
    removeFromOutbox(tx, {refused.id});
    tellPeers(tx, refused.restaurantId, {.taken = {}, .refused = refuseWhatGoesWith(tx, refused.id) << refused.id});
    setOrdersSeq(tx, refused.restaurantId, 0);
    return refusalOf(tx, refused, message);
}

// Who cancels an order has to know all of it, and that nobody has paid. Who was paid for it hears what else is due.
OrdersRefusal endWithOthers(Tx &tx, const EndedUnseen &order)
{
    const QString table = tableName(tx, order.ending.restaurantId, order.table.isEmpty() ? textAt(parseJsonObject(order.ending.data), "doc").value_or(QString()) : order.table);
    const QString more = "More was ordered at " + table + " meanwhile";
    if (order.ending.op != u"cancel")
        return {.changeId = {}, .message = more + ": " + dishesIn(order.ordered) + " is still due there."};
    return giveUpOrderChange(tx, order.ending, order.table.isEmpty() ? "The guests at " + table + " have paid on another device. Their order is not cancelled."
                                                                             : more + ". Look at the order again before you cancel it.");
}

// What was cooked is named to the owner, too.
OrdersRefusal giveUpOrderOfGone(Tx &tx, const OutboxRow &order)
{
    const JsonObject change = parseJsonObject(order.data);
    const QList<BillLine> lines = BillLine::readableIn(change.if_contains("items"));
    OrdersRefusal refusal = giveUpOrderChange(tx, order, "The guests who ordered " + dishesIn(lines) + " have left. It is on no bill.");
    if (textAt(change, "op") == u"kot")
        queueOrderChange(tx, order.restaurantId, {.kind = DocKind::heldCart, .op = QStringLiteral("del"), .docId = order.id, .details = {{"kh", jsonList(lines)}}});
    return refusal;
}
