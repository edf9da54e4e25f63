#pragma once
// What a rider does with their deliveries, on their home as on the page of a single one.
#include "features/data/money_models.h"
#include "features/delivery/rider_trips.h"
#include "pages/forms/restaurant_page.h"

class OrdersRepository;

// Why a change of orders doesn't hold: the server refused it, or it couldn't be stored. Nothing: it does, or waits for the next line.
Task<std::optional<QString>> problemWith(std::shared_ptr<OrdersRepository> orders, QString restaurantId, Task<QString> change);

class RiderWork : public RestaurantPage {
    Q_OBJECT
    Q_PROPERTY(bool busy MEMBER m_isWorking NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    Q_INVOKABLE void act(const QString &deliveryId);     // as its main button says: picked up, collect, delivered
    Q_INVOKABLE void refuse(const QString &deliveryId);  // it could not be delivered
    Q_INVOKABLE void reach(const QString &deliveryId, const QString &way);

protected:
    void start() override;
    Actor rider() const;                                 // whoever is signed in
    const Delivery *deliveryWith(const QString &id) const;   // nothing when it isn't with this rider any more
    QVariantMap cardOf(const Delivery &delivery) const;
    static Task<> takeAlong(QPointer<RiderWork> self, QStringList deliveryIds);
    virtual void wentOut() {}

    Shown<Deliveries> m_deliveries;
    Shown<ById<MoneyAccount>> m_accounts;

private:
    static Task<> handOver(QPointer<RiderWork> self, Delivery delivery);
    static Task<> collectLater(QPointer<RiderWork> self, Delivery delivery);
    static Task<bool> collect(QPointer<RiderWork> self, Delivery delivery);
    static Task<> giveUp(QPointer<RiderWork> self, Delivery delivery);
    void work(Task<> task);

    bool m_isWorking = false;                            // a second tap starts nothing
};
