/*
 * Loads the shop's orders, drops the unpaid ones and makes a row of each of the others. The orders
 * themselves stay in m_orders, so that orderWith() can hand one to its page without asking the
 * server again. When a load fails, the earlier orders and rows stay and only m_failed tells of it.
 */
#include "pages/shop/shop_orders_controller.h"
#include "core/env.h"
#include "core/widgets/qml_type.h"
#include "features/shop/shop_repository.h"
#include "pages/shop/shop_order_texts.h"

TILLORA_QML_TYPE("Tillora.Pages", ShopOrdersController)

void ShopOrdersController::refresh()
{
    if (!m_loading)
        launch(load(this));
}

Task<> ShopOrdersController::load(QPointer<ShopOrdersController> self)
{
    const auto loading = during(self, &ShopOrdersController::m_loading);
    const auto shop = self->providers().get<ShopRepository>();
    // Empty means that loading failed, which an empty list doesn't.
    std::optional<QList<ShopOrder>> orders;
    try {
        orders = co_await shop->orders();
    } catch (const AppException &) {
    } catch (const JsonProblem &problem) {
        qWarning("The orders of the shop: %s", problem.what());
    }
    // The page may have been closed during the wait.
    if (!self)
        co_return;
    self->m_failed = !orders;
    if (!orders)
        co_return;
    // Done before m_orders is set, so that the rows and orderWith() know the same orders.
    orders->removeIf([](const ShopOrder &order) { return !order.paid(); });
    self->m_orders = *orders;
    std::vector<ShopOrderRow> rows;
    for (const ShopOrder &order : self->m_orders)
        rows.push_back(self->rowOf(order));
    self->m_rows.show(std::move(rows));
}

QVariant ShopOrdersController::orderWith(const QString &id) const
{
    const auto order = std::ranges::find(m_orders, id, &ShopOrder::id);
    // An invalid QVariant is what ShopOrderController::start() takes as no order.
    return order == m_orders.end() ? QVariant() : QVariant::fromValue(*order);
}

ShopOrderRow ShopOrdersController::rowOf(const ShopOrder &order) const
{
    // Three items give the first title and " + 2 more", one gives its title alone. None gives -1,
    // and first() is not called.
    const qsizetype others = order.items.size() - 1;
    QStringList detail{shopRupees(order.sums.total), shopDate(order.paidAt ? order.paidAt : order.createdAt)};
    detail.removeAll(QString());
    return {.id = order.id, .number = order.no.value_or(QStringLiteral("Unpaid order")), .state = paidOrderLabel(order.status),
            .title = others < 0 ? QStringLiteral("Order") : order.items.first().title + (others > 0 ? QStringLiteral(" + %1 more").arg(others) : QString()),
            .detail = detail.join(QStringLiteral(" · ")), .picture = others < 0 ? QString() : shopPicture(*providers().get<Env>(), order.items.first().imageUrl.value_or(QString())),
            .tone = orderStatusTone(order.status)};
}

#include "moc_shop_orders_controller.cpp"
