/*
 * Finds the guest orders and waiter calls that still wait, and passes on what staff decide about
 * them. Both are read in the same way: the stored board, less the documents with a pending change,
 * less those older than six hours. Accepting or rejecting goes through the repository's decide()
 * and is awaited, because the caller needs the answer; clearing a call is only queued. Where an
 * order belongs is worked out anew from the table states, as its guests may have moved since.
 */
#include "features/tables/guest_orders.h"
#include "core/guest_text.h"
#include "core/money/money.h"
#include "features/orders/boards.h"
#include <algorithm>

namespace {

constexpr qint64 longestWait = 6 * 3600;     // seconds; by then the guest has left
const QString whatFor = QStringLiteral("accept or reject guest orders");

// Whatever was done about one takes it off the board.
Board untouched(Tx &tx, const QString &restaurantId, const QString &kind)
{
    Board board = storedBoard(tx, restaurantId, kind);
    // The kind of operation isn't looked at: a pending accept, reject or clear hides its document
    // alike.
    for (const PendingOrderChange &pending : pendingOrderChanges(tx, restaurantId, kind))
        board.stable_erase(jsonText(textAt(pending.change, "doc").value_or(QString())));
    return board;
}

WaiterCalls waitingCalls(Tx &tx, const QString &restaurantId)
{
    WaiterCalls calls;
    // A call without a time gets 0, which stillWaiting() takes as unknown and keeps.
    for (const auto &document : untouched(tx, restaurantId, DocKind::guestCall))
        calls.insert(fromJsonText(document.key()), wholeAt(membersOf(&document.value()), "at").value_or(0));
    return stillWaiting(calls, tx.clock().seconds());
}

}

std::optional<QrOrder> QrOrder::fromJson(const QString &id, const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const auto table = textAt(json, "t");
    // The table is the one thing an order can't do without; what else is missing gets a default.
    if (!table)
        return std::nullopt;
    const Json *name = memberOf(json, "n");
    // A missing name becomes "Guest". Guests are set only if "o" is there; without them the order
    // stays with the table in "t".
    return QrOrder{
        .id = id,
        .tableId = *table,
        .at = wholeAt(json, "at").value_or(0),
        .name = name ? guestText(anyText(name)).simplified() : QStringLiteral("Guest"),
        .phone = guestText(anyText(json.if_contains("ph"))).simplified(),
        .lines = BillLine::readableIn(json.if_contains("i")),
        .note = guestText(textAt(json, "nt")),
        .guests = wholeAt(json, "o") ? std::optional(Guests{*table, *wholeAt(json, "o"), textAt(json, "ob").value_or(QString())}) : std::nullopt,
    };
}

QString QrOrder::tableNow(const TableStates &tables) const
{
    return guests ? tableOf(*guests, tables) : tableId;
}

QString QrOrder::whereText(const Floor &floor, const TableStates &tables) const
{
    const QString table = tableNow(tables);
    // When the guests have left, tableNow() is empty, and the table where they ordered is named
    // instead.
    return "Table " + floor.nameOf(table.isEmpty() ? tableId : table) + (table.isEmpty() ? QStringLiteral(" · its guests have left") : QString());
}

QString QrOrder::phoneText() const
{
    return phone.size() == 10 ? phone.first(5) + ' ' + phone.last(5) : phone;
}

qint64 QrOrder::amount() const
{
    qint64 amount = 0;
    for (const BillLine &line : lines)
        amount += priceFor(line.qty, line.price);
    return amount;
}

bool haveGuestsLeft(qint64 orderedAt, qint64 now)
{
    // A time of 0 is unknown and never too old. At 100000 the limit is 78400: an order of 78399 is
    // dropped and one of 78400 still waits.
    return orderedAt != 0 && orderedAt < now - longestWait;
}

QList<QrOrder> stillWaiting(QList<QrOrder> orders, qint64 now)
{
    orders.removeIf([now](const QrOrder &order) { return haveGuestsLeft(order.at, now); });
    return orders;
}

WaiterCalls stillWaiting(WaiterCalls calls, qint64 now)
{
    // The same test as in haveGuestsLeft(), so the two have to change together.
    calls.removeIf([oldest = now - longestWait](WaiterCalls::iterator call) { return *call != 0 && *call < oldest; });
    return calls;
}

QString guestsText(qint64 orders, const QStringList &callingTables)
{
    QStringList parts;
    // Each part appears only when there is something to tell, so with no orders and no calls the
    // text is empty.
    if (orders > 0)
        parts << QStringLiteral("%1 QR %2 waiting").arg(orders).arg(orders == 1 ? "order" : "orders");
    if (!callingTables.isEmpty())
        parts << "Waiter called · " + callingTables.join(QStringLiteral(", "));
    return parts.join(QStringLiteral(" · "));
}

QList<QrOrder> waitingOrders(Tx &tx, const QString &restaurantId)
{
    QList<QrOrder> orders;
    for (const auto &document : untouched(tx, restaurantId, DocKind::guestOrder))
        if (auto order = QrOrder::fromJson(fromJsonText(document.key()), document.value()))
            orders.append(*std::move(order));
    // Orders without a time have 0 and come before all with a real one.
    std::ranges::sort(orders, {}, &QrOrder::at);
    return stillWaiting(orders, tx.clock().seconds());
}

std::shared_ptr<Live<QList<QrOrder>>> qrOrdersProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, DocKind::guestOrder, waitingOrders);
}

// The parameters are taken by value because a coroutine keeps its own copies of them; a reference
// could outlive what it refers to while the answer is awaited.
Task<std::optional<OrdersRepository::Refusal>> acceptQr(std::shared_ptr<OrdersRepository> orders, QString restaurantId, QrOrder order, qint64 day, qint64 kotNo)
{
    const OrderChange accept{.kind = DocKind::guestOrder, .op = QStringLiteral("accept"), .docId = order.id, .details = {{"no", kotNo}, {"dy", day}}};
    co_return co_await orders->decide(restaurantId, accept, whatFor);
}

Task<std::optional<OrdersRepository::Refusal>> rejectQr(std::shared_ptr<OrdersRepository> orders, QString restaurantId, QrOrder order)
{
    co_return co_await orders->decide(restaurantId, {.kind = DocKind::guestOrder, .op = QStringLiteral("reject"), .docId = order.id}, whatFor);
}

void withdrawDecisions(Tx &tx, const QString &restaurantId)
{
    QStringList ids;
    // The ids are collected first and removed in one call. With its decision gone from the queue,
    // an order no longer counts as touched and can show on the board again.
    for (const OutboxRow &row : pendingOfBoard(tx, restaurantId, DocKind::guestOrder))
        ids << row.id;
    removeFromOutbox(tx, ids);
}

std::shared_ptr<Live<WaiterCalls>> callsProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, DocKind::guestCall, waitingCalls);
}

QString clearCall(Tx &tx, const QString &restaurantId, const QString &callId)
{
    // The call leaves the board as soon as this is queued, since untouched() leaves out documents
    // with a pending change.
    return queueOrderChange(tx, restaurantId, {.kind = DocKind::guestCall, .op = QStringLiteral("clear"), .docId = callId});
}
