#include "features/home/restaurant_news.h"
#include "core/clock.h"
#include "features/auth/session_controller.h"
#include "features/desktop/desktop_toasts.h"
#include "features/feedback/guest_feedback.h"
#include "features/kitchen/kitchen_alerts.h"
#include "features/kitchen/newly_ready.h"
#include "features/tables/guest_orders.h"
#include "features/tables/running_tables.h"

static constexpr qint64 oldestRating = 24 * 3'600'000;   // milliseconds. A device that has just signed in gets those of months

template <class Record, class Key>
static QSet<QString> keysOf(const QList<Record> &records, Key key)
{
    QSet<QString> keys;
    for (const Record &record : records)
        keys << record.*key;
    return keys;
}

std::shared_ptr<RestaurantNews> RestaurantNews::build(Providers &providers)
{
    return std::make_shared<RestaurantNews>(providers);
}

RestaurantNews::RestaurantNews(Providers &providers)
    : m_providers(providers), m_session(providers.get<SessionController>()), m_toasts(providers.get<DesktopToasts>()),
      m_alerts(kitchenAlertsProvider(providers))
{
    connect(m_session.get(), &SessionController::changed, this, &RestaurantNews::follow);
    follow();
}

template <class T>
void RestaurantNews::hear(std::shared_ptr<Live<T>> &value, std::shared_ptr<Live<T>> live, void (RestaurantNews::*look)())
{
    if (value)
        value->disconnect(this);
    value = std::move(live);
    connect(value.get(), &LiveBase::changed, this, look);
    (this->*look)();
}

void RestaurantNews::follow()
{
    const SignedIn *signedIn = m_session->whoIsSignedIn();
    if (!signedIn)
        return;
    const QString before = std::exchange(m_restaurant, signedIn->activeRestaurant()).id;
    const QString &id = m_restaurant.id;
    if (before == id)
        return;
    m_knownRatings.reset();
    m_knownOrders.reset();
    m_tablesBefore.reset();
    m_floor = floorProvider(m_providers, id);
    hear(m_ratings, guestFeedbackProvider(m_providers, id), &RestaurantNews::lookAtRatings);
    hear(m_tables, tablesProvider(m_providers, id), &RestaurantNews::lookAtTables);
    hear(m_orders, qrOrdersProvider(m_providers, id), &RestaurantNews::lookAtOrders);
}

void RestaurantNews::lookAtRatings()
{
    if (!m_ratings->isReady())
        return;
    const QList<GuestFeedback> now = m_ratings->valueOr({});
    const auto known = std::exchange(m_knownRatings, keysOf(now, &GuestFeedback::key));
    const qint64 oldest = m_providers.get<Clock>()->milliseconds() - oldestRating;
    const auto isNews = [&](const GuestFeedback &rating) {
        return !known->contains(rating.key) && rating.status == FeedbackStatus::Fresh && rating.at >= oldest;
    };
    const auto rating = known && m_restaurant.can("feedback") ? std::ranges::find_if(now, isNews) : now.end();
    if (rating == now.end())
        return;
    const QString text = stars(rating->rating) + ' ' + rating->name + (rating->text ? ": " + *rating->text : QString());
    if (rating->rating > 3) {
        emit told(Plain, QStringLiteral("New rating · ") + text);
        return;
    }
    emit told(Bad, QStringLiteral("Low rating · ") + text);
    m_toasts->show("Low rating", text);
}

void RestaurantNews::lookAtTables()
{
    if (!m_tables->isReady())
        return;
    const auto before = std::exchange(m_tablesBefore, m_tables->valueOr({}));
    const ReadyAlerts wanted = m_alerts->valueOr({}).readyFor(m_restaurant.role);
    if (!before || !m_floor->isReady() || m_restaurant.isKds() || wanted == ReadyAlerts::Off)
        return;
    const auto ready = newlyReady(*before, *m_tablesBefore, m_floor->valueOr({}), m_session->actor().id, wanted == ReadyAlerts::All);
    if (ready.isEmpty())
        return;
    const ReadyDish &first = ready.front();
    const QString text = QStringLiteral("%1 · KOT %2: %3").arg(first.table, QString::number(first.kotNo),
                                                               ready.size() == 1 ? first.name : QString::number(ready.size()) + " items");
    emit told(Good, QStringLiteral("Ready to pick up · ") + text);
    m_toasts->show("Ready to pick up", text);
}

void RestaurantNews::lookAtOrders()
{
    if (!m_orders->isReady())
        return;
    const QList<QrOrder> now = m_orders->valueOr({});
    const auto known = std::exchange(m_knownOrders, keysOf(now, &QrOrder::id));
    const auto order = known ? std::ranges::find_if(now, [&](const QrOrder &order) { return !known->contains(order.id); }) : now.end();
    if (order == now.end())
        return;
    const QString place = m_floor->isReady() ? m_floor->valueOr({}).nameOf(order->tableId) : QStringLiteral("a table");
    emit told(Plain, QStringLiteral("QR order · %1 · tap the banner to accept").arg(place));
    m_toasts->show("QR order", place + " is waiting to be accepted");
}

#include "moc_restaurant_news.cpp"
