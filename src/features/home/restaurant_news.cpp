/*
 * Turns changes in the database into short messages and desktop toasts about new ratings, dishes
 * that are ready and guest orders. follow() starts three live queries for the active restaurant
 * through hear(), which ties each to its own look function. A look function compares the present
 * value with what was known before and, if something is new and the user's rights or settings
 * allow it, emits told(). What is known belongs to one restaurant and is forgotten when another
 * becomes active.
 */
#include "features/home/restaurant_news.h"
#include "core/clock.h"
#include "core/db/docs.h"
#include "core/db/outbox.h"
#include "features/auth/session_controller.h"
#include "features/desktop/desktop_toasts.h"
#include "features/feedback/guest_feedback.h"
#include "features/home/first_new.h"
#include "features/kitchen/kitchen_alerts.h"
#include "features/orders/server_docs.h"
#include "features/tables/guest_orders.h"
#include "features/tables/running_tables.h"

static constexpr qint64 oldestRating = 24 * 3'600'000;   // milliseconds. A device that has just signed in gets those of months
static constexpr qint64 oldestKot = 3 * 3600;            // seconds. A computer that slept hears in the morning what was ready last night
static constexpr qsizetype longestComment = 160;

// Line breaks and runs of spaces become single spaces first, so the limit counts what is shown. A
// text of 200 characters ends as its first 160 and an ellipsis.
static QString inShort(const QString &text)
{
    const QString line = text.simplified();
    return line.size() > longestComment ? line.left(longestComment) + QStringLiteral("…") : line;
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

// Replaces one live query by another. The old one is disconnected, so that it can't call the look
// function for a restaurant that is no longer active. The look function runs once at the end
// because the new query may have its value already; it reads the member, so that must be assigned
// by then.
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
    // The restaurant is stored even when its id is the same, so that a changed role or permission
    // counts from the next look on. The queries depend on the id alone and go on.
    const QString before = std::exchange(m_restaurant, signedIn->activeRestaurant()).id;
    const QString &id = m_restaurant.id;
    if (before == id)
        return;
    // Must be done before the first hear(), which looks at once: against what was known of another
    // restaurant, old entries here would pass for new.
    m_knownRatings.reset();
    m_knownOrders.reset();
    m_kitchenBefore.reset();
    // Set before the orders are heard, as lookAtOrders() takes the table's name from it.
    m_floor = floorProvider(m_providers, id);
    const auto database = m_providers.get<AppDatabase>();
    const auto ratings = [id](Tx &tx) {
        // While ordersSeq is 0 the result is nullopt and not an empty list, so that
        // lookAtRatings() doesn't begin its set of known ratings with nothing in it. The orders
        // below do the same.
        return ordersSeq(tx, id) > 0 ? std::optional(freshFeedback(tx, id, tx.clock().milliseconds() - oldestRating)) : std::nullopt;
    };
    hear(m_ratings, database->watch({docsTopic(id, DocKind::rating), ordersSeqTopic(id)}, ratings), &RestaurantNews::lookAtRatings);
    const auto inKitchen = [id](Tx &tx) { return ordersInKitchen(tx, id); };
    const Topics topics{docsTopic(id, DocKind::tableOrder), docsTopic(id, DocKind::kitchenStatus), docsTopic(id, DocKind::bill), docsTopic(id, DocKind::floorPlan), outboxTopic(id, DocKind::tableOrder), outboxTopic(id, DocKind::kitchenStatus), ordersOverlay().topic(id)};
    hear(m_kitchen, database->watch(topics, inKitchen), &RestaurantNews::lookAtKitchen);
    const auto orders = [id](Tx &tx) { return ordersSeq(tx, id) > 0 ? std::optional(waitingOrders(tx, id)) : std::nullopt; };
    hear(m_orders, database->watch({docsTopic(id, DocKind::guestOrder), outboxTopic(id), ordersSeqTopic(id)}, orders), &RestaurantNews::lookAtOrders);
}

void RestaurantNews::lookAtRatings()
{
    const auto ratings = m_ratings->valueOr({});
    const auto rating = ratings ? firstNew(m_knownRatings, *ratings, &GuestFeedback::key) : std::nullopt;
    if (!rating || !m_restaurant.can("feedback"))
        return;
    const QString text = stars(rating->rating) + ' ' + inShort(rating->name) + (rating->text ? ": " + inShort(*rating->text) : QString());
    // Four stars and more are only told in the program; three and fewer also get a toast.
    if (rating->rating > 3) {
        emit told(Plain, QStringLiteral("New rating · ") + text);
        return;
    }
    emit told(Bad, QStringLiteral("Low rating · ") + text);
    m_toasts->show("Low rating", text);
}

void RestaurantNews::lookAtKitchen()
{
    // valueOr({}) would give an empty list while the query still loads, and everything in the
    // first real list would then seem newly ready.
    if (!m_kitchen->isReady())
        return;
    // Exchanged before the checks below, so that the state keeps up while alerts are off. Whoever
    // turns them on later hears only of what becomes ready from then on. The first look after a
    // change of restaurant has no state before it and ends here.
    const auto before = std::exchange(m_kitchenBefore, m_kitchen->valueOr({}));
    const ReadyAlerts wanted = m_alerts->valueOr({}).readyFor(m_restaurant.role);
    if (!before || m_restaurant.isKds() || wanted == ReadyAlerts::Off)
        return;
    const auto ready = newlyReady(*before, *m_kitchenBefore, m_session->actor().id, wanted == ReadyAlerts::All,
                                  m_providers.get<Clock>()->seconds() - oldestKot);
    if (ready.isEmpty())
        return;
    const ReadyDish &first = ready.front();
    // Several dishes share one message: the table and KOT number are those of the first, followed
    // by a count such as "3 items" in place of the name.
    const QString text = QStringLiteral("%1 · KOT %2: %3").arg(first.table, QString::number(first.kotNo),
                                                               ready.size() == 1 ? first.name : QString::number(ready.size()) + " items");
    emit told(Good, QStringLiteral("Ready to pick up · ") + text);
    m_toasts->show("Ready to pick up", text);
}

void RestaurantNews::lookAtOrders()
{
    const auto waiting = m_orders->valueOr({});
    const auto order = waiting ? firstNew(m_knownOrders, *waiting, &QrOrder::id) : std::nullopt;
    if (!order || !m_restaurant.canBill())
        return;
    const QString place = m_floor->valueOr({}).nameOf(order->tableId);
    emit told(Plain, QStringLiteral("QR order · %1 · tap the banner to accept").arg(place));
    m_toasts->show("QR order", place + " is waiting to be accepted");
}

#include "moc_restaurant_news.cpp"
