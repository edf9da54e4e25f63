/*
 * Works out what the page of one order says, from m_order alone. start() fills it with an order
 * that somebody had already, and load() replaces it with the one from the repository. The getters
 * can be read while there is no order yet. Most texts ask paid() before the status, because the
 * status of an unpaid order says nothing about a delivery.
 */
#include "pages/shop/shop_order_controller.h"
#include "core/env.h"
#include "core/widgets/qml_type.h"
#include "features/orders/bill_texts.h"
#include "features/shop/shop_repository.h"
#include "pages/dialogs/links.h"
#include "pages/dialogs/support.h"
#include "pages/shop/shop_order_texts.h"

TILLORA_QML_TYPE("Tillora.Pages", ShopOrderController)

// On its way to the restaurant.
static constexpr std::array way{OrderStatus::Processing, OrderStatus::Packed, OrderStatus::Dispatched, OrderStatus::OutForDelivery, OrderStatus::Delivered};

static bool endedBadly(const ShopOrder &order)
{
    // Relies on the order in which OrderStatus is declared: whatever comes after Delivered counts,
    // and so would a status added there.
    return order.paid() && order.status > OrderStatus::Delivered;
}

static QString timeOf(std::optional<qint64> milliseconds)
{
    // billDateTime() is given whole seconds: 1700000000999 becomes 1700000000.
    return milliseconds ? billDateTime(*milliseconds / 1000) : QString();
}

static QString together(QStringList parts)
{
    // A null string equals an empty one in Qt, so both go, and no separator is left over: "a", ""
    // and "b" give "a · b".
    parts.removeAll(QString());
    return parts.join(QStringLiteral(" · "));
}

void ShopOrderController::start()
{
    // Has to hold a ShopOrder: a value that can't be converted would give a default order, not
    // none.
    if (m_known.isValid())
        m_order = m_known.value<ShopOrder>();
}

void ShopOrderController::refresh()
{
    // A call during a load is dropped, not put off until later.
    if (!m_loading)
        launch(load(this));
}

// What was there before stays when it can't be loaded.
Task<> ShopOrderController::load(QPointer<ShopOrderController> self)
{
    // Nothing else here touches m_loading, which refresh() checks, so this has to come before the
    // co_await.
    const auto loading = during(self, &ShopOrderController::m_loading);
    const auto shop = self->providers().get<ShopRepository>();
    try {
        // The page may be closed while this waits, which makes self null, so the order goes into a
        // local first. An exception skips the assignment and m_order keeps its value.
        const ShopOrder order = co_await shop->order(self->m_id);
        if (self)
            self->m_order = order;
    } catch (const AppException &) {
    } catch (const JsonProblem &problem) {
        qWarning("An order of the shop: %s", problem.what());
    }
}

QString ShopOrderController::status() const
{
    return !m_order ? QString() : m_order->paid() ? paidOrderLabel(m_order->status) : QStringLiteral("Not paid");
}

QString ShopOrderController::detail() const
{
    if (!m_order)
        return {};
    // Any other payStatus than "failed" reads as still waiting.
    if (!m_order->paid())
        return m_order->payStatus == u"failed" ? QStringLiteral("The payment did not go through.") : QStringLiteral("Waiting for the payment to be confirmed.");
    if (!endedBadly(*m_order))
        return m_order->eta && m_order->status != OrderStatus::Delivered ? "Expected by " + shopDate(m_order->eta) : QString();
    // The newest note says more than the general texts below, so it goes first. The events are
    // taken to be in order of time, the newest last, as events() does too.
    if (!m_order->events.isEmpty() && m_order->events.last().note)
        return *m_order->events.last().note;
    return m_order->status == OrderStatus::Failed     ? QStringLiteral("The courier could not deliver. We will call you.")
         : m_order->status == OrderStatus::Refunded ? QStringLiteral("Your money is on its way back. Banks take 5–7 working days.")
                                                    : QStringLiteral("Talk to us if you have a question.");
}

int ShopOrderController::tone() const
{
    return m_order && endedBadly(*m_order) ? Tint::Danger : Tint::Neutral;
}

