/*
 * Has cash accounts made for a restaurant's riders as they turn up on duty or on a delivery. One
 * closure gathers the riders from both sources, once at the start and again at each change of
 * either. The runs share a set of known ids, so later runs pass over riders already handed on.
 */
#include "pages/shell/new_riders.h"
#include "core/async/async.h"
#include "features/account/account.h"
#include "features/auth/session_controller.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/deliveries.h"
#include "features/delivery/rider_accounts.h"
#include "features/orders/rider.h"

void seeToNewRiders(QObject *shell, Providers &providers, const Restaurant &restaurant)
{
    const QString name = "newRiders/" + restaurant.id;
    if (!restaurant.isOwner() || shell->findChild<QObject *>(name, Qt::FindDirectChildrenOnly))
        return;                              // the latter has followed since the restaurant was open before
    // Both connections have the follower as their context, so they end when the shell is
    // destroyed. With the restaurant's id in its name, each restaurant opened under the same shell
    // gets its own.
    auto *follower = new QObject(shell);
    follower->setObjectName(name);
    const auto duties = dutiesProvider(providers, restaurant.id);
    const auto deliveries = deliveriesProvider(providers, restaurant.id);
    // The empty id counts as known too, so a rider without an id is never passed on.
    const auto known = std::make_shared<QSet<QString>>(QSet<QString>{providers.get<SessionController>()->actor().id, {}});   // the owner takes cash into the till
    const auto look = [=, data = providers.get<RestaurantDataRepository>()] {
        QList<Actor> riders;
        const auto onDuty = duties->valueOr({});             // copies: the fallback doesn't outlive a loop's head
        const Deliveries underWay = deliveries->valueOr({});
        for (const RiderDuty &duty : onDuty)
            if (duty.onDuty)
                riders << Actor{duty.uid, duty.name};
        for (const Delivery &delivery : underWay.all())
            if (delivery.rider && isUnderWay(delivery.status))
                riders << *delivery.rider;
        riders.removeIf([&known](const Actor &rider) { return known->contains(rider.id); });
        // The ids are noted before the launched change has ended, so a signal that comes meanwhile
        // doesn't ask for the same accounts again.
        for (const Actor &rider : riders)
            *known << rider.id;
        if (!riders.isEmpty())
            launch("Making accounts for the riders' cash", data->change(restaurant.id, ensureRiderAccounts, restaurant, riders));
    };
    QObject::connect(duties.get(), &LiveBase::changed, follower, look);
    QObject::connect(deliveries.get(), &LiveBase::changed, follower, look);
    look();
}
