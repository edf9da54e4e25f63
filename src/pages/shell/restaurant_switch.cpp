#include "pages/shell/restaurant_switch.h"
#include "core/widgets/page_controller.h"
#include "features/account/place_text.h"
#include "features/account/restaurant_profile.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/navigation.h"
#include "pages/shell/unsaved_text.h"
#include <QQuickItem>
#include <QQuickWindow>

QVariantList restaurantsOf(const SessionController &session)
{
    const SignedIn *signedIn = session.whoIsSignedIn();
    QVariantList all;
    for (const Restaurant &r : signedIn ? signedIn->account.restaurants : std::vector<Restaurant>())
        all << QVariantMap{{"id", r.id}, {"name", r.name}, {"initials", r.initials()}, {"place", placeText(r)}, {"owned", r.isOwner()},
                           {"logoKey", RestaurantProfile::of(r).logoKey.value_or(QString())}};
    return all;
}

Task<> switchRestaurant(QPointer<const QObject> page, std::shared_ptr<SessionController> session, QString id)
{
    const auto *shell = page ? qobject_cast<QQuickItem *>(providersOf(page).get<Navigation>()->host()) : nullptr;
    if (shell && shell->window() && !co_await mayLoseTypedText(*shell->window()))
        co_return;
    co_await session->switchRestaurant(id);
    if (const SignedIn *signedIn = page ? session->whoIsSignedIn() : nullptr)
        showToast(page, "Switched to " + signedIn->activeRestaurant().name);
}
