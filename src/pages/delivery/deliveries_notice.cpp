/*
 * Decides whether the page shows a notice about deliveries, and announces new website orders.
 * start() subscribes to the live records, and update() rebuilds m_toDo from them before tellNew()
 * and the base update() run, so that both work with current counts. The watch on waiting orders is
 * set up only if m_tells is already true when start() runs.
 */
#include "pages/delivery/deliveries_notice.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/db/docs.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/desktop/desktop_toasts.h"
#include "features/home/first_new.h"
#include "features/orders/server_docs.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/notices.h"

void DeliveriesNotice::start()
{
    followRestaurant();
    followMinutes();
    follow(m_deliveries, deliveriesProvider(providers(), m_restaurantId));
    follow(m_web, webOrdersProvider(providers(), m_restaurantId));
    if (m_tells) {
        const auto waiting = [id = m_restaurantId](Tx &tx) {
            // A sequence of 0 gives nothing instead of an empty list, so that tellNew() can tell
            // "not synced yet" from "nobody waits" and announces nothing in the first case.
            return ordersSeq(tx, id) > 0 ? std::optional(waitingWebOrders(webOrdersNow(tx, id), tx.clock().milliseconds())) : std::nullopt;
        };
        follow(m_waiting, providers().get<AppDatabase>()->watch({docsTopic(m_restaurantId, DocKind::webOrder), ordersSeqTopic(m_restaurantId)}, waiting));
    }
    update();
}

bool DeliveriesNotice::shows() const
{
    if (!can("bill"))
        return false;
    const DeliverySettings settings = DeliverySettings::of(*restaurant());
    const bool isAnyOpen = m_toDo.count() > 0 || std::ranges::any_of(m_deliveries->all(), [](const Delivery &delivery) { return isUnderWay(delivery.status); });
    return settings.on || settings.webOn || isAnyOpen;                       // those who wait now were promised theirs
}

void DeliveriesNotice::update()
{
    const Clock &clock = *providers().get<Clock>();
    // There may be no restaurant yet when this runs; today is then 0.
    const int today = restaurant() ? businessDay(clock.now(), restaurant()->dayStartMinutes()) : 0;
    QSet<QString> surprising = providers().get<OrdersRepository>()->unsure();
    for (const WebDeliveryOrder &order : *m_web)
        if (!order.isTakenBy(providers().get<SessionController>()->actor().id))
            surprising.remove(order.id);     // a colleague has it by now
    m_toDo = DeliveriesToDo::of(*m_deliveries, *m_web, clock.milliseconds(), today, surprising);
    tellNew();
    RestaurantPage::update();
}

void DeliveriesNotice::tellNew()
{
    // firstNew() gets the list before shows() is asked, so orders that come while the notice is
    // hidden still pass through it together with m_known.
    const auto order = *m_waiting ? firstNew(m_known, **m_waiting, &WebDeliveryOrder::id) : std::nullopt;
    if (!order || !shows())
        return;
    const QString title = QStringLiteral("Website delivery order"), who = order->name + QStringLiteral(" · ") + money(order->total);
    showToastLater(this, title + QStringLiteral(" · ") + who, ToastKind::Warning);
    providers().get<DesktopToasts>()->show(title, who);
}

TILLORA_QML_TYPE("Tillora.Pages", DeliveriesNotice)
#include "moc_deliveries_notice.cpp"
