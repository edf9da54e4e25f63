#pragma once
// What happens in the restaurant while its people are on any page, or look at another program: a guest has ordered or rated, a dish
// is ready. Only what is new is told, never what was there already. Other news for any page go through HomeRuntime.
#include "core/providers.h"
#include "features/account/account.h"
#include "features/kitchen/newly_ready.h"

class DesktopToasts;
class SessionController;
struct Floor;
struct GuestFeedback;
struct KitchenAlerts;
struct QrOrder;

class RestaurantNews : public QObject {
    Q_OBJECT
public:
    enum Tone { Plain, Good, Bad };
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<RestaurantNews> build(Providers &providers);
    explicit RestaurantNews(Providers &providers);

signals:
    void told(RestaurantNews::Tone tone, const QString &message);

private:
    template <class T>
    void hear(std::shared_ptr<Live<T>> &value, std::shared_ptr<Live<T>> live, void (RestaurantNews::*look)());
    void follow();                           // the active restaurant
    void lookAtRatings();
    void lookAtKitchen();
    void lookAtOrders();

    Providers &m_providers;
    std::shared_ptr<SessionController> m_session;
    std::shared_ptr<DesktopToasts> m_toasts;
    Restaurant m_restaurant;
    std::shared_ptr<Live<Floor>> m_floor;
    std::shared_ptr<Live<KitchenAlerts>> m_alerts;
    std::shared_ptr<Live<std::optional<QList<GuestFeedback>>>> m_ratings;    // nothing until this device has synced once
    std::shared_ptr<Live<QList<OrderInKitchen>>> m_kitchen;
    std::shared_ptr<Live<std::optional<QList<QrOrder>>>> m_orders;           // that wait; likewise
    std::optional<QSet<QString>> m_knownRatings, m_knownOrders;      // all that were ever there
    std::optional<QList<OrderInKitchen>> m_kitchenBefore;
};
