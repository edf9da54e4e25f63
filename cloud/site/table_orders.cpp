/*
 * Builds the HTML that tells guests how their own orders stand: waiting for the staff, passed on
 * to the kitchen, or refused. The sections come in that order, from the stored guest orders, the
 * guests' running order and the recent refusals. An empty string means that there is nothing to
 * tell.
 */
#include "cloud/site/table_orders.h"
#include "cloud/store/guests.h"
#include "core/money/money.h"
#include "features/orders/boards.h"
#include "features/tables/guest_orders.h"

namespace cloud {

static QString dishes(const QList<BillLine> &lines)
{
    QStringList items;
    for (const BillLine &line : lines)
        items << qtyText(line.qty) + " × " + line.name.toHtmlEscaped();
    return items.join(", ");
}

// The next guests at their table read nothing of them.
QString ordersOf(const Call &call, const Site &site, const std::optional<RunOrder> &guests, const QString &tableId)
{
    const QString &restaurantId = site.restaurant.id;
    const qint64 now = call.services.clock.seconds();
    // An order that names its guests follows them to another table, and matches nobody when no
    // guests are given. One that names none goes by the table id alone.
    const auto isTheirs = [&](const QrOrder &order) { return order.guests ? guests && order.guests->have(*guests) : order.tableId == tableId; };
    const auto section = [](const char *what, const QString &dishes) { return "<section><b>" + QString(what) + "</b><br>" + dishes + "</section>"; };
    QString html;
    for (const auto &document : storedBoard(call.tx, restaurantId, DocKind::guestOrder)) {
        const auto order = QrOrder::fromJson(fromJsonText(document.key()), document.value());
        if (!order || !isTheirs(*order) || haveGuestsLeft(order->at, now))       // tills don't show it any more, either
            continue;
        html += tableId.isEmpty() ? "<section>Not accepted yet: " + dishes(order->lines) + ". Please ask our staff.</section>"
                                  : section("Waiting for our staff to accept", dishes(order->lines));
    }
    for (const Kot &kot : guests && !tableId.isEmpty() ? guests->kots : QList<Kot>())
        if (kot.fromQr && !kot.lines.isEmpty())
            html += section("Our kitchen has it", dishes(kot.lines));
    // Refusals are asked for from 1800 seconds back. One that names no guests counts for guests
    // who began at 1000 only if it was sent at 1000 or later, so they don't read those of whoever
    // sat here before.
    for (const QrOrder &order : rejectedOrders(call.tx, restaurantId, now - 1800))
        if (isTheirs(order) && (order.guests || !guests || guests->no <= order.at))
            html += section("Our staff could not take this order. Please ask them.", dishes(order.lines));
    return html;
}

}
