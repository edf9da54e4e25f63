/*
 * Lets staff accept or reject the orders that guests sent by QR. The form reads live orders,
 * floor, tables and menu; a change in one of them, or a passing minute, makes the view read the
 * title and rows again. Both answers run through one static coroutine, which marks the order as
 * busy, hands it to the desk and unmarks it at the end. Once no other order is waiting, the dialog
 * counts as answered.
 */
#include "pages/tables/guest_orders_form.h"
#include "core/clock.h"
#include "core/minutes.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/orders/bill_texts.h"
#include "features/selling/cart_notes.h"
#include "features/selling/guest_order_desk.h"
#include "features/tables/running_tables.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/page_print_host.h"
#include <algorithm>

Task<> reviewGuestOrders(const QObject *page, Restaurant restaurant)
{
    co_await askForm<bool>(page, "GuestOrdersDialog", new GuestOrdersForm(std::move(restaurant)));
}

void GuestOrdersForm::start()
{
    m_orders = qrOrdersProvider(providers(), m_restaurant.id);
    m_floor = floorProvider(providers(), m_restaurant.id);
    m_tables = tablesProvider(providers(), m_restaurant.id);
    m_menu = menuProvider(providers(), m_restaurant.id);
    connect(m_menu.get(), &LiveBase::changed, this, &GuestOrdersForm::changed);
    connect(m_tables.get(), &LiveBase::changed, this, &GuestOrdersForm::changed);
    connect(m_orders.get(), &LiveBase::changed, this, &GuestOrdersForm::changed);
    connect(m_floor.get(), &LiveBase::changed, this, &GuestOrdersForm::changed);
    // Which orders still wait depends on the clock as well as on stored data, so the list is read
    // again as time passes even if nothing was stored.
    connect(providers().get<Minutes>().get(), &Minutes::passed, this, &GuestOrdersForm::changed);
}

QList<QrOrder> GuestOrdersForm::waiting() const
{
    return stillWaiting(m_orders->valueOr({}), providers().get<Clock>()->seconds());
}

QString GuestOrdersForm::title() const
{
    const auto count = waiting().size();
    return count == 0 ? QStringLiteral("No QR orders waiting") : QStringLiteral("QR orders · %1").arg(count);
}

QVariantList GuestOrdersForm::orders() const
{
    const Floor floor = m_floor->valueOr({});
    const QString symbol = currencySymbol(m_restaurant.currencyCode());
    QVariantList orders;
    for (const QrOrder &order : waiting()) {
        QStringList lines;
        for (const BillLine &line : order.lines)
            lines << qtyText(line.qty) + " × " + line.name + (line.variant ? " (" + *line.variant + ')' : QString()) + (line.note ? " · " + *line.note : QString())
                     + (isOutOfStock(line, m_menu->valueOr(Menu::empty())) ? " · Out of stock" : "");
        // Until the tables have loaded, the row falls back to the plain name of the table on the
        // floor.
        const QString where = m_tables->isReady() ? order.whereText(floor, m_tables->value()) : "Table " + floor.nameOf(order.tableId);
        orders << QVariantMap{{"orderId", order.id}, {"table", where}, {"time", billTime(order.at)},
                              {"guest", order.name + " · " + order.phoneText()}, {"lines", lines}, {"note", order.note ? "Note: " + *order.note : QString()},
                              {"total", formatPaise(order.amount(), symbol)}, {"busy", m_busy.contains(order.id)}};
    }
    return orders;
}

void GuestOrdersForm::accept(const QString &orderId)
{
    // An id that has left the waiting list meanwhile does nothing, and the busy check keeps a
    // second tap from launching a second decision.
    for (const QrOrder &order : waiting())
        if (order.id == orderId && !m_busy.contains(orderId))
            launch(decide(this, order, true));
}

void GuestOrdersForm::reject(const QString &orderId)
{
    for (const QrOrder &order : waiting())
        if (order.id == orderId && !m_busy.contains(orderId))
            launch(decide(this, order, false));
}

// Whatever becomes of the dialog, an accepted order is told to the kitchen.
Task<> GuestOrdersForm::decide(QPointer<GuestOrdersForm> self, QrOrder order, bool accepts)
{
    // Restaurant, desk and host are taken before the first wait: the form may be destroyed during
    // it, and `self` is null from then on.
    const Restaurant restaurant = self->m_restaurant;
    const auto desk = self->providers().get<GuestOrderDesk>();
    const std::shared_ptr<PrintHost> host = pagePrintHost(self);
    self->m_busy << order.id;
    emit self->changed();
    // Runs after an exception, too, so an order whose answer failed can be tried again.
    const auto free = qScopeGuard([self, id = order.id] {
        if (!self)
            return;
        self->m_busy.remove(id);
        emit self->changed();
    });
    if (accepts)
        co_await desk->accept(restaurant, order, host);
    else
        co_await desk->reject(restaurant, order);
    if (self)
        self->decided(order.id);
}

// The list may still hold it for a moment.
void GuestOrdersForm::decided(const QString &orderId)
{
    // With only A waiting, answering A ends the dialog; with A and B it stays open for B. An empty
    // list passes, too.
    if (std::ranges::all_of(waiting(), [&orderId](const QrOrder &order) { return order.id == orderId; }))
        emit answered(true);
}

TILLORA_QML_TYPE("Tillora.Pages", GuestOrdersForm)
#include "moc_guest_orders_form.cpp"