int ShopOrderController::step() const
{
    if (!m_order || !m_order->paid() || endedBadly(*m_order))
        return -1;
    const auto at = std::ranges::find(way, m_order->status);
    // A paid order that is still Pending isn't in the array and counts as the first step, just as
    // paidOrderLabel() names it. Dispatched gives 2.
    return at == way.end() ? 0 : int(at - way.begin());
}

QStringList ShopOrderController::steps() const
{
    QStringList labels;
    // The same array that step() searches, so its result is an index into this list.
    for (const OrderStatus status : way)
        labels << orderStatusLabel(status);
    return labels;
}

// To a web page, whatever else the order names.
bool ShopOrderController::canTrack() const
{
    const QUrl link(m_order ? m_order->trackUrl.value_or(QString()) : QString());
    return (link.scheme() == u"https" || link.scheme() == u"http") && !link.host().isEmpty();
}

void ShopOrderController::track()
{
    // An empty link can't pass canTrack(), so both the order and its trackUrl are there to be
    // dereferenced.
    if (canTrack())
        openOrSay(this, QUrl(*m_order->trackUrl));
}

QVariantList ShopOrderController::items() const
{
    QVariantList shown;
    if (m_order)
        for (const ShopLine &line : m_order->items)
            shown << QVariantMap{{"title", line.title}, {"detail", QStringLiteral("Qty %1").arg(line.quantity)}, {"amount", shopRupees(line.amount)},
                                 {"picture", shopPicture(*providers().get<Env>(), line.imageUrl.value_or(QString()))}};
    return shown;
}

QVariantList ShopOrderController::sums() const
{
    QVariantList rows;
    if (!m_order)
        return rows;
    const ShopSums &sums = m_order->sums;
    const auto add = [&rows](const QString &text, const QString &value, bool good) { rows << QVariantMap{{"text", text}, {"value", value}, {"good", good}}; };
    add(QStringLiteral("Items"), shopRupees(sums.subtotal), false);
    // Reductions get a row only where there is one, with good set and the minus in the text; items
    // and delivery are always listed.
    if (sums.discount > 0)
        add(sums.offerTitle.value_or(QStringLiteral("Offer")), QStringLiteral("− ") + shopRupees(sums.discount), true);
    if (sums.comebackOff > 0)
        add(QStringLiteral("Comeback offer"), QStringLiteral("− ") + shopRupees(sums.comebackOff), true);
    add(QStringLiteral("Delivery"), sums.shipping < 1 ? QStringLiteral("Free") : shopRupees(sums.shipping), false);
    return rows;
}

QString ShopOrderController::totalLabel() const
{
    // An order has to count as paid before "refunded" is looked at; unpaid ones just say "Total".
    return !m_order || !m_order->paid() ? QStringLiteral("Total") : m_order->payStatus == u"refunded" ? QStringLiteral("Paid (refunded)") : QStringLiteral("Paid");
}

QString ShopOrderController::total() const
{
    return m_order ? shopRupees(m_order->sums.total) : QString();
}

QString ShopOrderController::tax() const
{
    // Without a time of payment together() drops that part, and the GST stands alone.
    return m_order ? together({"Includes " + shopRupees(m_order->sums.gst) + " GST", timeOf(m_order->paidAt)}) : QString();
}

QVariantList ShopOrderController::events() const
{
    QVariantList shown;
    // Prepending turns the oldest first into the newest first. The labels follow the same rule as
    // status(), so a paid order doesn't show a Pending event as such.
    if (m_order)
        for (const OrderEvent &event : m_order->events)
            shown.prepend(QVariantMap{{"text", m_order->paid() ? paidOrderLabel(event.status) : orderStatusLabel(event.status)},
                                      {"value", ""}, {"detail", together({timeOf(event.at), event.note.value_or(QString())})}});
    return shown;
}

void ShopOrderController::help()
{
    showSupport(providers(), QStringLiteral("Shop order"), m_order && m_order->no ? SupportDetails{{"Order", *m_order->no}} : SupportDetails());
}

#include "moc_shop_order_controller.cpp"
